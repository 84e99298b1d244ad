#pragma once

#include "Lines/DropCapDocumentModelObject.h"
#include "Lines/LineDocumentModelObject.h"
#include "Lines/LinesExtractor.h"

namespace Velmora {

class CRxycPage;

struct CMixedInversionOptions {
    // As in CLinesExtractorOptions.
    bool IsRotatedImage = false;
    bool SkipDropCaps = false;
    bool SkipUnderlines = false;
    // The rows between two rejected strips of light text are rejected too, unless a line of dark text stands in them.
    // And such a strip without a light line in it is listed twice: each entry counts against reading the rows as text.
    bool AddUncoveredStrips = true;
};

// Turns the words of a region into text lines where dark text on light ground alternates with bands of light text on
// dark ground. A band reaches across the whole region. Words of the other kind than their rows, and those that the edge
// of a band runs through, are leftovers.
//
//     const CExtractedLines found = CMixedInversionLinesExtractor(*region, page, cut).Extract();
class CMixedInversionLinesExtractor {
public:
    // All are lent. The cut of the page tells where the bands are; without one, the region is cut if that is needed.
    CMixedInversionLinesExtractor(const Image::IRegion& region, const Corvaine::IPageObjects& page, CRxycPage* cut,
        CMixedInversionOptions options = {})
        : region(region), page(page), cut(cut), options(options)
    {
    }

    // Each horizontal word of the region comes out once, whether dark or light.
    CExtractedLines Extract() const;

private:
    using CFragments = Vtl::CArray<Vtl::CPtr<const CWordFragment>>;
    struct CPart;

    CIntervals findInvertedBands() const;
    CExtractedLines extractPart(const CPart& part, CIntervals excludedStrips) const;
    CFragments collectWordsOfNeither(const CPart& normal, const CPart& inverted) const;

    const Image::IRegion& region;
    const Corvaine::IPageObjects& page;
    CRxycPage* const cut;
    const CMixedInversionOptions options;
};

}
