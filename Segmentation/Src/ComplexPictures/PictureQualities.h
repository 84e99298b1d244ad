#pragma once

#include "ComplexPictures/PicturesPage.h"
#include "Pictures/PictureDocumentModelObject.h"

namespace Velmora {

// Tells each picture how good it is, and brings it up to date. The text height is that of the texts that were found, in
// pixels; -1: there are none.
void RatePictures(const CDocumentModelContext& context, const CPictureObjects& pictures, int textHeight);

// How well pictures and blocks together explain what stands in the region: by the pictures themselves, by how much of
// it they cover, and by what lies outside them all.
CQuality RateReading(
    const CDocumentModelContext& context, const CPictureObjects& pictures, const CFoundBlocks& blocks, int textHeight);

}
