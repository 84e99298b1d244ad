#pragma once

#include "Shadows/TextKernel/TextKernelExtractor.h"

namespace Velmora {

// Finds the text of a neighbouring page that came along on the scan: left or right of the page's own text, whichever
// looks more like it. The lines are those of the whole region, with a known height. Without such text the kernel is
// empty.
CAnotherPageTextKernel ExtractAnotherPageTextKernel(const Image::IRegion& region, const Corvaine::IPageObjects& page,
    const CTextKernel& textKernel, const CTextKernelLines& lines);

}
