#pragma once

#include "Platform/Objects/LineFragment.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// Line fragments that stand together, as the text block builder finds them: no columns, no paragraphs.
class CAdditionalTextBlock {
public:
    using CLineFragmentPtrs = Vtl::CArray<Vtl::CPtr<const CLineFragment>>;

    CAdditionalTextBlock(const CSRect& rect, bool isInverted, bool isVertical)
        : rect(rect), isInverted(isInverted), isVertical(isVertical)
    {
    }
    // The copy has no separators.
    CAdditionalTextBlock(const CAdditionalTextBlock& other);
    CAdditionalTextBlock(CAdditionalTextBlock&&) = default; // keeps them

    const CSRect& GetRect() const { return rect; }
    bool IsInverted() const { return isInverted; }
    bool IsVertical() const { return isVertical; }
    const CLineFragmentPtrs& GetLines() const { return lines; } // in the order of adding, not of reading
    const Vtl::CArray<CSeparatorVariant>& GetSeparators() const { return separators; }
    // Across the text, in pixels; long and good lines count most. Without lines: internal error.
    int GetLineHeight() const;
    bool HasRegion() const { return region != nullptr; } // whether one was set
    // A new one: like that which was set, else of the rectangle.
    CRegionPtr GetRegion() const;

    void AddLine(Vtl::CPtr<const CLineFragment> line); // the rectangle stays
    void AddSeparator(const CSeparatorVariant& separator) { separators.Add(separator); }
    void SetRegion(const Image::IRegion& value); // is copied; the block's rectangle must bound it exactly

private:
    CSRect rect;
    bool isInverted, isVertical;
    CLineFragmentPtrs lines;
    Vtl::CArray<CSeparatorVariant> separators;
    Vtl::CPtr<const Image::IRegion> region; // null: the whole rectangle
    mutable int lineHeight = -1;
};

using CAdditionalTextBlocks = Vtl::CPointerArray<CAdditionalTextBlock>;

}
