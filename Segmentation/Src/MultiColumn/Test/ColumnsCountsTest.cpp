/*
 * Checks three ways of telling how many columns a region has: by separators at the expected
 * borders, by white corridors and by kernel rects. Pages are drawn from rows of letters, where a
 * gutter is a blank at the same place in row after row. The separators test draws next to nothing
 * and puts its own separators into a copy of the region.
 */
#include "MultiColumn/Preparation/SeparatorsScores.h"
#include "MultiColumn/Preparation/WhiteCorridors.h"
#include "MultiColumn/StructureFinder/KernelRects.h"
#include "MultiColumn/Test/DrawnColumnedRegion.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CDrawnColumnedRegion;
using ::Test::RepeatRows;

namespace {

// The spaces of neighbouring lines don't meet.
const std::vector<std::string> twoColumns = RepeatRows({"AAAAAAA BBBBBBBBBB  CCCCCC DDDDDDDDDDD", //
                                                           "AAAAAAAAAAA BBBBBB  CCCCCCCCCC DDDDDDD"},
    7);
// Here the spaces are at 7, 18 and 26 in one row and at 11, 21 and 30 in the next, so no blank
// runs down; above, 18 and 19 are blank in both.
const std::vector<std::string> oneColumn = RepeatRows({"AAAAAAA BBBBBBBBBB CCCCCCC DDDDDDDDDDD", //
                                                          "AAAAAAAAAAA BBBBBBBBB CCCCCCCC DDDDDDD"},
    7);

CColumnsCounts countsOf(std::initializer_list<int> counts)
{
    CColumnsCounts result;
    // The number of the bit is the number of columns.
    for (const int count : counts)
        result.set(count);
    return result;
}

}

TEST(SeparatorsScores, Select)
{
    const CQuality best = CQuality::BestQuality;
    // The rect is 400 wide, so two columns have their border at 200, and four have theirs at 100,
    // 200 and 300. The lower rule covers 79 of the 100 rows and scores 790, which isn't enough to
    // select two columns.
    const CBlackSeparator left({99, 0, 101, 100}, true, best), middle({199, 0, 201, 100}, true, best),
        right({299, 0, 301, 100}, true, best), lower({199, 21, 201, 100}, true, best);
    const CGradientSeparator weakLeft({99, 0, 101, 100}, true, best), weakRight({299, 0, 301, 100}, true, best);
    const struct {
        const char* what;
        CSeparatorVariants separators;
        int scoreOfTwo;
        CColumnsCounts counts;
    } cases[] = {
        {"nothing", {}, 0, {}},
        {"one rule", {&middle}, 1000, countsOf({2})},
        {"it is too short", {&lower}, 790, {}},
        {"three alike", {&left, &middle, &right}, 1000, countsOf({4})},
        {"a strong one between weak ones", {&weakLeft, &middle, &weakRight}, 1000, countsOf({2})},
    };
    const CDrawnColumnedRegion page({"A"});
    const CSRect rect(0, 0, 400, 100);
    for (const auto& [what, separators, scoreOfTwo, counts] : cases) {
        SCOPED_TRACE(what);
        CColumnedRegion region = page.Region;
        region.Separators = separators;
        const CSeparatorsScores scores = CalculateSeparatorsScores(region, rect);
        EXPECT_EQ(scores[2], scoreOfTwo);
        EXPECT_EQ(SelectCountsBySeparators(region, rect, scores), counts);
    }
}

TEST(WhiteCorridors, FindCounts)
{
    auto underHeadline = twoColumns;
    // The headline closes the gutter in the first row; the 13 rows below it must still give two
    // columns.
    underHeadline[0] = std::string(38, 'H');
    const struct {
        const char* what;
        std::vector<std::string> rows;
        CColumnsCounts counts;
    } cases[] = {
        {"two columns", twoColumns, countsOf({2})},
        {"under a headline", underHeadline, countsOf({2})},
        {"one column", oneColumn, {}},
        {"little text in it", RepeatRows({"A                                    B"}, 14), {}},
    };
    for (const auto& [what, rows, counts] : cases) {
        SCOPED_TRACE(what);
        const CDrawnColumnedRegion page(rows);
        const CSRect& rect = page.Region.WorkingRect;
        EXPECT_EQ(CWhiteCorridors(page.Region, rect).FindCounts(rect, {}), counts);
        // Counts passed in as the second argument aren't returned again.
        EXPECT_EQ(CWhiteCorridors(page.Region, rect).FindCounts(rect, counts), CColumnsCounts());
    }
}

TEST(KernelRects, Find)
{
    const CDrawnColumnedRegion two(twoColumns), one(oneColumn), none({"    "});
    // A character takes 10 by 10 pixels, so 38 characters in 14 rows make 380 by 140.
    EXPECT_EQ(FindKernelRects(two.Region), (Vtl::CArray<CKernelRect>{{2, {0, 0, 380, 140}}}));
    EXPECT_TRUE(FindKernelRects(one.Region).empty());
    EXPECT_TRUE(FindKernelRects(none.Region).empty());
}
