#pragma once

#include "Rxyc/RxycCoverage.h"

namespace Velmora {

// Tells blocks of text from those that hold only specks, stains and pieces of drawings.
class CGarbageRxycBlocksRemover {
public:
    struct CResult {
        CRxycBlocks Removed;                      // from the last to the first
        CQuality Quality = CQuality::BestQuality; // drops for each of them, the more the likelier it was text
    };

    // Both are lent. Words outside the area don't count. On a rotated image the strokes of CJK numerals stand upright.
    CGarbageRxycBlocksRemover(const Image::IRegion& area, const CPageContent& content, bool isRotatedImage)
        : area(area), content(content), isRotatedImage(isRotatedImage)
    {
    }

    // Removes the blocks whose text quality is below the least. Those that touch the edge of the area stay, since their
    // text may lie beyond it, and so does the last block left.
    CResult RemoveGarbage(CQuality minQuality, CRxycCoverage& coverage) const;
    // How surely the block holds text: by the height of its words, their area and their number.
    CQuality CalculateTextQuality(const CRxycBlock& block) const;

    // Draws the rectangle tight around the mass of the text inside it, then widens it to take in the words that it
    // cuts. A column or row at its edge must have half the distance (pixels) of text, times its factor; a factor of 0
    // leaves that axis untrimmed, but not both may be 0. Empty: no such text.
    CSRect ExpandRect(const CSRect& rect, int distance, int xFactor, int yFactor) const;

private:
    CSInterval trim(const CSRect& rect, bool isVertical, int minMass) const;
    CSRect takeInCutWords(const CSRect& rect, int distance) const;

    const Image::IRegion& area;
    const CPageContent& content;
    const bool isRotatedImage;
};

}
