#pragma once

#include "Shadows/Comparators/ComparatorsTable.h"

namespace Velmora {

// What the comparators say of one pair: the features of the group "ShadowHypothesesSorter". Each comparator is asked
// once, when a feature of it is first read.
//     CalculateFeaturesOfSet<double>(CShadowPairFeatures(context, {first, second}), classifier->GetFeaturesSet())
class CShadowPairFeatures {
public:
    // The context and the hypotheses are lent.
    CShadowPairFeatures(const CShadowComparisonContext& context, const CShadowHypothesesPair& pair);

    double Get(std::string_view feature) const;    // none of this name: internal error
    double Get(int comparator, int feature) const; // by their numbers in the comparators' table

private:
    const CShadowComparisonContext& context;
    const CShadowHypothesesPair pair;
    mutable std::vector<CShadowScores> scores; // by comparators; empty: not yet asked
};

}
