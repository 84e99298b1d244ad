// What the search for incuts costs, once the lines are known: at most 2 ms on a page of plain text, less than 0.2 s on
// a halftone from edge to edge, a plot of 20,000 dots and a map. A column of 1,000 lines costs at most 15 times one of
// 100.

#include "Rxyc/RxycPage.h"
#include "Text/MixedInversionLinesExtractor.h"
#include "TextColumns/Incuts/TextColumnIncutsFinder.h"
#include "Toolset/Test/HeavyPages.h"

#include <benchmark/benchmark.h>

using namespace Velmora;

namespace {

// With a framed word at the left of every 25th line.
Test::CCanvas drawColumn(int linesCount)
{
    constexpr int lineSpacing = 7, boxSize = 50; // points
    Test::CCanvas page(600, linesCount * lineSpacing + 50, 300);
    for (int line = 0; line < linesCount; ++line) {
        const int baseLine = 30 + line * lineSpacing, distance = line % 25 * lineSpacing;
        page.DrawColumn(
            distance < boxSize + lineSpacing ? 50 + 2 * boxSize : 50, 500, baseLine, 1, lineSpacing, {.Size = 5});
        if (line % 25 == 0) {
            page.DrawFrame(50, baseLine, 50 + 2 * boxSize - 10, baseLine + boxSize);
            page.DrawText(70, baseLine + boxSize / 2, "Word");
        }
    }
    return page;
}

// Each round gets new objects, whose maps have no index yet. Making them takes longer than the search: rounds are few.
void findIncuts(benchmark::State& state, const Test::CCanvas& canvas)
{
    const auto image = canvas.GetImage(Image::IT_BlackWhite);
    CDocumentModelContext context; // outside the loop: its end takes time, too
    CExtractedLines lines;
    for (auto _ : state) {
        state.PauseTiming();
        context.PageObjects = Corvaine::IPageObjects::Create(image);
        context.SetRegion(context.PageObjects->GetIntermediateRegion());
        const Vtl::CPtr<CRxycPage> cut = new CRxycPage(*context.GetRegion(), context.PageObjects);
        cut->EnsureSplit();
        context.SetRxycPage(cut);
        lines = CMixedInversionLinesExtractor(*context.GetRegion(), *context.PageObjects, cut).Extract();
        const int width = context.GetRect().Width();
        state.ResumeTiming();
        state.counters["found"] = CTextColumnIncutsFinder(*context.GetRegion(), context,
            {.MinIncutWidth = width / 12, .MaxIncutWidth = 15 * width / 16, .HeightRatio = 2})
                                      .FindIncuts(lines)
                                      .Size();
    }
}

void registerPage(const std::string& name, const Test::CCanvas& page)
{
    benchmark::RegisterBenchmark(("incuts on " + name).c_str(), findIncuts, page)
        ->Unit(benchmark::kMillisecond)
        ->Iterations(20);
}

const bool isRegistered = [] {
    for (const auto& [name, page] : Test::DrawHeavyPages(300))
        registerPage(name, page);
    for (const int linesCount : {100, 1000})
        registerPage(std::to_string(linesCount) + " lines", drawColumn(linesCount));
    return true;
}();

}
