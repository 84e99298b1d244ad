/*
 * Multiplies the chosen aspects of a table into one quality, and separately judges its structure
 * alone and how well its rows and columns are filled. The constructor builds one CJudgedTable,
 * which the page aspects share; the structure is judged by a calculator made anew from the same
 * structure, kernel height and parameters. For the filling, cell contents and drawn pieces are
 * added up in a profile across the rows or columns, and the peak of each strip is compared with
 * the median of all. The three calculations are independent of one another.
 */
#include "TableStructures/Quality/TableQualityCalculator.h"

#include "TableStructures/Quality/TableAspects.h"
#include "TableStructures/Quality/TableStructureQualityCalculator.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

// In the order in which they are multiplied: each product is rounded down.
constexpr struct {
    TTableQualityOption Option;
    CQuality (*Judge)(const CJudgedTable&);
} aspects[] = {
    {TQO_Grid, TableAspects::Grid},
    {TQO_GarbageInBody, TableAspects::GarbageInBody},
    {TQO_WordsCutByBorder, TableAspects::WordsCutByBorder},
    {TQO_TextOutsideBorderCells, TableAspects::TextOutsideBorderCells},
    {TQO_OversizedCellLines, TableAspects::OversizedCellLines},
    {TQO_SeparatorsOffGrid, TableAspects::SeparatorsOffGrid},
    {TQO_SeparatorsLeavingTable, TableAspects::SeparatorsLeavingTable},
    {TQO_RowsThroughCells, TableAspects::RowsThroughCells},
    {TQO_ColumnsThroughCells, TableAspects::ColumnsThroughCells},
    {TQO_InvertedZonesCrossingCells, TableAspects::InvertedZonesCrossingCells},
    {TQO_FillInRules, TableAspects::FillInRules},
    {TQO_FullWidthLastRow, TableAspects::FullWidthLastRow},
    {TQO_RuledTableWithWhiteMargins, TableAspects::RuledTableWithWhiteMargins},
    {TQO_UnsplitLeftColumn, TableAspects::UnsplitLeftColumn},
    {TQO_UnsplitRightColumn, TableAspects::UnsplitRightColumn},
    {TQO_MergedFirstRow, TableAspects::MergedFirstRow},
    {TQO_EmptyRuledColumn, TableAspects::EmptyRuledColumn},
    {TQO_EmptyTopBlock, TableAspects::EmptyTopBlock},
    {TQO_UnsplitTopRow, TableAspects::UnsplitTopRow},
    {TQO_UnsplitBottomRow, TableAspects::UnsplitBottomRow},
    {TQO_LoneCellFirstRow, TableAspects::LoneCellFirstRow},
};
// Compares the numbers only: an option added after the last one needs both an entry above and a
// change here.
static_assert(std::size(aspects) == TQO_LoneCellFirstRow + 1);

// How much a drawn piece fills the rows or columns that it runs through. A cell's contents count 1.
int getWeight(CSplitPointTypes type)
{
    // The first match decides, so a piece of several types gets the weight of the heaviest, and
    // one of none of these types gets 0.
    return type.Has(SPT_BlackSeparator)      ? 4
           : type.Has(SPT_DottedSeparator)   ? 2
           : type.Has(SPT_GradientSeparator) ? 1
                                             : 0;
}

// What fills each row or column most. Its margins don't count.
Vtl::CArray<int> getFillings(const CTableStructure& table, bool isVertical)
{
    const CSInterval extent = GetExtentAcross(table.GetRect(), isVertical);
    CProfileBuilder builder(extent);
    for (const CTableCell& cell : table.GetCells())
        builder.Add(GetExtentAcross(cell.GetOccupiedRect(), isVertical));
    // Rows are filled by the vertical lines through them and columns by the horizontal ones, the
    // table's borders included.
    for (const CTableSplitPoint* record : table.GetGrid().GetWithBorders(!isVertical)) {
        for (const CSplitPointPiece& piece : record->SplitPoint->GetPieces())
            builder.Add(GetExtentAcross(piece.Rect, isVertical), getWeight(piece.Type));
    }
    const Vtl::CArray<int> profile = builder.Build();

    const int margin = std::max(table.GetTextHeight() / 4, 1);
    Vtl::CArray<int> fillings;
    const auto addFilling = [&](int from, int to) {
        from = std::clamp(from + margin - extent.start, 0, profile.Size());
        // Leaves at least one position to a strip narrower than its margins: in an extent that
        // starts at 0, a strip from 10 to 14 with margin 3 gives 13 to 14.
        to = std::clamp(to - margin - extent.start, std::min(from + 1, profile.Size()), profile.Size());
        fillings.Add(from < to ? profile[HistogramFindMaximum(profile, from, to)] : 0);
    };
    int start = extent.start;
    for (const CTableSplitPoint* record : table.GetGrid().GetInner(isVertical)) {
        addFilling(start, record->GetPosition());
        start = record->GetPosition();
    }
    // The strip after the last boundary is added even if there are no boundaries, so the result is
    // never empty, as judgeFillings needs for front() and back().
    addFilling(start, extent.end);
    return fillings;
}

// The outer ones count three times.
CQuality judgeFillings(const Vtl::CArray<int>& fillings)
{
    // With a median of 24, a filling of 4 is enough; a filling of 1 then gives 2 / 5, and an empty
    // strip 1 / 5.
    const int sufficient = std::clamp(GetMedian(fillings) / 6, 1, 8);
    const auto judge = [=](int filling) {
        return filling >= sufficient ? CQuality::BestQuality : QualityOfRatio(filling + 1, sufficient + 1);
    };
    CQuality quality = CQuality::BestQuality;
    for (const int filling : fillings)
        quality = quality * judge(filling);
    // The loop has taken in both outer strips already, so this squares the quality of each; a lone
    // strip is both first and last and gets cubed.
    return quality * judge(fillings.front()) * judge(fillings.back());
}

}

CTableQualityCalculatorParams CTableQualityCalculatorParams::ForTable(
    const CTableStructuresComparatorCommonParams& table)
{
    // Members not named here keep their defaults.
    return {.Page = table.Page,
        .Lines = table.Lines,
        .IsAggressive = table.IsAggressive,
        .AllowAnyCellShape = table.AllowAnyCellShape,
        .UseFramedWordTest = table.Page->IsSourceImageSynthetic(),
        .CheckInvertedZones = table.Page->HasSourceObjects()};
}

CTableQualityCalculator::CTableQualityCalculator(
    const CTableStructure& table, const CTableQualityCalculatorParams& params)
    : table(new CJudgedTable(table, table.GetKernelHeight(), params, TableAspects::OrdinaryWordLimits))
{
    Vtl::CheckInternal(params.Lines != nullptr);
}

CTableQualityCalculator::~CTableQualityCalculator() = default;

CQuality CTableQualityCalculator::CalculateQuality(CTableQualityOptions options) const
{
    // An option left out doesn't change the product, so without any options the quality is the
    // best.
    CQuality quality = CQuality::BestQuality;
    for (const auto& [option, judge] : aspects) {
        if (options.Has(option))
            quality = quality * judge(*table);
    }
    return quality;
}

CQuality CTableQualityCalculator::CalculateStructureQuality(CTableStructureQualityTypes types) const
{
    const CTableStructureQualityCalculator calculator(table->Structure, table->KernelHeight, table->Params);
    CQuality quality = CQuality::BestQuality;
    // Stops at the worst quality, since multiplying can't raise it again.
    for (int i = 0; i < TableStructureQualityTypesCount && quality != CQuality::WorstQuality; ++i) {
        if (const auto type = static_cast<TTableStructureQualityType>(i); types.Has(type))
            quality = quality * calculator.CalculateQuality(type);
    }
    return quality;
}

auto CTableQualityCalculator::CalculateStripsEmptinessQualities() const -> CStripsQualities
{
    return {.Rows = judgeFillings(getFillings(table->Structure, /*isVertical*/ false)),
        .Columns = judgeFillings(getFillings(table->Structure, /*isVertical*/ true))};
}

}
