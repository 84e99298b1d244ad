/*
 * Takes a rectangle of the region to a judged table: a structure is built for it, its qualities
 * are calculated, and it counts as a table only if it lies in the region and its own quality
 * reaches the minimum. During the analysis a stopper calls back into Judge, so the judgement that
 * may end the search early is found again in a map when Evaluate asks for it. Lines and columns
 * are built on first use and shared by the rectangles that follow. AnalyzeCandidate records each
 * new rectangle before trying it, so near repeats cost no second analysis.
 */
#include "Tables/Extraction/TablesExtraction.h"

#include "TableStructures/Quality/TableQualityCalculator.h"
#include "Tables/Hypotheses/TableHypothesesFinder.h"
#include "Tables/LinesForTableAnalysis.h"
#include "Tables/TableAnalyzer.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

constexpr CQuality half(512);

// Ends the analysis of a place with the first structure that makes a good table.
class CGoodTableStopper final : public ITableAnalysisStopper {
public:
    explicit CGoodTableStopper(CTablesExtraction& extraction) : extraction(extraction) {}

    void OnStructureGenerated(const Vtl::CPtr<CTableStructure>& structure) override
    {
        // The flag only ever turns on, so a poorer structure that comes later can't undo a good
        // one. Exactly one half doesn't end the analysis, though RemovePoorTables lets an own
        // quality of one half stay.
        isGoodEnough |= extraction.Judge(structure).GetQuality() > half;
    }
    bool NeedStop() const override { return isGoodEnough; }

private:
    CTablesExtraction& extraction;
    bool isGoodEnough = false;
};

}

// Members are initialized in the order of their declaration, so RegionRect must stay declared
// before Comparator, which takes it. In a text column Evaluate accepts an own quality from 341
// instead of 512, and what lies between stays until RemovePoorTables is called.
CTablesExtraction::CTablesExtraction(const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page,
    const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, const CTablesExtractorOptions& options)
    : Region(region),
      RegionRect(GetRegionRect(*region)),
      Page(page),
      Options(options),
      Comparator(page, RegionRect, options.IsInTextColumn),
      recognizer(recognizer),
      minQuality(options.IsInTextColumn ? CQuality(341) : half)
{
}

const Vtl::CPtr<const CLineFragments>& CTablesExtraction::GetLines()
{
    if (!lines)
        lines = BuildLinesForTableAnalysis(*Region, Page);
    return lines;
}

const CTableColumns& CTablesExtraction::GetTableColumns()
{
    // Filled once and not reset, so the returned reference holds as long as this object does.
    if (!tableColumns)
        tableColumns = CTableHypothesesFinder::FindTableColumns(*Region, Page, Options.IsInTextColumn);
    return *tableColumns;
}

int CTablesExtraction::GetLineHeight(const CTableStructure& table) const
{
    return table.GetTextHeight() != -1 ? table.GetTextHeight() : ToPixels(8);
}

int CTablesExtraction::GetLineHeight(const CAnalysedTables& tables) const
{
    Vtl::CArray<CWeightedValue> heights;
    // Weighting by area lets the large tables decide: a height of 10 with area 100 and a height of
    // 20 with area 300 give 20.
    for (const CAnalysedTable& table : tables)
        heights.Add({GetLineHeight(*table.Structure), static_cast<int>(GetArea(table.GetRect()))});
    return GetWeightedMedian(std::move(heights));
}

Vtl::CPtr<const CTableStructure> CTablesExtraction::findStructure(const CSRect& rect, bool allowFallback)
{
    CTableAnalyzer analyzer({.Rect = rect,
        .Page = Page,
        .Recognizer = recognizer,
        .Lines = GetLines(),
        .TableColumns = GetTableColumns(),
        .AllowAnyCellShape = Options.AllowAnyCellShape,
        .IsAggressive = Options.IsAggressive});
    CGoodTableStopper stopper(*this);
    const Vtl::CPtr<const CTableStructure> structure = analyzer.Analyze(AllTableModels, &stopper);
    // The condition is read as (structure || !allowFallback), so null is returned only when no
    // fallback is wanted.
    return structure || !allowFallback ? structure : analyzer.CreateFallbackStructure();
}

std::optional<CAnalysedTable> CTablesExtraction::Evaluate(const Vtl::CPtr<const CTableStructure>& structure)
{
    // This test comes before judging because it is cheaper, and what fails it isn't counted.
    if (!liesInRegion(*structure))
        return {};
    // Counts known and poor structures as well, so it tells how often Evaluate judged, not how
    // many tables there are.
    ++EvaluatedCount;
    const CAnalysedTable& table = Judge(structure);
    return table.OwnQuality >= minQuality ? std::optional(table) : std::nullopt;
}

bool CTablesExtraction::liesInRegion(const CTableStructure& table) const
{
    // Each cell need only touch the region, measured by the tightest rectangle that isn't empty:
    // contents, then occupied, then the cell itself. So empty margins of filled cells can't vouch
    // for a table.
    return std::ranges::all_of(table.GetCells(), [&](const CTableCell& cell) {
        return Region->IntersectsRect(!cell.GetContentsRect().IsEmpty()   ? cell.GetContentsRect()
                                      : !cell.GetOccupiedRect().IsEmpty() ? cell.GetOccupiedRect()
                                                                          : cell.GetRect());
    });
}

const CAnalysedTable& CTablesExtraction::Judge(const Vtl::CPtr<const CTableStructure>& structure)
{
    // The key is a bare address, and the record stored under it holds the structure in turn.
    // References to the records stay valid while the map grows, so Judge may return one.
    const auto known = judged.find(structure);
    return known != judged.end() ? known->second
                                 : judged.emplace(structure, calculateQualities(structure)).first->second;
}

CAnalysedTable CTablesExtraction::calculateQualities(const Vtl::CPtr<const CTableStructure>& structure)
{
    const CTableQualityCalculatorParams params{.Page = Page,
        .Lines = GetLines(),
        .IsInTextColumn = Options.IsInTextColumn,
        .IsAggressive = Options.IsAggressive,
        .AllowAnyCellShape = Options.AllowAnyCellShape,
        .UseFramedWordTest = Page->IsSourceImageSynthetic(),
        .CheckInvertedZones = Page->HasSourceObjects()};
    const CTableQualityCalculator calculator(*structure, params);

    CTableQualityOptions ownAspects{TQO_GarbageInBody, TQO_OversizedCellLines, TQO_ColumnsThroughCells,
        TQO_RowsThroughCells, TQO_InvertedZonesCrossingCells};
    // The grid aspect goes into exactly one of the two sets: that of the border in a text column,
    // the table's own otherwise. There it also decides whether the table reaches the minimum.
    CTableQualityOptions borderAspects{TQO_WordsCutByBorder, TQO_TextOutsideBorderCells, TQO_OversizedCellLines};
    (Options.IsInTextColumn ? borderAspects : ownAspects) |= TQO_Grid;
    if (!Options.IsAggressive) {
        ownAspects |= TQO_SeparatorsOffGrid;
        borderAspects |= TQO_SeparatorsLeavingTable;
    }

    CAnalysedTable table;
    table.Structure = structure;
    const CQuality structureQuality = Options.IsInTextColumn
                                          ? calculator.CalculateStructureQuality(UsualTableStructureQualityTypes)
                                          : structure->GetQuality();
    // Both factors must be good: 0.7 times 0.7 is 0.49, about 501 where one half is 512. That
    // passes in a text column and fails elsewhere.
    table.OwnQuality = structureQuality * calculator.CalculateQuality(ownAspects);
    // Saves the remaining calculations. The qualities of rows and columns aren't set on this way
    // out, so don't read them for a table below the minimum.
    if (table.OwnQuality < minQuality) {
        table.BorderQuality = CQuality::WorstQuality; // it will be dropped, whatever the rest says
        return table;
    }
    table.BorderQuality = calculator.CalculateQuality(borderAspects);
    const auto strips = calculator.CalculateStripsEmptinessQualities();
    table.RowsQuality = strips.Rows;
    table.ColumnsQuality = strips.Columns;
    return table;
}

void CTablesExtraction::AnalyzePlaces(const Vtl::CArray<CSRect>& rects, CAnalysedTables& tables)
{
    // With the fallback a place gets a structure to judge even if the analysis finds none. These
    // rectangles are neither looked up in KnownRects nor added to it.
    for (const CSRect& rect : rects) {
        if (const auto table = Evaluate(findStructure(rect, /*allowFallback*/ true)))
            tables.Add(*table);
    }
}

void CTablesExtraction::AnalyzeCandidate(const CSRect& rect, bool isMovedVertically, CAnalysedTables& tables)
{
    // The tolerance is tighter along the move, 3 points against 5, because the shift is what makes
    // a candidate new. At 144 dpi that is 6 and 10 pixels: a rectangle moved down by 6 counts as
    // known, by 7 as new.
    const int along = 2 * GetUnit(), across = ToPixels(5);
    if (rect.IsEmpty() || IsKnownRect(rect, isMovedVertically ? across : along, isMovedVertically ? along : across))
        return;
    // Added before the outcome is clear, so that a place without a table isn't analysed again
    // either.
    KnownRects.Add(rect);
    if (const auto structure = FindStructure(rect)) {
        if (const auto candidate = Evaluate(structure))
            tables.Add(*candidate);
    }
}

bool CTablesExtraction::IsKnownRect(const CSRect& rect, int horzTolerance, int vertTolerance) const
{
    // One known rectangle must match on all four sides; sides of different ones don't add up.
    return std::ranges::any_of(KnownRects, [&](const CSRect& known) {
        return std::abs(known.left - rect.left) <= horzTolerance &&
               std::abs(known.right - rect.right) <= horzTolerance && std::abs(known.top - rect.top) <= vertTolerance &&
               std::abs(known.bottom - rect.bottom) <= vertTolerance;
    });
}

void CTablesExtraction::RemoveOutsideRegion(CAnalysedTables& tables) const
{
    // Stricter than liesInRegion: here the whole rectangle of the table must be inside, not just a
    // part of each cell.
    std::erase_if(tables, [&](const CAnalysedTable& table) { return !Region->ContainsRect(table.GetRect()); });
}

void RemovePoorTables(CAnalysedTables& tables)
{
    std::erase_if(tables, [](const CAnalysedTable& table) { return table.OwnQuality < half; });
}

}
