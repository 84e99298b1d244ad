#pragma once

#include "Platform/Document/PageObjects.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

// Where a text kernel is sought, and what of the page lies there. Filled once for all steps of the search.
struct CTextKernelArea {
    // A strip may hold a little text of another page, for which weaker signs do. The page is lent.
    CTextKernelArea(const Image::IRegion& region, const Corvaine::IPageObjects& page, bool isStrip);

    const Corvaine::IPageObjects& Page;
    const CPageContent& Content;
    const CSRect Rect;
    const int LanguageGroup;
    const bool IsStrip;

    CWordFragments Words; // of horizontal and vertical text
    CBlackSeparators BlackSeparators;
    CDottedSeparators DottedSeparators;
    CWhiteSeparators WhiteSeparators; // between columns
};

// Whether at least so many tenths of the rectangle lie in the other one.
constexpr bool LiesInside(const CSRect& rect, const CSRect& other, int tenths)
{
    return tenths * GetArea(rect) <= 10 * GetArea(rect & other);
}

}
