/*
 * Checks CDynamicBitSet, a set of non-negative numbers that grows as needed, and CEnumSet, its
 * counterpart for the values of one enumeration. The helpers setOf and members turn lists of
 * numbers into sets and back, so most results are compared as plain lists. The cases lie around
 * multiples of 32 and 64 and where two sets differ in length.
 */
#include "Platform/Vantle/BitSet.h"

#include "Platform/Vantle/Array.h"
#include "Platform/Vantle/EnumSet.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <climits>

namespace {

using CNumbers = Vtl::CArray<int>;

Vtl::CDynamicBitSet setOf(const CNumbers& numbers)
{
    Vtl::CDynamicBitSet set;
    for (const int number : numbers)
        set.Set(number);
    return set;
}

CNumbers members(const Vtl::CDynamicBitSet& set)
{
    CNumbers result;
    // Next gives the first member after its argument and -1 when none is left, so -1 serves both
    // as start and as end.
    for (int i = set.Next(-1); i != -1; i = set.Next(i))
        result.Add(i);
    return result;
}

}

TEST(BitSet, WalksBothWays)
{
    const CNumbers numbers{0, 31, 32, 63, 64, 200, 255};
    const Vtl::CDynamicBitSet set = setOf(numbers);
    EXPECT_EQ(members(set), numbers);
    CNumbers backwards;
    // Prev accepts a start far beyond the last member.
    for (int i = set.Prev(INT_MAX); i != -1; i = set.Prev(i))
        backwards.Add(i);
    EXPECT_EQ(backwards, CNumbers(numbers.rbegin(), numbers.rend()));
    EXPECT_EQ(set.Next(INT_MAX), -1);
    EXPECT_EQ(Vtl::CDynamicBitSet().Prev(INT_MAX), -1);
}

TEST(BitSet, Ranges)
{
    const struct {
        int from, count;
    } cases[] = {{0, 0}, {5, 1}, {0, 64}, {63, 2}, {60, 140}, {64, 64}};
    for (const auto& [from, count] : cases) {
        SCOPED_TRACE(testing::Message() << from << ", " << count);
        Vtl::CDynamicBitSet set;
        set.SetRange(from, count);
        EXPECT_EQ(set.Count(), count);
        EXPECT_EQ(set.Next(-1), count > 0 ? from : -1);
        EXPECT_EQ(set.Prev(INT_MAX), count > 0 ? from + count - 1 : -1);
        // Flipping clears the range and sets all around it. For {5, 1} the numbers 0 to 105 are
        // flipped and 5 drops out, which leaves 105 members, that is from + 100.
        set.FlipRange(0, from + count + 100);
        EXPECT_EQ(set.Count(), from + 100);
        // With a count of 0 nothing was set before, so the flip has put from into the set.
        EXPECT_FALSE(set.Has(from) && count > 0);
        EXPECT_TRUE(set.Has(from + count));
    }
}

TEST(BitSet, SetsOfDifferentLength)
{
    const Vtl::CDynamicBitSet shorter = setOf({1, 2}), longer = setOf({2, 3, 100});
    EXPECT_EQ(members(shorter & longer), CNumbers{2});
    EXPECT_EQ(members(longer & shorter), CNumbers{2});
    // Both orders, so that the left side is once the shorter and once the longer set.
    for (const auto& [a, b] : {std::pair(shorter, longer), std::pair(longer, shorter)}) {
        Vtl::CDynamicBitSet both = a;
        EXPECT_EQ(members(both |= b), (CNumbers{1, 2, 3, 100}));
        // 2 is the one member the sets share, so taking b away again leaves a without it.
        EXPECT_EQ(both -= b, a.CopyWithout(2));
    }
    EXPECT_EQ(setOf({1, 100}).CopyWithout(100), setOf({1}));
    // A set that once held 100 must equal one that never did, whichever side it stands on.
    EXPECT_EQ(setOf({1}), setOf({1, 100}).CopyWithout(100));
    EXPECT_NE(setOf({1}), setOf({1, 100}));
    EXPECT_TRUE(setOf({100}).CopyWithout(100).IsEmpty());
}

TEST(BitSet, NegativeNumbers)
{
    Vtl::CDynamicBitSet set = setOf({0, 63});
    EXPECT_FALSE(set.Has(-1));
    EXPECT_EQ(set.Next(-5), 0);
    EXPECT_EQ(set.Prev(-5), -1);
    // Asking for a negative number or clearing it does nothing; only adding or flipping is an
    // error.
    set.Clear(-1);
    EXPECT_EQ(set.Count(), 2);
    EXPECT_EQ(ThrownError([&] { set.Set(-1); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { set.SetRange(-1, 2); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { set.FlipRange(1, -1); }), "InternalError");
    // 2 + INT_MAX overflows an int and must be noticed before any bit is set.
    EXPECT_EQ(ThrownError([&] { set.SetRange(2, INT_MAX); }), "InternalError");
}

TEST(EnumSet, HoldsValuesOfItsOwnEnumeration)
{
    enum TMetal { Iron, Tin, Gold };
    enum TWood { Oak };
    using CMetals = Vtl::CEnumSet<TMetal>;
    constexpr CMetals noble = Gold, common{Iron, Tin};
    // Plain enumerations convert to int by themselves, so a set that accepted an int would accept
    // foreign values as well.
    static_assert(!std::is_convertible_v<TWood, CMetals> && !std::is_convertible_v<int, CMetals>);
    static_assert(!std::is_convertible_v<Vtl::CEnumSet<TWood>, CMetals>);

    EXPECT_TRUE(common.Has(Tin) && !common.Has(Gold) && !common.HasAny(noble) && common.HasAny({Tin, Gold}));
    // Iron, Tin and Gold are 0, 1 and 2, so their bits are 1 + 2 + 4 = 7.
    EXPECT_EQ((common | noble).GetBits(), 7u);
    EXPECT_EQ(((common | noble) - CMetals{Tin, Gold}), CMetals(Iron));
    EXPECT_TRUE((common & noble).IsEmpty());
}
