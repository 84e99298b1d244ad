#include "Comparison/DocumentModelInstancesComparatorByQuality.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

static bool haveTakenOffTheSame(const CDocumentModelInstance& first, const CDocumentModelInstance& second)
{
    if (first.GetKind() != second.GetKind())
        return false;
    if (first.GetKind() == DMK_ShadowModel) // the very same region: two readings behind one cut
        return first.GetWrappedInstance()->GetRegion() == second.GetWrappedInstance()->GetRegion();
    if (first.GetKind() == DMK_RunningTitlesModel)
        NotBuiltYet("RunningTitles"); // true if each of the four sides has the very same titles, in any order
    return false;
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
    const Corvaine::IPageObjects& page = *params.PageObjects;
    if (page.IsSourceImagePhoto() && worse.GetKind() == DMK_ShadowModel) {
        // At most 8 if the better one is or wraps complex pictures, of which one isn't inside what the worse one covers:
        // that picture may be the ground on which the page lies.
        NotBuiltYet("ComplexPictures");
    }
    // In ordinary languages even the least difference counts.
    const CQuality difference(QualityDifference(better.GetQuality(), worse.GetQuality()));
    return Glossaro::IsSpecialLanguageGroup(page.GetLanguageInfo()->GetLanguageGroup())
               ? InterpolateByQuality(0, 64, difference)
               : InterpolateByQuality(1, 60, difference);
}

}
