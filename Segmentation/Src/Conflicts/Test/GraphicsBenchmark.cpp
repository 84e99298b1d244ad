// What the searches for pictures, screenshots and charts cost together: at most 10 ms on a page of plain text, less than
// two seconds on a halftone from edge to edge, a plot of 20,000 dots and a map.

#include "Charts/ChartsExtractor.h"
#include "Pictures/Builder/PictureBuilder.h"
#include "Pictures/PicturesExtractor.h"
#include "Pictures/Screenshots/ScreenshotsExtractor.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/Canvas.h"

#include <benchmark/benchmark.h>

#include <random>

using namespace Velmora;
using Corvaine::IPageObjects;
using ::Test::CCanvas;

namespace {

constexpr double pageWidth = 595, pageHeight = 842; // points: A4
constexpr int resolution = 300;

CCanvas drawText()
{
    CCanvas canvas(pageWidth, pageHeight, resolution);
    canvas.DrawColumn(60, pageWidth - 60, 72, 50, 14);
    return canvas;
}

// Dots on a grid of 45 lines an inch, larger where the picture is darker.
CCanvas drawHalftone()
{
    CCanvas canvas(pageWidth, pageHeight, resolution);
    constexpr double pitch = 72. / 45;
    for (double y = 0; y < pageHeight; y += pitch) {
        for (double x = 0; x < pageWidth; x += pitch) {
            const double radius = pitch / 2 * (0.6 + 0.35 * std::sin(x / 40) * std::cos(y / 60));
            canvas.Fill(x, y, x + 2 * radius, y + 2 * radius);
        }
    }
    return canvas;
}

CCanvas drawDots()
{
    CCanvas canvas(pageWidth, pageHeight, resolution);
    canvas.Fill(80, 100, 81, 700);
    canvas.Fill(80, 700, 520, 701);
    std::mt19937 random;
    for (int i = 0; i < 20000; ++i) {
        const double x = 90 + random() % 4200 / 10., y = 110 + random() % 5800 / 10.;
        canvas.Fill(x, y, x + 0.7, y + 0.7);
    }
    return canvas;
}

// Winding roads with names along them.
CCanvas drawMap()
{
    CCanvas canvas(pageWidth, pageHeight, resolution);
    for (int road = 0; road < 40; ++road) {
        for (double way = 0; way < pageHeight; way += 0.25) {
            const double across = 15. * road + 12 * std::sin(way / (17 + road % 7)) + 5 * std::sin(way / 5 + road);
            canvas.Fill(across, way, across + 0.8, way + 0.8);
            canvas.Fill(
                way * pageWidth / pageHeight, across * 1.4, way * pageWidth / pageHeight + 0.8, across * 1.4 + 0.8);
        }
    }
    for (int place = 0; place < 200; ++place)
        canvas.DrawText(10 + place * 37 % 540, 20 + place * 61 % 800, "Oberdorf", {.Size = 6});
    return canvas;
}

int findAll(const Vtl::CPtr<IPageObjects>& page, const CLines& lines, const CWords& words)
{
    constexpr int textHeight = 35;
    const CRegionPtr region = page->GetIntermediateRegion();
    return CPictureBuilder(*region, page, lines).BuildPictures({.CountWordFragmentsAsText = true}).Size() +
           CPicturesExtractor({.Region = region, .Words = words, .TextHeight = textHeight}, page).ExtractAll().Size() +
           CScreenshotsExtractor(page, *region, textHeight).Extract(CQuality(721)).Size() +
           CChartsExtractor(region, page, new Corvaine::IRecognizer, {.Types = {CT_Graphic, CT_Flow, CT_Bar}})
               .Extract()
               .Size();
}

}

// Each round gets new objects, whose maps have no index yet.
static void FindPicturesAndCharts(benchmark::State& state, CCanvas (*draw)())
{
    const auto image = draw().GetImage(Image::IT_BlackWhite);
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

BENCHMARK_CAPTURE(FindPicturesAndCharts, text, drawText)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FindPicturesAndCharts, halftone, drawHalftone)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FindPicturesAndCharts, dots, drawDots)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FindPicturesAndCharts, map, drawMap)->Unit(benchmark::kMillisecond);
