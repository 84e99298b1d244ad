#pragma once

#include "Platform/Document/ObjectsExtraction.h"

// How to tell the keys of a form ("Name:") without recognition: which lines make a row, and whether it ends in a colon.
// All of it is for horizontal lines and goes by their kernels.

namespace Velmora::KeyValueTools {

// Whether the lines stand in one row: their kernels share clearly more than half of the smaller height.
bool HaveMajorVertOverlap(const CLineFragment& a, const CLineFragment& b);

// Of count objects from the index first on, at least one; of equals the earliest. The array holds pointers of any kind.
template<class TPointer>
TPointer FindRightmostObject(const Vtl::CArray<TPointer>& objects, int first, int count)
{
    Vtl::CheckInternal(0 <= first && 0 < count && count <= objects.Size() - first);
    const auto start = objects.begin() + first;
    return *std::ranges::max_element(
        start, start + count, {}, [](const TPointer& object) { return object->GetRect().right; });
}

// A colon is one fragment, or a dot in the upper half of the kernel and one in the lower half: two marks, or the end of
// a word.

// Whether the line ends in a colon.
bool IsKeyValueLikeLine(const CLineFragment& line);
// Whether it has one that lies wholly between these two x.
bool HasColonInRange(const CLineFragment& line, int from, int to);

struct CKeyRow {
    int Top;          // of its highest line
    bool EndsInColon; // its rightmost line does
};
// The rows in which the lines of a column of keys stand, from top to bottom.
Vtl::CArray<CKeyRow> FindKeyRows(CLines keys);

}
