/*
 * Checks how FindLevel picks, from weighted values, the group with the most weight that fits into
 * the spread, and returns the value where half of that weight is reached.
 */
#include "Platform/Document/Src/PageObjects/Levels.h"

#include <gtest/gtest.h>

#include <vector>

using Velmora::CWeightedValue;
using Velmora::PageObjects::FindLevel;

TEST(Levels, FindLevel)
{
    // In the third case 10 to 12 weighs 6 and 12 to 13 only 5. Half of 6 is reached at 10 already,
    // so the level is 10 with a weight of 6; the 13 is left out.
    const struct {
        const char* what;
        std::vector<CWeightedValue> values;
        CWeightedValue level;
    } cases[] = {
        {"no values", {}, {0, 0}},
        {"the heaviest group wins, not the largest", {{1, 1}, {2, 1}, {3, 1}, {20, 5}}, {20, 5}},
        {"a group may be as wide as the spread, no wider", {{10, 3}, {12, 3}, {13, 2}}, {10, 6}},
        {"half of the weight is reached at the lower value", {{10, 3}, {11, 3}}, {10, 6}},
        {"of equal groups the first", {{10, 4}, {30, 4}}, {10, 4}},
    };
    for (const auto& [what, values, level] : cases) {
        SCOPED_TRACE(what);
        const CWeightedValue found = FindLevel(values, /*spread*/ 2);
        EXPECT_EQ(found.Value, level.Value);
        EXPECT_EQ(found.Weight, level.Weight);
    }
}
