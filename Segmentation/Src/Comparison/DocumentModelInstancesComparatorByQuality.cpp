#include "Comparison/DocumentModelInstancesComparatorByQuality.h"

#include "Comparison/DocumentModelInstancesComparatorTools.h"
#include "ComplexPictures/ComplexPicturesDocumentModelInstance.h"
#include "Platform/Language/LanguageGroup.h"
#include "RunningTitles/RunningTitlesDocumentModelInstance.h"

namespace Velmora {

namespace {

using CTitlesInstance = CRunningTitlesDocumentModelInstance;

// On each side of the page, in any order.
bool haveSameTitles(const CTitlesInstance& first, const CTitlesInstance& second)
{
    return std::ranges::equal(first.GetTitles(), second.GetTitles(),
        [](const CRunningTitles& a, const CRunningTitles& b) { return std::ranges::is_permutation(a, b); });
}

bool haveTakenOffTheSame(const CDocumentModelInstance& first, const CDocumentModelInstance& second)
{
    if (first.GetKind() == DMK_ShadowModel && second.GetKind() == DMK_ShadowModel)
        return first.GetWrappedInstance()->GetRegion() == second.GetWrappedInstance()->GetRegion();
    const auto *firstTitles = dynamic_cast<const CTitlesInstance*>(&first),
               *secondTitles = dynamic_cast<const CTitlesInstance*>(&second);
    return firstTitles && secondTitles && haveSameTitles(*firstTitles, *secondTitles);
}

// That picture may be the ground on which the page lies.
bool hasPictureOutside(const CDocumentModelInstance& instance, const Image::IRegion& covered)
{
    const auto* pictures = FindModelInstance<CComplexPicturesDocumentModelInstance>(instance);
    return pictures && std::ranges::any_of(pictures->GetPictures(),
                           [&](const auto& picture) { return !covered.ContainsRect(picture->GetRect()); });
}

}

int CDocumentModelInstancesComparatorByQuality::Compare(const CDocumentModelInstancesPair& pair) const
{
    const auto& [first, second] = pair;
    if (haveTakenOffTheSame(first, second))
        return Compare({*first.GetWrappedInstance(), *second.GetWrappedInstance()});
    if (first.GetQuality() == second.GetQuality())
        return 0;
    return first.GetQuality() > second.GetQuality() ? calculateAdvantage(first, second)
                                                    : -calculateAdvantage(second, first);
}

int CDocumentModelInstancesComparatorByQuality::calculateAdvantage(
    const CDocumentModelInstance& better, const CDocumentModelInstance& worse) const
{
    constexpr int maxAdvantageOfGround = 8;
    const Corvaine::IPageObjects& page = *params.PageObjects;
    // In ordinary languages even the least difference counts.
    const CQuality difference(QualityDifference(better.GetQuality(), worse.GetQuality()));
    const int advantage = Glossaro::IsSpecialLanguageGroup(page.GetLanguageInfo()->GetLanguageGroup())
                              ? InterpolateByQuality(0, 64, difference)
                              : InterpolateByQuality(1, 60, difference);
    const bool isOnGround = advantage > maxAdvantageOfGround && page.IsSourceImagePhoto() &&
                            worse.GetKind() == DMK_ShadowModel && hasPictureOutside(better, *worse.GetCoveredRegion());
    return isOnGround ? maxAdvantageOfGround : advantage;
}

}
