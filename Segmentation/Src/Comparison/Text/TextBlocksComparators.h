#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

// What speaks against the judged instance for joining texts in one block that the page shows to be different ones.

namespace Velmora {

// By their colours, which only source documents tell: the other one has a table there, whose columns differ in them. Up
// to 60 a block.
CInstancePenalty PenalizeMixedColors;

// By a white gap that runs through the block from top to bottom, while the other one has texts on both sides. As much
// as the block has lines.
CInstancePenalty PenalizeCrossedTexts;

}
