/*
 * Looks for white gaps around the inner boundaries of equal columns, and gives up at the first
 * boundary without a gap that the condition accepts.
 */
#include "MultiColumn/Preparation/ColumnBoundaries.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

bool HasWhiteGapsBetweenColumns(
    const CPageContent& content, const CSRect& rect, int columnsCount, const CWhiteGapCondition& condition)
{
    // A twentieth of a column to either side: 10 pixels for three columns across 600.
    const int tolerance = rect.Width() / columnsCount / 20;
    for (int i = 1; i < columnsCount; ++i) {
        const int x = GetColumnBoundary(rect, columnsCount, i);
        const auto gaps =
            CollectObjectsInRect(*content.WhiteSeparators[1], {x - tolerance, rect.top, x + tolerance, rect.bottom});
        if (std::ranges::none_of(gaps, [&](const CWhiteSeparator* gap) { return condition(*gap); }))
            return false;
    }
    return true;
}

}
