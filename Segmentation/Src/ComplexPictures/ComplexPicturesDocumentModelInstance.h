#pragma once

#include "Models/DocumentModelInstance.h"
#include "Pictures/PictureDocumentModelObject.h"

namespace Velmora {

// What such a reading consists of.
struct CPicturesReading {
    CPictureObjects Pictures;
    CFoundBlocks Blocks;                    // texts and tables around and on the pictures
    CDocumentModelInstances Instances = {}; // from which the blocks around them come
    int LineHeight = -1, LineGap = -1;      // in pixels; -1: unknown
};

// A page as pictures with text around and between them.
class CComplexPicturesDocumentModelInstance final : public CDocumentModelInstance {
public:
    CComplexPicturesDocumentModelInstance(
        const CDocumentModelGenerator& generator, CQuality quality, CPicturesReading reading)
        : CDocumentModelInstance(generator, quality), reading(std::move(reading))
    {
    }

    TDocumentModelKind GetKind() const override { return DMK_ComplexPicturesModel; }
    void CollectObjects(CDocumentModelObjects& objects) const override;
    void CollectSubInstances(Vtl::CArray<const CDocumentModelInstance*>& instances) const override;
    int GetMeanLineHeight() const override { return reading.LineHeight; }
    int GetMeanLineGap() const override { return reading.LineGap; }

    // For those who look closer at this model's result.
    const CPictureObjects& GetPictures() const { return reading.Pictures; }
    const CFoundBlocks& GetBlocks() const { return reading.Blocks; }

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override;
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override;

    const CPicturesReading reading;
};

}
