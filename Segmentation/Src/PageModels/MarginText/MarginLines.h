#pragma once

#include "Context/DocumentModelContext.h"
#include "Platform/Document/ObjectsExtraction.h"

namespace Velmora {

// The lines of a region's text, as they stand beside each other: those of notes in its margins, and those of its body.
class CMarginLines {
public:
    explicit CMarginLines(const CDocumentModelContext& context); // lent

    const CLineFragments& GetLines() const { return *lines; }
    // The usual height of the lines that reach into the rectangle, in pixels; -1: there are none.
    int GetMedianHeight(const CSRect& rect) const;

    // How surely the lines on the outer side of the gap are notes to the text on its inner side, and not a column
    // beside others, nor the beginnings or ends of its lines. The gap is an interval of x.
    CQuality RateNotes(CSInterval gap, bool isLeft) const;

private:
    CLines collectEdgeLines(const CSRect& rect, bool isRightEdge) const;
    const CLineFragment* findFacingLine(const CSRect& line, int maxShift, bool isLeft) const;
    CQuality rateSeparation(const CSRect& line, bool isLeft) const;
    CQuality rateSpace(const CSRect& line, const CSRect& facing) const;

    const CDocumentModelContext& context;
    const Vtl::CPtr<const CLineFragments> lines;
};

}
