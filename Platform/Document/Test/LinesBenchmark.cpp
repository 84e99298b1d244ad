#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Document/PageObjectsBuilder.h"
#include "Toolset/Test/SamplePage.h"

#include <benchmark/benchmark.h>

// An analysis builds lines of many parts of a page, again and again. By the number of words.

using namespace Velmora;

static void BuildLines(benchmark::State& state)
{
    const auto page =
        CPageObjectsBuilder::Build(::Test::DrawSamplePage(300).GetImage(Image::IT_BlackWhite), nullptr, 0);
    CWords words(page->WordFragments->begin(), page->WordFragments->end());
    words.resize(std::min<size_t>(words.size(), state.range(0)));
    const IObjectsExtraction extraction;
    for (auto _ : state)
        benchmark::DoNotOptimize(extraction.BuildLines(words, {}));
    state.SetItemsProcessed(state.iterations() * words.Size());
}
BENCHMARK(BuildLines)->RangeMultiplier(4)->Range(8, 512);
