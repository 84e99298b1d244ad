#pragma once

#include "Platform/Vantle/Array.h"

#include <compare>
#include <ostream>

namespace Velmora {

struct CQualityPerPiece;

// How sure something is, in 1/1024: 0 is the worst, 1024 the best. An undefined quality says that nothing is known; it
// lies below every other one, so tests against a threshold need no special case for it.
class CQuality {
public:
    static const CQuality BestQuality, WorstQuality, UndefinedQuality;

    constexpr CQuality() = default; // undefined
    constexpr explicit CQuality(int value) : value(value) {}

    constexpr int Value() const { return value; }
    constexpr bool IsUndefined() const { return value == undefinedValue; }
    double ToDouble() const; // 1.0 is the best; undefined: internal error

    friend constexpr auto operator<=>(const CQuality&, const CQuality&) = default;
    friend constexpr bool operator==(const CQuality&, const CQuality&) = default;
    constexpr std::strong_ordering operator<=>(int other) const { return value <=> other; }
    constexpr bool operator==(int other) const { return value == other; }
    friend std::ostream& operator<<(std::ostream& stream, CQuality quality) { return stream << quality.value; }

    // Weighted means. Undefined pieces are left out, so that an unknown part doesn't spoil the known ones; without any
    // other the answer is undefined. Pieces without a weight above 0 count only, and then alike, when all are such.
    // The geometric mean is 0 as soon as one piece is: for wholes that are no better than their weakest part.
    static CQuality CombineQualities(const Vtl::CArray<CQualityPerPiece>& pieces);
    static CQuality CombineQualities(CQuality q1, int w1, CQuality q2, int w2);
    static CQuality CombineGeometricQualities(const Vtl::CArray<CQualityPerPiece>& pieces);
    static CQuality CombineGeometricQualities(CQuality q1, int w1, CQuality q2, int w2);

private:
    static constexpr int undefinedValue = -1024;
    int value = undefinedValue;
};
inline constexpr CQuality CQuality::BestQuality{1024};
inline constexpr CQuality CQuality::WorstQuality{0};
inline constexpr CQuality CQuality::UndefinedQuality{undefinedValue};

struct CQualityPerPiece {
    CQuality Quality;
    int Weight = 0;
};

// Both hold: the product, rounded down after each factor. An undefined result is an internal error.
inline CQuality operator*(CQuality a, CQuality b)
{
    const CQuality product(static_cast<int>(static_cast<long long>(a.Value()) * b.Value() >> 10));
    Vtl::CheckInternal(!product.IsUndefined());
    return product;
}

// At least one holds: a + b - a * b.
inline CQuality operator|(CQuality a, CQuality b)
{
    return CQuality(a.Value() + b.Value() - static_cast<int>(static_cast<long long>(a.Value()) * b.Value() >> 10));
}

// It doesn't hold.
constexpr CQuality operator!(CQuality quality)
{
    return CQuality(CQuality::BestQuality.Value() - quality.Value());
}

// The share numerator / denominator, rounded down. Anything but 0 <= numerator <= denominator, denominator > 0 is an
// internal error.
CQuality QualityOfRatio(long long numerator, long long denominator);

// From low at the worst quality to high at the best one, to the nearest. InterpolateByQuality(0, n, q) is n times q.
int InterpolateByQuality(int low, int high, CQuality quality);

// Never negative.
int QualityDifference(CQuality a, CQuality b);

}
