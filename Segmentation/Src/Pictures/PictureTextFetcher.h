#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Text/UnconstrainedText.h"

namespace Velmora {

// Collects the text that belongs to a picture, a screenshot or a chart: of the lines in its region those that are no
// parts of the drawing, grouped into blocks.
//
//     const CUnconstrainedTexts texts = CPictureTextFetcher(region, page).Fetch(lines, /*isAdditional*/ true);
class CPictureTextFetcher {
public:
    // The region is lent.
    CPictureTextFetcher(const Image::IRegion& region, CPagePtr page) : region(region), page(std::move(page)) {}

    // The lines may be those of the whole page. The flag is that of the texts.
    CUnconstrainedTexts Fetch(const CLines& lines, bool isAdditional) const;
    CUnconstrainedTexts Fetch(const CLineFragments& lines, bool isAdditional) const;

private:
    const Image::IRegion& region;
    const CPagePtr page;
};

}
