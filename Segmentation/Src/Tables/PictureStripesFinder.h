#pragma once

#include "TableGrid/Structure/TableStructure.h"

namespace Velmora {

// Finds the rows and columns of a table area that pictures fill. Line height in pixels; -1: unknown.
CPictureStripes FindPictureStripes(const CPageContent& content, const CSRect& tableRect, int lineHeight);

// Removes those that would cut through a picture. Surely drawn lines stay. The split points are of one direction, and
// so are the stripes: columns for vertical ones.
void RemoveSplitPointsInStripes(
    const CIntervals& stripes, const CSRect& tableRect, bool isVertical, CSplitPoints& splitPoints);

}
