#pragma once

#include "Models/OrDocumentModelGenerator.h"
#include "RunningTitles/RunningTitleCandidates.h"

namespace Velmora {

// Titles that a page may have all together.
struct CRunningTitlesSet {
    CRunningTitlesBySide Titles;
    CQuality TitlesQuality;
    Vtl::CPtr<const Image::IRegion> Body;              // the region without them, and without empty margins
    Vtl::CPtr<COrDocumentModelGenerator> BodyAnalysis; // null until its turn comes

    // Whether no title leaves a doubt, and the headers and footers neither fill whole rows nor stand beside the body.
    bool IsConfirmed() const;
    // The same for the headers or the footers alone; true if there are none.
    bool AreHeadersOrFootersConfirmed(TSide side) const;
    // By their places and sides.
    bool ContainsTitlesOf(const CRunningTitlesSet& other, bool onlyConfirmed) const;
    // Of titles and body together. The more of the page the headers and footers take up, the more they count.
    CQuality CombineQualities(CQuality titlesQuality, CQuality bodyQuality) const;
};
using CRunningTitlesSets = Vtl::CArray<CRunningTitlesSet>;

// All titles that go together; if there are doubts about headers or footers, also without them. The area is that of the
// context.
CRunningTitlesSets FormRunningTitlesSets(
    const CDocumentModelContext& context, const CRunningTitlesArea& area, const CRunningTitlesBySide& titles);

}
