#pragma once

#include "MultiColumn/ColumnedRegion.h"
#include "PageModels/SingleColumn/SingleColumnDocumentModelInstance.h"

// What stands above and below the columns of a page, such as a title or notes.

namespace Velmora {

// Whether such an area is at most half as high as the columns. Two tall lines don't count.
bool IsSideAreaLowEnough(const CColumnedRegion& region, const CSRect& area, int columnsHeight);

// The area as one column of text; null if it doesn't read well.
Vtl::CPtr<CSingleColumnDocumentModelInstance> AnalyzeAreaAsSingleColumn(
    const CDocumentModelContext& context, const CSRect& rect);
// The same; null also if what was found in it is too high.
Vtl::CPtr<CSingleColumnDocumentModelInstance> AnalyzeLowArea(
    const CDocumentModelContext& context, const CSRect& rect, int columnsHeight);

// The sum of so many lines, or the height of a column that doesn't have more of them.
int CalculateTallestLinesHeight(const CTextColumnDocumentModelObject& column, int count);

}
