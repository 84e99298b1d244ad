// A table of 100 rows by 30 columns takes less than a second, and twice the rows cost at most three times as much. A
// page without tables pays at most 15 ms for the search.

#include "Tables/LinesForTableAnalysis.h"
#include "Tables/TableAnalyzer.h"
#include "Tables/TablesExtractor.h"
#include "Toolset/Test/Canvas.h"

#include <benchmark/benchmark.h>

using namespace Velmora;
using Corvaine::IPageObjects;
using ::Test::CCanvas;

namespace {

constexpr int resolution = 144;                                 // 2 pixels a point
constexpr double margin = 20, rowHeight = 16, columnWidth = 40; // points

// All cells are filled.
CCanvas drawTable(int rowsCount, int columnsCount, bool isRuled)
{
    const double width = columnsCount * columnWidth, height = rowsCount * rowHeight;
    CCanvas canvas(width + 2 * margin, height + 2 * margin, resolution);
    for (int row = 0; row <= rowsCount && isRuled; ++row)
        canvas.Fill(margin, margin + row * rowHeight, margin + width + 1, margin + row * rowHeight + 1);
    for (int column = 0; column <= columnsCount && isRuled; ++column)
        canvas.Fill(margin + column * columnWidth, margin, margin + column * columnWidth + 1, margin + height + 1);
    for (int cell = 0; cell < rowsCount * columnsCount; ++cell) {
        const int row = cell / columnsCount, column = cell % columnsCount;
        canvas.DrawText(margin + column * columnWidth + 6, margin + row * rowHeight + 12,
            std::to_string(1234 + 1717 * cell % 8000));
    }
    return canvas;
}

// Each round gets new objects, whose maps have no index yet.
template<class TSearch>
void measure(benchmark::State& state, const CCanvas& canvas, const TSearch& search)
{
    const auto image = canvas.GetImage(Image::IT_BlackWhite);
    for (auto _ : state) {
        state.PauseTiming();
        const Vtl::CPtr<IPageObjects> page = IPageObjects::Create(image);
        state.ResumeTiming();
        state.counters["cells"] = search(page);
    }
}

double extract(const Vtl::CPtr<IPageObjects>& page)
{
    double cellsCount = 0;
    for (const auto& table : CTablesExtractor(page->GetIntermediateRegion(), page, new Corvaine::IRecognizer).Extract())
        cellsCount += table->GetTable().Structure->GetCells().GetCellsCount();
    return cellsCount;
}

// The area is known to be a table.
double analyze(const Vtl::CPtr<IPageObjects>& page)
{
    const auto lines = BuildLinesForTableAnalysis(*page->GetIntermediateRegion(), page);
    const CTableAnalyzer analyzer({.Rect = page->GetContent()->GetPageRect(),
        .Page = page,
        .Recognizer = new Corvaine::IRecognizer,
        .Lines = lines,
        .IsSingleTableMode = true});
    return analyzer.Analyze(AllTableModels)->GetCells().GetCellsCount();
}

}

static void FindTable(benchmark::State& state)
{
    measure(state, drawTable(static_cast<int>(state.range(0)), 30, state.range(1)), extract);
}

static void AnalyzeTableArea(benchmark::State& state)
{
    measure(state, drawTable(static_cast<int>(state.range(0)), 30, state.range(1)), analyze);
}

static void SearchPageWithoutTables(benchmark::State& state)
{
    CCanvas canvas(595, 842, 300); // A4 with two columns of text
    for (const double left : {50., 310.})
        canvas.DrawColumn(left, left + 235, 60, 60, 12);
    measure(state, canvas, extract);
}

BENCHMARK(FindTable)->ArgNames({"rows", "ruled"})->ArgsProduct({{50, 100, 200}, {0, 1}})->Unit(benchmark::kMillisecond);
BENCHMARK(AnalyzeTableArea)
    ->ArgNames({"rows", "ruled"})
    ->ArgsProduct({{50, 100, 200}, {0, 1}})
    ->Unit(benchmark::kMillisecond);
BENCHMARK(SearchPageWithoutTables)->Unit(benchmark::kMillisecond);
