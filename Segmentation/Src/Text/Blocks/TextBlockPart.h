#pragma once

#include "Platform/Document/ObjectsExtraction.h"

namespace Velmora::TextBlockBuilder {

// Only such lines can stand in one block.
inline bool AreOfOneKind(const CLineFragment& a, const CLineFragment& b)
{
    return a.IsInverted == b.IsInverted && a.IsVertical == b.IsVertical;
}

// Lines on their way to a text block, with the rectangle around them. There is at least one; they are lent.
class CTextBlockPart : public CRectangularObject {
public:
    explicit CTextBlockPart(const CLineFragment& line) : CRectangularObject(line.GetRect()), lines{&line} {}

    const CLines& GetLines() const { return lines; } // in the order of adding

    // A line of another kind than the first is an internal error.
    void AddLine(const CLineFragment& line)
    {
        Vtl::CheckInternal(AreOfOneKind(*lines[0], line));
        lines.Add(&line);
        SetRect(GetRect() | line.GetRect());
    }

private:
    CLines lines;
};

using CTextBlockParts = Vtl::CArray<Vtl::CPtr<CTextBlockPart>>;

}
