#include "TableStructures/Quality/TableQualityCalculator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTableQualityCalculatorParams CTableQualityCalculatorParams::ForTable(
    const CTableStructuresComparatorCommonParams& table)
{
    return {.Page = table.Page,
        .Lines = table.Lines,
        .AllowTallCells = table.AllowTallCells,
        .CellShapeKey = table.CellShapeKey,
        .UseFramedWordTest = table.Page->IsSourceImageSynthetic(),
        .CheckInvertedZones = table.Page->HasSourceObjects()};
}

const char* GetTableStructureQualityTypeName(TTableStructureQualityType type)
{
    static constexpr const char* names[] = {"Grid", "RareRowsAndColumns", "EmptyBounds", "CellsText", "TooWideText",
        "TextCovering", "CellsWordSpace", "EmptyCells", "InCellsInterline", "InterCellsInterline",
        "InterCellsLargeInterlines", "SplitBySplitInterline", "WhiteBordersForExplicitTable",
        "RightWhiteBordersForNonExplicitTable", "IntercellWhiteBordersForExplicitTable", "ColumnsOfBullets",
        "CellsCount"};
    static_assert(std::size(names) == TableStructureQualityTypesCount);
    Vtl::CheckInternal(0 <= type && type < TableStructureQualityTypesCount);
    return names[type];
}

CTableQualityCalculator::CTableQualityCalculator(
    const CTableStructure& table, const CTableQualityCalculatorParams& params)
    : table(table), params(params), wordKernelHeight(-1)
{
}

CQuality CTableQualityCalculator::CalculateQuality(CTableQualityOptions) const
{
    NotBuiltYet("TableStructures");
    return CQuality::BestQuality;
}

CQuality CTableQualityCalculator::CalculateStructureQuality(CTableStructureQualityTypes) const
{
    return CQuality::BestQuality;
}

auto CTableQualityCalculator::CalculateStripsEmptinessQualities() const -> CStripsQualities
{
    return {CQuality::BestQuality, CQuality::BestQuality};
}

}
