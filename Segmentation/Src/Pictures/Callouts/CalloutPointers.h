#pragma once

#include "Pictures/ScreenshotDocumentModelObject.h"

#include <unordered_set>

namespace Velmora {

// Follows the lines that lead from screenshots to their callouts: rules, and drawings that are no words, piece by
// piece.
class CCalloutPointersFinder {
public:
    // All is lent; the text height in pixels is the scale. The separators of the frames, and what lies in a screenshot,
    // belong to no pointer.
    CCalloutPointersFinder(const CPageContent& content, const Image::IRegion& region, int textHeight,
        const CSeparatorsBoxes& frames, const CScreenshotObjects& screenshots);

    // The pieces that start at the screenshot, and all that hang together with them.
    Vtl::CArray<CSRect> Find(const CSRect& screenshot) const;

private:
    using CPieces = Vtl::CArray<const CRectangularArea*>;

    CPieces collectPieces(const CSRect& rect) const;
    bool mayBePointer(const CWordFragment& fragment) const;

    const CPageContent& content;
    const Image::IRegion& region;
    const int textHeight;
    const CScreenshotObjects& screenshots;
    std::unordered_set<const CSeparator*> separatorsOfFrames;
};

}
