#include "Entry/SegmentationSession.h"

#include "Context/EntryGuard.h"
#include "Context/Validation.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CSegmentationSession::CSegmentationSession(const Vtl::CPtr<CSegmentation>& segmentation,
    const Vtl::CPtr<Corvaine::IPageObjects>& page, const Vtl::CPtr<Corvaine::IRecognizer>& recognizer,
    const Vtl::CPtr<IPageAnalysisParams>& pageParams, const Vtl::CPtr<ITableAnalysisParams>& tableParams)
    : segmentation(segmentation),
      page(page),
      recognizer(recognizer),
      pageParams(pageParams),
      tableParams(tableParams),
      manager(Vtl::CMemoryManagerSwitcher::CurrentManager())
{
    segmentation->AddSession(this);
}

CSegmentationSession::~CSegmentationSession()
{
    segmentation->RemoveSession(this);
}

bool CSegmentationSession::HasSameArguments(const Corvaine::IPageObjects* otherPage,
    const Corvaine::IRecognizer* otherRecognizer, const IPageAnalysisParams& otherPageParams,
    const ITableAnalysisParams& otherTableParams, const Vtl::IMemoryManager* otherManager) const
{
    return page == otherPage && recognizer == otherRecognizer &&
           (manager == Vtl::CMemoryManagerSwitcher::DefaultManager() || manager == otherManager) &&
           pageParams->IsEqual(otherPageParams) && tableParams->IsEqual(otherTableParams);
}

void CSegmentationSession::AnalyzeRegion(const Vtl::CPtr<Image::IRegion>&, const Vtl::CPtr<Image::IRegion>&,
    const Vtl::CPtr<Corvaine::ILayout>& layout, const Vtl::CPtr<Corvaine::IProgressCallback>&)
{
    const LibraryEntryGuard guard;
    if (!layout)
        ReportBadParamCall(u"ISegmentationSession", u"AnalyzeRegion", 2);
    const auto found = Vtl::CreateObject<Corvaine::ILayout>(u"Corvaine.Layout");
    NotBuiltYet("Layout");
    found->Properties = layout->Properties;
    const Vtl::CMemoryManagerSwitcher hostManager(GetOuterMemoryManager());
    Vtl::CopyObject(*found, *layout);
}

void CSegmentationSession::AnalyzeTable(
    const Vtl::CPtr<Corvaine::ITableBlock>& table, const Vtl::CPtr<Corvaine::IProgressCallback>&)
{
    const LibraryEntryGuard guard;
    if (!table)
        ReportBadParamCall(u"ISegmentationSession", u"AnalyzeTable", 0);
    NotBuiltYet("Tables");
}

void CSegmentationSession::FindShadows(const Vtl::CPtr<Corvaine::IShadowReceiver>& receiver)
{
    const LibraryEntryGuard guard;
    if (!receiver)
        ReportBadParamCall(u"ISegmentationSession", u"FindShadows", 0);
    receiver->Region = nullptr;
    NotBuiltYet("Shadows");
}

}
