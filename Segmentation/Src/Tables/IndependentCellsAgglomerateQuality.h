#pragma once

#include "TableGrid/Structure/TableStructure.h"
#include "Toolset/Src/DocumentModelObject.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

namespace Velmora {

// How surely a ruled box is a small table, and neither a framed text nor a frame around other boxes. All boxes of the
// region and the lines built for its table analysis are needed.
CQuality CalculateAgglomerateQuality(const CSeparatorsBox& box, const CTableStructure& table,
    const CSeparatorsBoxes& allBoxes, const Vtl::CPtr<const CLineFragments>& lines, const CPagePtr& page);

}
