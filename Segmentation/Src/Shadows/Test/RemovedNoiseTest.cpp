/*
 * Checks the votes for cutting off four kinds of dirt at the edge of a page: specks, a dark frame,
 * scratches and punch holes. In each test the first hypothesis leaves out the dirt and the second
 * keeps the whole page, so the vote grows with the area of ink that is accepted as noise. Most
 * rows then add one circumstance, such as text or a picture nearby, that takes the vote away.
 */
#include "Shadows/Test/ComparedPage.h"

// Noise of 20,000 square pixels is the full vote.

namespace Velmora {

static const CSRect wholePage(0, 0, 1000, 600), leftPart(0, 0, 880, 600);

TEST(RemovedNoise, Specks)
{
    const struct {
        const char* what;
        double vote;
        // 100 x 100 pixels are half of the 20,000 for a full vote, hence 50.
        CSRect speck = {900, 200, 1000, 300};
        int textQuality = 300;
        CSRect picture = {}, component = {}, frame = {};
        bool isGray = true;
    } cases[] = {
        {"a cloud of dots", 50},
        {"on a page that came in black and white", 0, {900, 200, 1000, 300}, 300, {}, {}, {}, false},
        {"100 pixels from the edge", 0, {880, 200, 900, 300}},
        {"a word", 0, {900, 200, 1000, 300}, 921},
        {"next to a picture", 0, {900, 200, 1000, 300}, 300, {700, 100, 895, 500}},
        {"one piece of ink", 0, {900, 200, 1000, 300}, 300, {}, {900, 200, 1000, 300}},
        {"in a frame with text", 0, {900, 200, 1000, 300}, 300, {}, {}, {100, 100, 950, 500}},
        {"in a frame without", 50, {900, 200, 1000, 300}, 300, {}, {}, {850, 150, 1000, 500}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        ::Test::CComparedPage page;
        // This word is the text of the frame that starts at column 100; the frame that starts at
        // 850 doesn't reach it, so the specks in that one still count.
        page.AddWord({200, 400, 400, 420});
        page.AddSolid(test.speck, test.textQuality);
        // The picture ends 5 pixels before the specks and reaches across the cut at 880.
        if (!test.picture.IsEmpty())
            page.Objects.PictureLikeObjects.Add({test.picture, CQuality(1024)});
        // A component with the rectangle of the specks makes them one connected piece instead of
        // many dots.
        if (!test.component.IsEmpty())
            page.Content->RasterComponents->Add(new CRasterComponent(test.component));
        if (!test.frame.IsEmpty())
            page.Objects.SeparatorsBoxes.Add({test.frame, {}});
        // Gradient images stand for a page that came in gray; without them the same specks get no
        // vote.
        if (test.isGray)
            std::ranges::fill(page.Content->GradientImages, new CGradientRleImage(page.Objects.NonTextImage));
        EXPECT_EQ(page.Compare("ScoreByRemovedBinarizationArtefacts", leftPart, wholePage), test.vote);
    }
}

// 5 pixels of ink all around the page have an area of 15,900.
TEST(RemovedNoise, DarkFrames)
{
    const struct {
        const char* what;
        // 1000 x 600 less 990 x 590 leaves 15,900 pixels, 79.5 percent of 20,000, which comes out
        // as 79.
        double vote;
        CSRect text;
        int zoneQuality = 0;
    } cases[] = {
        {"around text", 79, {100, 100, 900, 500}},
        {"an empty page", 0, {}},
        {"dark ground", 0, {100, 100, 900, 500}, 1024},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        ::Test::CComparedPage page;
        page.Objects.TextKernel.Rect = test.text;
        const CRegionPtr ink = Image::CreateRegion(wholePage);
        ink->SubtractRect({5, 5, 995, 595});
        // The fragment's rectangle is the whole page, but its own region is just the ring. Without
        // that region, the inner part would belong to the dirt as well.
        page.Add(wholePage, 0)->OwnRegion = ink;
        // The zone is there in every row; with quality 0 it doesn't lower the vote, with 1024 it
        // takes it all.
        page.AddInvertedZone({200, 200, 300, 300}, test.zoneQuality);
        EXPECT_EQ(page.Compare("ScoreByRemovedMaringNoise", {5, 5, 995, 595}, wholePage), test.vote);
    }
}

// Six of them, half as long as what is too long. So each of 300 square pixels counts half.
TEST(RemovedNoise, Scratches)
{
    const struct {
        const char* what;
        // Six scratches of 10 x 30 have 1,800 pixels; half of that is 900, or 4.5 percent of
        // 20,000, which comes out as 4.
        double vote;
        Vtl::CSize size = {15, 30};
        bool isHollow = false;
        CSRect text = {}, picture = {};
    } cases[] = {
        {"twice as long as wide", 0},
        {"three times", 4, {10, 30}},
        {"lying", 0, {30, 10}},
        {"letters", 0, {10, 30}, true},
        {"in the text", 0, {10, 30}, false, {500, 0, 1000, 600}},
        {"in a picture", 0, {10, 30}, false, {}, {500, 0, 1000, 600}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        ::Test::CComparedPage page;
        page.Objects.TextKernel.Rect = test.text;
        if (!test.picture.IsEmpty())
            page.Objects.Pictures.Add(Image::CreateRegion(test.picture));
        for (int i = 0; i < 6; ++i) {
            const int left = 1000 - test.size.width, top = 90 * i;
            const auto scratch = page.AddSolid({left, top, 1000, top + test.size.height});
            if (test.isHollow) {
                // The ink's data is copied, changed and put back as a whole. One hole in the ink
                // is enough to make a letter of the scratch.
                const Vtl::CPtr<CRasterObjectInfo> ink = new CRasterObjectInfo(*scratch->RasterInfo);
                ink->HoleCount = 1;
                scratch->RasterInfo = ink;
            }
        }
        EXPECT_EQ(page.Compare("ScoreByRemovedSmallElongatedNoise", leftPart, wholePage), test.vote);
    }
}

TEST(RemovedNoise, PunchHoles)
{
    // Each hole has 1,600 pixels, so the pair gives 3,200 of 20,000, which is 16. A single hole on
    // a side gives nothing.
    const CSRect upper(930, 100, 970, 140), lower(930, 400, 970, 440);
    const struct {
        const char* what;
        double vote;
        Vtl::CArray<CSRect> holes;
        CSRect line = {};
    } cases[] = {
        {"two on one side", 16, {upper, lower}},
        {"one on each side", 0, {upper, {10, 400, 50, 440}}},
        {"only one that is small enough", 0, {upper, {930, 400, 970, 461}}},
        {"inside what is kept", 0, {{830, 100, 870, 140}, {830, 400, 870, 440}}},
        {"text beside them", 0, {upper, lower}, {940, 200, 1000, 220}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        ::Test::CComparedPage page;
        for (const CSRect& hole : test.holes)
            page.Objects.PunchHypotheses.Add({hole, {}, CQuality::BestQuality});
        if (!test.line.IsEmpty())
            page.AddWord(test.line);
        // This hypothesis cuts off both sides, so that a hole on the left is removed too and the
        // row with one on each side tests the pairing, not the cut.
        EXPECT_EQ(page.Compare("ScoreByRemovedPunchNoise", {100, 0, 880, 600}, wholePage), test.vote);
    }
}

}
