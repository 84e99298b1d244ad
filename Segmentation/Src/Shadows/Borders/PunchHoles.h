#pragma once

#include "Platform/Objects/PageContent.h"
#include "Shadows/ShadowContextObjects.h"

namespace Velmora {

// Round blots outside the text kernel, as large as the holes of a punch beside text of this height. They come in the
// order of the page's words.
Vtl::CArray<CShadowPunchHypothesis> FindPunchHoles(
    const Image::IRegion& region, const CPageContent& content, const CSRect& textKernelRect, int textHeight);

}
