/*
 * Lets charts grow over the rules, drawings and lines of text around them and checks where they
 * stop. Things are placed on a page first, then the area is made from it, and GrowChart changes
 * the chart in place under two callbacks, one asked about rectangles and one about lines. Its
 * return value tells whether the chart took in anything.
 */
#include "Charts/ChartGrowth.h"

#include "Charts/GraphicChart.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

constexpr int textHeight = 20;

// Lines of text, 100 pixels long, below each other.
std::vector<CSRect> makeColumn(int left, int top, int count)
{
    // The lines are 20 high and leave gaps of 10. Four lines from 185 and five from 155 both end
    // at 295, just above the lower edge of the chart.
    std::vector<CSRect> lines;
    for (int i = 0; i < count; ++i)
        lines.emplace_back(left, top + 30 * i, left + 100, top + 30 * i + textHeight);
    return lines;
}

}

TEST(ChartGrowth, TakesInWhatBelongsToTheChart)
{
    const CSRect start(400, 200, 600, 300);
    const struct {
        const char* what;
        // Growth has to go on from what was just taken: the rule widens the chart from 600 to 700,
        // and only then is the mark at 701 within reach. The rule that ends at 1001 touches the
        // chart as well, but is refused as a whole and not clipped.
        std::vector<CSRect> rules, drawings, lines;
        CSRect grown;
        bool hasAxis = false; // along its right side
    } cases[] = {
        {"all is 3 pixels off", {{400, 303, 600, 305}}, {{603, 200, 620, 220}}, {{400, 177, 500, 197}}, start},
        {"a rule that touches, and a mark at its end", {{598, 250, 700, 252}}, {{701, 245, 710, 255}}, {},
            {400, 200, 710, 300}},
        {"a rule across the edge of the region", {{598, 250, 1001, 252}}, {}, {}, start},
        {"four lines beside its axis", {}, {}, makeColumn(601, 185, 4), {400, 185, 701, 300}, true},
        {"five lines are a column of text", {}, {}, makeColumn(601, 155, 5), start, true},
        {"four lines beside nothing", {}, {}, makeColumn(601, 185, 4), start},
    };
    for (const auto& [what, rules, drawings, lines, grown, hasAxis] : cases) {
        SCOPED_TRACE(what);
        ::Test::CPlacedPage page;
        for (const CSRect& rule : rules)
            page.AddRule(rule);
        for (const CSRect& rect : drawings)
            page.Add(rect, 0);
        const Vtl::CPtr<CLineFragments> text = new CLineFragments;
        for (const CSRect& rect : lines)
            text->Add(new CLineFragment(page.AddWord(rect)));

        CGraphicChart chart;
        chart.SetRect(start);
        // The axis covers the right edge of the chart over its full height, one pixel away from
        // the lines that start at 601.
        const CBlackSeparator axis({598, 200, 600, 300}, /*isVertical*/ true, CQuality::BestQuality);
        if (hasAxis)
            chart.AddObject(&axis);
        const CChartsArea area(page.Region, page.Create(), text, textHeight);
        // With no rectangle near and every line allowed, distances and refusals in these cases
        // come from GrowChart itself.
        const auto isNear = [](const CSRect&) { return false; };
        const auto canAddLine = [](const CLineFragment&) { return true; };
        EXPECT_EQ(GrowChart(chart, area, {isNear, canAddLine}), grown != start);
        EXPECT_EQ(chart.GetRect(), grown);
    }
}

TEST(ChartGrowth, LeavesWhatARuleEncloses)
{
    ::Test::CPlacedPage page;
    page.AddRule({598, 250, 800, 252});
    // The mark lies 8 pixels below the rule, so it is inside the chart's rectangle only after the
    // rule has widened it to 800. Being enclosed in this way does not make it an object of the
    // chart.
    page.Add({700, 260, 710, 270}, 0);
    const CChartsArea area(page.Region, page.Create(), nullptr, textHeight);
    CGraphicChart chart;
    chart.SetRect({400, 200, 600, 300});
    EXPECT_TRUE(
        GrowChart(chart, area, {[](const CSRect&) { return false; }, [](const CLineFragment&) { return true; }}));
    EXPECT_EQ(chart.GetRect(), CSRect(400, 200, 800, 300));
    EXPECT_TRUE(chart.GetObjects<CWordFragment>().IsEmpty());
}

TEST(ChartGrowth, LeavesAFrameAroundThePageAlone)
{
    ::Test::CPlacedPage page;
    const CSRect outside(50, 50, 950, 550);
    // The ink is a ring 10 pixels wide. Without a region of its own, the drawing would count as
    // its whole rectangle, which contains both charts.
    const auto ink = Image::CreateRegion(outside);
    ink->SubtractRect({60, 60, 940, 540});
    page.Add(outside, 0)->OwnRegion = ink;
    const CChartsArea area(page.Region, page.Create(), nullptr, textHeight);
    const CChartGrowthRules rules{[](const CSRect&) { return true; }, [](const CLineFragment&) { return true; }};

    CGraphicChart inner, touching;
    // This chart lies in the hole far from the ink, so it must not grow even though isNear agrees
    // to everything. The other one starts at 61, one pixel from the ink, and does.
    inner.SetRect({400, 200, 600, 300});
    EXPECT_FALSE(GrowChart(inner, area, rules));
    touching.SetRect({61, 200, 600, 300});
    EXPECT_TRUE(GrowChart(touching, area, rules));
}
