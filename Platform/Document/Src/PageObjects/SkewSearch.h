#pragma once

#include "Platform/Image/Pix.h"

namespace Velmora::PageObjects {

struct CSkew {
    float Angle = 0;      // degrees; positive: the rows rise to the right
    float Confidence = 0; // how much better the rows part at this angle than at the worst one; 0: nothing was found
};

// How far the rows of black text on white slant. It sees up to six degrees.
CSkew SearchSkew(const Image::CPix& ink);

}
