#pragma once

#include "MultiColumn/InstanceAssembly.h"

namespace Velmora {

// How good the columns are as such, and how much of the region's text and boxes they account for together with the
// incuts and what stands above and below.
CQuality CalculateContentQuality(const CColumnedRegion& region, const CColumnsStructure& structure);

}
