#pragma once

#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Reads the region as columns of text side by side.
class CMultyColumnDocumentModelGenerator final : public CDocumentModelGenerator {
private:
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;
};

}
