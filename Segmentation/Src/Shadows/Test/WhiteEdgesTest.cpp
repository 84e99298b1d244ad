/*
 * Checks the scores that single features, picked by name, give when two rectangles of a page are
 * compared. One test widens the frame of the page, the other puts an object beyond the kept part.
 * The second runs each case twice, once mirrored, so the left feature and the right one have to
 * agree on the same numbers.
 */
#include "Shadows/Test/ComparedPage.h"

namespace Velmora {

TEST(WhiteEdges, Frame)
{
    ::Test::CComparedPage page;
    const CSRect kept(100, 100, 900, 500);
    EXPECT_EQ(page.Compare("ScoreByWhiteFrameWidth", kept, kept), 0);
    page.FrameWidth = 10;
    EXPECT_EQ(page.Compare("ScoreByWhiteFrameWidth", kept, kept), 25);
    page.FrameWidth = 50; // more than two text heights
    EXPECT_EQ(page.Compare("ScoreByWhiteFrameWidth", kept, kept), 100);
}

TEST(WhiteEdges, Isolation)
{
    // The first keeps 800 columns, the second also the 200 beyond with something in the outer 50.
    const struct {
        const char* what;
        // The dark edge gets (150 - 20) / (180 - 20) = 0.8125, which a double holds exactly.
        double score;
        CSRect object = {950, 0, 1000, 600};
        int textQuality = 0;
        bool isRule = false;
    } cases[] = {
        {"a dark edge", .8125}, // 150 white columns, between 20 and 180
        {"a thin rule", 0, {990, 0, 992, 600}, 0, true},
        {"text", 0, {950, 0, 1000, 100}, 1024},
        {"nothing", 0, {}},
        {"far from the cut", 0, {800, 0, 900, 600}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        for (const bool isAtLeft : {false, true}) {
            const auto mirror = [&](const CSRect& rect) {
                // Left and right change places, so the rectangle stays in order: the columns 950
                // to 1000 become 0 to 50.
                return isAtLeft ? CSRect(1000 - rect.right, rect.top, 1000 - rect.left, rect.bottom) : rect;
            };
            ::Test::CComparedPage page;
            if (test.isRule)
                page.AddRule(mirror(test.object));
            else if (!test.object.IsEmpty())
                page.Add(mirror(test.object), test.textQuality);
            const CSRect kept = mirror({0, 0, 800, 600});
            // Indexed by isAtLeft, so the right feature comes first.
            const char* const features[] = {
                "ScoreByWhiteIsolationByRightIsolation", "ScoreByWhiteIsolationByLeftIsolation"};
            EXPECT_EQ(page.Compare(features[isAtLeft], kept, {0, 0, 1000, 600}), test.score);
            // The feature of the other side must not react.
            EXPECT_EQ(page.Compare(features[!isAtLeft], kept, {0, 0, 1000, 600}), 0);
        }
    }
}

}
