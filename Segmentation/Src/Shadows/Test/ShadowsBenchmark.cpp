// What the search for shadows costs: at most 15 ms on a clean page of plain text.

#include "Shadows/ShadowExpert.h"
#include "Toolset/Test/ScannedPage.h"

#include <benchmark/benchmark.h>

using namespace Velmora;
using Corvaine::IPageObjects;

// Each round gets new objects, whose maps have no index yet.
static void SearchForShadows(benchmark::State& state)
{
    const auto image =
        Test::DrawScannedPage(300, /*hasDarkBorders*/ state.range(0) != 0).GetImage(Image::IT_BlackWhite);
    for (auto _ : state) {
        state.PauseTiming();
        const CPagePtr page = IPageObjects::Create(image);
        const auto region = page->GetIntermediateRegion();
        state.ResumeTiming();
        state.counters["found"] = FindShadows(region, page, /*recognizer*/ nullptr).has_value();
    }
}

BENCHMARK(SearchForShadows)->Unit(benchmark::kMillisecond)->ArgName("dark borders")->Arg(0)->Arg(1);
