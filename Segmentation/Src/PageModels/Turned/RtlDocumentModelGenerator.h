#pragma once

#include "PageModels/Turned/TransformedPageGenerator.h"

namespace Velmora {

// Reads pages written from right to left. The other models know only the other direction, so they get the page
// mirrored.
class CRtlDocumentModelGenerator final : public CTransformedPageGenerator {
public:
    CRtlDocumentModelGenerator() : CTransformedPageGenerator(DMK_RtlModel) {}

    // Of the mirrored pages. In pairs, around an analysis.
    static void CreateModuleCache();
    static void DestroyModuleCache();

private:
    void Prepare() override;
    Vtl::CPtr<CFoundLayout> CarryBack(const CDocumentModelInstance& reading) const override;
};

}
