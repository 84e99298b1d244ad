/*
 * Checks four operations on an edge: filling notches, adding a margin, smoothing within a limit
 * and repairing crossings. Edges are written as strings with one digit for each position;
 * profile() turns them into runs and digits() turns the result back, so a failure shows both
 * shapes as text. Values must therefore stay within 0 to 9 once the sign is applied.
 */
#include "Text/Regions/EdgeSmoothing.h"

#include <gtest/gtest.h>

using namespace Velmora::RegionForming;

namespace {

// A digit for each position.
CEdgeProfile profile(const std::string& digits, int sign = 1)
{
    const int count = static_cast<int>(digits.size());
    CEdgeProfile result({0, count}, 0);
    for (int i = 0; i < count; ++i)
        result.Set({i, i + 1}, sign * (digits[i] - '0'));
    return result;
}

std::string digits(const CEdgeProfile& profile, int sign = 1)
{
    std::string result;
    for (int i = 0; i < profile.GetRunCount(); ++i) {
        const auto [positions, value] = profile.GetRun(i);
        result.append(positions.Length(), static_cast<char>('0' + sign * value));
    }
    return result;
}

}

TEST(EdgeSmoothing, FillNotches)
{
    // The arguments 3 and 2 are the greatest width and the least depth of a notch that is filled.
    // In 51304 the three positions after the 5 rise to 5, the value on their left, although the 4
    // that closes them is lower.
    const struct {
        const char *what, *edge, *filled;
    } cases[] = {
        {"just deep and narrow enough", "53335", "55555"},
        {"too wide", "533335", "533335"},
        {"too shallow", "5445", "5445"},
        {"uneven ground, closed by less than the rim", "51304", "55554"},
        {"each is level with its own rim", "518180", "558880"},
        {"open to the end", "5533", "5533"},
        {"a small one in one that is too wide", "95515559", "95555559"},
    };
    for (const auto& [what, edge, filled] : cases)
        EXPECT_EQ(digits(FillNotches(profile(edge), 3, 2)), filled) << what;
}

TEST(EdgeSmoothing, MarginGoesAroundCornersWhereTheLimitAllows)
{
    EXPECT_EQ(digits(AddMargin(profile("000050000"), profile("999999999"), 2)), "222777722");
    EXPECT_EQ(digits(AddMargin(profile("000050000"), profile("199965999"), 2)), "122662622");
}

TEST(EdgeSmoothing, SmoothEdge)
{
    const struct {
        const char *what, *edge, *limit, *smooth;
    } cases[] = {
        {"straight along the outermost point", "13251", "99999", "55555"},
        {"the line may touch the limit", "13251", "59999", "55555"},
        {"a step outwards comes as late as it can", "22222666", "33999999", "22222666"},
        {"a step inwards comes early", "66222222", "99999933", "66622222"},
        {"the corridor jumps", "22226666", "33339999", "22222666"},
        {"in and out again", "7711111777", "9999399999", "7771111777"},
    };
    for (const auto& [what, edge, limit, smooth] : cases)
        EXPECT_EQ(digits(SmoothEdge(profile(edge), profile(limit))), smooth) << what;
}

TEST(EdgeSmoothing, CrossingIsRepairedUnlessItReachesTheEnd)
{
    // The left edge is stored negated, so its digits show where it stands. At the second position
    // left 8 lies beyond right 1, at the third 9 beyond 0; both positions take 2 and 6 from the
    // fourth. Equal edges, 5 and 5, don't cross.
    CEdgeProfile left = profile("1892559", -1), right = profile("5106550");
    RepairCrossings(left, right);
    EXPECT_EQ(digits(left, -1), "1222559");
    EXPECT_EQ(digits(right), "5666550");
}
