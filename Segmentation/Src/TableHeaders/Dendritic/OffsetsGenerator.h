#pragma once

#include "TableHeaders/Dendritic/RankedChoices.h"
#include "TableHeaders/TableHeaderTools.h"
#include "Toolset/Src/Geometry/WhiteRects.h"

namespace Velmora {

// Tells from which level of a head on a vertical split point divides cells: its offset. In the levels above, it is
// hidden in cells that span both columns. An offset as large as the number of levels leaves it out of the head.
class COffsetsGenerator {
public:
    using CWhiteRects = Vtl::CArray<CWhiteRect<CSeparatedObject>>;

    // All is lent. The white rectangles are those between the words.
    COffsetsGenerator(
        const CTableHeaderAnalysisCommonParams& params, const CTableWordsGrid& words, const CWhiteRects& whiteRects);
    ~COffsetsGenerator();

    // The best offset; all of them if the table is worth a thorough analysis. Answers are kept.
    const CRankedChoices& Generate(int levelsCount, int splitPoint) const;

private:
    class CComparator;

    const CTableHeaderAnalysisCommonParams& params;
    const CTableWordsGrid& words;
    const CWhiteRects& whiteRects;
    mutable Vtl::CPointerArray<CComparator> comparators;      // by split point; null until asked for
    mutable Vtl::CArray<Vtl::CArray<CRankedChoices>> answers; // by split point and levels; empty until asked for
};

}
