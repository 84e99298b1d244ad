/*
 * Checks how the usual space between words is worked out from the gaps between neighbouring words
 * of a table. The constructor takes the table, the text height, the resolution and the words;
 * Calculate then takes the split points, so one calculator can be asked about several sets of
 * them.
 */
#include "TableGrid/TableWordSpacingCalculator.h"

#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPlacedPage;

TEST(TableWordSpacingCalculator, Calculate)
{
    const CSRect table(0, 0, 400, 100);
    const CSplitPoints none, at60{new CSplitPoint(true, {60, 0, 60, 100}, SPT_WhiteGap)};
    // With a text height of 20, the result is 13, two thirds of it rounded down, whenever no gap
    // counts. In the last case gaps of 8 and 30 weigh 10 and 5, which gives 230 / 15 = 15.
    const struct {
        const char* what;
        std::vector<CSRect> words;
        int punctuationQuality;
        int result;
    } cases[] = {
        {"no words", {}, 0, 13},
        {"a space", {{0, 0, 40, 20}, {48, 0, 90, 20}}, 0, 8},
        {"too wide", {{0, 0, 40, 20}, {80, 0, 120, 20}}, 0, 13},
        {"beside a short word", {{0, 0, 40, 20}, {48, 0, 58, 20}}, 0, 13},
        {"beside a mark", {{0, 0, 40, 20}, {48, 0, 90, 20}}, 1024, 13},
        // Half as wide again as the text is high: it counts half.
        {"a doubtful one", {{0, 0, 40, 20}, {48, 0, 90, 20}, {0, 30, 40, 50}, {70, 30, 110, 50}}, 0,
            (10 * 8 + 5 * 30) / 15},
    };
    for (const auto& [what, rects, punctuationQuality, result] : cases) {
        CPlacedPage page;
        Vtl::CArray<CSeparatedObject> words;
        for (const CSRect& rect : rects)
            words.Add(CSeparatedObject(*page.Add(rect, 1024, punctuationQuality), false));
        EXPECT_EQ(CTableWordSpacingCalculator(table, 20, 100, words).Calculate({}), result) << what;
    }
}

TEST(TableWordSpacingCalculator, GapsBetweenColumnsDontCount)
{
    CPlacedPage page;
    const auto first = page.AddWord({0, 0, 40, 20}), second = page.AddWord({48, 0, 90, 20});
    const CTableWordSpacingCalculator calculator({0, 0, 400, 100}, 20, 100, {{*first, false}, {*second, false}});
    // The gap runs from 40 to 48. A split point at 40 or 47 lies in it and rules it out; at 39 or
    // 48 it is outside, and the 8 pixels count.
    for (const auto& [x, result] : {std::pair(39, 8), {40, 13}, {47, 13}, {48, 8}}) {
        const Vtl::CPtr<CSplitPoint> splitPoint = new CSplitPoint(true, {0, 0, 2, 100}, SPT_WhiteGap);
        splitPoint->SetPosition(x);
        EXPECT_EQ(calculator.Calculate({splitPoint}), result) << x;
    }
    // Unknown height: 10 points.
    EXPECT_EQ(CTableWordSpacingCalculator({0, 0, 400, 100}, -1, 300, {}).Calculate({}), 27);
}
