#pragma once

#include "TableHeaders/Comparators/TableHeaderStructuresPair.h"

// Comparators that look at the places where only one of two heads divides a cell.

namespace Velmora {

enum class TCutSign {
    WhiteGap,       // a wide one in the text of the cell
    Abbreviation,   // a full stop, behind which the next title may begin
    Capitalization, // a word behind the split point that begins with a capital letter
};

// Prefers the head that divides a cell where its text shows that it is two.
class CTableHeaderComparatorByMergedCells final : public CTableHeaderComparatorBase {
public:
    CTableHeaderComparatorByMergedCells(const CTableHeadersComparisonContext& context, TCutSign sign)
        : CTableHeaderComparatorBase(context), sign(sign)
    {
    }

private:
    int measure(const CTableHeaderStructuresPair& pair) const override;
    CQuality rateCut(const CLines& lines, const CSplitPoint& splitPoint) const;

    const TCutSign sign;
};

// Prefers the head that keeps a cell whole where its text, or what stands below it, shows that it is one.
class CTableHeaderComparatorBySplittedCells final : public CTableHeaderComparatorBase {
public:
    using CTableHeaderComparatorBase::CTableHeaderComparatorBase;

private:
    int measure(const CTableHeaderStructuresPair& pair) const override;
    int rateCrossingText(const CTableHeaderCell& cell, const CSplitPoint& splitPoint, int hiddenLevelsCount) const;
    CQuality rateSeparateTexts(const CTableHeaderCell& cell, int x, const CLineFragment& line) const;
    int rateCommonTitle(const CCellRange& cell, int splitPoint, int hiddenLevelsCount, int levelsCount) const;
    int rateEmptyPart(const CTableHeaderCell& cell, int splitPoint) const;
};

// Where one head has a wide cell and the other a narrow, higher one, prefers the cell that goes better with the text
// below.
class CTableHeaderComparatorByExpandedCells final : public CTableHeaderComparatorBase {
public:
    using CTableHeaderComparatorBase::CTableHeaderComparatorBase;

private:
    int measure(const CTableHeaderStructuresPair& pair) const override;
    bool hasTextBeside(const CCellRange& wide, const CCellRange& narrow) const;
    CQuality rateTitle(const CTableHeaderCell& cell, int levelsCount) const;
};

}
