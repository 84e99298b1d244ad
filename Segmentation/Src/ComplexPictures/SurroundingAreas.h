#pragma once

#include "ComplexPictures/PicturesPage.h"

// What lies around the pictures is read by other page models, area by area.

namespace Velmora {

// Cuts the page into areas of dark and of light text, makes room for the pictures in them, and has each read. An
// analysis may have no instance, and none has its blocks yet.
CNestedAnalyses ReadAreasAroundPictures(const CPicturesPage& page, const CComplexPictureRegions& pictures);

// Reads all that lies outside the picture as one area, and keeps its blocks. No analysis: nothing was found there.
CNestedAnalyses ReadAreaAroundPicture(const CPicturesPage& page, const CComplexPictureRegion& picture);

}
