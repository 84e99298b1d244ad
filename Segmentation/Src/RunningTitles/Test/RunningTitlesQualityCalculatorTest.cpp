#include "RunningTitles/RunningTitlesQualityCalculator.h"

#include "PageModels/Test/PrintedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;

namespace {

// At 144 dpi a point is two pixels.
CSRect toPixels(int left, int top, int right, int bottom)
{
    return {2 * left, 2 * top, 2 * right, 2 * bottom};
}

CRunningTitleReading readHeader(const CCanvas& canvas, const CSRect& rect)
{
    const CDocumentModelContext context = ::Test::MakeContext(canvas);
    const CSeparatorsBoxes boxes;
    return CRunningTitlesQualityCalculator(context, boxes)
        .Read(CRunningTitleHypothesis(S_Top, rect, /*isVertical*/ false, /*isInverted*/ false));
}

}

TEST(RunningTitlesQuality, WantsFewGoodLinesAndLittleElse)
{
    const auto rate = [](int lines, const std::function<void(CCanvas&)>& draw) {
        CCanvas canvas(400, 500, 144);
        for (int line = 0; line < lines; ++line)
            canvas.DrawText(50, 40 + 12 * line, "A title of the page");
        draw(canvas);
        canvas.DrawColumn(50, 350, 120, 26, 13);
        const CRunningTitleReading reading = readHeader(canvas, toPixels(40, 25, 360, 90));
        EXPECT_EQ(reading.Lines.Size(), lines);
        return reading.Quality;
    };
    const auto nothing = [](CCanvas&) {};
    EXPECT_GT(rate(1, nothing), 1000);
    EXPECT_GT(rate(3, nothing), 1000);
    EXPECT_EQ(rate(4, nothing), CQuality::WorstQuality);
    // A drawing that is higher than the line costs a quarter.
    const CQuality withDrawing = rate(1, [](CCanvas& canvas) { canvas.Fill(250, 50, 290, 80); });
    EXPECT_LE(withDrawing, 768);
    EXPECT_GT(withDrawing, 700);
}

TEST(RunningTitlesQuality, FallsOnAPageWithLittleOnIt)
{
    // From the top of the first letters to the bottom of the last ones it is half of 300 points.
    CCanvas canvas(400, 500, 144);
    canvas.DrawText(50, 40, "HEAD");
    canvas.Fill(50, 100, 52, 183);
    const CRunningTitleReading reading = readHeader(canvas, toPixels(40, 25, 360, 50));
    EXPECT_NEAR(reading.Quality.Value(), 512, 10);
}
