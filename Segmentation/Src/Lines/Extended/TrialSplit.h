#pragma once

#include "Lines/Extended/Corridors.h"

namespace Velmora {

// Extracts the lines on each side of a corridor anew, to see whether the sides belong together.
class CTrialSplit {
public:
    // What the lines were extracted with; all is lent.
    CTrialSplit(const Image::IRegion& region, const Corvaine::IPageObjects& page, const CLinesExtractorOptions& options)
        : region(region), page(page), options(options)
    {
    }

    // True: they don't, and the new lines of one side have replaced the old ones of the band. All other words of those
    // are leftover fragments now. False: nothing has changed.
    bool TrySplitAlongChain(const CCorridorChain& chain, CExtractedLines& extracted) const;

private:
    struct CSide {
        CSRect Area;
        CExtractedLines Extracted;
    };
    struct CSides {
        CSide Left, Right;
    };

    CSides extractSides(const CSRect& band, CSInterval corridor, const CExtractedLines& old) const;
    CSide extractSide(const CSRect& area, const CExtractedLines& old) const;
    static void replaceBand(const CSides& sides, bool keepLeft, CExtractedLines& extracted);

    const Image::IRegion& region;
    const Corvaine::IPageObjects& page;
    const CLinesExtractorOptions& options;
};

}
