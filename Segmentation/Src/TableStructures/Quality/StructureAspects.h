#pragma once

#include "TableStructures/Quality/JudgedTable.h"

// Each judges a table's structure by one aspect, and has its name: see TTableStructureQualityType. None looks at the
// page around the table.

namespace Velmora::StructureAspects {

// What text is in ordinary languages: the height doesn't count.
inline constexpr CTextWordLimits OrdinaryWordLimits{CQuality(367), CQuality(368)};

// The shape of the grid, and how its cells are filled
CQuality Grid(const CJudgedTable& table);               // cells that reach from side to side
CQuality RareRowsAndColumns(const CJudgedTable& table); // hardly filled rows and columns
CQuality EmptyBounds(const CJudgedTable& table);        // empty cells along white borders
CQuality EmptyCells(const CJudgedTable& table);         // empty cells anywhere
CQuality CellsCount(const CJudgedTable& table);         // too few rows, columns or cells, or too many columns

// The text in the cells
CQuality CellsText(const CJudgedTable& table);        // it sticks out, or has columns of its own
CQuality TooWideText(const CJudgedTable& table);      // for its height
CQuality TextCovering(const CJudgedTable& table);     // running text
CQuality ColumnsOfBullets(const CJudgedTable& table); // those of a list

// The white in the cells against that between them
CQuality CellsWordSpace(const CJudgedTable& table);            // between words and between columns
CQuality InCellsInterline(const CJudgedTable& table);          // between the lines of a cell
CQuality InterCellsInterline(const CJudgedTable& table);       // between a cell and the one below
CQuality InterCellsLargeInterlines(const CJudgedTable& table); // the same where the lines stand wide
CQuality SplitBySplitInterline(const CJudgedTable& table);     // at each white boundary of rows

// Where a drawn line is missing
CQuality WhiteBordersForExplicitTable(const CJudgedTable& table);
CQuality RightWhiteBordersForNonExplicitTable(const CJudgedTable& table);
CQuality IntercellWhiteBordersForExplicitTable(const CJudgedTable& table);

}
