#pragma once

#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Cuts off what lies along the borders of a scan and isn't part of the page, and has the rest analysed.
class CShadowDocumentModelGenerator final : public CDocumentModelGenerator {
private:
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;
};

}
