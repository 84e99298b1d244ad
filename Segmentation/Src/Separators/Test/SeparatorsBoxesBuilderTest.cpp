/*
 * Checks how rules are gathered from an area, joined into sides and combined into boxes, and which
 * boxes survive when they overlap, nest, cross other rules or lack a side. Most tests go through
 * one helper that takes the whole page as the area. The sides that the builder hands out on
 * request show the joined rules even where no box comes of them. Unless a test sorts the boxes
 * first, they are compared in order, so the order of the result is checked too.
 */
#include "Separators/SeparatorsBoxesBuilder.h"

#include "Platform/Vantle/Registry.h"
#include "Separators/Boxes/BoxFilters.h"
#include "Separators/Test/RuledPage.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

// The default gap is 9 pixels on these pages.
CSeparatorsBoxes buildBoxes(const CRuledPage& page, const CSeparatorsBoxesParams& params = {},
    CSeparatorsBoxSides* sides = nullptr, const CSeparatorsBoxesBuilder::CBlockers& horizontalBlockers = {})
{
    // With the whole page as the area, no rule on it is lost to the Inside fit.
    const CRegionPtr area = Image::CreateRegion(page.Content->GetPageRect());
    CSeparatorsBoxesBuilder builder(*area, CRuledPage::Resolution, {}, horizontalBlockers);
    builder.CollectSeparatorsInArea(*page.Content, SK_Ruled, TAreaFit::Inside);
    return builder.BuildBoxes(params, sides);
}

CRects without(CRects frame, TSide side)
{
    // Works because Frame lists its rules in the order of TSide. The later ones move up by one, so
    // a side may be used as an index only into the full frame.
    frame.DeleteAt(side);
    return frame;
}

// It is 200 pixels wide and 100 high, right and bottom edges exclusive; the size limits in the
// tests lie just at or above these values.
const CSRect box(100, 100, 300, 200);

}

TEST(SeparatorsBoxesBuilder, HostMakesAndClonesParams)
{
    const auto params =
        Vtl::CreateObject<ISeparatorsBoxesBuildingParams>(u"Velmora.SeparatorsBoxesBuildingParamsClass");
    EXPECT_TRUE(*params == CSeparatorsBoxesParams());
    params->MinBoxWidth = 201;
    // Taken while the limit is 201, one more than the width of the box. The change to 200 below
    // must not reach the clone, so only the original lets the box through.
    const auto clone = params->Clone();
    params->MinBoxWidth = 200;
    const CRuledPage page(Frame(box));
    EXPECT_EQ(buildBoxes(page, *clone).Size(), 0);
    EXPECT_EQ(buildBoxes(page, *params).Size(), 1);
}

TEST(SeparatorsBoxesBuilder, TakesSeparatorsByTheirShareInTheArea)
{
    // The area ends at column 100: half has 50 of its 100 columns inside, lessThanHalf 49.
    const CSRect inside(10, 10, 100, 12), half(50, 30, 150, 32), lessThanHalf(51, 50, 151, 52), bent(60, 70, 200, 80);
    CRuledPage page({inside, half, lessThanHalf});
    // The share is counted in pixels of the region: 400 of 500 lie inside, while of the
    // rectangle's 140 columns only 40 do. By its rectangle this one would be left out.
    page.AddBlack(bent)->OwnRegion = CreateRegionFromSRects({{60, 70, 100, 80}, {100, 70, 200, 71}});
    page.AddDotted({10, 90, 90, 92});
    const CRegionPtr area = Image::CreateRegion({0, 0, 100, 100});
    const auto collect = [&](TAreaFit fit) {
        CSeparatorsBoxesBuilder builder(*area, CRuledPage::Resolution);
        builder.CollectSeparatorsInArea(*page.Content, SK_Black, fit);
        // These rules form no box, so the sides are the way to see what was collected.
        CSeparatorsBoxSides sides;
        builder.BuildBoxes({}, &sides);
        return RectsOf(sides);
    };
    EXPECT_EQ(collect(TAreaFit::Inside), CRects{inside});
    EXPECT_EQ(collect(TAreaFit::Overlapping), (CRects{inside, half, bent}));
    // White separators can't be added; the attempt is an internal error.
    EXPECT_EQ(
        ThrownError([&] { CSeparatorsBoxesBuilder(*area, 72).AddSeparator(page.AddWhite(inside)); }), "InternalError");
}

TEST(SeparatorsBoxesBuilder, JoinsSeparatorsOfOneLine)
{
    // A gap of 8 pixels (50 to 58) is bridged, one of 9 (100 to 109) is not. Pieces must also
    // share a row, and a joined side counts with all rows it has gained: {0, 10, 50, 12} and {55,
    // 8, 100, 14} give rows 8 to 14, which then take in {0, 13, 20, 15} and {0, 7, 20, 9}, though
    // neither shares a row with the first piece.
    const struct {
        const char* what;
        CRects rules;
        CSRect blocker;
        CRects sides;
    } cases[] = {
        {"gaps below and at the limit", {{0, 10, 50, 12}, {58, 10, 100, 12}, {109, 10, 150, 12}}, {},
            {{0, 10, 100, 12}, {109, 10, 150, 12}}},
        {"a blocker in the gap", {{0, 10, 50, 12}, {58, 10, 100, 12}}, {52, 0, 56, 20},
            {{0, 10, 50, 12}, {58, 10, 100, 12}}},
        {"a blocker beside the gap", {{0, 10, 50, 12}, {58, 10, 100, 12}}, {52, 12, 56, 20}, {{0, 10, 100, 12}}},
        {"no common row", {{55, 12, 100, 14}, {0, 10, 50, 12}}, {}, {{0, 10, 50, 12}, {55, 12, 100, 14}}},
        {"grows at both ends", {{100, 10, 150, 12}, {50, 10, 95, 12}, {155, 10, 200, 12}, {0, 10, 45, 12}}, {},
            {{0, 10, 200, 12}}},
        {"grows into other rows", {{0, 10, 50, 12}, {55, 8, 100, 14}, {0, 13, 20, 15}, {0, 7, 20, 9}}, {},
            {{0, 7, 100, 15}}},
    };
    for (const auto& [what, rules, blockerRect, expected] : cases) {
        SCOPED_TRACE(what);
        // Cases without a blocker pass an empty rectangle, which must not keep anything apart.
        const CRectangularArea blocker(blockerRect);
        CSeparatorsBoxSides sides;
        buildBoxes(CRuledPage(rules), {}, &sides, {&blocker});
        EXPECT_EQ(RectsOf(sides), expected);
    }
}

TEST(SeparatorsBoxesBuilder, FindsAndFiltersBoxes)
{
    // At a corner, unlike in a line, a gap of exactly 9 still holds: the left side ends at column
    // 102, so a top from 111 closes the box and one from 112 doesn't. Both directions count
    // together: 7 across and 7 down are about 9.9 and too far.
    const CRects frame = Frame(box), noTop = without(frame, S_Top);
    // The far pair doesn't reach the other two boxes, yet none of it is kept: one box remains of
    // all that overlap some other.
    const CSRect overlapping(250, 150, 400, 250), far(500, 500, 600, 600), farOverlapping(550, 550, 640, 640);
    // A rule that stays inside is no crossing. One that leaves the box may pass its edge by 9
    // pixels, to column 309, but not by 10.
    const CRects divided = Together(frame, {{200, 100, 202, 200}});
    // With all boxes kept, the one whose top meets the sides at the corner comes before the one
    // with the top at 94. Without that option the outer top is dropped as loose.
    const CRects doubleTop = Together(frame, {{100, 94, 300, 96}});
    // The second box starts at 298, not at 309, since the right side of the first serves as its
    // left one.
    const CRects sharedWall = Together(frame, {{309, 100, 400, 102}, {309, 198, 400, 200}, {398, 100, 400, 200}});
    const CSeparatorsBoxesParams keepAll{.ShouldKeepOverlappingBoxes = true, .ShouldKeepCrossedBoxes = true};
    const struct {
        const char* what;
        CRects rules;
        CSeparatorsBoxesParams params;
        CRects boxes;
    } cases[] = {
        {"a frame", frame, {}, {box}},
        {"a side is missing", noTop, {}, {}},
        {"a corner open by the gap", Together(noTop, {{111, 100, 300, 102}}), {}, {box}},
        {"a corner open by more", Together(noTop, {{112, 100, 300, 102}}), {}, {}},
        {"a corner open by 7 in both directions", Together(noTop, {{109, 91, 300, 93}}), {}, {}},
        {"a side runs past the corner", Together(noTop, {{90, 100, 300, 102}}), keepAll, {}},
        {"too low", frame, {.MinBoxHeight = 101}, {}},
        {"a rule inside doesn't cross", divided, {}, {box}},
        {"a rule runs out of it", Together(frame, {{200, 150, 310, 152}}), {}, {}},
        {"by no more than the gap", Together(frame, {{200, 150, 309, 152}}), {}, {box}},
        {"crossed ones are wanted", Together(frame, {{200, 50, 202, 150}}), {.ShouldKeepCrossedBoxes = true}, {box}},
        {"the nearest corner first", doubleTop, keepAll, {box, {100, 94, 300, 200}}},
        {"a loose outer side", doubleTop, {}, {box}},
        {"an outer side that the others run up to", Together(frame, {{100, 106, 300, 108}}), {}, {box}},
        {"of nested frames the outer one", Together(Frame({150, 120, 250, 180}), frame), {}, {box}},
        {"the largest first", Together(Frame({10, 10, 50, 50}), frame), {}, {box, {10, 10, 50, 50}}},
        {"one of all overlapping ones",
            Together(Together(frame, Frame(overlapping)), Together(Frame(far), Frame(farOverlapping))),
            {.ShouldKeepCrossedBoxes = true}, {box}},
        {"a shared wall", sharedWall, keepAll, {box, {298, 100, 400, 200}}},
        {"no room for a missing side between touching ones", {{0, 0, 50, 2}, {0, 2, 50, 4}, {0, 0, 2, 4}},
            {.MaxGap = 0, .MinBoxHeight = 0, .ShouldAllowMissingSide = true}, {}},
    };
    for (const auto& [what, rules, params, boxes] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(RectsOf(buildBoxes(CRuledPage(rules), params)), boxes);
    }
}

TEST(SeparatorsBoxesBuilder, DropsBoxesThatShareASeparator)
{
    const CRuledPage page(Together(Frame(box), Together(Frame({10, 10, 50, 50}), Frame({60, 10, 90, 40}))));
    CSeparatorsBoxes boxes = buildBoxes(page);
    // The indices below rely on the largest box coming first: 200 by 100, then 40 by 40, then 30
    // by 30.
    ASSERT_EQ(boxes.Size(), 3);
    boxes[0].Sides[S_Right] = boxes[0].Sides[S_Left]; // twice in one box isn't shared
    // Both boxes that share the separator have to go, not just one of them.
    boxes[2].Sides[S_Left] = boxes[1].Sides[S_Right];
    RemoveBoxesWithSharedSeparators(boxes);
    EXPECT_EQ(RectsOf(boxes), CRects{box});
}

TEST(SeparatorsBoxesBuilder, KeepsTheFourNearestCornersOfASide)
{
    CRects rules = without(Frame(box), S_Top);
    // Six tops of one row each, with no row in common, so they aren't joined. Their offsets from
    // row 100 are 9, 6, 3, 1, 4 and 7; the four smallest stay, which drops 91 and 107.
    for (const int y : {91, 94, 97, 101, 104, 107})
        rules.Add({100, y, 300, y + 1});
    CRects boxes = RectsOf(buildBoxes(CRuledPage(rules), {.ShouldKeepOverlappingBoxes = true}));
    std::ranges::sort(boxes, {}, &CSRect::top);
    EXPECT_EQ(boxes, (CRects{{100, 94, 300, 200}, {100, 97, 300, 200}, {100, 101, 300, 200}, {100, 104, 300, 200}}));
}

TEST(SeparatorsBoxesBuilder, StandsInForAMissingSide)
{
    // The missing side becomes a line one pixel thick along the inside of the box, and rules close
    // to it are attached as its separators.
    const struct {
        TSide side;
        CSRect rect, stub;
    } cases[] = {
        {S_Left, {100, 100, 101, 200}, {100, 140, 102, 160}},
        {S_Top, {100, 100, 300, 101}, {180, 100, 220, 102}},
        {S_Right, {299, 100, 300, 200}, {302, 140, 304, 160}},
        {S_Bottom, {100, 199, 300, 200}, {180, 194, 220, 197}},
    };
    for (const auto& [side, rect, stub] : cases) {
        SCOPED_TRACE(side);
        const CRects frame = Frame(box);
        // Stubs up to 2 pixels from the line are taken, these are 3 away: the right line ends at
        // column 300 and this rule starts at 303, the bottom line starts at row 199 and this one
        // ends at 196.
        const CSRect tooFar = IsVerticalSide(side) ? CSRect(303, 120, 305, 130) : CSRect(130, 194, 150, 196);
        const CRuledPage page(Together(without(frame, side), {stub, tooFar}));
        const CSeparatorsBoxes boxes = buildBoxes(page, {.ShouldAllowMissingSide = true});
        ASSERT_EQ(RectsOf(boxes), CRects{box});
        for (const TSide place : AllSides) {
            EXPECT_EQ(boxes[0].Sides[place].Rect, place == side ? rect : frame[place]);
            EXPECT_EQ(RectsOf(boxes[0].Sides[place].Separators), CRects{place == side ? stub : frame[place]});
        }
    }
}

TEST(SeparatorsBoxesBuilder, PrefersAClosedBoxToAnOpenOneAroundIt)
{
    // Between two closed frames the outer one would win; here it lacks its right side, so the
    // inner one does.
    const CSRect inner(150, 120, 250, 180);
    const CRuledPage page(Together(without(Frame(box), S_Right), Frame(inner)));
    EXPECT_EQ(RectsOf(buildBoxes(page, {.ShouldAllowMissingSide = true})), CRects{inner});
}

// An open box goes if a closed one lies in it, a closed one only if it adds a loose side to another.
TEST(SeparatorsBoxesBuilder, SettlesFramesInFrames)
{
    const CSRect inner(130, 120, 270, 180);
    const CRects open = without(Frame({20, 20, 380, 280}), S_Right), frames = Together(Frame(box), Frame(inner));
    const CSeparatorsBoxesParams allowOpen{.ShouldAllowMissingSide = true};
    EXPECT_EQ(RectsOf(buildBoxes(CRuledPage(Together(open, frames)), allowOpen)), CRects{box});
    // The second top gives one more closed box, {100, 94, 300, 200}, around the first. It must
    // neither replace that one nor save the open frame.
    const CRects looseTop = Together(frames, {{100, 94, 300, 96}});
    EXPECT_EQ(RectsOf(buildBoxes(CRuledPage(Together(open, looseTop)), allowOpen)), CRects{box});
}

TEST(SeparatorsBoxesBuilder, FindsNoBoxesInAPattern)
{
    // The last frame still spans 447 to 1053, so none is too small for a box. With rules 2 pixels
    // thick, neighbours are 1 pixel apart and each corner has many candidates; the whole pattern
    // is given up.
    constexpr int count = 150, step = 3;
    CRects rules;
    for (int i = 0; i < count; ++i)
        rules = Together(rules, Frame({step * i, step * i, 1500 - step * i, 1500 - step * i}));
    EXPECT_TRUE(buildBoxes(CRuledPage(rules, 1500)).empty());
}

TEST(SeparatorsBoxesBuilder, DenseGridIsOneBox)
{
    for (const bool isBroken : {false, true}) {
        const CRuledPage page(Grid(200, isBroken), 4000);
        const CSeparatorsBoxes boxes = buildBoxes(page);
        // The lines are 20 pixels apart and 2 thick: 199 * 20 + 2 = 3982. Of all the cells only
        // the outline may remain.
        ASSERT_EQ(RectsOf(boxes), (CRects{{0, 0, 3982, 3982}}));
        // In the broken grid each line is cut into 199 pieces, which have to be joined into one
        // side.
        EXPECT_EQ(boxes[0].Sides[S_Right].Separators.Size(), isBroken ? 199 : 1);
    }
}

TEST(SeparatorsBoxesBuilder, FindsBoxesByCorners)
{
    const CRects frame = Frame(box), noRight = without(frame, S_Right);
    // Three corners suffice in this mode, even if a side is too short or has a gap of 60 pixels.
    // Opposite rules must be more than 9 pixels apart: in a frame from 100 to 113 they leave 102
    // to 111, exactly 9, and one pixel more makes a box. The grid of 20 lines has too many
    // combinations, which also costs the separate frame at 500 its box.
    const struct {
        const char* what;
        CRects rules, boxes;
    } cases[] = {
        {"a frame", frame, {box}},
        {"three corners", Together(noRight, {{298, 100, 300, 150}}), {box}},
        {"a wide gap in a side", Together(noRight, {{298, 100, 300, 120}, {298, 180, 300, 200}}), {box}},
        {"two corners", noRight, {}},
        {"corners no further apart than the gap", Frame({100, 100, 300, 113}), {}},
        {"a pixel more", Frame({100, 100, 300, 114}), {{100, 100, 300, 114}}},
        {"of cells with a common wall the better one",
            Together(frame, {{300, 100, 330, 102}, {370, 100, 400, 102}, {300, 198, 400, 200}, {398, 100, 400, 200}}),
            {box}},
        {"a thick side reaches beyond the opposite one",
            {{100, 100, 122, 102}, {100, 100, 102, 130}, {120, 100, 122, 120}, {96, 160, 122, 200},
                {96, 198, 122, 200}},
            {{100, 100, 122, 200}}},
        {"the worst first", Together(Frame({10, 10, 50, 50}), Together(noRight, {{298, 100, 300, 150}})),
            {box, {10, 10, 50, 50}}},
        {"too many ways to combine the corners", Together(Frame({500, 500, 600, 600}), Grid(20, true)), {}},
    };
    for (const auto& [what, rules, boxes] : cases) {
        SCOPED_TRACE(what);
        CSeparatorsBoxSides sides;
        EXPECT_EQ(
            RectsOf(buildBoxes(CRuledPage(rules), {.ShouldUseCorners = true, .MaxCornerDistance = 3}, &sides)), boxes);
        // Joined sides aren't handed out when boxes are found by corners.
        EXPECT_TRUE(sides.empty());
    }
}
