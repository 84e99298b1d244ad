#pragma once

#include "Platform/Classification/Classifier.h"
#include "Shadows/Comparators/ComparatorsTable.h"

namespace Velmora {

// The answers of all comparators on one pair, each asked for when it is first read.
class CShadowPairScores {
public:
    // Both are lent.
    CShadowPairScores(const CShadowComparisonContext& context, const CShadowHypothesesPair& pair);

    // By the row of the comparators' table and the number of the feature in it.
    double Get(int row, int feature) const;
    double Get(std::string_view feature) const;

private:
    const CShadowComparisonContext& context;
    const CShadowHypothesesPair pair;
    mutable std::vector<CShadowScores> scores; // by rows; empty: not yet asked for
};

// Takes the features of the group "ShadowHypothesesSorter".
struct CShadowPairFeaturesCalculator {
    const CShadowPairScores& Scores;
    bool IsSwapped = false; // the scores are those of the swapped pair
};

// Decides which of two explanations of a page's borders is the better one: a trained classifier weighs what many small
// comparators say.
class CShadowHypothesesComparator {
public:
    // The objects are lent. The hypotheses are all that will be compared, but for a reference.
    CShadowHypothesesComparator(const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page,
        const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, bool useRegionBounds, const CShadowContextObjects& objects,
        const CShadowHypotheses& hypotheses);

    bool IsFirstBetter(const CShadowHypothesis& first, const CShadowHypothesis& second) const;
    // Whether the second, which ranks next to the first, adds nothing: both are nearly the same, or the classifier can't
    // tell them apart.
    bool ShouldDemoteSecond(const CShadowHypothesis& first, const CShadowHypothesis& second) const;
    // Whether the hypothesis cuts off pictures, tables or text that the reference keeps.
    bool IsReferenceBetter(const CShadowHypothesis& hypothesis, const CShadowHypothesis& reference) const;

private:
    CShadowPairFeaturesCalculator getFeatures(const CShadowHypothesesPair& pair) const;
    CQuality estimateFirstIsBetter(const CShadowHypothesesPair& pair) const;
    bool isExclusiveContentDifferent(const CSRect& first, const CSRect& second) const;

    const CShadowComparisonContext context;
    const Vtl::CPtr<const IClassifier> classifier;
    mutable std::map<std::pair<int, int>, CShadowPairScores> scores; // by the ids of a pair, in one order only
};

}
