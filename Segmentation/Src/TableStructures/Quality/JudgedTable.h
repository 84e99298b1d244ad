#pragma once

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableGrid/TableText.h"
#include "TableStructures/Quality/TableQualityCalculator.h"

namespace Velmora {

// A table as those see it who judge it by one aspect, with the measures that several of them need.
struct CJudgedTable {
    // The structure is lent. Languages that have no word limits of their own take the ordinary ones.
    CJudgedTable(const CTableStructure& structure, int kernelHeight, const CTableQualityCalculatorParams& params,
        const CTextWordLimits& ordinaryWordLimits);

    const CTableStructure& Structure;
    const CTableQualityCalculatorParams Params;
    const CPageContent& Content;
    const CSRect Rect;
    const int TextHeight;    // 0: it has no text
    const int MinTextHeight; // what is lower holds no text
    const int KernelHeight;  // the usual one of the words; -1: unknown
    const int RowsCount, ColumnsCount, CellsCount;
    const bool IsSourceText, IsSpecialLanguage;
    const CTextWordLimits WordLimits;

    bool HasText() const { return TextHeight > 0; }
    const CTableGridStructure& GetGrid() const { return Structure.GetGrid(); }
    const CTableCellsStructure& GetCells() const { return Structure.GetCells(); }
    TTableModel GetModel() const { return Structure.GetModel(); }
    const CSplitPoint* GetBorder(TSide side) const; // null: there is none

    // The cells that overlap the rectangle, in their order.
    CTableCells GetCellsInRect(const CSRect& rect) const;
    // Whether the cell reaches from the left to the right of the table, or from the top to the bottom.
    bool IsFromSideToSide(const CTableCell& cell, bool isVertical) const;

    // Of the inner split points of a direction.
    CSplitPointsLengths GetInnerLengths(bool isVertical, CSplitPointTypes types) const;
    // Whether pieces with one of the types make up more than the share of their length.
    bool AreInnerOfTypes(bool isVertical, CSplitPointTypes types, const Vtl::rational& share) const;
    // Whether their black pieces make up two thirds of what they would be if each ran through the table.
    bool IsMostlyBlack(bool isVertical) const;

    bool IsTextLine(const CLineFragment& line) const { return Velmora::IsTextLine(line, TextHeight, WordLimits); }
    // The cell's lines that are text. What is flat and lies on a drawn line beside the cell is a piece of that.
    CLines GetTextLines(const CTableCell& cell) const;
    CSRect GetTextRect(const CTableCell& cell) const; // around their rough kernels

    // Whether the rectangle lies in rows or columns that pictures fill.
    bool IsInPictureStripe(const CSRect& rect) const;
    bool MayHoldText(const CSRect& rect) const { return !rect.IsEmpty() && rect.Height() >= MinTextHeight; }

    // For penalties that many good cells soften: the greater, the more cells hold something or are framed.
    CQuality GetFilledCellsQuality() const;

private:
    mutable CRectangularAreasMapBody cellsMap; // empty until asked for
};

// Whether drawn lines run along a quarter of both sides: left and right, or top and bottom.
bool IsBetweenRules(const CTableCell& cell, bool isVertical);
// Whether pieces with one of the types run along the share of each side.
bool IsFramed(const CTableCell& cell, CSplitPointTypes types, const Vtl::rational& share);
// Whether the rectangle lies in the thickness of the split point, give or take the tolerance, and close to its position
// where that is drawn.
bool IsAlongSplitPoint(const CSRect& rect, const CSplitPoint& splitPoint, int tolerance);
// The cell with the drawn lines along its sides, and a pixel more. Dashes may count, but for those below: they may be
// underlines.
CSRect GetRectWithSeparators(const CTableCell& cell, bool withDashes);

}
