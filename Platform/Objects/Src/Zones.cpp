/*
 * Gives the borders of an inverted zone as four strips, one pixel thick, inside its rectangle and
 * sharing its corner pixels.
 */
#include "Platform/Objects/Zones.h"

namespace Velmora {

void CInvertedZone::GetBorderRects(Vtl::CArray<CSRect>& horizontal, Vtl::CArray<CSRect>& vertical) const
{
    const auto [left, top, right, bottom] = GetRect();
    horizontal.Add({left, top, right, top + 1});
    horizontal.Add({left, bottom - 1, right, bottom});
    vertical.Add({left, top, left + 1, bottom});
    vertical.Add({right - 1, top, right, bottom});
}

}
