/*
 * Checks the search for white gaps between rectangles, the graph that links gaps downwards into
 * channels, and a grid that finds objects by cells. The gap search is tested on small cases with a
 * known order and then against a plain comparison of all pairs on random rectangles. The graph
 * tests reduce the result to pairs of row numbers, so that expected links can be written down
 * directly.
 */
#include "Toolset/Src/Geometry/IrregularGrid.h"
#include "Toolset/Src/Graphs/WhiteRectsGraph.h"
#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <random>
#include <set>

using namespace Velmora;
using CRects = Vtl::CArray<CSRect>;

TEST(WhiteRects, ComeByBottomAndSpanTheSharedRows)
{
    // A gap spans the rows that both neighbours share: 0 to 10 and 5 to 20 give 5 to 10. A third
    // rectangle inside it removes the gap of the outer pair altogether, also in the rows it leaves
    // free, and forms a gap with each of them.
    const struct {
        const char* What;
        CRects Black, White;
    } cases[] = {
        {"nothing", {}, {}},
        {"two side by side", {{30, 5, 40, 20}, {0, 0, 10, 10}}, {{10, 5, 30, 10}}},
        {"touching", {{0, 0, 10, 10}, {10, 0, 20, 10}}, {}},
        {"one ends where the other starts", {{0, 0, 10, 10}, {20, 10, 30, 20}}, {}},
        {"a third one starts in the gap", {{0, 0, 10, 30}, {40, 0, 50, 30}, {20, 10, 30, 20}},
            {{10, 10, 20, 20}, {30, 10, 40, 20}}},
        {"two with the same side", {{0, 0, 10, 20}, {5, 0, 10, 10}, {20, 0, 30, 30}},
            {{10, 0, 20, 10}, {10, 0, 20, 20}}},
    };
    for (const auto& [what, black, white] : cases) {
        CRects found;
        for (const auto& gap : FindWhiteRects(black))
            found.Add(gap.Rect);
        EXPECT_EQ(found, white) << what;
    }
}

TEST(WhiteRects, AreTheFreeGapsOfAllPairs)
{
    // The fixed seed makes a failing round repeatable.
    std::mt19937 random(1);
    for (int round = 0; round < 300; ++round) {
        CRects rects;
        for (int i = 0; i < 20; ++i) {
            // The narrow ranges make overlaps, shared edges and even equal rectangles likely, and
            // some columns are negative.
            const int left = random() % 40 - 5, top = random() % 20;
            rects.Add(CSRect(left, top, left + 1 + random() % 6, top + 1 + random() % 6));
        }
        // Pairs are compared by address, which keeps equal rectangles apart. The multiset notices
        // a pair reported twice, while the order of the gaps doesn't matter here.
        std::multiset<std::pair<const CSRect*, const CSRect*>> expected, found;
        for (const CSRect& left : rects) {
            for (const CSRect& right : rects) {
                // Comes out empty if the second rectangle isn't to the right of the first or
                // shares no row with it, so pairs in the wrong order drop out by themselves.
                const CSRect gap(
                    left.right, std::max(left.top, right.top), right.left, std::min(left.bottom, right.bottom));
                if (!gap.IsEmpty() && std::ranges::none_of(rects, [&](CSRect rect) { return Intersects(rect, gap); }))
                    expected.insert({&left, &right});
            }
        }
        for (const auto& gap : FindWhiteRects(rects))
            found.insert({gap.Left, gap.Right});
        ASSERT_EQ(found, expected) << "round " << round;
    }
}

// The tops of the upper and the lower gap of each edge.
static std::vector<std::pair<int, int>> findLinks(const Vtl::CArray<CSeparatedObject>& objects)
{
    // Walks the nodes in the graph's own order and records both ends of an edge by their top row,
    // which is enough as long as linked gaps start in different rows.
    const CWhiteRectsGraph graph(objects);
    std::vector<std::pair<int, int>> links;
    for (const CWhiteRectsGraphNode* node = graph.GetFirstNode(); node != nullptr; node = node->Next()) {
        for (const auto& edge : node->GetOutEdges())
            links.emplace_back(node->GetRect().top, edge->GetTarget().GetRect().top);
    }
    return links;
}

TEST(WhiteRectsGraph, FollowsChannelsDownwards)
{
    // The drawn lines of text are 10 rows apart. A gap links to the next one below and not also to
    // the one after it, so 0 to 20 is missing. Kernels start 3 rows lower, which moves the tops to
    // 3 and 13. In the third case the long word closes the way and there is no link across it.
    const struct {
        const char* What;
        std::vector<std::string> Page;
        bool UseKernels;
        std::vector<std::pair<int, int>> Links;
    } cases[] = {
        {"only to the next gap", {"AA  BB", "CCC DD", "E   FF"}, false, {{0, 10}, {10, 20}}},
        {"between kernels", {"AA  BB", "CCC DD"}, true, {{3, 13}}},
        {"a word reaches into the way", {"AA  BB", "CCC", "EE  FF"}, false, {}},
        {"side by side", {"AA BB CC"}, false, {}},
    };
    for (const auto& [what, page, useKernels, links] : cases) {
        const auto content = ::Test::DrawPage(page);
        Vtl::CArray<CSeparatedObject> words;
        for (const auto& word : *content->WordFragments)
            words.emplace_back(*word, useKernels);
        EXPECT_EQ(findLinks(words), links) << what;
    }
}

TEST(WhiteRectsGraph, LinksGapsThatStartInAdjacentRows)
{
    // The upper gap is the single row 0 between columns 5 and 20, and the lower one starts in row
    // 1 at column 6. They share no row and must still be linked.
    Vtl::CArray<CSeparatedObject> objects;
    for (const CSRect& rect : CRects{{0, 0, 5, 1}, {0, 1, 6, 9}, {20, 0, 30, 9}})
        objects.emplace_back(rect);
    EXPECT_EQ(findLinks(objects), (std::vector<std::pair<int, int>>{{0, 1}}));
}

TEST(IrregularGrid, FindsObjectsByCells)
{
    const CRects objects{{30, 10, 40, 20}, {0, 0, 31, 10}, {-9, 90, 1, 99}};
    // The lines at rows 10 and 20 and at column 30 make three rows and two columns of cells. A
    // cell range names the first and last row, then the first and last column, both inclusive.
    CIrregularGrid<CSRect> grid({0, 0, 100, 50}, {10, 20}, {30});
    for (const CSRect& object : objects)
        grid.Add(object);

    EXPECT_EQ(grid.GetCellRange(objects[0]), (CCellRange{1, 1, 1, 1})); // sides on lines don't reach across them
    // This object lies below the grid and is assigned to the nearest cell, in the last row.
    EXPECT_EQ(grid.GetCellRange(objects[2]), (CCellRange{2, 2, 0, 0}));
    // The second object lies in two cells of the range but is returned once, and the result keeps
    // the order of adding.
    EXPECT_EQ(grid.GetObjects({0, 1, 0, 1}), (Vtl::CArray<const CSRect*>{&objects[0], &objects[1]}));
    EXPECT_TRUE(grid.IsEmptyRange({1, 1, 0, 0}));
    EXPECT_FALSE(grid.IsEmptyRange({1, 2, 1, 1}));
    EXPECT_EQ(grid.GetRangeRect({1, 2, 0, 0}), CSRect(0, 10, 30, 50));
    // An edge outside the grid is taken as the grid's own edge, but one inside has to lie on a
    // line, so 11 is refused below.
    EXPECT_EQ(grid.GetAlignedCellRange({-1, 10, 30, 50}), (CCellRange{1, 2, 0, 0}));
    EXPECT_EQ(ThrownError([&] { grid.GetAlignedCellRange({0, 11, 30, 50}); }), "InternalError");
    // Column 2 doesn't exist, as the columns are 0 and 1.
    EXPECT_EQ(ThrownError([&] { grid.IsEmptyRange({0, 0, 0, 2}); }), "InternalError");
}
