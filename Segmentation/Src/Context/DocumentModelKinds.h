#pragma once

#include "Context/PageAnalysisParams.h"
#include "Context/TableAnalysisParams.h"
#include "Platform/Document/LanguageInfo.h"
#include "Platform/Vantle/EnumSet.h"

namespace Velmora {

// The models that compete for a page.
enum TDocumentModelKind {
    DMK_SkewedModel,
    DMK_InvertedModel,
    DMK_CjkModel,
    DMK_RtlModel,
    DMK_TwoPagesModel,
    DMK_ShadowModel,
    DMK_RunningTitlesModel,
    DMK_CompoundPageModel,
    DMK_SingleColumnModel,
    DMK_ExhaustiveSingleColumnModel,
    DMK_MultyColumnModel,
    DMK_TableOfContentsModel,
    DMK_OnePictureModel,
    DMK_EmptyPageModel,
    DMK_BusinessLetterModel,
    DMK_RequisitesModel,
    DMK_PriceListModel,
    DMK_LegalPreprintedModel,
    DMK_ComplexPicturesModel,
    DMK_MarginTextModel,
    DMK_TwoColumnsWithLineNumbersColumnBetweenModel,
    DMK_KeyValueModel,
    DMK_TwinTablesModel,
    DMK_VendrixPageModel,
    DMK_TextOnlyModel,
    DMK_EmergencyModel,
    DMK_Count
};
// Trained models know the kinds by these names.
extern const Vtl::CEnumItem documentModelKindNames[];

using CDocumentModelKinds = Vtl::CEnumSet<TDocumentModelKind>;
inline constexpr auto AllDocumentModelKinds = CDocumentModelKinds::FromBits((1u << DMK_Count) - 1);

// The kinds that the host's parameters and the page's languages allow. There may be no table parameters.
CDocumentModelKinds BuildEnabledModels(const Corvaine::ILanguageInfo& languages, const IPageAnalysisParams& pageParams,
    const ITableAnalysisParams* tableParams);

}
