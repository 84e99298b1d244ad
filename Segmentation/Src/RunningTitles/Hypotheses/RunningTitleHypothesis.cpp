/*
 * Measures a title by the lines it holds: heights and outline come from the lines' kernels, rows
 * from their full rectangles.
 */
#include "RunningTitles/Hypotheses/RunningTitleHypothesis.h"

#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

int CRunningTitleHypothesis::GetMeanLineHeight() const
{
    int heights = 0;
    for (const CLineFragment* line : Lines)
        heights += line->CalculateRoughKernelRect().Height();
    // A title without lines has no mean height; the check comes before the division by their
    // number.
    Vtl::CheckInternal(!Lines.empty());
    return heights / Lines.Size();
}

CSRect CRunningTitleHypothesis::GetLinesKernelRect() const
{
    CSRect rect;
    for (const CLineFragment* line : Lines)
        rect |= line->CalculateRoughKernelRect();
    return rect;
}

int CRunningTitleHypothesis::CountRows() const
{
    CIntervals rows;
    for (const CLineFragment* line : Lines)
        rows.Add(GetRows(line->GetRect()));
    // Rows from 100 to 120 and 105 to 125 overlap and become one; another from 140 to 160 makes it
    // two.
    IntervalsSortAndUniteClose(rows, -1);
    return rows.Size();
}

}
