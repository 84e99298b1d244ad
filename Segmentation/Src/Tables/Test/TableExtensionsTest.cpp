/*
 * Covers the steps by which found tables are corrected and extended: moving their sides, looking
 * for further columns and rows, scoring split points for an added zone, and settling conflicts
 * between overlapping tables. The tests place words and separators on a page, start an extraction
 * on it with startOn and compare plain rectangles, positions or scores. The page can change
 * between two calls, since startOn takes its region and contents afresh.
 */
#include "Tables/Extraction/ExtensionPositions.h"
#include "Tables/Extraction/RowBoundaries.h"
#include "Tables/Extraction/SplitEstimator.h"
#include "Tables/Extraction/TableConflicts.h"
#include "Tables/Extraction/TableSides.h"
#include "Tables/Test/PlacedTable.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPlacedPage;
using Test::PlaceTable;
using Test::RateTable;
using Test::RectsOfAll;
using Test::TableTextHeight;

// At 100 dpi a unit of small shifts is 2 pixels, and 4 points are 5 pixels.

namespace {

CTablesExtraction startOn(const CPlacedPage& page, const CTablesExtractorOptions& options = {})
{
    return {page.Region, page.Create(), nullptr, options};
}

// The tables are passed by value because resolving conflicts changes the array: losers are taken
// out of it. What comes back are the rectangles of those left, in the order of the array.
std::vector<CSRect> resolve(const CPlacedPage& page, CAnalysedTables tables)
{
    CTablesExtraction extraction = startOn(page);
    ResolveConflicts(extraction, tables);
    std::vector<CSRect> rects;
    for (const CAnalysedTable& table : tables)
        rects.push_back(table.GetRect());
    return rects;
}

}

TEST(TableSides, MoveToTheOuterClusterOfEnds)
{
    // These ends are measured at 300 dpi. Of two clusters with two ends each the outer one wins,
    // which gives 100 at the left but 151 at the right. Two ends beat a single one further out, so
    // 180 is passed over. A lone end is accepted, but two that are 17 pixels apart form no
    // cluster, and neither is preferred.
    const struct {
        Vtl::CArray<int> Ends;
        std::optional<int> Left, Right;
    } cases[] = {
        {{}, {}, {}}, {{7}, 7, 7}, {{100, 102, 150, 151}, 100, 151}, {{100, 103, 180}, 100, 103},
        {{100, 117}, {}, {}}, // 4 points are 16 pixels
    };
    for (const auto& [ends, left, right] : cases) {
        SCOPED_TRACE(ends.Size());
        EXPECT_EQ(FindDensestCluster(ends, S_Left, 300), left);
        EXPECT_EQ(FindDensestCluster(ends, S_Right, 300), right);
    }
}

TEST(TableSides, SnapToRulesAndElseIntoTheWhite)
{
    const CSRect table(200, 100, 400, 200);
    // Works on a copy, so that each call starts from a top of 100 and not from where the last one
    // left it.
    const auto snapTop = [&](const CPlacedPage& page) {
        CSRect rect = table;
        SnapSides(startOn(page), rect, {S_Top});
        return rect.top;
    };
    CPlacedPage page;
    page.AddWord({200, 100, 300, 120});
    EXPECT_EQ(snapTop(page), 95); // rows 92 to 99 are white

    // The dotted line covers 90 of the table's 200 pixels.
    page.Content->DottedSeparators[false]->Add(
        new CDottedSeparator(CSRect(200, 97, 290, 98), false, CQuality::BestQuality));
    EXPECT_EQ(snapTop(page), 95); // too short
    // This rule spans the full width. The side moves to its upper edge, 93, so that the rule
    // belongs to the table.
    page.Content->BlackSeparators[false]->Add(
        new CBlackSeparator(CSRect(190, 93, 410, 95), false, CQuality::BestQuality));
    EXPECT_EQ(snapTop(page), 93);

    // The rule is still on the page, but the table now lies outside the region, and the side stays
    // where it was.
    page.Region = Image::CreateRegion({0, 300, 1000, 600});
    EXPECT_EQ(snapTop(page), 100);
}

// Regions are hardly larger than their text.
TEST(TableSides, DontCutTextAtTheRegionsEnd)
{
    CPlacedPage page;
    // One pixel of white is left between the text, which ends at 400, and the end of the region.
    // The side must not be pushed back into the text for lack of room.
    page.Region = Image::CreateRegion({0, 0, 401, 600});
    page.AddWord({300, 100, 400, 120});
    CSRect rect(200, 100, 400, 200);
    SnapSides(startOn(page), rect, {S_Right});
    EXPECT_EQ(rect.right, 400);
}

TEST(TableSides, LieAnywhereOnTheLargestPages)
{
    CPlacedPage page;
    // 32767 is the largest signed 16-bit number, so a coordinate of that size can't go one
    // further. The profile has an entry for each pixel across: 32767 - 32000 = 767.
    page.Region = Image::CreateRegion({0, 0, 32767, 600});
    const auto profile = BuildCoverageProfile(startOn(page), {32000, 100, 32767, 200}, /*isVertical*/ false);
    EXPECT_EQ(profile.Size(), 767);
}

TEST(TableSides, SpecksDontOccupyAStrip)
{
    const CSRect strip(100, 100, 200, 300);
    CPlacedPage page;
    // Two specks of 4 and 6 pixels with poor text quality lie inside the strip. The word after
    // them begins at 200, where the strip ends, and so only touches it.
    page.Add({150, 150, 154, 154}, 64);
    page.Add({150, 200, 156, 206}, 0);
    page.AddWord({200, 100, 300, 120});
    EXPECT_FALSE(IsStripOccupied(startOn(page), strip, TableTextHeight));
    // This word reaches 20 pixels into the strip, and that is enough.
    page.AddWord({180, 250, 220, 270});
    EXPECT_TRUE(IsStripOccupied(startOn(page), strip, TableTextHeight));
    // A word that the region cuts at 210 no longer counts, although the part inside the strip is
    // still within the region.
    page.Region = Image::CreateRegion({0, 0, 210, 600}); // cuts that word
    EXPECT_FALSE(IsStripOccupied(startOn(page), strip, TableTextHeight));
}

TEST(SplitEstimator, Estimate)
{
    // The zone lies directly below the table, whose boundaries are tried on it. The words are
    // inside the zone and outside the table, so the table itself has no lines.
    const CSRect zone(200, 200, 500, 240);
    const auto boundary = [](int left, int right, CSplitPointTypes type) {
        return CSplitPoint(/*isVertical*/ true, CSRect(left, 100, right, 200), type);
    };
    const CSplitPoint previous = boundary(200, 201, SPT_WhiteGap), next = boundary(499, 500, SPT_WhiteGap);
    // Text on both sides gives 8 and on one side half of that. An empty zone costs 2 points, or 4
    // if the estimate is strict, and text that runs across costs 12. A word larger than the whole
    // zone counts like an empty one and not as cut ink.
    const struct {
        const char* What;
        std::vector<CSRect> Words;
        bool IsStrict;
        int Score;
        bool CutsInk = false, HasTextOnOneSide = false;
    } cases[] = {
        {"between texts", {{210, 210, 330, 230}, {370, 210, 490, 230}}, false, 8},
        {"beside one", {{210, 210, 330, 230}}, false, 4, false, true},
        {"nothing around", {}, false, -2},
        {"nothing around, strict", {}, true, -4},
        {"text runs across", {{210, 210, 490, 230}}, false, -12, true},
        {"something around the whole zone", {{190, 190, 510, 250}}, false, -2},
    };
    for (const auto& [what, words, isStrict, score, cutsInk, hasTextOnOneSide] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        CWords found;
        for (const CSRect& word : words)
            found.Add(page.AddWord(word));
        const auto table = PlaceTable(page, {200, 100, 500, 200});
        const CSplitEstimator estimator(*page.Content, *table, zone, found, /*isVertical*/ true);
        // The white gap fills the space between the two texts, 330 to 370, and the thin rule
        // stands inside it. Both kinds must get the same score.
        for (const CSplitPoint& splitPoint :
            {boundary(330, 370, SPT_WhiteGap), boundary(348, 350, SPT_BlackSeparator)}) {
            const auto estimate = estimator.Estimate(splitPoint, &previous, &next, isStrict);
            EXPECT_EQ(estimate.Score, score);
            EXPECT_EQ(estimate.CutsInk, cutsInk);
            EXPECT_EQ(estimate.HasTextOnOneSide, hasTextOnOneSide);
        }
    }
}

TEST(ExtensionPositions, FirstColumnThatStandsApart)
{
    // The left column of words is no part of the table, which starts at 250. With a shift of 15
    // its words cover 115 to 135 and lie across the row boundary at 120 to 130.
    const auto find = [](int shift) {
        CPlacedPage page;
        for (const int top : {100, 130, 160}) {
            page.AddWord({100, top + shift, 180, top + shift + 20});
            page.AddWord({250, top, 350, top + 20});
            page.AddWord({400, top, 500, top + 20});
        }
        const auto table = PlaceTable(page, {250, 100, 500, 180}, {{120, 130}, {150, 160}}, {{350, 400}});
        // Nothing stands to the right of 500, so that side has no position for either shift.
        EXPECT_TRUE(FindColumnPositions(startOn(page), *table, S_Right).empty());
        return FindColumnPositions(startOn(page), *table, S_Left);
    };
    // The position is one pixel to the left of the new column, which begins at 100.
    EXPECT_EQ(find(0), Vtl::CArray<int>({99}));
    EXPECT_TRUE(find(15).empty()); // other rows
}

TEST(ExtensionPositions, BlankFormHasNone)
{
    const CPlacedPage page;
    const auto table = PlaceTable(page, {250, 100, 500, 180}, {{120, 130}});
    // The table has a boundary but there are no words on the page, so nothing tells where a
    // further column or row might be.
    CTablesExtraction extraction = startOn(page);
    EXPECT_TRUE(FindColumnPositions(extraction, *table, S_Left).empty());
    EXPECT_TRUE(FindRowPositions(extraction, *table, S_Bottom).empty());
}

TEST(RowBoundaries, NearestOfEachKind)
{
    // Rows are 30 pixels high. Below and above the table there is a row of text that begins 10 pixels from it.
    const CSRect tableRect(200, 200, 500, 300), below(200, 300, 500, 450), above(200, 50, 500, 200);
    constexpr int rowHeight = 30;
    CPlacedPage page;
    for (const int top : {170, 310, 340}) {
        page.AddWord({200, top, 300, top + 20});
        page.AddWord({400, top, 500, top + 20});
    }
    const auto table = PlaceTable(page, tableRect);
    // No boundary turns into an empty rectangle, which can't equal an expected one.
    const auto find = [&](TSide side) {
        const auto boundary = FindRowBoundary(startOn(page), *table, side == S_Bottom ? below : above, rowHeight, side);
        return boundary ? boundary->GetRect() : CSRect();
    };
    // A gap is told by its first 3 rows.
    EXPECT_EQ(find(S_Bottom), CSRect(200, 330, 500, 333));
    EXPECT_EQ(find(S_Top), CSRect(200, 167, 500, 170));

    // Rule and gap lie in the same white, 330 to 340, and the rule is taken though it starts
    // lower. Its rows are kept, but across it is fitted to the table: 200 to 500 in place of 150
    // to 450.
    page.Content->BlackSeparators[false]->Add(
        new CBlackSeparator(CSRect(150, 335, 450, 337), false, CQuality::BestQuality));
    EXPECT_EQ(find(S_Bottom), CSRect(200, 335, 500, 337));

    // The dark zone ends at 332, above the rule, so its last pixel row is now the nearest
    // boundary. The rule is still on the page.
    page.Content->InvertedZones->Add(new CInvertedZone(CSRect(200, 290, 500, 332)));
    EXPECT_EQ(find(S_Bottom), CSRect(200, 331, 500, 332));
}

TEST(TableConflicts, LosersComeBackWhenTheirWinnerIsGone)
{
    const CPlacedPage page;
    // The second table overlaps the first by 50 pixels and the third by 40. It would beat the
    // third, 800 to 600, but loses to the first; once it is gone, nothing stands against the
    // third, which doesn't touch the first.
    const CSRect first(100, 100, 400, 200), second(100, 150, 400, 330), third(100, 290, 400, 400);
    const auto make = [&](const CSRect& rect, int quality) { return RateTable(PlaceTable(page, rect), quality); };
    EXPECT_EQ(
        resolve(page, {make(first, 1000), make(second, 800), make(third, 600)}), std::vector<CSRect>({first, third}));
    // They overlap by half a line only.
    const CSRect near(100, 190, 400, 300);
    // The overlap is 200 - 190 = 10 pixels at a text height of 20, too little for a conflict.
    EXPECT_EQ(resolve(page, {make(first, 1000), make(near, 600)}), std::vector<CSRect>({first, near}));
}

TEST(TableConflicts, WinnersCompeteUntilTheyAreAlone)
{
    // The third table beats the fourth, but overlaps the first by 50 pixels and loses to it with
    // 800 against 1000. The fourth can't come back as in the test above, because it overlaps the
    // first as well, by 40 pixels.
    const CPlacedPage page;
    const CSRect first(100, 100, 400, 300), second(100, 110, 400, 310), third(100, 250, 400, 420),
        fourth(100, 260, 400, 430);
    const auto make = [&](const CSRect& rect, int quality) { return RateTable(PlaceTable(page, rect), quality); };
    EXPECT_EQ(resolve(page, {make(first, 1000), make(second, 600), make(third, 800), make(fourth, 600)}),
        std::vector<CSRect>({first}));
}

TEST(TableConflicts, IndentedTablesBeatTheOneThatHoldsTheTextBetweenThem)
{
    // The joined table has the higher quality throughout, 1000 against 700, so quality alone would
    // let it win in all three cases. Text beside the rows fills the additional column on its left,
    // and a name that ends at 280 fits into that column, which ends at 300. Text that runs on to
    // 700 does neither.
    const struct {
        const char* what;
        int between; // where the text between them ends
        bool hasTextBeside, isOne;
    } cases[] = {
        {"text across", 700, false, false},
        {"text beside their rows", 700, true, true},
        {"the name of a group", 280, false, true},
    };
    for (const auto& [what, between, hasTextBeside, isOne] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        for (const int top : {100, 130, 160, 260, 290, 320}) {
            for (const int left : {200, 350, 500})
                page.AddWord({left, top, left + 100, top + 20});
            if (hasTextBeside)
                page.AddWord({100, top, 180, top + 20});
        }
        page.AddWord({100, 210, between, 230});
        const CIntervals columns{{300, 350}, {450, 500}};
        const CSRect upper(200, 100, 600, 180), lower(200, 260, 600, 340), both(100, 100, 700, 340);
        const auto joined =
            PlaceTable(page, both, {{120, 130}, {150, 160}, {180, 210}, {230, 260}, {280, 290}, {310, 320}}, columns);
        // Makes one cell of the row that holds the text between the tables: 195 and 245 are the
        // middles of the gaps above and below it. The grid has to be updated afterwards to follow
        // the cells.
        joined->GetCellsForChange().MergeCellsInRect({100, 195, 700, 245});
        joined->UpdateGridFromCells();
        EXPECT_EQ(resolve(page, {RateTable(joined, 1000),
                                    RateTable(PlaceTable(page, upper, {{120, 130}, {150, 160}}, columns), 700),
                                    RateTable(PlaceTable(page, lower, {{280, 290}, {310, 320}}, columns), 700)}),
            isOne ? std::vector<CSRect>({both}) : std::vector<CSRect>({upper, lower}));
    }
}

TEST(TableConflicts, TablesBelowEachOtherBeatTheOneThatHoldsThem)
{
    CPlacedPage page;
    for (const int top : {100, 130, 160, 260, 290, 320}) {
        for (const int left : {200, 350, 500})
            page.AddWord({left, top, left + 100, top + 20});
    }
    // Unlike the name of a group above, this text starts at 200, in line with the first column,
    // and the joined table has no additional column at its left. So the two smaller tables win in
    // spite of their lower quality.
    page.AddWord({200, 210, 280, 230}); // the headline of the lower table
    const CIntervals columns{{300, 350}, {450, 500}};
    const CSRect upper(200, 100, 600, 180), lower(200, 260, 600, 340), both(200, 100, 600, 340);
    EXPECT_EQ(
        resolve(page, {RateTable(PlaceTable(page, both,
                                     {{120, 130}, {150, 160}, {180, 210}, {230, 260}, {280, 290}, {310, 320}}, columns),
                           1000),
                          RateTable(PlaceTable(page, upper, {{120, 130}, {150, 160}}, columns), 700),
                          RateTable(PlaceTable(page, lower, {{280, 290}, {310, 320}}, columns), 700)}),
        std::vector<CSRect>({upper, lower}));
}
