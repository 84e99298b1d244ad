#pragma once

#include "MultiColumn/ColumnedRegion.h"
#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Velmora {

// Whether a long separator in the other region runs through the text of a column, or is a rule of a column's table.
bool IsRegionCrossingColumns(
    const CColumnedRegion& region, const Image::IRegion& otherRegion, const CTextColumns& columns);

}
