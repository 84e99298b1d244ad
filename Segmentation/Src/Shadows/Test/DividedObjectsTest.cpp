/*
 * Checks the votes against a hypothesis whose border runs through an object instead of around it.
 * The kept rectangle that divides is passed first and the whole page second, so a division shows
 * as a negative score and 0 means that nothing counted as divided. Objects come from the page
 * itself, apart from the possible picture, which is added to the context.
 */
#include "Shadows/Test/ComparedPage.h"

namespace Velmora {

static const CSRect wholePage(0, 0, 1000, 600), leftPart(0, 0, 600, 600);

// Ten heights of a good line are the full vote.
TEST(DividedObjects, Text)
{
    // The border stands at column 600. A line up to 660 has 60 pixels beyond it, three heights of
    // 20, and so gets 30 of 100. One up to 900 has fifteen heights, and the vote stops at 100. A
    // piece of just one height, up to 620, is ignored.
    const struct {
        const char* what;
        double vote;
        CSRect line;
        CSRect blot = {}; // at the end of the line
        int pictureQuality = 0;
    } cases[] = {
        {"long pieces of lines", -100, {200, 100, 900, 120}},
        {"three heights", -30, {200, 100, 660, 120}},
        {"hardly more than its last letter", -10, {200, 100, 621, 120}},
        {"its last letter", 0, {200, 100, 620, 120}},
        {"a line that lies outside", 0, {600, 100, 900, 120}},
        {"just a blot", 0, {200, 100, 600, 120}, {610, 100, 700, 120}},
        {"on what may be a picture", -20, {200, 100, 660, 120}, {}, 512},
        {"vertical text", 0, {580, 100, 600, 500}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        ::Test::CComparedPage page;
        page.AddWord(test.line);
        if (!test.blot.IsEmpty())
            page.AddWord(test.blot)->TextQuality = CQuality(300);
        if (test.pictureQuality != 0)
            page.Objects.PictureLikeObjects.Add({wholePage, CQuality(test.pictureQuality)});
        EXPECT_EQ(page.Compare("ScoreByDividedText", leftPart, wholePage), test.vote);
    }
}

TEST(DividedObjects, Rules)
{
    ::Test::CComparedPage page;
    page.AddRule({100, 300, 900, 302});
    page.AddRule({100, 99, 900, 101}); // the border runs along it
    page.AddRule({300, 50, 302, 400});
    page.AddRule({300, 150, 302, 400});
    // Its top edge at row 100 cuts the first vertical rule, and the second one begins below it.
    // Its right edge at column 600 cuts the rule at row 300. This leaves one divided rule in each
    // direction.
    const CSRect kept(0, 100, 600, 600);
    EXPECT_EQ(page.Compare("ScoreByDividedBlackSeparatorsByHorizontalCount", kept, wholePage), -1);
    EXPECT_EQ(page.Compare("ScoreByDividedBlackSeparatorsByVerticalCount", kept, wholePage), -1);
}

// One of 4 square inches, half inside.
TEST(DividedObjects, InvertedZones)
{
    ::Test::CComparedPage page;
    // At 100 pixels to the inch, 200 x 200 pixels are 4 square inches, and the border at column
    // 600 leaves 2 on either side. That is why the caught and the remaining area score alike.
    page.AddInvertedZone({500, 100, 700, 300}, 512);
    const auto compare = [&](const std::string& aspect) {
        return page.Compare("ScoreByDividedInvZonesBy" + aspect, leftPart, wholePage);
    };
    EXPECT_EQ(compare("CatchArea"), -2 * 4);
    EXPECT_EQ(compare("RemainingArea"), -2 * 4);
    EXPECT_EQ(compare("ObjectQuality"), -0.5 * 4);
    EXPECT_EQ(compare("MaxSizeQuality"), -2 * 4);
    EXPECT_EQ(compare("Count"), -1);
}

TEST(DividedObjects, Drawings)
{
    ::Test::CComparedPage page;
    page.Add({500, 30, 1000, 330}, 256);
    page.Add({500, 400, 1000, 439}, 256); // too flat
    // The dark edge of a copy lies around what is kept.
    const CSRect kept(0, 0, 600, 500), edge(550, 360, 700, 540);
    // With the kept part subtracted, the ink lies wholly outside although its rectangle still
    // reaches in. Hence only the count by surrounding rectangles includes it and gives 2.
    const CRegionPtr ink = Image::CreateRegion(edge);
    ink->SubtractRect(kept);
    page.Add(edge, 1024)->OwnRegion = ink;
    const auto compare = [&](const std::string& aspect) {
        return page.Compare("ScoreByDividedNonTextWords" + aspect, kept, wholePage);
    };
    EXPECT_EQ(compare("ByCount"), -1);
    EXPECT_EQ(compare("BySurroundingRectDividingCount"), -2);
    // The drawing is 500 pixels wide and 300 high, each taken against 1000.
    EXPECT_DOUBLE_EQ(compare("ByPageSize"), -(0.5 + 0.3));
    // The word has a text quality of 256, a quarter, and the remaining three quarters speak for a
    // drawing.
    EXPECT_EQ(compare("ByQuality"), -0.75);
    EXPECT_EQ(compare("DistanceFromVertBorder"), -1);
    EXPECT_EQ(compare("DistanceFromHorzBorder"), -0.5); // 30 of 60 pixels
}

}
