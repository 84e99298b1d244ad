#pragma once

#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Reads forms whose frame parts a head, ruled tables and text.
class CVendrixPageModelGenerator final : public CDocumentModelGenerator {
private:
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;
};

}
