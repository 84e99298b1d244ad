#pragma once

#include "Platform/Objects/Quality.h"

namespace Velmora {

template<class T>
class CFuzzyIntervalBase { // T: int, Vtl::rational
public:
    CFuzzyIntervalBase(T outerStart, T innerStart, T innerEnd, T outerEnd);
    CQuality GetMembership(const T& x) const;
    T OuterStart, InnerStart, InnerEnd, OuterEnd;
};

}
