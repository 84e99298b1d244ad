/*
 * Checks how lines that fill their columns are told from sub-headers and the rest, and what table
 * rows are then built from them. Tables are drawn as text: a colon marks a white column gap, a
 * line of dots a white gap between lines, and a line of dashes a drawn rule. MakeGeneratorsParams
 * turns a drawing into generator input. The finder test filters the split points first and asks
 * CFilledRowsFinder directly, while the generator tests go through Generate and compare the short
 * texts that Describe makes.
 */
#include "TableStructures/Generators/FilledLinesTableStructuresGenerator.h"

#include "TableGrid/SplitPoints/TableSplitPointsFilter.h"
#include "TableStructures/Test/GeneratorsParams.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

using CDrawing = std::vector<std::string>;

// The white above DDD and LLL is two drawing lines high and elsewhere one, and that difference
// makes them sub-headers. HHH also stands alone in its line but has the ordinary gap above it, so
// it is neither filled nor a sub-header.
const CDrawing withSubHeaders = {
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
};

// DDDDD and HHHHH run across the second column gap, which has index 1. Their first column is
// empty, so these two lines don't count as filled.
const CDrawing withCrossedColumn = {
    "AAA:BB:CC",
    "...:..:..",
    "   :DDDDD",
    "...:..:..",
    "EEE:FF:GG",
    "...:..:..",
    "   :HHHHH",
    "...:..:..",
    "III:JJ:KK",
};

// White between all lines of text.
CDrawing putGapsBetween(const CDrawing& lines)
{
    CDrawing drawing;
    for (const std::string& line : lines) {
        if (!drawing.empty()) {
            // The gap takes its colons from the line below it, so column gaps run on through the
            // white: "D:E: " gets ".:.:." above it. The first line gets none, and n lines become
            // 2n - 1.
            std::string gap = line;
            std::ranges::replace_if(
                gap, [](char sign) { return sign != ':'; }, '.');
            drawing.push_back(gap);
        }
        drawing.push_back(line);
    }
    return drawing;
}

}

TEST(FilledRowsFinder, TellsFilledLinesAndSubHeaders)
{
    using enum TFilledRowsMode;
    const struct {
        const char* what;
        CDrawing drawing;
        TFilledRowsMode mode;
        std::string rows; // F: filled, S: sub-header
        int crossedColumn = -1;
    } cases[] = {
        {"one column is empty", putGapsBetween({"A:B:C", "D:E: "}), AllColumns, "F."},
        {"it may be", putGapsBetween({"A:B:C", "D:E: "}), AllButOneColumn, "FF"},
        {"one of many is empty", putGapsBetween({"A:B:C:D:E:F:G", "H:I:J:K:L:M: "}), AllColumns, "FF"},
        {"wide gaps above sub-headers", withSubHeaders, AllColumns, "FSF.FSF"},
        {"no wide gaps", putGapsBetween({"A:B", "C: ", "D:E", "F: ", "G:H", "I:J"}), AllColumns, "F.F.FF"},
        {"sub-headers begin further left",
            putGapsBetween({" AA:B", "CCC: ", " DD:E", "FFF: ", " GG:H", " II:J", "KKK: ", "LLL: ", " MM:N", " OO:P"}),
            AllColumns, "FSFSFFSSFF"},
        {"a column is crossed", withCrossedColumn, AllColumns, "F.F.F", 1},
        {"a filled line stays one when only its first column is left",
            putGapsBetween({"AAA:BB:CC", " DDDDD:  ", " EE:FF:  ", " GGGGG:  ", "HHH:II:JJ"}), AllButOneColumn, "FFFFF",
            0},
        {"the line below a filled one has two texts", putGapsBetween({"A:B:C:D", "E: : :F", "G: : : ", "H:I:J:K"}),
            LikeFullestFirst, "F..F"},
        {"so rows don't end there", putGapsBetween({"A:B:C:D", "E: : :F", "G: : : ", "H:I:J:K"}), LikeFullestLast,
            "...."},
    };
    for (const auto& [what, drawing, mode, expected, crossedColumn] : cases) {
        const auto params = MakeGeneratorsParams(drawing);
        const CTableSplitPoints splitPoints =
            CTableSplitPointsFilter(params).Filter(params.HorzSplitPoints, params.VertSplitPoints);
        const CFilledRows found = CFilledRowsFinder(params, splitPoints, 0).Find(mode);
        std::string rows;
        // The bound is inclusive because n horizontal split points part n + 1 lines: one split
        // point gives the two signs of "F.". Sub-headers are asked for first and so win over
        // filled.
        for (int i = 0; i <= splitPoints.Horizontal.Size(); ++i)
            rows += found.SubHeaders.Has(i) ? 'S' : found.Filled.Has(i) ? 'F' : '.';
        EXPECT_EQ(rows, expected) << what;
        // Starting from -1 finds the first crossed column, index 0 included. The same -1 comes
        // back when there is none, hence the default in the cases.
        EXPECT_EQ(found.CrossedColumns.Next(-1), crossedColumn) << what;
    }
}

// All are the same whether the first line is taken for a head or not.
TEST(FilledLinesTableStructuresGenerator, RowsBeginOrEndWithFilledLines)
{
    // Five lines become three rows when the lines that aren't filled join a filled neighbour: AAA
    // with DDD, EEE with HHH, and III alone. An empty list means that no structure is offered, as
    // when all lines are filled and there is nothing to join.
    const struct {
        const char* what;
        CDrawing drawing;
        std::vector<std::string> structures;
    } cases[] = {
        {"rows begin with a filled line",
            putGapsBetween({"AAA:BBB:CCC", "   :DDD:   ", "EEE:FFF:GGG", "   :   :HHH", "III:JJJ:KKK"}), {"3x3:9"}},
        {"rows end with a filled line",
            {
                "AAA:BBB:CCC",
                "-----------",
                "DDD:   :   ",
                "...:...:...",
                "EEE:FFF:GGG",
                "...:...:...",
                "HHH:   :   ",
                "...:...:...",
                "III:JJJ:KKK",
            },
            {"3x3:9"}},
        {"a drawn line would run through a row",
            {
                "AAA:BBB:CCC",
                "-----------",
                "DDD:EEE:FFF",
                "-----------",
                "   :GGG:   ",
                "...:...:...",
                "HHH:III:JJJ",
            },
            {}},
        {"each line is a row", putGapsBetween({"AAA:BBB", "CCC:DDD", "EEE:FFF"}), {}},
        {"a false column", withCrossedColumn, {"3x2:6"}},
    };
    for (const auto& [what, drawing, structures] : cases) {
        const auto params = MakeGeneratorsParams(drawing);
        EXPECT_EQ(Describe(CFilledLinesTableStructuresGenerator(params).Generate()), structures) << what;
    }
}

TEST(FilledLinesTableStructuresGenerator, SubHeadersHaveTwoCells)
{
    const auto params = MakeGeneratorsParams(withSubHeaders);
    // Seven lines give six rows, since the line with HHH joins a neighbour. Four rows of three
    // cells and two sub-headers of two cells make 12 + 4 = 16, not 18.
    EXPECT_EQ(Describe(CFilledLinesTableStructuresGenerator(params).Generate())[0], "6x3:16");
}
