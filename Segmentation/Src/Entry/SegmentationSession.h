#pragma once

#include "Context/PageAnalysisParams.h"
#include "Context/TableAnalysisParams.h"
#include "Entry/SegmentationImpl.h"

namespace Velmora {

// Keeps nothing of an analysis from one call to the next.
class CSegmentationSession : public ISegmentationSession {
public:
    CSegmentationSession(const Vtl::CPtr<CSegmentation>& segmentation, const Vtl::CPtr<Corvaine::IPageObjects>& page,
        const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, const Vtl::CPtr<IPageAnalysisParams>& pageParams,
        const Vtl::CPtr<ITableAnalysisParams>& tableParams);
    ~CSegmentationSession() override;

    // Whether a request with these arguments, made under this manager, can be served by this session.
    bool HasSameArguments(const Corvaine::IPageObjects* otherPage, const Corvaine::IRecognizer* otherRecognizer,
        const IPageAnalysisParams& otherPageParams, const ITableAnalysisParams& otherTableParams,
        const Vtl::IMemoryManager* otherManager) const;

    void AnalyzeRegion(const Vtl::CPtr<Image::IRegion>& region, const Vtl::CPtr<Image::IRegion>& excludedRegion,
        const Vtl::CPtr<Corvaine::ILayout>& layout, const Vtl::CPtr<Corvaine::IProgressCallback>& callback) override;
    void AnalyzeTable(
        const Vtl::CPtr<Corvaine::ITableBlock>& table, const Vtl::CPtr<Corvaine::IProgressCallback>& callback) override;
    void FindShadows(const Vtl::CPtr<Corvaine::IShadowReceiver>& receiver) override;

private:
    const Vtl::CPtr<CSegmentation> segmentation; // first in, so last out: it must outlive its list of sessions
    const Vtl::CPtr<Corvaine::IPageObjects> page;
    const Vtl::CPtr<Corvaine::IRecognizer> recognizer;
    const Vtl::CPtr<IPageAnalysisParams> pageParams;
    const Vtl::CPtr<ITableAnalysisParams> tableParams;
    const Vtl::IMemoryManager* const manager;
};

}
