/*
 * Checks the Vendrix headers, which are known by lines that start inside the table, at the top and
 * at the left. A table is drawn from signs, its drawn split points are joined into long pieces,
 * and the generator's result is compared as a picture of cells. Joining comes first, because the
 * search judges where a piece starts and whether it goes on.
 */
#include "TableHeaders/Test/DrawnHeader.h"
#include "TableHeaders/Vendrix/VendrixHeaderModelGenerator.h"
#include "TableHeaders/Vendrix/VendrixHeaderWhiteSplitPoints.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;
using CPicture = std::vector<std::string>;

namespace {

// A drawn line is one piece as far as it goes, not one for each sign of the drawing.
CTableHeaderAnalysisCommonParams drawTable(const CPicture& rows, bool isSingleTable = true)
{
    CTableHeaderAnalysisCommonParams params = DrawHeaderParams(rows, isSingleTable);
    for (CSplitPoints* splitPoints : {&params.HorzSplitPoints, &params.VertSplitPoints}) {
        for (auto& splitPoint : *splitPoints) {
            CSplitPointPieces pieces;
            const bool isVertical = splitPoint->IsVertical();
            // Each interval becomes one piece with the common thickness of the split point. A real
            // interruption still leaves two pieces, and thus a line that starts inside.
            for (const CSInterval extent : splitPoint->GetPiecesIntervals(SPT_Explicit)) {
                const CSInterval across = GetExtentAcross(splitPoint->GetPiecesRect(SPT_Explicit), isVertical);
                pieces.Add({MakeRect(extent, across, isVertical), SPT_BlackSeparator});
            }
            // A boundary of white only has no such intervals and keeps its old split point.
            if (!pieces.empty())
                splitPoint = new CSplitPoint(isVertical, pieces);
        }
    }
    return params;
}

CPicture findHeader(const CTableHeaderAnalysisCommonParams& params, TSide side)
{
    const CTableHeaderContext context(params);
    const auto header = CVendrixHeaderModelGenerator(context, side).Generate();
    if (header == nullptr)
        return {};
    // The side is checked apart, as the picture doesn't show it.
    EXPECT_EQ(header->GetSide(), side);
    return GetCellsPicture(*header, params);
}

}

TEST(VendrixHeaderModelGenerator, Top)
{
    // The line between CCC and DDD starts at sign 11 below the title and leads to the ruled
    // boundary. The white boundary above it parts the two levels.
    const CPicture table = {"     |   BBBBB   ", //
        ".....|...........", "AAA  | CCC | DDD ", "-----+-----+-----", "EEE  | FFF | GGG ", "-----+-----+-----",
        "HHH  | III | KKK "};
    EXPECT_EQ(findHeader(drawTable(table), S_Top), (CPicture{"abb", "acd"}));
    EXPECT_EQ(findHeader(drawTable(table, /*isSingleTable*/ false), S_Top), CPicture());

    CPicture regular = table;
    // Now the line runs from the top edge, so the same table has no start to be known by.
    regular[0][11] = regular[1][11] = '|';
    EXPECT_EQ(findHeader(drawTable(regular), S_Top), CPicture()) << "no line starts inside";
}

TEST(VendrixHeaderModelGenerator, Left)
{
    // The line beside AAA starts at sign 6 and leads to the drawn vertical line at sign 11. AAA
    // therefore spans two rows, while XXX and YYYYY stay in one cell.
    const CPicture table = {"XXX :YYYYY | ZZZ ", //
        "-----------+-----", "    :BBBBB | EEE ", "AAA : -----+-----", "    :CCCCC | FFF ", "-----------+-----",
        "GGG :HHHHH | III "};
    CTableHeaderAnalysisCommonParams params = drawTable(table);
    EXPECT_EQ(findHeader(params, S_Left), (CPicture{"aa", "bc", "bd", "ee"}));

    // This is a reference to the pointer in the parameters, so the assignment below changes the
    // table itself.
    auto& shortLine = params.HorzSplitPoints[1];
    CSRect before = shortLine->GetRect(), behind = before;
    // Both pieces stop two pixels short of the vertical line. Such a small gap must neither hide
    // that the line leads there nor make a second start behind it.
    before.right = params.VertSplitPoints.back()->GetRect().left - 2;
    behind.left = params.VertSplitPoints.back()->GetRect().right + 2;
    CSplitPointPieces pieces;
    pieces.Add({before, SPT_BlackSeparator});
    pieces.Add({behind, SPT_BlackSeparator});
    shortLine = new CSplitPoint(/*isVertical*/ false, pieces);
    EXPECT_EQ(findHeader(params, S_Left), (CPicture{"aa", "bc", "bd", "ee"})) << "the lines don't quite meet";
}
