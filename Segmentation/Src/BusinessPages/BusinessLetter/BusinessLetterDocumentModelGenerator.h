#pragma once

#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Reads letters: addresses, dates, seals and signatures around a body of text. Proposes one reading at most.
// The body is found first. Around it, drawings become seals and signatures, and words text blocks and then paragraphs.
// Only then the page is rated as a letter. Most pages fall out at the body already.
class CBusinessLetterDocumentModelGenerator final : public CDocumentModelGenerator {
private:
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override { return CQuality::BestQuality; }
};

}
