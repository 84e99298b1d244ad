#pragma once

#include "TextColumns/Incuts/IncutCandidates.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// The vertical separators of one kind that can part an incut from the text of its column, with the top and the bottom
// that horizontal separators at their ends give the incut.
CIncutCandidates ProposeIncutsAtSeparators(const CIncutSearch& search, CSeparatorKinds kind);

}
