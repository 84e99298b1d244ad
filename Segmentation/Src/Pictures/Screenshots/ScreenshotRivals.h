#pragma once

#include "Pictures/ScreenshotDocumentModelObject.h"
#include "Pictures/Screenshots/ScreenshotsSearch.h"

namespace Velmora {

// One window gives several frames: with and without its title bar, its panes, or with text beside it. Of two
// screenshots that share more than a few rows, the worse one goes.
void SettleScreenshotRivals(const CScreenshotsSearch& search, CScreenshotObjects& screenshots);

}
