/*
 * Checks the scores that judge a chart by its surroundings and contents, from 0 for the worst to
 * 1024 for the best. Each function looks at one aspect: rules that cross the edge, proportions,
 * long lines of text, or solid ink. The charts are bare rectangles, so a result follows from the
 * rectangle, the things on the page and the text height of 20.
 */
#include "Charts/ChartQuality.h"

#include "Charts/GraphicChart.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

constexpr int textHeight = 20;

Vtl::CPtr<CChart> makeChart(const CSRect& rect)
{
    const Vtl::CPtr<CChart> chart = new CGraphicChart;
    chart->SetRect(rect);
    return chart;
}

CChartsArea makeArea(const ::Test::CPlacedPage& page)
{
    // The area is made from the page as it is now, so rules and words have to be placed before.
    return {page.Region, page.Create(), nullptr, textHeight};
}

}

TEST(ChartQuality, OnlyLongRulesThatRunOutCutAChart)
{
    const struct {
        const char* what;
        CSRect rule;
        // The first rule reaches 80 pixels, four text heights, to either side of the edge at 200.
        // The third enters by only 10 and costs nothing. A rule that crosses two edges costs no
        // more than one that crosses a single edge: 682 is two thirds of 1024.
        int quality;
    } cases[] = {
        {"four text heights on either side", {500, 120, 502, 280}, 682},
        {"wholly inside", {500, 210, 502, 390}, 1024},
        {"half a text height inside", {500, 100, 502, 210}, 1024},
        {"along the edge", {400, 120, 402, 280}, 1024},
        {"from side to side", {300, 300, 700, 302}, 682},
    };
    for (const auto& [what, rule, quality] : cases) {
        SCOPED_TRACE(what);
        ::Test::CPlacedPage page;
        page.AddRule(rule);
        EXPECT_EQ(CalculateCutQuality(*makeChart({400, 200, 600, 400}), makeArea(page)), quality);
    }
}

TEST(ChartQuality, Proportions)
{
    const struct {
        // The width 59 is just below three text heights and the height 39 just below two. A shape
        // of one to five still gets the full score, one of one to ten gets none.
        int width, height, quality;
    } cases[] = {{121, 61, 1024}, {59, 100, 0}, {200, 39, 0}, {121, 605, 1024}, {121, 1210, 0}};
    for (const auto& [width, height, quality] : cases) {
        SCOPED_TRACE(testing::Message() << width << " x " << height);
        EXPECT_EQ(
            CalculateProportionsQuality(*makeChart({0, 0, width, height}), makeArea(::Test::CPlacedPage())), quality);
    }
}

TEST(ChartQuality, LongLinesBelowEachOther)
{
    const struct {
        // Only many lines that are also long speak against a chart: 20 lines of 60 pixels, three
        // text heights each, are still fine as labels.
        int linesCount, lineLength, quality;
    } cases[] = {{5, 300, 1024}, {20, 300, 0}, {20, 60, 1024}};
    const auto chart = makeChart({0, 0, 800, 800});
    for (const auto& [linesCount, lineLength, quality] : cases) {
        SCOPED_TRACE(testing::Message() << linesCount << " lines of " << lineLength);
        ::Test::CPlacedPage page;
        CAdditionalTextBlock block({0, 0, lineLength, linesCount * textHeight}, false, false);
        for (int i = 0; i < linesCount; ++i) {
            const CSRect rect(0, i * textHeight, lineLength, (i + 1) * textHeight);
            block.AddLine(new CLineFragment(page.AddWord(rect)));
        }
        EXPECT_EQ(CalculateLabelQuality(block, *chart, makeArea(page)), quality);
    }
}

TEST(ChartQuality, Words)
{
    ::Test::CPlacedPage page;
    const auto chart = makeChart({0, 0, 800, 400});
    const auto text = page.AddWord({100, 100, 200, 120});
    // The speck measures 2 by 2 pixels and is too small to matter, while the block fills half of
    // the chart and costs it a quarter of the score.
    const auto speck = page.AddSolid({300, 100, 302, 102}, 0, 0), block = page.AddSolid({400, 0, 800, 400}, 0, 0);
    const CChartsArea area = makeArea(page);
    EXPECT_EQ(CalculateWordQuality(*text, *chart, area), 1024);
    EXPECT_EQ(CalculateWordQuality(*speck, *chart, area), 1024);
    EXPECT_EQ(CalculateWordQuality(*block, *chart, area), 768);

    EXPECT_EQ(CalculateThinInkQuality(*block, *chart, area), 0);
    const Vtl::CPtr<CRasterObjectInfo> thinInk = new CRasterObjectInfo;
    // A fifth of the block's rectangle is black now, and the same block goes from no score to the
    // full one.
    thinInk->BlackPixels = 400 * 400 / 5;
    block->RasterInfo = thinInk;
    EXPECT_EQ(CalculateThinInkQuality(*block, *chart, area), 1024);
}
