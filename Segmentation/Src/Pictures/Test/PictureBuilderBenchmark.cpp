// What the searches for pictures, handwriting and coloured areas cost. On a page of text that should be next to
// nothing.

#include "Pictures/Builder/PictureBuilder.h"
#include "Pictures/GradientComponentsBuilder.h"
#include "Pictures/Handwriting/HandwrittenMarksExtractor.h"
#include "Pictures/SolidLayersFinder.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/HeavyPages.h"

#include <benchmark/benchmark.h>

using namespace Velmora;

namespace {

// Returns the number of pictures, which Search() shows as a counter beside the time.
int findPictures(const CPagePtr& page, const CLines& lines)
{
    return CPictureBuilder(*page->GetIntermediateRegion(), page, lines)
        .BuildPictures({.CountWordFragmentsAsText = true})
        .Size();
}

// From all there is, and across everything but text.
int findAllPictures(const CPagePtr& page, const CLines& lines)
{
    return CPictureBuilder(*page->GetIntermediateRegion(), page, lines)
        .BuildPictures({.ObstacleKinds = {},
            .SeedFromRasterComponents = true,
            .SeedFromNonTextComponents = true,
            .MinSeedSize = 8,
            .UseRectangularWordSeeds = false,
            .StrictObstacles = true,
            .CountWordFragmentsAsText = true})
        .Size();
}

// The lines aren't needed, but the parameter has to stay for the function to fit TSearch.
int findHandwriting(const CPagePtr& page, const CLines&)
{
    return ExtractHandwrittenMarks(*page->GetIntermediateRegion(), page, *CreateEmptyRegion()).Size();
}

int findSolidLayers(const CPagePtr& page, const CLines&)
{
    return FindSolidLayerBlocks(*page, *Image::CreateRegion(page->GetSourceRect())).Size();
}

using TSearch = int (*)(const CPagePtr&, const CLines&);

// The page and its lines are made ahead of the loop, so their cost isn't in the measured time.
void Search(benchmark::State& state, const Test::CCanvas& canvas, TSearch search)
{
    const CPagePtr page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray));
    const CWordFragments& words = *page->GetContent()->WordFragments;
    const auto lines = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
                           ->BuildLines({words.begin(), words.end()}, {});
    // The counter is overwritten in each round and ends up with the result of the last one.
    for (auto _ : state)
        state.counters["found"] = search(page, {lines->begin(), lines->end()});
}

// As many specks as are ever merged.
void MergeSpecks(benchmark::State& state)
{
    const CPageContent content({0, 0, 3000, 3000}, 300);
    // A fixed seed gives the same specks in every run, which keeps the times comparable.
    std::mt19937 random(7);
    Vtl::CArray<CPictureFragment> specks;
    for (int i = 0; i < state.range(0); ++i) {
        // Specks of 4 x 4 pixels fall into the upper left quarter of the page only, which packs
        // them more densely.
        const int x = random() % 1500, y = random() % 1500;
        specks.Add(CPictureFragment({x, y, x + 4, y + 4}));
    }
    for (auto _ : state)
        state.counters["areas"] = CGradientComponentsBuilder(content, 8, 16).Build(specks).Size();
}
// Range() multiplies by 8 unless told otherwise, so it runs with 1024, 4096 and 8192 specks.
BENCHMARK(MergeSpecks)->Range(1024, 8192)->Unit(benchmark::kMillisecond);

// The initializer runs before main() and registers every search on every page. The variable exists
// only to have that done.
const bool areSearchesRegistered = [] {
    const std::pair<const char*, TSearch> searches[] = {{"pictures", findPictures}, {"all pictures", findAllPictures},
        {"handwriting", findHandwriting}, {"solid layers", findSolidLayers}};
    for (const auto& [pageName, page] : Test::DrawHeavyPages(300)) {
        for (const auto& [searchName, search] : searches) {
            const std::string name = std::string(searchName) + " on " + pageName;
            // The page and the search are stored by value with the benchmark, so they may go out
            // of scope before it runs.
            benchmark::RegisterBenchmark(name.c_str(), Search, page, search)->Unit(benchmark::kMillisecond);
        }
    }
    return true;
}();

}
