#include "Platform/Vantle/Rational.h"

#include "Platform/Vantle/Errors.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <utility>

namespace Vtl {

rational::rational(double value, double tolerance)
{
    const double target = std::abs(value);
    CheckInternal(target < static_cast<double>(maxPart)); // false for what is no number, too

    // Each convergent follows from the two before it. What the terms leave over is known to about 16 digits only: past
    // these further terms mean nothing.
    constexpr double maxMeaningfulPart = 1e18;
    double rest = target - std::floor(target);
    CWide previousNumerator = 1, previousDenominator = 0;
    CWide newNumerator = static_cast<CWide>(target), newDenominator = 1;
    while (rest > 0 &&
           std::abs(static_cast<double>(newNumerator) / static_cast<double>(newDenominator) - target) > tolerance) {
        const double term = std::floor(1 / rest);
        if (term * static_cast<double>(std::max(newNumerator, newDenominator)) > maxMeaningfulPart)
            break;
        rest = 1 / rest - term;
        const CWide factor = static_cast<CWide>(term);
        previousNumerator = std::exchange(newNumerator, factor * newNumerator + previousNumerator);
        previousDenominator = std::exchange(newDenominator, factor * newDenominator + previousDenominator);
    }
    set(value < 0 ? -newNumerator : newNumerator, newDenominator);
}

void rational::setReduced(CWide newNumerator, CWide newDenominator)
{
    CheckInternal(newDenominator != 0);
    if (newDenominator < 0) {
        newNumerator = -newNumerator;
        newDenominator = -newDenominator;
    }
    if (!fits(newNumerator) || !fits(newDenominator)) {
        CWide divisor = newNumerator < 0 ? -newNumerator : newNumerator;
        for (CWide rest = newDenominator; rest != 0;)
            divisor = std::exchange(rest, divisor % rest);
        newNumerator /= divisor;
        newDenominator /= divisor;
        while (!fits(newNumerator) || !fits(newDenominator)) {
            newNumerator /= 2;
            newDenominator /= 2;
        }
        CheckInternal(newDenominator != 0); // else the value itself is too large
    }
    numerator = static_cast<long long>(newNumerator);
    denominator = static_cast<long long>(newDenominator);
    const long long divisor = std::gcd(numerator, denominator);
    numerator /= divisor;
    denominator /= divisor;
}

rational operator+(const rational& a, const rational& b)
{
    rational result;
    result.set(static_cast<rational::CWide>(a.numerator) * b.denominator +
                   static_cast<rational::CWide>(b.numerator) * a.denominator,
        static_cast<rational::CWide>(a.denominator) * b.denominator);
    return result;
}

rational operator-(const rational& a, const rational& b)
{
    return a + -b;
}

rational operator*(const rational& a, const rational& b)
{
    rational result;
    result.set(static_cast<rational::CWide>(a.numerator) * b.numerator,
        static_cast<rational::CWide>(a.denominator) * b.denominator);
    return result;
}

rational operator/(const rational& a, const rational& b)
{
    rational result;
    result.set(static_cast<rational::CWide>(a.numerator) * b.denominator,
        static_cast<rational::CWide>(a.denominator) * b.numerator);
    return result;
}

rational InterpolateLinear(
    const rational& x1, const rational& y1, const rational& x2, const rational& y2, const rational& x)
{
    return y1 + (y2 - y1) * (x - x1) / (x2 - x1);
}

int MulDiv(int a, int b, int c)
{
    if (c == 0)
        return -1;
    const long long product = static_cast<long long>(a) * b;
    const long long result = c > 0 ? RoundDiv(product, c) : RoundDiv(-product, -static_cast<long long>(c));
    return std::in_range<int>(result) ? static_cast<int>(result) : -1;
}

}
