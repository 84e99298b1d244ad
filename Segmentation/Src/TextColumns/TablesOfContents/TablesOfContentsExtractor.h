#pragma once

#include "Lines/LinesExtractor.h"
#include "Text/Lists/TableOfContentsDocumentModelObject.h"

namespace Velmora {

class CRxycPage;

struct CExtractedTablesOfContents {
    CTablesOfContents Tables; // the best first; they don't overlap
    // The white corridors that run down four lines or more with text on both sides: new separators, also where the
    // lines around them turned out to be no table of contents.
    Vtl::CArray<Vtl::CPtr<const CWhiteSeparator>> Corridors;
};

// Finds the lines that read as entries of a table of contents: a title, a wide gap or a row of dots, a page number. The
// gaps of the entries must leave a white corridor that runs down between titles and numbers.
//
//     const CExtractedLines lines = CLinesExtractor(*region, *page, options).Extract();
//     const auto found = CTablesOfContentsExtractor(*region, page, cut, lines, isRotatedImage).Extract();
class CTablesOfContentsExtractor {
public:
    // All are lent. The lines are those of the region; the cut of its page may be null. On a rotated image the strokes
    // of CJK numerals stand upright.
    CTablesOfContentsExtractor(const Image::IRegion& region, const CPagePtr& page, CRxycPage* cut,
        const CExtractedLines& lines, bool isRotatedImage);

    // Lines that a rule or several white gaps cut end a table.
    CExtractedTablesOfContents Extract() const;
    // The table that all lines make together, or null. Any strip that the lines extractor rejected prevents it, and so
    // does any cut line.
    Vtl::CPtr<CTableOfContentsDocumentModelObject> ExtractBest() const;

private:
    const Image::IRegion& region;
    const CPagePtr page;
    CRxycPage* const cut;
    const CExtractedLines& extracted;
    const bool isRotatedImage;
};

}
