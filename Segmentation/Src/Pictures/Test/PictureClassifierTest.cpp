/*
 * Checks the classifier on small pages drawn from rows of characters, and the counting of
 * components within a region. Each character stands for a cell of 10 x 10 pixels, so the
 * rectangles can be read off the rows. A classifier is made for one page and answers one question
 * about a region at a time, by its ink and, if the options ask for it, by the free space around
 * it.
 */
#include "Pictures/PictureClassifier.h"

#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/ThrownError.h"

namespace Velmora {

using enum TPictureQuestion;

static CQuality classify(const std::vector<std::string>& drawing, const CSRect& rect, TPictureQuestion question,
    const CPictureClassifierOptions& options = {})
{
    const auto page = Corvaine::IPageObjects::Create(::Test::DrawPage(drawing));
    return CPictureClassifier(*page, options).EstimatePictureProbability(*Image::CreateRegion(rect), question);
}

TEST(PictureClassifier, InkOfRegion)
{
    const std::vector<std::string> drawing = {"AAA BB CCCC DDD", //
        "   ####        ",                                       //
        "   ####        "};
    // The text takes the whole first row. The blot takes columns 3 to 6 of the next two rows,
    // hence 30 to 70 and 10 to 30.
    const CSRect text(0, 0, 150, 10), picture(30, 10, 70, 30);
    EXPECT_EQ(classify(drawing, text, IsPictureNotText), 0);
    EXPECT_EQ(classify(drawing, picture, IsPictureNotText), 1024);
    EXPECT_EQ(classify(drawing, picture, IsDescriptive), 0) << "it is a mere blot";
    EXPECT_NE(ThrownError([&] { classify(drawing, {200, 0, 300, 30}, IsPictureNotText); }), "") << "outside the page";
}

// Text is 10 pixels high. It may stand close, another drawing may not.
TEST(PictureClassifier, FreeSpaceAroundRegion)
{
    const auto rate = [](const std::string& rowOfPicture, int minMargin, int maxMargin) {
        const std::vector<std::string> drawing = {"AAA BB CCCC DDD", "AAA BB CCCC DDD", "AAA BB CCCC DDD", rowOfPicture,
            "AAA BB CCCC DDD", "AAA BB CCCC DDD", "AAA BB CCCC DDD"};
        return classify(drawing, {30, 30, 70, 40}, IsDescriptive, // which a blot isn't by its ink
            {.UseMargins = true, .MinMargin = minMargin, .MaxMargin = maxMargin});
    };
    // The second drawing begins 10 pixels from the first, a margin of one text height. The result
    // rises evenly from MinMargin to MaxMargin: (1 - 1) / (2 - 1) gives 0, (1 - 0) / (1 - 0) gives
    // 1024, and (1 - 0) / (2 - 0) gives 512.
    EXPECT_EQ(rate("   ####        ", 1, 2), 1024);
    EXPECT_EQ(rate("   #### ##     ", 1, 2), 0);
    EXPECT_EQ(rate("   #### ##     ", 0, 1), 1024);
    EXPECT_EQ(rate("   #### ##     ", 0, 2), 512);
}

TEST(PictureClassifier, CountObjectsInsideRegion)
{
    // An L: the upper right quarter of the picture's rectangle isn't in its region.
    const auto region = Image::CreateRegionFromRects({{0, 0, 50, 100}, {0, 50, 100, 100}});
    const CPictureRegion picture{.Rect = {0, 0, 100, 100}, .Region = region, .Frame = {}};
    // A component counts if it lies within the rectangle and at least touches the region. The last
    // one overlaps the region but ends at 101, one pixel beyond the rectangle, and is left out.
    const struct {
        const char* what;
        CSRect rect;
        CInkCounts counts;
    } cases[] = {
        {"inside", {10, 10, 30, 20}, {200, 30}},
        {"partly in the region", {40, 10, 60, 20}, {200, 30}},
        {"only in its rectangle", {60, 10, 80, 20}, {}},
        {"a pixel outside", {81, 60, 101, 70}, {}},
    };
    for (const auto& [what, rect, counts] : cases) {
        SCOPED_TRACE(what);
        const Vtl::CPtr<CRasterComponent> component = new CRasterComponent(rect);
        component->BlackPixels = 200;
        component->HorzRuns = 10;
        component->VertRuns = 20;
        CRasterComponents components;
        components.Add(component);
        // The black pixels are taken as they are and the runs of both directions are added up: 10
        // + 20 = 30.
        EXPECT_EQ(CountObjectsInsideRegion(components, picture), counts);
    }
}

}
