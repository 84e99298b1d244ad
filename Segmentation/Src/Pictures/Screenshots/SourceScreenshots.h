#pragma once

#include "Pictures/ScreenshotDocumentModelObject.h"
#include "Pictures/Screenshots/ScreenshotsSearch.h"

namespace Velmora {

struct CSourceScreenshots {
    CScreenshotObjects Screenshots;
    bool HasCutPicture = false; // one of the pictures reaches out of the region, and gave no screenshot
};

// Makes screenshots of the source document's pictures: of each whose sides match a frame. Frames that are built for
// them are added to the others.
CSourceScreenshots FindSourceScreenshots(const CScreenshotsSearch& search, CSeparatorsBoxes& frames);

}
