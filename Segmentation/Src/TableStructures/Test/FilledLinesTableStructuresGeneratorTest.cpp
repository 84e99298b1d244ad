#include "TableStructures/Generators/FilledLinesTableStructuresGenerator.h"

#include "TableStructures/Test/GeneratorsParams.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

TEST(FilledLinesTableStructuresGenerator, Generate)
{
    const struct {
        const char* what;
        std::vector<std::string> drawing;
        std::vector<std::string> structures;
    } cases[] = {
        {"rows begin with a filled line",
            {
                "AAA:BBB:CCC",
                "...:...:...",
                "   :DDD:   ",
                "...:...:...",
                "EEE:FFF:GGG",
                "...:...:...",
                "   :   :HHH",
                "...:...:...",
                "III:JJJ:KKK",
            },
            {"3x3:9"}},
        {"rows end with a filled line, or with one that is nearly filled",
            {
                "AAA:   :   ",
                "...:...:...",
                "BBB:CCC:DDD",
                "...:...:...",
                "EEE:   :FFF",
                "...:...:...",
                "GGG:HHH:III",
            },
            {"2x3:6", "3x3:9"}},
        {"a drawn line would run through a row",
            {
                "AAA:BBB:CCC",
                "-----------",
                "   :DDD:   ",
                "...:...:...",
                "EEE:FFF:GGG",
            },
            {}},
        {"each line is a row", {"AAA:BBB", "...:...", "CCC:DDD"}, {}},
        {"text of other lines runs across a column",
            {
                "AAA:BB:CC",
                "...:..:..",
                "   :DDDDD",
                "...:..:..",
                "EEE:FF:GG",
                "...:..:..",
                "   :HHHHH",
                "...:..:..",
                "III:JJ:KK",
            },
            {"3x2:6"}},
        {"sub-headers are rows, with one cell beside the first",
            {
                "AAA:BBB:CCC",
                "...:...:...",
                "...:...:...",
                "DDD:   :   ",
                "...:...:...",
                "EEE:FFF:GGG",
                "...:...:...",
                "   :HHH:   ",
                "...:...:...",
                "III:JJJ:KKK",
                "...:...:...",
                "...:...:...",
                "LLL:   :   ",
                "...:...:...",
                "MMM:NNN:OOO",
            },
            {"6x3:16", "6x3:16", "4x3:12", "4x3:12"}},
    };
    for (const auto& [what, drawing, structures] : cases) {
        const auto params = MakeGeneratorsParams(drawing);
        EXPECT_EQ(Describe(CFilledLinesTableStructuresGenerator(params).Generate()), structures) << what;
    }
}
