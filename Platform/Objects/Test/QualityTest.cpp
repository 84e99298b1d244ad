/*
 * Pins down the arithmetic of qualities, which run from 0 to 1024 with a separate unknown value,
 * and of fuzzy intervals, which yield such qualities. Combining leaves unknown values out, while
 * direct arithmetic with them is an error. Most expected numbers depend on the direction of
 * rounding, so a change of rounding shows up here.
 */
#include "Platform/Objects/FuzzyInterval.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;

TEST(Quality, Combine)
{
    const CQuality unknown;
    const struct {
        const char* what;
        Vtl::CArray<CQualityPerPiece> pieces;
        int arithmetic, geometric;
    } cases[] = {
        {"none", {}, -1024, -1024},
        {"only unknown ones", {{unknown, 5}}, -1024, -1024},
        {"one keeps its value", {{CQuality(499), 7}}, 499, 499},
        {"weights", {{CQuality(1024), 1}, {CQuality(256), 3}}, 448, 362}, // 1024 * (1 / 4) ^ (3 / 4) = 362.04
        {"an unknown one spoils nothing", {{CQuality(600), 1}, {unknown, 100}}, 600, 600},
        {"without weight among others", {{CQuality(600), 1}, {CQuality(0), 0}, {CQuality(0), -3}}, 600, 600},
        {"all without weight", {{CQuality(1024), 0}, {CQuality(256), -1}}, 640, 512},
        {"all known ones without weight", {{CQuality(1024), 0}, {CQuality(256), 0}, {unknown, 9}}, 640, 512},
        {"rounded down and to nearest", {{CQuality(1000), 1}, {CQuality(1001), 3}}, 1000, 1001}, // both 1000.75
        {"a worst one", {{CQuality(1024), 99}, {CQuality(0), 1}}, 1013, 0},
        {"more than 32 bits", {{CQuality(1000), 1'000'000'000}, {CQuality(1000), 1'200'000'000}}, 1000, 1000},
    };
    for (const auto& [what, pieces, arithmetic, geometric] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(CQuality::CombineQualities(pieces).Value(), arithmetic);
        EXPECT_EQ(CQuality::CombineGeometricQualities(pieces).Value(), geometric);
    }
    EXPECT_EQ(CQuality::CombineQualities(CQuality(1024), 1, CQuality(256), 3), 448);
    EXPECT_EQ(CQuality::CombineGeometricQualities(CQuality(1024), 1, CQuality(256), 3), 362);
}

TEST(Quality, Arithmetic)
{
    EXPECT_EQ(CQuality(512) * CQuality(512), 256);
    // 1023 * 1023 / 1024 gives 1022, and 1022 * 1023 / 1024 gives 1021.
    EXPECT_EQ(CQuality(1023) * CQuality(1023) * CQuality(1023), 1021); // each product is rounded down
    // The operator joins two chances: 512 + 512 - 256 = 768.
    EXPECT_EQ(CQuality(512) | CQuality(512), 768);
    EXPECT_EQ(QualityOfRatio(2, 3), 682);
    // Both numbers are beyond 32 bits, so the ratio has to be worked out in a wider type.
    EXPECT_EQ(QualityOfRatio(3'000'000'000, 4'000'000'000), 768);
    EXPECT_EQ(InterpolateByQuality(-10, 10, CQuality(256)), -5);
    EXPECT_EQ(InterpolateByQuality(0, 3, CQuality(512)), 2); // half away from zero
    EXPECT_EQ(InterpolateByQuality(0, 2'000'000'000, CQuality(1024)), 2'000'000'000);
    EXPECT_EQ(QualityDifference(CQuality(3), CQuality(10)), 7);
}

TEST(Quality, Misuse)
{
    const CQuality unknown, half(512);
    // This reads like a declaration of a pointer but is a product, since unknown is a variable
    // here.
    EXPECT_EQ(ThrownError([&] { unknown* CQuality::BestQuality; }), "InternalError");
    EXPECT_EQ(ThrownError([&] { unknown.ToDouble(); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { QualityDifference(unknown, half); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { InterpolateByQuality(0, 1, unknown); }), "InternalError");
    // The bounds have to be in ascending order, even though the quality is valid.
    EXPECT_EQ(ThrownError([&] { InterpolateByQuality(2, 1, half); }), "InternalError");
    // A ratio needs a nonzero denominator and must lie between 0 and 1, as the next two calls
    // show.
    EXPECT_EQ(ThrownError([&] { QualityOfRatio(0, 0); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { QualityOfRatio(3, 2); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { QualityOfRatio(-1, 2); }), "InternalError");
}

TEST(FuzzyInterval, GetMembership)
{
    // Membership rises from 0 to 10, is full up to 20 and falls until 60: at 30 it is 30 / 40 of
    // 1024, which is 768.
    const CFuzzyIntervalBase<int> ints(0, 10, 20, 60);
    for (const auto& [x, membership] : {std::pair(0, 0), {5, 512}, {10, 1024}, {20, 1024}, {30, 768}, {60, 0}, {99, 0}})
        EXPECT_EQ(ints.GetMembership(x), membership) << x;

    // Both slopes are steps. At 10 the lower bound wins over the full part, and a last bound that
    // lies before 20 doesn't shorten the full part.
    const CFuzzyIntervalBase<int> steep(10, 10, 20, 15);
    for (const auto& [x, membership] : {std::pair(10, 0), {11, 1024}, {20, 1024}, {21, 0}})
        EXPECT_EQ(steep.GetMembership(x), membership) << x;

    const CFuzzyIntervalBase<Vtl::rational> rationals({-1, 3}, 0, {1, 2}, {2, 3});
    // -1/12 is 1/4 above the lower bound of -1/3, three quarters of the rise of 1/3.
    EXPECT_EQ(rationals.GetMembership({-1, 12}), 768);
    EXPECT_EQ(rationals.GetMembership({7, 12}), 512);
    // The full part would end before it begins, which is refused.
    EXPECT_EQ(ThrownError([&] { CFuzzyIntervalBase<int>(0, 2, 1, 3); }), "InternalError");
}
