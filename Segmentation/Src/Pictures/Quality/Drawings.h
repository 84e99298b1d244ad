#pragma once

#include "Platform/Objects/PageContent.h"

namespace Velmora {

using CDrawings = Vtl::CArray<const CRasterComponent*>;

// What is drawn in a rectangle of the page, without grids.
CDrawings CollectDrawings(const CPageContent& content, const CSRect& rect);
// Frames around text and the rules of tables say nothing about a picture; nor do these rules if a cell holds one, or if
// some cells are dark.
void RemoveGrids(const CPageContent& content, CDrawings& drawings);

// In pairs, around an analysis: it remembers which drawings are grids.
void CreateGridsCache();
void DestroyGridsCache();

}
