#pragma once

#include "TableGrid/Structure/TableHeaderStructure.h"
#include "Toolset/Src/Geometry/SeparatedObject.h"

// Measures of a table's rows, columns and split points that all share who look for its head.

namespace Velmora {

using CTableWordsGrid = CIrregularGrid<CSeparatedObject>;

// Whether a cell of a head at the top is the one in the corner, next to the body: the title of the first columns.
inline bool IsStubCaption(const CTableHeaderCell& cell, int levelsCount)
{
    return cell.Range.FirstColumn == 0 && cell.Range.LastRow == levelsCount - 1;
}

// The words that lie in the range with half their width and half their height.
Vtl::CArray<const CSeparatedObject*> CalculateRangeObjects(const CCellRange& range, const CTableWordsGrid& words);
// Around them; all zeros without any.
CSRect CalculateRangeContentRect(const CCellRange& range, const CTableWordsGrid& words);

// How far text is pushed to the right in a cell: the white on its left by that on its right. The unit is added to both,
// so that a few pixels say little.
Vtl::rational CalculateIndent(CSInterval text, CSInterval cell, int unit);

// Whether drawn lines run along half of each column, at least.
bool IsRuledAcrossAllColumns(const CTableHeaderAnalysisCommonParams& params, const CSplitPoint& horzSplitPoint);
// The lines of text that are pieces of a drawn one: low, doubtful, and on the split point.
CLines CollectRulingFragments(const CTableHeaderAnalysisCommonParams& params, const CSplitPoint& horzSplitPoint);

// How much of an interval along the split point is drawn. Where the table is worth a thorough analysis, the page's own
// separators tell, and what of them was read as text.
int CalculateExplicitLength(
    const CTableHeaderAnalysisCommonParams& params, const CSplitPoint& splitPoint, CSInterval interval);

// How well a white gap between columns fits a vertical split point: the best if it is white for half a unit on both
// sides.
CQuality CalculateWhiteGapQuality(const CSplitPoint& vertSplitPoint, CSInterval gap, int unit);
// That of the best gap. One up to the lower width doesn't count, one from the upper width on counts fully.
CQuality CalculateBestWhiteGapQuality(
    const CSplitPoint& vertSplitPoint, const CIntervals& gaps, int lowerWidth, int upperWidth, int unit);

}
