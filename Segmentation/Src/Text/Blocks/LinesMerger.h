#pragma once

#include "Text/Blocks/TextBlockMergeQualityCalculator.h"
#include "Text/Blocks/TextBlockPart.h"

namespace Velmora::TextBlockBuilder {

// Merges the lines, best pair first, as long as a pair reaches the threshold, which lies above the worst quality. The
// calculator was made for these lines and is used up.
//
// Lines that stay alone come first, in their order, then the other parts in the order of their last merges. Of two
// parts that merge, the one that comes first by ByAllSides gives the first lines.
CTextBlockParts MergeLines(const CLines& lines, CTextBlockMergeQualityCalculator& calculator, CQuality threshold);

}
