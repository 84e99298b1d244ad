/*
 * Checks that the mean width of a character is taken over the ink of all lines together, and is -1
 * without ink.
 */
#include "Lines/LineTools.h"

#include "Toolset/Test/PlacedWords.h"

#include <gtest/gtest.h>

using namespace Test;
using namespace Velmora;

TEST(LineTools, MeanCharWidthPoolsTheInkOfAllLines)
{
    const auto widthOf = [](const Vtl::CArray<Vtl::CPtr<CWordFragment>>& words) {
        Vtl::CArray<Vtl::CPtr<CLineFragment>> lines;
        for (const auto& word : words)
            lines.Add(new CLineFragment(word));
        return LineTools::CalculateMeanCharWidth(lines);
    };
    const auto hair = PlaceLetters({{0, 0, 1, 10}}), block = PlaceLetters({{0, 0, 20, 20}});
    const Vtl::CPtr<CWordFragment> withoutInk = new CWordFragment({0, 0, 50, 10});
    EXPECT_EQ(widthOf({}), -1);
    EXPECT_EQ(widthOf({withoutInk}), -1);
    EXPECT_EQ(widthOf({hair}), 1);
    // The ink is 1 * 10 + 20 * 20 = 410 pixels and the sides add up to 1 + 10 + 20 + 20 = 51,
    // which gives 8.
    EXPECT_EQ(widthOf({hair, withoutInk, block}), 410 / 51);
}
