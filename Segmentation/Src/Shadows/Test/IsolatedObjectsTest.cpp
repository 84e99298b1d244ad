/*
 * Puts one solid object into the left 300 pixels, which only the first of two hypotheses keeps,
 * and checks the vote it earns. The later rows change the object or its surroundings so that the
 * vote falls to 0.
 */
#include "Shadows/Test/ComparedPage.h"

namespace Velmora {

// 8 x 8 heights of the text are 25,600 square pixels; 12,000 are nothing, 40,000 the full vote.
TEST(IsolatedObjects, Keep)
{
    const struct {
        const char* what;
        double vote;
        // 160 x 160 pixels give (25,600 - 12,000) / (40,000 - 12,000) = 0.486, so 49.
        CSRect object = {50, 200, 210, 360}, ink = {};
        bool isHole = false;
    } cases[] = {
        {"an emblem", 49},
        {"it reaches into what both keep", 0, {150, 200, 310, 360}},
        {"as flat as text", 0, {50, 200, 290, 240}},
        {"ink close to it", 0, {50, 200, 210, 360}, {220, 200, 230, 360}},
        {"a punch hole", 0, {50, 200, 210, 360}, {}, true},
    };
    for (const auto& [what, vote, object, ink, isHole] : cases) {
        SCOPED_TRACE(what);
        ::Test::CComparedPage page;
        const auto word = page.AddSolid(object);
        if (isHole)
            page.Objects.PunchHypotheses.Add({object, {&*word}, CQuality::BestQuality});
        if (!ink.IsEmpty()) {
            // The transposed copy is made from this image, so the ink has to be painted first.
            page.Objects.NonTextImage =
                ImageWrapper::PaintRegions(*page.Objects.NonTextImage, *Image::CreateRegion(ink), {.Light = 0});
            page.Objects.TransposedNonTextImage = ImageWrapper::TransposeBWImage(*page.Objects.NonTextImage);
        }
        EXPECT_EQ(page.Compare("ScoreByIsolatedObjects", {0, 0, 1000, 600}, {300, 0, 1000, 600}), vote);
    }
}

}
