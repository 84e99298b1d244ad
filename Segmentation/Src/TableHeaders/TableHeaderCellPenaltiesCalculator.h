#pragma once

#include "TableGrid/Cells/TableCellExtractors.h"
#include "TableHeaders/TableHeaderTools.h"

#include <optional>

namespace Velmora {

// Judges the cells of a possible head at the top of a table. Its answers are qualities; the search makes penalties of
// them. The same cells are asked for again and again: answers are kept.
class CTableHeaderCellPenaltiesCalculator {
public:
    // Both are lent.
    CTableHeaderCellPenaltiesCalculator(const CTableHeaderAnalysisCommonParams& params, const CTableWordsGrid& words);

    // The best for a cell with a few letters in it, the worst for an empty one.
    CQuality GetCellFillQuality(const CTableHeaderCell& cell) const;

    // In the following, the cell ends above the table's bottom.

    // Of a cell above others: its text is in the middle or at the left, or it is parted from them visibly.
    CQuality GetUpperCellQuality(const CTableHeaderCell& cell) const;
    // Whether its text ends in the cell, and doesn't go on in the one right below.
    CQuality GetSplitTextQuality(const CTableHeaderCell& cell, const CTableHeaderCell& cellBelow) const;
    // The worst for a cell whose text has a wide white gap where two columns meet.
    CQuality GetUnsplitGapQuality(const CTableHeaderCell& cell) const;
    // Of the cell in the corner, as the title of the first columns. The worst if it isn't at the left.
    CQuality GetStubCaptionQuality(const CTableHeaderCell& cell) const;

private:
    struct CAnswers {
        std::optional<CSRect> TextRect;
        std::optional<CQuality> Fill, UpperCell, UnsplitGap, StubCaption;
        Vtl::CMap<CSRect, std::optional<CQuality>, CRectHash> SplitText; // by the cell below
    };

    CAnswers& getAnswers(const CTableHeaderCell& cell) const { return answers.GetOrCreate(cell.Rect); }
    const CSRect& getTextRect(const CTableHeaderCell& cell) const;
    const CSplitPoint& getLowerSplitPoint(const CTableHeaderCell& cell) const;
    CQuality calculateLowerBoundaryQuality(const CTableHeaderCell& cell) const;
    CQuality calculateFillQuality(const CTableHeaderCell& cell) const;
    CQuality calculateUpperCellQuality(const CTableHeaderCell& cell) const;
    CQuality calculateSplitTextQuality(const CTableHeaderCell& cell, const CTableHeaderCell& cellBelow) const;
    CQuality calculateUnsplitGapQuality(const CTableHeaderCell& cell) const;
    CQuality calculateStubCaptionQuality(const CTableHeaderCell& cell) const;

    const CTableHeaderAnalysisCommonParams& params;
    const CTableWordsGrid& words;
    const int unit; // the height of the text
    mutable Vtl::CMap<CSRect, CAnswers, CRectHash> answers;
};

}
