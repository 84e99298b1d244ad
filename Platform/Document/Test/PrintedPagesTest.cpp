#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Document/PageObjectsBuilder.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/Canvas.h"

#include <cmath>
#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CCanvas;
using ::Test::CTextStyle;

namespace {

// What the words of a printed page look like to those who read it.
struct CPrintedPage {
    explicit CPrintedPage(const Vtl::CPtr<Image::IImage>& image);

    Vtl::CPtr<CPageContent> Content;
    Vtl::CPtr<CLineFragments> Lines; // of words and marks
    int ClearWords = 0;              // of the highest quality
};

}

CPrintedPage::CPrintedPage(const Vtl::CPtr<Image::IImage>& image)
    : Content(CPageObjectsBuilder::Build(CPageObjectsBuilder::CreateBlackWhiteImage(image), nullptr, 0))
{
    CWords words;
    for (const auto& word : *Content->WordFragments) {
        ClearWords += word->TextQuality == 1024;
        if (std::max(word->TextQuality, word->PunctuationQuality) >= 512)
            words.push_back(word);
    }
    Lines = IObjectsExtraction().BuildLines(words, {});
}

static CCanvas drawTwoColumns(int resolution)
{
    CCanvas canvas(595, 842, resolution);
    for (const int left : {45, 310})
        canvas.DrawColumn(left, left + 240, 80, 51, 14); // wide enough not to tear its words apart
    return canvas;
}

TEST(PrintedPages, TwoColumns)
{
    for (const int resolution : {150, 300, 600}) {
        SCOPED_TRACE(resolution);
        const CPrintedPage page(drawTwoColumns(resolution).GetImage(Image::IT_BlackWhite));
        EXPECT_EQ(page.Lines->Size(), 102);
        EXPECT_GT(10 * page.ClearWords, 9 * page.Content->WordFragments->Size());
        EXPECT_TRUE(page.Content->VertWordFragments->IsEmpty());

        const auto& gutters = *page.Content->WhiteSeparators[1];
        ASSERT_EQ(gutters.Size(), 1);
        const CSRect& gutter = gutters[0]->GetRect();
        const double point = resolution / 72.;
        EXPECT_NEAR(gutter.left, 285 * point, point);
        EXPECT_NEAR(gutter.right, 310 * point, point);
        EXPECT_GT(gutter.Height(), 50 * 14 * point);
    }
}

// The dark edge of a copy goes round two sides of the page, so that its rectangle covers the text.
TEST(PrintedPages, GutterNoWiderThanAWideSpace)
{
    CCanvas canvas(400, 300, 300);
    canvas.Fill(0, 0, 400, 10);
    canvas.Fill(0, 0, 10, 300);
    canvas.DrawText(120, 40, "A heading over both of the columns", {.Size = 12});
    canvas.DrawColumn(30, 200, 60, 15, 12);
    canvas.DrawColumn(207, 380, 60, 15, 12);
    canvas.Fill(203.1, 130, 203.5, 130.4); // a speck
    canvas.Fill(203.1, 159, 203.5, 168);   // what is left of a thin rule
    const CPrintedPage page(canvas.GetImage(Image::IT_BlackWhite));
    const auto& gutters = *page.Content->WhiteSeparators[1];
    ASSERT_EQ(gutters.Size(), 1);
    const CSRect& gutter = gutters[0]->GetRect();
    const double point = 300 / 72.;
    EXPECT_NEAR(gutter.left, 200 * point, point);
    EXPECT_NEAR(gutter.right, 207 * point, point);
    EXPECT_NEAR(gutter.top, 52 * point, 2 * point);
    EXPECT_GT(gutters[0]->Quality, 900);
}

TEST(PrintedPages, WornScan)
{
    CCanvas canvas = drawTwoColumns(300);
    canvas.Turn(0.7);
    canvas.Blur();
    canvas.AddNoise(60);
    const CPrintedPage page(canvas.GetImage(Image::IT_Gray));
    EXPECT_GE(page.Lines->Size(), 102);
    EXPECT_LE(page.Lines->Size(), 103);
    EXPECT_GT(10 * page.ClearWords, 9 * page.Content->WordFragments->Size());
}

// Ink that has spread, as on a photocopy: most letters touch their neighbours. They must not become rules, light text
// on dark ground, blots, columns of text or words that run into each other.
TEST(PrintedPages, LettersThatTouch)
{
    constexpr int resolution = 300;
    const std::vector<std::string> lines = {"The economic sum was common in summer",
        "and accounts from 1 mm to 500 mm amounted", "to some common measurement of the",
        "Commission. Announcements came soon", "as memory seemed immense. No known mm"};
    const auto print = [&](int spread, double size) {
        CCanvas canvas(300, 200, resolution);
        for (int dx = 0; dx <= spread; ++dx)
            for (int dy = 0; dy <= std::min(spread, 2); ++dy)
                for (size_t i = 0; i < lines.size(); ++i)
                    canvas.DrawText(20 + dx * 72. / resolution,
                        30 + 1.4 * size * static_cast<double>(i) + dy * 72. / resolution, lines[i], {.Size = size});
        return CPrintedPage(canvas.GetImage(Image::IT_BlackWhite));
    };
    for (const double size : {9, 10, 12}) {
        SCOPED_TRACE(size);
        const CPrintedPage thin = print(0, size), thick = print(3, size);
        EXPECT_TRUE(thick.Content->InvertedZones->IsEmpty());
        EXPECT_TRUE(thick.Content->BlackSeparators[0]->IsEmpty());
        EXPECT_TRUE(thick.Content->VertWordFragments->IsEmpty());
        EXPECT_EQ(thick.ClearWords, thin.ClearWords);
        EXPECT_EQ(thick.ClearWords, thick.Content->WordFragments->Size());
    }
}

TEST(PrintedPages, SpecksAllOverThePageAreNoMarks)
{
    for (const bool isAllOver : {false, true}) {
        SCOPED_TRACE(isAllOver);
        CCanvas canvas(400, 300, 300);
        canvas.DrawColumn(30, 370, 30, 3, 12);
        for (int y = isAllOver ? 3 : 200; y < 300; y += 5)
            for (int x = 3; x < 400; x += 5)
                canvas.Fill(x, y, x + 0.48, y + 0.48); // two pixels
        const CPrintedPage page(canvas.GetImage(Image::IT_BlackWhite));
        const bool hasMarks = std::ranges::any_of(*page.Content->WordFragments,
            [](const CWordFragment* word) { return word->GetRect().top > 200 * 300 / 72; });
        EXPECT_EQ(hasMarks, !isAllOver);
    }
}

TEST(PrintedPages, TurnedPage)
{
    const auto image = drawTwoColumns(150).GetImage(Image::IT_BlackWhite);
    const int words = CPrintedPage(image).Content->WordFragments->Size();
    const auto converters =
        Vtl::CreateObject<Image::ICoordinatesConvertersCreator>(u"Image.CoordinatesConvertersCreator");
    const auto services = Vtl::CreateObject<Image::IImageTransformationServices>(u"Image.ImageTransformationServices");
    for (const int rotation : {1, 2}) {
        SCOPED_TRACE(rotation);
        const auto turn = converters->CreateTurn(rotation, false, {image->GetWidth(), image->GetHeight()});
        const CPrintedPage page(services->Convert(image, *turn));
        EXPECT_GT(10 * page.Content->VertWordFragments->Size(), 9 * words);
        // A few words are misread as rows; what is white between these alone is no gap between columns.
        for (const auto& separator : *page.Content->WhiteSeparators[1]) {
            Vtl::CArray<const CWordFragment*> crossed;
            page.Content->VertWordFragments->GetMap().GetObjectsInRect(separator->GetRect(), crossed);
            EXPECT_TRUE(crossed.empty());
        }
    }
}

TEST(PrintedPages, ListUnderAHeading)
{
    CCanvas canvas(400, 300, 300);
    const CTextStyle heading{.Size = 14.4, .IsBold = true};
    canvas.DrawText(40, 40, "3", heading);
    canvas.DrawText(64, 40, "Usage", heading);
    for (const int base : {70, 90, 110}) {
        canvas.Fill(50, base - 4.5, 53.5, base - 1); // a bullet
        canvas.DrawText(60, base, "one of the points that this page is about");
    }
    const CPrintedPage page(canvas.GetImage(Image::IT_BlackWhite));
    std::vector<int> wordsInLines;
    for (const auto& line : *page.Lines)
        wordsInLines.push_back(line->GetWordFragments().Size());
    EXPECT_EQ(wordsInLines, (std::vector<int>{2, 10, 10, 10}));
    for (const auto& word : *page.Content->WordFragments)
        EXPECT_GE(word->TextQuality, word->GetRect().Width() > 20 ? 896 : 64);
}

// Below some text: what stands in a row of its own, and is it text?
TEST(PrintedPages, WhatIsPrintedLikeTheTextIsText)
{
    const auto drawFormula = [](CCanvas& canvas) {
        for (int i = 0; i < 12; ++i)
            canvas.DrawText(60 + 7.5 * i, 95 + 2.5 * i, std::string(1, "ABCDEFGH"[i % 8]));
    };
    const auto drawNets = [](CCanvas& canvas) {
        for (int left = 60; left < 160; left += 14) {
            canvas.Fill(left, 90, left + 11, 101);
            for (int i = 0; i < 16; ++i)
                canvas.Fill(left + 1 + i % 4 * 2.5, 91 + i / 4 * 2.5, left + 2.5 + i % 4 * 2.5, 92.5 + i / 4 * 2.5, 0);
        }
    };
    const auto drawNumberBesideAStroke = [](CCanvas& canvas) {
        canvas.Fill(60, 97, 61, 110);
        canvas.DrawText(72, 100, "25");
    };
    const auto drawHairlines = [](CCanvas& canvas) {
        for (int i = 0; i < 8; ++i)
            canvas.Fill(60 + 5 * i, 95, 60.24 + 5 * i, 100); // one pixel wide
    };
    const auto drawChart = [](CCanvas& canvas) {
        const double heights[] = {30, 52, 41, 58, 25, 47};
        for (int i = 0; i < 6; ++i) {
            canvas.Fill(60 + 32 * i, 142 - heights[i], 80 + 32 * i, 142);
            canvas.Fill(82 + 32 * i, 121, 90 + 32 * i, 122); // what is left of a line across
        }
    };
    const auto drawChartOnAxis = [](CCanvas& canvas) {
        const double heights[] = {12, 52, 13, 11, 33};
        for (int i = 0; i < 5; ++i)
            canvas.Fill(62 + 42 * i, 142 - heights[i], 95 + 42 * i, 142);
        canvas.Fill(58, 142, 268, 142.5);
    };
    const auto drawLyingBarsOnAxis = [](CCanvas& canvas) {
        const double lengths[] = {200, 90, 130, 170};
        for (int i = 0; i < 4; ++i)
            canvas.Fill(60, 92 + 12 * i, 60 + lengths[i], 100 + 12 * i);
        canvas.Fill(59.5, 90, 60, 138);
    };
    const auto drawUnderlinedHeadline = [](CCanvas& canvas) {
        canvas.DrawText(60, 130, "Headline", {.Size = 40, .IsBold = true});
        canvas.Fill(58, 129.5, 236, 133);
    };
    const struct {
        const char* what;
        std::function<void(CCanvas&)> draw;
        int left;
        bool isText;
    } cases[] = {
        {"letters that go down like steps", drawFormula, 50, true},
        {"blots full of holes", drawNets, 50, false},
        {"hairlines", drawHairlines, 50, false},
        {"columns of a chart", drawChart, 50, false},
        {"columns of a chart that its axis joins", drawChartOnAxis, 50, false},
        {"lying bars that their axis joins", drawLyingBarsOnAxis, 50, false},
        {"a headline whose underline joins its letters", drawUnderlinedHeadline, 50, true},
        {"a number beside a bit of a rule", drawNumberBesideAStroke, 70, true},
    };
    for (const auto& [what, draw, left, isText] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(300, 150, 300);
        canvas.DrawColumn(40, 280, 30, 3, 14);
        draw(canvas);
        const CPrintedPage page(canvas.GetImage(Image::IT_BlackWhite));
        int area = 0, textArea = 0;
        for (const auto& word : *page.Content->WordFragments) {
            const CSRect& rect = word->GetRect();
            if (rect.top < 75 * 300 / 72 || rect.left < left * 300 / 72)
                continue;
            area += rect.Width() * rect.Height();
            textArea += word->TextQuality >= 512 ? rect.Width() * rect.Height() : 0;
        }
        ASSERT_GT(area, 0);
        EXPECT_GE(isText ? textArea : area - textArea, 0.9 * area);
    }
}

TEST(PrintedPages, PhotographHasNoWords)
{
    CCanvas canvas(400, 300, 300);
    canvas.Paint(50, 50, 350, 250, [](double x, double y) {
        return static_cast<int>(128 + 60 * std::sin(40 * x * x + 9 * y) + 60 * std::cos(50 * y + 20 * x * y));
    });
    canvas.AddNoise(30);
    EXPECT_LE(CPrintedPage(canvas.GetImage(Image::IT_Gray)).ClearWords, 2);
}
