#pragma once

#include "Text/UnconstrainedText.h"

#include <functional>

// Letters that are light or drawn large become one with what they stand on, and are no words of the page. A picture
// that may hold some is read once more, as a page of its own with light and dark exchanged.

namespace Velmora {

// Whether one of the words in the picture is much larger than text: letters may be hidden in it.
bool HasLargeDrawing(const CWordFragments& words, const CSRect& picture, int textHeight);
// Whether the picture consists of tens of thousands of dots, or a drawing that covers most of it is full of holes: a
// new run begins every few pixels, in rows and columns alike. To look for light text there would cost more than all
// else on the page.
bool IsNoise(const CWordFragments& words, const CSRect& picture);

// Finds the texts in an area of the page. The reader gets the area as a page with light and dark exchanged, and returns
// texts in the coordinates of that; they come back in those of the page, as additional ones.
CUnconstrainedTexts ReadInverted(const CPagePtr& page, const Image::IRegion& area,
    const std::function<CUnconstrainedTexts(const CPagePtr& inverted)>& reader);

// In pairs, around an analysis: it remembers what the pictures look like with light and dark exchanged.
void CreateInvertedPicturesCache();
void DestroyInvertedPicturesCache();

}
