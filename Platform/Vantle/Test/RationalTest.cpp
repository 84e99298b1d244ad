/*
 * Pins down exact fractions and integer rounding: reduced results, conversion from double within a
 * tolerance, and what happens at the limits of 64 bits. Failures are compared by the name that
 * ThrownError returns. Two rules for halves meet here and mustn't be mixed up: a fraction's Round
 * takes them upwards, while Vtl::Round, RoundDiv and MulDiv take them away from zero.
 */
#include "Platform/Vantle/Rational.h"

#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <climits>
#include <cmath>

using Vtl::rational;

TEST(Rational, Arithmetic)
{
    EXPECT_EQ(rational(6, -4).Numerator(), -3);
    EXPECT_EQ(rational(6, -4).Denominator(), 2);
    EXPECT_EQ(rational(1, 6) + rational(1, 10), rational(4, 15));
    EXPECT_EQ(rational(1, 6) - rational(1, 6), 0);
    EXPECT_EQ(rational(2, 3) * rational(-9, 4), rational(-3, 2));
    EXPECT_EQ(rational(2, 3) / rational(-4, 9), rational(-3, 2));
    EXPECT_LT(rational(-1, 2), rational(-1, 3));
    // As doubles both sides would be 1, so the comparison has to be made in integers.
    EXPECT_LT(rational(LLONG_MAX - 1, LLONG_MAX), 1);
    // The line through (1, 10) and (4, 11) is continued beyond its points: 10 + (10 - 1) * 1/3 =
    // 13.
    EXPECT_EQ(Vtl::InterpolateLinear(1, 10, 4, 11, 10), 13);
}

TEST(Rational, ZeroDenominator)
{
    EXPECT_EQ(ThrownError([] { rational(1, 0); }), "InternalError");
    EXPECT_EQ(ThrownError([] { rational(1) / 0; }), "InternalError");
    EXPECT_EQ(ThrownError([] { Vtl::InterpolateLinear(2, 0, 2, 1, 3); }), "InternalError");
}

TEST(Rational, Rounding)
{
    // Halves go upwards: -5/2 rounds to -2, as floor(-5/2 + 1/2) does.
    const struct {
        rational value;
        int truncated, floor, rounded;
    } cases[] = {
        {{5, 2}, 2, 2, 3},
        {{-5, 2}, -2, -3, -2},
        {{-7, 3}, -2, -3, -2},
        {{-8, 3}, -2, -3, -3},
        {{4, 3}, 1, 1, 1},
        {{5, 3}, 1, 1, 2},
        {-4, -4, -4, -4},
    };
    for (const auto& [value, truncated, floor, rounded] : cases) {
        EXPECT_EQ(value.Truncate(), truncated) << value.ToDouble();
        EXPECT_EQ(value.Floor(), floor) << value.ToDouble();
        EXPECT_EQ(value.Round(), rounded) << value.ToDouble();
    }
}

TEST(Rational, FromDouble)
{
    // A tolerance of 0 doesn't ask for the exact binary value of the double: 0.1 gives 1/10. With
    // 0.01, 22/7 will do for pi, being off by about 0.0013.
    const struct {
        double value, tolerance;
        rational expected;
    } cases[] = {
        {0.46986728582451703, 1e-6, {460, 979}},
        {3.14159265358979, 0.01, {22, 7}},
        {-3.14159265358979, 1e-6, {-355, 113}},
        {0.25, 0, {1, 4}},
        {0.1, 0, {1, 10}},
        {5, 0, 5},
        {1e-300, 0, 0},
    };
    for (const auto& [value, tolerance, expected] : cases)
        EXPECT_EQ(rational(value, tolerance), expected) << value;
    EXPECT_EQ(ThrownError([] { rational(NAN, 0.1); }), "InternalError");
    EXPECT_EQ(ThrownError([] { rational(1e19, 0.1); }), "InternalError");
}

// The common denominator of these fractions has some 40 digits.
TEST(Rational, LongSumsStayPrecise)
{
    rational sum;
    double expected = 0;
    for (int i = 1; i <= 100; ++i) {
        sum = sum + rational(1, i);
        expected += 1.0 / i;
    }
    EXPECT_NEAR(sum.ToDouble(), expected, 1e-14);
    // 2 * LLONG_MAX is out of range, but the reduced result fits. In the next check the result
    // itself doesn't fit, which is an error and not a loss of precision.
    EXPECT_EQ(rational(LLONG_MAX, 2) * 2, LLONG_MAX);
    EXPECT_EQ(ThrownError([] { rational(LLONG_MAX) * 2; }), "InternalError");
}

TEST(Rounding, HalvesGoAwayFromZero)
{
    EXPECT_EQ(Vtl::Round(2.5), 3);
    EXPECT_EQ(Vtl::Round(-2.5), -3);
    EXPECT_EQ(Vtl::RoundDiv(5, 2), 3);
    EXPECT_EQ(Vtl::RoundDiv(-5, 2), -3);
    EXPECT_EQ(Vtl::RoundDiv(-4, 3), -1);
    EXPECT_EQ(Vtl::RoundDiv(-5, 3), -2);
}

TEST(Rounding, MulDiv)
{
    // -1 stands for a zero divisor and for a quotient beyond int, though it is an ordinary
    // quotient as well.
    const struct {
        int a, b, c, expected;
    } cases[] = {
        {5, 1, 2, 3},
        {-5, 1, 2, -3},
        {5, 1, -2, -3},
        {-5, 1, -2, 3},
        {INT_MAX, INT_MAX, INT_MAX, INT_MAX},
        {INT_MIN, 1, INT_MIN, 1},
        {INT_MAX, 2, 1, -1},
        {7, 7, 0, -1},
    };
    for (const auto& [a, b, c, expected] : cases)
        EXPECT_EQ(Vtl::MulDiv(a, b, c), expected) << a << " * " << b << " / " << c;
}
