/*
 * Builds the texts of two nested charts from single words and checks what the inner one ends up
 * with. The outer chart holds three words and the inner one the first two. BuildChartTexts gets
 * both at once, each with its own rules, and completes the outer chart too.
 */
#include "Charts/ChartTextBuilder.h"

#include "Charts/GraphicChart.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

// Three words in a row, near enough to be one text; a rule between the first two or the last two may part them.
TEST(ChartTextBuilder, InnerChartsTakeFittingTextsOfOuterOnes)
{
    const CSRect words[] = {{100, 100, 200, 120}, {206, 100, 306, 120}, {312, 100, 412, 120}};
    // Each rule stands in the middle of a gap of 6 pixels and reaches 10 pixels beyond the words
    // above and below.
    const CSRect firstRule(202, 90, 204, 130), secondRule(308, 90, 310, 130);
    const struct {
        const char* what;
        // Without rules the outer text runs from 100 to 412 and does not fit the inner chart,
        // which needs one from 100 to 306. The second rule makes the outer text end at 306, so it
        // can be taken as it is, unless the inner chart has a rule at 202.
        Vtl::CArray<CSRect> outerRules, innerRules;
        std::vector<CSRect> innerTexts; // of the first two words
    } cases[] = {
        {"a text that goes on outside is built anew", {}, {}, {words[0] | words[1]}},
        {"one that ends with the inner chart is taken", {secondRule}, {}, {words[0] | words[1]}},
        {"so are two that a rule of the outer chart parts", {firstRule, secondRule}, {}, {words[0], words[1]}},
        {"unless a rule of the inner chart cuts it", {secondRule}, {firstRule}, {words[0], words[1]}},
    };
    for (const auto& [what, outerRules, innerRules, innerTexts] : cases) {
        SCOPED_TRACE(what);
        ::Test::CPlacedPage page;
        const Vtl::CPtr<CChart> outer = new CGraphicChart, inner = new CGraphicChart;
        for (const CSRect& rect : words) {
            const auto word = page.AddWord(rect);
            outer->AddTextLine(word);
            if (rect != words[2])
                inner->AddTextLine(word);
        }
        BuildChartTexts(*page.Create(), {{inner, innerRules}, {outer, outerRules}});
        EXPECT_TRUE(outer->IsCompleted());
        EXPECT_EQ(::Test::RectsOfAll(inner->GetTextBlocks()), innerTexts);
    }
}
