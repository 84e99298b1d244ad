#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

// The comparators of key-value pages, each as what speaks against a reading of the page beside another one. Unless it says
// otherwise, one speaks only of readings whose tables are all like key-value tables (see KeyValueTables.h), and counts up
// to 100. Where the other reading has pictures or tables of its own, there is more at stake than keys and values: most
// have no opinion then.

namespace Velmora::KeyValuePenalties {

using CPenalty = int(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other);

// KeyValuePageContest.cpp: the other is a key-value page, the judged one isn't. The only one that may fall below 0.
CPenalty KeyValue;

// MissedTables.cpp: what the other has found and the judged one has missed. All count lines of text.
CPenalty LostKeyValueTables;          // whole tables, while both have others in common
CPenalty PartiallyFoundKeyValueTable; // rows above and below
CPenalty LostValueParts;              // values left as text beside the table
CPenalty RTSplittedByKeyValue;        // a text such as a running title, of which the only row is a part
CPenalty TwoKeyValuesAndHeaderBetweenInsideSingleTable; // the heading between two tables

// ColumnShapes.cpp: whether the columns look like keys and values.
CPenalty KeyValueColumnsWidth;  // columns of one width
CPenalty ValueTextAlignment;    // paragraphs as values; up to 20
CPenalty WhiteGapsInKeyValue;   // cells that the other parts into texts far from each other; up to 50
CPenalty FalseMarginOnKeyValue; // the rows of the other's key-value page are convincing; up to 27

// TableSeparators.cpp: rules and white gaps that don't belong into key-value tables.
CPenalty BoxesInsideKeyValue;
CPenalty OutstandingExplicitSeparatorsFromKeyValue; // rules that run on outside; up to 100 a table
CPenalty WhiteSeparatorsInKey;
CPenalty VertSeparatorsInKey;
CPenalty ExtensionsInKeyValueTable; // room to fill in, as on a form; up to 100 a table

// Keys.cpp: what the keys tell.
CPenalty ColonsInKey;                  // those of the other end in colons; up to 50
CPenalty EmptyFirstKeyInKeyValueTable; // there is text above the table that may be its key; up to 80
CPenalty MoreThanOneEmptyKey;          // at the top of several tables

// MergedTexts.cpp: texts of the judged one that mix what the other's tables tell apart.
CPenalty MergedKeyAndValue; // lines of text
CPenalty MergedKeys;        // up to 50 a table
CPenalty CVHeaders;         // headings beside a rule; up to 70

}
