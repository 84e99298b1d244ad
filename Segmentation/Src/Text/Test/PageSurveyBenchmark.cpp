#include "Text/Test/PageSurvey.h"
#include "Toolset/Test/SamplePage.h"

#include <benchmark/benchmark.h>

// What the XY-cut, lines, paragraphs and text blocks cost: less than the page's objects, and hardly more than ten times
// as much for ten times the words.

using Corvaine::IPageObjects;

// Each round gets new objects, whose maps have no index yet.
static void measureSurvey(benchmark::State& state, const Test::CCanvas& canvas)
{
    const auto image = canvas.GetImage(Image::IT_BlackWhite);
    Vtl::CPtr<IPageObjects> page;
    for (auto _ : state) {
        state.PauseTiming();
        page = IPageObjects::Create(image);
        state.ResumeTiming();
        benchmark::DoNotOptimize(Test::SurveyPage(*page));
    }
    state.counters["words"] = page->GetContent()->WordFragments->Size();
}

static void PageObjectsOfSample(benchmark::State& state)
{
    const auto image = Test::DrawSamplePage(300).GetImage(Image::IT_BlackWhite);
    for (auto _ : state)
        benchmark::DoNotOptimize(IPageObjects::Create(image));
}

static void SurveyOfSample(benchmark::State& state)
{
    measureSurvey(state, Test::DrawSamplePage(300));
}

// By the number of columns, and of paragraphs of ten lines in each.
static void SurveyOfColumns(benchmark::State& state)
{
    constexpr double margin = 30, columnStep = 240, columnWidth = 220, paragraphStep = 144, lineSpacing = 12;
    const int columns = static_cast<int>(state.range(0)), paragraphs = static_cast<int>(state.range(1));
    Test::CCanvas canvas(2 * margin + columns * columnStep, 2 * margin + paragraphs * paragraphStep, 300);
    for (int column = 0; column < columns; ++column) {
        const double left = margin + column * columnStep;
        for (int paragraph = 0; paragraph < paragraphs; ++paragraph)
            canvas.DrawColumn(left, left + columnWidth, margin + paragraph * paragraphStep, 10, lineSpacing);
    }
    measureSurvey(state, canvas);
}

BENCHMARK(PageObjectsOfSample)->Unit(benchmark::kMillisecond);
BENCHMARK(SurveyOfSample)->Unit(benchmark::kMillisecond)->Iterations(30);
BENCHMARK(SurveyOfColumns)->Args({2, 4})->Args({5, 16})->Unit(benchmark::kMillisecond)->Iterations(10);
