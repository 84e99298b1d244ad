#pragma once

#include "Comparison/InstancesComparatorBase.h"
#include "Platform/Objects/XObjectInfo.h"

#include <unordered_map>

namespace Velmora {

// Prefers the instance whose blocks cover the drawings of the source document, as far as these have curves and text on
// them and the other one leaves them out: by up to 14.
class CDocumentModelInstancesComparatorByXInfo final : public CInstancesComparatorBase {
public:
    explicit CDocumentModelInstancesComparatorByXInfo(const CDocumentModelContext& context);

    int Compare(const CDocumentModelInstancesPair& pair) const override;

private:
    enum class TCoverage { Poor, Partial, ByOneBlock };

    const Vtl::CArray<TCoverage>& getCoverage(const CDocumentModelInstance& instance) const;

    Vtl::CArray<const CVectorDrawing*> drawings; // that count
    // By the instance's id, for each drawing.
    mutable std::unordered_map<int, Vtl::CArray<TCoverage>> coverages;
};

}
