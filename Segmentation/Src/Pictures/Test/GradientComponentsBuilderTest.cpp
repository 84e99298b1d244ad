/*
 * Gives the builder small rectangles and upright edges and compares the areas that it joins them
 * to. The order of the areas counts as well.
 */
#include "Pictures/GradientComponentsBuilder.h"

#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

namespace Velmora {

// Fragments from 10 pixels on are large, and specks closer than 4 pixels grow together.
TEST(GradientComponentsBuilder, Build)
{
    using CRects = std::vector<CSRect>;
    // Gaps are measured between specks: from 2 to 6 are 4 pixels, which is too far, while steps of
    // 3 join a whole row. In the last case {10, 0, 12, 2} touches the joined rectangle, but the
    // nearest speck, {4, 4, 6, 6}, is 4 pixels to the left of it, so it stays alone.
    const struct {
        const char* what;
        CRects specks, edges, areas;
    } cases[] = {
        {"none", {}, {}, {}},
        {"near, in any order", {{8, 1, 10, 3}, {3, 0, 5, 2}}, {}, {{3, 0, 10, 3}}},
        {"as far apart as the gap", {{0, 0, 2, 2}, {6, 0, 8, 2}}, {}, {{0, 0, 2, 2}, {6, 0, 8, 2}}},
        {"an edge between them", {{0, 0, 2, 2}, {3, 0, 5, 2}}, {{2, 0, 3, 50}}, {{0, 0, 2, 2}, {3, 0, 5, 2}}},
        {"a row grows beyond any size", {{0, 0, 2, 2}, {5, 0, 7, 2}, {10, 0, 12, 2}, {15, 0, 17, 2}}, {},
            {{0, 0, 17, 2}}},
        {"what is large already isn't taken in", {{0, 0, 2, 2}, {3, 0, 13, 2}}, {}, {{0, 0, 2, 2}, {3, 0, 13, 2}}},
        {"near the rectangle, but not the specks", {{0, 0, 2, 2}, {4, 4, 6, 6}, {8, 8, 10, 10}, {10, 0, 12, 2}}, {},
            {{0, 0, 10, 10}, {10, 0, 12, 2}}},
    };
    for (const auto& [what, specks, edges, areas] : cases) {
        SCOPED_TRACE(what);
        const ::Test::CPlacedPage page;
        // The index and the flag must agree: upright edges go into the list for true.
        for (const CSRect& rect : edges)
            page.Content->GradientSeparators[true]->Add(
                new CGradientSeparator(rect, /*isVertical*/ true, CQuality::BestQuality));
        Vtl::CArray<CPictureFragment> fragments;
        for (const CSRect& rect : specks)
            fragments.Add(CPictureFragment(rect));
        CRects found;
        for (const CPictureFragment& area : CGradientComponentsBuilder(*page.Content, 10, 4).Build(fragments))
            found.push_back(area.GetRect());
        EXPECT_EQ(found, areas);
    }
}

}
