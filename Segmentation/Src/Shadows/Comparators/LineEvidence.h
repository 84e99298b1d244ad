#pragma once

#include "Platform/Objects/LineFragment.h"

// What tells a line of text at the edge of a page from noise.

namespace Velmora {

// Black pixels of all its words.
int CalculateLineWordsPixelCount(const CLineFragment& line);

}
