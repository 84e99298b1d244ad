#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

// The comparators of key-value pages, each as what speaks against a reading of the page beside another one. Unless it
// says otherwise, one speaks only of readings whose tables are all like key-value tables (see KeyValueTables.h), and
// counts up to 100. Where the other reading has pictures or tables of its own, there is more at stake than keys and
// values: most have no opinion then.

namespace Velmora::KeyValuePenalties {

// KeyValuePageContest.cpp: the other is a key-value page, the judged one isn't. The only one that may fall below 0.
CInstancePenalty KeyValue;

// MissedTables.cpp: what the other has found and the judged one has missed. All count lines of text.
CInstancePenalty LostKeyValueTables;          // whole tables, while both have others in common
CInstancePenalty PartiallyFoundKeyValueTable; // rows above and below
CInstancePenalty LostValueParts;              // values left as text beside the table
CInstancePenalty RTSplittedByKeyValue;        // a text such as a running title, of which the only row is a part
CInstancePenalty TwoKeyValuesAndHeaderBetweenInsideSingleTable; // the heading between two tables

// ColumnShapes.cpp: whether the columns look like keys and values.
CInstancePenalty KeyValueColumnsWidth;  // columns of one width
CInstancePenalty ValueTextAlignment;    // paragraphs as values; up to 20
CInstancePenalty WhiteGapsInKeyValue;   // cells that the other parts into texts far from each other; up to 50
CInstancePenalty FalseMarginOnKeyValue; // the rows of the other's key-value page are convincing; up to 27

// TableSeparators.cpp: rules and white gaps that don't belong into key-value tables.
CInstancePenalty BoxesInsideKeyValue;
CInstancePenalty OutstandingExplicitSeparatorsFromKeyValue; // rules that run on outside; up to 100 a table
CInstancePenalty WhiteSeparatorsInKey;
CInstancePenalty VertSeparatorsInKey;
CInstancePenalty ExtensionsInKeyValueTable; // room to fill in, as on a form; up to 100 a table

// Keys.cpp: what the keys tell.
CInstancePenalty ColonsInKey;                  // those of the other end in colons; up to 50
CInstancePenalty EmptyFirstKeyInKeyValueTable; // text above the table stands far from it; up to 80
CInstancePenalty MoreThanOneEmptyKey;          // at the top of several tables

// MergedTexts.cpp: texts of the judged one that mix what the other's tables tell apart.
CInstancePenalty MergedKeyAndValue; // lines of text
CInstancePenalty MergedKeys;        // up to 50 a table
CInstancePenalty CVHeaders;         // headings beside a rule; up to 70

}
