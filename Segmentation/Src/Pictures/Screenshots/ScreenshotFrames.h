#pragma once

#include "Pictures/Screenshots/ScreenshotsSearch.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

// The frames of windows, and how well separators draw them.

namespace Velmora {

struct CScreenshotFrames {
    CSeparatorsBoxes Closed;  // nearly all of the frame is drawn
    CSeparatorsBoxes Partial; // much of it is, it overlaps no closed one, and it holds a button
};

// The frames in the region that are as large as a window.
CScreenshotFrames FindScreenshotFrames(const CScreenshotsSearch& search);

// The rectangle with the separators that run along its sides: at most the tolerance and their own thickness away from
// them, and no farther than the reach beyond their ends.
CSeparatorsBox BuildBoxAround(const CSRect& rect, const CSeparatorVariants& separators, int reach, int tolerance);
// The same with all separators that the search knows there. A box without sides: they are not of both directions.
CSeparatorsBox BuildBoxAround(const CScreenshotsSearch& search, const CSRect& rect);

// How much of the frame is drawn. A side without separators counts a little less than one without gaps.
CQuality CalculateFrameQuality(const CSeparatorsBox& frame);

}
