/*
 * Turns what the features say about two words into the price of a cut between them. The
 * constructor fetches the classifier and the index of its target "NotDivisible"; each call
 * measures the pair, asks how probable that target is and scales the answer.
 */
#include "MultiColumn/DivisionGraph/DivisionGraphEdgePenaltyCalculator.h"

#include "Platform/Classification/ClassifiersManager.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

static constexpr int maxPenalty = 200;

CDivisionGraphEdgePenaltyCalculator::CDivisionGraphEdgePenaltyCalculator(const CDivisionSurroundings& surroundings)
    : surroundings(surroundings),
      classifier(CClassifiersManager::GetObject()->GetClassifier(u"MultyColumn", u"MC.DivisionGraphEdgeClassifier")),
      notDivisible(classifier->GetTargetIndexAssociatedWith(u"NotDivisible"))
{
}

// A plain rectangle in the hollow of a shaped word still gets a penalty: their rectangles meet,
// but the shape stays clear of the other word.
std::optional<int> CDivisionGraphEdgePenaltyCalculator::CalculatePenalty(
    const CDivisionWord& first, const CDivisionWord& second) const
{
    // Two shapes with common rows and columns are too entangled to cut between, even if they don't meet.
    if (Intersects(first.GetRect(), second.GetRect()) &&
        (first.HasShape() == second.HasShape() ||
            (Intersects(first, second.GetRect()) && Intersects(second, first.GetRect()))))
        return std::nullopt;
    const CObjectFeatures features = CalculateFeaturesOfSet<double>(
        CDivisionGraphEdgeFeaturesCalculator(surroundings, first, second), classifier->GetFeaturesSet());
    const CQuality quality = classifier->EstimateProbability(features, notDivisible);
    // A probability of 0.25 costs 50.
    return Vtl::Round(quality.ToDouble() * maxPenalty);
}

}
