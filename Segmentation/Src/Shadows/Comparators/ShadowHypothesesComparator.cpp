/*
 * Compares two hypotheses in two ways. IsFirstBetter lets a classifier weigh the features of the
 * pair, and falls back to the kept area on a tie. IsReferenceBetter does without the classifier: a
 * single protective vote is enough. Both get their votes from CShadowPairFeatures, which works on
 * the shared context.
 */
#include "Shadows/Comparators/ShadowHypothesesComparator.h"

#include "Platform/Classification/ClassifiersManager.h"
#include "Shadows/Context/ShadowMeasures.h"

namespace Velmora {

// The language group of the page alone picks the classifier, once for each comparator object.
static Vtl::CPtr<const IClassifier> getClassifier(const Corvaine::IPageObjects& page)
{
    const bool isRecognizable = IsRecognizableLanguageGroup(page.GetLanguageInfo()->GetLanguageGroup());
    return CClassifiersManager::GetObject()->GetClassifier(
        u"Shadow", isRecognizable ? u"HypothesesSorter.Recognizable" : u"HypothesesSorter.NonRecognizable");
}

CShadowHypothesesComparator::CShadowHypothesesComparator(const Vtl::CPtr<const Image::IRegion>& region,
    const CPagePtr& page, const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, bool useRegionBounds,
    const CShadowContextObjects& objects, const CShadowHypotheses& hypotheses)
    : context(region, page, recognizer, useRegionBounds, objects, hypotheses), classifier(getClassifier(*page))
{
}

bool CShadowHypothesesComparator::IsFirstBetter(const CShadowHypothesis& first, const CShadowHypothesis& second) const
{
    const CQuality likelihood = estimateFirstIsBetter({first, second});
    // Equal areas give false in both orders, so neither of the two is better then.
    if (likelihood == 512) // nothing speaks for either: nothing is cut off without a reason
        return first.Result.KeptRegion->GetArea() > second.Result.KeptRegion->GetArea();
    return likelihood > 512;
}

bool CShadowHypothesesComparator::IsReferenceBetter(
    const CShadowHypothesis& hypothesis, const CShadowHypothesis& reference) const
{
    static constexpr struct {
        const char* Feature;
        int MinVote;
    } protections[] = {
        {"ScoreByPicturesOnSide", 1},
        {"ScoreByTextBoxes", 1},
        {"ScoreByPictureObjects", 1},
        {"ScoreByTables", 1},
        {"ScoreByVertLines", 1},
        {"ScoreByLostRecognizedText", 1},
        {"ScoreByLostCJKText", 4},
        {"ScoreByLostOtherText", 1},
    };
    // The reference goes first, so positive votes speak for it. A vote of 3 on ScoreByLostCJKText
    // is not enough, while 1 suffices for the others.
    const CShadowPairFeatures votes(context, {reference, hypothesis});
    return std::ranges::any_of(
        protections, [&](const auto& protection) { return votes.Get(protection.Feature) >= protection.MinVote; });
}

CQuality CShadowHypothesesComparator::estimateFirstIsBetter(const CShadowHypothesesPair& pair) const
{
    // An index of -1 means that the classifier has no such target, which is an internal error and
    // not a low likelihood.
    const int target = classifier->GetTargetIndexAssociatedWith(Vtl::UnicodeStr(PCT_FirstIsBetter));
    Vtl::CheckInternal(target != -1);
    return classifier->EstimateProbability(
        CalculateFeaturesOfSet<double>(CShadowPairFeatures(context, pair), classifier->GetFeaturesSet()), target);
}

}
