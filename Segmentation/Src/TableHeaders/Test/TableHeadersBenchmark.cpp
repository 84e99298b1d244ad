/*
 * Measures how long the search for a dendritic header takes as the table grows, in the plain and
 * in the thorough mode. The table is synthetic: createTable places words on a page, draws the
 * boundaries both as separators of the page and as split points, and returns the parameters that
 * the generator takes. It is built once for a run, outside the timed loop.
 */
#include "TableHeaders/TableHeaderStructuresGenerator.h"

#include "Toolset/Test/PlacedPage.h"

#include <benchmark/benchmark.h>

#include <random>

using namespace Velmora;

// All boundaries are drawn, and three boxes of ten are filled: the search often has several ways to go.
static CTableHeaderAnalysisCommonParams createTable(int rowsCount, int columnsCount, bool isThorough)
{
    constexpr int rowHeight = 30, columnWidth = 100;
    const CSRect rect(0, 0, columnsCount * columnWidth, rowsCount * rowHeight);
    Test::CPlacedPage page(rect);
    const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
    // The fixed seed gives the same words in every run, and the plain remainder avoids the
    // distributions of the standard library, whose results differ between implementations.
    std::mt19937 random(7);
    for (int y = 0; y < rect.bottom; y += rowHeight) {
        for (int x = 0; x < rect.right; x += columnWidth) {
            if (random() % 10 < 3)
                lines->Add(new CLineFragment(page.AddWord({x + 20, y + 8, x + 40 + int(random() % 40), y + 22})));
        }
    }
    CSplitPoints splitPoints[2];
    for (const bool isVertical : {false, true}) {
        const int length = GetExtentAlong(rect, isVertical).Length(), end = GetExtentAcross(rect, isVertical).Length();
        const int step = isVertical ? columnWidth : rowHeight;
        // Only inner boundaries are made, from the first step to before the far edge: 50 rows give
        // 49 horizontal lines, 30 columns give 29 vertical ones.
        for (int position = step; position < end; position += step) {
            const CSRect line = MakeRect({0, length}, {position - 1, position + 1}, isVertical);
            splitPoints[isVertical].Add(new CSplitPoint(isVertical, line, SPT_BlackSeparator));
            page.Content->BlackSeparators[isVertical]->Add(
                new CBlackSeparator(line, isVertical, CQuality::BestQuality));
        }
    }
    CTableStructuresComparatorCommonParams table;
    // The page is created last, when the words and separators have been added.
    table.Page = page.Create();
    table.TableRect = rect;
    table.Lines = lines;
    // The words are 14 pixels high, from y + 8 to y + 22.
    table.AverageLineHeight = 14;
    table.IsSingleTableMode = isThorough;
    return {table, splitPoints[false], splitPoints[true]};
}

static void FindDendriticHeader(benchmark::State& state)
{
    // No header cache is created here: it would answer the later iterations from memory, and the
    // search would not be measured.
    const auto params = createTable(static_cast<int>(state.range(0)), 30, state.range(1));
    for (auto _ : state)
        benchmark::DoNotOptimize(CTableHeaderStructuresGenerator(params, THM_Dendritic).GenerateStructures());
}
BENCHMARK(FindDendriticHeader)
    ->ArgNames({"rows", "thorough"})
    ->ArgsProduct({{50, 100, 200}, {0, 1}})
    ->Unit(benchmark::kMillisecond);
