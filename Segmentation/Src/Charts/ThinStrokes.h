#pragma once

#include "Platform/Objects/WordFragment.h"

namespace Velmora {

// How thin the strokes of the fragment are: the best when they are no thicker than about half the limit, in pixels. The
// worst also for light ink, and without ink.
CQuality CalculateThinStrokesQuality(const CWordFragment& fragment, int limit);

}
