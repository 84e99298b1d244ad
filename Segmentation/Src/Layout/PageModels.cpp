/*
 * Keeps the page models in a single static table that pairs each kind with its group and with a
 * function that makes its generator. The order of rows matters: the contest takes a kind out of
 * the context for its own row and the later ones, so an earlier model can nest a later one, but
 * not the other way round.
 */
#include "Layout/PageModels.h"

#include "BusinessPages/BusinessLetter/BusinessLetterDocumentModelGenerator.h"
#include "BusinessPages/KeyValue/KeyValuePageGenerator.h"
#include "BusinessPages/LegalPreprinted/LegalPreprintedDocumentModelGenerator.h"
#include "BusinessPages/Requisites/RequisitesDocumentModelGenerator.h"
#include "BusinessPages/Vendrix/VendrixPageModelGenerator.h"
#include "ComplexPictures/ComplexPicturesDocumentModelGenerator.h"
#include "CompoundPage/CompoundPageDocumentModelGenerator.h"
#include "MultiColumn/MultyColumnDocumentModelGenerator.h"
#include "PageModels/Cjk/CjkDocumentModelGenerator.h"
#include "PageModels/EmptyPage/EmptyPageModelGenerator.h"
#include "PageModels/LineNumbers/TwoColumnsWithLineNumbersColumnBetweenGenerator.h"
#include "PageModels/MarginText/MarginTextDocumentModelGenerator.h"
#include "PageModels/OnePicture/OnePictureDocumentModelGenerator.h"
#include "PageModels/SingleColumn/ExhaustiveSingleColumnDocumentModelGenerator.h"
#include "PageModels/SingleColumn/SingleColumnDocumentModelGenerator.h"
#include "PageModels/TableOfContents/TableOfContentsDocumentModelGenerator.h"
#include "PageModels/TextOnly/TextOnlyDocumentModelGenerator.h"
#include "PageModels/Turned/RtlDocumentModelGenerator.h"
#include "PageModels/TwinTables/TwinTablesDocumentModelGenerator.h"
#include "PageModels/TwoPages/TwoPagesDocumentModelGenerator.h"
#include "RunningTitles/RunningTitlesDocumentModelGenerator.h"
#include "Shadows/ShadowDocumentModelGenerator.h"

namespace Velmora {

namespace {

// The creator of a generator whose constructor takes these constants.
template<class TGenerator, auto... arguments>
Vtl::CPtr<CDocumentModelGenerator> create(bool /*isOnlyModel*/)
{
    // The constants are template arguments, so each row points to a function of its own that has
    // no state to carry. The flag is dropped here. A generator that needs it gets a lambda in its
    // row instead, as the one-picture model does, because the value is known only when the contest
    // is set up.
    return new TGenerator(arguments...);
}

}

// A new page model is a kind in Context/DocumentModelKinds.h and .cpp, a generator with the instance that it proposes,
// and one row here. PageModels/EmptyPage is a small one to begin with; PageModels/Test has a test for each.
std::span<const CPageModel> GetPageModels()
{
    using enum TPageModelGroup;
    // Built at the first call and constant afterwards, so the spans handed out stay valid while
    // the program runs. The place of a row with EndsGroup decides who still competes with it: when
    // Rtl is enabled it stands alone in its group, whereas Cjk has RunningTitles above it and so
    // shares the contest with that model. The text-only generator is listed under two kinds, so
    // the last resort can be enabled apart from the ordinary model.
    static const CPageModel models[] = {
        {DMK_TwoPagesModel, DoublePage, create<CTwoPagesDocumentModelGenerator>},

        {DMK_ShadowModel, Frame, create<CShadowDocumentModelGenerator>},
        {DMK_LegalPreprintedModel, Frame, create<CLegalPreprintedDocumentModelGenerator>},
        {DMK_VendrixPageModel, Frame, create<CVendrixPageModelGenerator>},

        {DMK_RtlModel, Page, create<CRtlDocumentModelGenerator>, /*EndsGroup*/ true},
        {DMK_RunningTitlesModel, Page, create<CRunningTitlesDocumentModelGenerator>},
        {DMK_CjkModel, Page, create<CCjkDocumentModelGenerator>, /*EndsGroup*/ true},
        {DMK_CompoundPageModel, Page, create<CCompoundPageDocumentModelGenerator>},
        {DMK_SingleColumnModel, Page, create<CSingleColumnDocumentModelGenerator>},
        {DMK_ExhaustiveSingleColumnModel, Page, create<CExhaustiveSingleColumnDocumentModelGenerator>},
        {DMK_MultyColumnModel, Page, create<CMultyColumnDocumentModelGenerator>},
        {DMK_TwoColumnsWithLineNumbersColumnBetweenModel, Page,
            create<CTwoColumnsWithLineNumbersColumnBetweenGenerator>},
        {DMK_TableOfContentsModel, Page, create<CTableOfContentsDocumentModelGenerator>},
        {DMK_MarginTextModel, Page, create<CMarginTextDocumentModelGenerator>},
        {DMK_ComplexPicturesModel, Page, create<CComplexPicturesDocumentModelGenerator>},
        {DMK_BusinessLetterModel, Page, create<CBusinessLetterDocumentModelGenerator>},
        {DMK_RequisitesModel, Page, create<CRequisitesDocumentModelGenerator>},
        {DMK_KeyValueModel, Page, create<CKeyValuePageGenerator>},
        {DMK_TwinTablesModel, Page, create<CTwinTablesDocumentModelGenerator>},
        {DMK_OnePictureModel, Page,
            [](bool isOnlyModel) { return new COnePictureDocumentModelGenerator(isOnlyModel); }},
        {DMK_EmptyPageModel, Page, create<CEmptyPageModelGenerator>},
        {DMK_TextOnlyModel, Page, create<CTextOnlyDocumentModelGenerator, /*isEmergency*/ false>},

        {DMK_EmergencyModel, Emergency, create<CTextOnlyDocumentModelGenerator, /*isEmergency*/ true>},
    };
    return models;
}

}
