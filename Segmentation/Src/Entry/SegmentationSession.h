#pragma once

#include "Context/SessionArguments.h"
#include "Entry/SegmentationImpl.h"
#include "Entry/SegmentationSessionPrivate.h"

namespace Velmora {

// Checks what the host passes, and hands it the results. Keeps nothing of an analysis from one call to the next.
class CSegmentationSession : public ISegmentationSession, public ISegmentationSessionPrivate {
public:
    // Copies the parameters: they have been checked, and others may come to share the session for what they say now.
    CSegmentationSession(const Vtl::CPtr<CSegmentation>& segmentation, const CSessionArguments& arguments);
    ~CSegmentationSession() override;

    // Whether a request with these arguments, made under this manager, can be served by this session.
    bool HasSameArguments(const CSessionArguments& other, const Vtl::IMemoryManager* otherManager) const;

    void AnalyzeRegion(const Vtl::CPtr<Image::IRegion>& region, const Vtl::CPtr<Image::IRegion>& excludedRegion,
        const Vtl::CPtr<Corvaine::ILayout>& layout, const Vtl::CPtr<Corvaine::IProgressCallback>& callback) override;
    void AnalyzeTable(
        const Vtl::CPtr<Corvaine::ITableBlock>& table, const Vtl::CPtr<Corvaine::IProgressCallback>& callback) override;
    void FindShadows(const Vtl::CPtr<Corvaine::IShadowReceiver>& receiver) override;

    CSeparatorsBoxes BuildSeparatorsBoxes(const Image::IRegion& area, const CSeparatorsBoxesParams& params,
        const CSeparatorVariants& separators) override;
    Vtl::CArray<CSRect> FindTableHypotheses(
        const Image::IRegion& region, const CTableHypothesesFinderParams& params) override;

private:
    template<class TTarget>
    void runOperation(const char16_t* name, int argument, Vtl::CPtr<TTarget> target, const auto& work) const;
    Vtl::CPtr<Image::IRegion> findShadowRegion() const;

    const Vtl::CPtr<CSegmentation> segmentation;       // first in, so last out: it must outlive its list of sessions
    const Vtl::CPtr<Corvaine::IRecognizer> recognizer; // the host's own; the arguments have a CCheckedRecognizer
    const CSessionArguments arguments;
    const Vtl::IMemoryManager* const manager;
};

}
