#pragma once

#include "Lines/LineDocumentModelObject.h"
#include "Text/Paragraphs/TextAlignment.h"

namespace Velmora {

// Rates how well lines, or any rectangles, keep to a common left edge, right edge or centre. In vertical text left is
// the top. An item may miss its place by half the items' mean thickness at no cost; however far off, it at most halves
// the quality of an edge.
//
//     CAlignmentCalculator calculator(isVertical);
//     for (const auto& line : lines)
//         calculator.AddLine(*line);
//     calculator.Calculate();
//     calculator.GetAlignmentQuality(TA_Left);
class CAlignmentCalculator {
public:
    explicit CAlignmentCalculator(bool isVertical) : isVertical(isVertical) {}
    CAlignmentCalculator(bool isVertical, const CLineObjects& lines); // with these lines, and calculated

    // In reading order. Afterwards the calculator is no longer calculated.
    void AddLine(const CLineDocumentModelObject& line); // as thick as its range
    void AddRect(const CSRect& rect);
    void Calculate();

    // The start of the first item is never judged, and for TA_LeftAndRight neither is the end of the last. Undefined
    // without items. Before Calculate, or for TA_Undefined: internal error.
    CQuality GetAlignmentQuality(TTextAlignment alignment) const;

private:
    struct CItem {
        CSInterval Along;
        int Thickness, Middle; // across
    };

    CQuality rateLeftEdge() const;
    CQuality rateRightEdge(int count) const;
    CQuality rateCenter() const;
    template<class TGetDistance>
    CQuality rateEdge(int from, int to, int toleranceBefore, int toleranceBehind, TGetDistance getDistance) const;

    bool isVertical, isCalculated = false;
    Vtl::CArray<CItem> items;
    // Pixels; known if there are items.
    int thickness = -1, leftMargin = -1, rightMargin = -1, doubledCenter = -1;
};

}
