#pragma once

#include "MultiColumn/DivisionGraph/DivisionWord.h"
#include "Platform/Classification/Classifier.h"
#include "Platform/Objects/PageContent.h"

#include <optional>

namespace Velmora {

// What the place of two words says of them. All of it must outlive its users.
struct CDivisionSurroundings {
    const CPageContent& Content;
    const CSRect RegionRect;
    const Vtl::CArray<int>& IntercolumnPositions; // where borders between columns may be expected, as x
    int KernelHeight = 0;                         // typical height of small letters, at least 1
    int KernelGap = 0;                            // typical white between them from line to line; below 1: unknown
};

// Tells what it costs to cut a page between two words.
class CDivisionGraphEdgePenaltyCalculator {
public:
    explicit CDivisionGraphEdgePenaltyCalculator(const CDivisionSurroundings& surroundings);

    // From 0, for words that nothing holds together, to 200. None: the words touch, and no cut fits between them.
    std::optional<int> CalculatePenalty(const CDivisionWord& first, const CDivisionWord& second) const;

private:
    const CDivisionSurroundings surroundings;
    const Vtl::CPtr<const IClassifier> classifier;
    const int target; // "not divisible"
};

}
