#pragma once

#include "Rxyc/RxycPage.h"
#include "Rxyc/RxycSplitRecord.h"

namespace Velmora {

// The cut of a page on which horizontal and vertical lines may meet. It divides only blocks whose text runs both ways,
// draws each new block tight around what it holds, and tells of each which way its text runs.
class CCjkRxycSplitter {
public:
    // All is lent. The rectangles are the page's objects other than text: no cut may run through a protected one,
    // additional ones only keep blocks from shrinking. Candidates are regions that may become blocks of their own when
    // no cut is found.
    CCjkRxycSplitter(CRxycPage& page, const CLineFragments& lines, const Vtl::CArray<CSRect>& protectedRects,
        const Vtl::CArray<CSRect>& additionalRects, const Vtl::CArray<CRegionPtr>& candidateRegions)
        : page(page),
          lines(lines),
          protectedRects(protectedRects),
          additionalRects(additionalRects),
          candidateRegions(candidateRegions)
    {
    }

    void Run();

private:
    void splitLeaf(CRxycBlock& block) const;
    void detectDirection(CRxycBlock& block) const;
    bool trySplitters(CRxycBlock& block) const;
    CRxycSplitRecord splitByObjects(const CRxycBlock& block, bool isLastResort) const;
    Vtl::CArray<CSRect> collectCandidates(const CRxycBlock& block) const;
    CSRect fitRect(const CRxycBlock& child) const;
    bool cutsProtectedRect(const CRxycBlock& child) const;

    CRxycPage& page;
    const CLineFragments& lines;
    const Vtl::CArray<CSRect>& protectedRects;
    const Vtl::CArray<CSRect>& additionalRects;
    const Vtl::CArray<CRegionPtr>& candidateRegions;
};

}
