// A page of plain text pays a few milliseconds for the search of all charts. A scatter plot of 20,000 dots, a halftone from
// edge to edge and a map take under two seconds each.

#include "Charts/ChartsExtractor.h"
#include "Toolset/Test/Canvas.h"

#include <benchmark/benchmark.h>

#include <cmath>
#include <numbers>
#include <random>

using namespace Velmora;
using ::Test::CCanvas;

namespace {

constexpr double width = 595, height = 842; // A4 in points

// Each round gets new objects, whose maps have no index yet.
void measure(benchmark::State& state, const CCanvas& canvas)
{
    const auto image = canvas.GetImage(Image::IT_BlackWhite);
    for (auto _ : state) {
        state.PauseTiming();
        const CPagePtr page = Corvaine::IPageObjects::Create(image);
        state.ResumeTiming();
        const CChartsExtractor extractor(
            page->GetIntermediateRegion(), page, nullptr, {.Types = {CT_Graphic, CT_Flow, CT_Bar}});
        state.counters["charts"] = extractor.Extract().Size();
    }
}

void SearchPageOfText(benchmark::State& state)
{
    CCanvas canvas(width, height, 300);
    for (const double left : {50., 310.})
        canvas.DrawColumn(left, left + 235, 60, 60, 12);
    measure(state, canvas);
}

void FindScatterPlot(benchmark::State& state)
{
    CCanvas canvas(width, height, 300);
    canvas.Fill(60, 60, 61, 550);
    canvas.Fill(60, 549, 550, 550);
    std::mt19937 random(7);
    std::normal_distribution<> place(300, 80);
    for (int i = 0; i < state.range(0); ++i) {
        const double x = place(random), y = place(random);
        canvas.Fill(x, y, x + 1.5, y + 1.5);
    }
    measure(state, canvas);
}

void SearchHalftone(benchmark::State& state)
{
    CCanvas canvas(width, height, 300);
    canvas.Paint(0, 0, width, height, [](double x, double y) {
        constexpr double dots = 300 * 2 * std::numbers::pi; // a side
        const double tone = std::sin(5 * x) * std::cos(4 * y);
        return std::sin(dots * x) + std::sin(dots * y) > tone ? 255 : 0;
    });
    measure(state, canvas);
}

// Contour lines with names between them.
void SearchMap(benchmark::State& state)
{
    CCanvas canvas(width, height, 300);
    canvas.Paint(0, 0, width, height, [](double x, double y) {
        const double altitude = 20 * (std::sin(7 * x + 2 * y) + std::cos(9 * y - x) + std::sin(23 * x * y));
        return altitude - std::floor(altitude) < 0.08 ? 255 : 0;
    });
    std::mt19937 random(7);
    for (int i = 0; i < 500; ++i)
        canvas.DrawText(random() % 550, 10 + random() % 820, "Hill", {.Size = 6});
    measure(state, canvas);
}

BENCHMARK(SearchPageOfText)->Unit(benchmark::kMillisecond);
BENCHMARK(FindScatterPlot)->Range(1000, 20000)->Unit(benchmark::kMillisecond);
BENCHMARK(SearchHalftone)->Unit(benchmark::kMillisecond);
BENCHMARK(SearchMap)->Unit(benchmark::kMillisecond);

}
