#pragma once

#include "TextColumns/Incuts/IncutCandidates.h"

namespace Velmora {

class CRxycPage;

// The rectangles of the outermost boxes of separators that stand in the area among other text. A box around nearly all
// that there is frames the column itself.
Vtl::CArray<CSRect> CollectIncutFrames(const CRxycPage& page, const Image::IRegion& area);

// The frames, each with the words that cross its sides, and with its captions.
CIncutCandidates ProposeFramedIncuts(const CIncutSearch& search);

}
