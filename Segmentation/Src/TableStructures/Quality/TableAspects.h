#pragma once

#include "TableStructures/Quality/JudgedTable.h"

// Each judges a table on its page by one aspect, and has its name: see TTableQualityOption.

namespace Velmora::TableAspects {

// What text is in ordinary languages.
inline constexpr CTextWordLimits OrdinaryWordLimits{CQuality(411), CQuality(246)};

// Words, drawings and zones
CQuality WordsCutByBorder(const CJudgedTable& table);
CQuality GarbageInBody(const CJudgedTable& table);
CQuality TextOutsideBorderCells(const CJudgedTable& table);
CQuality OversizedCellLines(const CJudgedTable& table);
CQuality InvertedZonesCrossingCells(const CJudgedTable& table);

// Separators
CQuality SeparatorsOffGrid(const CJudgedTable& table);
CQuality SeparatorsLeavingTable(const CJudgedTable& table);
CQuality FillInRules(const CJudgedTable& table);

// The grid
CQuality Grid(const CJudgedTable& table);
CQuality ColumnsThroughCells(const CJudgedTable& table);
CQuality RowsThroughCells(const CJudgedTable& table);

// The outer rows and columns
CQuality FullWidthLastRow(const CJudgedTable& table);
CQuality RuledTableWithWhiteMargins(const CJudgedTable& table);
CQuality UnsplitTopRow(const CJudgedTable& table);
CQuality UnsplitBottomRow(const CJudgedTable& table);
CQuality UnsplitLeftColumn(const CJudgedTable& table);
CQuality UnsplitRightColumn(const CJudgedTable& table);
CQuality MergedFirstRow(const CJudgedTable& table);
CQuality LoneCellFirstRow(const CJudgedTable& table);
CQuality EmptyTopBlock(const CJudgedTable& table);
CQuality EmptyRuledColumn(const CJudgedTable& table);

}
