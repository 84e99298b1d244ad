#pragma once

#include "TableGrid/Structure/TableStructure.h"
#include "Toolset/Src/DocumentModelObject.h"

namespace Velmora {

// Whether a structure is what its model promises.
bool IsStructureAcceptable(const CTableStructure& structure);
// Finds what occupies each cell. All who judge or compare structures need it.
void FindOccupiedRects(CTableStructure& structure, const Corvaine::IPageObjects& page);

}
