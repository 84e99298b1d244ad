/*
 * Answers for one aspect of a table's structure at a time by calling the function that the
 * aspect's number selects from a fixed table. Between CreateCache and DestroyCache the answers are
 * kept in a cache that all calculators share, so a second calculator for the same structure and
 * flags gets the first one's results. Without the cache each call computes anew.
 */
#include "TableStructures/Quality/TableStructureQualityCalculator.h"

#include "Platform/Vantle/HashTable.h"
#include "TableStructures/Quality/StructureAspects.h"

#include <array>
#include <optional>

namespace Velmora {

namespace {

// By TTableStructureQualityType.
constexpr struct {
    // The name is found by the type's number alone, so an entry in the wrong place would give an
    // aspect another's name and function.
    const char* Name;
    CQuality (*Judge)(const CJudgedTable&);
} aspects[] = {
    {"Grid", StructureAspects::Grid},
    {"RareRowsAndColumns", StructureAspects::RareRowsAndColumns},
    {"EmptyBounds", StructureAspects::EmptyBounds},
    {"CellsText", StructureAspects::CellsText},
    {"TooWideText", StructureAspects::TooWideText},
    {"TextCovering", StructureAspects::TextCovering},
    {"CellsWordSpace", StructureAspects::CellsWordSpace},
    {"EmptyCells", StructureAspects::EmptyCells},
    {"InCellsInterline", StructureAspects::InCellsInterline},
    {"InterCellsInterline", StructureAspects::InterCellsInterline},
    {"InterCellsLargeInterlines", StructureAspects::InterCellsLargeInterlines},
    {"SplitBySplitInterline", StructureAspects::SplitBySplitInterline},
    {"WhiteBordersForExplicitTable", StructureAspects::WhiteBordersForExplicitTable},
    {"RightWhiteBordersForNonExplicitTable", StructureAspects::RightWhiteBordersForNonExplicitTable},
    {"IntercellWhiteBordersForExplicitTable", StructureAspects::IntercellWhiteBordersForExplicitTable},
    {"ColumnsOfBullets", StructureAspects::ColumnsOfBullets},
    {"CellsCount", StructureAspects::CellsCount},
};
// Catches a missing or surplus entry, but not two that are swapped.
static_assert(std::size(aspects) == TableStructureQualityTypesCount);

// What tells answers apart. The kernel height doesn't: some ask with that of the structure, others with that of the
// area around it, and the first answer holds for all.
struct CKey {
    // Equal keys get the first answer, so an aspect that comes to depend on a further parameter
    // needs that parameter here as well.
    int StructureId;
    bool AllowAnyCellShape, IsInTextColumn, IsAggressive;
    bool operator==(const CKey&) const = default;
};
struct CKeyHash {
    std::size_t operator()(const CKey& key) const { return key.StructureId; } // few structures have several keys
};
using CQualities = std::array<CQuality, TableStructureQualityTypesCount>; // undefined: not asked for yet

std::optional<Vtl::CMap<CKey, CQualities, CKeyHash>> cache;

}

const char* GetTableStructureQualityTypeName(TTableStructureQualityType type)
{
    Vtl::CheckInternal(0 <= type && type < TableStructureQualityTypesCount);
    return aspects[type].Name;
}

CTableStructureQualityCalculator::CTableStructureQualityCalculator(
    const CTableStructure& table, int kernelHeight, const CTableQualityCalculatorParams& params)
    : table(new CJudgedTable(table, kernelHeight, params, StructureAspects::OrdinaryWordLimits))
{
}

// Defined here, where CJudgedTable is complete; the header only declares it, and unique_ptr can't
// delete an incomplete type.
CTableStructureQualityCalculator::~CTableStructureQualityCalculator() = default;

CQuality CTableStructureQualityCalculator::CalculateQuality(TTableStructureQualityType type) const
{
    Vtl::CheckInternal(0 <= type && type < TableStructureQualityTypesCount);
    if (!cache)
        return aspects[type].Judge(*table);
    const CTableQualityCalculatorParams& params = table->Params;
    // A new entry starts with all aspects undefined, and only the one asked for is filled in. The
    // reference into the map is held while Judge runs.
    CQuality& quality = cache->GetOrCreate({.StructureId = table->Structure.GetId(),
        .AllowAnyCellShape = params.AllowAnyCellShape,
        .IsInTextColumn = params.IsInTextColumn,
        .IsAggressive = params.IsAggressive})[type];
    if (quality.IsUndefined())
        quality = aspects[type].Judge(*table);
    return quality;
}

void CTableStructureQualityCalculator::CreateCache()
{
    // Caches don't nest: a second one before DestroyCache is an internal error.
    Vtl::CheckInternal(!cache);
    cache.emplace();
}

void CTableStructureQualityCalculator::DestroyCache()
{
    Vtl::CheckInternal(cache.has_value());
    cache.reset();
}

}
