#pragma once

#include "TextColumns/Quality/TextColumnQualityCalculator.h"

// Vertical separators with text on both sides in many lines show that a column is several columns. Each function judges
// one kind of them: the best quality says that none divides the text.

namespace Velmora {

CQuality RateBlackCuts(const CTextColumnDescription& text, const Corvaine::IPageObjects& page);
// Rows of dots that lie within the lines are leaders.
CQuality RateDottedCuts(const CTextColumnDescription& text, const Corvaine::IPageObjects& page);
CQuality RateWhiteCuts(const CTextColumnDescription& text, const Corvaine::IPageObjects& page);

// Of lines that are ordered by bottom, those that end below the row.
CLineSpan GetLinesEndingBelow(const CLineObjects& lines, int y);

}
