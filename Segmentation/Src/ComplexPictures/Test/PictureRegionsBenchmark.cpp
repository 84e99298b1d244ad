// What it costs to find the pictures of a page and to give them their shapes: next to nothing on a page of plain text,
// less than a quarter of a second on a halftone from edge to edge, a plot of 20,000 dots and a map.

#include "ComplexPictures/Regions/PictureRegions.h"
#include "Toolset/Test/HeavyPages.h"

#include <benchmark/benchmark.h>

using namespace Velmora;

// Each round gets new objects, whose maps have no index yet.
static void formPictures(benchmark::State& state, const Test::CCanvas& canvas)
{
    const auto image = canvas.GetImage(Image::IT_BlackWhite);
    for (auto _ : state) {
        state.PauseTiming();
        CDocumentModelContext context;
        context.PageObjects = Corvaine::IPageObjects::Create(image);
        context.SetRegion(context.PageObjects->GetIntermediateRegion());
        state.ResumeTiming();
        const CPicturesPage page = DescribePicturesPage(context);
        state.counters["seeds"] = page.Seeds.Size();
        state.counters["pictures"] = FormPictureRegions(page).Regions.Size();
    }
}

static const bool isRegistered = [] {
    for (const auto& [name, page] : Test::DrawHeavyPages(300))
        benchmark::RegisterBenchmark(("picture regions on " + name).c_str(), formPictures, page)
            ->Unit(benchmark::kMillisecond);
    return true;
}();
