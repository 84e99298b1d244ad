#pragma once

#include "Conflicts/Rules/ConflictContext.h"
#include "Toolset/Src/Images/Regions.h"

// What the page itself shows in a rectangle.

namespace Velmora {

// The part of the rectangle that is filled with graphics instead of text: textured grounds, drawings, blots.
CRegionPtr BuildGraphicsRegion(const CConflictContext& context, const CSRect& rect);

// The summed lengths of the drawn lines and the edges between tones in it, without those along its sides.
int GetInnerSeparatorsLength(const CConflictContext& context, const CSRect& rect);

// Whether a drawn line or an edge runs along each side.
bool IsFramedBySeparators(const CConflictContext& context, const CSRect& rect);
// Whether one runs far along a side, and as far beyond it: then the rectangle is a part of something.
bool HasSeparatorBeyondSide(const CConflictContext& context, const CSRect& rect);

}
