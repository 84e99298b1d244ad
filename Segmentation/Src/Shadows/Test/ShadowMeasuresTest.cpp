/*
 * Checks the measures by which text lines, strokes, rules and objects near a border are judged,
 * and the collecting of objects in a rectangle or region. The tests build small pages or bare
 * rectangles and compare the result of one function with values that can be worked out by hand,
 * often in pairs just within and just beyond a limit.
 */
#include "Shadows/Context/ShadowMeasures.h"

#include "Shadows/Context/RegionObjects.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPlacedPage;

TEST(ShadowMeasures, WeighTextByItsShareQualityAndLength)
{
    // The weight is the length in heights, times the share inside, times the quality out of 1024.
    // The first line is 200 by 20 with 100 columns inside, so 10 * 1/2 = 5; the second gives 10 *
    // 512/1024 = 5.
    const struct {
        const char* what;
        CSRect line;
        int textQuality;
        bool isVertical;
        int weight;
    } cases[] = {
        {"ten times as long as high, half inside", {400, 100, 600, 120}, 1024, false, 5},
        {"doubtful text", {100, 100, 300, 120}, 512, false, 5},
        {"vertical text", {100, 100, 120, 200}, 1024, true, 5},
        {"a square counts in any direction", {100, 100, 120, 120}, 1024, true, 1},
        {"its shape contradicts its direction", {100, 100, 120, 200}, 1024, false, 0},
        {"it only touches the rectangle", {500, 100, 700, 120}, 1024, false, 0},
    };
    for (const auto& [what, rect, textQuality, isVertical, weight] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        const CPlacedPage::CWord word = page.Add(rect, textQuality);
        word->IsVertical = isVertical;
        const CLineFragment line(word);
        EXPECT_EQ(CalculateTextLinesWeightInRect({0, 0, 500, 600}, {&line}), weight);
    }
}

TEST(ShadowMeasures, StrokesAreThickByAreaAndOnlyWhereTheInkIsKnown)
{
    CPlacedPage page;
    CLineFragment line(page.AddWord({100, 100, 200, 120})); // without ink
    EXPECT_EQ(CalculateMeanStrokeThickness(line), -1);
    // Solid words, whose runs are as long as they are wide: 3/4 of the area with 30, 1/4 with 10.
    line.AddWordFragment(page.AddSolid({300, 100, 330, 120}));
    line.AddWordFragment(page.AddSolid({400, 100, 410, 120}));
    // Ink of 600 and 200 pixels gives (600 * 30 + 200 * 10) / 800 = 25, where a plain mean of the
    // two words would give 20. The word without ink takes no part.
    EXPECT_EQ(CalculateMeanStrokeThickness(line), 25);
    EXPECT_TRUE(HasThickStrokes(line));
}

TEST(ShadowMeasures, ObjectsMayStickOutByATenthOfTheirLength)
{
    // The longer side counts: of 100 pixels, 10 may stick out, even at the top of an object only
    // 30 high. The limit caps that, so 9 rejects what 20 lets through.
    const CSRect rect(100, 100, 300, 300);
    const struct {
        CSRect object;
        int limit;
        bool isInside;
    } cases[] = {
        {{90, 90, 190, 120}, 20, true},
        {{89, 90, 189, 120}, 20, false},
        {{90, 90, 190, 120}, 9, false},
        {{210, 200, 310, 230}, 20, true},
        {{210, 281, 310, 311}, 20, false},
    };
    for (const auto& [object, limit, isInside] : cases) {
        SCOPED_TRACE(object);
        CPlacedPage page;
        page.Add(object, 0);
        EXPECT_EQ(CollectObjectsMostlyInRect(*page.Content->WordFragments, rect, limit).Size(), isInside);
    }
}

TEST(ShadowMeasures, StripsOutsideOverlapAtTheCorners)
{
    const CSRect page(100, 100, 500, 400);
    EXPECT_TRUE(CollectStripsOutsidePageRect(page, {100, 150, 500, 400}).empty());
    // The order is bottom, top, left, right. The strips run along the full outer rectangle, so
    // columns 90 to 100 of rows 80 to 100 are in both the second and the third.
    EXPECT_EQ(CollectStripsOutsidePageRect(page, {90, 80, 530, 440}),
        (Vtl::CArray<CSRect>{{90, 400, 530, 440}, {90, 80, 530, 100}, {90, 80, 100, 440}, {500, 80, 530, 440}}));
}

TEST(ShadowMeasures, RulesAreCloseToTheBorderThatRunsAlongThem)
{
    const CSRect extent(0, 0, 3000, 2000);
    // The quality falls from 1024 at a distance of 1 to 0 at 182; in between, 1024 * 91 / 181 is
    // 514.8, cut to 514. The rule at column 1500 touches the top and the bottom but runs along
    // neither, so it gets 0.
    const struct {
        CSRect rule;
        bool isVertical;
        int quality;
    } cases[] = {
        {{0, 1, 3000, 3}, false, 1024},
        {{0, 91, 3000, 93}, false, 514}, // 91 of 181 pixels are left
        {{0, 182, 3000, 184}, false, 0},
        {{1500, 0, 1502, 2000}, true, 0},
        {{2990, 900, 3000, 1100}, true, 1024},
    };
    for (const auto& [rect, isVertical, quality] : cases) {
        SCOPED_TRACE(rect);
        const CBlackSeparator rule(rect, isVertical, CQuality::BestQuality);
        EXPECT_EQ(CalculateDistanceFromBorderQuality(rule, extent, 100), quality);
    }
}

// The dark edge of a copy may surround a page, and yet touch none of it.
TEST(RegionObjects, CountWithTheirShape)
{
    CPlacedPage page;
    const CSRect inner(100, 100, 900, 500);
    const Vtl::CPtr<CWordFragment> edge = page.Add({0, 0, 1000, 600}, 0);
    const CRegionPtr ink = Image::CreateRegion(edge->GetRect());
    // The hole reaches 50 pixels beyond the inner rectangle, so the edge's rectangle covers that
    // one while its ink stays clear of it.
    ink->SubtractRect({50, 50, 950, 550});
    edge->OwnRegion = ink;
    page.AddWord({900, 200, 950, 220}); // only touches
    const Vtl::CPtr<const CWordFragment> word = page.AddWord({850, 300, 950, 320}), vertical = new CWordFragment(inner);
    page.Content->VertWordFragments->Add(vertical);
    EXPECT_EQ(CollectWordFragmentsInRegion(*page.Content, *Image::CreateRegion(inner)), (CWords{&*word, &*vertical}));
}
