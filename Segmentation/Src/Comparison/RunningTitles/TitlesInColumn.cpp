#include "Comparison/RunningTitles/TitlesInColumn.h"

#include "Charts/Bars/BarChart.h"
#include "Charts/ChartDocumentModelObject.h"
#include "TableGrid/GridMeasures.h"
#include "Tables/TableDocumentModelObject.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"
#include "TextColumns/ColumnObjects.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

using CLinePointers = Vtl::CArray<const CLineDocumentModelObject*>;

// What stands in some rows of a column.
struct CBand {
    CSRect Rect;
    Vtl::CArray<const CDocumentModelObject*> Objects = {};
    const CDocumentModelObject *Above = nullptr, *Below = nullptr; // their neighbours, if there are any

    bool HasOnly(TDocumentModelObjectType type) const
    {
        return std::ranges::all_of(Objects, [type](const auto* object) { return object->GetType() == type; });
    }
};

CBand findBand(const CTextColumnDocumentModelObject& column, const CSRect& rect)
{
    CBand band{rect};
    for (const CDocumentModelObject* object : column.GetObjects()) {
        if (object->GetRect().top >= rect.bottom) {
            band.Below = object;
            break;
        }
        if (object->GetRect().bottom > rect.top)
            band.Objects.Add(object);
        else
            band.Above = object;
    }
    return band;
}

int countLines(const CTextColumnDocumentModelObject& column)
{
    int count = 0;
    for (const auto* paragraph : CollectObjects<CParagraphDocumentModelObject>(column))
        count += paragraph->GetLines().Size();
    return count;
}

// What speaks against the titles

// From 0 to 6: a title inside a table whose rows and columns are drawn is a part of it.
int scoreRules(const CTableStructure& table, const CSRect& title)
{
    if (!Contains(table.GetRect(), title) || !table.GetGrid().HasRuledBorders(SPT_BlackSeparator) ||
        table.GetTextHeight() == -1)
        return 0;
    int drawn = 0, all = 0;
    for (const bool isVertical : {false, true}) {
        const CSplitPointsInRange inner = AnalyzeSplitPointsInRange(
            table, SPT_Explicit, table.GetRect(), isVertical, 2 * table.GetTextHeight(), /*withBorders*/ false);
        drawn += inner.LongCount;
        all += inner.Count;
    }
    return InterpolateByQuality(
        0, 6, CalculateAscendingQuality(drawn, all / 3, all) | CalculateAscendingQuality(drawn, 2, 5));
}

int scoreLikeness(const CLineObjects& title, const CTextColumnDocumentModelObject& column)
{
    const CSRect rect = GetBoundingRect(title);
    int score = 0;
    for (const CDocumentModelObject* object : findBand(column, rect).Objects) {
        const auto* table = dynamic_cast<const CTableDocumentModelObject*>(object);
        if (table == nullptr)
            break;
        score += scoreRules(*table->GetTable().Structure, rect);
    }
    const int usual = column.GetMeanLineHeight();
    if (usual == -1 || countLines(column) <= title.Size() || !Intersects(rect, column.GetRect()))
        return score;
    const int weight = 2 * rect.Width() > column.GetRect().Width() ? 2 : 1;
    for (const auto& line : title) {
        const int difference = std::abs(line->GetHeight() - usual);
        score += difference < usual / 8 ? 2 * weight : difference < usual / 4 ? weight : 0;
    }
    return score;
}

int scoreLikeness(const CRunningTitles& titles, const CTextColumnDocumentModelObject& column)
{
    const int margin = std::max(column.GetMeanLineHeight(), 0) / 2;
    if (Contains(Inflated(GetBoundingRect(titles), margin, margin), column.GetRect()))
        return 0; // they are all of the column
    int score = 0;
    for (const auto& title : titles)
        score += scoreLikeness(title->GetLines(), column);
    return score;
}

// What speaks for them

// How far a measure of the lines is from what is usual in the column, in shares of it. -1: unknown.
int scoreDeviation(const CLinePointers& lines, int (CLineDocumentModelObject::*measure)() const, int usual,
    const Vtl::rational& weight)
{
    if (usual <= 0)
        return 0;
    long long sum = 0;
    for (const auto* line : lines) {
        if (const int value = (line->*measure)(); value != -1)
            sum += std::abs(value - usual);
    }
    return RoundRational(weight * sum / (1LL * lines.Size() * usual));
}

// A rule between the titles and all else in the column.
bool isSetApartBy(const CSRect& rule, const CSRect& titles, const CTextColumnDocumentModelObject& column)
{
    const int y = GetCenterY(rule);
    const bool areTitlesAbove = GetCenterY(titles) < y;
    return std::ranges::all_of(column.GetObjects(), [&](const auto& object) {
        const CSRect& rect = object->GetRect();
        const bool isCut = object->GetType() == DMOT_Table && Intersects(GetRows(rect), GetRows(rule));
        return Contains(titles, rect) || (!isCut && (GetCenterY(rect) < y) != areTitlesAbove);
    });
}

int scoreSeparatingRule(const CSRect& titles, const CTextColumnDocumentModelObject& column)
{
    constexpr int score = 6;
    const CSRect& rect = column.GetRect();
    const auto rules =
        CollectObjectsInHorzStrip(*column.GetSource()->GetContent()->BlackSeparators[false], rect.top, rect.bottom);
    return std::ranges::any_of(rules, [&](const auto* rule) { return isSetApartBy(rule->GetRect(), titles, column); })
               ? score
               : 0;
}

int scoreLines(const CBand& band, const CTextColumnDocumentModelObject& column)
{
    CLinePointers lines;
    for (const auto* object : band.Objects) {
        for (const auto& line : dynamic_cast<const CParagraphDocumentModelObject&>(*object).GetLines()) {
            if (Intersects(line->GetRange(), GetRows(band.Rect)))
                lines.Add(line);
        }
    }
    if (lines.empty())
        return 0;

    const int allLines = countLines(column);
    const bool isNarrow = 8 * GetBoundingRect(lines).Width() < column.GetRect().Width();
    const auto hasWideGap = [](const auto* line) { return line->GetMaxSpace() > 8 * line->GetHeight(); };
    int score = RoundRational({3 * lines.Size(), allLines}) +
                RoundRational({12 * std::ranges::count_if(lines, hasWideGap), allLines}) +
                (isNarrow && lines.Size() == 1 ? 1 : 0);

    const int weight = isNarrow ? 2 : 1;
    score += scoreDeviation(lines, &CLineDocumentModelObject::GetHeight, column.GetMeanLineHeight(), 2 * weight);
    score += scoreDeviation(
        lines, &CLineDocumentModelObject::GetMaxSpace, column.GetWordSpaceQuartile(), Vtl::rational(weight, 4));
    if (column.GetMeanInterlineGap() > 0) {
        const int above = band.Above != nullptr ? lines.front()->GetTop() - band.Above->GetRect().bottom : 0;
        const int below = band.Below != nullptr ? band.Below->GetRect().top - lines.back()->GetBottom() : 0;
        const int white = std::max(above, 0) + std::max(below, 0);
        score += RoundRational({weight * white, 2 * column.GetMeanInterlineGap()});
    }
    return score + scoreSeparatingRule(band.Rect, column);
}

// A cell in the first or the last row that has no company in the next one, or runs across the whole table.
int scoreOuterCell(const CTableCell& cell, TSide inner, const CSRect& table)
{
    const auto& neighbours = cell.GetNeighbours(inner);
    const bool areAllEmpty =
        std::ranges::all_of(neighbours, [](const CTableCell* neighbour) { return neighbour->IsEmpty(); });
    if (cell.IsEmpty())
        return areAllEmpty ? 0 : 1;
    int score = areAllEmpty ? 1 : 0;
    if (GetColumns(cell.GetRect()) == GetColumns(table)) {
        score += 3;
        for (const TSide side : {S_Left, S_Right})
            score += cell.IsSideOnExplicitSplitPoint(side, {1, 3}) ? 0 : 1;
    }
    return score;
}

int scoreTable(const CTableStructure& table, const CSRect& titles)
{
    int score = 0;
    for (const CTableCell& cell : table.GetCells()) {
        if (!Intersects(GetRows(cell.GetRect()), GetRows(titles)))
            continue;
        for (const TSide side : {S_Top, S_Bottom}) {
            if (HasSameRectSide(cell.GetRect(), table.GetRect(), side))
                score += scoreOuterCell(cell, GetOppositeSide(side), table.GetRect());
        }
    }
    return score;
}

// Never above 0: titles that lie on a chart are its texts.
int scoreChart(const CChartDocumentModelObject& chart, const CRunningTitles& titles)
{
    int score = 0;
    for (const auto& title : titles) {
        const CSRect& rect = title->GetRect();
        if (!Intersects(rect, chart.GetRect()))
            continue;
        score -= InterpolateByQuality(0, 1, chart.GetQuality() * chart.GetQuality());
        if (const auto* bars = dynamic_cast<const CBarChart*>(&chart.GetChart())) {
            for (const TSide side : AllSides) {
                const CChartAxis& axis = bars->GetAxes()[side];
                if (axis.IsPresent())
                    score -= (Intersects(rect, axis.ScaleText.Rect) ? 2 : 0) +
                             (Intersects(rect, axis.LabelText.Rect) ? 1 : 0);
            }
        }
    }
    return score;
}

int scoreApartness(const CRunningTitles& titles, const CTextColumnDocumentModelObject& column)
{
    const CSRect rect = GetBoundingRect(titles);
    if (!Intersects(rect, column.GetRect()))
        return 0;
    const CBand band = findBand(column, rect);
    if (band.HasOnly(DMOT_Paragraph))
        return scoreLines(band, column);
    int score = 0;
    if (band.HasOnly(DMOT_Table)) {
        for (const auto* table : band.Objects)
            score += scoreTable(*dynamic_cast<const CTableDocumentModelObject&>(*table).GetTable().Structure, rect);
    } else if (band.HasOnly(DMOT_Chart)) {
        for (const auto* chart : band.Objects)
            score += scoreChart(dynamic_cast<const CChartDocumentModelObject&>(*chart), titles);
    }
    return score;
}

}

int ScoreTitlesInColumn(const CRunningTitles& titles, const CTextColumnDocumentModelObject& column)
{
    return titles.empty() ? 0 : scoreApartness(titles, column) - scoreLikeness(titles, column);
}

}
