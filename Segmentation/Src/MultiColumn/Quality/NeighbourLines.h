#pragma once

#include "MultiColumn/InstanceAssembly.h"

namespace Velmora {

// How many lines stand side by side in neighbouring columns: few of them are no proof of columns. Those with a real gap
// between them count more. The text height is in pixels.
CQuality CalculateNeighbourLinesQuality(const CColumnsStructure& structure, int textHeight);

}
