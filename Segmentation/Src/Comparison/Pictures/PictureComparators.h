#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

namespace Velmora {

// Whose pictures are right? Speaks against the reading that has one of them twice, that swallows text beside the frame
// of a picture or, on a page from a document, that misses a picture under the text.
class CDocumentModelInstancesComparatorByPictures final : public CInstancesComparatorBase {
public:
    using CInstancesComparatorBase::CInstancesComparatorBase;

    int Compare(const CDocumentModelInstancesPair& pair) const override;

private:
    int score(const CDocumentModelInstance& instance, const CDocumentModelInstance& other) const;
    int scoreTextOutsideFrames(const CFoundBlocks& blocks, const CFoundBlocks& otherBlocks) const;
    CSRect getFrame(const Image::IRegion& picture) const;
    CSRect findFrame(const Image::IRegion& picture) const;

    mutable Vtl::CArray<std::pair<CRegionPtr, CSRect>> frames; // of the pictures that were asked for so far
};

// What speaks against one picture as a whole page beside several with text between them. Negative: it is better.
CInstancePenalty PenalizeOnePicture;

}
