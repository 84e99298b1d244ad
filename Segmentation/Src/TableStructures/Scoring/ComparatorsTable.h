#pragma once

#include "TableStructures/Scoring/TableStructuresPair.h"

#include <span>

namespace Velmora {

// A comparator of a table's structures, and the names under which trained models know its votes.
struct CTableComparatorRow {
    const char* PairFeature;
    const char* Description;
    const char* PenaltyFeature; // null: it has none
    std::unique_ptr<CTableStructuresComparatorBase> (*Create)(const CTableStructuresComparisonContext& context);
};

std::span<const CTableComparatorRow> GetTableComparatorsTable();

}
