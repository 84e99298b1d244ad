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

// What stands above or below the columns, read as one column of text; null if it doesn't read well.
Vtl::CPtr<CSingleColumnDocumentModelInstance> AnalyseAreaAsSingleColumn(
    const CDocumentModelContext& context, const CSRect& rect);
// The same; null also if it is more than half as high as the columns. Two tall lines, such as a headline, don't count.
Vtl::CPtr<CSingleColumnDocumentModelInstance> AnalyseLowArea(
    const CDocumentModelContext& context, const CSRect& rect, int columnsHeight);
// The sum of so many lines, or the height of a column that doesn't have more of them.
int CalculateTallestLinesHeight(const CTextColumnDocumentModelObject& column, int count);

// What an incut covers of the page.
Vtl::CPtr<const Image::IRegion> GetIncutArea(const CDocumentModelContext& context, const CTextColumnIncut& incut);
// Null: nothing was found in it. What stands above and below the columns, which may be null, is left out.
Vtl::CPtr<CDocumentModelInstance> AnalyseIncutArea(const CDocumentModelContext& context, const CTextColumnIncut& incut,
    const Image::IRegion& region, const CDocumentModelInstance* upper, const CDocumentModelInstance* lower);
// Of the incuts of the columns, then of the regions outside them.
CAnalyzedIncuts CreateIncutEntries(const CDocumentModelContext& context, const CColumnIncuts& incuts,
    const CDocumentModelInstance* upper, const CDocumentModelInstance* lower,
    const Vtl::CArray<CRegionPtr>& outsideRegions);

}
