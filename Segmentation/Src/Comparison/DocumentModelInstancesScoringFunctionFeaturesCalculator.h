#pragma once

#include "Comparison/Scoring/LostTextScale.h"
#include "Comparison/Scoring/PageFeatures.h"
#include "Models/DocumentModelInstance.h"

namespace Velmora {

// Describes each of the instances that compete for a region, for the regressor that ranks them: by its penalties, which
// measure it against the others, by what it holds and leaves out, and by the page.
class CDocumentModelInstancesScoringFunctionFeaturesCalculator {
public:
    // At least one instance. The page size is in points, 0 by 0 if unknown. All comparators do their work here, so
    // coefficients that are lowered later change no feature.
    CDocumentModelInstancesScoringFunctionFeaturesCalculator(
        const CDocumentModelContext& context, Vtl::CSize pageSize, const CDocumentModelInstances& instances);

    // The instance is one of those given to the constructor.
    CObjectFeatures CalculateFeatures(const CDocumentModelInstance& instance) const;
    CObjectFeatures GetFeaturesSubset(const CDocumentModelInstance& instance, const CFeaturesSet& set) const;

private:
    struct CPenalty {
        const char* Name;
        Vtl::CArray<int> Values; // one for each instance
    };

    void calculatePenalties(Vtl::CSize pageSize);
    void addPenalties(const CDocumentModelInstance& instance, CScoringFeatures& features) const;

    const CDocumentModelContext context;
    CDocumentModelInstances instances; // by falling combined quality
    Vtl::CArray<CPenalty> penalties;
    const CLostTextScale lostText;
    const CPageFeatures pageFeatures;
};

}
