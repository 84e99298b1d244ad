#pragma once

#include "Shadows/TextKernel/TextKernelArea.h"
#include "Shadows/TextKernel/TextKernelExtractor.h"

namespace Velmora {

// How surely the fold or the edge of a page lies between two texts side by side: the gap is far wider than those
// between columns, or something dark runs through it from top to bottom. The area holds both texts.
CQuality CalculateGutterQuality(
    const CTextKernelArea& area, const CTextKernel& pageText, const CTextKernel& otherText, int textHeight);

}
