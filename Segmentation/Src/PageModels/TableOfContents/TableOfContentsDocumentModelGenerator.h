#pragma once

#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Reads the whole region as one table of contents. It gives one instance, or none.
class CTableOfContentsDocumentModelGenerator final : public CDocumentModelGenerator {
private:
    void Prepare() override;
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override { return CQuality::BestQuality; }
};

}
