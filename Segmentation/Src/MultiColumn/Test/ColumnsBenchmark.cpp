/*
 * Times the ways of splitting a page into columns, on drawn newspaper pages of 21 and 210 lines.
 * Each benchmark builds its page once, before the timed loop, so drawing isn't counted.
 * MeasureRegion repeats the measuring of the region; the other three start from a region already
 * measured and look for equal columns, for a structure or for bounds between columns.
 */
#include "Models/Test/ScriptedGenerator.h"
#include "MultiColumn/EqualColumns/EqualColumns.h"
#include "MultiColumn/IntercolumnBounds/ColumnsByBounds.h"
#include "MultiColumn/StructureFinder/ColumnsByStructure.h"
#include "PageModels/Test/PrintedPage.h"

#include <benchmark/benchmark.h>

using namespace Velmora;

namespace {

// Eight columns of print, by the number of their lines: 21 lines have a thousand words.
struct CNewspaper {
    explicit CNewspaper(int linesCount)
    {
        // The step less the width leaves a gutter of 12; with 21 lines the canvas is 1080 wide and
        // 269 high.
        constexpr double margin = 40, columnStep = 125, columnWidth = 113, lineSpacing = 9;
        constexpr int columnsCount = 8;
        ::Test::CCanvas canvas(2 * margin + columnsCount * columnStep, 2 * margin + linesCount * lineSpacing, 200);
        for (int column = 0; column < columnsCount; ++column) {
            const double left = margin + column * columnStep;
            canvas.DrawColumn(left, left + columnWidth, margin, linesCount, lineSpacing, {.Size = 8});
        }
        Context = ::Test::MakeContext(canvas);
        // The region is optional because it can be measured only once the context is set; the
        // drawn page has to yield one, as the result is dereferenced.
        Region.emplace(*MeasureColumnedRegion(Context));
    }

    const Vtl::CPtr<CScriptedGenerator> Generator = StartScript({{1024, 512}});
    CDocumentModelContext Context;
    std::optional<CColumnedRegion> Region;
};

void MeasureRegion(benchmark::State& state)
{
    const CNewspaper page(static_cast<int>(state.range(0)));
    for (auto _ : state)
        benchmark::DoNotOptimize(MeasureColumnedRegion(page.Context));
}

void EqualColumns(benchmark::State& state)
{
    const CNewspaper page(static_cast<int>(state.range(0)));
    for (auto _ : state) {
        // The page is const, so each pass takes its own copy of the region, and the copying is
        // timed too. The list of tried columns is shared by the counts of one pass only.
        CColumnedRegion region = *page.Region;
        Vtl::CArray<CRegions> tried;
        for (int count = MinColumnsCount; count <= MaxColumnsCount; ++count)
            benchmark::DoNotOptimize(ReadEqualColumns(region, count, tried));
    }
}

void ColumnsByStructure(benchmark::State& state)
{
    const CNewspaper page(static_cast<int>(state.range(0)));
    for (auto _ : state)
        benchmark::DoNotOptimize(GenerateByStructureFinder(*page.Generator, *page.Region, {}));
}

void ColumnsByBounds(benchmark::State& state)
{
    const CNewspaper page(static_cast<int>(state.range(0)));
    for (auto _ : state) {
        // One object serves all the counts of a pass, and building it is part of the time.
        CColumnsByBounds columns(*page.Region);
        for (int count = MinColumnsCount; count <= MaxColumnsCount; ++count)
            benchmark::DoNotOptimize(columns.Generate(*page.Generator, count));
    }
}

BENCHMARK(MeasureRegion)->Unit(benchmark::kMillisecond)->Arg(21)->Arg(210);
BENCHMARK(EqualColumns)->Unit(benchmark::kMillisecond)->Arg(21)->Arg(210);
BENCHMARK(ColumnsByStructure)->Unit(benchmark::kMillisecond)->Arg(21)->Arg(210);
BENCHMARK(ColumnsByBounds)->Unit(benchmark::kMillisecond)->Arg(21)->Arg(210);

}
