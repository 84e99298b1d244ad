#include "Platform/Document/PageObjects.h"
#include "Platform/Document/PageObjectsBuilder.h"
#include "Platform/Image/Pix.h"
#include "Toolset/Test/SamplePage.h"

#include <benchmark/benchmark.h>

// What the objects of a page cost, beside what one of Leptonica's steps needs on the same page. All by resolution: the
// time should grow no faster than the pixels. BuildPageObjects includes FindSkew.

using Velmora::CPageObjectsBuilder;

static Vtl::CPtr<Image::IImage> drawPage(const benchmark::State& state, Image::TImageType type = Image::IT_BlackWhite)
{
    return Test::DrawSamplePage(static_cast<int>(state.range(0))).GetImage(type);
}

static void BuildPageObjects(benchmark::State& state)
{
    const auto page = drawPage(state);
    for (auto _ : state)
        benchmark::DoNotOptimize(CPageObjectsBuilder::Build(page, nullptr, 0));
}

// So many long strokes that each lies in the rectangles of most others: the time should grow with them, not with their
// square.
static void BuildHatchedPage(benchmark::State& state)
{
    constexpr int width = 2480, height = 3508, resolution = 300;
    Image::CPix drawing(pixCreate(width, height, 1));
    const int count = static_cast<int>(state.range(0));
    for (int i = 0; i < count; ++i) {
        const int x = -height + i * (width + height) / count;
        pixRenderLine(drawing.get(), x, height, x + height, 0, /*width*/ 3, L_SET_PIXELS);
    }
    const auto page = Image::CreateImage(std::move(drawing), resolution, resolution);
    for (auto _ : state)
        benchmark::DoNotOptimize(CPageObjectsBuilder::Build(page, nullptr, 0));
}

// A4 at 600 dpi full of single pixels: one of four, or one of two as on a chessboard. At most 5 seconds and 500 MB with
// all that follows.
static void BuildDitheredPage(benchmark::State& state)
{
    constexpr int width = 4960, height = 7016, resolution = 600;
    const bool isChessboard = state.range(0) == 2;
    Image::CPix drawing(pixCreate(width, height, 1));
    for (int y = 0; y < height; y += isChessboard ? 1 : 2) {
        for (int x = y % 2; x < width; x += 2)
            pixSetPixel(drawing.get(), x, y, 1);
    }
    const auto page = Image::CreateImage(std::move(drawing), resolution, resolution);
    for (auto _ : state)
        benchmark::DoNotOptimize(CPageObjectsBuilder::Build(page, nullptr, 0));
}

static void FindSkew(benchmark::State& state)
{
    const auto page = drawPage(state);
    for (auto _ : state)
        benchmark::DoNotOptimize(CPageObjectsBuilder::FindSkew(page));
}

static void LeptonicaComponents(benchmark::State& state)
{
    const Image::CPix page = Image::CreatePix(drawPage(state));
    for (auto _ : state) {
        BOXA* boxes = pixConnCompBB(page.get(), 8);
        boxaDestroy(&boxes);
    }
}

// A gray page: with its black-and-white image, gradient separators and images.
static void BuildGrayPageObjects(benchmark::State& state)
{
    const auto page = drawPage(state, Image::IT_Gray);
    for (auto _ : state)
        benchmark::DoNotOptimize(CPageObjectsBuilder::Build(CPageObjectsBuilder::CreateBlackWhiteImage(page), page, 0));
}

// From the decoded file to the page objects: what a gray or colour page costs more than the same one in black and
// white.
static void createPage(benchmark::State& state, Image::TImageType type)
{
    const int resolution = static_cast<int>(state.range(0));
    const bool isColor = type == Image::IT_Color;
    Image::CPix decoded = Image::CreatePix(drawPage(state, isColor ? Image::IT_Gray : type));
    if (isColor)
        decoded.reset(pixConvertTo32(decoded.get()));
    for (auto _ : state) {
        state.PauseTiming();
        Image::CPix copy(pixCopy(nullptr, decoded.get()));
        state.ResumeTiming();
        const auto image = Image::CreateImage(std::move(copy), resolution, resolution);
        benchmark::DoNotOptimize(Corvaine::IPageObjects::Create(image));
    }
}
static void BlackWhitePage(benchmark::State& state)
{
    createPage(state, Image::IT_BlackWhite);
}
static void GrayPage(benchmark::State& state)
{
    createPage(state, Image::IT_Gray);
}
static void ColorPage(benchmark::State& state)
{
    createPage(state, Image::IT_Color);
}

static void LeptonicaThreshold(benchmark::State& state)
{
    const Image::CPix page = Image::CreatePix(drawPage(state, Image::IT_Gray));
    const int tile = static_cast<int>(state.range(0)) / 8;
    for (auto _ : state) {
        const Image::CPix evened(
            pixBackgroundNorm(page.get(), nullptr, nullptr, tile, tile, 100, tile * tile / 4, 200, 2, 2));
        PIX* blackWhite = nullptr;
        pixOtsuAdaptiveThreshold(
            evened.get(), pixGetWidth(page.get()), pixGetHeight(page.get()), 0, 0, 0, nullptr, &blackWhite);
        pixDestroy(&blackWhite);
    }
}

static void forResolutions(benchmark::internal::Benchmark* benchmark)
{
    benchmark->Arg(150)->Arg(300)->Arg(600)->Unit(benchmark::kMillisecond);
}
BENCHMARK(BuildPageObjects)->Apply(forResolutions);
BENCHMARK(BuildHatchedPage)->Arg(100)->Arg(200)->Arg(400)->Unit(benchmark::kMillisecond);
BENCHMARK(BuildDitheredPage)->ArgName("of four pixels")->Arg(1)->Arg(2)->Unit(benchmark::kMillisecond);
BENCHMARK(FindSkew)->Apply(forResolutions);
BENCHMARK(LeptonicaComponents)->Apply(forResolutions);
BENCHMARK(BuildGrayPageObjects)->Apply(forResolutions);
BENCHMARK(BlackWhitePage)->Apply(forResolutions);
BENCHMARK(GrayPage)->Apply(forResolutions);
BENCHMARK(ColorPage)->Apply(forResolutions);
BENCHMARK(LeptonicaThreshold)->Apply(forResolutions);
