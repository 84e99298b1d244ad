/*
 * Builds words from rectangles or regions and measures the white between their kernels.
 */
#include "MultiColumn/DivisionGraph/DivisionWord.h"

namespace Velmora {

CDivisionWord::CDivisionWord(const CSRect& rect, TDivisionWordKind kind)
    : CShapedObject(rect), Kind(kind), KernelTop(rect.top), KernelBottom(rect.bottom)
{
}

CDivisionWord::CDivisionWord(const Vtl::CPtr<const Image::IRegion>& region, TDivisionWordKind kind)
    : CDivisionWord(GetRegionRect(*region), kind)
{
    // A rectangular region isn't kept, as the rectangle already says it all.
    if (!region->IsRectangle())
        OwnRegion = region;
}

Vtl::CArray<CSRect> CDivisionWord::GetRects() const
{
    return HasShape() ? GetRegionSRects(*OwnRegion) : Vtl::CArray<CSRect>{GetRect()};
}

int GetKernelGap(const CDivisionWord& a, const CDivisionWord& b)
{
    // Rows 10 to 20 and 26 to 36 give 6, in either order.
    return std::max({b.KernelTop - a.KernelBottom, a.KernelTop - b.KernelBottom, 0});
}

}
