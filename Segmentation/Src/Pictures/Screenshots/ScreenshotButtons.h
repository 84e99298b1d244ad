#pragma once

#include "Pictures/ScreenshotDocumentModelObject.h"
#include "Pictures/Screenshots/ScreenshotsSearch.h"

// Buttons: small frames with text, wider than high.

namespace Velmora {

// Whether there is any in the rectangle.
bool HasButton(const CScreenshotsSearch& search, const CSRect& rect);

// Those in the screenshot, apart from its frame and its title bar.
Vtl::CArray<CSRect> FindButtons(const CScreenshotsSearch& search, const CScreenshotDocumentModelObject& screenshot);

}
