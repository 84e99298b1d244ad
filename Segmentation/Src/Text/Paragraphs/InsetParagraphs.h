#pragma once

#include "Text/Paragraphs/ClusterState.h"

namespace Velmora::Paragraphs {

// Free lines in a row that are all set in from the left edge, or from the right one, may be a text of their own: a
// quotation, a list, a centred caption. Such a run gets its own layout, and is cut into paragraphs if all its lines
// follow that. Otherwise they stay free.
void BuildInsetParagraphs(CClusterState& cluster);

}
