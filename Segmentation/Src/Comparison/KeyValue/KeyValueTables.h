#pragma once

#include "BusinessPages/KeyValue/KeyValuePageInstance.h"
#include "Comparison/DocumentModelInstancesComparatorTools.h"
#include "FoundLayout/FoundTableBlock.h"

// What the comparators of key-value pages ask about tables. A key-value table has two columns and no merged cells: keys
// at the left, values at the right.

namespace Velmora {

bool IsLikeKeyValueTable(const CFoundTableBlock& table);
// The tables that an instance has found, if all of them are like key-value tables; else none.
CFoundTables CollectTablesLikeKeyValue(const CDocumentModelInstance& instance);

// The boundary between keys and values. Other tables than of two columns are an internal error.
const CSplitPoint& GetKeysBoundary(const CFoundTableBlock& table);
const CTableSplitPoint& GetKeysBoundary(const CTableStructure& table);

bool IsKey(const CFoundTableCell& cell);
// The rectangle around the contents of all keys, or of all values.
CSRect GetColumnContents(const CFoundTableBlock& table, bool ofKeys);
bool IsSideDrawn(const CFoundTableBlock& table, TSide side);
bool HasDrawnSide(const CFoundTableBlock& table);
// As many as the contents of all cells have room for.
int CountTextLines(const CFoundTableBlock& table, int lineHeight);

// No key has more than one line.
bool HasSingleLineKeys(const CTableStructure& table);
// Whether a value begins beside its key, and not above or below it. The text height is that of the table.
CQuality RateValueStart(const CSRect& key, const CSRect& value, int textHeight);

// Whether anything but text was found there, or in the place of any of these tables.
bool HasOtherThanText(const CFoundBlocks& blocks, const CSRect& rect);
template<class TTables>
bool HasOtherThanText(const CDocumentModelInstance& instance, const TTables& tables)
{
    const CFoundBlocks blocks = instance.GetFoundLayout()->GetBlocks();
    return std::ranges::any_of(tables, [&](const auto& table) { return HasOtherThanText(blocks, table->GetRect()); });
}
// The rectangle without the margin that the blocks of text have.
CSRect GetTextRect(const CFoundBlock& block, int resolution);

}
