/*
 * Draws application windows, and print that resembles them, between two columns of text and checks
 * what the screenshots extractor makes of them. The tests go from a canvas through find, which
 * turns it into a page and searches all of it, and compare the result in pixels by way of toPixels
 * and expectNear. The last test needs no canvas: it places a source picture, words and rules
 * directly, and adds rules until the picture counts as a window.
 */
#include "Pictures/Screenshots/ScreenshotsExtractor.h"

#include "Pictures/Test/DrawnWindow.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Test/SourcePicture.h"

#include <cmath>

using namespace Velmora;
using ::Test::CCanvas;
using ::Test::CDrawnWindow;

namespace {

// The text height is in pixels: 19 of them at 150 an inch are about 9 points.
constexpr int dotsPerInch = 150, textHeight = 19;

// Between two columns of running text.
class CWindowPage : public CCanvas {
public:
    // The columns start at 80 and 650 points, which leaves the middle of the page free for what a
    // test draws.
    CWindowPage() : CCanvas(595, 842, dotsPerInch)
    {
        DrawColumn(60, 535, 80, 12, 12);
        DrawColumn(60, 535, 650, 12, 12);
    }
    // A vertical line with a text at its end.
    void DrawCallout(double x, double top, double bottom, double baseLine, const char* text)
    {
        Fill(x, top, x + 1, bottom);
        DrawText(x - 30, baseLine, text);
    }
};

CScreenshotObjects find(const CCanvas& canvas, Image::TImageType type = Image::IT_Gray)
{
    const CPagePtr page = Corvaine::IPageObjects::Create(canvas.GetImage(type));
    const auto region = Image::CreateRegion(page->GetContent()->GetPageRect());
    return CScreenshotsExtractor(page, *region, textHeight, /*shouldFetchText*/ true).Extract(CQuality(512));
}

// To the nearest, as the rectangle of the points left to bottom on the page.
CSRect toPixels(double left, double top, double right, double bottom)
{
    // A point is 150 / 72 = 2.08 pixels, so 100 points become 208.
    const auto convert = [](double points) { return static_cast<int>(std::lround(points * dotsPerInch / 72)); };
    return {convert(left), convert(top), convert(right), convert(bottom)};
}

void expectNear(const CSRect& rect, const CSRect& expected, int tolerance)
{
    // Both directions are needed. With a tolerance of 2, a span of 120 to 180 lies within 98 to
    // 202 and would pass for 100 to 200, but grown to 118 to 182 it doesn't contain it.
    EXPECT_TRUE(Contains(Inflated(expected, tolerance, tolerance), rect) &&
                Contains(Inflated(rect, tolerance, tolerance), expected))
        << rect << " instead of " << expected;
}

}

TEST(ScreenshotsExtractor, FindsWindowsWhole)
{
    const struct {
        const char* what;
        CDrawnWindow window;
        bool hasTitleLine;
        Image::TImageType type;
    } cases[] = {
        {"a dark title bar", {}, false, Image::IT_Gray},
        {"the same in black and white", {}, false, Image::IT_BlackWhite},
        {"a pale title bar", {.Ground = 20, .TitleGround = 70}, false, Image::IT_Gray},
        {"a title under which there is only a line", {.Ground = 0, .TitleGround = 0}, true, Image::IT_BlackWhite},
    };
    for (const auto& [what, window, hasTitleLine, type] : cases) {
        SCOPED_TRACE(what);
        CWindowPage page;
        window.Draw(page);
        // Here window and title have the same ground of 0, so this line, one point thick and 17
        // points below the top, is all that parts them.
        if (hasTitleLine)
            page.Fill(window.Left, window.Top + 17, window.Right, window.Top + 18);
        const CScreenshotObjects found = find(page, type);
        ASSERT_EQ(found.Size(), 1);
        expectNear(found[0]->GetRect(), toPixels(window.Left, window.Top, window.Right, window.Bottom), 2);
        EXPECT_TRUE(found[0]->HasApprovedHeader());
        EXPECT_EQ(found[0]->GetButtonsCount(), 2);
        EXPECT_FALSE(found[0]->GetAdditionalTextBlocks().empty());
        // Inner objects are the texts outside the window that belong to it, as callouts do, and
        // there are none here.
        EXPECT_TRUE(found[0]->GetInnerObjects().empty());
    }
}

// Sides of two lines each make 16 frames of every field.
TEST(ScreenshotsExtractor, WindowFullOfFieldsWithDoubleBorders)
{
    const CDrawnWindow window;
    CWindowPage page;
    window.Draw(page);
    for (int i = 0; i < 30; ++i) {
        // Three columns 112 points apart and ten rows 21 apart. With 16 frames for every field,
        // that makes 480 for the 30 fields.
        const double left = window.Left + 10 + i % 3 * 112, top = window.Top + 20 + i / 3 * 21;
        for (const double inset : {0., 2.}) {
            page.Fill(left + inset, top + inset, left + 104 - inset, top + 18 - inset);
            // Filling the inside with the window's ground leaves a border of half a point, about
            // one pixel. The outer border has to come first, as its filling would wipe out the
            // inner one.
            page.Fill(left + inset + 0.5, top + inset + 0.5, left + 103.5 - inset, top + 17.5 - inset, window.Ground);
        }
    }
    EXPECT_EQ(find(page).Size(), 1);
}

TEST(ScreenshotsExtractor, AttachesCallouts)
{
    const CDrawnWindow window;
    CWindowPage page;
    window.Draw(page);
    page.DrawCallout(200, window.Top - 50, window.Top, window.Top - 54, "The name of the program");
    // This line starts inside the window, 14 points above its lower side, and not at the side like
    // the one before.
    page.DrawCallout(440, window.Bottom - 14, window.Bottom + 50, window.Bottom + 62, "Starts the printer");
    page.DrawText(150, window.Bottom + 62, "No line"); // leads here
    page.Fill(300, window.Bottom, 301, window.Bottom + 40);
    page.Fill(291, window.Bottom + 40, 310, window.Bottom + 58); // a marker with a number
    page.DrawText(295, window.Bottom + 53, "12", {.Darkness = 0});
    const CScreenshotObjects found = find(page);
    ASSERT_EQ(found.Size(), 1);
    expectNear(found[0]->GetContentRect(), toPixels(window.Left, window.Top, window.Right, window.Bottom), 2);
    // Of the four texts drawn, the two callouts and the number in the marker count, but not the
    // one that no line leads to.
    ASSERT_EQ(found[0]->GetInnerObjects().Size(), 3);
    for (const auto& text : found[0]->GetInnerObjects())
        EXPECT_FALSE(Intersects(text->GetRect(), found[0]->GetContentRect()));
    // The full rectangle takes in the callouts, unlike the content rectangle: the upper text
    // stands 54 points above the window, and its letters reach some 4 points higher.
    EXPECT_LE(found[0]->GetRect().top, toPixels(0, window.Top - 58, 0, 0).top);
}

TEST(ScreenshotsExtractor, FindsNothingInPrint)
{
    const struct {
        const char* what;
        void (*draw)(CCanvas& canvas);
    } cases[] = {
        {"running text", [](CCanvas& canvas) { canvas.DrawColumn(60, 535, 250, 25, 12); }},
        {"a ruled table",
            [](CCanvas& canvas) {
                for (int row = 0; row <= 12; ++row)
                    canvas.Fill(80, 250 + 18 * row, 481, 251 + 18 * row);
                for (int column = 0; column <= 5; ++column) {
                    canvas.Fill(80 + 80 * column, 250, 81 + 80 * column, 467);
                    // The sixth vertical rule only closes the table on the right, so no text
                    // follows it.
                    for (int row = 0; row < 12 && column < 5; ++row)
                        canvas.DrawText(85 + 80 * column, 263 + 18 * row, "west 31");
                }
            }},
        {"a frame of text",
            [](CCanvas& canvas) {
                canvas.Fill(80, 250, 480, 480);
                canvas.Fill(81, 251, 479, 479, 0);
                canvas.DrawColumn(90, 470, 268, 17, 12);
            }},
        {"text on gray under a dark headline",
            [](CCanvas& canvas) {
                canvas.Fill(80, 250, 480, 480);
                // Leaves a dark bar 20 points high over a pale ground, much like a window with its
                // title bar.
                canvas.Fill(81, 270, 479, 479, 30);
                canvas.DrawText(90, 264, "What the miller knew", {.Size = 12, .IsBold = true, .Darkness = 0});
                canvas.DrawColumn(90, 470, 288, 15, 12);
            }},
    };
    for (const auto& [what, draw] : cases) {
        SCOPED_TRACE(what);
        CWindowPage page;
        draw(page);
        EXPECT_EQ(find(page).Size(), 0);
        EXPECT_EQ(find(page, Image::IT_BlackWhite).Size(), 0);
    }
}

TEST(ScreenshotsExtractor, MatchesPicturesOfTheSourceDocument)
{
    ::Test::CPlacedPage page;
    const CSRect picture(100, 100, 700, 500);
    ::Test::AddSourcePicture(page, picture, picture);
    for (const CSRect& word : {CSRect(110, 105, 200, 117), CSRect(670, 105, 680, 117), CSRect(130, 200, 260, 212)})
        page.AddWord(word);
    // Creates the page anew on each call, so that rules added in between are seen.
    const auto extract = [&] { return CScreenshotsExtractor(page.Create(), *page.Region, 12).ExtractLargest(); };
    EXPECT_EQ(extract(), nullptr);

    // With a frame along its sides it may be a window, but that has a title bar, too.
    for (const CSRect& side : {CSRect(102, 102, 104, 498), CSRect(696, 102, 698, 498), CSRect(102, 102, 698, 104)})
        page.AddRule(side);
    EXPECT_EQ(extract(), nullptr);
    // Closes the title bar from below, and that alone turns the picture into a screenshot.
    page.AddRule({102, 122, 698, 124});
    const auto screenshot = extract();
    ASSERT_NE(screenshot, nullptr);
    EXPECT_NE(screenshot->GetXPicture(), nullptr);
    EXPECT_EQ(screenshot->GetRect(), picture);
    // The content is what the rules frame, while the rectangle above is that of the whole source
    // picture, 2 pixels larger on each side.
    EXPECT_EQ(screenshot->GetContentRect(), CSRect(102, 102, 698, 498));
    // From the top of the frame at 102 down to 123, the middle of the rule just added.
    EXPECT_EQ(screenshot->GetHeaderHeight(), 21);
}
