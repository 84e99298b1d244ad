/*
 * Checks the measures by which header layouts are weighed against values worked out by hand: the
 * white between columns, the length that is ruled, the penalties of cells and the comparison of
 * two boundaries. Most tables are drawn as rows of signs, which DrawHeaderParams turns into
 * analysis parameters at ten pixels a sign. A test then swaps lines or split points in these
 * parameters to reach one case at a time. Qualities go up to 1024, and lengths are in pixels.
 */
#include "TableHeaders/Dendritic/HeaderBodySplits.h"
#include "TableHeaders/TableHeaderContext.h"
#include "TableHeaders/Test/DrawnHeader.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

TEST(TableHeaderTools, WhiteGapQuality)
{
    // The window of a unit of 20 reaches from 100 to 120.
    const CSplitPoint even(true, {90, 0, 130, 100}, SPT_WhiteGap), empty(true, {100, 0, 100, 100}, SPT_WhiteGap);
    // The values follow a weight that falls evenly from the peak at 110 to nothing at 100 and 120;
    // the result is the share of this triangle that the interval holds.
    EXPECT_EQ(CalculateWhiteGapQuality(even, {0, 200}, 20), 1024);
    EXPECT_EQ(CalculateWhiteGapQuality(even, {80, 110}, 20), 512);
    // 105 to 115 leaves out two corners of an eighth each, and six eighths of 1024 are 768.
    EXPECT_EQ(CalculateWhiteGapQuality(even, {105, 115}, 20), 768);
    EXPECT_EQ(CalculateWhiteGapQuality(even, {120, 200}, 20), 0);
    EXPECT_EQ(CalculateWhiteGapQuality(empty, {0, 200}, 20), 0);
    // From 100 to 115, with the peak at 105: a third of it lies on the left.
    CSplitPoint uneven(true, {100, 0, 120, 100}, SPT_WhiteGap);
    uneven.SetPosition(105);
    // The gap cuts the window of 95 to 115 at 100, so 5 of the 15 pixels lie on the left: 1024 /
    // 3, rounded down.
    EXPECT_EQ(CalculateWhiteGapQuality(uneven, {0, 105}, 20), 341);
}

TEST(TableHeaderTools, ExplicitLength)
{
    CTableHeaderAnalysisCommonParams params = DrawHeaderParams({"AAA:BBB:CCC:DDD", //
        "......------...", "EEE:FFF:GGG:HHH"});
    const CSplitPoint& splitPoint = *params.HorzSplitPoints[0];
    EXPECT_FALSE(IsRuledAcrossAllColumns(params, splitPoint));
    // The dashes are the signs 6 to 11, so the rule reaches from 60 to 120. In the next case only
    // 100 to 120 lies in the range.
    EXPECT_EQ(CalculateExplicitLength(params, splitPoint, {0, 150}), 60);
    EXPECT_EQ(CalculateExplicitLength(params, splitPoint, {100, 150}), 20);

    // Of a table that is analysed thoroughly the page tells more: another separator, and a dash that was read as text.
    params.Table.GetContent().DottedSeparators[false]->Add(
        new CDottedSeparator({110, 12, 130, 14}, false, CQuality::BestQuality));
    const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
    for (const int quality : {500, 600}) {
        // The first dash covers 0 to 40 and the second only 20 to 40. The 40 expected below can
        // thus come only from the first, and adding both up would give 60.
        const Vtl::CPtr<CWordFragment> dash = new CWordFragment({quality == 500 ? 0 : 20, 12, 40, 15});
        dash->TextQuality = CQuality(quality);
        lines->Add(new CLineFragment(dash));
    }
    params.Table.Lines = lines;
    // Outside the single table mode the new separator and the dashes change nothing.
    EXPECT_EQ(CalculateExplicitLength(params, splitPoint, {0, 150}), 60);
    params.Table.IsSingleTableMode = true;
    // The dash gives 0 to 40. The rule and the dotted separator together give 60 to 130, where the
    // shared 110 to 120 counts once.
    EXPECT_EQ(CalculateExplicitLength(params, splitPoint, {0, 150}), 40 + 70);
    EXPECT_EQ(CalculateExplicitLength(params, splitPoint, {150, 150}), 0);
}

TEST(TableHeaderCellPenaltiesCalculator, Qualities)
{
    CTableHeaderAnalysisCommonParams params = DrawHeaderParams({"       AA:BBB  ", //
        ".........:.....", "CCC      :DDD  ", "---------+-----", "         :EEE  ", ".........:.....",
        "FFF      :GGG  "});
    params.Table.AverageLineHeight = 20; // so that the white rows count as narrow
    const CTableHeaderContext context(params);
    // Both ends of a range are included. The grid has four rows and two columns, because the lines
    // of signs between the texts are boundaries and not rows.
    const auto cellOf = [&](int firstRow, int lastRow, int firstColumn, int lastColumn) {
        const CCellRange range{firstRow, lastRow, firstColumn, lastColumn};
        return CTableHeaderCell{context.WordsGrid.GetRangeRect(range), range};
    };
    const CTableHeaderCellPenaltiesCalculator& penalties = context.CellPenalties;

    EXPECT_EQ(penalties.GetCellFillQuality(cellOf(0, 0, 0, 0)), 1024);
    EXPECT_EQ(penalties.GetCellFillQuality(cellOf(2, 2, 0, 0)), 0);
    EXPECT_EQ(penalties.GetCellFillQuality(cellOf(2, 2, 0, 1)), 1024);

    EXPECT_EQ(penalties.GetUpperCellQuality(cellOf(0, 0, 0, 0)), 0) << "its text is at the right";
    EXPECT_EQ(penalties.GetUpperCellQuality(cellOf(0, 0, 1, 1)), 1024);

    EXPECT_EQ(penalties.GetSplitTextQuality(cellOf(0, 0, 0, 0), cellOf(1, 1, 0, 0)), 1024) << "not aligned";
    // BBB and DDD both start at 100 with nothing but white between them, so parting them scores
    // nothing.
    EXPECT_EQ(penalties.GetSplitTextQuality(cellOf(0, 0, 1, 1), cellOf(1, 1, 1, 1)), 0);
    EXPECT_EQ(penalties.GetSplitTextQuality(cellOf(1, 1, 1, 1), cellOf(2, 2, 1, 1)), 1024) << "a drawn line between";

    // AA ends at 90 and BBB starts at 100. In the next row the gap reaches from 30 to 100, too
    // wide for one text.
    EXPECT_EQ(penalties.GetUnsplitGapQuality(cellOf(0, 0, 0, 1)), 1024) << "a space between words";
    EXPECT_EQ(penalties.GetUnsplitGapQuality(cellOf(1, 1, 0, 1)), 0);

    EXPECT_EQ(penalties.GetStubCaptionQuality(cellOf(0, 1, 0, 0)), 1024);
    EXPECT_EQ(penalties.GetStubCaptionQuality(cellOf(0, 0, 1, 1)), 0) << "not at the left";
    EXPECT_EQ(penalties.GetStubCaptionQuality(cellOf(2, 2, 0, 1)), 0) << "it stands over the second column";
}

TEST(HeaderBodySplits, Votes)
{
    const auto vote = [](const CTableHeaderAnalysisCommonParams& params) {
        const CHeaderBodySplitsComparator comparator(params);
        // Swapping the two must only turn the sign, or an order built on the votes would
        // contradict itself.
        EXPECT_EQ(comparator.Compare(1, 0), -comparator.Compare(0, 1));
        return comparator.Compare(0, 1);
    };
    const CTableHeaderAnalysisCommonParams ruled =
        DrawHeaderParams({"AAA|BBB", "---+---", "CCC|DDD", "---+---", "EEE|FFF"});
    EXPECT_EQ(vote(ruled), 10) << "the higher one is a tenth better";

    CTableHeaderAnalysisCommonParams other = ruled;
    // A new object takes the place of the old one, as the copied parameters may point to the same
    // split points as the ruled ones. It covers 35 of 70 pixels.
    other.HorzSplitPoints[1] = new CSplitPoint(false, {0, 34, 35, 36}, SPT_BlackSeparator);
    EXPECT_EQ(vote(other), 10 + 50) << "half as long";

    // The first gap starts at 5 while AAA and BBB reach down to 10: (5 - 2) / (10 - 2) is 37.5
    // percent, or 38 for each word. The second lies exactly between two rows of text and loses
    // nothing.
    other.HorzSplitPoints = {
        new CSplitPoint(false, {0, 5, 70, 15}, SPT_WhiteGap), new CSplitPoint(false, {0, 30, 70, 40}, SPT_WhiteGap)};
    EXPECT_EQ(vote(other), 10 - 2 * 38) << "it reaches into two words by five pixels: three eighths of 2 to 10";
}
