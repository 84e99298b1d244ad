#pragma once

#include "TextColumns/Incuts/IncutCandidates.h"

namespace Velmora {

// The pieces of the good vertical cuts of the page: white that runs down beside something.
CIncutCandidates ProposeIncutsAtSplitPoints(const CIncutSearch& search);

}
