/*
 * Checks which candidate split points survive as rows, columns and borders of a table of 400 x 400
 * pixels with text 20 pixels high. The fixture turns rectangles and types into split points and
 * runs the filter for rows against three fixed columns. Other tests run the whole filter or ask
 * about the quality of a single split point.
 */
#include "TableGrid/SplitPoints/TableSplitPointsFilter.h"

#include "Toolset/Test/PlacedPage.h"
#include "Toolset/Test/PlacedWords.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

class TableSplitPointsFilter : public testing::Test {
protected:
    using CRects = std::vector<CSRect>;

    static CSplitPoints create(bool isVertical, const CSplitPointPieces& pieces)
    {
        CSplitPoints splitPoints;
        for (const CSplitPointPiece& piece : pieces)
            splitPoints.Add(new CSplitPoint(isVertical, piece));
        return splitPoints;
    }
    // The rows are filtered against the fixture's columns, since these can confirm or refute a
    // short row.
    CRects filterRows(const CSplitPointPieces& rows, const CTableSplitPointsFilterOptions& options = {}) const
    {
        return RectsOfAll(CTableSplitPointsFilter(table, options).FilterHorz(create(false, rows), columns));
    }

    const CTableStructuresComparatorCommonParams table{.Page = CreateBlankPage(),
        .Recognizer = nullptr,
        .TableRect = {0, 0, 400, 400},
        .Lines = new CLineFragments,
        .AverageLineHeight = 20};
    // The rules at 100 and 150 are drawn and end near the middle of the table; the one at 300 is
    // white and runs through.
    const CSplitPoints columns =
        create(true, {{{100, 0, 102, 200}, SPT_BlackSeparator}, {{150, 0, 152, 197}, SPT_BlackSeparator},
                         {{300, 0, 302, 400}, SPT_WhiteGap}});
};

}

TEST_F(TableSplitPointsFilter, ShortRulesComeBackBetweenOthers)
{
    const CSRect full(0, 100, 400, 102), low(0, 300, 400, 302), between(50, 200, 65, 202);
    // The short rule is 15 pixels long, less than the height of the text. It is kept when it is
    // black and has black rules above and below; a dotted one is dropped, and so is one with
    // nothing but a white gap around it.
    EXPECT_EQ(filterRows({{full, SPT_BlackSeparator}, {between, SPT_BlackSeparator}, {low, SPT_BlackSeparator}}),
        (CRects{full, between, low}));
    EXPECT_EQ(filterRows({{full, SPT_BlackSeparator}, {between, SPT_DottedSeparator}, {low, SPT_BlackSeparator}}),
        (CRects{full, low}));
    EXPECT_EQ(filterRows({{full, SPT_BlackSeparator}, {{50, 320, 65, 322}, SPT_BlackSeparator},
                  {{0, 310, 400, 330}, SPT_WhiteGap}}),
        (CRects{full, {0, 310, 400, 330}}));
}

TEST_F(TableSplitPointsFilter, ColumnsConfirmShortRows)
{
    // With the check, a dotted row is kept if it crosses a drawn column or has both ends near one,
    // as from 103 to 150. A length of 200, half the table, is enough by itself, but 180 across a
    // white column isn't. Without the check each of these rows stays.
    const struct {
        const char* what;
        CSRect row;
        bool isKept;
    } cases[] = {
        {"crosses a rule", {90, 100, 190, 102}, true},
        {"is long enough", {190, 100, 390, 102}, true},
        {"crosses only white", {210, 100, 390, 102}, false},
        {"ends near a rule", {50, 100, 101, 102}, false},
        {"ends near two", {103, 100, 150, 102}, true},
    };
    for (const auto& [what, row, isKept] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(filterRows({{row, SPT_DottedSeparator}}, {.CheckShortExplicitHorz = true}).size(), isKept);
        EXPECT_EQ(filterRows({{row, SPT_DottedSeparator}}).size(), 1u);
    }
}

TEST_F(TableSplitPointsFilter, BordersLeaveTheRest)
{
    const CTableSplitPoints kept = CTableSplitPointsFilter(table).Filter(
        create(false, {{{0, 12, 400, 16}, SPT_WhiteGap}, {{0, 200, 400, 210}, SPT_WhiteGap}}),
        create(true, {{{0, 0, 2, 400}, SPT_BlackSeparator}, {{200, 0, 210, 400}, SPT_WhiteGap},
                         {{380, 0, 386, 400}, SPT_WhiteGap}}));
    // The test has to stop here if a border is missing, because both pointers are dereferenced
    // next.
    ASSERT_TRUE(kept.Borders[S_Top] && kept.Borders[S_Left]);
    EXPECT_EQ(kept.Borders[S_Top]->GetPosition(), 14); // 16 rows count as the edge, 13 columns
    EXPECT_EQ(kept.Borders[S_Left]->GetPosition(), 1);
    EXPECT_FALSE(kept.Borders[S_Bottom] || kept.Borders[S_Right]);
    EXPECT_EQ(RectsOfAll(kept.Horizontal), (CRects{{0, 200, 400, 210}}));
    // The gap at the right has its middle at 383, which is 17 pixels from the edge and too far for
    // a border, so it remains a column.
    EXPECT_EQ(RectsOfAll(kept.Vertical), (CRects{{200, 0, 210, 400}, {380, 0, 386, 400}}));
}

TEST_F(TableSplitPointsFilter, QualityIsMeasuredByTheMostTrustedType)
{
    const auto isUnreliable = [](CSplitPointTypes types, int quality) {
        CSplitPoint splitPoint(true, {0, 0, 2, 99}, types);
        splitPoint.SetQuality(CQuality(quality));
        return CTableSplitPointsFilter::IsUnreliableSplitPoint(splitPoint);
    };
    EXPECT_TRUE(isUnreliable(SPT_WhiteGap, 511));
    EXPECT_FALSE(isUnreliable(SPT_WhiteGap, 512));
    // The black type sets the limit here: 51 is enough, although a mere white gap needs 512.
    EXPECT_FALSE(isUnreliable({SPT_WhiteGap, SPT_BlackSeparator}, 51));
    EXPECT_TRUE(isUnreliable(SPT_WhiteRectsGap, 1023)); // has no limit of its own
}
