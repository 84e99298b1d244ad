#pragma once

#include "Platform/Vantle/Array.h"

#include <compare>

namespace Velmora {

struct CQualityPerPiece;

class CQuality {
public:
    static const CQuality BestQuality, WorstQuality, UndefinedQuality; // 1024, 0, -1024; constexpr
    constexpr CQuality() = default;                                    // UndefinedQuality
    constexpr explicit CQuality(int value) : value(value) {}
    constexpr int Value() const { return value; }
    constexpr bool IsUndefined() const { return value == -1024; }
    double ToDouble() const; // value / 1024
    friend constexpr auto operator<=>(const CQuality&, const CQuality&) = default;
    friend constexpr bool operator==(const CQuality&, const CQuality&) = default;
    constexpr std::strong_ordering operator<=>(int other) const { return value <=> other; }
    constexpr bool operator==(int other) const { return value == other; }

    static CQuality CombineQualities(const Vtl::CArray<CQualityPerPiece>& pieces);
    static CQuality CombineQualities(CQuality q1, int w1, CQuality q2, int w2);
    static CQuality CombineGeometricQualities(const Vtl::CArray<CQualityPerPiece>& pieces);
    static CQuality CombineGeometricQualities(CQuality q1, int w1, CQuality q2, int w2);

private:
    int value = -1024;
};
inline constexpr CQuality CQuality::BestQuality{1024};
inline constexpr CQuality CQuality::WorstQuality{0};
inline constexpr CQuality CQuality::UndefinedQuality{-1024};

struct CQualityPerPiece {
    CQuality Quality;
    int Weight = 0;
}; // the weight is also called size, length

CQuality operator*(CQuality a, CQuality b); // the product
CQuality operator|(CQuality a, CQuality b); // "Or", union, soften
CQuality QualityOfRatio(long long numerator, long long denominator);
int InterpolateByQuality(int low, int high, CQuality quality); // an amount n "times" q is (0, n, q)
int QualityDifference(CQuality a, CQuality b);                 // absolute

}
