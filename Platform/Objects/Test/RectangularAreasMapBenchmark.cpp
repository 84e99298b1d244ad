/*
 * Measures queries and changes of the map of rectangles on artificial pages of 8 to 8192 words.
 * CPage lays out the words and hands out query rectangles, and runQueries does the timing loop
 * that the three search benchmarks share. The last benchmark changes the map as well and therefore
 * builds a new page in each round.
 */
#include "Platform/Objects/RectangularAreasMap.h"

#include <benchmark/benchmark.h>

#include <random>

using namespace Velmora;

namespace {

// A page of so many words, line by line: the map and queries around single words.
struct CPage {
    explicit CPage(int words)
    {
        // The fixed seed gives the same pages in each run, which keeps times comparable.
        std::mt19937 numbers(7);
        const int wordsInLine = 10;
        for (int i = 0; i < words; ++i) {
            const int left = i % wordsInLine * 200 + static_cast<int>(numbers() % 20), top = i / wordsInLine * 30;
            areas.emplace_back(CSRect(left, top, left + 150 + static_cast<int>(numbers() % 40), top + 25));
        }
        // The map is given addresses, so it is filled only when the array has stopped growing and
        // its elements stay where they are.
        for (const CRectangularArea& area : areas)
            body.AddObject(&area);
    }
    // The step jumps to distant words instead of walking along a line. It is odd and the page
    // sizes used here are powers of two, so each word comes up once before one repeats.
    const CSRect& NextRect() { return areas[next = (next + 7919) % areas.Size()].GetRect(); }

    Vtl::CArray<CRectangularArea> areas;
    CRectangularAreasMapBody body;
    int next = 0;
};

template<class TQuery>
void runQueries(benchmark::State& state, const TQuery& query)
{
    CPage page(static_cast<int>(state.range(0)));
    const CRectangularAreasMap<const CRectangularArea> map = page.body;
    Vtl::CArray<const CRectangularArea*> found;
    for (auto _ : state) {
        // Queries append to the array; without clearing, it would grow from round to round and
        // distort the times.
        found.clear();
        query(map, page.NextRect(), found);
        // Keeps the compiler from dropping a query whose result isn't used.
        benchmark::DoNotOptimize(found.data());
    }
}

void FindInRect(benchmark::State& state)
{
    runQueries(state, [](const auto& map, const CSRect& rect, auto& found) { map.GetObjectsInRect(rect, found); });
}
BENCHMARK(FindInRect)->RangeMultiplier(8)->Range(8, 8192);

void FindInHorzStrip(benchmark::State& state)
{
    runQueries(state, [](const auto& map, const CSRect& rect, auto& found) {
        // Lines are 30 apart and words 25 high, so a strip finds the words of one line, at most
        // ten, on a page of whatever size.
        map.GetObjectsInHorzStrip(rect.top, rect.bottom, found);
    });
}
BENCHMARK(FindInHorzStrip)->RangeMultiplier(8)->Range(8, 8192);

void FindInVertStrip(benchmark::State& state)
{
    runQueries(state, [](const auto& map, const CSRect& rect, auto& found) {
        // Every full line has a word in this column, so here the result grows with the page.
        map.GetObjectsInVertStrip(rect.left, rect.right, found);
    });
}
BENCHMARK(FindInVertStrip)->RangeMultiplier(8)->Range(8, 8192);

// A new map whose words are looked for, taken out and put back, one after another. The time is that of the whole page.
void ChangeAndFind(benchmark::State& state)
{
    for (auto _ : state) {
        CPage page(static_cast<int>(state.range(0)));
        for (const CRectangularArea& area : page.areas) {
            benchmark::DoNotOptimize(page.body.FindOverlapping(area.GetRect()).data());
            // The word must leave before it is added again: the map accepts the same object twice
            // and would then hold it under two indices.
            page.body.RemoveObject(&area);
            page.body.AddObject(&area);
        }
    }
}
BENCHMARK(ChangeAndFind)->RangeMultiplier(8)->Range(8, 8192);

}
