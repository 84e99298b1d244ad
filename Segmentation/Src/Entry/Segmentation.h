#pragma once

#include "Platform/Document/Layout.h"
#include "Platform/Document/PageObjects.h"
#include "Platform/Document/Services.h"

namespace Velmora {

class IPageAnalysisParams;
class ITableAnalysisParams;

// One page under analysis; any number of its regions may be analysed.
//
// Any thread may call, but one analysis runs at a time in a process: other callers wait, and so does the release of a
// session. A callback may start an analysis on its own thread; one that waits for another thread's hangs.
class ISegmentationSession : public virtual Vtl::IObject {
public:
    // Fills the layout with the blocks found in the region, in source coordinates. No region: the whole page. What the
    // second region covers is left out; it may be null, and so may the callback. When the callback cancels, or anything
    // fails, the layout stays as it was. An empty region has an empty layout; one that lies wholly outside the page is
    // an internal error. The regions count as they are at the call, and are not changed.
    virtual void AnalyzeRegion(const Vtl::CPtr<Image::IRegion>& region, const Vtl::CPtr<Image::IRegion>& excludedRegion,
        const Vtl::CPtr<Corvaine::ILayout>& layout, const Vtl::CPtr<Corvaine::IProgressCallback>& callback) = 0;

    // Fills the block with the rows, columns and cells of the table in its region, which must not be empty. The block
    // may grow with it. If nothing there looks like a table, it is a single cell, and the callback, which may be null,
    // gets the notice N_NoTable.
    virtual void AnalyzeTable(
        const Vtl::CPtr<Corvaine::ITableBlock>& table, const Vtl::CPtr<Corvaine::IProgressCallback>& callback) = 0;

    // Gives the receiver what is left of the page without dark borders and traces of the next page, in source
    // coordinates: the whole page when there are none.
    virtual void FindShadows(const Vtl::CPtr<Corvaine::IShadowReceiver>& receiver) = 0;
};

// The entry of the library: Vtl::CreateObject<ISegmentation>(u"Velmora.Segmentation"). One shared object a process.
// A bad argument raises "ERR_VM__SEGMENTATION__BAD_PARAM_CALL" with the interface, the operation and its number.
class ISegmentation : public virtual Vtl::IObject {
public:
    // None of the arguments may be null; an application that reads no text passes a plain Corvaine::IRecognizer.
    // Equal arguments get the live session that was made from them. Changing the parameters later doesn't affect it.
    virtual Vtl::CPtr<ISegmentationSession> CreateSegmentationSession(const Vtl::CPtr<Corvaine::IPageObjects>& page,
        const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, const Vtl::CPtr<IPageAnalysisParams>& pageParams,
        const Vtl::CPtr<ITableAnalysisParams>& tableParams) = 0;

    // Copies in which the process's settings have replaced what they decide. The argument mustn't be null.
    virtual Vtl::CPtr<IPageAnalysisParams> ApplySettingsToPageAnalysisParams(
        const Vtl::CPtr<IPageAnalysisParams>& params) = 0;
    virtual Vtl::CPtr<ITableAnalysisParams> ApplySettingsToTableAnalysisParams(
        const Vtl::CPtr<ITableAnalysisParams>& params) = 0;

    virtual Vtl::CPtr<IPageAnalysisParams> CreatePageAnalysisParams() = 0;
    virtual Vtl::CPtr<ITableAnalysisParams> CreateTableAnalysisParams() = 0;
};

}
