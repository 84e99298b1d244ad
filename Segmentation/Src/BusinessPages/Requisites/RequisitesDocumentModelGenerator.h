#pragma once

#include "BusinessPages/Requisites/RequisitesBlock.h"
#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Reads pages that end with the requisites of two parties: names, addresses and accounts in two columns, as a rule
// signed and stamped. It gives one instance at most. Seals and signatures tell where the requisites end. These are read
// from a frame, or else from the last columns above that end. What stands above and below them is left to contests of
// their own.
class CRequisitesDocumentModelGenerator final : public CDocumentModelGenerator {
private:
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override { return CQuality::BestQuality; }

    CQuality rate(const CRequisitesBlock& block, int textHeight) const;
    Vtl::CPtr<CDocumentModelInstance> createInstance(
        const CRequisitesBlock& block, const CSealsAndSignatures& seals, int textHeight, int end) const;
    Vtl::CPtr<CDocumentModelInstance> readRows(
        int top, int bottom, CDocumentModelKinds models, CQuality minQuality) const;
};

}
