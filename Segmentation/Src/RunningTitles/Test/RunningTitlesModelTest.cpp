/*
 * Prints a column of text, adds one thing near it, runs the whole model and counts the titles of
 * the best reading on each side. The recognizer is a fixed one that reads the same number
 * everywhere, so the results depend on places and shapes rather than on the printed words. Drawing
 * is done in points, while the rectangles of the found titles are in pixels at 150 dpi.
 */
#include "RunningTitles/RunningTitlesDocumentModelGenerator.h"

#include "FoundLayout/FoundLayout.h"
#include "PageModels/Test/PrintedPage.h"
#include "RunningTitles/RunningTitlesDocumentModelInstance.h"
#include "RunningTitles/Test/ReadTitles.h"
#include "Toolset/Src/Images/RunLists.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;

namespace {

// A text from 100 to 450 points, from the 100th point down to the 460th.
CCanvas drawText()
{
    CCanvas canvas(550, 600, 150);
    // The 28 lines are 13 points apart, so the last is drawn at 110 + 27 * 13 = 461.
    canvas.DrawColumn(100, 450, 110, 28, 13);
    return canvas;
}

// Read from the bottom upwards.
void drawVerticalText(CCanvas& canvas, double left, double top, double height, const std::string& text)
{
    constexpr double width = 14;
    // The title is first printed lying flat, with its height as the width of the canvas, and at
    // twice the density of the page it is then painted on.
    CCanvas title(height, width, 300);
    title.DrawText(0, 10, text);
    const auto image = title.GetImage(Image::IT_BlackWhite);
    const auto reader = QueryRleImageReader(*image);
    canvas.Paint(left, top, left + width, top + height, [&](double x, double y) {
        // Both x and y are shares from 0 to 1. The bottom, y = 1, takes column 0, where the text
        // begins, and the top takes the last column. The 1 taken off the width keeps the column
        // within the image.
        const int column = static_cast<int>((1 - y) * (image->GetWidth() - 1));
        // The left edge takes the first row, so the tops of the letters point to the left.
        const int row = static_cast<int>(x * (image->GetHeight() - 1));
        return IntervalsCoverage(reader->GetRow(row), column, column + 1) > 0 ? 255 : 0;
    });
}

// How many titles the best reading has at the top, at the bottom, at the left and at the right of the text.
std::string countTitles(const CCanvas& canvas)
{
    CDocumentModelContext context = Test::MakeContext(canvas);
    context.Recognizer = new Test::CFixedReader({u"7"}, /*score*/ 0);
    // These two are the models left to read the body between the titles.
    context.EnabledModels = {DMK_SingleColumnModel, DMK_TextOnlyModel};
    const auto instances = Test::Read<CRunningTitlesDocumentModelGenerator>(context);
    if (instances.empty())
        return "none";
    // There is at least one instance here, as the empty list has returned above; otherwise best
    // would point to the end.
    const auto best = std::ranges::max_element(instances, {}, &CDocumentModelInstance::GetQuality);
    int counts[4] = {};
    for (const auto& title : CollectInstanceObjectsOfType(**best, DMOT_RunningTitle)) {
        const CSRect& rect = title->GetRect();
        // A division of whole numbers that gives 2, so the limits below are the pixels 200, 940
        // and 200.
        const int point = 150 / 72;
        // The sides are asked last, since a header may also end left of the text. The title up the
        // left side runs from point 200 to 360, or pixel 417 to 750, so it is neither above nor
        // below, and its right edge at pixel 92 puts it in the third place.
        ++counts[rect.bottom < 100 * point ? 0 : rect.top > 470 * point ? 1 : rect.right < 100 * point ? 2 : 3];
    }
    std::string result;
    for (const int count : counts)
        result += std::to_string(count);
    return result;
}

}

TEST(RunningTitlesModel, FindsWhatStandsAroundTheText)
{
    // Lines of the body are 13 points apart and the first is drawn at 110. A line at 97 is thus
    // just the next one up and belongs to the text, while one at 60 is almost four lines away.
    const struct {
        const char* What;
        std::function<void(CCanvas&)> Draw;
        const char* Titles;
    } cases[] = {
        {"text alone", [](CCanvas&) {}, "none"},
        {"a header", [](CCanvas& page) { page.DrawText(100, 60, "A chapter of this book"); }, "1000"},
        {"a header with a page number",
            [](CCanvas& page) {
                page.DrawText(100, 60, "A chapter of this book");
                // Far to the right in the same row, the number counts as a title of its own, which
                // makes two.
                page.DrawText(438, 60, "17");
            },
            "2000"},
        {"a page number below", [](CCanvas& page) { page.DrawText(270, 520, "17"); }, "0100"},
        {"a header that is the first line after all",
            [](CCanvas& page) { page.DrawText(100, 97, "Running text that begins here"); }, "none"},
        {"the caption of a picture",
            [](CCanvas& page) {
                // Large and right above the line, the picture takes it for itself.
                page.Fill(100, 10, 300, 72);
                page.DrawText(100, 84, "A picture of this book");
            },
            "none"},
        {"a date beside the logo above it",
            [](CCanvas& page) {
                // The date shares no columns with the logo, yet it isn't taken for a header
                // either.
                page.Fill(100, 10, 250, 72);
                page.DrawText(350, 84, "Bristol, 5 May 1998");
            },
            "none"},
        {"a header below an emblem",
            [](CCanvas& page) {
                // Against the picture above, 200 by 62 points, this one measures 40 by 30 and
                // doesn't keep the line below it from being a header.
                page.Fill(100, 20, 140, 50);
                page.DrawText(100, 62, "A chapter of this book");
            },
            "1000"},
        {"a title up the left side",
            [](CCanvas& page) { drawVerticalText(page, 30, 200, 160, "A title that runs up the page"); }, "0010"},
    };
    for (const auto& [what, draw, titles] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas = drawText();
        draw(canvas);
        EXPECT_EQ(countTitles(canvas), titles);
    }
}
