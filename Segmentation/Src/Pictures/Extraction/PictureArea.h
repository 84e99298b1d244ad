#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

namespace Velmora {

// A place that may be a picture.
struct CPictureArea {
    CSRect Rect;
    CQuality Quality = CQuality::BestQuality; // each step multiplies what speaks against it
    CSeparatorsBox Frame = {};                // empty: there is none
    CWords XPictures = {};                    // pictures of the source document that fill it

    bool HasFrame() const { return !Frame.Rect.IsEmpty(); }
};

using CPictureAreas = Vtl::CArray<CPictureArea>;

}
