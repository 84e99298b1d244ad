#pragma once

#include "Lines/LinesExtractor.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"
#include "TextColumnAnalysis/ColumnContext.h"

namespace Velmora {

// An arc, a band of a text column, as those see it who read it.
struct CArcArea {
    CArcArea(const CColumnContext& context, const Vtl::CPtr<const Image::IRegion>& region)
        : Context(context), Region(region), Rect(GetRegionRect(*region)), Rows(GetRows(Rect))
    {
    }

    const CColumnContext& Context; // lent
    const Vtl::CPtr<const Image::IRegion> Region;
    const CSRect Rect; // around the region
    const CSInterval Rows;

    bool Contains(const CSRect& rect) const { return Region->ContainsRect(rect); }
    // The product of what a glance at the arc tells about each of the kinds.
    CQuality GetAprioriQuality(std::initializer_list<TArcKind> kinds) const;

    const CWords& GetWords() const;        // and drawings, that lie in the arc
    CParagraphs CollectParagraphs() const; // of the column, that reach into the arc; by top
    // The column's lines that lie in these rows, or even in the arc, with the drop caps and fragments in it and the
    // rejected strips in its rows.
    CExtractedLines SelectLines(bool areLinesInside) const;
};

}
