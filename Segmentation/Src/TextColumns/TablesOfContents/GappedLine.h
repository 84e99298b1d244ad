#pragma once

#include "Lines/LineDocumentModelObject.h"
#include "Toolset/Src/Geometry/Intervals.h"

#include <span>

namespace Velmora::Contents {

// A line as words and the white between them, all as columns of the page. Specks and the dots of a leader are white.
struct CGappedLine {
    // The line is lent.
    explicit CGappedLine(const CLineDocumentModelObject& line);

    const CLineDocumentModelObject* Line;
    CIntervals Words; // by start; they may overlap
    CIntervals Gaps;  // from left to right
    int WordSpace;    // what is usual between its words, but at least its height

    bool HasWideGap(CSInterval columns, int minWordSpaces) const; // that overlaps the columns
    bool HasGapAround(CSInterval columns) const;
};

// Neighbours on the page, from top to bottom.
using CGappedLines = std::span<const CGappedLine>;

// The usual one in pixels; wide lines count more. There must be lines.
int GetLineHeight(CGappedLines lines);

}
