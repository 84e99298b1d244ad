#pragma once

#include "TextColumnAnalysis/Arcs/ArcArea.h"

// What speaks for a table in an arc and against it, told without looking for its rows and columns.

namespace Velmora {

// At least 512: these only say which arcs are worth the next step.

CQuality RateStackedBoxes(const CArcArea& arc); // boxes as wide as the column, one below the other, are a form
// A paragraph almost as wide as the contents, with usual gaps between its words, is text.
CQuality RateWideParagraphs(const CArcArea& arc, int contentsWidth);
CQuality RateHypotheses(const CArcArea& arc); // a table was guessed in a good part of the arc

// These may say that there is no table.

CQuality RateDropCaps(const CArcArea& arc);
CQuality RateProbableRows(const CArcArea& arc, CSInterval rows); // few of the rows look like those of a table

// Signs of a table without rules, for a search that would rather find one too many.

CQuality RateHeadOverRule(const CArcArea& arc); // a single rule below several columns of text
CQuality RateColumnGaps(const CArcArea& arc);
CQuality RateAlignedRules(const CArcArea& arc);
CQuality RateInvertedHead(const CArcArea& arc);

}
