#pragma once

#include "Pictures/Builder/PictureScene.h"

namespace Velmora {

// Extends a picture, which is a union of rectangles, to the frame that it nearly fills. Without such a frame it goes
// out to long separators that are near it and not much longer than itself, unless there is text on the way.
void SnapToFrame(Vtl::CArray<CSRect>& picture, const CPictureScene& scene);

}
