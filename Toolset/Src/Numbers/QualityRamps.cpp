/*
 * Ramps for exact fractions: the bounds settle the outer cases, and a value between them becomes
 * its share of their distance.
 */
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

static CQuality qualityOf(const Vtl::rational& share)
{
    return QualityOfRatio(share.Numerator(), share.Denominator());
}

CQuality CalculateAscendingQuality(const Vtl::rational& value, const Vtl::rational& low, const Vtl::rational& high)
{
    // Only low < value < high reaches the division, so its divisor is positive: 3 between 2 and 6
    // gives 1/4.
    return value <= low    ? CQuality::WorstQuality
           : value >= high ? CQuality::BestQuality
                           : qualityOf((value - low) / (high - low));
}

CQuality CalculateDescendingQuality(const Vtl::rational& value, const Vtl::rational& low, const Vtl::rational& high)
{
    return value <= low    ? CQuality::BestQuality
           : value >= high ? CQuality::WorstQuality
                           : qualityOf((high - value) / (high - low));
}

}
