#pragma once

#include "Text/Paragraphs/ClusterState.h"

// The rules for headings and the like, which are too short to show an alignment of their own.

namespace Velmora::Paragraphs {

// A cluster of a few lines, all of them free, becomes one block if it is centred or set in large type.
void BuildSmallClusterParagraph(CClusterState& cluster);
// A free first line becomes a block if it is centred above other lines and hardly smaller than they are.
void BuildCenteredFirstLine(CClusterState& cluster);

}
