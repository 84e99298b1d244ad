#pragma once

#include "Separators/SplitPoint.h"
#include "TableGrid/SplitPoints/ColumnsSearch.h"

namespace Velmora {

// Both find the white between the columns of a table, and answer with vertical split points by position.

// From a profile of the text: thorough, for all but the largest areas. The dots are separators that rather belong to the
// text. The quality tells how deep, wide and steep a gap is, and how free of words.
CSplitPoints FindGapsByProfile(const CColumnsSearch& search, const CSeparatorVariants& dots);

// Where white rectangles between neighbouring lines lie above each other. All have the best quality.
CSplitPoints FindGapsByWhiteRects(const CColumnsSearch& search);

// How far the marks in a white gap leave it one: a third if each row of text runs through it.
CQuality RateMarksInGap(const CColumnsSearch& search, const CSplitPoint& gap);

}
