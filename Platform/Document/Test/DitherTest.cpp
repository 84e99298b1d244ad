#include "Platform/Document/PageObjectsBuilder.h"
#include "Platform/Image/Pix.h"
#include "Toolset/Test/Canvas.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;

static constexpr int resolution = 300;

// The black-and-white page, after change(pixels, x, y) was called for every place of a grid.
template<class TChange>
static Vtl::CPtr<CPageContent> buildScreened(const CCanvas& canvas, int step, const TChange& change)
{
    Image::CPix page = Image::CreatePix(canvas.GetImage(Image::IT_BlackWhite));
    for (int y = 0; y < static_cast<int>(pixGetHeight(page.get())); y += step)
        for (int x = y / step % 2; x < static_cast<int>(pixGetWidth(page.get())); x += step)
            change(page.get(), x, y);
    return CPageObjectsBuilder::Build(Image::CreateImage(std::move(page), resolution, resolution), nullptr, 0);
}

static auto countWords(const CPageContent& content)
{
    return std::ranges::count_if(*content.WordFragments, [](const auto& word) { return word->TextQuality > 900; });
}

TEST(Dither, LettersWithGaps)
{
    const struct {
        const char* what;
        int step;
        void (*whiten)(PIX* page, int x, int y);
    } cases[] = {
        {"dark gray: one pixel in nine is white", 3, [](PIX* page, int x, int y) { pixSetPixel(page, x, y, 0); }},
        {"the dots of a needle printer", 6,
            [](PIX* page, int x, int y) {
                pixRasterop(page, x, y, 6, 2, PIX_CLR, nullptr, 0, 0);
                pixRasterop(page, x, y, 2, 6, PIX_CLR, nullptr, 0, 0);
            }},
    };
    for (const auto& [what, step, whiten] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(400, 100, resolution);
        canvas.DrawText(20, 60, "Photographs of the city", {.Size = 28});
        EXPECT_EQ(countWords(*buildScreened(canvas, step, whiten)), 4);
    }
}

// Light grays are specks that touch nothing. In a photograph they belong to what is drawn there, but those on which
// text stands are its ground.
TEST(Dither, LightGrays)
{
    for (const bool hasText : {false, true}) {
        SCOPED_TRACE(hasText);
        CCanvas canvas(300, 400, resolution);
        canvas.DrawColumn(30, 270, hasText ? 40 : 250, 10, 14);
        const auto content = buildScreened(canvas, 5, [](PIX* page, int x, int y) {
            if (y < 800)
                pixSetPixel(page, x, y, 1);
        });
        long long drawnInk = 0;
        for (const auto& word : *content->WordFragments)
            drawnInk += word->TextQuality == CQuality::WorstQuality ? word->RasterInfo->BlackPixels : 0;
        EXPECT_GT(countWords(*content), 40);
        const int specks = 800 / 5 * 1250 / 5;
        if (hasText)
            EXPECT_LT(drawnInk, specks / 10);
        else
            EXPECT_GT(drawnInk, specks * 9 / 10);
    }
}

// The dots of a darker ground are larger than dust. Words that took them in would be half again as large, or none.
TEST(Dither, WordsOnGrayGround)
{
    CCanvas canvas(300, 400, resolution);
    canvas.DrawColumn(30, 270, 40, 20, 14);
    const auto measureWords = [&](bool hasGround) {
        const auto content = buildScreened(canvas, 8, [=](PIX* page, int x, int y) {
            if (hasGround && y < 800)
                pixRasterop(page, x, y, 2, 2, PIX_SET, nullptr, 0, 0);
        });
        double area = 0;
        for (const auto& word : *content->WordFragments)
            area += word->TextQuality > 900 ? word->GetRect().Width() * word->GetRect().Height() : 0;
        return area;
    };
    EXPECT_NEAR(measureWords(true) / measureWords(false), 1, 0.1);
}

// Here and there the grain of a photograph or of a noisy border has the size of letters.
TEST(Dither, StrokesAmongDots)
{
    CCanvas canvas(300, 400, resolution);
    canvas.DrawColumn(30, 270, 250, 10, 14);
    const auto buildPage = [&](bool hasDots) {
        return buildScreened(canvas, 8, [=](PIX* page, int x, int y) {
            if (hasDots && y < 800)
                pixRasterop(page, x, y, 2, x % 128 / 8 == 8 && y % 64 == 32 ? 30 : 2, PIX_SET, nullptr, 0, 0);
        });
    };
    const auto content = buildPage(true);
    EXPECT_EQ(countWords(*content), countWords(*buildPage(false)));
    for (const auto& word : *content->WordFragments)
        EXPECT_TRUE(word->TextQuality > CQuality::WorstQuality || !word->HasKernel());
}

// The light gray of a map or a diagram has dots all around its few labels, too, but no grain.
TEST(Dither, LabelsOnLightGray)
{
    CCanvas canvas(300, 400, resolution);
    canvas.DrawText(100, 100, "Harbour", {.Size = 10});
    const auto content = buildScreened(canvas, 5, [](PIX* page, int x, int y) {
        if (y < 800)
            pixSetPixel(page, x, y, 1);
    });
    EXPECT_EQ(countWords(*content), 1);
}
