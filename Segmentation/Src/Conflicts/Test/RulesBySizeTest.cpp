/*
 * Checks pairs in which size and quality are set against each other, with limits that differ by
 * the types of the two objects. The winner is named first in each case, and Wins confirms the
 * result for both orders.
 */
#include "Conflicts/Test/Rivals.h"

#include <gtest/gtest.h>

using namespace Test;

TEST(ConflictRules, TheHeavierOneStays)
{
    const Velmora::CPagePtr page = CPlacedPage().Create();
    const CSRect place(100, 100, 200, 200), half(100, 100, 150, 200), huge(0, 0, 30000, 30000);
    // The large chart weighs 10,000 pixels times 513, just over the 5,000 times 1024 of the
    // agglomerate. The huge place has 900 million pixels, so its product with the quality doesn't
    // fit into 32 bits. A mark needs half of the best quality: 512 beats a picture, 511 loses even
    // to one of quality 1.
    const struct {
        const char* what;
        CObjectPtr winner, loser;
    } cases[] = {
        {"a table as heavy", MakeTable(page, place, 500), MakeAgglomerate(page, place, 500)},
        {"a table of three quarters", MakeAgglomerate(page, place), MakeTable(page, place, 768)},
        {"a table that fills a huge scan", MakeTable(page, huge), MakeAgglomerate(page, huge)},
        {"a chart as heavy", MakeAgglomerate(page, place, 500), MakeChart(page, place, 500)},
        {"a chart twice as large", MakeChart(page, place, 513), MakeAgglomerate(page, half)},
        {"a window on its ground", MakeScreenshot(page, place, {.HeaderHeight = 20, .IsStrip = true}),
            MakeAgglomerate(page, place, 500)},
        {"a picture in an agglomerate", MakeAgglomerate(page, place, 1), MakePicture(page, place)},
        {"a picture that reaches out of it", MakePicture(page, place, 1), MakeAgglomerate(page, half)},
        {"a mark of half the picture's weight", MakeMark(page, place, 512), MakePicture(page, place)},
        {"a weaker one", MakePicture(page, place, 1), MakeMark(page, place, 511)},
        {"a mark in a table", MakeTable(page, half, 1), MakeMark(page, place)},
    };
    for (const auto& [what, winner, loser] : cases) {
        SCOPED_TRACE(what);
        EXPECT_TRUE(Wins(page, *winner, *loser));
    }
}
