#pragma once

#include "Comparison/Shadows/ShadowCut.h"
#include "Pictures/PictureClassifier.h"

namespace Velmora {

// Tells whether pictures that the shadow reading has dropped or cut are pictures, or only dark borders. It asks the
// classifier about each only once.
class CCutPicturesJudge {
public:
    explicit CCutPicturesJudge(const CDocumentModelContext& context);

    // Above 0: it is rather shadow. The part is what is in question of the picture: all, or what the cut has dropped.
    int Score(const CShadowCut& cut, const CFoundPictureBlock& picture, const Image::IRegion& part) const;

private:
    CQuality estimateProbability(const Image::IRegion& region) const;

    const CPagePtr page;
    const CPictureClassifier classifier;
    mutable Vtl::CArray<std::pair<CRegionPtr, CQuality>> probabilities;
};

}
