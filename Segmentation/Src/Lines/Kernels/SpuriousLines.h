#pragma once

#include "Lines/Kernels/ProfileLines.h"

namespace Velmora::Kernels {

// For each line, whether it is only the accents, dots or tails of a neighbour.
Vtl::CArray<bool> FindSatelliteLines(const CProfiledArea& area, const CProfileLines& lines);

// The lines without the satellites, those too thin for text, and those made of small weak words.
CProfileLines RemoveSpuriousLines(const CProfiledArea& area, const CProfileLines& lines);

}
