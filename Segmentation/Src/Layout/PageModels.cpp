#include "Layout/PageModels.h"

#include "PageModels/Cjk/CjkDocumentModelGenerator.h"
#include "PageModels/EmptyPage/EmptyPageModelGenerator.h"
#include "PageModels/LineNumbers/TwoColumnsWithLineNumbersColumnBetweenGenerator.h"
#include "PageModels/MarginText/MarginTextDocumentModelGenerator.h"
#include "PageModels/SingleColumn/ExhaustiveSingleColumnDocumentModelGenerator.h"
#include "PageModels/SingleColumn/SingleColumnDocumentModelGenerator.h"
#include "PageModels/TableOfContents/TableOfContentsDocumentModelGenerator.h"
#include "PageModels/TextOnlyDocumentModelGenerator.h"
#include "PageModels/Turned/RtlDocumentModelGenerator.h"
#include "PageModels/TwoPages/TwoPagesDocumentModelGenerator.h"
#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

namespace {

// The creator of a generator whose constructor takes these constants.
template<class TGenerator, auto... arguments>
Vtl::CPtr<CDocumentModelGenerator> create(const CPageModelArguments&)
{
    return new TGenerator(arguments...);
}

}

std::span<const CPageModel> GetPageModels()
{
    using enum TPageModelGroup;
    static const CPageModel models[] = {
        {DMK_TwoPagesModel, DoublePage, create<CTwoPagesDocumentModelGenerator>},

        {DMK_ShadowModel, Frame, (NotBuiltYet("ShadowModel"), nullptr)}, // takes the page size
        {DMK_LegalPreprintedModel, Frame, (NotBuiltYet("LegalPreprintedModel"), nullptr)},
        {DMK_VendrixPageModel, Frame, (NotBuiltYet("VendrixPageModel"), nullptr)},

        {DMK_RtlModel, Page, create<CRtlDocumentModelGenerator>, /*EndsGroup*/ true},
        {DMK_RunningTitlesModel, Page, (NotBuiltYet("RunningTitlesModel"), nullptr)},
        {DMK_CjkModel, Page, create<CCjkDocumentModelGenerator>, /*EndsGroup*/ true},
        {DMK_CompoundPageModel, Page, (NotBuiltYet("CompoundPageModel"), nullptr)},
        {DMK_SingleColumnModel, Page, create<CSingleColumnDocumentModelGenerator>},
        {DMK_ExhaustiveSingleColumnModel, Page, create<CExhaustiveSingleColumnDocumentModelGenerator>},
        {DMK_MultyColumnModel, Page, (NotBuiltYet("MultyColumnModel"), nullptr)},
        {DMK_TwoColumnsWithLineNumbersColumnBetweenModel, Page,
            create<CTwoColumnsWithLineNumbersColumnBetweenGenerator>},
        {DMK_TableOfContentsModel, Page, create<CTableOfContentsDocumentModelGenerator>},
        {DMK_MarginTextModel, Page, create<CMarginTextDocumentModelGenerator>},
        {DMK_ComplexPicturesModel, Page, (NotBuiltYet("ComplexPicturesModel"), nullptr)},
        {DMK_BusinessLetterModel, Page, (NotBuiltYet("BusinessLetterModel"), nullptr)},
        {DMK_RequisitesModel, Page, (NotBuiltYet("RequisitesModel"), nullptr)},
        {DMK_KeyValueModel, Page, (NotBuiltYet("KeyValueModel"), nullptr)},
        {DMK_TwinTablesModel, Page, (NotBuiltYet("TwinTablesModel"), nullptr)},
        {DMK_OnePictureModel, Page, (NotBuiltYet("OnePictureModel"), nullptr)}, // takes IsOnlyModel
        {DMK_EmptyPageModel, Page, create<CEmptyPageModelGenerator>},
        {DMK_TextOnlyModel, Page, create<CTextOnlyDocumentModelGenerator, /*isEmergency*/ false>},

        {DMK_EmergencyModel, Emergency, create<CTextOnlyDocumentModelGenerator, /*isEmergency*/ true>},
    };
    return models;
}

}
