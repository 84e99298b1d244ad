#pragma once

#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Reads the region as pictures with text around and between them.
class CComplexPicturesDocumentModelGenerator final : public CDocumentModelGenerator {
private:
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;
};

}
