/*
 * Checks the ratings of whole flow charts and of single marks in them, where 1024 is the best. The
 * charts are put together by hand from boxes, so no search for charts takes part. Rules and arrow
 * heads are placed on a page at exact pixels; only the slanting line is drawn, and has to be
 * recognized as one fragment first.
 */
#include "Charts/Flow/FlowChartQuality.h"

#include "Charts/Flow/FlowMarks.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CPlacedPage;

namespace {

constexpr int textHeight = 20;

}

TEST(FlowChartQuality, WhatSpeaksAgainstShapes)
{
    const CSRect left(100, 100, 200, 150), right(300, 100, 400, 150), below(100, 250, 200, 300);
    const struct {
        const char* What;
        int Quality;
        std::vector<CSRect> Boxes;
        CSRect DarkField = {};
    } cases[] = {
        {"nothing", 1024, {left, right, below}},
        {"there are only two", 683, {left, right}},
        {"two overlap by a part", 0, {left, {150, 100, 250, 150}, below}},
        {"one lies in another: a group", 1024, {left, {90, 80, 250, 170}, below}},
        {"a dark field touches a box", 819, {left, below}, {205, 100, 305, 150}},
        {"it fills seven eighths of the chart", 170, {{100, 100, 400, 275}}},
    };
    for (const auto& [what, quality, boxes, darkField] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        // Declared before the chart, so that it outlives the chart that takes it as an element.
        const CInvertedZone zone(darkField);
        CFlowChart chart;
        for (const CSRect& rect : boxes)
            chart.AddElement(CSeparatorsBox{rect, {}});
        if (!darkField.IsEmpty())
            chart.AddElement(zone);
        // The same 300 x 200 pixels in each case; the box of the last one covers 300 x 175 of
        // them, which is 7/8.
        chart.SetRect({100, 100, 400, 300});
        const CChartsArea area(page.Region, page.Create(), nullptr, textHeight);
        EXPECT_EQ(RateFlowChart(chart, area, CQuality::BestQuality), quality);
    }
}

TEST(FlowMarks, ArrowHeadsSitOnEndsOfRules)
{
    // Its middle is at x = 200. The rules end 1, 5 and 1 pixels above it, and the last has its
    // middle 10 pixels to the left.
    const CSRect head(194, 200, 206, 215);
    const struct {
        const char* What;
        CSRect Rule;
        int Quality;
    } cases[] = {
        {"in the middle", {199, 100, 201, 199}, 1024},
        {"too far above", {199, 100, 201, 195}, 0},
        {"a little aside", {189, 100, 191, 199}, 292},
    };
    for (const auto& [what, rule, quality] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        page.AddRule(rule);
        const CChartsArea area(page.Region, page.Create(), nullptr, textHeight);
        EXPECT_EQ(CalculateFlowMarkQuality(*page.Add(head, 0), CFlowChart(), area), quality);
    }
}

// From (50, 40) to (150, 90) points, which is twice as many pixels.
TEST(FlowMarks, SlantingLinesJoinShapes)
{
    ::Test::CCanvas canvas(200, 150, 144);
    // A square is 2 x 2 pixels, and the next lies 1 pixel to the right and half a pixel lower, so
    // they overlap and make a single fragment.
    for (double x = 0; x < 100; x += 0.5)
        canvas.Fill(50 + x, 40 + x / 2, 51 + x, 41 + x / 2);
    const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    const CWordFragments& fragments = *page->GetContent()->WordFragments;
    ASSERT_EQ(fragments.Size(), 1);
    const CChartsArea area(page->GetIntermediateRegion(), page, nullptr, textHeight);

    CFlowChart chart;
    EXPECT_EQ(CalculateFlowMarkQuality(*fragments[0], chart, area), 903);
    // The two boxes lie 2 pixels from the ends of the line: one has its corner at (100, 78), above
    // the start at (100, 80), the other its top at y = 182, below the end near (300, 180).
    chart.AddElement(CSeparatorsBox{{40, 20, 100, 78}, {}});
    chart.AddElement(CSeparatorsBox{{280, 182, 350, 220}, {}});
    EXPECT_EQ(CalculateFlowMarkQuality(*fragments[0], chart, area), 1024);
}
