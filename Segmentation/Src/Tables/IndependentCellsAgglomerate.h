#pragma once

#include "TableGrid/Structure/TableStructure.h"
#include "Toolset/Src/DocumentModelObject.h"

namespace Velmora {

// A ruled box with cells that have little to do with each other, as forms have them: a small table of its own.
class CIndependentCellsAgglomerate : public CDocumentModelObject {
public:
    CIndependentCellsAgglomerate(
        const Vtl::CPtr<const CTableStructure>& structure, CQuality quality, const CPagePtr& source);

    const CTableStructure& GetStructure() const { return *structure; }
    CQuality GetQuality() const { return quality; }

private:
    const Vtl::CPtr<const CTableStructure> structure;
    const CQuality quality;
};
using CIndependentCellsAgglomerates = Vtl::CArray<Vtl::CPtr<CIndependentCellsAgglomerate>>;

}
