/*
 * Measures margins, runs and black pixels of consecutive rows in one pass, then smooths the run
 * counts in place.
 */
#include "Toolset/Src/Images/RunLists.h"

#include <utility>

namespace Velmora {

static void smoothRunCounts(Vtl::CArray<CRowRunStatistics>& rows)
{
    int previous = 0;
    for (int y = 0; y < rows.Size(); ++y) {
        const int next = y + 1 < rows.Size() ? rows[y + 1].RunCount : 0;
        // Clamping between the neighbours gives the median: 7 between 2 and 3 becomes 3. The
        // exchange keeps the unsmoothed count for the next row.
        const int median = std::clamp(rows[y].RunCount, std::min(previous, next), std::max(previous, next));
        previous = std::exchange(rows[y].RunCount, median);
    }
}

Vtl::CArray<CRowRunStatistics> CalculateRowsRunStatistics(const CSInterval* rows, int rowCount, int width)
{
    Vtl::CArray<CRowRunStatistics> statistics;
    for (int y = 0; y < rowCount; ++y) {
        const CSInterval* const end = Image::FindEndOfRuns(rows);
        if (end == rows)
            statistics.Add({.LeftMargin = width, .RightMargin = width});
        else
            statistics.Add(
                {rows->start, width - end[-1].end, static_cast<int>(end - rows), Image::GetRunsLength(rows)});
        rows = end + 1;
    }
    // Missing neighbours count as 0, which would turn a lone row's count into 0.
    if (rowCount >= 3)
        smoothRunCounts(statistics);
    return statistics;
}

}
