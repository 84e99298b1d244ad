#pragma once

#include "Lines/LineDocumentModelObject.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// A place where a text column may be cut across, and what stands there. The objects are those of the column's context.
struct CColumnSplitPoint {
    CSInterval Rows;     // not empty; a soft cut is white, but for specks
    CSRect Rect;         // around what the column has in these rows
    bool IsHard = false; // a connected part of the column begins or ends here
    CQuality Quality;    // how surely it parts two kinds of content

    // The nearest lines above and below; null: there is none.
    const CLineDocumentModelObject *TopLine = nullptr, *BottomLine = nullptr;
    // Vertical ones, seen from the middle of the one line to the middle of the other: they run through, or end there.
    CSeparatorVariants CrossingSeparators, EndingSeparators;
    CSeparatorVariants SeparatorsAlong; // drawn ones, between the two lines
    Vtl::CArray<CSRect> EndingBoxes;    // of separators, with the top or the bottom between the middles of the lines
    Vtl::CArray<const CParagraphDocumentModelObject*> CrossedParagraphs;
    Vtl::CArray<const CWordFragment*> CrossedFragments; // that are in no line

    int GetMiddle() const { return GetCenter(Rows); }
};
using CColumnSplitPoints = Vtl::CArray<CColumnSplitPoint>;

}
