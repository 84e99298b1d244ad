#pragma once

#include <compare>
#include <concepts>
#include <limits>
#include <ostream>

namespace Vtl {

// An exact fraction for what thresholds depend on: reduced, with a denominator above 0. A result whose reduced parts
// don't fit into 64 bits has both halved until they do, so long sums stay right to about 18 digits. A denominator of 0
// is an internal error.
class rational {
public:
    template<std::integral N = int, std::integral D = int>
    rational(N numerator = 0, D denominator = 1)
    {
        set(numerator, denominator);
    }
    // The first convergent of the value's continued fraction that differs by at most the tolerance.
    rational(double value, double tolerance);

    long long Numerator() const { return numerator; }
    long long Denominator() const { return denominator; }
    double ToDouble() const { return static_cast<double>(numerator) / static_cast<double>(denominator); }

    // To an integer: toward zero, down, and to the nearest with halves up (-5/2 becomes -2).
    long long Truncate() const { return numerator / denominator; }
    long long Floor() const { return numerator / denominator - (numerator % denominator < 0); }
    long long Round() const
    {
        const long long rest = numerator % denominator;
        return Floor() + ((rest < 0 ? rest + denominator : rest) >= denominator - denominator / 2);
    }

    rational operator-() const
    {
        rational result = *this;
        result.numerator = -numerator;
        return result;
    }
    friend rational operator+(const rational& a, const rational& b);
    friend rational operator-(const rational& a, const rational& b);
    friend rational operator*(const rational& a, const rational& b);
    friend rational operator/(const rational& a, const rational& b);
    friend bool operator==(const rational& a, const rational& b) = default;
    friend std::strong_ordering operator<=>(const rational& a, const rational& b)
    {
        return static_cast<CWide>(a.numerator) * b.denominator <=> static_cast<CWide>(b.numerator) * a.denominator;
    }
    friend std::ostream& operator<<(std::ostream& stream, const rational& value)
    {
        return stream << value.numerator << '/' << value.denominator;
    }

private:
    __extension__ typedef __int128 CWide;

    static constexpr long long maxPart = std::numeric_limits<long long>::max();

    // Neither part is below -maxPart, so that each can change its sign.
    static bool fits(CWide part) { return -maxPart <= part && part <= maxPart; }
    void set(CWide newNumerator, CWide newDenominator)
    {
        if (newDenominator == 1 && fits(newNumerator)) {
            numerator = static_cast<long long>(newNumerator);
            denominator = 1;
        } else {
            setReduced(newNumerator, newDenominator);
        }
    }
    void setReduced(CWide newNumerator, CWide newDenominator);

    long long numerator, denominator;
};

// The y at x on the line through both points, also outside of them. Equal x1 and x2 are an internal error.
rational InterpolateLinear(
    const rational& x1, const rational& y1, const rational& x2, const rational& y2, const rational& x);

// Here halves go away from zero, unlike in rational::Round.
inline int Round(double value)
{
    return static_cast<int>(value > 0 ? value + 0.5 : value - 0.5);
}
// n / d for d above 0.
inline long long RoundDiv(long long n, long long d)
{
    return (n > 0 ? n + d / 2 : n - d / 2) / d;
}
// a * b / c; -1 when c is 0 or the result doesn't fit.
int MulDiv(int a, int b, int c);

}
