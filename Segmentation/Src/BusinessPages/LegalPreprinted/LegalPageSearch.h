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
    Vtl::CArray<CSplit> findTopSplits() const;
    Vtl::CArray<CSplit> findBottomSplits(const CSRect& top) const;
    Vtl::CArray<CSplit> findMiddleSplits(const CSRect& rows) const;

    // The steps once the page is divided. False: it leads nowhere.
    bool takeNextStep(CLegalPageHypothesis& hypothesis) const;
    bool findNumbers(CLegalPageHypothesis& hypothesis) const;
    bool rateLooks(CLegalPageNumbers& numbers) const;
    bool readNumbers(CLegalPageNumbers& numbers) const;
    bool analyzeHeader(CLegalPageHypothesis& hypothesis) const;
    bool analyzeFooter(CLegalPageHypothesis& hypothesis) const;
    bool analyzeMainArea(CLegalPageHypothesis& hypothesis) const;
    CDocumentModelKinds getMainModels(const CLegalPageHypothesis& hypothesis) const;
    Vtl::CPtr<CDocumentModelInstance> analyze(const CSRect& rect, CDocumentModelKinds models) const;

    Vtl::CArray<const CWordFragment*> findWords(const Image::IRegion& part) const;

    const CDocumentModelContext& context;
    const int textHeight; // that of the numbers, in pixels
    const CLegalPageSplitsFinder splitsFinder;
    const CLineNumbersColumnQualityCalculator numbersCalculator;
    // In ascending order, with how well what lies above or below can be a header or a footer.
    Vtl::CArray<CSplit> topSplits, bottomSplits;
};

}
