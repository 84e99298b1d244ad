#pragma once

#include "Entry/Segmentation.h"
#include "Platform/Vantle/Array.h"

namespace Velmora {

class CSegmentationSession;

class CSegmentation : public ISegmentation {
public:
    CSegmentation(); // the ids of what analyses find start from 0 again

    Vtl::CPtr<ISegmentationSession> CreateSegmentationSession(const Vtl::CPtr<Corvaine::IPageObjects>& page,
        const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, const Vtl::CPtr<IPageAnalysisParams>& pageParams,
        const Vtl::CPtr<ITableAnalysisParams>& tableParams) override;
    Vtl::CPtr<IPageAnalysisParams> ApplySettingsToPageAnalysisParams(
        const Vtl::CPtr<IPageAnalysisParams>& params) override;
    Vtl::CPtr<ITableAnalysisParams> ApplySettingsToTableAnalysisParams(
        const Vtl::CPtr<ITableAnalysisParams>& params) override;
    Vtl::CPtr<IPageAnalysisParams> CreatePageAnalysisParams() override;
    Vtl::CPtr<ITableAnalysisParams> CreateTableAnalysisParams() override;

    // Sessions enter the list when they are made and leave it when they end, both under the LibraryEntryGuard.
    void AddSession(CSegmentationSession* session);
    void RemoveSession(CSegmentationSession* session);

private:
    Vtl::CArray<CSegmentationSession*> sessions;
};

}
