#include "TextColumns/Incuts/TextColumnIncutsFinder.h"

#include "Rxyc/RxycPage.h"
#include "Text/MixedInversionLinesExtractor.h"
#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

using CRows = std::vector<std::string>;

// A drawn column, 10 pixels a cell, that is the whole page.
struct CDrawnColumn {
    explicit CDrawnColumn(const CRows& rows) : Content(Test::DrawPage(rows)) {}

    const Vtl::CPtr<CPageContent> Content;
    CTextColumnIncutsFinderOptions Options;

    CTextColumnIncuts Find() const
    {
        const auto page = Corvaine::IPageObjects::Create(Content);
        const auto area = Image::CreateRegion(Content->GetPageRect());
        CDocumentModelContext context;
        context.PageObjects = page;
        context.SetRegion(area);
        const Vtl::CPtr<CRxycPage> cut = new CRxycPage(*area, page);
        context.SetOptionalObject(cut);
        const CExtractedLines lines = CMixedInversionLinesExtractor(*area, *page, cut).Extract();
        std::cout << lines.Lines.Size() << " lines " << lines.LeftoverFragments.Size() << "\n";
        return CTextColumnIncutsFinder(*area, context, Options).FindIncuts(lines);
    }
};

}

TEST(TextColumnIncutsFinder, Find)
{
    const CRows page = {
        " AAAAA BBBBBB CCCCC DDDDD EEEEEEEEEE ",
        " AAAAA BBBBBB CCCCC DDDDD EEEEEEEEEE ",
        " AAAAA BBBBBB CCCCC DDDDD EEEEEEEEEE ",
        " ########### CCCCC DDDDD EEEEEEEEEEE ",
        " ########### CCCCCCC DDDDD EEEEEEEEE ",
        " ########### CCCCC DDDDDD EEEEEEEEEE ",
        " ########### CCCCC DDDDD EEEEEEE EEE ",
        " AAAAA BBBBBB CCCCC DDDDD EEEEEEEEEE ",
        " AAAAA BBBBBB CCCCC DDDDD EEEEEEEEEE ",
    };
    for (const auto& incut : CDrawnColumn(page).Find())
        std::cout << incut.Rect << incut.Kinds.GetBits() << "\n";
}
