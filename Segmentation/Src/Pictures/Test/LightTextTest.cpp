/*
 * Checks IsNoise on one word fragment whose run counts are set by hand, so no image is needed.
 */
#include "Pictures/LightText.h"

#include <gtest/gtest.h>

using namespace Velmora;

// The picture is 300 x 200 pixels.
TEST(LightText, IsNoise)
{
    // Random dots on half of 60000 pixels give about 60000 / 4 = 15000 runs each way. Lines across
    // have many runs in one direction only, and the corner is as dense as the first case but fills
    // just a sixth of the picture.
    const struct {
        const char* what;
        CSRect drawing;
        int horzRuns, vertRuns;
        bool isNoise;
    } cases[] = {
        {"each second pixel at random", {0, 0, 300, 200}, 15000, 15000, true},
        {"a dark ground with a page of light text", {0, 0, 300, 200}, 4000, 5000, false},
        {"dense lines across", {0, 0, 300, 200}, 100, 30000, false},
        {"noise in a corner", {0, 0, 100, 100}, 2500, 2500, false},
    };
    for (const auto& [what, drawing, horzRuns, vertRuns, isNoise] : cases) {
        SCOPED_TRACE(what);
        const Vtl::CPtr<CRasterObjectInfo> ink(new CRasterObjectInfo);
        ink->HorzRuns = horzRuns;
        ink->VertRuns = vertRuns;
        const Vtl::CPtr<CWordFragment> word(new CWordFragment(drawing));
        word->RasterInfo = ink;
        CWordFragments words;
        words.Add(word);
        EXPECT_EQ(IsNoise(words, {0, 0, 300, 200}), isNoise);
    }
}
