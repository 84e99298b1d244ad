#pragma once

#include "TableGrid/Structure/TableStructure.h"
#include "Toolset/Src/DocumentModelObject.h"

namespace Velmora {

// Brings a structure into its final form, with the occupied rectangles of its cells, and tells whether it is what its model
// promises.
bool IsStructureAcceptable(CTableStructure& structure, const Corvaine::IPageObjects& page);

}
