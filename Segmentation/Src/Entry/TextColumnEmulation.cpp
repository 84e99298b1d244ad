/*
 * Reads a region as one text column, with a detour for right-to-left scripts.
 * EmulateTextColumnAnalysis passes runTextColumnAnalysis as the reader to ReadFromLeftToRight,
 * which calls it on the given context or on a mirrored copy of it. In the second case region, page
 * and recognizer must all belong to the mirrored page before the reader runs, and its layout is
 * converted back afterwards.
 */
#include "Entry/TextColumnEmulation.h"

#include "FoundLayout/FoundLayoutConverter.h"
#include "FoundLayout/FoundLayoutCreator.h"
#include "PageModels/DerivedPagesCache.h"
#include "Platform/Language/LanguageGroup.h"
#include "Rxyc/RxycPage.h"
#include "TextColumnAnalysis/TextColumnAnalyzer.h"

namespace Velmora {

static Vtl::CPtr<CFoundLayout> runTextColumnAnalysis(const CDocumentModelContext& context)
{
    CDocumentModelContext withCut = context;
    withCut.AnalysisFlags -= AF_TextOnlyAnalysis; // a column can't be read without the cut
    // The cut is made anew from this context's page and region, so that in a mirrored run it is in
    // the mirror's coordinates too.
    withCut.SetRxycPage(new CRxycPage(*context.GetRegion(), context.PageObjects));
    CTextColumnAnalyzer analyzer(withCut, {.KeepBestColumnOnly = true});
    const std::optional<CAnalyzedColumn> best = analyzer.GetNextColumn(INT_MAX);
    if (!best)
        return nullptr;
    CFoundLayoutCreator creator(*context.PageObjects->GetContent());
    creator.AddObject(*best->Column, *best->Column->GetRegion());
    return creator.GetFoundLayout();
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
    // A clone, since the conversions below change the region in place and the caller's must stay
    // as it is. It goes by way of the source image, the coordinates that both pages share, and is
    // then limited to the mirrored page.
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
    // The region passed here is the mirrored one, in the same coordinates as the layout to
    // convert.
    const Vtl::CPtr<CFoundLayout> result =
        CFoundLayoutConverter(*mirroredPage, page, {.IsMirrored = true}).Convert(*region, *found, callback);
    Vtl::CheckInternal(result != nullptr);
    return result;
}

}
