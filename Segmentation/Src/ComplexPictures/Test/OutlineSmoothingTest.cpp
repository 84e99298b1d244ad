/*
 * Checks FillBays on small regions drawn as text. One drawing gives both input and outcome: o is
 * the region, x marks obstacles, and the union of o and + is what must come out. FillBays changes
 * the region in place and gets the obstacles through a callback, so the expected union is built
 * before the call.
 */
#include "ComplexPictures/Regions/OutlineSmoothing.h"

#include <string>

namespace Velmora {

// Each letter is a pixel.
static CRegionPtr draw(const std::vector<std::string>& rows, char letter)
{
    Vtl::CArray<Vtl::CRect> pixels;
    for (int y = 0; y < static_cast<int>(rows.size()); ++y)
        for (int x = 0; x < static_cast<int>(rows[y].size()); ++x)
            if (rows[y][x] == letter)
                pixels.Add({x, y, x + 1, y + 1});
    return Image::CreateRegionFromRects(pixels);
}

TEST(OutlineSmoothing, FillBays)
{
    using CDrawing = std::vector<std::string>;
    const struct {
        const char* what;
        CDrawing region; // o; what is filled: +
    } cases[] = {
        {"nothing to fill", {"ooooo", "ooooo"}},
        {"bays on both sides", {"oooooo", "++ooo+", "oooooo"}},
        {"steps that only go one way", {"  oooo", "  oooo", "oooooo", "oooooo"}},
        {"no farther out than the lower side",
            {"ooooooo", //
                " ++oooo", " +ooooo", " oooooo", " oooooo"}},
        {"rows without pixels", {"oooo", "++++", "oooo"}},
        {"up to the step below the obstacle",
            {"ooooooo", //
                "ooooooo", "  ooooo", "x ooooo", "  +++oo", "  ooooo", "ooooooo"}},
        {"no room at all", {"oooo", "oooo", "x  o", "oooo"}},
        {"obstacles in all fillings, the smallest of which reaches farthest out",
            {"ooooooooooo", //
                "  ooooooooo", "  x   ooooo", "         oo", "    xoooooo", "   oooooooo", "ooooooooooo"}},
    };
    for (const auto& [what, drawing] : cases) {
        SCOPED_TRACE(what);
        const CRegionPtr region = draw(drawing, 'o'), filled = draw(drawing, '+');
        Vtl::CArray<COutlineObstacle> obstacles;
        // Each part of the x pixels becomes an obstacle of its own, given by the rectangle around
        // it.
        for (const CRegionPtr& obstacle : GetRegionParts(*draw(drawing, 'x')))
            obstacles.Add({GetRegionRect(*obstacle)});
        const CRegionPtr expected = GetUnion(*region, *filled);
        // The callback ignores the place it is asked about and returns all obstacles of the
        // drawing.
        const bool isFilled = FillBays(*region, [&](const CSRect& /*place*/) { return obstacles; });
        EXPECT_EQ(GetRegionSRects(*region), GetRegionSRects(*expected));
        // The return value tells whether anything was added, so it must be false for a drawing
        // without a +.
        EXPECT_EQ(isFilled, !filled->IsEmpty());
    }
}

}
