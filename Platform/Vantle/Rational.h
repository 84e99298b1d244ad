#pragma once

#include <compare>
#include <concepts>

namespace Vtl {

class rational { // exact, reduced, denominator above 0
public:
    template<std::integral N = int, std::integral D = int>
    rational(N numerator = 0, D denominator = 1)
    {
        set(numerator, denominator);
    }
    rational(double value, double tolerance);
    long long Numerator() const { return numerator; }
    long long Denominator() const { return denominator; }
    double ToDouble() const { return static_cast<double>(numerator) / static_cast<double>(denominator); }
    long long Truncate() const { return numerator / denominator; }
    long long Floor() const;
    long long Round() const; // nearest, halves up: floor((n + d / 2) / d)
    rational operator-() const;
    friend rational operator+(const rational& a, const rational& b);
    friend rational operator-(const rational& a, const rational& b);
    friend rational operator*(const rational& a, const rational& b);
    friend rational operator/(const rational& a, const rational& b);
    friend bool operator==(const rational& a, const rational& b) = default;
    friend std::strong_ordering operator<=>(const rational& a, const rational& b);

private:
    __extension__ typedef __int128 CWide;
    void set(CWide numerator, CWide denominator);
    long long numerator, denominator;
};

rational InterpolateLinear(const rational& x1, const rational& y1, const rational& x2, const rational& y2,
    const rational& x); // the line through both points, not clamped

int Round(double value);                      // (int)(value > 0 ? value + 0.5 : value - 0.5)
long long RoundDiv(long long n, long long d); // d > 0; (n > 0 ? n + d / 2 : n - d / 2) / d
int MulDiv(int a, int b, int c);              // a * b / c to nearest, halves away from zero

}
