#include "Context/DocumentModelKinds.h"

#include "Platform/Language/LanguageGroup.h"

namespace Velmora {

static bool canHaveVerticalText(int mixedDirectionTextMode, int languageGroup)
{
    if (mixedDirectionTextMode == MDTM_EuropeanBroadcastVerticalTexts)
        return true;
    if (mixedDirectionTextMode == MDTM_CJKHorizontal)
        return false;
    Vtl::CheckInternal(mixedDirectionTextMode == MDTM_General || mixedDirectionTextMode == MDTM_CJKUniform);
    return Glossaro::IsHieroglyphicLanguageGroup(languageGroup);
}

unsigned BuildEnabledModels(const Corvaine::ILanguageInfo& languages, const IPageAnalysisParams& pageParams,
    const ITableAnalysisParams* tableParams)
{
    unsigned models = pageParams.GetAnalysisMode() == AM_TextExtraction
                          ? ModelsMask(DMK_CjkModel, DMK_TextOnlyModel)
                          : DocumentModelKindsSet & ~ModelsMask(DMK_TextOnlyModel);
    const auto disableIf = [&](bool condition, auto... kinds) { models &= condition ? ~ModelsMask(kinds...) : ~0u; };
    const int group = languages.GetLanguageGroup();
    disableIf(!pageParams.Has(TPageOption::CanUseLocatingClassifier), DMK_RequisitesModel);
    disableIf(!canHaveVerticalText(pageParams.GetMixedDirectionTextMode(), group), DMK_CjkModel);
    disableIf(!Glossaro::IsRtlScript(group), DMK_RtlModel);
    disableIf(tableParams != nullptr && tableParams->Has(TTableOption::SplitOnlyBySeparators), DMK_KeyValueModel,
        DMK_TwinTablesModel);
    disableIf(pageParams.Has(TPageOption::ProhibitTableDetection), DMK_KeyValueModel, DMK_TwinTablesModel,
        DMK_VendrixPageModel);
    disableIf(pageParams.Has(TPageOption::ProhibitTwoPagesModel), DMK_TwoPagesModel);
    disableIf(pageParams.Has(TPageOption::ProhibitShadowModel), DMK_ShadowModel);
    return models;
}

}
