/*
 * Checks which cuts CArcEndsFinder offers as ends for the bands that begin at a given cut, and in
 * what order. Each case lists the cuts of a page of 1000 by 600 from top to bottom,
 * createSplitPoints turns them into split points, and the indices found for cut 0 are compared
 * with the expected ones. The first and the last cut are hard.
 */
#include "TextColumnAnalysis/Paths/ArcEndsFinder.h"

#include "TextColumnAnalysis/Test/ReadColumn.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

namespace Velmora {

using ::Test::CPlacedPage;
using ::Test::DescribeColumn;

namespace {

struct CCut {
    int Middle;
    int Quality = 1024;
    bool IsHard = false;
    int HalfThickness = 5;
};

CColumnSplitPoints createSplitPoints(const std::vector<CCut>& cuts)
{
    CColumnSplitPoints splitPoints;
    for (const CCut& cut : cuts) {
        CColumnSplitPoint splitPoint;
        // A cut at 200 with the default half thickness covers the rows from 195 to 205; with 10 it
        // would be 190 to 210, a gap twice as thick.
        splitPoint.Rows = {cut.Middle - cut.HalfThickness, cut.Middle + cut.HalfThickness};
        splitPoint.Rect = {0, splitPoint.Rows.start, 1000, splitPoint.Rows.end};
        splitPoint.IsHard = cut.IsHard;
        splitPoint.Quality = CQuality(cut.Quality);
        splitPoints.Add(splitPoint);
    }
    return splitPoints;
}

}

TEST(ArcEndsFinder, RanksTheCutsUpToTheNextHardOne)
{
    constexpr bool isHard = true;
    const CCut top{10, 1024, isHard}, bottom{590, 1024, isHard};
    const CSRect page(0, 0, 1000, 600);
    const struct {
        const char* what;
        std::vector<CCut> cuts;
        // Indices into cuts, the best first. Of four equal candidates not all are kept: {4, 1, 2}
        // puts the bottom first and leaves out cut 3.
        std::vector<int> ends; // of the bands that begin at the first cut
        CSRect removed = {};   // from the column
    } cases[] = {
        {"nothing between top and bottom", {top, bottom}, {1}},
        {"no band across a hard cut", {top, {200, 1024, isHard}, {400}, bottom}, {1}},
        {"a good cut holds a band back", {top, {200, 1000}, bottom}, {1, 2}},
        {"a poor one doesn't", {top, {200, 300}, bottom}, {2, 1}},
        {"three ends with little to choose between them", {top, {200, 600}, {400, 600}, bottom}, {3, 1, 2}},
        {"the third is much worse", {top, {200, 600}, {400, 300}, bottom}, {3, 1}},
        {"a thicker gap is better", {top, {200, 400}, {400, 400, false, 10}, bottom}, {3, 2}},
        {"equal cuts", {top, {150, 400}, {300, 400}, {450, 400}, bottom}, {4, 1, 2}},
        {"one of them lies where the column gets narrower", {top, {150, 400}, {300, 400}, {450, 400}, bottom},
            {4, 2, 1}, {500, 300, 1000, 600}},
    };
    for (const auto& [what, cuts, ends, removed] : cases) {
        SCOPED_TRACE(what);
        CDocumentModelContext context = DescribeColumn(CPlacedPage(page).Create());
        const CRegionPtr region = Image::CreateRegion(page);
        // In the last case the right half goes from row 300 on, just where cut 2 lies, which moves
        // that cut ahead of cut 1.
        region->SubtractRect(removed);
        context.SetRegion(region);
        // Made after the region was replaced, so that the column is built from the narrowed one.
        const CColumnContext column(context);
        const CColumnSplitPoints splitPoints = createSplitPoints(cuts);
        const Vtl::CArray<int> found = CArcEndsFinder(column, splitPoints).Find(0);
        EXPECT_EQ(std::vector<int>(found.begin(), found.end()), ends);
    }
}

}
