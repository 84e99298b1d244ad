#pragma once

#include "Lines/LineDocumentModelObject.h"

#include <optional>

// A line often misses an edge of its text only by a speck that clings to its end. These tests look past such specks.
// Lines of photos are never trimmed: they fit as they are, or not at all.

namespace Velmora::Paragraphs {

// What has to be cut off a line for it to fit. Nothing is changed until somebody puts the copy in the line's place.
struct CLineTrim {
    Vtl::CPtr<CLineDocumentModelObject> Line = nullptr; // the copy without the specks; null: the line fits whole
    CLineDocumentModelObject::CFragments CutFragments = {};
};

// Empty: the line doesn't fit.
using CLineFit = std::optional<CLineTrim>;

// Whether the line begins (S_Left) or ends (S_Right) less than the tolerance away from x.
CLineFit FitLineToEdge(const CLineDocumentModelObject& line, TSide side, int x, int tolerance);
CLineFit FitLineToEdges(const CLineDocumentModelObject& line, int left, int right, int tolerance);

}
