#include "Conflicts/Test/Rivals.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

constexpr CSRect place(100, 100, 400, 400); // of a table with cells of 100 x 100 pixels

// Rules are 2 pixels thick. Each cell may hold a word that covers a third of it.
struct CTableTraits {
    bool HasRules = true, HasText = true;
};

Vtl::CPtr<CTableStructure> drawTable(CPlacedPage& page, const CTableTraits& traits)
{
    CIntervals gaps;
    for (const int position : {200, 300}) {
        gaps.Add({position - 5, position + 5});
        for (const bool isVertical : {false, true}) {
            if (traits.HasRules) {
                const CSRect rule = MakeRect({100, 400}, {position - 1, position + 1}, isVertical);
                page.Content->BlackSeparators[isVertical]->Add(
                    new CBlackSeparator(rule, isVertical, CQuality::BestQuality));
            }
        }
    }
    for (const int y : {130, 230, 330}) {
        for (const int x : {105, 205, 305}) {
            if (traits.HasText)
                page.AddWord({x, y, x + 90, y + 40});
        }
    }
    return PlaceTable(page, place, gaps, gaps);
}

Vtl::CPtr<CChart> makeFlowChart(const Vtl::CArray<CSRect>& boxes)
{
    const Vtl::CPtr<CFlowChart> chart = new CFlowChart;
    for (const CSRect& rect : boxes)
        chart->AddElement(CSeparatorsBox{rect, {}});
    return chart;
}

// Curves of little ink.
Vtl::CPtr<CChart> makeGraph(CPlacedPage& page, const CSRect& rect, const Vtl::CArray<CSRect>& curves)
{
    const Vtl::CPtr<CGraphicChart> chart = new CGraphicChart;
    chart->SetRect(rect);
    for (const CSRect& curve : curves) {
        const Vtl::CPtr<CRasterObjectInfo> ink = new CRasterObjectInfo;
        ink->BlackPixels = 100;
        const auto fragment = page.Add(curve, 0);
        fragment->RasterInfo = ink;
        chart->AddObject<CWordFragment>(fragment);
    }
    return chart;
}

// Upright bars.
Vtl::CPtr<CChart> makeBarChart(const Vtl::CArray<CSRect>& bars, const Vtl::CArray<TSide>& axes = {})
{
    const Vtl::CPtr<CBarChart> chart = new CBarChart(/*isHorizontal*/ false, /*growsForward*/ false, bars[0].bottom);
    CSRect rect;
    for (const CSRect& bar : bars)
        rect |= bar;
    chart->SetRect(rect);
    chart->SetBars(bars);
    chart->SetBarWidth(bars[0].Width());
    if (!axes.empty())
        chart->SetAxes(MakeAxes({95, 100, 400, 400}, axes));
    return chart;
}

Vtl::CPtr<CChart> makeUnknownChart(const CSRect& rect)
{
    const Vtl::CPtr<CChart> chart = new CUnknownChart;
    chart->SetRect(rect);
    return chart;
}

}

TEST(ConflictRules, TableVsChart)
{
    CPlacedPage drawn;
    const CSRect beside(200, 100, 640, 400);
    const Vtl::CArray<CSRect> columns{{100, 100, 200, 400}, {200, 100, 300, 400}, {300, 100, 400, 400}};
    const Vtl::CArray<CSRect> slimBars{{120, 150, 150, 400}, {220, 170, 250, 400}, {320, 190, 350, 400}};
    const struct {
        const char* what;
        bool isTable;
        int tableQuality, chartQuality;
        Vtl::CPtr<CChart> chart;
        CTableTraits table = {};
    } cases[] = {
        {"a small chart in a cell", true, 1, 1000, makeUnknownChart({210, 210, 290, 290})},
        {"a much larger chart", false, 1000, 1, makeUnknownChart({0, 0, 600, 500})},
        {"the same place", false, 1000, 1000, makeUnknownChart(place)},
        {"the same place, much worse", true, 1000, 874, makeUnknownChart(place)},
        {"beside each other, as good", true, 1000, 1000, makeUnknownChart(beside)},
        {"a better chart", false, 999, 1000, makeUnknownChart(beside)},
        {"boxes that are no cells", false, 900, 1000, makeFlowChart({{380, 100, 450, 150}, {380, 200, 450, 250}})},
        {"a box full of rules", true, 1, 1000, makeFlowChart({{90, 90, 410, 410}, {390, 100, 420, 120}})},
        {"a graph without curves", true, 900, 1000, makeGraph(drawn, beside, {}), {.HasRules = false}},
        {"a graph of an empty table", false, 900, 1000, makeGraph(drawn, beside, {}), {.HasText = false}},
        {"a curve across the cells", false, 900, 1000, makeGraph(drawn, beside, {{220, 120, 620, 380}}),
            {.HasRules = false}},
        {"a curve in a cell", true, 900, 1000, makeGraph(drawn, beside, {{220, 220, 280, 280}}), {.HasRules = false}},
        {"columns of text taken for bars", true, 900, 1000, makeBarChart(columns)},
        {"empty columns", false, 900, 1000, makeBarChart(columns), {.HasRules = false, .HasText = false}},
        {"bars with axes", false, 1000, 1, makeBarChart(slimBars, {S_Left, S_Bottom}),
            {.HasRules = false, .HasText = false}},
    };
    for (const auto& [what, isTable, tableQuality, chartQuality, chart, traits] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage tablePage;
        const auto structure = drawTable(tablePage, traits);
        const CPagePtr page = tablePage.Create();
        EXPECT_EQ(
            Wins(page, *MakeTable(page, structure, tableQuality), *MakeChart(page, chart, chartQuality)), isTable);
    }
}
