#pragma once

#include "TextColumns/Incuts/IncutSearch.h"

namespace Velmora {

// The incuts are sorted by top, and stay so.

// One incut of those that stand close below each other at the same side, with no line between them.
void MergeStackedIncuts(const CIncutSearch& search, CTextColumnIncuts& incuts);

// Where incuts overlap, none of them can be trusted.
void RemoveOverlappingIncuts(CTextColumnIncuts& incuts);

}
