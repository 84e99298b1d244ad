/*
 * Gives the finder black separators made by hand on a blank page and checks which frames it builds
 * from the corners where they meet. The page is drawn only for its size and its type of image,
 * since one corner is enough for a frame on a gray page but not in black and white.
 */
#include "Pictures/PicturesFinderByCornersGraph.h"

#include "Toolset/Test/Canvas.h"

#include <gtest/gtest.h>

namespace Velmora {

TEST(PicturesFinderByCornersGraph, FindsFramesByTheirCorners)
{
    using CRects = std::vector<CSRect>;
    // In the case of sides too far apart, the vertical rule starts at 113, 11 pixels below the
    // lower edge of the horizontal one at 102, so they make no corner even on gray.
    const struct {
        const char* what;
        CRects horizontal, vertical;
        bool hasGrayImage;
        CRects frames;
    } cases[] = {
        {"closed", {{100, 100, 300, 102}, {100, 198, 300, 200}}, {{100, 100, 102, 200}, {298, 100, 300, 200}}, false,
            {{100, 100, 300, 200}}},
        {"without its right side", {{100, 100, 300, 102}, {100, 198, 300, 200}}, {{100, 100, 102, 200}}, false,
            {{100, 100, 300, 200}}},
        {"one corner is not enough in black and white", {{100, 100, 300, 102}}, {{100, 100, 102, 200}}, false, {}},
        {"one corner on a gray page", {{100, 100, 300, 102}}, {{100, 100, 102, 200}}, true, {{100, 100, 300, 200}}},
        {"sides too far apart", {{100, 100, 300, 102}}, {{100, 113, 102, 200}}, true, {}},
        {"side by side: each corner sees the nearest",
            {{100, 100, 300, 102}, {100, 198, 300, 200}, {400, 100, 600, 102}, {400, 198, 600, 200}},
            {{100, 100, 102, 200}, {298, 100, 300, 200}, {400, 100, 402, 200}, {598, 100, 600, 200}}, false,
            {{100, 100, 300, 200}, {400, 100, 600, 200}}},
    };
    for (const auto& [what, horizontal, vertical, hasGrayImage, frames] : cases) {
        SCOPED_TRACE(what);
        const auto page = Corvaine::IPageObjects::Create(
            ::Test::CCanvas(700, 300, 72).GetImage(hasGrayImage ? Image::IT_Gray : Image::IT_BlackWhite));
        // Owns the separators; the variants below only point to them, so it has to live until the
        // search is done.
        Vtl::CArray<Vtl::CPtr<CBlackSeparator>> separators;
        CSeparatorVariants variants[2];
        for (const bool isVertical : {false, true}) {
            for (const CSRect& rect : isVertical ? vertical : horizontal) {
                separators.Add(new CBlackSeparator(rect, isVertical, CQuality::BestQuality));
                variants[isVertical].Add(&*separators.back());
            }
        }
        const auto found =
            FindPicturesByCornersGraph(*page, *page->GetIntermediateRegion(), 10, variants[false], variants[true]);
        // The order counts too: the left frame has to come before the right one.
        EXPECT_EQ(CRects(found.begin(), found.end()), frames);
    }
}

}
