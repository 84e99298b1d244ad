/*
 * Fixes the exact order that QuickSort leaves, equal elements included, so a change of the
 * algorithm shows even where the result is still sorted. The expectations tell arrays of up to
 * eight elements, sorted by selecting the greatest, from longer ones, which are first split around
 * a pivot.
 */
#include "Platform/Vantle/Sort.h"

#include <gtest/gtest.h>

#include <numeric>
#include <random>
#include <sstream>

namespace {

// Sorts words by their first letter only; the second tells which of the equal ones is where.
std::string sorted(const std::string& text)
{
    std::istringstream stream(text);
    Vtl::CArray<std::string> words{std::istream_iterator<std::string>(stream), {}};
    Vtl::QuickSort(words, [](const std::string& a, const std::string& b) { return a[0] < b[0]; });
    std::string result;
    for (const std::string& word : words)
        result += (result.empty() ? "" : " ") + word;
    return result;
}

}

TEST(Sort, OrderOfEqualElements)
{
    // The nine equal words show the split: the middle 1e goes to the front; then b and i, c and h,
    // d and g, a and f change places, as the scans from both sides stop at equal elements; at last
    // 1e changes places with 1f.
    const struct {
        const char *what, *before, *after;
    } cases[] = {
        {"nothing", "", ""},
        {"one", "1a", "1a"},
        {"up to eight: the greatest changes places with the last", "3a 1b 1c", "1c 1b 3a"},
        {"up to eight: of the greatest, the last stays last", "1a 2b 2c 0d", "0d 1a 2b 2c"},
        {"eight: equal ones stay", "1a 1b 1c 1d 1e 1f 1g 1h", "1a 1b 1c 1d 1e 1f 1g 1h"},
        {"more: equal ones change places, too", "1a 1b 1c 1d 1e 1f 1g 1h 1i", "1f 1i 1h 1g 1e 1a 1d 1c 1b"},
        {"more: both parts go on by selection", "5a 3b 8c 5d 5e 1f 9g 5h 2i", "1f 2i 3b 5h 5e 5a 5d 8c 9g"},
        {"more: the pivot is the greatest", "1a 2b 3c 4d 9e 5f 6g 7h 8i", "1a 2b 3c 4d 5f 6g 7h 8i 9e"},
        {"more: the pivot is the least", "1a 2b 3c 4d 0e 5f 6g 7h 8i", "0e 1a 2b 3c 4d 5f 6g 7h 8i"},
    };
    for (const auto& [what, before, after] : cases)
        EXPECT_EQ(sorted(before), after) << what;
}

TEST(Sort, LongArrays)
{
    Vtl::CArray<int> numbers(1000), expected(1000);
    std::iota(expected.begin(), expected.end(), 0);
    numbers = expected;
    // The fixed seed makes a failure repeatable.
    std::shuffle(numbers.begin(), numbers.end(), std::mt19937(1));
    Vtl::QuickSort(numbers);
    EXPECT_EQ(numbers, expected);
    Vtl::QuickSort(numbers);
    EXPECT_EQ(numbers, expected);
}

TEST(Sort, AscendingPtrByMember)
{
    struct CNode {
        int Length;
    } nodes[] = {{3}, {1}, {2}};
    // The pointers start in the order of their addresses, so comparing the pointers themselves
    // would change nothing.
    Vtl::CArray<CNode*> array{&nodes[0], &nodes[1], &nodes[2]};
    Vtl::QuickSort(array, Vtl::AscendingPtrByMember<&CNode::Length>());
    EXPECT_EQ(array, (Vtl::CArray<CNode*>{&nodes[1], &nodes[2], &nodes[0]}));
}
