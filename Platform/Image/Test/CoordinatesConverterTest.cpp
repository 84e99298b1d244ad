/*
 * Checks the coordinate converters made by the registered creator: shifts, turns, stretches,
 * deskews and chains of them. Rectangles and points are compared with places worked out by hand,
 * and regions with the union of their separately moved pixels. Rectangles are half-open, so {0, 0,
 * 3, 1} is three pixels of the first row. Most checks go forward and back again.
 */
#include "Platform/Image/CoordinatesConverter.h"

#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/ThrownError.h"

#include <cmath>
#include <gtest/gtest.h>

namespace {

using Image::CreateRegionFromRects;
using Image::ICoordinatesConverter;
using Vtl::CPoint;
using Vtl::CPtr;
using Vtl::CRect;
using Vtl::CSize;

CPtr<Image::ICoordinatesConvertersCreator> GetCreator()
{
    return Vtl::CreateObject<Image::ICoordinatesConvertersCreator>(u"Image.CoordinatesConvertersCreator");
}

// Converters change a rectangle in place; taking it by value lets the checks pass literals and
// keep their originals.
CRect Forward(const ICoordinatesConverter& converter, CRect rect)
{
    converter.ConvertForward(rect);
    return rect;
}

CRect Backward(const ICoordinatesConverter& converter, CRect rect)
{
    converter.ConvertBackward(rect);
    return rect;
}

}

// The turned rectangle is the start of the first row. Clockwise that row becomes the last column,
// x from 9 to 10, read downwards; counter-clockwise it becomes the first column, read upwards from
// y = 20. The cut and the identity also show that nothing is clipped: {1, 0, 3, 7} reaches below a
// target 5 high.
TEST(CoordinatesConverter, MovesRects)
{
    const auto creator = GetCreator();
    const CSize size{20, 10};
    const struct {
        const char* what;
        CPtr<ICoordinatesConverter> converter;
        CRect source, target;
        CSize targetSize;
    } cases[] = {
        {"cut at (3, 2)", creator->CreateShift(3, 2, {5, 5}, size), {4, 2, 6, 9}, {1, 0, 3, 7}, {5, 5}},
        {"identity", creator->CreateIdentity(size), {-4, 2, 6, 9}, {-4, 2, 6, 9}, size},
        {"clockwise", creator->CreateTurn(1, false, size), {0, 0, 3, 1}, {9, 0, 10, 3}, {10, 20}},
        {"counter-clockwise", creator->CreateTurn(2, false, size), {0, 0, 3, 1}, {0, 17, 1, 20}, {10, 20}},
        {"upside down", creator->CreateTurn(3, false, size), {0, 0, 3, 1}, {17, 9, 20, 10}, size},
        {"mirrored", creator->CreateTurn(0, true, size), {0, 0, 3, 1}, {17, 0, 20, 1}, size},
        {"mirrored, then counter-clockwise", creator->CreateTurn(2, true, size), {0, 0, 3, 1}, {0, 0, 1, 3}, {10, 20}},
    };
    for (const auto& [what, converter, source, target, targetSize] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(Forward(*converter, source), target);
        EXPECT_EQ(Backward(*converter, target), source);
        EXPECT_EQ(converter->GetSourceSize(), size);
        EXPECT_EQ(converter->GetTargetSize(), targetSize);
    }
}

TEST(CoordinatesConverter, StretchesOutwards)
{
    const auto stretch = GetCreator()->CreateStretch({4, 30}, {10, 10});
    // Across the factor is 0.4, down it is 3. The sides 3 and 4 go to 1.2 and 1.6, and rounding
    // outwards gives 1 and 2.
    EXPECT_EQ(Forward(*stretch, {3, 1, 4, 2}), (CRect{1, 3, 2, 6}));
    // Left sides round down also below zero: -3 goes to -1.2 and then to -2, while the right side
    // -1 goes to -0.4 and then to 0.
    EXPECT_EQ(Forward(*stretch, {-3, -1, -1, 10}), (CRect{-2, -3, 0, 30}));
    EXPECT_EQ(Forward(*stretch, {5, 5, 5, 6}), CRect()) << "an empty rectangle has grown";
    // Back across the factor is 2.5: 1 goes to 2.5 and then to 2, and 2 to exactly 5.
    EXPECT_EQ(Backward(*stretch, {1, 3, 2, 4}), (CRect{2, 1, 5, 2}));
    CPoint point{-1, 9};
    stretch->ConvertForward(point);
    // A point rounds down: -0.4 becomes -1.
    EXPECT_EQ(point, (CPoint{-1, 27}));

    // 32-bit products would overflow.
    const auto large = GetCreator()->CreateStretch({32767, 32767}, {30000, 30000});
    EXPECT_EQ(Forward(*large, {0, 0, 30000, 30000}), (CRect{0, 0, 32767, 32767}));
    const auto withoutPixels = GetCreator()->CreateStretch({1, 1}, {0, 10});
    // A source without width has no factor across, so x stays as it is, while y still goes from 10
    // to 1.
    EXPECT_EQ(Forward(*withoutPixels, {0, 0, 5, 10}), (CRect{0, 0, 5, 1}));
}

// tan(10 degrees) = 0.176, sin(20 degrees) / 2 = 0.171. Corner pixels before they move on by (3, 0): (0, 0); (30, 0)
// goes to (30, 5) and (29, 5); (0, 20) to (-3, 20); (30, 20) to (30, 25) and (26, 25).
TEST(CoordinatesConverter, DeskewsByWholePixels)
{
    const auto deskew = GetCreator()->CreateDeskew(10, {31, 21});
    // Before the move, x runs from -3 to 29 and y from 0 to 25, which makes 33 by 26 pixels and
    // explains the shift by 3.
    EXPECT_EQ(deskew->GetTargetSize(), (CSize{33, 26}));
    const std::pair<CPoint, CPoint> pixels[] = {
        {{0, 0}, {3, 0}}, {{30, 0}, {32, 5}}, {{0, 20}, {0, 20}}, {{30, 20}, {29, 25}}};
    for (auto [source, target] : pixels) {
        CPoint point = source;
        deskew->ConvertForward(point);
        EXPECT_EQ(point, target);
        deskew->ConvertBackward(point);
        EXPECT_EQ(point, source);
    }
    // The row descends in steps from (3, 0) to (32, 5); the result is the rectangle around all of
    // them.
    EXPECT_EQ(Forward(*deskew, {0, 0, 31, 1}), (CRect{3, 0, 33, 6}));
}

// Lines that lie askew by 3 degrees, each pixel rounded to the nearest.
TEST(CoordinatesConverter, DeskewedLinesLieLevelAndStandUpright)
{
    const double slope = std::tan(3 * M_PI / 180);
    const auto deskew = GetCreator()->CreateDeskew(-3, {1000, 1000});
    // Both start empty, and an empty rectangle must add nothing to a union: were (0, 0) included,
    // the height would be far above 2.
    CRect level, upright;
    for (int i = 0; i < 1000; ++i) {
        // At the far end the line has moved by 999 * 0.0524, rounded to 52 pixels.
        const int shift = static_cast<int>(std::lround(i * slope));
        level = level | Forward(*deskew, {i, 100 + shift, i + 1, 101 + shift});
        upright = upright | Forward(*deskew, {900 - shift, i, 901 - shift, i + 1});
    }
    // Rounding the drawn line and rounding in the converter do not coincide, so a line may still
    // waver by a pixel or two.
    EXPECT_LE(level.Height(), 2);
    EXPECT_LE(upright.Width(), 3);
}

// Turns 0 to 3 are used in MovesRects, and -15 degrees is accepted in the next test; these values
// lie just beyond.
TEST(CoordinatesConverter, RefusesUnknownTurns)
{
    const auto creator = GetCreator();
    EXPECT_EQ(ThrownError([&] { creator->CreateTurn(4, false, {11, 11}); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { creator->CreateDeskew(-16, {11, 11}); }), "InternalError");
}

// A region goes where each of its pixels goes, in every converter and both ways.
TEST(CoordinatesConverter, MovesRegionsLikeTheirPixels)
{
    const auto creator = GetCreator();
    const CSize size{23, 17};
    const auto compound =
        Vtl::CreateObject<Image::ICompoundCoordinatesConverter>(u"Image.CompoundCoordinatesConverter");
    // Steps run in the order in which they are added, so the deskew takes the size that the turn
    // leaves: 23 by 17 becomes 17 by 23.
    compound->Add(creator->CreateTurn(1, true, size));
    compound->Add(creator->CreateDeskew(10, {17, 23}));
    compound->Add(creator->CreateShift(-5, 4, {30, 30}, {21, 26}));
    const struct {
        const char* what;
        CPtr<ICoordinatesConverter> converter;
        bool isExact = true; // comes back as it was
    } cases[] = {
        {"shift", creator->CreateShift(30, -5, size, size)},
        {"turn", creator->CreateTurn(2, false, size)},
        {"deskew clockwise", creator->CreateDeskew(12.5, size)},
        {"deskew counter-clockwise", creator->CreateDeskew(-15, size)},
        {"compound", compound},
        {"enlargement", creator->CreateStretch({37, 40}, size), false},
        {"reduction", creator->CreateStretch({9, 5}, size), false},
    };
    // The rectangles overlap, touch and leave the image at the left, so joining, gaps and places
    // outside are all tried.
    const auto region =
        CreateRegionFromRects({{-2, 1, 5, 4}, {3, 2, 20, 3}, {0, 5, 1, 17}, {1, 16, 23, 17}, {9, 6, 15, 12}});
    for (const auto& [what, converter, isExact] : cases) {
        SCOPED_TRACE(what);
        Vtl::CArray<CRect> pixels;
        const CRect bounds = region->GetBoundingRect();
        for (int y = bounds.top; y < bounds.bottom; ++y)
            for (int x = bounds.left; x < bounds.right; ++x)
                if (region->ContainsRect({x, y, x + 1, y + 1}))
                    pixels.push_back(Forward(*converter, {x, y, x + 1, y + 1}));
        const auto moved = region->Clone();
        converter->ConvertForward(*moved);
        // Moved pixels may overlap after a stretch, so they are united before the comparison.
        EXPECT_TRUE(moved->IsEqualTo(*CreateRegionFromRects(pixels)));
        converter->ConvertBackward(*moved);
        // Stretching rounds outwards both ways, so the region can only grow. Reduced from 23 to 9
        // wide, the column at 3 becomes the one at 1, which comes back as columns 2 to 5.
        EXPECT_TRUE(isExact ? moved->IsEqualTo(*region) : moved->Contains(*region));
    }
}

TEST(CoordinatesConverter, CompoundWithoutStepsChangesNothing)
{
    const auto compound =
        Vtl::CreateObject<Image::ICompoundCoordinatesConverter>(u"Image.CompoundCoordinatesConverter");
    EXPECT_EQ(Forward(*compound, {1, 2, 3, 4}), (CRect{1, 2, 3, 4}));
    // Without steps there is no size to report; later the source size is that of the first step
    // and the target size that of the last.
    EXPECT_EQ(compound->GetTargetSize(), CSize());
    compound->Add(GetCreator()->CreateTurn(1, false, {20, 10}));
    compound->Add(GetCreator()->CreateStretch({5, 5}, {10, 20}));
    EXPECT_EQ(compound->GetSourceSize(), (CSize{20, 10}));
    EXPECT_EQ(compound->GetTargetSize(), (CSize{5, 5}));
}
