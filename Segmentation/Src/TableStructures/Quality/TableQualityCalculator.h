#pragma once

#include "TableGrid/TableParams.h"

#include <memory>

namespace Velmora {

struct CJudgedTable;

// How a table is to be judged. Resolution, language and text type are those of the page.
struct CTableQualityCalculatorParams {
    CPagePtr Page;
    // Those built for table analysis; null if only parts of the structure are asked for.
    Vtl::CPtr<const CLineFragments> Lines = nullptr;
    bool IsInTextColumn = false; // the table was found there, not on a whole page
    bool IsAggressive = false;
    bool AllowAnyCellShape = true;
    bool UseFramedWordTest = false;  // a word in a frame of its own is no garbage
    bool CheckInvertedZones = false; // at the table's border, too
    bool IgnoreRuling = false;

    // As the page asks for it.
    static CTableQualityCalculatorParams ForTable(const CTableStructuresComparatorCommonParams& table);
};

// Aspects of a table's structure. Names of features are made with these names, so their order is fixed.
enum TTableStructureQualityType {
    TSQ_Grid,
    TSQ_RareRowsAndColumns,
    TSQ_EmptyBounds,
    TSQ_CellsText,
    TSQ_TooWideText,
    TSQ_TextCovering,
    TSQ_CellsWordSpace,
    TSQ_EmptyCells,
    TSQ_InCellsInterline,
    TSQ_InterCellsInterline,
    TSQ_InterCellsLargeInterlines,
    TSQ_SplitBySplitInterline,
    TSQ_WhiteBordersForExplicitTable,
    TSQ_RightWhiteBordersForNonExplicitTable,
    TSQ_IntercellWhiteBordersForExplicitTable,
    TSQ_ColumnsOfBullets,
    TSQ_CellsCount
};
using CTableStructureQualityTypes = Vtl::CEnumSet<TTableStructureQualityType>;
inline constexpr int TableStructureQualityTypesCount = TSQ_CellsCount + 1;
inline constexpr CTableStructureQualityTypes AllTableStructureQualityTypes =
    CTableStructureQualityTypes::FromBits((1u << TableStructureQualityTypesCount) - 1);
// What a structure is usually judged by.
inline constexpr CTableStructureQualityTypes UsualTableStructureQualityTypes =
    AllTableStructureQualityTypes - CTableStructureQualityTypes(TSQ_InterCellsLargeInterlines);
const char* GetTableStructureQualityTypeName(TTableStructureQualityType type); // "Grid", unknown: internal error

// Aspects of a table on its page.
enum TTableQualityOption {
    TQO_Grid, // shapes and sizes of cells
    TQO_WordsCutByBorder,
    TQO_GarbageInBody,
    TQO_TextOutsideBorderCells,
    TQO_OversizedCellLines,
    TQO_SeparatorsOffGrid, // drawn lines in the table that nothing explains
    TQO_SeparatorsLeavingTable,
    TQO_ColumnsThroughCells,
    TQO_RowsThroughCells,
    TQO_InvertedZonesCrossingCells,
    TQO_FillInRules, // rules that go on where a text ends, as in forms
    TQO_FullWidthLastRow,
    TQO_RuledTableWithWhiteMargins,
    TQO_UnsplitBottomRow,
    TQO_MergedFirstRow,
    TQO_UnsplitLeftColumn,
    TQO_UnsplitRightColumn,
    TQO_EmptyRuledColumn,
    TQO_EmptyTopBlock,
    TQO_UnsplitTopRow,
    TQO_LoneCellFirstRow
};
using CTableQualityOptions = Vtl::CEnumSet<TTableQualityOption>;

// Judges a table by its structure and by the page around it. All answers are products of the qualities asked for.
class CTableQualityCalculator {
public:
    // The structure is lent. Page and lines are needed. A table of unknown text height must be fully ruled; no other is
    // found without text.
    CTableQualityCalculator(const CTableStructure& table, const CTableQualityCalculatorParams& params);
    ~CTableQualityCalculator();

    CQuality CalculateQuality(CTableQualityOptions options) const;
    CQuality CalculateStructureQuality(CTableStructureQualityTypes types) const;

    struct CStripsQualities {
        CQuality Rows, Columns;
    };
    // How evenly the rows and the columns are filled with contents and drawn lines.
    CStripsQualities CalculateStripsEmptinessQualities() const;

private:
    const std::unique_ptr<const CJudgedTable> table;
};

}
