#pragma once

#include "Lines/Kernels/ProfileLines.h"

namespace Velmora::Kernels {

// Thai sets its vowels and tone marks well clear of the letters, up to two rows above them and one below. Marks such
// rows as satellites, besides the lines that are marked already.
void AddThaiSatellites(const CProfiledArea& area, const CProfileLines& lines, Vtl::CArray<bool>& isSatellite);

}
