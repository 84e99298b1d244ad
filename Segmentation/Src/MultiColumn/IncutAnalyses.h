#pragma once

#include "MultiColumn/ColumnedRegion.h"
#include "PageModels/SingleColumn/SingleColumnDocumentModelInstance.h"

namespace Velmora {

// An incut, and the region of the column that it was found in.
struct CColumnIncut {
    CTextColumnIncut Incut;
    Vtl::CPtr<const Image::IRegion> Column;
};
using CColumnIncuts = Vtl::CArray<CColumnIncut>;

// What an incut covers of the page.
Vtl::CPtr<const Image::IRegion> GetIncutArea(const CDocumentModelContext& context, const CTextColumnIncut& incut);
// Null: nothing was found in it. What stands above and below the columns, which may be null, is left out.
Vtl::CPtr<CDocumentModelInstance> AnalyzeIncutArea(const CDocumentModelContext& context, const CTextColumnIncut& incut,
    const Image::IRegion& region, const CDocumentModelInstance* upper, const CDocumentModelInstance* lower);
// Of the incuts of the columns, then of the regions outside them.
CAnalyzedIncuts CreateIncutEntries(const CDocumentModelContext& context, const CColumnIncuts& incuts,
    const CDocumentModelInstance* upper, const CDocumentModelInstance* lower, const CRegions& outsideRegions);

}
