/*
 * Measures how long CTextColumnAnalyzer takes to find the best column of a page of plain text,
 * with 100, 300 and 1000 lines.
 */
#include "TextColumnAnalysis/Test/ReadColumn.h"
#include "TextColumnAnalysis/TextColumnAnalyzer.h"
#include "Toolset/Test/PlacedPage.h"

#include <benchmark/benchmark.h>

namespace Velmora {

// So many lines of plain text, with a paragraph every ten lines.
static void ReadTextColumn(benchmark::State& state)
{
    const int linesCount = static_cast<int>(state.range(0));
    ::Test::CPlacedPage page({0, 0, 1000, 30 * linesCount + 100});
    for (int i = 0; i < linesCount; ++i) {
        const int right = i % 10 == 9 ? 500 : 900;
        for (int left = 100; left < right; left += 80)
            page.AddWord({left, 30 * i + 50, left + 70, 30 * i + 70});
    }
    const CDocumentModelContext context = ::Test::DescribeColumn(page.Create());
    // Done before the loop so that splitting the page isn't timed.
    context.GetRxycPage()->EnsureSplit();
    for (auto _ : state) {
        // An analyzer hands out its columns once, so each round needs a new one.
        CTextColumnAnalyzer analyzer(context, {.KeepBestColumnOnly = true});
        benchmark::DoNotOptimize(analyzer.GetNextColumn(10000));
    }
}
BENCHMARK(ReadTextColumn)->Unit(benchmark::kMillisecond)->Arg(100)->Arg(300)->Arg(1000);

}
