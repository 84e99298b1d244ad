#pragma once

#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// The area in which frames are searched, as the search sees it: where it has text, and how large that is.
class CFramesArea {
public:
    CFramesArea(const CSRect& rect, const CWordFragments& words, int textHeight)
        : rect(rect), words(words), textHeight(std::max(textHeight, 0))
    {
    }

    const CSRect& GetRect() const { return rect; }
    // Both are 0 if the text height is unknown.
    int GetTextHeight() const { return textHeight; }
    int GetNearGap() const { return (3 * textHeight + 2) / 4; }

    bool HasText(const CSRect& probe) const; // never in an empty probe
    // Between one side of the place and the edge of the area.
    bool HasTextBeyond(const CSRect& place, TSide side) const;
    // Both just above and just below the row, not counting the clearance on either side of it.
    bool HasTextAround(CSInterval columns, int y, int clearance) const;
    // Whether text runs through the top or the bottom of the place.
    bool IsCrossedByText(const CSRect& place) const;

    // Those that could be prolonged to this side of the area without meeting text.
    CSeparatorVariants SelectOpen(CSeparatorVariants separators, TSide side) const;

private:
    const CSRect rect;
    const CWordFragments& words;
    const int textHeight;
};

}
