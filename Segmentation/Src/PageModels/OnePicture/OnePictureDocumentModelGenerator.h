#pragma once

#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Takes the whole region for a single picture, unless it is clearly laid out in columns of text. One instance at most.
class COnePictureDocumentModelGenerator final : public CDocumentModelGenerator {
public:
    // With no other model enabled, the caller knows the region to be a picture.
    explicit COnePictureDocumentModelGenerator(bool isOnlyModel) : isOnlyModel(isOnlyModel) {}

    bool IsEqualTo(const CDocumentModelGenerator& other) const override;

private:
    void Prepare() override;
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override { return CQuality::BestQuality; }

    const bool isOnlyModel;
};

}
