/*
 * Draws a column of text with a striped area to its right, and checks that the hypothesis which
 * keeps this area gets the vote if the area looks like a picture, and gets none for a dark edge or
 * a narrow strip.
 */
#include "Shadows/Comparators/PicturesOnSide.h"

#include "Toolset/Test/Canvas.h"

namespace Velmora {

TEST(PicturesOnSide, AreNoDarkEdges)
{
    const struct {
        const char* what;
        // Every third of 60 bands gets this darkness and the others 230, so 230 makes one evenly
        // dark area.
        int darkness; // of the stripes between light ones
        double left;  // of the picture; the text ends at 260 points
        int vote;
    } cases[] = {
        {"a picture", 20, 300, 100},
        {"a dark edge", 230, 300, 0},
        {"too narrow for a picture", 20, 385, 0},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        ::Test::CCanvas canvas(400, 300, 150);
        canvas.DrawColumn(30, 260, 40, 18, 13);
        canvas.Paint(test.left, 0, 400, 300,
            [&](double, double y) { return static_cast<int>(60 * y) % 3 == 0 ? test.darkness : 230; });
        const CPagePtr page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray));
        CShadowContextObjects objects;
        objects.TextHeight = 20;
        const CShadowComparisonContext context(
            page->GetIntermediateRegion(), page, /*recognizer*/ nullptr, /*useRegionBounds*/ false, objects, {});

        // At 150 dpi the cut at 600 pixels is at 288 points, between the end of the text at 260
        // and the picture.
        const CSRect &whole = page->GetContent()->GetPageRect(), text(0, 0, 600, whole.bottom);
        const CShadowHypothesis keeping({}, {.KeptRect = whole, .KeptRegion = {}, .ObjectStates = {}});
        const CShadowHypothesis cutting({}, {.KeptRect = text, .KeptRegion = {}, .ObjectStates = {}});
        EXPECT_EQ(CShadowHypothesesComparatorByPictureOnSide(context).Compare({keeping, cutting}), test.vote);
    }
}

}
