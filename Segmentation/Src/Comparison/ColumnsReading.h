#pragma once

#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"

#include <span>

// The text columns that an instance consists of. All are lent by their instances.

namespace Velmora {

using CColumnPointers = Vtl::CArray<const CTextColumnDocumentModelObject*>;

struct CColumnsReading {
    CColumnPointers Columns; // empty: the instance is no such reading
    std::span<const CAnalyzedIncut> Incuts;
};

// The columns of a single-column or a multi-column instance, with the incuts that stand among them. Wrappers aren't
// looked through.
CColumnsReading GetColumnsReading(const CDocumentModelInstance& instance);

// The same columns with those of their incuts, of the margins beside a text and of the areas of a page. What runs
// across the page above or below several columns is left out, and so is all that other models have read. Instances that
// wrap another one are looked through if they are of these kinds.
CColumnPointers CollectColumns(const CDocumentModelInstance& instance, CDocumentModelKinds wrappers);

}
