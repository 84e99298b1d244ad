/*
 * Checks & and | of rectangles in both orders, since an empty operand may stand on either side.
 */
#include "Platform/Vantle/Rect.h"

#include <gtest/gtest.h>

using Vtl::CRect;

TEST(Rect, IntersectionAndUnion)
{
    // Right and bottom lie outside, so rectangles that only touch share nothing. An empty result
    // equals a default CRect, and an empty operand, {7, 2, 4, 8} included, doesn't widen a union.
    const CRect none;
    const struct {
        const char* what;
        CRect a, b, common, around;
    } cases[] = {
        {"crossing", {0, 0, 10, 10}, {5, -5, 20, 8}, {5, 0, 10, 8}, {0, -5, 20, 10}},
        {"touching", {0, 0, 10, 10}, {10, 0, 20, 10}, none, {0, 0, 20, 10}},
        {"diagonal", {0, 0, 2, 2}, {3, 3, 5, 5}, none, {0, 0, 5, 5}},
        {"without width", {1, 1, 3, 3}, {50, 0, 50, 9}, none, {1, 1, 3, 3}},
        {"sides exchanged", {0, 0, 10, 10}, {7, 2, 4, 8}, none, {0, 0, 10, 10}},
        {"both empty", {5, 5, 5, 9}, {7, 7, 6, 6}, none, none},
    };
    for (const auto& [what, a, b, common, around] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(a & b, common);
        EXPECT_EQ(b & a, common);
        EXPECT_EQ(a | b, around);
        EXPECT_EQ(b | a, around);
    }
}
