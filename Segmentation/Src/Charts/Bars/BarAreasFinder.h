#pragma once

#include "Charts/Bars/BarArea.h"
#include "Toolset/Src/DocumentModelObject.h"

namespace Velmora {

// Finds where bars can stand: lines on which many drawn edges begin or end together, with at least two things side by side.
// The text height is that of the region, in pixels. First come the areas of columns, then those of lying bars.
CBarAreas FindBarAreas(const Image::IRegion& region, const Corvaine::IPageObjects& page, int textHeight);

}
