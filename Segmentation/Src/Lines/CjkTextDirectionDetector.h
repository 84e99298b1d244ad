#pragma once

#include "Platform/Objects/LineFragment.h"

namespace Velmora {

enum TCjkTextDirection {
    CTD_None, // no evidence either way
    CTD_Horizontal,
    CTD_Vertical,
    CTD_MostlyHorizontal, // both ways
    CTD_MostlyVertical,
    CTD_EvenlyMixed
};

constexpr bool IsMainlyVertical(TCjkTextDirection direction)
{
    return direction == CTD_Vertical || direction == CTD_MostlyVertical;
}

// Tells which way the CJK text of a region runs. Each line fragment votes with its length in characters, as far as the
// region covers it.
class CCjkTextDirectionDetector {
public:
    // Both are lent. Vertical fragments inside one of the rectangles are not taken for vertical text.
    CCjkTextDirectionDetector(const CLineFragments& fragments, const Vtl::CArray<CSRect>& exceptionRects)
        : fragments(fragments), exceptionRects(exceptionRects)
    {
    }

    TCjkTextDirection Detect(const Image::IRegion& region) const;

private:
    bool countsAsVertical(const CLineFragment& fragment) const;

    const CLineFragments& fragments;
    const Vtl::CArray<CSRect>& exceptionRects;
};

}
