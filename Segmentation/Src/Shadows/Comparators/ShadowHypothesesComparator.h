#pragma once

#include "Platform/Classification/Classifier.h"
#include "Shadows/Comparators/ShadowPairFeatures.h"

namespace Velmora {

// Decides which of two explanations of a page's borders is the better one: a classifier weighs what many small
// comparators say.
class CShadowHypothesesComparator {
public:
    // The objects are lent. The hypotheses are all that will be compared, but for a reference. Without useRegionBounds
    // nearness to the border is that to the edge of the page. The recogniser may be null.
    CShadowHypothesesComparator(const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page,
        const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, bool useRegionBounds, const CShadowContextObjects& objects,
        const CShadowHypotheses& hypotheses);

    // Of two that the classifier can't tell apart, the one that cuts off less is better.
    bool IsFirstBetter(const CShadowHypothesis& first, const CShadowHypothesis& second) const;
    // Whether the hypothesis cuts off pictures, tables or text that the reference keeps.
    bool IsReferenceBetter(const CShadowHypothesis& hypothesis, const CShadowHypothesis& reference) const;

private:
    CQuality estimateFirstIsBetter(const CShadowHypothesesPair& pair) const;

    const CShadowComparisonContext context;
    const Vtl::CPtr<const IClassifier> classifier;
};

}
