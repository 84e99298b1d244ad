/*
 * Checks regions against a slow but simple model: a drawing of text in which each pixel is looked
 * up on its own. Random cases made from a seed are turned into regions, an operation runs on them,
 * and the result is drawn again and compared with what a rule for single pixels predicts. Fixed
 * cases follow for empty operands, row hulls, polygons and the limits of the coordinates, where a
 * drawing would be too small or the expected result is easier to read as rectangles.
 */
#include "Platform/Image/Region.h"

#include "Platform/Image/RunList.h"
#include "Platform/Vantle/Registry.h"

#include <gtest/gtest.h>
#include <random>

namespace {

using Image::CreateRegion;
using Image::IRegion;
using Vtl::CPtr;
using Vtl::CRect;

// Pixels as text, # belongs to the region. The first character is the pixel (Start, Start), so that there is room
// around what the tests draw.
using CDrawing = std::vector<std::string>;
// Random shapes lie from 0 to 16 and grow by 4 at most, to -4 and 20, so the outermost pixels of a
// drawing of 32 by 32 stay empty.
constexpr int Start = -8, End = 24;

bool Has(const CDrawing& drawing, int x, int y)
{
    // Whatever lies outside the drawing counts as empty, and the limits are tested before the
    // index is used. The drawing must have the full size; the smaller patterns of the tests go
    // through CreateRegion first.
    return Start <= x && x < End && Start <= y && y < End && drawing[y - Start][x - Start] == '#';
}

bool Has(const CRect& rect, int x, int y)
{
    return rect.Contains(CRect{x, y, x + 1, y + 1});
}

// Asks for each pixel exactly once, row by row from left to right. NextDrawing depends on this
// order, because its rule draws random numbers.
template<class TRule>
CDrawing DrawWhere(const TRule& hasPixel)
{
    CDrawing drawing(End - Start, std::string(End - Start, '.'));
    for (int y = Start; y < End; ++y)
        for (int x = Start; x < End; ++x)
            if (hasPixel(x, y))
                drawing[y - Start][x - Start] = '#';
    return drawing;
}

CDrawing Draw(const IRegion& region)
{
    return DrawWhere([&](int x, int y) {
        const CSInterval* run = region.GetRow(y);
        // Runs are sorted and their end is exclusive: with a run from 2 to 5, x = 4 stops at it
        // and is inside, x = 5 goes on to the next. At the end mark the loop stops as well, and
        // the answer is no because the mark starts to the right of the drawing.
        while (run->end <= x && !Image::IsEndOfRuns(*run))
            ++run;
        return run->start <= x;
    });
}

// Unlike Has, this takes drawings of any size. The origin is where the first character lands, and
// the runs count from there.
CPtr<IRegion> CreateRegion(const CDrawing& drawing, Vtl::CPoint origin = {Start, Start})
{
    std::vector<CSInterval> rows;
    for (const std::string& line : drawing) {
        // For "##...####" the first pass finds 0 to 2 and the second 5 to 9. No dot follows the
        // last run, so the length of the line limits its end.
        for (size_t end = 0, start; (start = line.find('#', end)) != std::string::npos;) {
            end = std::min(line.find('.', start), line.size());
            rows.emplace_back(static_cast<int>(start), static_cast<int>(end));
        }
        // An empty line needs its end mark too, since the marks are what separates the rows.
        rows.push_back(Image::EndOfRuns);
    }
    const auto region = CreateRegion(CRect());
    region->SetRows(rows.data(), static_cast<int>(drawing.size()), origin);
    return region;
}

long long CountPixels(const CDrawing& drawing)
{
    long long count = 0;
    for (const std::string& line : drawing)
        count += std::ranges::count(line, '#');
    return count;
}

// Takes the pixels that hang together with (x, y) out of the drawing.
CDrawing CutOut(CDrawing& drawing, int x, int y, bool overCorners)
{
    CDrawing part = DrawWhere([](int, int) { return false; });
    // A stack of pixels still to visit takes the place of recursion. A pixel is erased from the
    // drawing when it is visited, so one that was pushed several times, or lies outside, is
    // dropped by the test with Has.
    std::vector<Vtl::CPoint> open{{x, y}};
    while (!open.empty()) {
        const auto [x, y] = open.back();
        open.pop_back();
        if (!Has(drawing, x, y))
            continue;
        drawing[y - Start][x - Start] = '.';
        part[y - Start][x - Start] = '#';
        for (int dy = -1; dy <= 1; ++dy)
            for (int dx = -1; dx <= 1; ++dx)
                if (overCorners || dx == 0 || dy == 0)
                    open.push_back({x + dx, y + dy});
    }
    return part;
}

// Works on its own copy, which CutOut empties piece by piece. The pieces come in the order of
// their topmost row and, within it, their leftmost pixel; the tests compare this order with that
// of the regions, too.
std::vector<CDrawing> Split(CDrawing drawing, bool overCorners)
{
    std::vector<CDrawing> parts;
    for (int y = Start; y < End; ++y)
        for (int x = Start; x < End; ++x)
            if (Has(drawing, x, y))
                parts.push_back(CutOut(drawing, x, y, overCorners));
    return parts;
}

std::vector<CDrawing> DrawAll(const Vtl::CArray<CPtr<IRegion>>& regions)
{
    std::vector<CDrawing> drawings;
    for (const CPtr<IRegion>& region : regions)
        drawings.push_back(Draw(*region));
    return drawings;
}

// Two random shapes in the square from 0 to 15, sometimes empty, and what else an operation may need.
struct CCase {
    explicit CCase(unsigned seed) : random(seed) {}

    // Both ends are included. The numbers depend on the standard library as well as on the seed,
    // as it is free in how it distributes them.
    int Next(int from, int to) { return std::uniform_int_distribution(from, to)(random); }
    CRect NextRect()
    {
        // The rectangle stays within 0 to 16. Its width or height may be 0, so empty rectangles
        // are among the cases.
        const int left = Next(0, 15), top = Next(0, 15);
        return {left, top, left + Next(0, 16 - left), top + Next(0, 16 - top)};
    }
    Vtl::CArray<CRect> NextRects()
    {
        Vtl::CArray<CRect> rects(Next(0, 4));
        std::ranges::generate(rects, [this] { return NextRect(); });
        return rects;
    }
    CDrawing NextDrawing()
    {
        // No, 15 or 30 percent of the pixels are scattered.
        const int scatteredPercent = Next(0, 2) * 15;
        const auto blocks = NextRects();
        return DrawWhere([&](int x, int y) {
            // Scattered pixels are flipped: outside the blocks they become dots, inside they
            // become gaps, which gives the regions holes.
            const bool isScattered = Has(CRect{0, 0, 16, 16}, x, y) && Next(0, 99) < scatteredPercent;
            return isScattered != HasAny(blocks, x, y);
        });
    }
    static bool HasAny(const Vtl::CArray<CRect>& rects, int x, int y)
    {
        return std::ranges::any_of(rects, [&](const CRect& rect) { return Has(rect, x, y); });
    }
    // Of the box around a pixel: how many of its pixels lie in a.
    int CountInBox(int x, int y) const
    {
        // The box has (2 * dx + 1) * (2 * dy + 1) pixels, 15 for dx = 1 and dy = 2. A count above
        // 0 means that growing reaches the pixel, a full count that shrinking leaves it.
        int count = 0;
        for (int boxY = y - dy; boxY <= y + dy; ++boxY)
            for (int boxX = x - dx; boxX <= x + dx; ++boxX)
                count += Has(a, boxX, boxY);
        return count;
    }

    // Must stay the first member: the initializers below draw from it in the order of declaration,
    // so moving one of them changes the cases of every seed.
    std::mt19937 random;
    const CDrawing a = NextDrawing(), b = NextDrawing();
    const CRect rect = NextRect();
    const Vtl::CArray<CRect> rects = NextRects();
    const int dx = Next(0, 4), dy = Next(0, 4);
};

// What an operation makes of region a, and which pixels it has then.
const struct {
    const char* what;
    // Gets a clone of region a to change; b is shared by all operations of a case and must stay as
    // it is.
    void (*change)(IRegion& a, const IRegion& b, const CCase&);
    // Answers from the drawings and numbers of the case alone, so that it can't repeat a mistake
    // of the region.
    bool (*hasPixel)(const CCase&, int x, int y);
} changes[] = {
    {"SetRect", [](IRegion& a, const IRegion&, const CCase& c) { a.SetRect(c.rect); },
        [](const CCase& c, int x, int y) { return Has(c.rect, x, y); }},
    {"SetRects", [](IRegion& a, const IRegion&, const CCase& c) { a.SetRects(c.rects); },
        [](const CCase& c, int x, int y) { return CCase::HasAny(c.rects, x, y); }},
    {"UniteWith", [](IRegion& a, const IRegion& b, const CCase&) { a.UniteWith(b); },
        [](const CCase& c, int x, int y) { return Has(c.a, x, y) || Has(c.b, x, y); }},
    {"UniteWithRect", [](IRegion& a, const IRegion&, const CCase& c) { a.UniteWithRect(c.rect); },
        [](const CCase& c, int x, int y) { return Has(c.a, x, y) || Has(c.rect, x, y); }},
    {"IntersectWith", [](IRegion& a, const IRegion& b, const CCase&) { a.IntersectWith(b); },
        [](const CCase& c, int x, int y) { return Has(c.a, x, y) && Has(c.b, x, y); }},
    {"IntersectWithRect", [](IRegion& a, const IRegion&, const CCase& c) { a.IntersectWithRect(c.rect); },
        [](const CCase& c, int x, int y) { return Has(c.a, x, y) && Has(c.rect, x, y); }},
    {"Subtract", [](IRegion& a, const IRegion& b, const CCase&) { a.Subtract(b); },
        [](const CCase& c, int x, int y) { return Has(c.a, x, y) && !Has(c.b, x, y); }},
    {"SubtractRect", [](IRegion& a, const IRegion&, const CCase& c) { a.SubtractRect(c.rect); },
        [](const CCase& c, int x, int y) { return Has(c.a, x, y) && !Has(c.rect, x, y); }},
    {"XorWith", [](IRegion& a, const IRegion& b, const CCase&) { a.XorWith(b); },
        [](const CCase& c, int x, int y) { return Has(c.a, x, y) != Has(c.b, x, y); }},
    {"XorWith itself", [](IRegion& a, const IRegion&, const CCase&) { a.XorWith(a); },
        [](const CCase&, int, int) { return false; }},
    {"Inflate", [](IRegion& a, const IRegion&, const CCase& c) { a.Inflate(c.dx, c.dy); },
        [](const CCase& c, int x, int y) { return c.CountInBox(x, y) > 0; }},
    {"Inflate by less than nothing", [](IRegion& a, const IRegion&, const CCase& c) { a.Inflate(-c.dx, -c.dy); },
        [](const CCase& c, int x, int y) { return c.CountInBox(x, y) == (2 * c.dx + 1) * (2 * c.dy + 1); }},
    {"Transpose", [](IRegion& a, const IRegion&, const CCase&) { a.Transpose(); },
        [](const CCase& c, int x, int y) { return Has(c.a, y, x); }},
    {"GetRects",
        [](IRegion& a, const IRegion&, const CCase&) {
            // Goes to rectangles and back. This checks which pixels they cover together, not how
            // the region is cut into them.
            Vtl::CArray<CRect> rects;
            a.GetRects(rects);
            a.SetRects(rects);
        },
        [](const CCase& c, int x, int y) { return Has(c.a, x, y); }},
};

}

// Equality relies on one form for each set of pixels, so the result must also equal a region that was set from rows.
TEST(Region, ChangesPixelByPixel)
{
    for (unsigned seed = 0; seed < 300; ++seed) {
        const CCase c(seed);
        const CPtr<IRegion> a = CreateRegion(c.a), b = CreateRegion(c.b);
        for (const auto& [what, change, hasPixel] : changes) {
            SCOPED_TRACE(testing::Message() << what << ", seed " << seed);
            // Each operation starts from the same a. Should a clone share its data with the
            // original, a change that leaks through shows at the end of the case.
            const CPtr<IRegion> changed = a->Clone();
            change(*changed, *b, c);
            const CDrawing expected = DrawWhere([&](int x, int y) { return hasPixel(c, x, y); });
            ASSERT_EQ(Draw(*changed), expected);
            ASSERT_TRUE(changed->IsEqualTo(*CreateRegion(expected)));
        }
        ASSERT_EQ(Draw(*a), c.a) << "a clone has changed its original";
        ASSERT_EQ(Draw(*b), c.b);
    }
}

TEST(Region, AnswersPixelByPixel)
{
    for (unsigned seed = 0; seed < 1000; ++seed) {
        SCOPED_TRACE(seed);
        const CCase c(seed);
        const CPtr<IRegion> a = CreateRegion(c.a), b = CreateRegion(c.b);
        const long long areaOfB = CountPixels(c.b), areaOfRect = std::max(c.rect.Width() * c.rect.Height(), 0);
        const long long areaInB =
            CountPixels(DrawWhere([&](int x, int y) { return Has(c.a, x, y) && Has(c.b, x, y); }));
        const long long areaInRect =
            CountPixels(DrawWhere([&](int x, int y) { return Has(c.a, x, y) && Has(c.rect, x, y); }));

        ASSERT_EQ(a->GetArea(), CountPixels(c.a));
        ASSERT_EQ(a->GetAreaInRegion(*b), areaInB);
        ASSERT_EQ(a->GetAreaInRect(c.rect), areaInRect);
        ASSERT_EQ(a->Intersects(*b), areaInB > 0);
        ASSERT_EQ(a->IntersectsRect(c.rect), areaInRect > 0);
        // An empty region is contained in nothing, hence the test of its area.
        ASSERT_EQ(a->Contains(*b), areaOfB > 0 && areaInB == areaOfB);
        ASSERT_EQ(a->ContainsRect(c.rect), areaOfRect > 0 && areaInRect == areaOfRect);
        ASSERT_EQ(a->IsEqualTo(*b), c.a == c.b);
        // What a and b have in common lies in a by construction, so the answer must be yes
        // whenever it isn't empty, even for a b that sticks out.
        const CPtr<IRegion> common = a->Clone();
        common->IntersectWith(*b);
        ASSERT_EQ(a->Contains(*common), areaInB > 0);

        Vtl::CArray<CPtr<IRegion>> parts, holes;
        a->SplitIntoParts(parts);
        // Parts hang together over corners, but the background only over sides. Four pixels around
        // an empty one, touching at their corners, are thus one part with one hole.
        ASSERT_EQ(DrawAll(parts), Split(c.a, /*overCorners*/ true));
        ASSERT_EQ(a->IsConnected(), parts.Size() == 1);
        // The first piece of the background is the one outside.
        auto background = Split(DrawWhere([&](int x, int y) { return !Has(c.a, x, y); }), /*overCorners*/ false);
        // There is at least one piece to erase, as the margin around a is empty. The search starts
        // in the corner of the drawing, so the outside is found first.
        background.erase(background.begin());
        a->GetHoles(holes);
        ASSERT_EQ(DrawAll(holes), background);
    }
}

// Inverted rectangles must act as no pixels at all: they make an empty region, add and remove
// nothing, and leave nothing when intersected. An empty region is a rectangle but not connected,
// and isn't contained even in itself.
TEST(Region, EmptyOperands)
{
    const CRect inverted{9, 9, 3, 3};
    const auto empty = CreateRegion(inverted), square = CreateRegion({0, 0, 10, 10});
    EXPECT_TRUE(empty->IsEmpty());
    EXPECT_TRUE(empty->IsRectangle());
    EXPECT_FALSE(empty->IsConnected());
    EXPECT_TRUE(empty->IsEqualTo(*CreateRegion(CRect())));
    EXPECT_EQ(empty->GetBoundingRect(), CRect());
    EXPECT_TRUE(Image::IsEndOfRuns(*empty->GetRow(0)));
    EXPECT_FALSE(square->Contains(*empty));
    EXPECT_FALSE(square->ContainsRect(inverted));
    EXPECT_FALSE(square->IntersectsRect(inverted));
    EXPECT_FALSE(empty->Contains(*empty));
    EXPECT_FALSE(empty->ContainsRect({}));

    square->UniteWithRect(inverted);
    square->SubtractRect(inverted);
    EXPECT_TRUE(square->IsEqualTo(*CreateRegion({0, 0, 10, 10})));
    square->IntersectWithRect(inverted);
    EXPECT_TRUE(square->IsEmpty());
    // Without a pixel to grow from, inflating must not turn the empty bounds into a box.
    empty->Inflate(3, 3);
    EXPECT_TRUE(empty->IsEmpty());
}

// A hull reaches from the first run of a row to the end of its last. Rows 0 and 1 both span 0 to 9
// and share a rectangle, the empty row 2 has none, and row 4 spans 1 to 7.
TEST(Region, RowHulls)
{
    const auto region = CreateRegion(
        {
            "##...####",
            "#########",
            ".........",
            "#########",
            ".##...#..",
        },
        {0, 0});
    Vtl::CArray<CRect> hulls;
    region->GetRowHullRects(hulls);
    EXPECT_EQ(hulls, (Vtl::CArray<CRect>{{0, 0, 9, 2}, {0, 3, 9, 4}, {1, 4, 7, 5}}));
}

// A pixel belongs to what its centre lies in, and on a side, to what is right of it.
TEST(Region, Polygons)
{
    // In the first row of the triangle the centres lie at y = 0.5, where the sides are at x = 0.5
    // and x = 7.5. Pixel 0 has its centre on the left side and belongs to it, pixel 7 has it on
    // the right side and doesn't, which leaves seven pixels.
    const struct {
        const char* what;
        // The last corner is joined to the first. Where the outline goes around twice, the two
        // turns cancel out, whatever their direction.
        std::vector<Vtl::CPoint> corners;
        CDrawing pixels;
    } cases[] = {
        {
            "a rectangle",
            {{0, 0}, {3, 0}, {3, 2}, {0, 2}},
            {
                "###",
                "###",
            },
        },
        {
            "a triangle",
            {{0, 0}, {8, 0}, {4, 4}},
            {
                "#######.",
                ".#####..",
                "..###...",
                "...#....",
            },
        },
        {
            "an hourglass",
            {{0, 0}, {6, 0}, {0, 6}, {6, 6}},
            {
                "#####.",
                ".###..",
                "..#...",
                "..#...",
                ".###..",
                "#####.",
            },
        },
        {
            "twice around is outside",
            {{0, 0}, {5, 0}, {5, 3}, {0, 3}, {0, 0}, {2, 0}, {2, 3}, {0, 3}},
            {
                "..###",
                "..###",
                "..###",
            },
        },
        {"a line", {{0, 0}, {5, 5}}, {}},
        {"a point", {{1, 1}}, {}},
        {"nothing", {}, {}},
    };
    for (const auto& [what, corners, pixels] : cases) {
        const auto region = CreateRegion(CRect());
        region->UniteWithPolygon(corners.data(), static_cast<int>(corners.size()));
        EXPECT_EQ(Draw(*region), Draw(*CreateRegion(pixels, {0, 0}))) << what;
    }
}

// Pixels lie from -32768 to 32766 in both directions.
TEST(Region, CutsAtTheLimits)
{
    const CRect limits{-32768, -32768, 32767, 32767};
    // Far beyond the limits, yet small enough that the width from -far to far, 2'000'000'000,
    // still fits into an int.
    const int far = 1'000'000'000;
    const auto everything = CreateRegion({-far, -far, far, far});
    EXPECT_EQ(everything->GetBoundingRect(), limits);
    // The area is 4'294'836'225, too much for an int, so the product must be computed in long
    // long.
    EXPECT_EQ(everything->GetArea(), 65535LL * 65535);
    // Column 32767 is one past the last pixel, so even the largest region can't contain it.
    EXPECT_FALSE(everything->ContainsRect({0, 0, 32768, 1}));
    EXPECT_TRUE(everything->IntersectsRect({32766, 32766, far, far}));

    const auto corner = CreateRegion({32760, -32760, 32767, -32750});
    // The top would be -32760 - 9 = -32769 and is cut to -32768, while the bottom moves freely to
    // -32750 + 9 = -32741.
    corner->Inflate(far, 9);
    EXPECT_EQ(corner->GetBoundingRect(), (CRect{-32768, -32768, 32767, -32741}));
    corner->Inflate(-1, -1);
    EXPECT_EQ(corner->GetBoundingRect(), (CRect{-32767, -32767, 32766, -32742})) << "must shrink from the limits, too";
    corner->Transpose();
    EXPECT_EQ(corner->GetBoundingRect(), (CRect{-32767, -32767, -32742, 32766}));

    const auto pair = CreateRegion({"##...##"}, {0, -32767});
    // The top would be -32769 again, this time with two runs in the row instead of a plain
    // rectangle. The bottom goes from -32766 to -32764.
    pair->Inflate(0, 2);
    EXPECT_EQ(pair->GetBoundingRect(), (CRect{0, -32768, 7, -32764})) << "must grow over the limit without a trace";

    // Moved by the origin, the first run would end at 32770 and the second at 65527; both are cut
    // to 32767. The former pixels of the region are replaced.
    const CSInterval rows[] = {{0, 10}, Image::EndOfRuns, {5, 32767}, Image::EndOfRuns};
    corner->SetRows(rows, 2, {32760, 32765});
    Vtl::CArray<CRect> rects;
    corner->GetRects(rects);
    EXPECT_EQ(rects, (Vtl::CArray<CRect>{{32760, 32765, 32767, 32766}, {32765, 32766, 32767, 32767}}));

    // The diamond holds all points with |x| + |y| up to far. The corners of the limits reach only
    // 65536, so it covers everything.
    const Vtl::CPoint diamond[] = {{0, -far}, {far, 0}, {0, far}, {-far, 0}};
    corner->UniteWithPolygon(diamond, 4);
    EXPECT_TRUE(corner->IsEqualTo(*everything));
}
