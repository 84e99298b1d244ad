/*
 * Makes sessions for a host and hands out parameter objects. A request is checked under the
 * LibraryEntryGuard and compared with the listed sessions; only if none fits is a new one made,
 * which enters the list in its constructor and leaves it in its destructor. The list holds bare
 * pointers and so keeps no session alive, while a session holds a counted reference to its
 * CSegmentation.
 */
#include "Entry/SegmentationImpl.h"

#include "Context/EntryGuard.h"
#include "Context/Settings.h"
#include "Context/Validation.h"
#include "Entry/SegmentationSession.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/DocumentModelObject.h"

#include <algorithm>

namespace Velmora {

static const Vtl::CSharedInstanceClassRegistrar<CSegmentation> registrar(u"Velmora.Segmentation");

CSegmentation::CSegmentation()
{
    ResetInstanceCounters();
}

Vtl::CPtr<ISegmentationSession> CSegmentation::CreateSegmentationSession(const Vtl::CPtr<Corvaine::IPageObjects>& page,
    const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, const Vtl::CPtr<IPageAnalysisParams>& pageParams,
    const Vtl::CPtr<ITableAnalysisParams>& tableParams)
{
    const LibraryEntryGuard guard;
    // A null pointer counts as bad, and parameters are looked into only if there are any. The
    // order is that of the method's arguments, so the index of the first false is the number to
    // report: a good page and recognizer with null pageParams give 2.
    const bool isGood[] = {page != nullptr, recognizer != nullptr, pageParams && IsPageAnalysisParamsValid(*pageParams),
        tableParams && IsTableAnalysisParamsValid(*tableParams)};
    const auto bad = std::ranges::find(isGood, false);
    if (bad != std::end(isGood))
        ReportBadParamCall(u"ISegmentation", u"CreateSegmentationSession", static_cast<int>(bad - isGood));

    // Must be current before a session is made: its constructor records the current manager, and
    // HasSameArguments later compares that with the manager of a new request.
    const Vtl::CMemoryManagerSwitcher hostManager(GetOuterMemoryManager());
    const CSessionArguments arguments{page, recognizer, pageParams, tableParams};
    for (CSegmentationSession* session : sessions) {
        if (!session->HasSameArguments(arguments, GetOuterMemoryManager()))
            continue;
        // None if another thread has just released the last reference and waits to take the session off the list.
        if (const auto live = Vtl::ShareIfAlive(session))
            return live;
    }
    return new CSegmentationSession(this, arguments);
}

// A copy made for the host, with the settings applied.
template<class TParams>
static Vtl::CPtr<TParams> applySettings(const char16_t* operation, const Vtl::CPtr<TParams>& params)
{
    const LibraryEntryGuard guard;
    // The report must not return, since params is dereferenced below.
    if (!params)
        ReportBadParamCall(u"ISegmentation", operation, 0);
    const Vtl::CMemoryManagerSwitcher hostManager(GetOuterMemoryManager());
    const Vtl::CPtr<TParams> copy = params->Clone();
    ApplySettings(*copy);
    return copy;
}

Vtl::CPtr<IPageAnalysisParams> CSegmentation::ApplySettingsToPageAnalysisParams(
    const Vtl::CPtr<IPageAnalysisParams>& params)
{
    return applySettings(u"ApplySettingsToPageAnalysisParams", params);
}

Vtl::CPtr<ITableAnalysisParams> CSegmentation::ApplySettingsToTableAnalysisParams(
    const Vtl::CPtr<ITableAnalysisParams>& params)
{
    return applySettings(u"ApplySettingsToTableAnalysisParams", params);
}

// Made under the host's manager, which is current here.
Vtl::CPtr<IPageAnalysisParams> CSegmentation::CreatePageAnalysisParams()
{
    return new CPageAnalysisParams;
}
Vtl::CPtr<ITableAnalysisParams> CSegmentation::CreateTableAnalysisParams()
{
    return new CTableAnalysisParams;
}

void CSegmentation::AddSession(CSegmentationSession* session)
{
    // A session is listed once at most, so RemoveSession has a single place to erase.
    Vtl::CheckInternal(std::ranges::find(sessions, session) == sessions.end());
    sessions.Add(session);
}

void CSegmentation::RemoveSession(CSegmentationSession* session)
{
    const auto place = std::ranges::find(sessions, session);
    Vtl::CheckInternal(place != sessions.end());
    sessions.erase(place);
}

}
