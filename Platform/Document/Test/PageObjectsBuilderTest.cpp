#include "Platform/Document/PageObjectsBuilder.h"
#include "Platform/Document/Test/DrawnInk.h"
#include "Platform/Image/Pix.h"
#include "Platform/Image/Transformers.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/Canvas.h"

#include <cmath>
#include <gtest/gtest.h>
#include <unordered_map>

using namespace Velmora;
using Test::CCanvas;

template<class T>
static void checkPlaces(const CRectangularObjectsContainer<T>& objects, const CSRect& page)
{
    std::pair last(-1, -1);
    for (const auto& object : objects) {
        const CSRect& rect = object->GetRect();
        EXPECT_FALSE(rect.IsEmpty());
        EXPECT_EQ(rect & page, rect);
        const std::pair<int, int> place(rect.top, rect.left);
        EXPECT_LE(last, place);
        last = place;
    }
}

// Every black pixel of the image belongs to the component that counts it.
static void checkOwners(const CExtendedRleImage& image, bool isInverted, const CRasterComponents& components)
{
    std::unordered_map<const CRasterComponent*, int> pixels;
    const auto reader = Vtl::CheckedCast<Image::IRLEImageReader>(image.GetImage()->GetReader());
    for (int y = 0; y < image.GetImage()->GetHeight(); ++y) {
        const CRasterComponent* const* owner = image.GetData().GetLine(y);
        for (const CSInterval* run = reader->GetRow(y); !Image::IsEndOfRuns(*run); ++run, ++owner) {
            pixels[*owner] += run->Length();
            const CSRect rect(run->start, y, run->end, y + 1);
            ASSERT_EQ(rect & (*owner)->GetRect(), rect);
        }
    }
    for (const auto& component : components)
        EXPECT_EQ(pixels[component], component->IsInverted == isInverted ? component->BlackPixels : 0);
}

// What holds for the content of every page.
static Vtl::CPtr<CPageContent> buildChecked(
    const Vtl::CPtr<Image::IImage>& blackWhite, const Vtl::CPtr<Image::IImage>& gray = nullptr, int languageGroup = 0)
{
    const auto content = CPageObjectsBuilder::Build(blackWhite, gray, languageGroup);
    const CSRect page(0, 0, blackWhite->GetWidth(), blackWhite->GetHeight());
    EXPECT_EQ(content->GetPageRect(), page);
    for (const int direction : {0, 1}) {
        checkPlaces(*content->BlackSeparators[direction], page);
        checkPlaces(*content->DottedSeparators[direction], page);
        checkPlaces(*content->GradientSeparators[direction], page);
        checkPlaces(*content->WhiteSeparators[direction], page);
        EXPECT_EQ(content->GradientImages[direction] != nullptr, gray != nullptr);
    }
    checkPlaces(*content->InvertedZones, page);
    checkPlaces(*content->TextureAreas, page);
    checkPlaces(*content->WordFragments, page);
    checkPlaces(*content->VertWordFragments, page);
    checkPlaces(*content->RasterComponents, page);
    checkPlaces(*content->NonTextComponents, page);
    checkPlaces(*content->DrawnComponents, page);
    checkOwners(*content->ExtendedImage, false, *content->RasterComponents);
    checkOwners(*content->DrawnExtendedImage, false, *content->DrawnComponents);
    if (content->InvertedExtendedImage)
        checkOwners(*content->InvertedExtendedImage, true, *content->RasterComponents);
    EXPECT_EQ(content->TransposedImage->GetWidth(), page.bottom);
    return content;
}

TEST(PageObjectsBuilder, OddPages)
{
    const auto everySecond = [](int x, int y) { return x % 2 == 0 && y % 2 == 0; };
    const auto grid = [](int x, int y) { return x % 4 == 0 || y % 4 == 0; };
    const auto all = [](int, int) { return true; };
    const struct {
        const char* what;
        int width, height;
        std::function<bool(int, int)> isBlack;
        int components;
    } cases[] = {
        {"no pixels", 0, 0, all, 0},
        {"empty", 300, 200, [](int, int) { return false; }, 0},
        {"one pixel", 1, 1, all, 1},
        {"one row", 500, 1, everySecond, 250},
        {"one column", 1, 500, all, 1},
        {"10,000 specks", 200, 200, everySecond, 10000},
        {"black", 700, 900, all, 1},
        {"dense grid", 600, 600, grid, 1},
        {"as wide as can be", 32767, 3, all, 1},
        {"as high as can be", 3, 32767, grid, 1},
    };
    for (const auto& [what, width, height, isBlack, components] : cases) {
        SCOPED_TRACE(what);
        PageObjects::CInkRows ink(width);
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                const int start = x;
                while (x < width && isBlack(x, y))
                    ++x;
                if (x > start)
                    ink.AddRun({start, x});
            }
            ink.CloseRow();
        }
        const Vtl::CPtr<Image::IImage> image = CreateImage(ink, 300);
        EXPECT_EQ(buildChecked(image)->RasterComponents->Size(), components);

        Vtl::CPtr<Image::IImage> gray;
        Vtl::CreateObject<Image::IImageTransformer>(u"Image.ColorityConversionToGrayTransformer")
            ->Transform(gray, image, nullptr, nullptr);
        buildChecked(CPageObjectsBuilder::CreateBlackWhiteImage(gray), gray);
    }
}

TEST(PageObjectsBuilder, InvertedZones)
{
    const auto band = [](CCanvas& page) { page.Fill(20, 20, 220, 45); };
    const auto text = [](CCanvas& page) { page.DrawText(30, 38, "Good old bread", {.Size = 14, .Darkness = 0}); };
    const struct {
        const char* what;
        std::function<void(CCanvas&)> draw;
        int zones;
    } cases[] = {
        {"light text on a dark band", [&](CCanvas& page) { band(page), text(page); }, 1},
        {"no text", band, 0},
        {"two letters", [&](CCanvas& page) { band(page), page.DrawText(30, 38, "Go", {.Size = 14, .Darkness = 0}); },
            0},
        {"text beside a light shape", [&](CCanvas& page) { band(page), text(page), page.Fill(150, 22, 218, 43, 0); },
            1},
        {"an empty cell below the text's", [&](CCanvas& page) { band(page), text(page), page.Fill(20, 47, 220, 65); },
            2},
        {"a dark box that is no cell beside it",
            [&](CCanvas& page) { band(page), text(page), page.Fill(222, 20, 245, 60); }, 1},
        {"a picture",
            [](CCanvas& page) {
                page.Paint(20, 20, 220, 100, [](double x, double y) {
                    return std::sin(41 * x * y) + std::cos(30 * x - 17 * y) > -0.9 ? 255 : 0;
                });
            },
            0},
    };
    for (const auto& [what, draw, zones] : cases) {
        SCOPED_TRACE(what);
        CCanvas page(250, 120, 150);
        draw(page);
        EXPECT_EQ(buildChecked(page.GetImage(Image::IT_BlackWhite))->InvertedZones->Size(), zones);
    }

    CCanvas page(240, 120, 144); // 2 pixels a point
    band(page);
    text(page);
    const auto content = buildChecked(page.GetImage(Image::IT_BlackWhite));
    const CInvertedZone& zone = *(*content->InvertedZones)[0];
    EXPECT_EQ(zone.GetRect(), CSRect(40, 40, 440, 90));
    EXPECT_EQ(zone.OwnRegion, nullptr);
    EXPECT_GT(zone.Quality, 950);
    // The ground is no fragment, and neither is what shows through the letters.
    EXPECT_EQ(content->WordFragments->Size(), 3);
    for (const auto& word : *content->WordFragments)
        EXPECT_TRUE(word->IsInverted && word->TextQuality >= 768);
}

TEST(PageObjectsBuilder, ADarkPageIsAZoneWithColumnsOfItsOwn)
{
    CCanvas page(400, 300, 150);
    page.Fill(10, 10, 390, 290);
    page.Fill(30, 20, 370, 120, 0); // a picture: more light ink than all letters have
    page.DrawColumn(30, 190, 140, 11, 13, {.Darkness = 0});
    page.DrawColumn(210, 370, 140, 11, 13, {.Darkness = 0});
    const auto content = buildChecked(page.GetImage(Image::IT_BlackWhite));
    ASSERT_EQ(content->InvertedZones->Size(), 1);
    EXPECT_EQ((*content->InvertedZones)[0]->GetRect(), CSRect(21, 21, 813, 604));
    EXPECT_EQ(content->WhiteSeparators[1]->Size(), 1);
}

TEST(PageObjectsBuilder, TheDarkHeadOfATableHasItsColumns)
{
    for (const bool hasBothHeadings : {true, false}) {
        SCOPED_TRACE(hasBothHeadings);
        CCanvas page(400, 200, 150);
        page.Fill(30, 20, 370, 50);
        page.DrawText(40, 40, "Name", {.Darkness = 0});
        if (hasBothHeadings)
            page.DrawText(250, 40, "Number", {.Darkness = 0});
        for (int base = 70; base < 180; base += 14) {
            page.DrawText(40, base, "Heron");
            page.DrawText(250, base, "1984");
        }
        const auto content = buildChecked(page.GetImage(Image::IT_BlackWhite));
        ASSERT_EQ(content->WhiteSeparators[1]->Size(), 1);
        const double top = (*content->WhiteSeparators[1])[0]->GetRect().top * 72. / 150;
        EXPECT_EQ(top < 50, hasBothHeadings);
    }
}

// A tone that just becomes black isn't black all over.
TEST(PageObjectsBuilder, TheDarkHeadOfAFrameMayHavePinholes)
{
    constexpr double pixel = 72. / 300;
    CCanvas page(250, 150, 300);
    page.Fill(20, 20, 220, 130);
    page.Fill(21, 45, 219, 129, 0);
    for (double x = 25; x < 215; x += 5)
        for (const double y : {23., 42.})
            page.Fill(x, y, x + pixel, y + pixel, 0);
    page.DrawText(30, 38, "Good old bread", {.Size = 14, .Darkness = 0});
    EXPECT_EQ(buildChecked(page.GetImage(Image::IT_BlackWhite))->InvertedZones->Size(), 1);
}

// White lines part its cells. Only where rules go on below them, the cells are zones of their own.
TEST(PageObjectsBuilder, TheDarkHeadOfATableIsOneZone)
{
    for (const bool isRuled : {false, true}) {
        SCOPED_TRACE(isRuled);
        CCanvas page(400, 230, 150);
        page.Fill(30, 60, 370, 90);
        page.Fill(198, 60, 202, 90, 0);
        page.DrawText(40, 80, "Name", {.Darkness = 0});
        page.DrawText(250, 80, "Number", {.Darkness = 0});
        for (int base = 20; base < 220; base += base == 48 ? 62 : 14) { // the address above has columns, too
            page.DrawText(40, base, "Heron");
            page.DrawText(250, base, "1984");
        }
        if (isRuled)
            page.Fill(199.5, 90, 200.5, 220);
        const auto content = buildChecked(page.GetImage(Image::IT_BlackWhite));
        EXPECT_EQ(content->InvertedZones->Size(), isRuled ? 2 : 1);
        if (!isRuled) {
            const int top = static_cast<int>(60 * 150 / 72.);
            EXPECT_TRUE(std::ranges::any_of(*content->WhiteSeparators[1],
                [=](const auto& gap) { return gap->GetRect().top >= top && gap->GetRect().top < top + 60; }));
        }
    }
}

// Text on a dark picture is a zone by itself.
TEST(PageObjectsBuilder, TextOnAPicture)
{
    CCanvas page(240, 120, 150);
    page.Fill(20, 20, 220, 100, 200);
    page.Fill(150, 30, 210, 90, 0);
    page.Fill(160, 40, 200, 80, 130);
    page.DrawText(30, 60, "Good old bread", {.Darkness = 0});
    const auto content = buildChecked(CPageObjectsBuilder::CreateBlackWhiteImage(page.GetImage(Image::IT_Gray)));
    ASSERT_EQ(content->InvertedZones->Size(), 1);
    EXPECT_LT((*content->InvertedZones)[0]->GetRect().Width(), 200);
    EXPECT_EQ(std::ranges::count_if(*content->WordFragments, [](const auto& word) { return word->IsInverted; }), 3);
}

// So it is where nothing of the photograph is light. A ground that shades off is none.
TEST(PageObjectsBuilder, TextOnADarkPhotograph)
{
    for (const bool isPhotograph : {true, false}) {
        SCOPED_TRACE(isPhotograph);
        CCanvas page(240, 160, 150);
        for (int y = 20; y < 140; y += 10)
            for (int x = 20; x < 220; x += 10)
                page.Fill(x, y, x + 10, y + 10, 170 + (isPhotograph ? x * y / 100 % 7 * 10 : (x + y) / 5));
        page.DrawText(30, 100, "Good old bread", {.Darkness = 0});
        const auto content = buildChecked(page.GetImage(Image::IT_BlackWhite), page.GetImage(Image::IT_Gray));
        ASSERT_EQ(content->InvertedZones->Size(), 1);
        EXPECT_EQ((*content->InvertedZones)[0]->GetRect().Height() < 100, isPhotograph);
        EXPECT_EQ(std::ranges::count_if(*content->WordFragments, [](const auto& word) { return word->IsInverted; }), 3);
    }
}

// Goods in a catalogue stand side by side like letters, but are shaded.
TEST(PageObjectsBuilder, ThingsOnWhiteAreNoLetters)
{
    for (const bool isShaded : {true, false}) {
        SCOPED_TRACE(isShaded);
        CCanvas page(300, 160, 150);
        for (const int left : {60, 110, 160})
            for (int y = 0; y < 40; ++y)
                page.Fill(left + std::abs(y - 20) / 3, 40 + y, left + 40 - std::abs(y - 20) / 3, 41 + y,
                    isShaded ? 150 + 100 * y / 40 : 220);
        const auto gray = page.GetImage(Image::IT_Gray);
        const auto content = buildChecked(CPageObjectsBuilder::CreateBlackWhiteImage(gray), gray);
        const auto isText = [](const auto& word) { return word->TextQuality >= 512; };
        EXPECT_EQ(std::ranges::any_of(*content->WordFragments, isText), !isShaded);
    }
}

TEST(PageObjectsBuilder, HeadsAndShouldersAreNoTurnedText)
{
    CCanvas page(200, 400, 150);
    for (int y = 20; y < 360; y += 120) {
        page.Fill(80, y, 120, y + 62, 200);
        page.Fill(88, y + 12, 112, y + 56, 0);
        for (int row = 0; row < 30; ++row)
            page.Fill(90 - row, y + 70 + row, 110 + row, y + 71 + row, 200);
    }
    const auto content = buildChecked(page.GetImage(Image::IT_BlackWhite));
    EXPECT_EQ(content->VertWordFragments->Size(), 0);
}

// What looks like words in the picture beside the text takes nothing from it.
TEST(PageObjectsBuilder, TextBesideAPicture)
{
    CCanvas page(300, 160, 150);
    page.Fill(20, 20, 280, 140, 200);
    page.Fill(150, 85, 270, 135, 0);
    page.DrawText(30, 50, "Good old bread", {.Darkness = 0});
    page.DrawText(30, 64, "and fresh songs", {.Darkness = 0});
    page.DrawText(70, 78, "mice", {.Darkness = 0});
    page.Fill(60, 80, 100, 84, 0);
    const auto content = buildChecked(CPageObjectsBuilder::CreateBlackWhiteImage(page.GetImage(Image::IT_Gray)));
    ASSERT_EQ(content->InvertedZones->Size(), 1);
    EXPECT_EQ(std::ranges::count_if(*content->WordFragments, [](const auto& word) { return word->IsInverted; }), 6);
}

// A chessboard of single pixels has millions of runs. It is one dark area, and text beside it stays text.
TEST(PageObjectsBuilder, TextBesideDither)
{
    constexpr int resolution = 300, ditherWidth = 2000;
    CCanvas canvas(600, 576, resolution);
    canvas.DrawColumn(495, 590, 30, 20, 24);
    Image::CPix drawing = Image::CreatePix(canvas.GetImage(Image::IT_BlackWhite));
    for (int y = 0; y < static_cast<int>(pixGetHeight(drawing.get())); ++y)
        for (int x = y % 2; x < ditherWidth; x += 2)
            pixSetPixel(drawing.get(), x, y, 1);
    const auto content =
        CPageObjectsBuilder::Build(Image::CreateImage(std::move(drawing), resolution, resolution), nullptr, 0);

    EXPECT_LT(content->RasterComponents->Size(), 1000);
    const auto isText = [](const auto& word) { return word->TextQuality > 900; };
    EXPECT_GT(std::ranges::count_if(*content->WordFragments, isText), 40);
}

// The rules of a table hang together with the ground of its header, which goes down beside white cells on the left.
TEST(PageObjectsBuilder, LightHeaderOfARuledTable)
{
    CCanvas page(300, 200, 150);
    page.Fill(20, 20, 280, 40);
    page.Fill(20, 40, 100, 60);
    for (const int y : {60, 80, 100, 120, 140, 160, 180})
        page.Fill(20, y, 281, y + 1);
    for (const int x : {20, 100, 190, 280})
        page.Fill(x, 20, x + 1, 180);
    page.DrawText(30, 45, "Country", {.Darkness = 0});
    page.DrawText(110, 34, "Bread", {.Darkness = 0});
    page.DrawText(200, 34, "Songs", {.Darkness = 0});
    for (const int y : {54, 74, 94, 114, 134, 154, 174})
        page.DrawText(110, y, "some");
    const auto content = buildChecked(page.GetImage(Image::IT_BlackWhite));
    ASSERT_EQ(content->InvertedZones->Size(), 1);
    EXPECT_TRUE((*content->InvertedZones)[0]->HasShape());
    EXPECT_EQ(std::ranges::count_if(*content->WordFragments, [](const auto& word) { return word->IsInverted; }), 3);
}

// The ground of a header is no word, though it hangs together with the frame, and a rule from below parts it.
TEST(PageObjectsBuilder, DarkHeaderInAFrame)
{
    CCanvas page(300, 300, 150);
    page.Fill(20, 20, 280, 40);
    for (int y = 60; y <= 280; y += 20)
        page.Fill(20, y, 281, y + 1);
    for (const int x : {20, 200, 280})
        page.Fill(x, 20, x + 1, 281);
    page.DrawText(110, 34, "Bread", {.Darkness = 0});
    page.DrawText(110, 54, "some");
    const auto content = buildChecked(page.GetImage(Image::IT_BlackWhite));
    EXPECT_EQ(content->InvertedZones->Size(), 1);
    EXPECT_EQ(content->WordFragments->Size(), 2);
    EXPECT_EQ(content->BlackSeparators[true]->Size(), 3);
}

// Letters with a shadow darker than the ground, which stays even around them.
TEST(PageObjectsBuilder, LightTextWithAShadow)
{
    CCanvas page(300, 160, 150);
    page.Fill(0, 0, 300, 120, 187);
    for (const auto& [shift, darkness] : {std::pair(3, 255), std::pair(0, 60)})
        page.DrawText(100 + shift, 70 + shift, "Poems", {.Size = 24, .IsBold = true, .Darkness = darkness});
    const auto content = buildChecked(CPageObjectsBuilder::CreateBlackWhiteImage(page.GetImage(Image::IT_Gray)));
    ASSERT_EQ(content->InvertedZones->Size(), 1);
    EXPECT_EQ(
        std::ranges::count_if(*content->RasterComponents, [](const auto& letter) { return letter->IsInverted; }), 5);
}

// An area with a slanting side, and one that reaches into it: no pixel belongs to both zones.
TEST(PageObjectsBuilder, ZonesWithShapes)
{
    CCanvas page(300, 200, 144);
    for (int y = 20; y < 80; ++y)
        page.Fill(20 + y, y, 270, y + 1);
    page.DrawText(110, 40, "Fresh bread", {.Size = 14, .Darkness = 0});
    page.DrawText(110, 60, "and old songs", {.Size = 14, .Darkness = 0});
    const auto content = buildChecked(page.GetImage(Image::IT_BlackWhite));
    ASSERT_EQ(content->InvertedZones->Size(), 1);
    const CInvertedZone& zone = *(*content->InvertedZones)[0];
    ASSERT_TRUE(zone.HasShape());
    // In pixels: 60 steps of 2 rows, the first 460 wide and each next one 2 shorter.
    EXPECT_EQ(zone.OwnRegion->GetArea(), 2 * (60 * 460 - 2 * (59 * 60 / 2)));
}

// A form filled in: the letters stand on the rule and reach through it.
TEST(PageObjectsBuilder, TextOnARule)
{
    for (const int resolution : {150, 300, 600}) {
        SCOPED_TRACE(resolution);
        CCanvas page(300, 100, resolution);
        page.DrawText(20, 50, "Place and day: Quigley, in January", {.Size = 12});
        page.Fill(95, 50, 280, 51);
        const auto content = buildChecked(page.GetImage(Image::IT_BlackWhite));
        ASSERT_EQ(content->BlackSeparators[0]->Size(), 1);
        const CSRect& rule = (*content->BlackSeparators[0])[0]->GetRect();
        EXPECT_NEAR(rule.left, 95 * resolution / 72, 1);
        EXPECT_NEAR(rule.right, 280 * resolution / 72, 1);
        int words = 0;
        for (const auto& word : *content->WordFragments)
            words += word->TextQuality >= 768;
        EXPECT_EQ(words, 6);
    }
}

// It may be set much larger than the text, and far away from it.
TEST(PageObjectsBuilder, NumberOfAChapter)
{
    for (const bool isInDrawing : {false, true}) {
        SCOPED_TRACE(isInDrawing);
        CCanvas page(300, 200, 300);
        page.DrawText(240, 60, "4", {.Size = 40});
        if (isInDrawing)
            page.Fill(225, 40, 233, 56);
        for (int y = 100; y < 180; y += 14)
            page.DrawText(20, y, "The first lines of the chapter begin further down.", {.Size = 10});
        const auto content = buildChecked(page.GetImage(Image::IT_BlackWhite));
        Vtl::CArray<const CWordFragment*> words;
        content->WordFragments->GetMap().GetObjectsInRect(CSRect(1000, 80, 1100, 260), words);
        ASSERT_EQ(words.Size(), 1);
        EXPECT_EQ(words[0]->TextQuality >= CQuality(512), !isInDrawing);
    }
}

// A ring with something in it would be two large letters.
TEST(PageObjectsBuilder, SignOfACompany)
{
    CCanvas page(300, 200, 300);
    for (const CSRect& stroke :
        {CSRect(220, 20, 260, 26), CSRect(220, 54, 260, 60), CSRect(220, 26, 226, 54), CSRect(254, 26, 260, 54)})
        page.Fill(stroke.left, stroke.top, stroke.right, stroke.bottom);
    for (int i = 0; i < 22; ++i) // a triangle
        page.Fill(239 - i / 2, 29 + i, 241 + i / 2, 30 + i);
    for (int y = 100; y < 180; y += 14)
        page.DrawText(20, y, "The letter begins further down on this page.", {.Size = 10});
    const auto content = buildChecked(page.GetImage(Image::IT_BlackWhite));
    Vtl::CArray<const CWordFragment*> words;
    content->WordFragments->GetMap().GetObjectsInRect(CSRect(900, 60, 1100, 260), words);
    ASSERT_FALSE(words.empty());
    for (const CWordFragment* word : words)
        EXPECT_EQ(word->TextQuality, CQuality::WorstQuality);
}

// A high letter and low ones that are all joined: written with a pen, or printed in a script that looks like that.
TEST(PageObjectsBuilder, Signature)
{
    for (const int pen : {1, 2}) {
        SCOPED_TRACE(pen);
        CCanvas page(300, 200, 300);
        for (int i = 0; i < 19; ++i) // slanting, else it would be a rule
            page.Fill(24 + i, 158 - 2 * i, 24 + i + pen, 160 - 2 * i);
        for (int x : {48, 64, 80, 104, 120, 136}) { // twice three letters that are joined
            page.Fill(x, 144, x + pen, 160);
            page.Fill(x, 160 - pen, x + 8, 160);
            page.Fill(x + 8, 144, x + 8 + pen, 160);
            page.Fill(x + 8, 144, x + 16, 144 + pen);
        }
        for (int y = 20; y < 120; y += 14)
            page.DrawText(20, y, "The last lines of the letter stand above the name.", {.Size = 10});
        const auto content = buildChecked(page.GetImage(Image::IT_BlackWhite));
        Vtl::CArray<const CWordFragment*> words;
        content->WordFragments->GetMap().GetObjectsInRect(CSRect(210, 610, 400, 660), words);
        ASSERT_FALSE(words.empty());
        EXPECT_EQ(words[0]->TextQuality >= CQuality(512), pen == 2);
    }
}

// The numbers of an axis with its ticks beside them, on the near side or behind it: only what stands apart is a minus.
TEST(PageObjectsBuilder, TicksAreNoDashes)
{
    for (const int tick : {55, 61}) {
        SCOPED_TRACE(tick);
        CCanvas page(200, 200, 300);
        page.Fill(60, 20, 61, 180);
        for (int i = 0; i < 7; ++i) {
            page.DrawText(tick - 20, 34 + 20 * i, "-120");
            page.Fill(tick, 30 + 20 * i, tick + 5, 31 + 20 * i);
        }
        const auto content = buildChecked(page.GetImage(Image::IT_BlackWhite));
        EXPECT_EQ(std::ranges::count_if(*content->WordFragments,
                      [](const auto& word) { return word->PunctuationQuality > CQuality::WorstQuality; }),
            0);
        // None has a tick in it.
        EXPECT_EQ(std::ranges::count_if(*content->WordFragments,
                      [&](const auto& word) { return word->GetRect().right < tick * 300 / 72; }),
            7);
    }
}

// Copies often have dark edges along two sides: as a rectangle they would be the page. The curve of a chart fills its
// place.
TEST(PageObjectsBuilder, LargeDrawingsHaveTheirShape)
{
    CCanvas page(200, 300, 144); // 2 pixels a point
    page.Fill(0, 0, 15, 300);
    page.Fill(0, 280, 200, 300);
    page.DrawText(40, 100, "Fresh bread", {.Size = 40});
    page.Fill(100, 150, 120, 152); // an angle of 20 points is too small
    page.Fill(100, 150, 102, 170);
    for (int i = 0; i < 40; ++i)
        page.Fill(40 + i, 180 + i, 42 + i, 182 + i);
    const auto content = buildChecked(page.GetImage(Image::IT_BlackWhite));
    int shapes = 0;
    for (const auto& word : *content->WordFragments) {
        if (!word->HasShape())
            continue;
        ++shapes;
        EXPECT_EQ(word->GetRect(), content->GetPageRect());
        EXPECT_EQ(word->OwnRegion->GetArea(), 4 * (15 * 300 + 185 * 20));
    }
    EXPECT_EQ(shapes, 1);
}
