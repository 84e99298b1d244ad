/*
 * Scores the overlap of two rectangles as common over united area: 10 by 10 squares shifted by 5
 * give 50 / 150.
 */
#include "Platform/Classification/ObjectsLocator.h"

namespace Velmora {

double CalcIOU(const Vtl::CRect& a, const Vtl::CRect& b)
{
    const auto area = [](const Vtl::CRect& rect) {
        return rect.IsEmpty() ? 0. : static_cast<double>(rect.Width()) * rect.Height();
    };
    const double common = area(a & b);
    const double united = area(a) + area(b) - common;
    return united > 0 ? common / united : 0;
}

}
