#pragma once

#include "Platform/Objects/PageContent.h"

namespace Velmora {

// What is drawn in a rectangle of the page. Frames around text and the grids of tables are left out: they say nothing about
// a picture.
Vtl::CArray<const CRasterComponent*> CollectDrawings(const CPageContent& content, const CSRect& rect);

}
