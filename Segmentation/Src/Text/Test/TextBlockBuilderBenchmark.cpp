#include "Text/Blocks/TextBlockBuilder.h"
#include "Text/Test/LooseLines.h"
#include "Toolset/Src/Geometry/Rects.h"

#include <benchmark/benchmark.h>
#include <cmath>
#include <random>

// Ten times the lines must cost hardly more than ten times as much, whether they make many blocks or one.

using namespace Velmora;

constexpr int lineHeight = 30, lineStep = 42; // pixels

static void measureBlocks(benchmark::State& state, const CLines& lines, const CObstacles& obstacles = {})
{
    const CSRect bounds = GetBoundingRect(lines);
    const auto page = Corvaine::IPageObjects::Create(new CPageContent({0, 0, bounds.right, bounds.bottom}, 300));
    int blocksCount = 0;
    for (auto _ : state)
        blocksCount = CTextBlockBuilder(*page).BuildTextBlocks(lines, obstacles).Size();
    state.counters["blocks"] = blocksCount;
}

// Narrow columns with a rule after every second one; paragraphs have short last lines, articles an empty line between.
static void TextBlocksOfNewspaper(benchmark::State& state)
{
    constexpr int columnWidth = 450, gutter = 50;
    const int count = static_cast<int>(state.range(0)), columns = static_cast<int>(std::sqrt(count / 12));
    std::mt19937 random(7);
    Test::CLooseLines lines;
    Vtl::CPointerArray<CRectangularArea> rules;
    CObstacles obstacles;
    for (int column = 0; column < columns; ++column) {
        const int left = column * (columnWidth + gutter), right = left + columnWidth;
        int top = 0;
        for (int line = column; line < count; line += columns) {
            const bool endsParagraph = random() % 8 == 0;
            const int missing = static_cast<int>(random() % (endsParagraph ? 300 : 4));
            lines.Add({{left, top, right - missing, top + lineHeight}});
            top += endsParagraph && random() % 4 == 0 ? 2 * lineStep : lineStep;
        }
        if (column % 2 == 1) {
            rules.Add(std::make_unique<CRectangularArea>(CSRect(right + gutter / 2, 0, right + gutter / 2 + 2, top)));
            obstacles.Add(rules.back());
        }
    }
    measureBlocks(state, lines.Get(), obstacles);
}

// Each word is a line. The second argument: by how many pixels their widths vary.
static void TextBlockOfWords(benchmark::State& state)
{
    constexpr int minWidth = 130, space = 8;
    const int count = static_cast<int>(state.range(0)), wordsInRow = static_cast<int>(std::sqrt(count / 4));
    std::mt19937 random(7);
    Test::CLooseLines lines;
    for (int word = 0, left = 0; word < count; ++word) {
        if (word % wordsInRow == 0)
            left = 0;
        const int top = word / wordsInRow * lineStep;
        const int right = left + minWidth + static_cast<int>(random() % (state.range(1) + 1));
        lines.Add({{left, top, right, top + lineHeight}});
        left = right + space;
    }
    measureBlocks(state, lines.Get());
}

BENCHMARK(TextBlocksOfNewspaper)->Arg(500)->Arg(5000)->Unit(benchmark::kMillisecond);
BENCHMARK(TextBlockOfWords)->ArgsProduct({{500, 5000}, {0, 100}})->Unit(benchmark::kMillisecond);
