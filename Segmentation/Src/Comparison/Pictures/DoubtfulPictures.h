#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"
#include "Pictures/PictureClassifier.h"

// Comparators that ask whether a found picture is one at all, and only one.

namespace Velmora {

enum class TPictureEvidence { For, Against };

// Is the page empty, or are there pictures? By their areas, as far as they have enough ink or the classifier believes
// in them; or by the areas that it doubts.
class CDocumentModelInstancesComparatorByPictureClassifier final : public CInstancesComparatorBase {
public:
    CDocumentModelInstancesComparatorByPictureClassifier(
        const CDocumentModelContext& context, TPictureEvidence evidence);

    int Compare(const CDocumentModelInstancesPair& pair) const override;

private:
    int scoreAgainstEmptyPage(const CDocumentModelInstance& instance, const CDocumentModelInstance& empty) const;

    const TPictureEvidence evidence;
    const CPictureClassifier classifier;
};

// What speaks against the pictures of the judged instance beside an empty page if they are long and thin: up to 10.
CInstancePenalty PenalizeElongatedPictures;

// The same if they span wide gaps between blocks of the other one: up to 25.
CInstancePenalty PenalizeGapsInPictures;

// The same if they are the light parts of pictures, read as light print on dark ground: up to 25 for each that lies in
// a picture of the other one, by its share.
CInstancePenalty PenalizeInvertedParts;

}
