#pragma once

#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

// The rectangle with a margin in pixels. A rectangular region must hold the rectangle and cuts the margin where it is
// in the way; in any other the margin is halved, on all sides alike, until it fits. What reaches out of that, as a
// table may at a slanting edge, gets none.
CSRect ExpandRectWithinRegion(const CSRect& rect, const Image::IRegion& region, int margin);

}
