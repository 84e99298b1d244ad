#pragma once

#include "Lines/Kernels/ProfileLines.h"

namespace Velmora::Kernels {

// Joins neighbours that are parts of one line of text: strokes of hieroglyphs, halves of broken letters, accents.
// The narrowest gaps are tried first.
CProfileLines MergeLines(const CProfiledArea& area, CProfileLines lines);

}
