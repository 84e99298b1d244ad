/*
 * Checks how graphic charts, their strokes and their drawings are rated. Charts and pages are put
 * together by hand, and strokes are given as mere counts of pixels and runs, so nothing has to be
 * recognized first. Several cases lie in pairs on both sides of a limit, some only one pixel
 * apart, and a small change of the rating shows there first.
 */
#include "Charts/Graphic/GraphicChartQuality.h"

#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CPlacedPage;

// A chart of 3 x 3 inches with a curve that spans it; each case changes one thing.
TEST(GraphicChartQuality, WhatSpeaksAgainstAChart)
{
    // The defaults make the chart that is rated 1024, and a case names only what differs. The
    // names have to come in the order of the fields, or it doesn't compile.
    struct CCase {
        const char* What;
        int Quality;
        CSRect Left = {100, 100, 103, 400}, Bottom = {100, 397, 400, 400}; // its axes
        CSRect Chart = {100, 100, 400, 400};
        CSRect Curve = {110, 110, 390, 390};
        CSRect Rule = {}, Drawing = {}, DarkField = {}; // of the page
        int TextsCount = 0;                             // in the chart, with 1500 pixels each
    };
    // Each missing axis costs 64. A drawing of 100 pixels that is cut costs half, one of 99
    // nothing. A dark field counts with 60 of its 90 columns inside, but not with 61. The low
    // curve is 55 pixels high, and a fifth of the chart would be 60.
    const CCase cases[] = {
        {.What = "nothing", .Quality = 1024},
        {.What = "one axis is missing", .Quality = 960, .Left = {}},
        {.What = "both are missing", .Quality = 896, .Left = {}, .Bottom = {}},
        {.What = "a rule goes on where the axes meet", .Quality = 960, .Rule = {80, 397, 400, 400}},
        {.What = "three quarters of an inch wide",
            .Quality = 512,
            .Chart = {100, 100, 175, 400},
            .Curve = {110, 110, 170, 390}},
        {.What = "half an inch wide", .Quality = 0, .Chart = {100, 100, 150, 400}},
        {.What = "the curve spans less than a fifth", .Quality = 512, .Curve = {110, 110, 390, 165}},
        {.What = "its border cuts a drawing of one inch", .Quality = 512, .Drawing = {350, 200, 450, 300}},
        {.What = "or a smaller one", .Quality = 1024, .Drawing = {350, 200, 449, 300}},
        {.What = "or a dark field of which two thirds are inside", .Quality = 819, .DarkField = {340, 200, 430, 290}},
        {.What = "or nearly all", .Quality = 1024, .DarkField = {339, 200, 429, 290}},
        {.What = "text on 15 % of it", .Quality = 512, .TextsCount = 9},
    };
    for (const CCase& test : cases) {
        SCOPED_TRACE(test.What);
        CPlacedPage page;
        const Vtl::CPtr<CGraphicChart> chart = new CGraphicChart;
        for (const auto& [side, rect] : {std::pair(S_Left, test.Left), {S_Bottom, test.Bottom}}) {
            CChartAxis axis;
            axis.Rect = rect;
            axis.IsVertical = IsVerticalSide(side);
            // An axis that the case has emptied is left out, not set as an empty one.
            if (axis.IsPresent())
                chart->SetAxis(side, axis);
        }
        chart->AddObject(&*page.AddSolid(test.Curve, 0, 0));
        chart->SetRect(test.Chart);
        if (!test.Rule.IsEmpty())
            page.AddRule(test.Rule);
        if (!test.Drawing.IsEmpty())
            page.AddSolid(test.Drawing, 0, 0);
        if (!test.DarkField.IsEmpty())
            page.Content->InvertedZones->Add(new CInvertedZone(test.DarkField));
        if (test.TextsCount > 0) {
            CAdditionalTextBlocks texts;
            for (int i = 0; i < test.TextsCount; ++i) {
                // Nine rows of 100 x 15 are 13500 of the chart's 90000 pixels, which makes the 15
                // %.
                const CSRect rect(200, 110 + 20 * i, 300, 125 + 20 * i);
                texts.emplace_back(new CAdditionalTextBlock(rect, false, false));
                texts.back()->AddLine(new CLineFragment(page.AddWord(rect)));
            }
            chart->SetTextBlocks(std::move(texts));
        }
        const CChartsArea area(page.Region, page.Create(), nullptr, /*textHeight*/ 10);
        EXPECT_EQ(RateGraphicChart(*chart, area, CQuality::BestQuality), test.Quality);
    }
}

// The dashes of a curve look like words, and make a text that is mostly empty.
TEST(GraphicChartQuality, DashesAreNotMuchText)
{
    for (const bool isDashed : {false, true}) {
        CPlacedPage page;
        const Vtl::CPtr<CGraphicChart> chart = new CGraphicChart;
        chart->AddObject(&*page.AddSolid({110, 110, 390, 390}, 0, 0));
        chart->SetRect({100, 100, 400, 400});
        CAdditionalTextBlocks texts;
        texts.emplace_back(new CAdditionalTextBlock({150, 150, 350, 350}, false, false));
        for (int i = 0; i < 200; i += 20) {
            // The block has 200 x 200 pixels in both cases, so its rectangle can't tell them
            // apart. Ten full lines of 200 x 10 cover 20000 pixels, ten dashes of 20 x 10 only
            // 2000.
            const CSRect dash(150 + i, 150 + i, 170 + i, 160 + i), line(150, 150 + i, 350, 160 + i);
            texts.back()->AddLine(new CLineFragment(page.AddWord(isDashed ? dash : line)));
        }
        chart->SetTextBlocks(std::move(texts));
        const CChartsArea area(page.Region, page.Create(), nullptr, /*textHeight*/ 10);
        EXPECT_EQ(RateGraphicChart(*chart, area, CQuality::BestQuality), isDashed ? 896 : 0); // without axes
    }
}

// A stroke is judged by the shorter of its mean runs, and by how many strokes lie above each other.
TEST(GraphicChartQuality, StrokesAreThinAndFew)
{
    const struct {
        const char* What;
        int BlackPixels, HorzRuns, VertRuns, Quality;
    } cases[] = {
        // 300 x 200 pixels with a limit of 30: half the thickness may be up to 18, and is too much from 35 on.
        {"a thin line", 900, 200, 300, 1024},
        {"5 of them", 4500, 1000, 1500, 512},
        {"a bar of 53 pixels", 15900, 200, 300, 542},
        {"a filled field", 60000, 200, 300, 0},
    };
    for (const auto& [what, blackPixels, horzRuns, vertRuns, quality] : cases) {
        SCOPED_TRACE(what);
        CWordFragment fragment({0, 0, 300, 200});
        const Vtl::CPtr<CRasterObjectInfo> ink = new CRasterObjectInfo;
        ink->BlackPixels = blackPixels;
        ink->HorzRuns = horzRuns;
        ink->VertRuns = vertRuns;
        fragment.RasterInfo = ink;
        EXPECT_EQ(CalculateDrawnStrokesQuality(fragment, 30), quality);
        // The same ink is worth nothing in an inverted fragment, however good its strokes are.
        fragment.IsInverted = true;
        EXPECT_EQ(CalculateDrawnStrokesQuality(fragment, 30), 0);
    }
}

// Its few and thin strokes don't make a field that is mostly black a drawing.
TEST(GraphicChartQuality, PhotographsAreNoDrawings)
{
    for (const bool isDense : {false, true}) {
        CPlacedPage page;
        const CChartsArea area(page.Region, page.Create(), nullptr, /*textHeight*/ 10);
        CWordFragment fragment({0, 0, 600, 500});
        const Vtl::CPtr<CRasterObjectInfo> ink = new CRasterObjectInfo;
        // Two fifths of the field, 120000 pixels, are still allowed. The flag adds a single pixel,
        // and the quality drops to 0 although the runs stay the same.
        ink->BlackPixels = 600 * 500 * 2 / 5 + isDense;
        ink->HorzRuns = 4000;
        ink->VertRuns = 1200;
        fragment.RasterInfo = ink;
        EXPECT_EQ(CalculateDrawingQuality(fragment, CGraphicChart(), area), isDense ? 0 : 1024);
    }
}
