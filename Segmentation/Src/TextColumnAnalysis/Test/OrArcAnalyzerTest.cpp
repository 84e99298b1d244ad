#include "TextColumnAnalysis/Arcs/OrArcAnalyzer.h"

#include "Charts/Test/DrawnBarChart.h"
#include "Pictures/Test/DrawnWindow.h"
#include "TextColumnAnalysis/Test/ReadColumn.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

#include <cmath>

namespace Velmora {

using ::Test::CCanvas;
using ::Test::CPlacedPage;
using ::Test::ReadColumn;

namespace {

constexpr int resolution = 200, pageWidth = 600, pageHeight = 700; // the page in points

Vtl::CPtr<Image::IRegion> getBand(const CColumnContext& column, int top, int bottom)
{
    return GetIntersection(*column.GetRegion(), CSRect(0, top, column.GetRect().right, bottom));
}

// All readings that the contest lets through, in their order.
Vtl::CArray<CArcAnalysisResultPtr> readAll(
    const CColumnContext& column, const Vtl::CPtr<Image::IRegion>& band, CArcKinds kinds = AllArcKinds)
{
    Vtl::CArray<CArcAnalysisResultPtr> readings;
    COrArcAnalyzer analyzer(column, band, kinds);
    for (CQuality bound = analyzer.GetQuality(); bound > CQuality::WorstQuality; bound = analyzer.GetQuality()) {
        if (const CArcAnalysisResultPtr reading = analyzer.Analyze()) {
            EXPECT_LE(reading->Quality, bound);
            readings.Add(reading);
        }
        EXPECT_LE(analyzer.GetQuality(), bound);
    }
    EXPECT_EQ(analyzer.Analyze(), nullptr);
    return readings;
}

void paintPhotograph(CCanvas& canvas, double left, double top, double right, double bottom)
{
    canvas.Paint(left, top, right, bottom,
        [](double x, double y) { return 90 + static_cast<int>(60 * std::sin(40 * x) * std::cos(30 * y)); });
}

void drawRuledTable(CCanvas& canvas)
{
    for (int row = 0; row < 7; ++row) {
        canvas.Fill(60, 200 + 20 * row, 541, 201 + 20 * row);
        for (int column = 0; column < 4 && row < 6; ++column)
            canvas.DrawText(70 + 120 * column, 214 + 20 * row, std::to_string(1234 * (row + 1) + column));
    }
    for (int column = 0; column < 5; ++column)
        canvas.Fill(60 + 120 * column, 200, 61 + 120 * column, 321);
}

}

TEST(OrArcAnalyzer, ReadsBandsAsWhatTheyAre)
{
    const struct {
        const char* what;
        void (*draw)(CCanvas&);
        int top, bottom; // points
        TArcKind kind;
    } cases[] = {
        {"text", [](CCanvas& canvas) { canvas.DrawColumn(60, 540, 210, 8, 12); }, 190, 310, AK_Text},
        {"a ruled table", drawRuledTable, 190, 330, AK_Table},
        {"a photograph", [](CCanvas& canvas) { paintPhotograph(canvas, 60, 200, 540, 400); }, 190, 410, AK_Picture},
        {"a photograph with a caption",
            [](CCanvas& canvas) {
                paintPhotograph(canvas, 60, 200, 540, 400);
                canvas.DrawText(60, 416, "Figure 1. The sea in the morning, seen from the northern shore");
            },
            190, 425, AK_CaptionedObject},
        {"a window", [](CCanvas& canvas) { ::Test::CDrawnWindow().Draw(canvas); }, 290, 540, AK_Screenshot},
        {"a bar chart", [](CCanvas& canvas) { ::Test::DrawColumns(canvas); }, 50, 240, AK_KnownChart},
        {"nothing", [](CCanvas&) {}, 200, 300, AK_Empty},
    };
    for (const auto& [what, draw, top, bottom, kind] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(pageWidth, pageHeight, resolution);
        canvas.DrawColumn(60, 540, 580, 8, 12);
        draw(canvas);
        const CColumnContext column = ReadColumn(Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray)));
        const auto readings =
            readAll(column, getBand(column, PointsToPixels(top, resolution), PointsToPixels(bottom, resolution)));
        ASSERT_FALSE(readings.empty());
        for (const auto& r : readings)
            std::cerr << what << ": " << r->Kind << " " << r->Quality << "\n";
        const auto best = *std::ranges::max_element(readings, {}, &CArcAnalysisResult::Quality);
        EXPECT_EQ(best->Kind, kind);
        EXPECT_EQ(best->Objects.empty(), kind == AK_Empty);
    }
}

}
