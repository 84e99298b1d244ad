#pragma once

#include "Pictures/Extraction/PictureSearch.h"
#include "Text/UnconstrainedText.h"

namespace Velmora {

// The text in a picture. The lines are those of the region. Where a photograph or a large drawing is, light text and text in
// large letters are looked for, too.
CUnconstrainedTexts FetchTextInPicture(
    const CPictureSearch& search, const CSRect& picture, const CLineFragments& lines);

// Letters that are light or drawn large become one with what they stand on: one of the words is then much larger than text.
bool HasLargeDrawing(const CWordFragments& words, const CSRect& picture, int textHeight);
// Whether the picture consists of tens of thousands of dots, or a drawing that covers most of it is full of holes: a new
// run begins every few pixels, in rows and columns alike. To look for light text there would cost more than all else on
// the page.
bool IsNoise(const CWordFragments& words, const CSRect& picture);

// How sure edges and gaps must be to part the text beside them.
struct CTextObstaclesLimits {
    CQuality MinEdgeQuality{129};
    int MinEdgeStrength = 41; // is enough by itself
    CQuality MinGapQuality{129};
};

// What no line of text crosses: vertical rules, edges and white gaps.
CObstacles CollectTextObstacles(
    const CPageContent& content, const CSRect& rect, const CTextObstaclesLimits& limits = {});

// A page of its own that shows the area (in source coordinates, not empty) with light and dark exchanged.
CPagePtr InvertPicture(const CPagePtr& page, const CRegionPtr& area);

// In pairs, around an analysis: it remembers what the pictures look like with light and dark exchanged.
void CreateInvertedPicturesCache();
void DestroyInvertedPicturesCache();

}
