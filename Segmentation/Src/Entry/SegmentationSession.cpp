/*
 * Runs the analyses of one set of arguments for the host. The calls that fill an object of the
 * host go through runOperation, which keeps the session alive, takes the guard, checks the target
 * and ends a cancelled operation quietly; their work builds a result of its own and copies it to
 * the target at the end. The steps of ISegmentationSessionPrivate take only the guard and return
 * their results by value.
 */
#include "Entry/SegmentationSession.h"

#include "Context/EntryGuard.h"
#include "Context/Validation.h"
#include "Entry/CheckedRecognizer.h"
#include "Entry/ModuleCaches.h"
#include "Entry/PageRoad.h"
#include "FoundLayout/ExportServices.h"
#include "FoundLayout/FoundLayoutTranslator.h"
#include "FoundLayout/TableAnalysis.h"
#include "Models/DocumentModelGenerator.h"
#include "Separators/SeparatorsBoxesBuilder.h"
#include "Shadows/ShadowExpert.h"
#include "Tables/Hypotheses/TableHypothesesFinder.h"

namespace Velmora {

// The host's recognizer is kept beside the wrapped one because HasSameArguments compares pointers,
// and a new CCheckedRecognizer would equal nothing that a later request brings. It must stay
// declared before the arguments, whose initializer reads it. Inside the initializers the name
// arguments means the parameter, not the member.
CSegmentationSession::CSegmentationSession(
    const Vtl::CPtr<CSegmentation>& segmentation, const CSessionArguments& arguments)
    : segmentation(segmentation),
      recognizer(arguments.Recognizer),
      arguments{arguments.Page, new CCheckedRecognizer(recognizer), arguments.PageParams->Clone(),
          arguments.TableParams->Clone()},
      manager(Vtl::CMemoryManagerSwitcher::CurrentManager())
{
    segmentation->AddSession(this);
}

CSegmentationSession::~CSegmentationSession()
{
    // The last reference may be dropped outside any call to the library, so the list needs the
    // guard here too. The entry object is still there, as the member segmentation is released only
    // after this body.
    const LibraryEntryGuard guard;
    segmentation->RemoveSession(this);
}

// Page and recognizer must be the very same objects, while the parameters need only be equal in
// value, since the session holds clones. A session made under the default manager serves a request
// under any manager, another one only requests under its own.
bool CSegmentationSession::HasSameArguments(
    const CSessionArguments& other, const Vtl::IMemoryManager* otherManager) const
{
    return arguments.Page == other.Page && recognizer == other.Recognizer &&
           (manager == Vtl::CMemoryManagerSwitcher::DefaultManager() || manager == otherManager) &&
           arguments.PageParams->IsEqual(*other.PageParams) && arguments.TableParams->IsEqual(*other.TableParams);
}

// The frame of an operation that fills an object of the host, given as the argument of that number. The work gets the
// object and must change it last of all: a cancelled operation then returns with nothing changed.
template<class TTarget>
void CSegmentationSession::runOperation(
    const char16_t* name, int argument, Vtl::CPtr<TTarget> target, const auto& work) const
{
    // A callback may release the session and the entry object, and a new entry object would start the ids anew.
    const Vtl::CPtr<const CSegmentationSession> self = this;
    // Declared after self and so released before it: if self turns out to be the last reference,
    // the destructor takes the guard anew.
    const LibraryEntryGuard guard;
    if (!target)
        ReportBadParamCall(u"ISegmentationSession", name, argument);
    try {
        work(*target);
    } catch (CAnalysisCancelException* exception) {
        // Thrown as a pointer, so the handler has to delete it. Other exceptions go on to the
        // caller.
        delete exception;
    }
}

void CSegmentationSession::AnalyzeRegion(const Vtl::CPtr<Image::IRegion>& region,
    const Vtl::CPtr<Image::IRegion>& excludedRegion, const Vtl::CPtr<Corvaine::ILayout>& layout,
    const Vtl::CPtr<Corvaine::IProgressCallback>& callback)
{
    runOperation(u"AnalyzeRegion", 2, layout, [&](Corvaine::ILayout& target) {
        const Vtl::CPtr<Corvaine::ILayout> result = CPageRoad(arguments, region, excludedRegion, callback).Run();
        // Taken over before the copy, so that the host's Properties are still in the target
        // afterwards.
        result->Properties = target.Properties;
        // Switched only after the analysis, so that the host's manager serves the copy and not the
        // work before it.
        const Vtl::CMemoryManagerSwitcher hostManager(GetOuterMemoryManager());
        Vtl::CopyObject(*result, target);
    });
}

void CSegmentationSession::AnalyzeTable(
    const Vtl::CPtr<Corvaine::ITableBlock>& table, const Vtl::CPtr<Corvaine::IProgressCallback>& callback)
{
    runOperation(u"AnalyzeTable", 0, table, [&](Corvaine::ITableBlock& target) {
        if (!target.Region || target.Region->IsEmpty())
            ReportBadParamCall(u"ISegmentationSession", u"AnalyzeTable", 0);
        // Lives to the end of the lambda, so the same caches serve the analysis, the translation
        // and the cells' orientation.
        const CModuleCachesHolder caches;
        const Vtl::CPtr<Corvaine::ITableBlock> result =
            CFoundLayoutTranslator(arguments).TranslateTable(*AnalyzeTableBlock(table, arguments, callback));
        CExportServices(arguments).DetectTableCellsOrientation(*result);
        // Comes before the target is touched: a result that fails here leaves the host's table as
        // it was.
        Vtl::CheckInternal(CExportServices::IsValidBlock(*result));
        result->Properties = target.Properties;
        const Vtl::CMemoryManagerSwitcher hostManager(GetOuterMemoryManager());
        Vtl::CopyObject(*result, target);
    });
}

void CSegmentationSession::FindShadows(const Vtl::CPtr<Corvaine::IShadowReceiver>& receiver)
{
    runOperation(u"FindShadows", 0, receiver, [&](Corvaine::IShadowReceiver& target) {
        const CRegionPtr region = findShadowRegion();
        const Vtl::CMemoryManagerSwitcher hostManager(GetOuterMemoryManager());
        target.Region = region->Clone();
    });
}

// The page without its shadows, in source coordinates.
CRegionPtr CSegmentationSession::findShadowRegion() const
{
    const Corvaine::IPageObjects& page = *arguments.Page;
    // Starts as the whole page, which stays the answer if no shadows are found. The call below is
    // qualified because the plain name would find the member FindShadows. The area is applied
    // after the conversion, when the region is in source coordinates.
    CRegionPtr region = Image::CreateRegion(page.GetContent()->GetPageRect());
    if (const auto shadows = Velmora::FindShadows(region, arguments.Page, arguments.Recognizer))
        region = shadows->Region;
    page.ConvertToSource(*region);
    region->IntersectWith(*page.GetAreaRegion());
    return region;
}

CSeparatorsBoxes CSegmentationSession::BuildSeparatorsBoxes(
    const Image::IRegion& area, const CSeparatorsBoxesParams& params, const CSeparatorVariants& separators)
{
    const LibraryEntryGuard guard;
    CSeparatorsBoxesBuilder builder(area, arguments.Page->GetContent()->GetResolution());
    for (const CSeparatorVariant separator : separators)
        builder.AddSeparator(separator);
    return builder.BuildBoxes(params);
}

Vtl::CArray<CSRect> CSegmentationSession::FindTableHypotheses(
    const Image::IRegion& region, const CTableHypothesesFinderParams& params)
{
    const LibraryEntryGuard guard;
    Vtl::CArray<CSRect> rects;
    for (const CTableHypothesis& hypothesis : CTableHypothesesFinder(&region, arguments.Page, params).Find())
        rects.Add(hypothesis.Rect);
    return rects;
}

}
