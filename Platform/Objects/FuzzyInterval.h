#pragma once

#include "Platform/Objects/Quality.h"
#include "Platform/Vantle/Rational.h"

#include <concepts>
#include <cstdlib>

namespace Velmora {

// An interval with soft ends, for ints or rationals: values between the inner ends belong to it fully, values beyond
// the outer ends not at all, and in between the membership rises and falls evenly.
template<class T>
class CFuzzyIntervalBase {
public:
    // innerStart above innerEnd is an internal error.
    CFuzzyIntervalBase(T outerStart, T innerStart, T innerEnd, T outerEnd)
        : OuterStart(outerStart), InnerStart(innerStart), InnerEnd(innerEnd), OuterEnd(outerEnd)
    {
        Vtl::CheckInternal(innerStart <= innerEnd);
    }

    CQuality GetMembership(const T& x) const { return rise(x) * fall(x); }

    T OuterStart, InnerStart, InnerEnd, OuterEnd;

private:
    // An outer end that doesn't lie outside makes the side steep.
    CQuality rise(const T& x) const
    {
        return x <= OuterStart   ? CQuality::WorstQuality
               : x >= InnerStart ? CQuality::BestQuality
                                 : share(OuterStart, x, InnerStart);
    }
    CQuality fall(const T& x) const
    {
        return x <= InnerEnd   ? CQuality::BestQuality
               : x >= OuterEnd ? CQuality::WorstQuality
                               : share(OuterEnd, x, InnerEnd);
    }
    // How far x has come on the way.
    static CQuality share(const T& from, const T& x, const T& to)
    {
        if constexpr (std::integral<T>) {
            const long long start = from; // differences of ints may not fit into one
            return QualityOfRatio(std::abs(x - start), std::abs(to - start));
        } else {
            const Vtl::rational ratio = (x - from) / (to - from);
            return QualityOfRatio(ratio.Numerator(), ratio.Denominator());
        }
    }
};

}
