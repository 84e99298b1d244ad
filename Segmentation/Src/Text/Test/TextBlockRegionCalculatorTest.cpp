/*
 * Checks which text block parts get a region of their own in place of their plain rectangle, and
 * what it looks like. CShapedParts builds the parts from rectangles and runs the calculation in
 * its constructor, so a test just reads the outcome. The calculation may reorder or replace the
 * parts, so shapes can be read by index only once the places of the lines are known.
 */
#include "Text/Blocks/TextBlockRegionCalculator.h"

#include <gtest/gtest.h>

#include <random>

using namespace Velmora;
using namespace Velmora::TextBlockBuilder;

namespace {

using CRects = Vtl::CArray<CSRect>;

// Parts, given by the rectangles of their lines, after the calculation.
class CShapedParts {
public:
    // Each inner list makes one part and needs at least one rectangle, since the first creates the
    // part.
    explicit CShapedParts(const Vtl::CArray<CRects>& lineRects, const CRects& avoided = {})
    {
        for (const CRects& rects : lineRects) {
            Parts.Add(new CTextBlockPart(createLine(rects[0])));
            for (int i = 1; i < rects.Size(); ++i)
                Parts.back()->AddLine(createLine(rects[i]));
        }
        Regions = CTextBlockRegionCalculator(300, {CreateRegionFromSRects(avoided)}).Calculate(Parts);
    }

    // Empty: the part has no region.
    CRects GetShape(int part) const
    {
        return Regions.contains(Parts[part]) ? GetRegionSRects(*Regions.at(Parts[part])) : CRects();
    }
    Vtl::CArray<CRects> GetLineRects() const
    {
        Vtl::CArray<CRects> rects(Parts.size());
        for (int i = 0; i < Parts.Size(); ++i)
            for (const CLineFragment* line : Parts[i]->GetLines())
                rects[i].Add(line->GetRect());
        return rects;
    }

    CTextBlockParts Parts;
    CPartRegions Regions;

private:
    const CLineFragment& createLine(const CSRect& rect)
    {
        lines.Add(new CLineFragment(false, false));
        lines.back()->SetRect(rect);
        return *lines.back();
    }

    Vtl::CArray<Vtl::CPtr<CLineFragment>> lines;
};

// Its lower right corner is free.
const CRects hook = {{0, 0, 100, 20}, {0, 20, 40, 40}};
// The edges step inwards one position after the block, which adds the pixel in the inner corner.
const CRects shaped = {{0, 0, 100, 20}, {0, 20, 41, 21}, {0, 21, 40, 40}};

}

TEST(TextBlockRegionCalculator, WhoGivesWay)
{
    // The two bounding rectangles overlap from 90 to 100 across and 30 to 40 down, but no line
    // lies there. This one covers 40 x 30 = 1200 pixels, hook 100 x 40 = 4000, so this one gives
    // way.
    const CRects smallHook = {{110, 30, 130, 45}, {90, 45, 130, 60}};
    // Its upper line enters hook's rectangle at 80, while hook's lines stay out of this one, so
    // only hook is shaped.
    const CRects intrudingHook = {{80, 25, 130, 45}, {110, 45, 130, 60}};
    const CRects interlocked = {{120, 10, 160, 30}, {60, 30, 160, 50}};
    const CRects sameArea = {{150, 30, 190, 50}, {90, 50, 190, 70}};
    const struct {
        const char* what;
        CRects other, hookShape, otherShape;
    } cases[] = {
        {"rectangles only touch", {{100, 0, 200, 20}, {100, 20, 150, 40}}, {}, {}},
        {"a single line intrudes", {{60, 25, 90, 35}}, shaped, {}},
        {"the intruder keeps its rectangle", intrudingHook, shaped, {}},
        {"both intrude", interlocked, shaped, interlocked},
        {"neither intrudes: the smaller one", smallHook, {}, smallHook},
        {"neither intrudes, equal areas: both", sameArea, shaped, sameArea},
        {"a line on the own lines can't be avoided", {{10, 5, 30, 15}}, {}, {}},
    };
    for (const auto& [what, other, hookShape, otherShape] : cases) {
        SCOPED_TRACE(what);
        const CShapedParts result({hook, other});
        ASSERT_EQ(result.GetLineRects(), (Vtl::CArray<CRects>{hook, other}));
        EXPECT_EQ(result.GetShape(0), hookShape);
        EXPECT_EQ(result.GetShape(1), otherShape);
    }
}

TEST(TextBlockRegionCalculator, PictureBesideTheLinesIsLeftOut)
{
    // The region follows the lines, not the picture: its lower part ends at 40 although the
    // picture starts at 60.
    EXPECT_EQ(CShapedParts({hook}, {{60, 25, 200, 200}}).GetShape(0), shaped);
    // Only its rectangle reaches into the part.
    EXPECT_EQ(CShapedParts({hook}, {{60, 50, 200, 60}, {190, 0, 200, 60}}).GetShape(0), CRects());
}

TEST(TextBlockRegionCalculator, PartThatFallsApartIsReplacedAtTheEnd)
{
    const CSRect a(0, 0, 100, 10), b(0, 15, 100, 25), c(0, 60, 80, 70), d(0, 75, 80, 85), apart(200, 0, 300, 10);
    const CShapedParts result({{c, a, d, b}, {apart}}, {{0, 35, 100, 50}});
    // The picture spans the full width between b and c, so no connected region can hold all four
    // lines. The other part moves up to index 0.
    ASSERT_EQ(result.GetLineRects(), (Vtl::CArray<CRects>{{apart}, {b, a}, {d, c}}));
    EXPECT_EQ(result.GetShape(1), CRects{a | b});
    EXPECT_EQ(result.GetShape(2), CRects{c | d});
}

TEST(TextBlockRegionCalculator, RandomPartsKeepTheirLinesAndGetRegionsThatFit)
{
    std::mt19937 random(1);
    // The standard fixes the output of mt19937 but not that of the distributions, so a remainder
    // keeps each scene the same everywhere.
    const auto below = [&](int limit) { return static_cast<int>(random() % limit); };
    for (int scene = 0; scene < 1000; ++scene) {
        SCOPED_TRACE(scene);
        const int size = 1 + below(60);
        const auto createRects = [&] {
            CRects rects(1 + below(6));
            for (CSRect& rect : rects) {
                const int x = below(size), y = below(size);
                // Flat like text lines: with size 60 the width is 1 to 60 and the height 1 to 1 +
                // 60 / 8 = 8.
                rect = {x, y, x + 1 + below(size), y + 1 + below(1 + size / 8)};
            }
            return rects;
        };
        const Vtl::CArray<CRects> given = {createRects(), createRects(), createRects()};
        const CShapedParts result(given, createRects());

        Vtl::CArray<const CLineFragment*> lines;
        for (const auto& part : result.Parts) {
            // Taken before the check for a region, as the lines of parts without one must be
            // counted too.
            lines.AppendArray(part->GetLines());
            if (!result.Regions.contains(part))
                continue;
            const Image::IRegion& region = *result.Regions.at(part);
            ASSERT_EQ(GetRegionRect(region), part->GetRect());
            ASSERT_TRUE(region.IsConnected());
            for (const CLineFragment* line : part->GetLines())
                ASSERT_TRUE(region.ContainsRect(line->GetRect()));
        }
        // adjacent_find compares only neighbours, hence the sorting. No line twice and the same
        // count as given mean that none was lost.
        std::ranges::sort(lines);
        ASSERT_EQ(std::ranges::adjacent_find(lines), lines.end());
        ASSERT_EQ(lines.Size(), given[0].Size() + given[1].Size() + given[2].Size());
    }
}
