#pragma once

#include "TextColumns/TextColumnDocumentModelObject.h"

// What incuts leave of the region in which a column is sought.

namespace Velmora {

// An incut at one side takes all that is between it and the edge of the region. Without incuts this is the region
// itself.
Vtl::CPtr<const Image::IRegion> GetRegionWithoutIncuts(
    const Vtl::CPtr<const Image::IRegion>& region, const CTextColumnIncuts& incuts);
// The same for the region of a finished column: each incut is drawn in, half the way to what stands in it.
Vtl::CPtr<const Image::IRegion> GetColumnRegion(
    const Vtl::CPtr<const Image::IRegion>& region, const CTextColumnIncuts& incuts, const CPageContent& content);

// Removes those that lie beside the column, or where it has a table, a picture or the like.
void RemoveForeignIncuts(const CTextColumnDocumentModelObject& column, CTextColumnIncuts& incuts);

}
