#pragma once

#include "Pictures/ScreenshotDocumentModelObject.h"
#include "Pictures/Screenshots/ScreenshotHeaders.h"

// Makes screenshots of frames, with all that is measured of a window but for its buttons and texts.

namespace Velmora {

// A picture of the source document.
struct CSourcePicture {
    const CWordFragment* Fragment = nullptr; // stands for it; null: there is none
    const CXRasterImageObjectInfo* Info = nullptr;
    CSRect Rect;
};

// Null: the frame has no title bar, or its inside reads like ordinary text.
Vtl::CPtr<CScreenshotDocumentModelObject> CreateScreenshotFromFrame(
    const CScreenshotsSearch& search, const CSeparatorsBox& frame);

// The last step of it. The rectangle holds the header and, below it, the body of the window.
Vtl::CPtr<CScreenshotDocumentModelObject> CreateScreenshot(const CScreenshotsSearch& search,
    const CSeparatorsBox& frame, const CSRect& rect, const CHeaderCandidate& header, int bodyHeight,
    const CSourcePicture& picture = {});

}
