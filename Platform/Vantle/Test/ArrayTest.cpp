/*
 * Checks the operations that CArray adds to a vector: growth, gaps, copying, deletion and the
 * checks of positions. Each test builds a small array and compares the whole content afterwards,
 * so elements that moved wrongly show up too. The last test covers the order in which
 * CPointerArray deletes its objects.
 */
#include "Platform/Vantle/Array.h"

#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <climits>

using CNumbers = Vtl::CArray<int>;

TEST(Array, Grow)
{
    // The capacity starts at 8, stays if it suffices, and otherwise grows by half, from 20 to 30,
    // unless more is asked for.
    const struct {
        int before, n, after;
    } cases[] = {{0, 1, 8}, {20, 20, 20}, {20, 21, 30}, {20, 100, 100}};
    for (const auto& [before, n, after] : cases) {
        CNumbers array;
        array.Reserve(before);
        array.Grow(n);
        EXPECT_EQ(static_cast<int>(array.capacity()), after) << before << " to " << n;
    }
}

TEST(Array, AppendArray)
{
    CNumbers array{1, 2};
    array.AppendArray({3});
    // The source is the very array that grows, so its elements must survive the move to new
    // memory.
    array.AppendArray(array);
    EXPECT_EQ(array, (CNumbers{1, 2, 3, 1, 2, 3}));
}

TEST(Array, OpenGap)
{
    CNumbers array{1, 2, 3};
    // Takes the position and the new size: 2 and 3 move to the end, and the two places between are
    // zeroed.
    array.OpenGap(1, 5);
    EXPECT_EQ(array, (CNumbers{1, 0, 0, 2, 3}));
    array.OpenGap(5, 6);
    EXPECT_EQ(array, (CNumbers{1, 0, 0, 2, 3, 0}));
}

TEST(Array, CopyTo)
{
    CNumbers array{1, 2, 3}, target{4};
    target.Reserve(100);
    array.CopyTo(target);
    EXPECT_EQ(target, array);
    // The copy doesn't keep the room for 100 that the target had reserved.
    EXPECT_EQ(target.capacity(), 3u);
    target.CopyTo(target);
    EXPECT_EQ(target, array);
}

TEST(Array, DeleteAt)
{
    CNumbers array{1, 2, 3, 4, 5};
    array.DeleteAt(1, 2);
    array.DeleteAt(2);
    // Only two elements are left here. Position 2 is the end, which is allowed when nothing is
    // deleted.
    array.DeleteAt(2, 0);
    EXPECT_EQ(array, (CNumbers{1, 4}));
}

TEST(Array, PositionsOutside)
{
    CNumbers array{1, 2, 3};
    // Position 4 is refused even for a count of 0, and 1 + INT_MAX must not slip through by
    // overflowing.
    const std::function<void()> cases[] = {
        [&] { array[3] = 0; },
        [&] { array[-1] = 0; },
        [&] { array[INT_MIN] = 0; },
        [&] { array.DeleteAt(-1); },
        [&] { array.DeleteAt(3); },
        [&] { array.DeleteAt(4, 0); },
        [&] { array.DeleteAt(1, -1); },
        [&] { array.DeleteAt(1, INT_MAX); },
        [&] { array.OpenGap(4, 5); },
        [&] { array.OpenGap(0, 2); },
        [&] { array.SetSize(-1); },
    };
    for (const auto& outside : cases)
        EXPECT_EQ(ThrownError(outside), "InternalError") << "case " << &outside - cases;
    EXPECT_EQ(array, (CNumbers{1, 2, 3}));
}

// What dies later may still ask what was added before it.
TEST(Array, DeletesAllFromLastToFirst)
{
    struct CNote {
        char name;
        std::string& died;
        ~CNote() { died += name; }
    };
    std::string died;
    Vtl::CPointerArray<CNote> array;
    for (const char name : {'a', 'b', 'c'})
        array.emplace_back(new CNote{name, died});
    array.DeleteAll();
    EXPECT_EQ(died, "cba");
}
