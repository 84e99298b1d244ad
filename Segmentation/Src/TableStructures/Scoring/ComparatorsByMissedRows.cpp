#include "TableStructures/Scoring/ComparatorsByMissedRows.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/WhiteRects.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Images/StrokeThickness.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

bool isExplicitOrMissing(const CTableSplitPoint* boundary)
{
    return boundary == nullptr || boundary->SplitPoint->IsExplicit();
}

bool hasContents(const CTableCell* cell)
{
    return !cell->GetOccupiedRect().IsEmpty();
}

// Whether the rows on both sides have the same columns.
bool partsEqualRows(const CTableSplitPoint& boundary)
{
    return boundary.CrossingCells.empty() &&
           std::ranges::equal(boundary.CellsBefore, boundary.CellsAfter, [](const CTableCell* a, const CTableCell* b) {
               return GetColumns(a->GetRect()) == GetColumns(b->GetRect());
           });
}

// Of the ink of all text in the cells, dark or light.
double calculateStrokeThickness(const CTableCells& cells, const CPageContent& content)
{
    CSRect bounds;
    Vtl::CArray<Vtl::CPtr<const CRasterComponent>> dark, light;
    for (const CTableCell* cell : cells) {
        bounds |= cell->GetRect();
        for (const CLineFragment* line : cell->GetLineFragments()) {
            for (const auto& word : line->GetWordFragments()) {
                if (word->RasterInfo == nullptr)
                    continue;
                for (const auto& component : word->RasterInfo->Components)
                    (component->IsInverted ? light : dark).Add(component);
            }
        }
    }
    if (dark.empty() && light.empty())
        return 0;
    const auto image = content.ExtendedImage->CreateImage(bounds, dark);
    if (light.empty() || content.InvertedExtendedImage == nullptr)
        return CalculateStrokeThickness(*image);
    const auto lightImage = content.InvertedExtendedImage->CreateImage(bounds, light);
    return CalculateStrokeThickness(*ImageWrapper::CombineBWImagesByRows(*image, *lightImage));
}

}

// What speaks for the first structure's boundaries where the second has none, unless drawn lines part its rows.
int CTableStructuresComparatorByMissedHorzSplits::measure(const CTableStructuresPair& pair) const
{
    const bool needsLineHeight = kind != TMissedHorzSplit::NonSeparatedBoldSubHeaders;
    if ((needsLineHeight && params.Table.AverageLineHeight == -1) || !pair.HaveSameSplitPoints(/*isVertical*/ true))
        return 0;
    int points = 0;
    for (const CTableStructuresPair::CStrip& strip : pair.GetStrips(/*isVertical*/ false)) {
        if (!strip.Second.Inner.empty() ||
            (isExplicitOrMissing(strip.Second.Start) && isExplicitOrMissing(strip.Second.End)))
            continue;
        for (const CTableSplitPoint* boundary : strip.First.Inner)
            points += ToVote(rateBoundary(*boundary));
    }
    return points;
}

CQuality CTableStructuresComparatorByMissedHorzSplits::rateBoundary(const CTableSplitPoint& boundary) const
{
    switch (kind) {
    case TMissedHorzSplit::TextSeparatedFromEmptyArea:
        return rateEmptyAreas(boundary);
    case TMissedHorzSplit::TextNonOverlappingHorizontally:
        return rateTextDistance(boundary);
    case TMissedHorzSplit::NonSeparatedBoldSubHeaders:
        return rateSubHeader(boundary);
    }
    Vtl::CheckInternal(false);
    return CQuality::WorstQuality;
}

// Each column is filled on one side at most; some are above, some below.
CQuality CTableStructuresComparatorByMissedHorzSplits::rateEmptyAreas(const CTableSplitPoint& boundary) const
{
    if (!partsEqualRows(boundary))
        return CQuality::WorstQuality;
    bool isFilledAbove = false, isFilledBelow = false;
    for (int i = 0; i < boundary.CellsBefore.Size(); ++i) {
        const bool isAbove = hasContents(boundary.CellsBefore[i]), isBelow = hasContents(boundary.CellsAfter[i]);
        if (isAbove && isBelow)
            return CQuality::WorstQuality;
        isFilledAbove |= isAbove;
        isFilledBelow |= isBelow;
    }
    const int lineHeight = params.Table.AverageLineHeight;
    return isFilledAbove && isFilledBelow
               ? CalculateAscendingQuality(boundary.SplitPoint->GetRect().Height(), lineHeight / 2, lineHeight)
               : CQuality::WorstQuality;
}

CQuality CTableStructuresComparatorByMissedHorzSplits::rateTextDistance(const CTableSplitPoint& boundary) const
{
    if (!partsEqualRows(boundary))
        return CQuality::WorstQuality;
    const int lineHeight = params.Table.AverageLineHeight;
    const auto getTextRect = [&](const CTableCell* cell) {
        CSRect text;
        for (const CLineFragment* line : cell->GetLineFragments()) {
            if (2 * std::max(line->GetRect().Width(), line->GetRect().Height()) >= lineHeight)
                text |= line->GetRect();
        }
        return text;
    };
    int distance = 0;
    for (int i = 0; i < boundary.CellsBefore.Size(); ++i) {
        const CSRect upper = getTextRect(boundary.CellsBefore[i]), lower = getTextRect(boundary.CellsAfter[i]);
        if (!upper.IsEmpty() && !lower.IsEmpty())
            distance = std::max(distance, GetHorzGap(upper, lower));
    }
    return CalculateAscendingQuality(distance, lineHeight, 5 * lineHeight);
}

CQuality CTableStructuresComparatorByMissedHorzSplits::rateSubHeader(const CTableSplitPoint& boundary) const
{
    const CTableCells& upper = boundary.CellsBefore;
    if (!boundary.CrossingCells.empty() || upper.empty() || !hasContents(upper[0]) ||
        std::any_of(upper.begin() + 1, upper.end(), hasContents))
        return CQuality::WorstQuality;
    const double above = calculateStrokeThickness(upper, params.Table.GetContent());
    const double below = above > 0 ? calculateStrokeThickness(boundary.CellsAfter, params.Table.GetContent()) : 0;
    if (below <= 0)
        return CQuality::WorstQuality;
    return CQuality(static_cast<int>(std::clamp((above / below - 1.3) / 0.3, 0., 1.) * 1024));
}

namespace {

using CRowBoundaries = CTableStructuresPair::CRowBoundaries;

// What most of the thicknesses are. A small group beside the median one doesn't widen the range, unless it is close.
CSInterval getTypicalRange(Vtl::CArray<int> thicknesses)
{
    Vtl::QuickSort(thicknesses);
    const int n = thicknesses.Size(), median = thicknesses[n / 2];
    const int tolerance = (median + 5) / 6;
    int first = n / 2, last = n / 2;
    while (first > 0 && thicknesses[first - 1] >= median - tolerance)
        --first;
    while (last < n - 1 && thicknesses[last + 1] <= median + tolerance)
        ++last;
    const int count = last - first + 1;
    int low = thicknesses[first], high = thicknesses[last];
    if (3 * count <= 2 * n) {
        const int third = RoundRational({n, 3});
        if (first > third)
            low = thicknesses[first / 2];
        if (n - last > third)
            high = thicknesses[(last + n) / 2 - 1];
    } else if (4 * count > 3 * n) {
        return {low, high};
    }
    if (low - thicknesses[0] < tolerance)
        low = thicknesses[0];
    if (thicknesses[n - 1] - high < tolerance)
        high = thicknesses[n - 1];
    return {low, high};
}

// Where some cell has a text that is less than half as wide.
CIntervals findRowsOfNarrowTexts(const CTableStructure& structure)
{
    CIntervals rows;
    for (const CTableCell& cell : structure.GetCells()) {
        if (2 * cell.GetContentsRect().Width() < cell.GetRect().Width())
            rows.Add(GetIntersection(GetRows(cell.GetRect()), GetRows(cell.GetContentsRect())));
    }
    DeleteEmptyIntervals(rows);
    IntervalsSortAndUniteClose(rows, 0);
    return rows;
}

// Thin boundaries speak against a structure, thick ones for it. Those through narrow texts of the other one don't
// count.
int rateThicknesses(const CRowBoundaries& boundaries, const CTableStructure& other)
{
    const auto isWhite = [](const CTableSplitPoint* boundary) { return !boundary->SplitPoint->IsExplicit(); };
    const auto getThickness = [](const CTableSplitPoint* boundary) { return boundary->SplitPoint->GetRect().Height(); };
    Vtl::CArray<int> usual;
    for (const CTableSplitPoint* boundary : boundaries.Common) {
        if (isWhite(boundary))
            usual.Add(getThickness(boundary));
    }
    if (usual.empty() || std::ranges::none_of(boundaries.Own, isWhite))
        return 0;
    const CSInterval range = getTypicalRange(std::move(usual));
    const CIntervals narrowTexts = findRowsOfNarrowTexts(other);
    int points = 0;
    for (const CTableSplitPoint* boundary : boundaries.Own) {
        const int thickness = getThickness(boundary), y = boundary->GetPosition();
        if (!isWhite(boundary) || IntersectsSortedIntervals(narrowTexts, {y, y + 1}))
            continue;
        if (thickness < range.start) {
            points -= InterpolateByQuality(0, 4,
                CalculateAscendingQuality(
                    Vtl::rational(range.start, std::max(thickness, 1)), Vtl::rational(1), Vtl::rational(11, 3)));
        } else if (thickness > range.end) {
            points += InterpolateByQuality(0, 8,
                CalculateAscendingQuality(
                    Vtl::rational(thickness, std::max<int>(range.end, 1)), Vtl::rational(2), Vtl::rational(10)));
        }
    }
    return std::clamp(points, -10, 10);
}

}

int CTableStructuresComparatorBySplitPointsThickness::Compare(const CTableStructuresPair& pair) const
{
    const auto [first, second] = pair.GetRowBoundaries();
    const auto hasEnoughInCommon = [](const CRowBoundaries& boundaries) {
        const auto whiteCount = std::ranges::count_if(
            boundaries.Own, [](const CTableSplitPoint* boundary) { return !boundary->SplitPoint->IsExplicit(); });
        return boundaries.Common.Size() >= 3 && 4 * boundaries.Common.Size() >= whiteCount;
    };
    if (!hasEnoughInCommon(first) || !hasEnoughInCommon(second))
        return 0;
    return rateThicknesses(first, pair.GetSecond()) - rateThicknesses(second, pair.GetFirst());
}

int CTableStructuresComparatorByULikeEmptyCells::Compare(const CTableStructuresPair& pair) const
{
    const auto [first, second] = pair.GetRowBoundaries();
    return first.Common.empty() ? 0 : penalize(pair.GetSecond(), second.Own) - penalize(pair.GetFirst(), first.Own);
}

int CTableStructuresComparatorByULikeEmptyCells::penalize(
    const CTableStructure& structure, const Vtl::CArray<const CTableSplitPoint*>& ownBoundaries) const
{
    int penalty = 0;
    // The first boundary that a cell meets decides about it.
    Vtl::CHashTable<const CTableCell*> seen;
    const auto visit = [&](const CTableCells& cells, const auto& isSuspect) {
        for (const CTableCell* cell : cells) {
            if (seen.Add(cell) && isSuspect(*cell))
                penalty += penalizeCell(*cell, structure);
        }
    };
    for (const CTableSplitPoint* boundary : ownBoundaries) {
        for (const CTableCells* row : {&boundary->CellsBefore, &boundary->CellsAfter})
            visit(*row, [&](const CTableCell& cell) { return isCandidate(cell); });
        visit(boundary->CrossingCells, [&](const CTableCell& cell) {
            const CSRect& text = cell.GetContentsRect();
            return text.IsEmpty() || boundary->GetPosition() < text.top || text.bottom <= boundary->GetPosition();
        });
    }
    return penalty;
}

bool CTableStructuresComparatorByULikeEmptyCells::isCandidate(const CTableCell& cell) const
{
    if (hasContents(&cell))
        return false;
    const bool hasInk =
        std::ranges::any_of(CollectObjectsInRect(*params.Table.GetContent().RasterComponents, cell.GetRect()),
            [&](const CRasterComponent* component) { return Contains(cell.GetRect(), component->GetRect()); });
    return hasInk == (kind == TEmptyCellKind::PossibleSmallObjects);
}

std::optional<TSide> FindOpenSide(const CTableCell& cell, const CSRect& tableRect)
{
    const Vtl::rational most(3, 4), little(1, 4);
    for (const TSide side : {S_Left, S_Right}) {
        if (!HasSameRectSide(cell.GetRect(), tableRect, side) && !cell.IsSideOnExplicitSplitPoint(side, most))
            return std::nullopt;
    }
    for (const TSide side : {S_Bottom, S_Top}) {
        if (cell.IsSideOnExplicitSplitPoint(GetOppositeSide(side), most) &&
            !cell.IsSideOnExplicitSplitPoint(side, little))
            return side;
    }
    return std::nullopt;
}

// The thinner the white at the open side, the worse.
int CTableStructuresComparatorByULikeEmptyCells::penalizeCell(
    const CTableCell& cell, const CTableStructure& structure) const
{
    const std::optional<TSide> openSide = FindOpenSide(cell, structure.GetRect());
    if (!openSide || (structure.GetHeaderModel() == THM_Vendrix && Contains(structure.GetHeaderRect(), cell.GetRect())))
        return 0;
    const CTableSplitPoint* const boundary = cell.GetSplitPoint(*openSide);
    const int lineHeight = params.Table.AverageLineHeight;
    return lineHeight == -1 || boundary == nullptr
               ? 10
               : InterpolateByQuality(0, 10,
                     CalculateDescendingQuality(
                         boundary->SplitPoint->GetRect().Height(), lineHeight / 2, 2 * lineHeight));
}

// What speaks against the gaps in cells of the second structure that the first cuts into rows.
int CTableStructuresComparatorByVertWhiteGaps::measure(const CTableStructuresPair& pair) const
{
    const CTableStructuresComparatorCommonParams& table = params.Table;
    if (table.AverageLineHeight == -1 || (!table.IsAggressive && !table.IsSingleTableMode))
        return 0;
    CSRect firstColumn = pair.GetFirst().GetRect();
    if (const auto& boundaries = pair.GetFirst().GetGrid().GetVertical(); !boundaries.empty())
        firstColumn.right = static_cast<int16_t>(boundaries[0]->GetPosition());
    int points = 0;
    for (const CDifferentCell& different : pair.GetSplitCellsOfSecond()) {
        const CSRect& cell = different.Cell->GetRect();
        if (!different.HorzSplitPoints.empty() && Contains(pair.GetSecond().GetBodyRect(), cell) &&
            Contains(firstColumn, cell) == (place == TWhiteGapsPlace::InsideFirstColumn))
            points += rateGaps(different);
    }
    return points;
}

int CTableStructuresComparatorByVertWhiteGaps::rateGaps(const CDifferentCell& different) const
{
    const CTableStructuresComparatorCommonParams& table = params.Table;
    const CTableCell& cell = *different.Cell;
    if (cell.GetContentsProfile(table.IsSourceText()).LinesCount < 2)
        return 0;
    const Vtl::CArray<CSRect>& pictures = params.CellPictures.GetCellPictures(cell.GetRect());
    Vtl::CArray<CSRect> lines; // with x and y exchanged, for gaps are found from left to right
    for (const auto& line : *params.CellLines.GetCellLines(cell.GetRect())) {
        const bool isPicture =
            line->GetTextQuality() <= 512 && std::ranges::any_of(pictures, [&](const CSRect& picture) {
                return 2 * GetArea(picture & line->GetRect()) > GetArea(line->GetRect());
            });
        if (!isPicture)
            lines.Add(Transposed(line->GetRect()));
    }
    int points = 0;
    for (const auto& white : FindMaximalWhiteRects(lines)) {
        const CSRect gap = Transposed(white.Rect);
        const bool isCut = std::ranges::any_of(different.HorzSplitPoints, [&](const CTableSplitPoint* boundary) {
            return gap.top <= boundary->GetPosition() && boundary->GetPosition() < gap.bottom;
        });
        if (isCut) {
            points += InterpolateByQuality(0, 10,
                CalculateAscendingQuality(gap.Height(), table.AverageLineHeight * 3 / 2, 5 * table.AverageLineHeight));
        }
    }
    return points;
}

}
