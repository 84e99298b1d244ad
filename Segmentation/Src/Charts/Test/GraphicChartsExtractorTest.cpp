#include "Charts/ChartsExtractor.h"
#include "Charts/GraphicChart.h"
#include "Toolset/Test/Canvas.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CCanvas;

namespace {

constexpr int resolution = 300;

// A stroke of so many points that follows y(x).
void drawCurve(CCanvas& canvas, double left, double right, const auto& y, double thickness = 1)
{
    constexpr double step = 0.24; // a pixel
    for (double x = left; x < right; x += step) {
        const double top = std::min(y(x), y(x + step)), bottom = std::max(y(x), y(x + step));
        canvas.Fill(x, top, x + step, bottom + thickness);
    }
}

// Two curves between axes from (80, 150) to (330, 330), with numbers along these and a legend.
void drawPlot(CCanvas& canvas)
{
    canvas.Fill(80, 150, 81, 331);
    canvas.Fill(80, 330, 330, 331);
    for (int i = 0; i <= 4; ++i) {
        canvas.Fill(80 + 60 * i, 326, 81 + 60 * i, 330);
        canvas.DrawText(72 + 60 * i, 343, std::to_string(150 * i + 100));
        canvas.DrawText(62, 333 - 42 * i, std::to_string(10 + 20 * i));
    }
    drawCurve(canvas, 81, 325, [](double x) { return 240 + 60 * std::sin(x / 30); });
    drawCurve(canvas, 81, 325, [](double x) { return 320 - (x - 80) * (x - 80) / 420; });
    canvas.Fill(240, 310, 260, 311);
    canvas.DrawText(264, 313, "measured");
}

void drawRuledTable(CCanvas& canvas)
{
    for (int i = 0; i <= 8; ++i)
        canvas.Fill(60, 150 + 20 * i, 341, 151 + 20 * i);
    for (int i = 0; i <= 4; ++i)
        canvas.Fill(60 + 70 * i, 150, 61 + 70 * i, 311);
    for (int cell = 0; cell < 32; ++cell)
        canvas.DrawText(66 + cell % 4 * 70, 164 + cell / 4 * 20, std::to_string(1234 + 1717 * cell));
}

void drawPrint(CCanvas& canvas)
{
    canvas.DrawColumn(50, 371, 150, 16, 12);
}

}

TEST(GraphicChartsExtractor, FindsAPlotAmongText)
{
    const struct {
        const char* What;
        void (*Draw)(CCanvas& canvas);
        int ChartsCount;
    } cases[] = {{"plot", drawPlot, 1}, {"ruled table", drawRuledTable, 0}, {"more text", drawPrint, 0}};
    for (const auto& [what, draw, chartsCount] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(420, 540, resolution);
        canvas.DrawColumn(50, 371, 40, 7, 12);
        draw(canvas);
        canvas.DrawColumn(50, 371, 390, 10, 12);
        const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
        const auto charts =
            CChartsExtractor(page->GetIntermediateRegion(), page, nullptr, {.Types = CT_Graphic}).Extract();
        ASSERT_EQ(charts.Size(), chartsCount);
        if (chartsCount == 0)
            continue;

        // With the numbers of the left axis and those below.
        const CSRect& rect = charts[0]->GetRect();
        constexpr double point = resolution / 72.0;
        EXPECT_NEAR(rect.left, 62 * point, 2 * point);
        EXPECT_NEAR(rect.top, 150 * point, 2 * point);
        EXPECT_NEAR(rect.right, 330 * point, 2 * point);
        EXPECT_NEAR(rect.bottom, 343 * point, 2 * point);
        const CChartAxes& axes = dynamic_cast<const CGraphicChart&>(charts[0]->GetChart()).GetAxes();
        EXPECT_TRUE(axes[S_Left].HasLine && axes[S_Bottom].HasLine);
        EXPECT_EQ(axes.CountAxes(), 2);
    }
}
