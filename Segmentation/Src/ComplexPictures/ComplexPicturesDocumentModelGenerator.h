#pragma once

#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Reads the region as pictures with text around and between them. The pictures grow from what is surely no text; what
// they leave of the page is read by other models. One instance at most.
class CComplexPicturesDocumentModelGenerator final : public CDocumentModelGenerator {
private:
    void Prepare() override;
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override { return CQuality::BestQuality; }
};

}
