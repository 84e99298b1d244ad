/*
 * Combines qualities on a scale from 0 to 1024 into weighted means and converts between them,
 * ratios and ranges. Both kinds of mean draw their pieces from forEachCounted, which decides what
 * counts, so undefined pieces and missing weights are treated alike.
 */
#include "Platform/Objects/Quality.h"

#include "Platform/Vantle/Rational.h"

#include <cmath>
#include <cstdlib>

namespace Velmora {

namespace {

constexpr int scale = 1024;

// Calls visit(quality, weight) for the pieces that count, with weights above 0. The list may hold none.
template<class TVisitor>
void forEachCounted(const CQualityPerPiece* pieces, int count, const TVisitor& visit)
{
    // Weights matter as soon as one defined piece has a positive one, and pieces without weight
    // then drop out. Otherwise all defined pieces count equally: 400 and 600, both of weight 0,
    // have the mean 500.
    bool hasWeights = false;
    for (int i = 0; i < count; ++i)
        hasWeights |= !pieces[i].Quality.IsUndefined() && pieces[i].Weight > 0;
    for (int i = 0; i < count; ++i)
        if (!pieces[i].Quality.IsUndefined() && (!hasWeights || pieces[i].Weight > 0))
            visit(pieces[i].Quality.Value(), hasWeights ? pieces[i].Weight : 1);
}

CQuality arithmeticMean(const CQualityPerPiece* pieces, int count)
{
    long long sum = 0, weights = 0;
    forEachCounted(pieces, count, [&](int quality, int weight) {
        sum += static_cast<long long>(quality) * weight;
        weights += weight;
    });
    // The division cuts off the fraction: 500 and 501 give 500.
    return weights == 0 ? CQuality::UndefinedQuality : CQuality(static_cast<int>(sum / weights));
}

CQuality geometricMean(const CQualityPerPiece* pieces, int count)
{
    double sum = 0;
    long long weights = 0;
    bool isWorst = false;
    forEachCounted(pieces, count, [&](int quality, int weight) {
        // The logarithm of zero isn't finite, so one worst piece is remembered in a flag and
        // decides the result. Weights are still summed, since zero there means that no piece
        // counted.
        isWorst |= quality <= 0;
        // Qualities 1024 and 256 of equal weight average to the logarithm of a half, which gives
        // 512, where the arithmetic mean is 640.
        if (!isWorst)
            sum += weight * std::log(quality / double(scale));
        weights += weight;
    });
    if (weights == 0)
        return CQuality::UndefinedQuality;
    // Rounded to the nearest: a single 499 must not become 498.
    return isWorst ? CQuality::WorstQuality : CQuality(Vtl::Round(scale * std::exp(sum / weights)));
}

}

double CQuality::ToDouble() const
{
    Vtl::CheckInternal(!IsUndefined());
    return value / double(scale);
}

CQuality CQuality::CombineQualities(const Vtl::CArray<CQualityPerPiece>& pieces)
{
    return arithmeticMean(pieces.data(), pieces.Size());
}

CQuality CQuality::CombineQualities(CQuality q1, int w1, CQuality q2, int w2)
{
    const CQualityPerPiece pieces[] = {{q1, w1}, {q2, w2}};
    return arithmeticMean(pieces, 2);
}

CQuality CQuality::CombineGeometricQualities(const Vtl::CArray<CQualityPerPiece>& pieces)
{
    return geometricMean(pieces.data(), pieces.Size());
}

CQuality CQuality::CombineGeometricQualities(CQuality q1, int w1, CQuality q2, int w2)
{
    const CQualityPerPiece pieces[] = {{q1, w1}, {q2, w2}};
    return geometricMean(pieces, 2);
}

CQuality QualityOfRatio(long long numerator, long long denominator)
{
    // These bounds keep the result within the scale. The fraction is cut off, so 2 of 3 gives 682.
    Vtl::CheckInternal(denominator > 0 && 0 <= numerator && numerator <= denominator);
    return CQuality(static_cast<int>(static_cast<double>(numerator) / static_cast<double>(denominator) * scale));
}

int InterpolateByQuality(int low, int high, CQuality quality)
{
    Vtl::CheckInternal(low <= high && !quality.IsUndefined());
    // The difference of two ints may not fit into an int, nor may its product with the quality.
    // From 10 to 20, a quality of 512 gives 15.
    const long long range = static_cast<long long>(high) - low;
    return static_cast<int>(low + Vtl::RoundDiv(range * quality.Value(), scale));
}

int QualityDifference(CQuality a, CQuality b)
{
    Vtl::CheckInternal(!a.IsUndefined() && !b.IsUndefined());
    return std::abs(a.Value() - b.Value());
}

}
