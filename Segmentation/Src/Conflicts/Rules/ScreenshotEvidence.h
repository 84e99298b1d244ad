#pragma once

#include "Conflicts/Rules/ConflictContext.h"
#include "Pictures/ScreenshotDocumentModelObject.h"

// What speaks for a screenshot: it has the title bar of a window, and its ground isn't as light or dark as the page.

namespace Velmora {

inline bool HasSureHeader(const CScreenshotDocumentModelObject& screenshot)
{
    return screenshot.GetHeaderHeight() > 0 && (screenshot.HasApprovedHeader() || screenshot.GetXPicture() != nullptr);
}

// On a rendered page the tones are exact, and a smaller difference will do.
inline bool HasOwnGround(const CConflictContext& context, const CScreenshotDocumentModelObject& screenshot)
{
    const int difference = screenshot.GetGroundDarkness() - screenshot.GetPageDarkness();
    return std::abs(difference) >= (context.Page.IsSourceImageSynthetic() ? 8 : 10);
}

}
