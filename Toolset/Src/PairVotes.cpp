/*
 * Both estimates speak for the first of the pair: that it is better as given, and that the second
 * is better once the votes are negated. They are combined with equal weight.
 */
#include "Toolset/Src/PairVotes.h"

namespace Velmora {

// Of the swapped pair.
static CObjectFeatures getOppositeVotes(const CObjectFeatures& votes)
{
    const int count = votes.GetFeaturesSet().Size();
    const auto opposite = CreateSimpleFeaturesValues<char>(count);
    // Negated votes are narrowed to char, so they must be small whole numbers.
    for (int i = 0; i < count; ++i)
        opposite->SetValue(i, static_cast<char>(-votes.GetValues()->GetAsDouble(i)));
    return {opposite, votes.GetFeaturesSet()};
}

int WeighPairVotes(const IClassifier& classifier, const CObjectFeatures& votes)
{
    const auto estimate = [&](const CObjectFeatures& features, TPairClassificationTarget better) {
        const int target = classifier.GetTargetIndexAssociatedWith(Vtl::UnicodeStr(better));
        // A classifier that doesn't know the target can't be asked for its probability.
        Vtl::CheckInternal(target != -1);
        return classifier.EstimateProbability(features, target);
    };
    const CQuality quality = CQuality::CombineQualities(
        estimate(votes, PCT_FirstIsBetter), 1, estimate(getOppositeVotes(votes), PCT_SecondIsBetter), 1);
    return InterpolateByQuality(-100, 100, quality);
}

}
