#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

#include <memory>
#include <span>

namespace Velmora {

// The page size is in points, 0 by 0 if unknown.
using TComparatorCreator = std::unique_ptr<CInstancesComparatorBase> (*)(
    const CDocumentModelContext& context, Vtl::CSize pageSize);

// A comparator, and the names under which trained models know its votes.
struct CComparatorRow {
    const char* PairFeature;    // neighbouring rows with one name add up
    const char* PenaltyFeature; // null: it has none
    TComparatorCreator Create;
};

// All comparators of instances, in the order of their pair features' names.
std::span<const CComparatorRow> GetComparatorsTable();

// The creator of a class, whose constructor takes the context and then these arguments, or else may take the page size.
template<class TComparator, auto... arguments>
std::unique_ptr<CInstancesComparatorBase> CreateComparator(const CDocumentModelContext& context, Vtl::CSize pageSize)
{
    if constexpr (std::is_constructible_v<TComparator, const CDocumentModelContext&, Vtl::CSize>)
        return std::make_unique<TComparator>(context, pageSize, arguments...);
    else
        return std::make_unique<TComparator>(context, arguments...);
}

// That of a comparator which is nothing but a penalty.
template<CInstancePenalty* calculatePenalty>
std::unique_ptr<CInstancesComparatorBase> CreateComparator(const CDocumentModelContext& context, Vtl::CSize)
{
    return std::make_unique<CInstancesComparatorByPenalty<calculatePenalty>>(context);
}

}
