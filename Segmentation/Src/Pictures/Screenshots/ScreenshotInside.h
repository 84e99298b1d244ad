#pragma once

#include "Pictures/Screenshots/ScreenshotsSearch.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

// What lies in a frame, below its title bar: the ground of a window is darker than paper, and its text doesn't read on
// like that of a page.

namespace Velmora {

// The darkness along the inner edges of the frame, 0 to 255: the greater one of the ground above and below.
unsigned char MeasureGroundDarkness(const CScreenshotsSearch& search, const CSRect& frame, int headerBottom);

struct CInnerText {
    int Height = 0;   // of a usual line, in pixels
    CQuality Quality; // the worst: the inside is ordinary text
};

// The box is what was found of the frame.
CInnerText AnalyseInnerText(const CScreenshotsSearch& search, const CSRect& frame, const CSeparatorsBox& box,
    int headerBottom, bool isSourcePicture);

}
