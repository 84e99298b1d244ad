#pragma once

#include "MultiColumn/ColumnedRegion.h"

#include <functional>

namespace Velmora {

// Where the column with this index (from 0) of so many equal ones begins, and the one before it ends.
constexpr int GetColumnBoundary(const CSRect& rect, int columnsCount, int index)
{
    return rect.left + rect.Width() * index / columnsCount;
}

// Whether there is a white gap that the condition accepts wherever two of so many equal columns meet.
using CWhiteGapCondition = std::function<bool(const CWhiteSeparator& gap)>;
bool HasWhiteGapsBetweenColumns(
    const CPageContent& content, const CSRect& rect, int columnsCount, const CWhiteGapCondition& condition);

}
