#pragma once

#include "Shadows/TextKernel/TextKernelArea.h"
#include "Shadows/TextKernel/TextKernelExtractor.h"

namespace Velmora {

// The area's lines without those that hardly belong to running text: weak, short or thick ones, pieces of separators
// and blots, and what slants along the page's edge. The height is that of all lines.
CTextKernelLines BuildTextKernelLines(const CTextKernelArea& area);

// The page without the margins that may show its slanting edges.
CSRect GetInnerPageRect(const Corvaine::IPageObjects& page);

}
