/*
 * Finds columns and rows of a table that are filled by pictures, and removes the split points that
 * would cut them. Drawings are imitated by words of text quality 0 whose count of ink runs tells
 * how densely they are hatched.
 */
#include "Tables/PictureStripesFinder.h"

#include "Toolset/Test/PlacedPage.h"

namespace Velmora {

using Test::CPlacedPage;

// The drawings are hatched from left to right, a stroke every so many pixels.
static CPictureStripes findStripes(CPlacedPage& page, const std::vector<CSRect>& drawings, int strokeDistance = 10)
{
    // The division comes first and drops the remainder: 80 pixels at a distance of 10 give 8
    // strokes in each pixel row, at 13 only 6. Drawings stay on the page, so each search needs a
    // page of its own.
    for (const CSRect& rect : drawings) {
        const auto ink = CPlacedPage::SolidInk(rect);
        ink->HorzRuns = rect.Width() / strokeDistance * rect.Height();
        page.Add(rect, 0)->RasterInfo = ink;
    }
    return FindPictureStripes(*page.Content, {100, 100, 500, 300}, /*lineHeight*/ 21);
}

TEST(PictureStripesFinder, FindPictureStripes)
{
    // Small breaks and overhangs are tolerated: 5 pixels between two pictures, 2 beyond the
    // table's sides. A gap of 14 pixels, two thirds of the line height of 21, still joins two
    // columns; 15 parts them.
    const struct {
        const char* what;
        std::vector<CSRect> drawings;
        CIntervals columns, rows;
    } cases[] = {
        {"a column of pictures", {{100, 100, 180, 195}, {100, 200, 180, 300}}, {{100, 180}}, {}},
        {"a row that is one picture", {{98, 200, 502, 290}}, {}, {{200, 290}}},
        {"one picture in a column of text", {{100, 100, 180, 200}}, {}, {}},
        {"a picture that reaches far out of the table", {{20, 100, 180, 300}}, {}, {}},
        {"two columns as far apart as words", {{100, 100, 250, 300}, {264, 100, 400, 300}}, {{100, 400}}, {}},
        {"two columns that are further apart", {{100, 100, 250, 300}, {265, 100, 400, 300}}, {{100, 250}, {265, 400}},
            {}},
    };
    for (const auto& [what, drawings, columns, rows] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        const CPictureStripes stripes = findStripes(page, drawings);
        EXPECT_EQ(stripes.Columns, columns);
        EXPECT_EQ(stripes.Rows, rows);
    }
}

TEST(PictureStripesFinder, RulesAndLightTextAreNoPictures)
{
    const CSRect column(100, 100, 180, 300);
    CPlacedPage solid, light;
    EXPECT_TRUE(findStripes(solid, {column}, /*strokeDistance*/ 13).Columns.empty());
    light.Content->InvertedZones->Add(new CInvertedZone({110, 110, 170, 290})); // half a line smaller on each side
    EXPECT_TRUE(findStripes(light, {column}).Columns.empty());
}

TEST(PictureStripesFinder, OnlySurelyDrawnSplitPointsCutPictures)
{
    const auto splitPoint = [](int left, int right, CSplitPointTypes type, int quality) {
        const Vtl::CPtr<CSplitPoint> result = new CSplitPoint(/*isVertical*/ true, {left, 100, right, 300}, type);
        result->SetQuality(CQuality(quality));
        return result;
    };
    // A white gap at the stripe's edge survives if it begins at 101, but not at 102. Inside, a
    // black separator needs 922, and a dotted one goes even at 1024. What lies outside stays
    // whatever its quality.
    const auto atEdge = splitPoint(101, 104, SPT_WhiteGap, 1024), drawn = splitPoint(140, 142, SPT_BlackSeparator, 922),
               outside = splitPoint(190, 200, SPT_WhiteGap, 500);
    CSplitPoints splitPoints{atEdge, splitPoint(102, 104, SPT_WhiteGap, 1024),
        splitPoint(120, 122, SPT_BlackSeparator, 921), drawn, splitPoint(150, 152, SPT_DottedSeparator, 1024), outside};
    RemoveSplitPointsInStripes({{100, 180}}, {100, 100, 500, 300}, /*isVertical*/ true, splitPoints);
    // The survivors must keep their order.
    EXPECT_EQ(splitPoints, (CSplitPoints{atEdge, drawn, outside}));
}

}
