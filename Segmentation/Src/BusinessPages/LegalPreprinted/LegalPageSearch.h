#pragma once

#include "BusinessPages/LegalPreprinted/LegalPageHypothesis.h"

namespace Velmora {

// Takes hypotheses on a page of legal paper further. Each step decides one thing, the cheap ones first.
class CLegalPageSearch {
public:
    using CHypotheses = Vtl::CPointerArray<CLegalPageHypothesis>;

    // The context is lent.
    explicit CLegalPageSearch(const CDocumentModelContext& context);

    // What may become of one that isn't complete; nothing: it leads nowhere.
    CHypotheses Expand(const CLegalPageHypothesis& hypothesis) const;

private:
    using CSplit = CLegalPageHypothesis::CSplit;

    CHypotheses divide(const CLegalPageHypothesis& hypothesis, std::optional<CSplit> CLegalPageHypothesis::*split,
        const Vtl::CArray<CSplit>& candidates) const;
    Vtl::CArray<CSplit> findBottomSplits(const CSRect& top) const;
    Vtl::CArray<CSplit> findMiddleSplits(const CSRect& rows) const;
    bool decideNext(CLegalPageHypothesis& hypothesis) const;
    std::optional<CLegalPageNumbers> findNumbers(const CSRect& rect) const;
    CDocumentModelKinds getMainModels(const CLegalPageHypothesis& hypothesis) const;
    Vtl::CPtr<CDocumentModelInstance> analyze(const CSRect& rect, CDocumentModelKinds models) const;

    Vtl::CArray<const CWordFragment*> findWords(const Image::IRegion& part) const;

    const CDocumentModelContext& context;
    const int textHeight; // that of the numbers, in pixels
    const CLegalPageSplitsFinder splitsFinder;
    const CLineNumbersColumnQualityCalculator numbersCalculator;
    // In ascending order; the last ones stand for no header and no footer.
    Vtl::CArray<CSplit> topSplits, bottomSplits;
};

}
