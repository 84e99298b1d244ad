/*
 * Checks when a table prevails over a chart that covers or overlaps its place. Each case names the
 * traits of the table, a ready chart and both qualities. The charts are built along with the list
 * of cases, while drawTable makes the table anew for each case on a page of its own. Wins then
 * judges the pair, with the table as first rival, so true means that the table stays.
 */
#include "Conflicts/Test/Rivals.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

constexpr CSRect place(100, 100, 400, 400); // of a table with cells of 100 x 100 pixels

// Each cell may hold two lines of text at its left, which take up more than a third of it.
struct CTableTraits {
    bool HasRules = true, HasText = true;
    Vtl::CArray<CSRect> Blots = {}; // on the page
};

Vtl::CPtr<CTableStructure> drawTable(CPlacedPage& page, const CTableTraits& traits)
{
    // Two lines of words fall into each row of cells, such as 110 and 150 into the row from 100 to
    // 200. A word covers 60 x 30 pixels, so two fill 3600 of the 10000 in a cell.
    for (const int y : {110, 150, 210, 250, 310, 350}) {
        for (const int x : {105, 205, 305}) {
            if (traits.HasText)
                page.AddWord({x, y, x + 60, y + 30});
        }
    }
    const auto structure = PlaceTable(page, place);
    CTableSplitPoints splitPoints;
    // The four sides serve two purposes. Each gives the border on that side, if the table is
    // ruled, and one inner split, at 200 for a start side and at 300 for the other. That makes
    // three by three cells.
    for (const TSide side : AllSides) {
        const bool isVertical = IsVerticalSide(side);
        const auto makeSplitPoint = [&](int position) {
            // The split is two pixels thick and as long as the table: a vertical one at 200
            // becomes {199, 100, 201, 400}.
            const CSRect rect = ReplaceAcross(place, isVertical, position - 1, position + 1);
            return new CSplitPoint(isVertical, rect, traits.HasRules ? SPT_BlackSeparator : SPT_WhiteGap);
        };
        if (traits.HasRules)
            splitPoints.Borders[side] = makeSplitPoint(GetSideCoordinate(place, side));
        splitPoints.Get(isVertical).Add(makeSplitPoint(IsStartSide(side) ? 200 : 300));
    }
    structure->SetGrid(splitPoints);
    for (CTableCell& cell : structure->GetCellsForChange())
        cell.SetOccupiedRect(cell.GetContentsRect());
    for (const CSRect& blot : traits.Blots)
        page.Add(blot, 0);
    return structure;
}

// Of boxes or inverted zones.
template<class TShape>
Vtl::CPtr<CChart> makeFlowChart(const Vtl::CArray<TShape>& shapes)
{
    // No rectangle is set here, unlike in the other makers; the chart is given its elements only.
    const Vtl::CPtr<CFlowChart> chart = new CFlowChart;
    for (const TShape& shape : shapes)
        chart->AddElement(shape);
    return chart;
}

// Curves of little ink.
Vtl::CPtr<CChart> makeGraph(CPlacedPage& page, const CSRect& rect, const Vtl::CArray<CSRect>& curves)
{
    const Vtl::CPtr<CGraphicChart> chart = new CGraphicChart;
    chart->SetRect(rect);
    for (const CSRect& curve : curves) {
        // A curve in a box of 400 x 260 pixels has 100 black ones among 104000, less than a
        // thousandth, so it can't pass for a solid area.
        const Vtl::CPtr<CRasterObjectInfo> ink = new CRasterObjectInfo;
        ink->BlackPixels = 100;
        const auto fragment = page.Add(curve, 0);
        fragment->RasterInfo = ink;
        chart->AddObject<CWordFragment>(fragment);
    }
    return chart;
}

// Upright bars, perhaps in a frame, and with axes on the left and the lower side of a place.
Vtl::CPtr<CChart> makeBarChart(
    const Vtl::CArray<CSRect>& bars, const CSRect& frame = {}, const CSRect& axes = {}, int axisThickness = 2)
{
    // The first bar stands for all: its bottom is the base line and its width the common width.
    // The list must therefore not be empty, and the bars of a case have to share both values.
    const Vtl::CPtr<CBarChart> chart = new CBarChart(/*isHorizontal*/ false, /*growsForward*/ false, bars[0].bottom);
    chart->SetRect(frame | GetBoundingRect(bars));
    chart->SetBars(bars);
    chart->SetBarWidth(bars[0].Width());
    if (!frame.IsEmpty())
        chart->SetFrame({BCF_Box, {frame, {}}});
    if (!axes.IsEmpty())
        chart->SetAxes(MakeAxes(axes, {S_Left, S_Bottom}, axisThickness));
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
    // Holds the curves of all graphs and lives as long as the cases do. The tables are drawn on
    // other pages, so the curves of one case never get onto the page of another.
    CPlacedPage drawn;
    // Overlaps the second and third columns of the table, 60000 of its 90000 pixels, but more than
    // half of this rectangle lies outside the table.
    const CSRect beside(200, 100, 640, 400);
    const CTableTraits unruled{.HasRules = false}, empty{.HasText = false}, blank{.HasRules = false, .HasText = false};
    const CSeparatorsBox box{{90, 90, 410, 410}, {}}, tableBox{{95, 95, 405, 405}, {}},
        upperBox{{380, 100, 450, 150}, {}}, lowerBox{{380, 200, 450, 250}, {}};
    // The second row matches a row of cells exactly. The zone across two rows crosses the split at
    // 200, and the first row runs on past the right edge of the table, so neither can be explained
    // by cells.
    const CInvertedZone firstRow(CSRect(100, 100, 500, 200)), secondRow(CSRect(100, 200, 400, 300)),
        twoRows(CSRect(100, 110, 400, 290));
    using CBoxes = Vtl::CArray<CSeparatorsBox>;
    using CZones = Vtl::CArray<CInvertedZone>;
    const Vtl::CArray<CSRect> columns{{100, 100, 200, 400}, {200, 100, 300, 400}, {300, 100, 400, 400}};
    // Each bar stands to the right of the words in its column, 170 to 195 beside words that end at
    // 165, and crosses the splits at 200 and 300.
    const Vtl::CArray<CSRect> bars{{170, 150, 195, 395}, {270, 170, 295, 395}, {370, 190, 395, 395}};
    const CTableTraits solidBars{.Blots = bars};
    // Ties depend on the place: at 1000 each, the chart wins if both cover the same place, but the
    // table wins if the chart is beside it. There a lead of one, 1000 against 999, is enough for
    // the chart.
    const struct {
        const char* what;
        bool isTable;
        int tableQuality, chartQuality;
        // The coordinates follow the grid on purpose. The pieces of the cut curve meet at (200,
        // 200) and (300, 300), where rules cross, and the axes in {200, 200, 400, 300} run along
        // the rules at 200 and 300.
        Vtl::CPtr<CChart> chart;
        CTableTraits table = {};
    } cases[] = {
        {"a small chart in a cell", true, 1, 1000, makeUnknownChart({210, 210, 290, 290})},
        {"a much larger chart", false, 1000, 1, makeUnknownChart({0, 0, 600, 500})},
        {"the same place", false, 1000, 1000, makeUnknownChart(place)},
        {"the same place, much worse", true, 1000, 874, makeUnknownChart(place)},
        {"beside each other, as good", true, 1000, 1000, makeUnknownChart(beside)},
        {"a better chart", false, 999, 1000, makeUnknownChart(beside)},
        {"inside a long ruled table", true, 900, 1000, makeUnknownChart({110, 110, 390, 290})},

        {"boxes that are no cells", false, 900, 1000, makeFlowChart(CBoxes{upperBox, lowerBox}), unruled},
        {"the same beside a ruled table", true, 900, 1000, makeFlowChart(CBoxes{upperBox, lowerBox})},
        {"the same beside empty rows", false, 900, 1000, makeFlowChart(CBoxes{upperBox, lowerBox}), empty},
        {"the table's own frame", true, 1, 1000, makeFlowChart(CBoxes{tableBox})},
        {"a box full of rules", true, 1, 1000, makeFlowChart(CBoxes{box, upperBox})},
        {"dark rows", true, 1, 1000, makeFlowChart(CZones{secondRow}), unruled},
        {"dark areas across rows", false, 1, 1000, makeFlowChart(CZones{twoRows, firstRow}), unruled},

        {"a graph without curves", true, 900, 1000, makeGraph(drawn, beside, {}), unruled},
        {"a graph and an empty table", false, 900, 1000, makeGraph(drawn, beside, {}), empty},
        {"a curve across the cells", false, 900, 1000, makeGraph(drawn, beside, {{220, 120, 620, 380}}), unruled},
        {"a curve in a cell", true, 900, 1000, makeGraph(drawn, beside, {{220, 220, 280, 280}}), unruled},
        {"a drawing in a cell of a ruled table", true, 1000, 1000, makeGraph(drawn, place, {{220, 220, 280, 280}})},
        {"a curve that the table's rules have cut", false, 1000, 1000,
            makeGraph(drawn, place, {{110, 110, 200, 200}, {200, 200, 300, 300}, {300, 300, 390, 390}})},
        {"curves beside a ruled table", true, 300, 1000, makeGraph(drawn, beside, {{420, 120, 620, 380}})},
        {"curves beside an unruled one", false, 300, 1000, makeGraph(drawn, beside, {{420, 120, 620, 380}}), unruled},

        {"columns of text taken for bars", true, 900, 1000, makeBarChart(columns)},
        {"empty columns", false, 900, 1000, makeBarChart(columns), blank},
        {"bars with axes", false, 1000, 1, makeBarChart(bars, {}, {95, 100, 400, 400}), blank},
        {"the same, but the axes are rules of the table", true, 1000, 1000,
            makeBarChart({{210, 220, 235, 299}, {250, 240, 275, 299}}, {}, {200, 200, 400, 300}), empty},
        {"bars beside a ruled table", true, 900, 1000, makeBarChart({{390, 100, 420, 400}, {450, 100, 480, 400}})},
        {"bars beside an unruled one", false, 900, 1000, makeBarChart({{390, 100, 420, 400}, {450, 100, 480, 400}}),
            unruled},
        {"solid bars with white axes beside the table", false, 1000, 1,
            makeBarChart(bars, place, {60, 100, 400, 440}, 60), solidBars},
        {"the same, but nothing is solid", true, 1000, 1, makeBarChart(bars, place, {60, 100, 400, 440}, 60)},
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
