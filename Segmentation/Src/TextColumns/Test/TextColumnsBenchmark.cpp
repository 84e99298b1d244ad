/*
 * Times the extraction of a text column and the ratings of a finished one, on drawn pages with 100
 * and 1,000 lines. Both benchmarks get their context from the same function and prepare it before
 * the timed loop, so drawing and cutting the page don't count.
 */
#include "Rxyc/RxycPage.h"
#include "TextColumns/Quality/TextColumnQualityCalculator.h"
#include "TextColumns/TextColumnExtractor.h"
#include "Toolset/Test/Canvas.h"

#include <benchmark/benchmark.h>

// What one column costs, by its number of lines. Each page is read as a column several times, so ten times the lines
// must take about ten times as long.

using namespace Velmora;

namespace {

// A scan of justified paragraphs.
CDocumentModelContext drawColumn(int linesCount)
{
    // The low resolution keeps long pages small: 1,000 lines take 12,100 points, about 16,800
    // pixels.
    constexpr int resolution = 100, lineStep = 12, margin = 50;
    Test::CCanvas canvas(400, 2 * margin + lineStep * linesCount, resolution);
    canvas.DrawColumn(margin, 400 - margin, margin, linesCount, lineStep);
    CDocumentModelContext context;
    context.PageObjects = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    context.Recognizer = new Corvaine::IRecognizer;
    context.SetRegion(context.PageObjects->GetIntermediateRegion());
    context.SetRxycPage(new CRxycPage(*context.GetRegion(), context.PageObjects));
    return context;
}

void ExtractColumn(benchmark::State& state)
{
    const CDocumentModelContext context = drawColumn(static_cast<int>(state.range(0)));
    const CTextColumnExtractor extractor(
        context, context.GetRegion(), CTextColumnExtractorOptions::FromContext(context));
    int paragraphsCount = 0;
    for (auto _ : state)
        paragraphsCount = extractor.Extract()->GetObjects().Size();
    // The counter shows whether the column was split into a plausible number of paragraphs, so
    // that a fast but useless result is noticed.
    state.counters["paragraphs"] = paragraphsCount;
}

// All that a page model asks of its column.
void RateColumn(benchmark::State& state)
{
    const CDocumentModelContext context = drawColumn(static_cast<int>(state.range(0)));
    const auto column = CTextColumnExtractor(context, context.GetRegion()).Extract();
    const CTextColumnQualityCalculator calculator(context.PageObjects);
    for (auto _ : state) {
        // Lines and covered region are collected in each round, as part of the price of a rating.
        const CLineObjects lines = column->CollectLines().Lines;
        const CRegionPtr covered = calculator.CreateCoveredRegion(lines, {column});
        // The product is of no interest; handing it over keeps the compiler from dropping the
        // calls.
        benchmark::DoNotOptimize(
            calculator.CalculateColumnQuality(*column) * calculator.RateCuts(lines, *column) *
            calculator.RateCoverage(*context.GetRegion(), *covered, column->GetMeanLineHeight(), true) *
            calculator.RateGapsBetweenMembers(*column) * calculator.RateGapsInLines(lines, *column) *
            calculator.RatePicturesOverlap(*column));
    }
}

}

BENCHMARK(ExtractColumn)->Arg(100)->Arg(1000)->Unit(benchmark::kMillisecond);
BENCHMARK(RateColumn)->Arg(100)->Arg(1000)->Unit(benchmark::kMillisecond);
