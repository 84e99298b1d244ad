#pragma once

#include "PageModels/Turned/TransformedPageGenerator.h"

namespace Velmora {

// The contest between a reading of a transformed copy of the page and a plain reading of it. Each side makes one
// proposal, and need not do so once the other has made a good one.
class CTransformedLayoutGenerator : public COrDocumentModelGenerator {
protected:
    explicit CTransformedLayoutGenerator(CQuality goodQuality) : goodQuality(goodQuality) {}

    // For Prepare, in this order: of sides that promise the same, the copy is read first. Neither takes part with the
    // models that are left out.
    void AddTransformedSide(const Vtl::CPtr<CTransformedPageGenerator>& side, CDocumentModelKinds leftOut);
    void AddPlainSide(TDocumentModelKind leftOut);

private:
    CDocumentModelInstances OrderInstances(const CDocumentModelInstances& instances) const override;
    void OnInstance(CDocumentModelGenerator& side, const CDocumentModelInstance* instance) override;

    const CQuality goodQuality; // combined, of an instance
};

}
