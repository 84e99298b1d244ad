#pragma once

#include "TableHeaders/TableHeaderContext.h"

namespace Velmora {

// Finds a head by the short lines that are drawn in it: where they start and end tells how many levels it has, and
// which of its cells are merged.
class CVendrixHeaderModelGenerator {
public:
    // At the top or at the left. The context is lent.
    CVendrixHeaderModelGenerator(const CTableHeaderContext& context, TSide side) : context(context), side(side) {}

    // Null: there is none, as everywhere but in an area that is known to be one table.
    Vtl::CPtr<const CTableHeaderStructure> Generate() const;

private:
    Vtl::CPtr<CTableStructure> createGrid(int levelsCount) const;

    const CTableHeaderContext& context;
    const TSide side;
};

}
