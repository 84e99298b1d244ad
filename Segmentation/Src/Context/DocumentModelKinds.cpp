/*
 * Decides which models may compete for a page, and gives the kinds their names. The choice starts
 * from a set that depends on the analysis mode, and from then on kinds are only taken away. What
 * removes them are the page parameters, the language group and, if there are any, the table
 * parameters.
 */
#include "Context/DocumentModelKinds.h"

#include "Platform/Language/LanguageGroup.h"

namespace Velmora {

const Vtl::CEnumItem documentModelKindNames[] = {
    {DMK_SkewedModel, u"SkewedModel"},
    {DMK_InvertedModel, u"InvertedModel"},
    {DMK_CjkModel, u"CjkModel"},
    {DMK_RtlModel, u"RtlModel"},
    {DMK_TwoPagesModel, u"TwoPagesModel"},
    {DMK_ShadowModel, u"ShadowModel"},
    {DMK_RunningTitlesModel, u"RunningTitlesModel"},
    {DMK_CompoundPageModel, u"CompoundPageModel"},
    {DMK_SingleColumnModel, u"SingleColumnModel"},
    {DMK_ExhaustiveSingleColumnModel, u"ExhaustiveSingleColumnModel"},
    {DMK_MultyColumnModel, u"MultyColumnModel"},
    {DMK_TableOfContentsModel, u"TableOfContentsModel"},
    {DMK_OnePictureModel, u"OnePictureModel"},
    {DMK_EmptyPageModel, u"EmptyPageModel"},
    {DMK_BusinessLetterModel, u"BusinessLetterModel"},
    {DMK_RequisitesModel, u"RequisitesModel"},
    {DMK_PriceListModel, u"PriceListModel"}, // nobody proposes it, but trained models may ask for it
    {DMK_LegalPreprintedModel, u"LegalPreprintedModel"},
    {DMK_ComplexPicturesModel, u"ComplexPicturesModel"},
    {DMK_MarginTextModel, u"MarginTextModel"},
    {DMK_TwoColumnsWithLineNumbersColumnBetweenModel, u"TwoColumnsWithLineNumbersColumnBetweenModel"},
    {DMK_KeyValueModel, u"KeyValueModel"},
    {DMK_TwinTablesModel, u"TwinTablesModel"},
    {DMK_VendrixPageModel, u"VendrixPageModel"},
    {DMK_TextOnlyModel, u"TextOnlyModel"},
    {DMK_EmergencyModel, u"EmergencyModel"},
    {0, nullptr},
};
// Catches a kind added without a name: 26 kinds and the closing null item make 27. It compares
// numbers only, so a kind listed twice in place of another would pass.
static_assert(std::size(documentModelKindNames) == DMK_Count + 1);

// The mode decides alone if it is the European broadcast one (yes) or horizontal CJK (no).
// Otherwise the language group does.
static bool canHaveVerticalText(int mixedDirectionTextMode, int languageGroup)
{
    if (mixedDirectionTextMode == MDTM_EuropeanBroadcastVerticalTexts)
        return true;
    if (mixedDirectionTextMode == MDTM_CJKHorizontal)
        return false;
    // A new mode has to be handled above or listed here, or it ends in an internal error.
    Vtl::CheckInternal(mixedDirectionTextMode == MDTM_General || mixedDirectionTextMode == MDTM_CJKUniform);
    return Glossaro::IsHieroglyphicLanguageGroup(languageGroup);
}

CDocumentModelKinds BuildEnabledModels(const Corvaine::ILanguageInfo& languages, const IPageAnalysisParams& pageParams,
    const ITableAnalysisParams* tableParams)
{
    // Text extraction begins with two kinds. If the languages then rule out vertical text,
    // DMK_TextOnlyModel is the only one left.
    CDocumentModelKinds models = pageParams.GetAnalysisMode() == AM_TextExtraction
                                     ? CDocumentModelKinds{DMK_CjkModel, DMK_TextOnlyModel}
                                     : AllDocumentModelKinds - DMK_TextOnlyModel;
    // Taking away a kind that isn't in the set changes nothing, so the calls below may overlap,
    // come in any order and ignore the mode.
    const auto disableIf = [&](bool condition, auto... kinds) {
        if (condition)
            models -= {kinds...};
    };
    const int group = languages.GetLanguageGroup();
    disableIf(!pageParams.Has(TPageOption::CanUseLocatingClassifier), DMK_RequisitesModel);
    disableIf(!canHaveVerticalText(pageParams.GetMixedDirectionTextMode(), group), DMK_CjkModel);
    disableIf(!Glossaro::IsRtlScript(group), DMK_RtlModel);
    // The null test must come first, as there may be no table parameters; then nothing is disabled
    // here.
    disableIf(tableParams != nullptr && tableParams->Has(TTableOption::SplitOnlyBySeparators), DMK_KeyValueModel,
        DMK_TwinTablesModel);
    disableIf(pageParams.Has(TPageOption::ProhibitTableDetection), DMK_KeyValueModel, DMK_TwinTablesModel,
        DMK_VendrixPageModel);
    disableIf(pageParams.Has(TPageOption::ProhibitTwoPagesModel), DMK_TwoPagesModel);
    disableIf(pageParams.Has(TPageOption::ProhibitShadowModel), DMK_ShadowModel);
    return models;
}

}
