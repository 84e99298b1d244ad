#include "TableStructures/Generators/DigitBodyTableStructuresGenerator.h"

#include "TableStructures/Test/GeneratorsParams.h"
#include "Toolset/Test/PlacedWords.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

TEST(DigitBodyTableStructuresGenerator, ShortWordsMakeTheBody)
{
    const struct {
        const char* what;
        std::vector<std::string> drawing;
        std::vector<std::string> structures;
        CTableHeaderExtents header = {};
    } cases[] = {
        {"beside titles",
            {
                "AAAAAAAAAA:BB:CC",
                "..........:..:..",
                "DDDDDDDDDD:EE:FF",
                "..........:..:..",
                "GGGGGGGGGG:HH:II",
            },
            {"3x3:9"}, {.LeftColumns = 1}},
        {"below a head",
            {
                "AAAAA:BBBBB:CCCCC",
                "-----------------",
                "  D  :  E  :  F  ",
                ".....:.....:.....",
                "  G  :  H  :  I  ",
                ".....:.....:.....",
                "  J  :  K  :  L  ",
                ".....:.....:.....",
                "  M  :  N  :  O  ",
                ".....:.....:.....",
                "  P  :  Q  :  R  ",
            },
            {"6x3:18"}, {.TopRows = 1}},
        {"a line runs across a column",
            {
                "AAAAAAAAAA:BB:CC",
                "..........:..:..",
                "DDDDDDDDDD:EE FF",
                "..........:..:..",
                "GGGGGGGGGG:HH:II",
            },
            {"3x3:9"}, {.LeftColumns = 1}},
        {"a long word in each row",
            {
                "AAAAAAAAAA:BB        :CCCCCCCCCC",
                "..........:..........:..........",
                "DDDDDDDDDD:EEEEEEEEEE:FF        ",
                "..........:..........:..........",
                "GGGGGGGGGG:HH        :IIIIIIIIII",
            },
            {}},
        {"all words are short", {"AA:BB", "..:..", "CC:DD"}, {"2x2:4"}},
    };
    for (const auto& [what, drawing, expected, header] : cases) {
        auto params = MakeGeneratorsParams(drawing);
        const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
        for (const auto& line : *params.Lines)
            lines->Add(line);
        lines->Add(new CLineFragment(PlaceWord({0, 300, 100, 310}))); // text below the table doesn't matter
        params.Lines = lines;
        const CTableStructures structures = CDigitBodyTableStructuresGenerator(params).Generate();
        EXPECT_EQ(Describe(structures), expected) << what;
        for (const auto& structure : structures)
            EXPECT_EQ(structure->GetHeaderExtents(), header) << what;
    }
}
