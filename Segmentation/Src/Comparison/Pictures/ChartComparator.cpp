/*
 * Charges a judged reading for charts that the other one has found and it has cut, covered or
 * missed. PenalizeLostCharts picks the model inside the judged reading that has a rule of its own,
 * has collectCharts bring the rival charts to that model's page, and hands them to the scoring
 * function for its kind. Most of these weigh a chart by its quality between a negative and a
 * positive end, so a poor chart speaks for the judged reading and a good one against it.
 */
#include "Comparison/Pictures/ChartComparator.h"

#include "Charts/Bars/BarChart.h"
#include "Charts/ChartDocumentModelObject.h"
#include "Comparison/ColumnsReading.h"
#include "FoundLayout/FoundLayoutConverter.h"
#include "PageModels/MarginText/MarginTextDocumentModelInstance.h"
#include "Pictures/PictureDocumentModelObject.h"
#include "TextColumns/ColumnObjects.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// A chart as the other instance has found it, on the page of the judged one.
struct CRivalChart {
    CRegionPtr Region;
    CSRect Rect;
    CQuality Quality;

    // From low for the worst chart to high for the best one.
    int Score(int low, int high) const { return InterpolateByQuality(low, high, Quality); }
};
using CRivalCharts = Vtl::CArray<CRivalChart>;

CRivalCharts collectCharts(const CDocumentModelInstance& instance, const Corvaine::IPageObjects& page)
{
    CRivalCharts charts;
    for (const CFoundChartBlock* block : CollectFoundBlocks<CFoundChartBlock>(instance)) {
        // The regions are converted first, since they are compared with columns, margins and areas
        // of the judged page. Those that come out empty are dropped, which also keeps charts
        // without an area away from the division in scoreInMargins.
        const CRegionPtr region =
            CFoundLayoutConverter::ConvertRegionBetween(block->GetRegion(), *instance.GetEnvironment(), page);
        if (!region->IsEmpty())
            charts.Add({region, GetRegionRect(*region), block->Chart->GetQuality()});
    }
    return charts;
}

// By how much of the place they take.
int scoreInside(const CRivalCharts& charts, const CSRect& place)
{
    constexpr int maxScore = 64;
    long long covered = 0;
    for (const CRivalChart& chart : charts)
        covered += GetArea(chart.Rect & place);
    // Charts that take 250 of a place of 1000 give 64 * 250 / 1000 = 16. Their quality plays no
    // part here.
    return static_cast<int>(Vtl::RoundDiv(maxScore * covered, GetArea(place)));
}

// Incuts that cut through the charts. A single column counts only where it borders on the chart, too.
int scoreCutByIncuts(const CRivalCharts& charts, const CDocumentModelInstance& judged, const CColumnsReading& reading)
{
    int score = 0;
    for (const CRivalChart& chart : charts) {
        // Only the first incut that touches the chart is looked at. One that holds the whole chart
        // doesn't cut it, and a chart that reaches beyond the judged region is left out.
        const auto incut = std::ranges::find_if(
            reading.Incuts, [&](const auto& other) { return Intersects(other.Incut.Rect, chart.Rect); });
        if (incut == reading.Incuts.end() || Contains(incut->Incut.Rect, chart.Rect) ||
            !judged.GetRegion()->ContainsRect(chart.Rect))
            continue;
        const Image::IRegion& column = *reading.Columns[0]->GetRegion();
        if (judged.GetKind() == DMK_MultyColumnModel ||
            (column.IntersectsRect(chart.Rect) && !column.ContainsRect(chart.Rect)))
            score += chart.Score(-8, 16);
    }
    return score;
}

// Whether several columns share the bars, and hold all of them between them.
bool isSplitByColumns(const CBarChart& chart, const CColumnsReading& reading)
{
    Vtl::CArray<CSRect> columns; // with bars
    for (const CSRect& bar : chart.GetBars()) {
        // A bar that fits in no column is skipped here, but the columns found must still enclose
        // the rectangle of the bars. Four bars, two in each of two neighbouring columns, give two
        // rectangles and count as split.
        const auto column =
            std::ranges::find_if(reading.Columns, [&](const auto* other) { return Contains(other->GetRect(), bar); });
        if (column != reading.Columns.end() && std::ranges::count(columns, (*column)->GetRect()) == 0)
            columns.Add((*column)->GetRect());
    }
    return columns.Size() > 1 && Contains(GetBoundingRect(columns), chart.GetBarsRect());
}

// Bar charts in the single column of the other instance.
int scoreSplitBarCharts(const CDocumentModelInstance& other, const CColumnsReading& reading)
{
    constexpr int axesScore = 10, textScore = 5, frameScore = 20;
    const auto* single = FindModelInstance<CSingleColumnDocumentModelInstance>(other);
    if (single == nullptr)
        return 0;
    int score = 0;
    for (const auto* object : CollectObjects<CChartDocumentModelObject>(single->GetTextColumn())) {
        const auto* chart = dynamic_cast<const CBarChart*>(&object->GetChart());
        const auto isInIncut = [&](const auto& incut) { return Contains(incut.Incut.Rect, chart->GetRect()); };
        // The null test has to come first, since isInIncut reads the chart. It also skips charts
        // that are not bar charts.
        if (chart == nullptr || std::ranges::any_of(reading.Incuts, isInIncut) || !isSplitByColumns(*chart, reading))
            continue;
        const CChartAxes& axes = chart->GetAxes();
        // A chart with both axes, text at one of them and no frame gives 10 + 5 = 15. The most for
        // one chart is 35.
        score += (axes.HasVertAxis() && axes.HasHorzAxis() ? axesScore : 0) +
                 (axes.HasVertAxisWithText() || axes.HasHorzAxisWithText() ? textScore : 0) +
                 (chart->HasFrame() ? frameScore : 0);
    }
    return score;
}

// Areas of a page that don't hold a chart as a whole.
int scoreCutByAreas(const CRivalCharts& charts, const CDocumentModelInstance& compoundPage)
{
    const CInstanceParts areas = GetParts(compoundPage);
    int score = 0;
    for (const CRivalChart& chart : charts) {
        // A chart that one area holds entirely is not cut, and one that sticks out of the page's
        // region is not judged.
        if (!compoundPage.GetRegion()->ContainsRect(chart.Rect) ||
            std::ranges::any_of(areas, [&](const auto* area) { return area->GetRegion()->Contains(*chart.Region); }))
            continue;
        const int count = static_cast<int>(std::ranges::count_if(
            areas, [&](const auto* area) { return area->GetRegion()->Intersects(*chart.Region); }));
        // A chart that no area touches weighs most, up to 78. A single area that has a part of it
        // gives at most 10. With more areas the score is multiplied: the best chart cut by three
        // gives 3 * 12 = 36, the worst 3 * -6 = -18.
        score += count == 0 ? chart.Score(-50, 78) : count == 1 ? chart.Score(0, 10) : count * chart.Score(-6, 12);
    }
    return score;
}

int scoreInMargins(const CRivalCharts& charts, const CMarginTextDocumentModelInstance& text)
{
    int score = 0;
    for (const CRivalChart& chart : charts) {
        long long covered = 0;
        for (const auto* margin : {text.GetLeftMargin(), text.GetRightMargin()})
            covered += margin != nullptr ? GetArea(chart.Rect & margin->GetRect()) : 0;
        // The score is scaled by the share of the chart that lies in the margins: the best chart
        // with half its area there gives 78 / 2 = 39.
        score += RoundRational({covered * chart.Score(-50, 78), GetArea(chart.Rect)});
    }
    return score;
}

// Charts of which the instance has found no half.
int scoreMissing(const CRivalCharts& charts, const CDocumentModelInstance& instance)
{
    const auto found = CollectFoundBlocks<CFoundChartBlock>(instance);
    int score = 0;
    for (const CRivalChart& chart : charts) {
        const auto isSame = [&](const auto& other) {
            // A chart of area 1000 counts as found if a single block shares more than 501 of it.
            // Two blocks with a half each don't add up.
            return GetArea(chart.Rect & other->GetRect()) > GetArea(chart.Rect) / 2 + 1;
        };
        score += std::ranges::any_of(found, isSame) ? 0 : chart.Score(-4, 8);
    }
    return score;
}

}

int PenalizeLostCharts(
    const CDocumentModelContext&, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr CDocumentModelKinds modelsWithOwnRules{DMK_OnePictureModel, DMK_BusinessLetterModel,
        DMK_SingleColumnModel, DMK_MultyColumnModel, DMK_CompoundPageModel, DMK_MarginTextModel};
    // The model found inside stands in for the whole judged reading from here on, also as the page
    // that the charts are converted to. If there is none, the judged reading itself goes to the
    // default branch, which compares chart blocks.
    const auto* inner = FindModelInstance(judged, modelsWithOwnRules);
    const CDocumentModelInstance& reading = inner != nullptr ? *inner : judged;
    const CRivalCharts charts = collectCharts(other, *reading.GetEnvironment());
    if (charts.empty())
        return 0;
    const CColumnsReading columns = GetColumnsReading(reading);
    switch (reading.GetKind()) {
    case DMK_OnePictureModel:
        return scoreInside(charts, GetMainObject<CPictureDocumentModelObject>(reading).GetRect());
    case DMK_BusinessLetterModel:
        return scoreInside(charts, GetRegionRect(*reading.GetRegion()));
    case DMK_SingleColumnModel:
        return scoreCutByIncuts(charts, reading, columns);
    case DMK_MultyColumnModel:
        return scoreCutByIncuts(charts, reading, columns) + scoreSplitBarCharts(other, columns);
    case DMK_CompoundPageModel:
        return scoreCutByAreas(charts, reading);
    case DMK_MarginTextModel:
        return scoreInMargins(charts, dynamic_cast<const CMarginTextDocumentModelInstance&>(reading));
    default:
        return scoreMissing(charts, reading);
    }
}

}
