/*
 * Checks how a box is put around a given rectangle from the rules near its edges. A table of rules
 * and options runs first, each case on a page of its own, and compares the number of sides found.
 * The second test hands the separators over as lists instead.
 */
#include "Separators/SeparatorsBoxCreatorByRect.h"

#include "Separators/Test/RuledPage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

TEST(SeparatorsBoxCreatorByRect, AcceptsByCoverage)
{
    // Three edges of wide lie 4 pixels from the border of the page. They count as missing even
    // where a rule runs along them, so two permitted missing sides are too few.
    const CSRect square(100, 100, 200, 200), page(0, 0, 1000, 1000), wide(4, 4, 996, 500);
    const CRects topAndBottom = {{100, 98, 200, 100}, {100, 200, 200, 202}};
    const CRects longRules = {{89, 98, 200, 100}, {100, 200, 900, 202}};
    // The share is taken of the whole outline: top and bottom cover 200 of 400 pixels, 40 more on
    // the left make 240 and suffice, 39 don't. A second top rule adds nothing, as its columns are
    // covered already.
    const struct {
        const char* what;
        CSRect rect;
        CRects rules;
        CBoxByRectOptions options;
        int sidesCount; // -1: no box
    } cases[] = {
        {"a frame", square, Frame(square), {}, 4},
        {"exactly the share", square, Together(topAndBottom, {{98, 100, 100, 140}}), {}, 3},
        {"a pixel less", square, Together(topAndBottom, {{98, 100, 100, 139}}), {}, -1},
        {"a double rule counts once", square, Together(topAndBottom, {{100, 95, 200, 97}}), {}, -1},
        {"a rule through the middle", square, Together(topAndBottom, {{150, 100, 152, 200}}),
            {.MinCoverageRatio = {1, 2}}, 2},
        {"just within the gap", square, Frame({89, 89, 211, 211}), {.MaxDistanceToRect = 11}, 4},
        {"at the gap", square, Frame({90, 90, 210, 210}), {.MaxGap = 8}, -1},
        {"rules that run on", square, longRules, {.MinCoverageRatio = {1, 4}}, -1},
        {"rules that may run on", square, longRules,
            {.MinCoverageRatio = {1, 2}, .MaxDistanceToRect = CBoxByRectOptions::AnyDistance}, 2},
        {"other kinds", square, Frame(square), {.Kinds = SK_Dotted}, -1},
        {"the border of the page stands in", wide, {{4, 500, 996, 502}}, {.MinCoverageRatio = 1, .MaxMissingSides = 3},
            1},
        {"too many edges at the border", wide, Frame(wide), {.MaxMissingSides = 2}, -1},
        {"no kinds", page, {}, {.MaxMissingSides = 4, .Kinds = {}}, -1},
        {"an empty rectangle", {}, {}, {.MaxMissingSides = 2}, -1},
    };
    for (const auto& [what, rect, rules, options, sidesCount] : cases) {
        SCOPED_TRACE(what);
        const CRuledPage ruled(rules);
        const auto box = CSeparatorsBoxCreatorByRect(*ruled.Content, 10, options).CreateBox(rect);
        EXPECT_EQ(box ? box->GetSidesCount() : -1, sidesCount);
    }
}

TEST(SeparatorsBoxCreatorByRect, SortsGivenSeparatorsToTheSides)
{
    const CSRect square(100, 100, 200, 200);
    const CRects frame = Frame({95, 95, 205, 205});
    CRuledPage page(frame);
    // It lies nearer to the top edge than the solid rule, but must not become part of that side.
    page.AddDotted({100, 100, 200, 102});
    // On a blank page the sides can come only from the lists passed in.
    const CRuledPage blank;
    const CSeparatorsBoxCreatorByRect creator(*blank.Content, 10);
    const auto box = creator.CreateBox(square, page.Get(false), page.Get(true));
    ASSERT_TRUE(box);
    EXPECT_EQ(box->Rect, square);
    for (const TSide side : AllSides)
        EXPECT_EQ(box->Sides[side].Rect, frame[side]);
    // The horizontal list goes first; swapped lists raise an internal error.
    EXPECT_EQ(ThrownError([&] { creator.CreateBox(square, page.Get(true), page.Get(false)); }), "InternalError");
}
