#pragma once

#include "Toolset/Src/Geometry/Intervals.h"

namespace Velmora {

// The white part of a gap that things reach into, as intervals across it. What stands near an edge, with much more
// white behind than before it, only moves that edge inwards. How near that can be depends on the usual white between
// lines. Empty: the whole gap is covered.
CSInterval FindWhiteGap(CSInterval gap, CIntervals intruders, int interlineGap);

}
