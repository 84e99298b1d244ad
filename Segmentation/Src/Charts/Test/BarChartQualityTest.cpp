/*
 * Each factor of a chart's quality is rated on its own, with a chart and page that change only
 * what this factor measures. The ratings are whole numbers, and 1024 is the best expected here.
 * The coverage of a place by drawings is tested apart, since it is a method of the judged chart
 * and takes a rectangle.
 */
#include "Charts/Bars/BarChartTools.h"
#include "Charts/Bars/Quality/JudgedBarChart.h"
#include "Charts/Test/DrawnBarChart.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CPlacedPage;

namespace {

constexpr int textHeight = 10; // at 100 dpi, where a point is little more than a pixel

}

// Columns 20 wide on y = 400.
TEST(BarChartQuality, FactorsFallWithTheirMeasures)
{
    const CSRect rect(100, 100, 500, 450);
    const Vtl::CArray<CSRect> bars = {{200, 200, 220, 400}, {240, 240, 260, 400}, {280, 220, 300, 400}};
    const Vtl::CArray<CSRect> equalBars = {{200, 200, 220, 400}, {240, 200, 260, 400}, {280, 200, 300, 400}};
    // These stand to the right of the last bar, which ends at 300, and reach the base line as bars
    // would.
    const std::vector<CSRect> strayRules = {
        {340, 150, 342, 400}, {370, 150, 372, 400}, {400, 150, 402, 400}, {430, 150, 432, 400}};
    // The wider chart ends at 600, 300 pixels or 30 text heights beyond the last bar. One bar 5
    // pixels off the base line costs 64, and at 10 pixels it costs 128. Density sets three bars of
    // 20 pixels against a width of 400.
    const struct {
        const char* what;
        CQuality (*rate)(const CJudgedBarChart&);
        int quality;
        CSRect rect;
        Vtl::CArray<CSRect> bars;
        std::vector<CSRect> rules = {};
        bool isSource = false;
    } cases[] = {
        {"close around the bars", RateProportions, 1024, rect, bars},
        {"30 text heights beside them", RateProportions, 512, {100, 100, 600, 450}, bars},
        {"all on the base line", RateBaseEdges, 1024, rect, bars},
        {"one 5 pixels above it", RateBaseEdges, 960, rect, {bars[0], bars[1], {280, 220, 300, 395}}},
        {"one high above it", RateBaseEdges, 896, rect, {bars[0], bars[1], {280, 220, 300, 390}}},
        {"two bars", RateBarsCount, 819, rect, {bars[0], bars[1]}},
        {"two rules beside the bars", RateStrayRules, 1024, rect, bars, {strayRules[0], strayRules[1]}},
        {"four rules", RateStrayRules, 819, rect, bars, strayRules},
        {"60 of 400 pixels with bars", RateDensity, 608, rect, bars},
        {"equal bars on a scan", RateLengths, 1024, rect, equalBars},
        {"equal bars of a document", RateLengths, 731, rect, equalBars, {}, true},
        {"other bars of a document", RateLengths, 1024, rect, bars, {}, true},
    };
    for (const auto& [what, rate, quality, chartRect, chartBars, rules, isSource] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        // Equal lengths count against a chart only on such a page; on a scan the same bars keep
        // the full rating.
        if (isSource)
            page.Language->TextType = Corvaine::TT_Source;
        for (const CSRect& rule : rules)
            page.AddRule(rule);
        const CChartsArea area = ::Test::FindArea(page.Create(), textHeight);
        const auto chart = CreateBarChart(chartRect, {{true, false, 400}, chartBars, 20});
        EXPECT_EQ(rate({area, *chart}), quality);
    }
}

// However large the place is, 8 squares of the text height are enough.
TEST(BarChartQuality, SmallDrawingsCoverLargePlaces)
{
    CPlacedPage page;
    page.Content->NonTextComponents->Add(new CRasterComponent({0, 0, 20, 20}));
    const CChartsArea area = ::Test::FindArea(page.Create(), textHeight);
    const auto chart = CreateBarChart({}, {{true, false, 400}, {{200, 200, 220, 400}}, 20});
    const CJudgedBarChart judged(area, *chart);
    // The drawing has 400 pixels and 8 squares of 10 by 10 have 800, so half of what is needed is
    // there: 512 + 512 / 2 = 768. A place of only 400 pixels is measured by its own size and is
    // full, and one without drawings keeps 512.
    EXPECT_EQ(judged.RateCoverage({0, 0, 100, 100}), 768);
    EXPECT_EQ(judged.RateCoverage({0, 0, 20, 20}), 1024);
    EXPECT_EQ(judged.RateCoverage({50, 50, 100, 100}), 512);
}
