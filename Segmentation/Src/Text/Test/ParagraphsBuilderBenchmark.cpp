#include "Text/Paragraphs/ParagraphsBuilder.h"

#include "Text/Test/TextLines.h"

#include <benchmark/benchmark.h>
#include <random>

// What the paragraphs of a column cost. It can be read in about a hundred ways, and rating each walks over all lines:
// the work grows with their number, the time up to twice as fast once they outgrow the cache.

using namespace Velmora;

namespace {

constexpr int lineHeight = 4, lineStep = 6; // pixels: so small that 5,000 lines fit into 16 bits
constexpr int margin = 50, rightEdge = 1900, indent = 20;

// Justified paragraphs of 3 to 10 lines with an indented first line and a short last one; a gap after every third.
// Their lines begin at one of several left edges, as those of nested lists do.
CLineObjects makeColumn(const Corvaine::IPageObjects& page, int linesCount, int edgesCount)
{
    std::mt19937 random(7);
    const auto pick = [&](int count) { return static_cast<int>(random() % count); };
    Vtl::CArray<CSRect> rects;
    for (int paragraph = 1, top = 0; rects.Size() < linesCount; ++paragraph) {
        const int left = margin + 3 * indent * pick(edgesCount);
        const int size = std::min(3 + pick(8), linesCount - rects.Size());
        for (int i = 0; i < size; ++i, top += lineStep) {
            const int right = i == size - 1 ? rightEdge - 100 - pick(1000) : rightEdge - pick(2);
            rects.Add({left + (i == 0 ? indent : pick(2)), top, right, top + lineHeight});
        }
        if (paragraph % 3 == 0)
            top += lineStep;
    }
    return Test::MakeLines(page, rects);
}

// By the number of lines and of left edges.
void ParagraphsOfColumn(benchmark::State& state)
{
    const auto page =
        Corvaine::IPageObjects::Create(Vtl::CPtr<CPageContent>(new CPageContent({0, 0, 2000, INT16_MAX}, 100)));
    const CLineObjects lines = makeColumn(*page, static_cast<int>(state.range(0)), static_cast<int>(state.range(1)));
    int paragraphsCount = 0;
    for (auto _ : state) {
        CExtractedLines extracted;
        extracted.Lines = lines;
        paragraphsCount = CParagraphsBuilder(*page).BuildParagraphs(extracted).Paragraphs.Size();
    }
    state.counters["paragraphs"] = paragraphsCount;
}

}

BENCHMARK(ParagraphsOfColumn)->ArgsProduct({{500, 5000}, {1, 5}})->Unit(benchmark::kMillisecond);
