/*
 * Adds noise to drawn pages and checks that SmoothGrain evens out the paper but keeps the strokes,
 * and that the page analysis finds about as many words as without the noise. A page that needs no
 * smoothing must come back as the same image. Two tests reduce the number of grays, and shrink
 * then brings in the tones between them.
 */
#include "Platform/Document/Src/PageObjects/Grain.h"
#include "Platform/Document/PageObjects.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/Canvas.h"

#include <cmath>
#include <gtest/gtest.h>
#include <random>

using namespace Velmora;
using Test::CCanvas;

// Mean and standard deviation of the darkness in a place.
static std::pair<double, double> measure(const Vtl::CPtr<Image::IImage>& image, const Vtl::CRect& place)
{
    const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(image->GetReader());
    double sum = 0, squares = 0;
    for (int y = place.top; y < place.bottom; ++y)
        for (int x = place.left; x < place.right; ++x) {
            const double tone = reader->GetRow(y)[x];
            sum += tone;
            squares += tone * tone;
        }
    const double mean = sum / (place.Width() * place.Height());
    // The variance is the mean of the squares less the square of the mean, so one pass is enough.
    // The place must not be empty, or this divides by zero.
    return {mean, std::sqrt(squares / (place.Width() * place.Height()) - mean * mean)};
}

TEST(Grain, PaperBecomesEvenAndThinStrokesStay)
{
    CCanvas canvas(100, 100, 144); // 2 pixels a point
    canvas.Fill(0, 0, 100, 100, 60);
    canvas.Fill(10, 50, 90, 51, 160);
    const auto clean = canvas.GetImage(Image::IT_Gray);
    EXPECT_EQ(PageObjects::SmoothGrain(clean), clean);

    canvas.AddNoise(28);
    const auto smooth = PageObjects::SmoothGrain(canvas.GetImage(Image::IT_Gray));
    // Both places are in pixels and keep clear of the line, which fills rows 100 and 101. The
    // second one lies along the upper border, where pixels have no neighbours above them.
    for (const Vtl::CRect& paper : {Vtl::CRect{40, 20, 160, 90}, Vtl::CRect{0, 0, 200, 10}}) {
        const auto [mean, deviation] = measure(smooth, paper);
        EXPECT_NEAR(mean, 60, 1);
        EXPECT_LT(deviation, 5); // 16 before
    }
    // The line is two pixels high and was drawn at 160. Smoothing may cost it no more than 20 of
    // the 100 tones that part it from the paper.
    EXPECT_GT(measure(smooth, {30, 100, 170, 102}).first, 140);
}

TEST(Grain, PaleTextOnGrainyPaper)
{
    CCanvas canvas(400, 200, 200);
    canvas.Fill(0, 0, 400, 200, 70);
    canvas.DrawColumn(30, 370, 30, 12, 13, {.Darkness = 130});
    // Only fragments with a TextQuality of at least 512 count, so poor ones can't make up for
    // words that the noise has cost.
    const auto countWords = [&] {
        const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray));
        return std::ranges::count_if(
            *page->GetContent()->WordFragments, [](const auto& word) { return word->TextQuality >= 512; });
    };
    const auto words = countWords();
    canvas.AddNoise(28);
    EXPECT_NEAR(static_cast<double>(countWords()), words, 0.05 * words);
}

// Each row and column lies between two of the old ones.
static Vtl::CPtr<Image::IImage> shrink(const Vtl::CPtr<Image::IImage>& gray, double scale)
{
    // One pixel less than the old size, so that the neighbour at left + 1 exists. Of 101 columns
    // at 0.85 there remain 85, and the last, 84, falls at 98.8, between the old columns 98 and 99.
    const int width = static_cast<int>((gray->GetWidth() - 1) * scale);
    const int height = static_cast<int>((gray->GetHeight() - 1) * scale);
    // The resolution stays as it was, so the print on the smaller page counts as smaller print.
    const auto result = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")
                            ->CreateGrayImage(width, height, gray->GetInfo().HorizontalResolution, 0);
    const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(gray->GetReader());
    const auto writer = Vtl::CheckedCast<Image::IGrayImageWriter>(result->GetWriter());
    for (int y = 0; y < height; ++y) {
        const int top = static_cast<int>(y / scale);
        const unsigned char *const above = reader->GetRow(top), *const below = reader->GetRow(top + 1);
        for (int x = 0; x < width; ++x) {
            const int left = static_cast<int>(x / scale);
            // Blends along the row above and the row below, then between the two, by the fractions
            // left over. At 0.85, column 10 falls at 11.76 and takes 76% of column 12 and 24% of
            // column 11.
            writer->GetWritableRow(y)[x] = static_cast<unsigned char>(
                std::lround(std::lerp(std::lerp(above[left], above[left + 1], x / scale - left),
                    std::lerp(below[left], below[left + 1], x / scale - left), y / scale - top)));
        }
    }
    return result;
}

// Each pixel of the paper takes the gray above or below its tone.
TEST(Grain, TextInEightGrays)
{
    CCanvas canvas(400, 200, 200);
    // As x goes from 0 to 1, the paper darkens from 60 to 120, so it passes through tones near one
    // of the eight grays and tones halfway between two.
    canvas.Paint(0, 0, 400, 200, [](double x, double) { return static_cast<int>(60 + 60 * x); });
    canvas.DrawColumn(30, 370, 30, 12, 13, {.Darkness = 220});
    const auto countWords = [](const Vtl::CPtr<Image::IImage>& image) { // and drawings
        return Corvaine::IPageObjects::Create(image)->GetContent()->WordFragments->Size();
    };
    const int words = countWords(canvas.GetImage(Image::IT_Gray));
    // The noise has to come before the rounding to eight grays, as it decides which of the two
    // nearest grays a pixel takes.
    canvas.AddNoise(12);
    const auto page = canvas.GetImage(Image::IT_Gray);
    const auto writer = Vtl::CheckedCast<Image::IGrayImageWriter>(page->GetWriter());
    for (int y = 0; y < page->GetHeight(); ++y) {
        unsigned char* const row = writer->GetWritableRow(y);
        // Rounds to one of the levels 0 to 7 and spreads these over 0 to 255 again. 60 gives (420
        // + 127) / 255 = 2 and so 72; 120 gives 3 and so 109.
        for (int x = 0; x < page->GetWidth(); ++x)
            row[x] = static_cast<unsigned char>((row[x] * 7 + 127) / 255 * 255 / 7);
    }
    EXPECT_NEAR(countWords(page), words, 0.05 * words);
    for (const double scale : {0.94, 0.85}) // which brings all other grays back
        EXPECT_NEAR(countWords(shrink(page, scale)), words, 0.05 * words) << scale;
}

// Both grays still show, but nothing flickers between them.
TEST(Grain, FewGraysThatWereBlurred)
{
    CCanvas canvas(200, 100, 144);
    // The fixed seed makes the same drawing in each run.
    std::minstd_rand random(1);
    canvas.Paint(0, 0, 200, 100, [&](double x, double) {
        // None of the pixels are dark up to x = 0.25, half of them at 0.5, and all from 0.75 on.
        const double darker = std::clamp(2 * x - 0.5, 0., 1.); // share of the pixels
        return random() % 1000 < 1000 * darker ? 109 : 73;
    });
    const auto sharp = canvas.GetImage(Image::IT_Gray);
    // The sharp mix of two grays has to be smoothed. After three blurs the flicker is gone, and
    // the image must be returned as it is.
    EXPECT_NE(PageObjects::SmoothGrain(sharp), sharp);
    for (int i = 0; i < 3; ++i)
        canvas.Blur();
    const auto blurred = canvas.GetImage(Image::IT_Gray);
    EXPECT_EQ(PageObjects::SmoothGrain(blurred), blurred);
}
