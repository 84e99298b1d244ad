#pragma once

#include "Pictures/Extraction/PictureSearch.h"

namespace Velmora {

// The rectangle around what makes the region a picture, if it is one; thin rows of specks at its sides are cut off.
// Empty if there is nothing.
CSRect FindContentRect(const CPictureSearch& search);

}
