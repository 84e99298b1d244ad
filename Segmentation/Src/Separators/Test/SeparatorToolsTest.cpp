/*
 * Checks when a word counts as touching an end of a separator. One table holds coordinates for a
 * vertical rule, and each case runs a second time with both shapes transposed for a horizontal
 * one. A last test covers shapes whose own region is empty.
 */
#include "Separators/SeparatorTools.h"

#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Images/Regions.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// An object of one rectangle gets no region of its own.
void setPixels(CShapedObject& object, const Vtl::CArray<CSRect>& rects, bool isTransposed)
{
    const CRegionPtr region = CreateRegionFromSRects(rects);
    if (isTransposed)
        region->Transpose();
    // The rectangle is taken from the region after the transposition, so the two agree in both
    // directions.
    object.SetRect(GetRegionRect(*region));
    if (rects.Size() > 1)
        object.OwnRegion = region;
}

}

TEST(SeparatorTools, FragmentTouchesEndInBothDirections)
{
    const CSRect upright(10, 100, 14, 200);
    // Right and bottom edges are exclusive: a word from column 14 shares none with a rule in
    // columns 10 to 13. Pixels decide, not rectangles: the word of {0, 80, 10, 100} and {0, 80,
    // 30, 90} has a rectangle that meets the rule at row 100, but its lowest rows end at column
    // 10.
    const struct {
        const char* what;
        Vtl::CArray<CSRect> separator, word;
        bool touches;
    } cases[] = {
        {"at the start", {upright}, {{0, 80, 11, 100}}, true},
        {"at the end", {upright}, {{13, 200, 30, 220}}, true},
        {"a pixel away", {upright}, {{0, 201, 30, 220}}, false},
        {"corner to corner", {upright}, {{14, 200, 30, 220}}, false},
        {"across the middle", {upright}, {{0, 140, 30, 160}}, false},
        {"only the rectangle touches", {upright}, {{0, 80, 10, 100}, {0, 80, 30, 90}}, false},
        {"the word's second run", {upright}, {{0, 80, 5, 100}, {12, 80, 30, 100}}, true},
        {"a slanting rule", {{10, 100, 12, 150}, {12, 150, 14, 200}}, {{12, 80, 30, 100}}, false},
    };
    for (const auto& [what, separatorPixels, wordPixels, touches] : cases) {
        for (const bool isVertical : {true, false}) {
            CBlackSeparator separator({}, isVertical, {});
            CWordFragment word;
            setPixels(separator, separatorPixels, !isVertical);
            setPixels(word, wordPixels, !isVertical);
            EXPECT_EQ(IsFragmentTouchingSeparatorEnd(separator, word), touches) << what << ", vertical: " << isVertical;
        }
    }
}

TEST(SeparatorTools, RectangleStandsInForEmptyRegion)
{
    CBlackSeparator separator({100, 10, 200, 14}, false, {});
    CWordFragment word({80, 0, 100, 20});
    // By pixels alone nothing could touch here; the rectangles meet at column 100.
    separator.OwnRegion = word.OwnRegion = CreateEmptyRegion();
    EXPECT_TRUE(IsFragmentTouchingSeparatorEnd(separator, word));
}
