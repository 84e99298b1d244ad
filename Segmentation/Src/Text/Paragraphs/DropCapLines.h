#pragma once

#include "Lines/DropCapDocumentModelObject.h"
#include "Lines/LineDocumentModelObject.h"

namespace Velmora::Paragraphs {

// The index of the first drop cap that reaches into the rows of the line's range; -1: none.
inline int FindDropCapBeside(const CLineDocumentModelObject& line, const CDropCaps& dropCaps)
{
    const auto found = std::ranges::find_if(
        dropCaps, [&](const auto& dropCap) { return Intersects(GetRows(dropCap->GetRect()), line.GetRange()); });
    return found == dropCaps.end() ? -1 : static_cast<int>(found - dropCaps.begin());
}

}
