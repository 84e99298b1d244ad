#pragma once

#include "Pictures/HandwrittenMarkDocumentModelObject.h"

namespace Velmora {

// What is written by hand and lies wholly in the region, none of it in the excluded one.
Vtl::CArray<Vtl::CPtr<CHandwrittenMarkDocumentModelObject>> ExtractHandwrittenMarks(
    const Image::IRegion& region, const CPagePtr& page, const Image::IRegion& excludedRegion);

}
