/*
 * Draws a page, cuts a band out of its column and checks what COrArcAnalyzer reads there. The
 * analyzer is asked again and again until its quality bound falls to the worst; readAll collects
 * the readings on the way and checks the bound at each step. The first test compares the kind of
 * the best reading with what was drawn, the other two ask for a single kind of chart and count the
 * readings. Places are given in points and turned into pixels just before a band is cut.
 */
#include "TextColumnAnalysis/Arcs/OrArcAnalyzer.h"

#include "Charts/Test/DrawnBarChart.h"
#include "Pictures/Test/DrawnWindow.h"
#include "TextColumnAnalysis/Test/DrawnObjects.h"
#include "TextColumnAnalysis/Test/ReadColumn.h"

#include <gtest/gtest.h>

namespace Velmora {

using ::Test::CCanvas;
using ::Test::ReadColumn;

namespace {

constexpr int resolution = 200, pageWidth = 600, pageHeight = 700; // the page in points

// The band keeps the shape of the column's region: only the rows are limited, from the left edge
// of the page to the right edge of the column.
Vtl::CPtr<Image::IRegion> getBand(const CColumnContext& column, int top, int bottom)
{
    return GetIntersection(*column.GetRegion(), CSRect(0, top, column.GetRect().right, bottom));
}

// All readings that the contest lets through, in their order.
Vtl::CArray<CArcAnalysisResultPtr> readAll(
    const CColumnContext& column, const Vtl::CPtr<Image::IRegion>& band, CArcKinds kinds = AllArcKinds)
{
    Vtl::CArray<CArcAnalysisResultPtr> readings;
    // Analyzer and cut-offs live through the whole loop, because each call goes on from where the
    // last one stopped.
    COrArcAnalyzer analyzer(column, band, kinds);
    CCutOffIntervals cutOffs;
    // The bound is taken before the call, since it is a promise about what the call may return. A
    // call may also give nothing without being the last; only the worst bound ends the loop.
    for (CQuality bound = analyzer.GetQuality(); bound > CQuality::WorstQuality; bound = analyzer.GetQuality()) {
        if (const CArcAnalysisResultPtr reading = analyzer.Analyze(cutOffs)) {
            EXPECT_LE(reading->Quality, bound);
            readings.Add(reading);
        }
        // The bound may stay or fall but not rise, otherwise a caller that stopped at some quality
        // could miss a better reading.
        EXPECT_LE(analyzer.GetQuality(), bound);
    }
    EXPECT_EQ(analyzer.Analyze(cutOffs), nullptr);
    return readings;
}

void drawContents(CCanvas& canvas)
{
    const char* const titles[] = {"The first voyage", "Along the coast", "Winter in the north", "A letter from home",
        "How the ship was lost", "Three days on the ice", "The second voyage", "Home at last"};
    // The base lines go from 210 to 322 and the page numbers from 12 to 131, so the band from 190
    // to 345 holds all eight entries.
    double baseLine = 210;
    for (int i = 0; i < 8; ++i, baseLine += 16) {
        canvas.DrawText(100, baseLine, titles[i]);
        canvas.DrawText(480, baseLine, std::to_string(17 * i + 12));
    }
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
        {"a ruled table", [](CCanvas& canvas) { ::Test::DrawTable(canvas); }, 190, 330, AK_Table},
        {"a photograph", [](CCanvas& canvas) { ::Test::DrawPhotograph(canvas); }, 190, 330, AK_Picture},
        {"a photograph with a caption",
            [](CCanvas& canvas) {
                ::Test::DrawPhotograph(canvas);
                // The photograph ends at 321, so a band down to 345 takes in this line as well,
                // while the case before stops at 330.
                canvas.DrawText(60, 336, "Figure 1. The sea in the morning, seen from the northern shore");
            },
            190, 345, AK_CaptionedObject},
        {"a table of contents", drawContents, 190, 345, AK_TableOfContents},
        {"a window", [](CCanvas& canvas) { ::Test::CDrawnWindow().Draw(canvas); }, 290, 540, AK_Screenshot},
        {"a bar chart", [](CCanvas& canvas) { ::Test::DrawColumns(canvas); }, 50, 240, AK_KnownChart},
        {"nothing", [](CCanvas&) {}, 200, 300, AK_Empty},
    };
    for (const auto& [what, draw, top, bottom, kind] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(pageWidth, pageHeight, resolution);
        // Text below all the bands, the lowest of which ends at 540. It gives the page ordinary
        // lines even where the band itself is empty.
        canvas.DrawColumn(60, 540, 580, 8, 12);
        draw(canvas);
        const CColumnContext column = ReadColumn(Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray)));
        const auto readings =
            readAll(column, getBand(column, PointsToPixels(top, resolution), PointsToPixels(bottom, resolution)));
        // Without a reading max_element would return the end, which mustn't be dereferenced.
        ASSERT_FALSE(readings.empty());
        // Readings come in the order of falling bounds, not of their own qualities, so the first
        // needn't be the best.
        const auto best = *std::ranges::max_element(readings, {}, &CArcAnalysisResult::Quality);
        EXPECT_EQ(best->Kind, kind);
        EXPECT_EQ(best->Objects.empty(), kind == AK_Empty);
    }
}

TEST(OrArcAnalyzer, AChartFillsItsArcOrNone)
{
    CCanvas canvas(2 * pageWidth, pageHeight, resolution);
    ::Test::DrawColumns(canvas); // down to 233
    canvas.DrawColumn(60, 540, 280, 8, 12);
    const CColumnContext column = ReadColumn(Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray)));
    // If the chart weren't found at all, the two cases that expect no reading would pass for the
    // wrong reason.
    ASSERT_EQ(column.GetCharts().Size(), 1);
    const struct {
        const char* what;
        int top, bottom; // points
        int count;
    } cases[] = {
        {"it cuts through the chart", 50, 200, 0}, {"all of it", 50, 240, 1}, {"below the chart", 260, 380, 0}};
    for (const auto& [what, top, bottom, count] : cases) {
        SCOPED_TRACE(what);
        // A band down to 200 ends inside the chart, which reaches 233; one down to 240 holds it
        // whole.
        const auto band = getBand(column, PointsToPixels(top, resolution), PointsToPixels(bottom, resolution));
        EXPECT_EQ(readAll(column, band, AK_KnownChart).Size(), count);
    }
}

TEST(OrArcAnalyzer, AnUnknownChartIsWhereChartsWereFound)
{
    CCanvas canvas(pageWidth, pageHeight, resolution);
    ::Test::DrawColumns(canvas); // from 60 to 233
    canvas.DrawColumn(60, 540, 280, 8, 12);
    const CColumnContext column = ReadColumn(Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray)));
    const auto read = [&](int top, int bottom) {
        return readAll(column, getBand(column, PointsToPixels(top, resolution), PointsToPixels(bottom, resolution)),
            AK_UnknownChart);
    };
    const auto readings = read(50, 240);
    // Has to stop the test on failure, as the next line takes the first reading.
    ASSERT_EQ(readings.Size(), 1);
    EXPECT_EQ(Vtl::CheckedCast<CChartDocumentModelObject>(readings[0]->Objects[0])->GetChart().GetType(), CT_Unknown);
    // The same page, but a band with nothing except text: being allowed the kind isn't enough for
    // a reading.
    EXPECT_TRUE(read(260, 380).empty());
}

}
