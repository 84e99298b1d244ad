#include "Entry/PageRoad.h"

#include "Context/EntryGuard.h"
#include "Context/Settings.h"
#include "Entry/EnabledModels.h"
#include "Entry/ModuleCaches.h"
#include "Entry/TextColumnEmulation.h"
#include "FoundLayout/ExportServices.h"
#include "FoundLayout/FoundLayoutTranslator.h"
#include "FoundLayout/SkippedXRasterImagesAdder.h"
#include "FoundLayout/SkippedXTextRunsAdder.h"
#include "Layout/LayoutDocumentModelGenerator.h"
#include "PageModels/Turned/InvertedLayoutDocumentModelGenerator.h"
#include "Pictures/SolidLayersFinder.h"
#include "Platform/Vantle/Registry.h"
#include "Separators/SeparatorsFinder.h"

namespace Velmora {

static CRegionPtr createWholeImageRegion(const Corvaine::IPageObjects& page)
{
    return Image::CreateRegion(page.GetSourceRect());
}

CPageRoad::CPageRoad(const CSessionArguments& session, const Vtl::CPtr<const Image::IRegion>& region,
    const Vtl::CPtr<const Image::IRegion>& excludedRegion, const Vtl::CPtr<Corvaine::IProgressCallback>& callback)
    : session(session),
      region(region ? region->Clone() : createWholeImageRegion(*session.Page)),
      excludedRegion(excludedRegion ? excludedRegion->Clone() : nullptr),
      callback(callback)
{
}

Vtl::CPtr<Corvaine::ILayout> CPageRoad::Run() const
{
    const CModuleCachesHolder caches;
    const CRegionPtr pageRegion = restrictRegionToPage();
    return pageRegion->IsEmpty() ? exportFoundLayout(CFoundLayout()) : exportFoundLayout(*findLayout(pageRegion));
}

// What is to be analysed, in page coordinates. Asking for nothing is fine, asking for what isn't on the page is not.
// The whole of a deskewed page is a rectangle with blank corners: words at its edge reach into them.
CRegionPtr CPageRoad::restrictRegionToPage() const
{
    const CRegionPtr result = getSearchRegion(*region);
    if (result->Contains(*session.Page->GetAreaRegion()))
        return session.Page->GetIntermediateRegion();
    if (!result->IsEmpty()) {
        session.Page->ConvertToPage(*result);
        result->IntersectWithRect(session.Page->GetContent()->GetPageRect());
        // Where the region sticks out, only that part of it may be left.
        Vtl::CheckInternal(!result->IsEmpty() || region->Intersects(*session.Page->GetAreaRegion()));
    }
    return result;
}

// A new region, without what the host wants left out.
CRegionPtr CPageRoad::getSearchRegion(const Image::IRegion& whole) const
{
    const CRegionPtr result = whole.Clone();
    if (excludedRegion)
        result->Subtract(*excludedRegion);
    return result;
}

Vtl::CPtr<CFoundLayout> CPageRoad::findLayout(const CRegionPtr& pageRegion) const
{
    Vtl::CPtr<CFoundLayout> best;
    if (GetShouldEmulateTextColumnAnalysisSetting())
        best = EmulateTextColumnAnalysis(createContext(pageRegion));
    else if (!session.PageParams->Has(TPageOption::ShouldReturnEmptyLayout))
        best = runContest(createContext(pageRegion));

    // The layout is its instance's: what is added goes into a copy.
    const Vtl::CPtr<CFoundLayout> found = best ? new CFoundLayout(*best) : new CFoundLayout;
    found->Root = new CFoundContainerBlock(*found->Root);
    if (session.Page->GetLanguageInfo()->TextType == Corvaine::TT_Source)
        CSkippedXRasterImagesAdder(*session.Page, *pageRegion).Add(*found);
    if (session.PageParams->Has(TPageOption::ExtractUncoveredXTextAfterAnalysis))
        CSkippedXTextRunsAdder(*session.Page, *pageRegion).Add(*found);
    return found;
}

// No model is enabled in it yet.
CDocumentModelContext CPageRoad::createContext(const CRegionPtr& pageRegion) const
{
    CDocumentModelContext context;
    context.SetRegion(pageRegion);
    context.PageObjects = session.Page;
    context.Recognizer = session.Recognizer;
    // With an object of its own the context equals none of another analysis. One that the host starts from a callback
    // would otherwise be served by cached generators that are in the middle of their work.
    context.TableAnalysisParams = session.TableParams->Clone();
    context.ProgressCallback = callback;
    context.AnalysisFlags = BuildAnalysisFlags(*session.PageParams);
    return context;
}

// The layout of the best instance; null: no model has proposed one.
Vtl::CPtr<CFoundLayout> CPageRoad::runContest(CDocumentModelContext context) const
{
    context.EnabledModels = ComputeEnabledModels(*session.Page, *session.PageParams, *session.TableParams);
    if (IsHugePage(*session.Page))
        NotifyHost(callback, Corvaine::N_HugePage);
    Vtl::CPtr<CDocumentModelGenerator> generator;
    if (CInvertedLayoutDocumentModelGenerator::IsZoneWorthAnalysing(*session.Page, *context.GetRegion()))
        generator = new CInvertedLayoutDocumentModelGenerator;
    else
        generator = new CLayoutDocumentModelGenerator(nullptr, session.PageParams->GetPageSize());
    generator->Initialize(context);
    const Vtl::CPtr<CDocumentModelInstance> best = generator->GetNextInstanceAtLeast(CQuality::WorstQuality);
    return best ? best->GetFoundLayout() : nullptr;
}

void RemoveEmptyBlocks(Corvaine::IBlock& block)
{
    if (const auto children = block.GetBlocks()) {
        std::erase_if(*children, [](const Vtl::CPtr<Corvaine::IBlock>& child) { return child->Region->IsEmpty(); });
        for (Corvaine::IBlock* child : *children)
            RemoveEmptyBlocks(*child);
    }
}

Vtl::CPtr<Corvaine::ILayout> CPageRoad::exportFoundLayout(const CFoundLayout& found) const
{
    const Vtl::CPtr<Corvaine::ILayout> layout = CFoundLayoutTranslator(session).Translate(found, region);
    Corvaine::IContainerBlock& root = *layout->GetRoot();
    RemoveEmptyBlocks(root);
    addBackgroundBlocks(root);
    CExportServices(session).DetectOrientationInBlocks(root);
    Vtl::CheckInternal(
        Vtl::CreateObject<Corvaine::IValidationServices>(u"Corvaine.ValidationServices")->IsValid(*layout));
    Vtl::CheckInternal(CExportServices::IsValidLayout(*layout));
    return layout;
}

// Boxes of separators, single separators, solid layers: what is drawn on the page, whichever model has won.
void CPageRoad::addBackgroundBlocks(Corvaine::IContainerBlock& root) const
{
    const CRegionPtr searchRegion = getSearchRegion(*root.Region);
    Vtl::CArray<Vtl::CPtr<Corvaine::IBlock>>& blocks = *root.GetBlocks();
    if (!session.PageParams->Has(TPageOption::ProhibitSeparatorDetection)) {
        const auto [boxes, separators] = CSeparatorsFinder(*session.Page).FindSeparators(*searchRegion);
        blocks.insert(blocks.end(), boxes.begin(), boxes.end());
        blocks.insert(blocks.end(), separators.begin(), separators.end());
    }
    if (!session.PageParams->Has(TPageOption::ProhibitSolidLayerDetection)) {
        const auto layers = FindSolidLayerBlocks(*session.Page, *searchRegion);
        blocks.insert(blocks.end(), layers.begin(), layers.end());
    }
}

}
