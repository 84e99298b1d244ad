#pragma once

#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Reads letters: addresses, dates, seals and signatures around a body of text. Proposes one reading at most.
class CBusinessLetterDocumentModelGenerator final : public CDocumentModelGenerator {
private:
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override { return CQuality::BestQuality; }
};

}
