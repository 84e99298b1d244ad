/*
 * Describes a table structure by numbers for scoring: shares of cells with some property, and
 * histograms of cell contents, shapes and neighbours. AddCellStatistics calls one helper after
 * another, and each appends named values to the same features object, so the order of calls and
 * loops is the order in which the features are added. Histograms are collected in CBins and
 * written as shares of a total, which makes tables of different size comparable.
 */
#include "TableStructures/Scoring/ComparatorsByMissedRows.h"
#include "TableStructures/Scoring/ComparatorsByText.h"
#include "TableStructures/Scoring/TableStructuresScoringFunctionFeaturesCalculator.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// How many cells fall into each bin.
template<int N>
class CBins {
public:
    // The caller must keep the bin within 0 to N - 1, for instance by std::min(count, 3) with four
    // bins.
    void Count(int bin) { ++counts[bin]; }
    // The first bound above the value tells the bin; the last bin is for what reaches all bounds.
    template<class T>
    void CountBelow(const T& value, const std::array<T, N - 1>& bounds)
    {
        // The bounds must ascend. A value equal to a bound goes to the next bin: with 8, 16 and
        // 32, a value of 16 falls into bin 2.
        Count(static_cast<int>(std::ranges::upper_bound(bounds, value) - bounds.begin()));
    }
    void Add(std::string_view name, int bin, int total, CTempObjectFeatures& features) const
    {
        // A total of 0 gives 0 instead of a division by zero, as for the column boundaries of a
        // table with one column.
        features.AddFeatureValue(Vtl::FromUtf8(std::string(name) + "[" + std::to_string(bin) + "]"),
            total > 0 ? static_cast<double>(counts[bin]) / total : 0);
    }
    void Add(std::string_view name, int total, CTempObjectFeatures& features) const
    {
        for (int bin = 0; bin < N; ++bin)
            Add(name, bin, total, features);
    }

private:
    // The braces set all counters to zero, which Count relies on.
    std::array<int, N> counts{};
};

// Whether separators of the kind run along more than half of the rectangle.
bool isCrossed(const CSRect& rect, bool isVertical, CSeparatorKinds kind, const CPageContent& content)
{
    CIntervals extents;
    // Separators can stick out of the rectangle, so each is clipped to it first.
    for (const CSeparatorVariant separator : CollectSeparatorVariantsInRect(content, rect, isVertical, kind))
        extents.Add(GetExtentAlong(separator.GetRect() & rect, isVertical));
    DeleteEmptyIntervals(extents);
    // Uniting the extents keeps overlapping or parallel separators from counting twice. In a
    // rectangle 100 high, pieces at 10 to 50 and 30 to 70 cover 60, which is more than half.
    IntervalsSortAndUniteClose(extents, 0);
    return 2 * IntervalsTotalLength(extents) > GetExtentAlong(rect, isVertical).Length();
}

void addSeparatorAndEmptinessRatios(
    const CTableStructure& structure, const CPageContent& content, CTempObjectFeatures& features)
{
    // The divisor of every ratio here, so the structure must have at least one cell.
    const int total = structure.GetCells().GetCellsCount();
    const auto addRatio = [&](const std::string& name, const auto& accepts) {
        const auto count = std::ranges::count_if(structure.GetCells(), accepts);
        features.AddFeatureValue(Vtl::FromUtf8(name), static_cast<double>(count) / total);
    };
    const std::pair<const char*, CSeparatorKinds> kinds[] = {
        {"BlackSeparator", SK_Black}, {"DottedSeparator", SK_Dotted}, {"GradientSeparator", SK_Gradient}};
    // The name of the feature is put together from the kind and the direction, so changing an
    // entry of the table renames features.
    for (const auto& [name, kind] : kinds) {
        for (const bool isVertical : {true, false}) {
            addRatio(std::string("RatioOfCellsIntersectedBy") + name + (isVertical ? "Vert" : "Horz") + "Separators",
                [&](const CTableCell& cell) { return isCrossed(cell.GetInteriorRect(), isVertical, kind, content); });
        }
    }
    const auto isEmpty = [](const CTableCell& cell) { return cell.GetOccupiedRect().IsEmpty(); };
    const auto isEmptyAndOpenAt = [&](TSide side) {
        // The side is captured by value because the returned function outlives this call; the rest
        // refers to locals of the enclosing function, which live on.
        return [&, side](
                   const CTableCell& cell) { return isEmpty(cell) && FindOpenSide(cell, structure.GetRect()) == side; };
    };
    addRatio("RatioOfEmptyCells", isEmpty);
    addRatio("RatioOfULikeEmptyCells", isEmptyAndOpenAt(S_Top));
    addRatio("RatioOfPLikeEmptyCells", isEmptyAndOpenAt(S_Bottom));
}

void addTextHistograms(const CTableStructure& structure, CTempObjectFeatures& features)
{
    const auto getTextHeight = [&](int defaultPoints) {
        // A text height of -1 means unknown. The size in points is then converted at the table's
        // resolution, so the units still fit the scale of the page.
        return structure.GetTextHeight() != -1 ? structure.GetTextHeight()
                                               : PointsToPixels(defaultPoints, structure.GetResolution());
    };
    const int gapUnit = getTextHeight(8), interlineUnit = getTextHeight(12);
    CBins<4> linesCounts, whiteGaps;
    CBins<5> interlines;
    for (const CTableCell& cell : structure.GetCells()) {
        const CCellContentsProfile& profile = cell.GetContentsProfile(/*useKernels*/ false);
        // The last bin takes three lines or more.
        linesCounts.Count(std::min(profile.LinesCount, 3));
        // The gap is doubled to get a bound of half a unit without fractions. With a unit of 20
        // the bins end at gaps of 10, 20 and 40.
        whiteGaps.CountBelow(2 * profile.MaxHorzGap, {gapUnit, 2 * gapUnit, 4 * gapUnit});
        // Fewer than two lines have the gap -1, and the first bin.
        interlines.CountBelow(2 * profile.MedianGap, {0, interlineUnit, 2 * interlineUnit, 4 * interlineUnit});
    }
    const int total = structure.GetCells().GetCellsCount();
    linesCounts.Add("LinesCountHisto", total, features);
    whiteGaps.Add("WhiteGapsHisto", total, features);
    interlines.Add("InterlineDistancesHisto", total, features);
}

void addElongationHistograms(const CTableStructure& structure, CTempObjectFeatures& features)
{
    using CGetRect = const CSRect& (*)(const CTableCell&);
    // Each entry pairs a feature name with the rectangle it measures. The lambdas capture nothing,
    // so they convert to plain function pointers.
    const std::pair<const char*, CGetRect> kinds[] = {
        {"CellsElongationHisto", [](const CTableCell& cell) -> const CSRect& { return cell.GetRect(); }},
        {"LinesRectsElongationHisto", [](const CTableCell& cell) -> const CSRect& { return cell.GetContentsRect(); }},
        {"LinesKernelRectsElongationHisto",
            [](const CTableCell& cell) -> const CSRect& { return cell.GetKernelRect(); }},
        {"ObjectsRectsElongationHisto", [](const CTableCell& cell) -> const CSRect& { return cell.GetOccupiedRect(); }},
    };
    constexpr int binsCount = 8;
    // Bounds for width over height. A rectangle of 100 by 30 has 10/3, the first bound above that
    // is 4, and it falls into bin 5.
    const std::array<Vtl::rational, binsCount - 1> bounds{{{1, 8}, {1, 4}, {1, 2}, 1, 2, 4, 8}};
    std::array<CBins<binsCount>, std::size(kinds)> histograms;
    for (const CTableCell& cell : structure.GetCells()) {
        for (std::size_t i = 0; i < std::size(kinds); ++i) {
            const CSRect& rect = kinds[i].second(cell);
            // An empty rectangle counts as a square and falls into bin 4, which also avoids a zero
            // height as denominator.
            histograms[i].CountBelow(
                rect.IsEmpty() ? Vtl::rational(1) : Vtl::rational(rect.Width(), rect.Height()), bounds);
        }
    }
    // The bins are in the outer loop, so bin 0 of all kinds is added before bin 1 of any.
    // CBins::Add for a single bin exists for this order.
    for (int bin = 0; bin < binsCount; ++bin) {
        for (std::size_t i = 0; i < std::size(kinds); ++i)
            histograms[i].Add(kinds[i].first, bin, structure.GetCells().GetCellsCount(), features);
    }
}

void addNeighboursHistograms(const CTableStructure& structure, CTempObjectFeatures& features)
{
    // Indexed by TSide, so the order must follow the values of that enumeration.
    static constexpr const char* names[] = {"Left", "Top", "Right", "Bottom"};
    for (const TSide side : AllSides) {
        CBins<4> histogram;
        for (const CTableCell& cell : structure.GetCells())
            histogram.Count(std::min(cell.GetNeighboursCount(side), 3));
        histogram.Add(
            std::string(names[side]) + "NeighboursCountHisto", structure.GetCells().GetCellsCount(), features);
    }
}

// How surely cells hold no stack of numbers.
template<class TComparator>
void addNumbersHistogram(std::string_view name, const CTableStructure& structure,
    const CTableStructuresComparisonContext& context, CTempObjectFeatures& features)
{
    // Built once from the context and then asked about each cell.
    const TComparator comparator(context);
    CBins<4> histogram;
    for (const CTableCell& cell : structure.GetCells())
        histogram.CountBelow(comparator.GetCellQuality(cell).Value(), {128, 256, 512});
    histogram.Add(name, structure.GetCells().GetCellsCount(), features);
}

// How much of the table's height each column boundary runs through merged cells.
void addTransparencyHistogram(const CTableStructure& structure, CTempObjectFeatures& features)
{
    const int height = structure.GetRect().Height();
    CBins<4> histogram;
    for (const CTableSplitPoint* splitPoint : structure.GetGrid().GetVertical()) {
        int crossed = 0;
        for (const CTableCell* cell : splitPoint->CrossingCells)
            crossed += cell->GetRect().Height();
        // The factor of 8 turns the bounds into an eighth, a quarter and a half of the height.
        // With a height of 800 and merged cells of 150, 1200 lies between 800 and 1600, so bin 1.
        histogram.CountBelow(8 * crossed, {height, 2 * height, 4 * height});
    }
    // The total is the number of boundaries between columns, not of cells.
    histogram.Add("VertSplitsTransparentLengthHisto", structure.GetColumnsCount() - 1, features);
}

void addExtremes(const CTableStructure& structure, CTempObjectFeatures& features)
{
    // Doubling the cell's area tests for more than half of the table without a division.
    features.AddFeatureValue(u"HasCellWithLargeArea", std::ranges::any_of(structure.GetCells(), [&](const auto& cell) {
        return 2 * GetArea(cell.GetRect()) > GetArea(structure.GetRect());
    }));
    features.AddFeatureValue(u"HasCellWithLargeNumberOfTopNeighbours",
        std::ranges::any_of(
            structure.GetCells(), [](const CTableCell& cell) { return cell.GetNeighboursCount(S_Top) >= 6; }));
    const CTableSplitPoints splitPoints = structure.GetGrid().GetSplitPoints();
    features.AddFeatureValue(u"ExplicitHorzSplitsRatio", GetExplicitShare(splitPoints.Horizontal));
    features.AddFeatureValue(u"ExplicitVertSplitsRatio", GetExplicitShare(splitPoints.Vertical));
}

}

void AddCellStatistics(
    const CTableStructure& structure, const CTableStructuresComparisonContext& context, CTempObjectFeatures& features)
{
    // The only helper that needs the page's content, in which it looks for separators.
    addSeparatorAndEmptinessRatios(structure, context.Table.GetContent(), features);
    addTextHistograms(structure, features);
    addElongationHistograms(structure, features);
    addNeighboursHistograms(structure, features);
    addNumbersHistogram<CTableStructuresComparatorByUnsplittedDigitColumns>(
        "UnsplittedDigitsColumnsPenaltyHisto", structure, context, features);
    addNumbersHistogram<CTableStructuresComparatorByUnsplittedDigitPDFColumns>(
        "UnsplittedDigitsPDFColumnsPenaltyHisto", structure, context, features);
    addTransparencyHistogram(structure, features);
    addExtremes(structure, features);
}

double GetExplicitShare(const CSplitPoints& splitPoints)
{
    const auto count = std::ranges::count_if(splitPoints, &CSplitPoint::IsExplicit);
    // The added 1 avoids a division by zero for an empty list and keeps the share below 1: three
    // drawn split points out of three give 0.75.
    return static_cast<double>(count) / (splitPoints.Size() + 1);
}

}
