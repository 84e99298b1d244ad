// Separators, lines, the cut and text together, on printed pages.

#include "Text/Test/PageSurvey.h"
#include "Toolset/Test/SamplePage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <random>

using namespace Velmora;
using ::Test::CCanvas;
using ::Test::CPageSurvey;
using ::Test::SurveyPage;

// The expectations below multiply points by this 3 by hand, so another resolution would need other
// numbers there.
static constexpr int resolution = 216; // three pixels a point

// No deskewing is asked for here, so a turned canvas reaches the survey as skewed as it was drawn.
static Vtl::CPtr<Corvaine::IPageObjects> scan(const CCanvas& canvas, const std::vector<std::string>& languages = {})
{
    const Vtl::CPtr<Corvaine::ILanguageInfo> info = new Corvaine::ILanguageInfo;
    info->Languages = languages;
    return Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite), {.LanguageInfo = info});
}

static std::vector<Vtl::CRect> getRects(const CPageSurvey::CRegions& regions)
{
    std::vector<Vtl::CRect> rects;
    for (const auto& region : regions)
        rects.push_back(region->GetBoundingRect());
    return rects;
}

// Those that lie between these columns, in points, and span at least half of them.
static int countLines(const CPageSurvey& survey, int left, int right)
{
    // For the columns 20 and 250 a line must lie within 60 and 750 pixels and be wider than 345. A
    // printed line from 30 to 240 is about 630 wide and counts, whereas a headline over both
    // columns runs past 750 and does not.
    return static_cast<int>(std::ranges::count_if(getRects(survey.Lines), [=](const Vtl::CRect& line) {
        return line.left >= 3 * left && line.right <= 3 * right && 2 * line.Width() > 3 * (right - left);
    }));
}

TEST(PageSurvey, EachPrintedLineIsOneLineOfItsColumn)
{
    // At 1.3 degrees a line of 210 points climbs by nearly 5 points, still well under the line
    // spacing of 12, so the rows can be told apart without deskewing.
    for (const double degrees : {0.0, 1.3}) {
        SCOPED_TRACE(degrees);
        CCanvas canvas(500, 400, resolution);
        canvas.DrawText(30, 45, "A headline that runs over both of the columns", {.Size = 20, .IsBold = true});
        canvas.DrawColumn(30, 240, 85, 24, 12);
        canvas.DrawColumn(260, 470, 85, 19, 12);
        canvas.Turn(degrees);
        const CPageSurvey found = SurveyPage(*scan(canvas));
        EXPECT_EQ(found.Blocks.Size(), 3);
        EXPECT_EQ(found.Lines.Size(), 1 + 24 + 19);
        EXPECT_EQ(countLines(found, 20, 250), 24);
        EXPECT_EQ(countLines(found, 250, 480), 19);
    }
}

// Over 500 points a slope of 1.5 degrees climbs about 13 points, more than the line spacing of 12.
// A row of the skewed page would run from one line into the next, which is why this page is
// created with ShouldDeskew.
TEST(PageSurvey, LongLinesOfASkewedPageAreFoundOnTheDeskewedOne)
{
    CCanvas canvas(560, 300, resolution);
    canvas.DrawColumn(30, 530, 50, 18, 12);
    canvas.Turn(-1.5);
    const CPageSurvey found =
        SurveyPage(*Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite), {.ShouldDeskew = true}));
    EXPECT_EQ(found.Lines.Size(), 18);
    EXPECT_EQ(countLines(found, 20, 540), 18);
    // More than 60 pixels is more than a level line could take at a spacing of 36. The climb alone
    // gives about 39, and the height of the letters comes on top.
    EXPECT_GT(getRects(found.Lines).at(0).Height(), 3 * 20); // aslant, as it stands in the source
}

TEST(PageSurvey, VerticalTextBesideHorizontalTextIsReadTurned)
{
    CCanvas canvas(400, 400, resolution);
    canvas.DrawColumn(40, 360, 310, 4, 12);
    // Only what is already drawn gets turned, so the four lines become vertical and the column
    // drawn afterwards stays level.
    canvas.Turn(90);
    canvas.DrawColumn(150, 370, 50, 10, 12);
    const CPageSurvey found = SurveyPage(*scan(canvas));
    EXPECT_EQ(found.TextBlocks.Size(), 2);
    const std::vector<Vtl::CRect> lines = getRects(found.Lines);
    EXPECT_EQ(lines.size(), 10u + 4);
    // Turned lines of 320 points stand about 960 pixels high in source coordinates, which also
    // shows that they were converted back from the turned page.
    EXPECT_EQ(std::ranges::count_if(lines, [](const Vtl::CRect& line) { return line.Height() > 3 * 300; }), 4);
}

TEST(PageSurvey, BoxesAndDarkGroundsAreBlocksOfTheirOwn)
{
    CCanvas canvas(400, 330, resolution);
    canvas.DrawColumn(30, 370, 40, 5, 12);
    canvas.Fill(60, 100, 340, 170);
    // Clearing all but one point at each side leaves a thin frame around the white box.
    canvas.Fill(61, 101, 339, 169, 0);
    canvas.DrawColumn(70, 330, 120, 4, 12);
    canvas.Fill(110, 190, 290, 260);
    canvas.DrawColumn(120, 280, 215, 3, 14, {.Size = 11, .IsBold = true, .Darkness = 0});
    canvas.DrawColumn(30, 370, 285, 2, 12);
    const CPageSurvey found = SurveyPage(*scan(canvas));
    // The frame comes back as exactly three times its points, 60 to 340 and 100 to 170. The dark
    // ground ends at 873 and 783, three pixels beyond 870 and 780.
    EXPECT_EQ(getRects(found.SeparatorsBoxes), (std::vector<Vtl::CRect>{{180, 300, 1020, 510}, {330, 570, 873, 783}}));
    EXPECT_EQ(found.Lines.Size(), 5 + 4 + 3 + 2);
    EXPECT_EQ(countLines(found, 115, 285), 3);
    // The white lines on the dark ground are 160 points wide, more than half of the 270 asked
    // about, so they count along with the four in the frame. Lines from 30 to 370 stick out and do
    // not.
    EXPECT_EQ(countLines(found, 65, 335), 4 + 3);
}

// For each region, from left to right and then downwards, how many of the survey's lines lie in it.
static std::vector<int> countLinesOfEach(const CPageSurvey& survey, const CPageSurvey::CRegions& regions)
{
    std::vector<Vtl::CRect> rects = getRects(regions);
    // Lefts are compared in steps of 100 points, so blocks of one column sort by their top even if
    // an indent shifts one of them. Lefts of 30 and 45 points both give 0, 255 gives 2 and 480
    // gives 4.
    std::ranges::sort(rects, {}, [](const Vtl::CRect& rect) { return std::pair(rect.left / (3 * 100), rect.top); });
    std::vector<int> counts;
    for (const Vtl::CRect& rect : rects) {
        // More than half of a line's height has to be inside, so a line on the border of two
        // stacked regions is not counted for both.
        counts.push_back(static_cast<int>(std::ranges::count_if(getRects(survey.Lines),
            [&](const Vtl::CRect& line) { return 2 * (line & rect).Height() > line.Height(); })));
    }
    return counts;
}

TEST(PageSurvey, TextBlocksKeepTitleColumnsCaptionAndMarginNoteApart)
{
    CCanvas canvas(600, 360, resolution);
    canvas.DrawText(30, 30, "A running title of this chapter", {.Size = 9});
    canvas.DrawColumn(30, 240, 62, 20, 12);
    canvas.DrawColumn(255, 465, 62, 7, 12);
    canvas.Fill(255, 146, 465, 220);
    canvas.DrawText(255, 233, "The valley at night, seen from the mill.", {.Size = 8.5});
    canvas.DrawColumn(255, 465, 260, 5, 12);
    canvas.DrawColumn(480, 580, 86, 4, 9.5, {.Size = 8});
    const CPageSurvey found = SurveyPage(*scan(canvas));
    // The order is that of the sort: title and long column at the left, then upper text, caption
    // and lower text, and last the margin note. The filled picture yields no block.
    EXPECT_EQ(countLinesOfEach(found, found.TextBlocks), (std::vector{1, 20, 7, 1, 5, 4}));
}

TEST(PageSurvey, ParagraphsBeginAtIndentsGapsBulletsAndHeadings)
{
    CCanvas canvas(330, 360, resolution);
    double baseLine = 30;
    // Draws one full line, then the middle ones, then a short last line, so it takes at least two
    // lines. The base line moves on by whole lines only, and extra space comes from the caller.
    const auto drawParagraph = [&](double firstLeft, double left, int lines) {
        canvas.DrawColumn(firstLeft, 300, baseLine, 1, 12);
        canvas.DrawColumn(left, 300, baseLine + 12, lines - 2, 12);
        canvas.DrawText(left, baseLine + 12 * (lines - 1), "and there the paragraph ends.");
        baseLine += 12 * lines;
    };
    canvas.DrawText(30, baseLine, "A heading over everything", {.Size = 15, .IsBold = true});
    baseLine += 15;
    drawParagraph(30, 30, 5);
    // The indent of 15 points is what marks this beginning, apart from the short line before it,
    // as there is no added space.
    drawParagraph(45, 30, 6);
    baseLine += 7;
    drawParagraph(30, 30, 4);
    for (const int lines : {3, 4}) {
        canvas.Fill(40, baseLine - 4.5, 43, baseLine - 1.5);
        drawParagraph(50, 50, lines);
    }
    const CPageSurvey found = SurveyPage(*scan(canvas));
    EXPECT_EQ(countLinesOfEach(found, found.Paragraphs), (std::vector{1, 5, 6, 4, 3, 4}));
}

TEST(PageSurvey, IsTheSameEachTime)
{
    const CCanvas canvas = ::Test::DrawSamplePage(resolution);
    const auto page = scan(canvas);
    const CPageSurvey first = SurveyPage(*page);
    // Makes sure that the comparisons below are not between nearly empty surveys.
    ASSERT_GT(first.Lines.Size(), 80);
    for (const auto& same : {page, scan(canvas)}) { // the first run has left its marks on one of them
        const CPageSurvey again = SurveyPage(*same);
        EXPECT_EQ(getRects(again.Blocks), getRects(first.Blocks));
        EXPECT_EQ(getRects(again.Lines), getRects(first.Lines));
        EXPECT_EQ(getRects(again.Paragraphs), getRects(first.Paragraphs));
        EXPECT_EQ(getRects(again.TextBlocks), getRects(first.TextBlocks));
    }
}

static void drawSpecks(CCanvas& canvas)
{
    // The fixed seed and the plain remainders give the same specks on each platform, which a
    // standard distribution would not promise. Positions and sizes are thirds of a point, so the
    // specks are squares of one to six whole pixels.
    std::mt19937 random(1);
    for (int i = 0; i < 10000; ++i) {
        const double x = random() % 1500 / 3.0, y = random() % 1500 / 3.0, size = (1 + random() % 6) / 3.0;
        canvas.Fill(x, y, x + size, y + size);
    }
}

static void drawRules(CCanvas& canvas, int step, bool withVertical)
{
    // From 10 to 490 a step of 20 gives 25 rules and a step of 4 gives 121. The rules run on to
    // 490.7, so the last ones close the corner of the grid.
    for (int at = 10; at <= 490; at += step) {
        canvas.Fill(10, at, 490.7, at + 0.7);
        if (withVertical)
            canvas.Fill(at, 10, at + 0.7, 490.7);
    }
}

TEST(PageSurvey, GetsThroughOddPages)
{
    const struct {
        const char* What;
        void (*Draw)(CCanvas&);
        // Without a number the page only has to be surveyed without an error.
        std::optional<int> Lines;
    } cases[] = {
        {"empty", [](CCanvas&) {}, 0},
        {"all black", [](CCanvas& canvas) { canvas.Fill(0, 0, 500, 500); }, 0},
        {"one word", [](CCanvas& canvas) { canvas.DrawText(200, 200, "word"); }, 1},
        {"specks", drawSpecks, std::nullopt},
        {"rules only", [](CCanvas& canvas) { drawRules(canvas, 20, false); }, 0},
        {"dense grid", [](CCanvas& canvas) { drawRules(canvas, 4, true); }, 0},
    };
    for (const auto& test : cases) {
        CCanvas canvas(500, 500, resolution);
        test.Draw(canvas);
        for (const char* language : {"en", "zh", "ar", "th"}) {
            SCOPED_TRACE(std::string(test.What) + ", " + language);
            CPageSurvey found;
            EXPECT_EQ(ThrownError([&] { found = SurveyPage(*scan(canvas, {language})); }), "");
            // Where no number is given, the size is compared with itself and the check passes.
            EXPECT_EQ(found.Lines.Size(), test.Lines.value_or(found.Lines.Size()));
        }
    }
}
