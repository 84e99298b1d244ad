#pragma once

#include "Lines/LinesExtractor.h"

namespace Velmora {

// Extracts lines as CLinesExtractor does, but doesn't let them run across a white corridor into text that stands on
// another level, such as a note in the margin. There it keeps the lines of one side; the words of the other side become
// leftover fragments. Hieroglyphic text is left as it comes.
class CExtendedLinesExtractor {
public:
    // Region and page are lent.
    CExtendedLinesExtractor(
        const Image::IRegion& region, const Corvaine::IPageObjects& page, CLinesExtractorOptions options = {})
        : region(region), page(page), options(std::move(options))
    {
    }

    CExtractedLines Extract() const;

private:
    bool runSplitPass(CExtractedLines& extracted, Vtl::CArray<CSRect>& triedRects) const;

    const Image::IRegion& region;
    const Corvaine::IPageObjects& page;
    const CLinesExtractorOptions options;
};

}
