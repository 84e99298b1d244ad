#pragma once

#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Reads letters: addresses, dates and references around a body of text.
class CBusinessLetterDocumentModelGenerator final : public CDocumentModelGenerator {
private:
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;
};

}
