/*
 * Rates lines by a trained classifier, after two checks that can end the work early: the language
 * group is asked before any letter is measured, and the features are read only once there are
 * distances to compute them from.
 */
#include "Lines/MonospaceDetector.h"

#include "Lines/MonospaceFeaturesCalculator.h"
#include "Platform/Classification/ClassifiersManager.h"
#include "Platform/Document/Services.h"
#include "Platform/Vantle/Registry.h"

namespace Velmora {

CQuality CMonospaceDetector::Calculate() const
{
    const auto languages = Vtl::CreateObject<Corvaine::ILanguageServices>(u"Corvaine.LanguageServices");
    if (!languages->CanBeMonospaced(page.GetLanguageInfo()->GetLanguageGroup(), 0))
        return CQuality::UndefinedQuality;
    const CMonospaceFeaturesCalculator calculator(page, lines);
    if (!calculator.HasDistances())
        return CQuality::UndefinedQuality;

    // The classifier's own feature set tells which features are calculated. The answer is the
    // probability of the target labelled with the text form of true.
    const auto classifier = CClassifiersManager::GetObject()->GetClassifier(u"Monospace", u"Monospace");
    return classifier->EstimateProbability(CalculateFeaturesOfSet<double>(calculator, classifier->GetFeaturesSet()),
        classifier->GetTargetIndexAssociatedWith(Vtl::UnicodeStr(true)));
}

}
