#pragma once

#include "Shadows/TextKernel/TextKernelArea.h"
#include "Shadows/TextKernel/TextKernelExtractor.h"

namespace Velmora {

// Where most of the text lies; all zeros: nowhere. The lines have a known height if there are any.
CSRect FindTextExtent(const CTextKernelArea& area, const CTextKernelLines& lines);

}
