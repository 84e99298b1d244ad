#pragma once

#include "Toolset/Src/Geometry/Intervals.h"

namespace Velmora {

// The white part of a gap that things reach into, as intervals across it. What stands near an edge, with much more white
// behind than before it, only moves that edge inwards. How near that can be depends on the height of large text. Empty: the
// whole gap is covered.
CSInterval FindWhiteGap(CSInterval gap, CIntervals intruders, int largeTextHeight);

}
