#pragma once

#include "Platform/Document/ObjectsExtraction.h"

namespace Velmora::PageObjects {

// White gaps between columns of horizontal text, at least minHeight text heights high. Blockers are what no gap may
// run through. Vertical text: the same with isVertical, for gaps between columns of characters.
Vtl::CPtr<CWhiteSeparators> FindWhiteSeparators(
    const CLines& lines, const CObstacles& blockers, int textHeight, const Vtl::rational& minHeight, bool isVertical);

}
