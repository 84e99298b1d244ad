#pragma once

#include "ComplexPictures/PicturesPage.h"

// How the pictures of a page get their shapes: they grow from the seeds over all that belongs to them, and later make
// room for the text and tables that were found around them.

namespace Velmora {

struct CFormedPictures {
    CComplexPictureRegions Regions; // none: the page has no pictures
    bool IsSinglePicture = false;   // pictures fill the page, and the one region stands for all of them
};

// The seeds, the lines with their height and the boxes of the page must be known.
CFormedPictures FormPictureRegions(const CPicturesPage& page);

// Whether words or a text layer lie in the region, and not just a few doubtful marks.
bool HasTextInside(const Image::IRegion& region, const CPicturesPage& page);

// Draws the pictures that are no rectangles anew, so that they keep clear of the blocks found beside them. A picture
// that these cut into pieces is replaced by them. No texts have been given to the pictures yet.
void ReformPictureRegions(CComplexPictureRegions& pictures, const CPicturesPage& page, const CNestedAnalyses& analyses);

// Joins pictures that touch or face each other, unless a block or a third picture lies between them.
void UnifyPictureRegions(CComplexPictureRegions& pictures, const CPicturesPage& page, const CNestedAnalyses& analyses);

}
