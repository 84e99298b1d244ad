#pragma once

#include "TableStructures/Quality/KeyValueTableQualityCalculator.h"

// Each judges key-value tables by one aspect.

namespace Velmora::KeyValueAspects {

// The cells of the first column, and the one beside such a cell.
CTableCells GetKeys(const CTableStructure& table);
const CTableCell& GetValue(const CTableCell& key);

// The cells of one table
CQuality EmptyValues(const CTableStructure& table, const CKeyValueArea& area);
CQuality EmptyKeys(const CTableStructure& table, const CKeyValueArea& area); // but for the heads of groups
CQuality KeyOffset(const CTableStructure& table, const CKeyValueArea& area); // keys that begin below their values
CQuality TextStyle(const CTableStructure& table, const CKeyValueArea& area); // values now and then like their keys
CQuality SingleRowKeyLines(const CTableStructure& table, const CKeyValueArea& area); // too many in the only key
CQuality SingleRowBalance(const CTableStructure& table, const CKeyValueArea& area);  // a long key with a short value
CQuality KeysAlignment(const CTableStructure& table, const CKeyValueArea& area);

// The page around one table
CQuality ValueSeparators(const CTableStructure& table, const CKeyValueArea& area); // that cut through values
CQuality GapWords(const CTableStructure& table, const CKeyValueArea& area);        // marks between keys and values
CQuality GapSeparators(const CTableStructure& table, const CKeyValueArea& area);   // that cross the gap within a row

// All tables together
CQuality OwnQuality(const CTableStructures& tables, const CKeyValueArea& area);
CQuality Underlines(const CTableStructures& tables, const CKeyValueArea& area);     // that reach into the gap
CQuality SeparatorBoxes(const CTableStructures& tables, const CKeyValueArea& area); // that a table fills only in part
CQuality WhiteGutter(const CTableStructures& tables, const CKeyValueArea& area);    // other text beside it

}
