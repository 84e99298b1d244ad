#include "Shadows/Comparators/ShadowHypothesesComparator.h"

#include "Platform/Classification/ClassifiersManager.h"
#include "Shadows/Context/ShadowMeasures.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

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
    return estimateFirstIsBetter({first, second}) > 512;
}

bool CShadowHypothesesComparator::ShouldDemoteSecond(
    const CShadowHypothesis& first, const CShadowHypothesis& second) const
{
    const CSRect &a = first.Result.KeptRect, &b = second.Result.KeptRect;
    const Image::IRegion &regionOfA = *first.Result.KeptRegion, &regionOfB = *second.Result.KeptRegion;
    if (regionOfA.IsRectangle() && regionOfB.IsRectangle() && (b.IsEmpty() || Contains(GetRegionRect(regionOfA), b)) &&
        (a.IsEmpty() || Contains(GetRegionRect(regionOfB), a)))
        return true;

    const bool isSure = QualityDifference(estimateFirstIsBetter({first, second}), CQuality(512)) > 51;
    if (isSure)
        return false;
    return areNearlySame(a, b) || GetArea(a) > GetArea(b) || !isExclusiveContentDifferent(a, b);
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
    const CShadowPairFeatures& votes = getFeatures({reference, hypothesis});
    return std::ranges::any_of(
        protections, [&](const auto& protection) { return votes.Get(protection.Feature) >= protection.MinVote; });
}

const CShadowPairFeatures& CShadowHypothesesComparator::getFeatures(const CShadowHypothesesPair& pair) const
{
    const std::pair ids(pair.First.Id, pair.Second.Id);
    const auto known = features.find(ids);
    if (known != features.end())
        return known->second;
    const CShadowPairFeatures added(context, pair);
    features.emplace(std::pair(ids.second, ids.first), added.GetSwapped());
    return features.insert_or_assign(ids, added).first->second;
}

CQuality CShadowHypothesesComparator::estimateFirstIsBetter(const CShadowHypothesesPair& pair) const
{
    const int target = classifier->GetTargetIndexAssociatedWith(Vtl::UnicodeStr(PCT_FirstIsBetter));
    Vtl::CheckInternal(target != -1);
    return classifier->EstimateProbability(
        CalculateFeaturesOfSet<double>(getFeatures(pair), classifier->GetFeaturesSet()), target);
}

// Each side differs by 5 points at most, and the area by a hundredth.
bool CShadowHypothesesComparator::areNearlySame(const CSRect& a, const CSRect& b) const
{
    const int maxShift = PointsToPixels(5, context.Content.GetResolution());
    return std::ranges::all_of(AllSides, [&](TSide side) {
        return std::abs(GetSideCoordinate(a, side) - GetSideCoordinate(b, side)) <= maxShift;
    }) && std::abs(GetArea(a) - GetArea(b)) <= std::min(GetArea(a), GetArea(b)) / 100;
}

// Whether the ink that only one of the rectangles reaches amounts to much more in the one than in the other.
bool CShadowHypothesesComparator::isExclusiveContentDifferent(const CSRect& a, const CSRect& b) const
{
    const int textHeight = context.Objects.TextHeight;
    const CSRect common = a & b;
    const auto countInk = [](const CRasterComponent& component, const CSRect& rect) {
        const CSRect& own = component.GetRect();
        return Vtl::RoundDiv(component.BlackPixels * GetArea(own & rect), GetArea(own));
    };
    long long difference = 0;
    for (const CRasterComponent* component : CollectObjectsInRect(*context.Content.RasterComponents, a | b)) {
        const CSRect& rect = component->GetRect();
        if (Contains(common, rect) || std::max(rect.Width(), rect.Height()) < 3 * textHeight / 4)
            continue;
        const bool isInA = Intersects(rect, a), isInB = Intersects(rect, b);
        if (isInA != isInB)
            difference += isInA ? countInk(*component, a) : -countInk(*component, b);
    }
    return std::abs(difference) > 4LL * textHeight * textHeight;
}

}
