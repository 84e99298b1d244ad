#pragma once

#include "MultiColumn/DivisionGraph/DivisionGraphEdgeFeaturesCalculator.h"
#include "Platform/Classification/Classifier.h"

#include <optional>

namespace Velmora {

// Tells what it costs to cut the page between two words.
class CDivisionGraphEdgePenaltyCalculator {
public:
    explicit CDivisionGraphEdgePenaltyCalculator(const CDivisionSurroundings& surroundings);

    // From 0, where nothing holds the words together, to 200. None: they touch, so nothing white runs between them.
    std::optional<int> CalculatePenalty(const CDivisionWord& first, const CDivisionWord& second) const;

private:
    const CDivisionSurroundings surroundings;
    const Vtl::CPtr<const IClassifier> classifier;
    const int notDivisible; // the target
};

}
