#pragma once

#include "Text/Captions/Caption.h"
#include "TextColumnAnalysis/Arcs/ArcArea.h"

// Words that stand beside a thing speak against it, the more the larger they are. They halve its quality at most.

namespace Velmora {

// How well the rectangle does as all that is in the arc.
CQuality RateCoverage(const CArcArea& arc, const CSRect& rect);

// How well the caption stands alone between its object and the end of the arc, above or below.
CQuality RateCaptionIsolation(const CArcArea& arc, const CCaption& caption, TCaptionSide side);

}
