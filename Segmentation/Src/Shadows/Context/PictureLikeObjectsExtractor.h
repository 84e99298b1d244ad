#pragma once

#include "Shadows/Context/PictureLikeness.h"

namespace Velmora {

struct CPictureLikeObjects {
    Vtl::CArray<CPictureLikeObject> Objects;  // the best first
    Vtl::CArray<CRegionPtr> Pictures;         // of any quality
    Vtl::CArray<CRegionPtr> TextlessPictures; // those that no good line of text meets
};

// Finds what may be a picture: what separators frame, what lies in their corners, large drawings, and what grows out of
// them.
CPictureLikeObjects ExtractPictureLikeObjects(const CPictureLikenessArea& area);

}
