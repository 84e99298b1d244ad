#include "Entry/TextColumnEmulation.h"

#include "FoundLayout/FoundLayoutConverter.h"
#include "PageModels/DerivedPagesCache.h"
#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

static Vtl::CPtr<CFoundLayout> runTextColumnAnalysis(const CDocumentModelContext&)
{
    // The layout of the text column analyzer's best column on the cut page, clipped to the column's region. The context's
    // flags say what it may find there: contents, tables, white and aggressive ones, pictures, charts and their text,
    // hidden text; also whether it searches exhaustively. Unknown charts need GetShouldAllowUnknownChartsSetting too.
    NotBuiltYet("TextColumnAnalysis");
    return nullptr;
}

Vtl::CPtr<CFoundLayout> EmulateTextColumnAnalysis(const CDocumentModelContext& context)
{
    return ReadFromLeftToRight(context, runTextColumnAnalysis);
}

Vtl::CPtr<CFoundLayout> ReadFromLeftToRight(const CDocumentModelContext& context, const CLayoutReader& read)
{
    const Corvaine::IPageObjects& page = *context.PageObjects;
    if (!Glossaro::IsRtlScript(page.GetLanguageInfo()->GetLanguageGroup()))
        return read(context);

    const Vtl::CPtr<Corvaine::IPageObjects> mirroredPage =
        DeriveWholePage(page, Corvaine::RT_None, /*isMirrored*/ true);
    const CRegionPtr region = context.GetRegion()->Clone();
    page.ConvertToSource(*region);
    mirroredPage->ConvertToPage(*region);
    region->IntersectWithRect(mirroredPage->GetContent()->GetPageRect());
    if (region->IsEmpty())
        return nullptr;

    CDocumentModelContext mirrored = context;
    mirrored.PageObjects = mirroredPage;
    mirrored.Recognizer = mirroredPage->CreateRecognizer(context.Recognizer);
    mirrored.SetRegion(region);
    const Vtl::CPtr<CFoundLayout> found = read(mirrored);
    if (!found)
        return nullptr;

    CKeepAllBlocksCallback callback;
    const Vtl::CPtr<CFoundLayout> result =
        CFoundLayoutConverter(*mirroredPage, page, {.IsMirrored = true}).Convert(*region, *found, callback);
    Vtl::CheckInternal(result != nullptr);
    return result;
}

}
