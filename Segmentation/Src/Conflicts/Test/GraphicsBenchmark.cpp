// What the searches for pictures, screenshots and charts cost together: at most 10 ms on a page of plain text, less
// than two seconds on a halftone from edge to edge, a plot of 20,000 dots and a map.

#include "Charts/ChartsExtractor.h"
#include "Pictures/Builder/PictureBuilder.h"
#include "Pictures/PicturesExtractor.h"
#include "Pictures/Screenshots/ScreenshotsExtractor.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/HeavyPages.h"

#include <benchmark/benchmark.h>

using namespace Velmora;
using Corvaine::IPageObjects;

namespace {

int findAll(const Vtl::CPtr<IPageObjects>& page, const CLines& lines, const CWords& words)
{
    constexpr int textHeight = 35;
    const CRegionPtr region = page->GetIntermediateRegion();
    return CPictureBuilder(*region, page, lines).BuildPictures({.CountWordFragmentsAsText = true}).Size() +
           CPicturesExtractor({.Region = region, .Words = words, .TextHeight = textHeight}, page).ExtractAll().Size() +
           CScreenshotsExtractor(page, *region, textHeight).Extract(CQuality(721)).Size() +
           CChartsExtractor(region, page).Extract().Size();
}

// Each round gets new objects, whose maps have no index yet.
void findPicturesAndCharts(benchmark::State& state, const Test::CCanvas& canvas)
{
    const auto image = canvas.GetImage(Image::IT_BlackWhite);
    for (auto _ : state) {
        state.PauseTiming();
        const Vtl::CPtr<IPageObjects> page = IPageObjects::Create(image);
        CWords words;
        for (const auto& word : *page->GetContent()->WordFragments)
            words.Add(word);
        const auto lines = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")->BuildLines(words, {});
        state.ResumeTiming();
        state.counters["found"] = findAll(page, {lines->begin(), lines->end()}, words);
    }
}

const bool isRegistered = [] {
    for (const auto& [name, page] : Test::DrawHeavyPages(300)) {
        benchmark::RegisterBenchmark(("pictures and charts on " + name).c_str(), findPicturesAndCharts, page)
            ->Unit(benchmark::kMillisecond);
    }
    return true;
}();

}
