// From the file of a black-and-white A4 page at 300 dpi to its layout: at most 100 ms and 150 MB. The contest of all
// models on a page of plain text: a few ms, and for ten times the lines at most 15 times as much. A newspaper page of 8
// columns and 10,000 words: under two seconds, and at most 20 times as much as one of 1,000. A table of 200 rows: at
// most 15 times as much as one of 20. Five frames in each other, with text in each: a quarter of a second. 600 bare
// ones: 5 seconds, and no more than their square. 120 rows of 40 numbers: half a second, and 300 numbers read, as that
// takes a host's recognizer a few ms each. On a clean page of plain text the search for shadows may add 15 ms, and the
// models of business pages 10 ms together.

#include "Charts/ChartsExtractor.h"
#include "Entry/ModuleCaches.h"
#include "Entry/Test/HostSide.h"
#include "Layout/LayoutDocumentModelGenerator.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Image/Pix.h"
#include "Platform/Vantle/Registry.h"
#include "Rxyc/RxycPage.h"
#include "Tables/TablesExtractor.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/RuledTable.h"
#include "Toolset/Test/SamplePage.h"
#include "Toolset/Test/ScannedPage.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <fstream>
#include <malloc.h>
#include <unistd.h>

using namespace Velmora;
using Corvaine::IPageObjects;

namespace {

// The sample page, for as long as this object lives.
struct CPageFile {
    CPageFile()
    {
        pixWrite(
            Path.c_str(), Image::CreatePix(Test::DrawSamplePage(300).GetImage(Image::IT_BlackWhite)).get(), IFF_PNG);
    }
    ~CPageFile() { std::filesystem::remove(Path); }

    Vtl::CPtr<Image::IImage> Load() const
    {
        return Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")->LoadImage(Path);
    }

    const std::filesystem::path Path =
        std::filesystem::temp_directory_path() / ("page-road-" + std::to_string(getpid()) + ".png");
};

// Sums up the time between its laps, by floor.
class CStopwatch {
public:
    void Lap(const char* floor) { seconds[floor] += restart(); }
    void Skip() { restart(); }
    double Get(const char* floor) const { return seconds.at(floor); }

private:
    double restart()
    {
        const auto before = std::exchange(start, std::chrono::steady_clock::now());
        return std::chrono::duration<double>(start - before).count();
    }

    std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
    std::map<std::string, double> seconds;
};

}

static Vtl::CPtr<Corvaine::ILayout> analyze(const Vtl::CPtr<IPageObjects>& page)
{
    return Test::Analyze(*Test::CArguments{.Page = page}.CreateSession());
}

// The most memory that the process has held since the last call, with its code and libraries.
static double takePeakMegabytes()
{
    std::ifstream status("/proc/self/status");
    double kilobytes = 0;
    for (std::string word; status >> word;) {
        if (word == "VmHWM:")
            status >> kilobytes;
    }
    malloc_trim(0);
    std::ofstream("/proc/self/clear_refs") << 5; // sets the peak back to what is held now
    return kilobytes / 1024;
}

static void FromFileToLayout(benchmark::State& state)
{
    const CPageFile file;
    takePeakMegabytes();
    for (auto _ : state)
        benchmark::DoNotOptimize(analyze(IPageObjects::Create(file.Load())));
    state.counters["peak MB"] = takePeakMegabytes();
}

// One column of justified lines, whose objects are found already.
static void AnalyzePlainText(benchmark::State& state)
{
    constexpr int width = 600, margin = 50, lineSpacing = 12; // points
    const int linesCount = static_cast<int>(state.range(0));
    Test::CCanvas canvas(width, 2 * margin + lineSpacing * linesCount, 200);
    canvas.DrawColumn(margin, width - margin, margin, linesCount, lineSpacing);
    const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    for (auto _ : state)
        benchmark::DoNotOptimize(analyze(page));
}

// Eight columns under a headline, by the number of their lines.
static void AnalyzeNewspaper(benchmark::State& state)
{
    constexpr double margin = 40, columnStep = 125, columnWidth = 113, lineSpacing = 9;
    constexpr int columnsCount = 8;
    const int linesCount = static_cast<int>(state.range(0));
    Test::CCanvas canvas(2 * margin + columnsCount * columnStep, 2 * margin + 60 + linesCount * lineSpacing, 200);
    canvas.DrawText(margin + 150, margin + 40, "The river that kept moving", {.Size = 48});
    for (int column = 0; column < columnsCount; ++column) {
        const double left = margin + column * columnStep;
        canvas.DrawColumn(left, left + columnWidth, margin + 70, linesCount, lineSpacing, {.Size = 8});
    }
    const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    for (auto _ : state)
        benchmark::DoNotOptimize(analyze(page));
    state.counters["words"] = page->GetContent()->WordFragments->Size();
}

// A ruled table of six columns, by the number of its rows.
static void AnalyzeTable(benchmark::State& state)
{
    constexpr double width = 600, margin = 50, rowHeight = 14;
    const int rowsCount = static_cast<int>(state.range(0));
    const double bottom = margin + rowHeight * rowsCount;
    Test::CCanvas canvas(width, bottom + margin, 200);
    Test::DrawRuledTable(canvas, {margin, margin, width - margin, bottom, rowsCount, 6});
    const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    for (auto _ : state)
        benchmark::DoNotOptimize(analyze(page));
}

// Frames in frames, with text in two columns above each inner one: what a part holds is analysed as a page of its own.
static void AnalyzeNestedFrames(benchmark::State& state)
{
    constexpr double width = 600, height = 850, step = 24, textHeight = 60;
    Test::CCanvas canvas(width, height, 200);
    double top = step;
    for (int depth = 0; depth < state.range(0); ++depth) {
        const double left = step * (depth + 1), right = width - left;
        canvas.DrawFrame(left, top, right, height - left);
        canvas.DrawColumn(left + 8, width / 2 - 8, top + 16, 5, 10, {.Size = 8});
        canvas.DrawColumn(width / 2 + 8, right - 8, top + 16, 5, 10, {.Size = 8});
        top += textHeight + step / 2;
    }
    const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    for (auto _ : state)
        benchmark::DoNotOptimize(analyze(page));
}

// Nothing but frames in frames, by their number, on a page that grows with them.
static void AnalyzeBareFrames(benchmark::State& state)
{
    constexpr double step = 4, middle = 50;
    const double side = 2 * step * static_cast<double>(state.range(0) + 1) + middle;
    Test::CCanvas canvas(side, side, 100);
    for (int depth = 1; depth <= state.range(0); ++depth)
        canvas.DrawFrame(step * depth, step * depth, side - step * depth, side - step * depth);
    const auto image = canvas.GetImage(Image::IT_BlackWhite);
    for (auto _ : state)
        benchmark::DoNotOptimize(analyze(IPageObjects::Create(image)));
}

namespace {

constexpr double numbersWidth = 14, numbersHeight = 6.5; // points, with the white around each
constexpr int numbersResolution = 300;

// Finds a number wherever one stands on a page full of them.
class CNumbersReader : public Corvaine::IRecognizer {
public:
    int ReadCount = 0;

    bool IsAvailable() const override { return true; }
    Vtl::CPtr<Corvaine::CRecognizedText> RecognizeRect(const Vtl::CRect& rect, bool, bool, int) override
    {
        const auto toPixels = [](double points) { return static_cast<int>(points * numbersResolution / 72); };
        const Vtl::CPtr<Corvaine::CRecognizedText> text = new Corvaine::CRecognizedText;
        for (int top = rect.top; top < rect.bottom; top += toPixels(numbersHeight)) {
            auto& words = text->Lines.emplace_back().Words;
            for (int left = rect.left; left < rect.right; left += toPixels(numbersWidth)) {
                auto& word = words.emplace_back();
                word.Variants.emplace_back().Text = u"123";
                word.CharacterRects.Add({left, top, left + 1, top + 1});
                ++ReadCount;
            }
        }
        return text;
    }
};

}

// Rows of 40 numbers without rules, by the number of rows.
static void AnalyzeNumbers(benchmark::State& state)
{
    constexpr int columnsCount = 40;
    constexpr double margin = 20;
    const int rowsCount = static_cast<int>(state.range(0));
    Test::CCanvas canvas(
        2 * margin + columnsCount * numbersWidth, 2 * margin + rowsCount * numbersHeight, numbersResolution);
    for (int row = 0; row < rowsCount; ++row) {
        for (int column = 0; column < columnsCount; ++column)
            canvas.DrawText(margin + column * numbersWidth, margin + (row + 1) * numbersHeight,
                std::to_string(100 + (row * 379 + column * 211) % 900), {.Size = 5.5});
    }
    const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    const Vtl::CPtr<CNumbersReader> reader = new CNumbersReader;
    for (auto _ : state) {
        reader->ReadCount = 0;
        benchmark::DoNotOptimize(Test::Analyze(*Test::CArguments{.Page = page, .Recognizer = reader}.CreateSession()));
    }
    state.counters["numbers read"] = reader->ReadCount;
}

static CDocumentModelContext createContext(const Vtl::CPtr<IPageObjects>& page)
{
    CDocumentModelContext context;
    context.SetRegion(page->GetIntermediateRegion());
    context.PageObjects = page;
    context.Recognizer = new Corvaine::IRecognizer;
    context.TableAnalysisParams = new CTableAnalysisParams;
    const CPageAnalysisParams params;
    context.EnabledModels = BuildEnabledModels(*page->GetLanguageInfo(), params, context.TableAnalysisParams);
    context.AnalysisFlags = BuildAnalysisFlags(params);
    return context;
}

static Vtl::CPtr<CDocumentModelInstance> runContest(
    const CDocumentModelContext& context, const Vtl::CPtr<CRxycPage>& cut)
{
    const Vtl::CPtr<CDocumentModelGenerator> contest =
        new CLayoutDocumentModelGenerator(cut, CPageAnalysisParams().GetPageSize());
    contest->Initialize(context);
    return contest->GetNextInstanceAtLeast(CQuality::WorstQuality);
}

// What a session does, step by step. Each lap includes the lower floors that its step calls.
static void analyzeInLaps(const Vtl::CPtr<IPageObjects>& page, CStopwatch& watch)
{
    const CModuleCachesHolder caches;
    const CDocumentModelContext context = createContext(page);
    watch.Skip();

    const Vtl::CPtr<CRxycPage> cut = new CRxycPage(*context.GetRegion(), page);
    cut->EnsureSplit(); // else the first model that needs it would
    watch.Lap("Rxyc");
    // The caches hold what these find, so the contest looks for tables and charts only where it changes the page.
    CTablesExtractor(context.GetRegion(), page, context.Recognizer).Extract();
    watch.Lap("Tables");
    CChartsExtractor(context.GetRegion(), page).Extract();
    watch.Lap("Charts");
    benchmark::DoNotOptimize(runContest(context, cut));
    watch.Lap("Layout");
}

// In percent of the way from the file to the layout. Layout is the contest with all its models and the ranking of what
// they find, Entry what a session needs besides the steps above: mostly to make the host's blocks.
static void SharesOfFloors(benchmark::State& state)
{
    const CPageFile file;
    CStopwatch watch;
    for (auto _ : state) {
        watch.Skip();
        const auto image = file.Load();
        watch.Lap("Image");
        const auto page = IPageObjects::Create(image);
        watch.Lap("Document");
        analyze(page);
        watch.Lap("session");
        analyzeInLaps(IPageObjects::Create(image), watch); // new objects, whose maps have no index yet
    }
    const double percent = (watch.Get("Image") + watch.Get("Document") + watch.Get("session")) / 100;
    double rest = 100;
    for (const char* floor : {"Image", "Document", "Rxyc", "Tables", "Charts", "Layout"})
        rest -= state.counters[floor] = watch.Get(floor) / percent;
    state.counters["Entry"] = rest;
}

// In milliseconds, how much longer the contest on a page of plain text takes because some models take part.
static void CostsOfModels(benchmark::State& state)
{
    constexpr CDocumentModelKinds businessModels{DMK_KeyValueModel, DMK_RequisitesModel, DMK_BusinessLetterModel,
        DMK_LegalPreprintedModel, DMK_VendrixPageModel};
    const std::pair<const char*, CDocumentModelKinds> rivals[] = {
        {"none", {}},
        {"Shadow", DMK_ShadowModel},
        {"KeyValue", DMK_KeyValueModel},
        {"Requisites", DMK_RequisitesModel},
        {"BusinessLetter", DMK_BusinessLetterModel},
        {"LegalPreprinted", DMK_LegalPreprintedModel},
        {"Vendrix", DMK_VendrixPageModel},
        {"business together", businessModels},
    };
    const bool hasDarkBorders = state.range(0) != 0;
    const auto page = IPageObjects::Create(Test::DrawScannedPage(300, hasDarkBorders).GetImage(Image::IT_BlackWhite));
    CStopwatch watch;
    for (auto _ : state) {
        for (const auto& [name, models] : rivals) {
            const CModuleCachesHolder caches;
            CDocumentModelContext context = createContext(page);
            context.EnabledModels -= models;
            const Vtl::CPtr<CRxycPage> cut = new CRxycPage(*context.GetRegion(), page);
            watch.Skip();
            benchmark::DoNotOptimize(runContest(context, cut));
            watch.Lap(name);
        }
    }
    for (const auto& [name, models] : rivals) {
        if (!models.IsEmpty())
            state.counters[name] =
                1000 * (watch.Get("none") - watch.Get(name)) / static_cast<double>(state.iterations());
    }
}

BENCHMARK(FromFileToLayout)->Unit(benchmark::kMillisecond);
BENCHMARK(AnalyzePlainText)->Unit(benchmark::kMillisecond)->Arg(40)->Arg(400); // longer pages aren't cut into columns
BENCHMARK(AnalyzeNewspaper)->Unit(benchmark::kMillisecond)->Arg(21)->Arg(210);
BENCHMARK(AnalyzeTable)->Unit(benchmark::kMillisecond)->Arg(20)->Arg(200);
BENCHMARK(AnalyzeNestedFrames)->Unit(benchmark::kMillisecond)->DenseRange(1, 7, 2);
BENCHMARK(AnalyzeBareFrames)->Unit(benchmark::kMillisecond)->Arg(75)->Arg(150)->Arg(300)->Arg(600);
BENCHMARK(AnalyzeNumbers)->Unit(benchmark::kMillisecond)->Arg(30)->Arg(120);
BENCHMARK(SharesOfFloors)->Unit(benchmark::kMillisecond)->Iterations(50);
BENCHMARK(CostsOfModels)->Unit(benchmark::kMillisecond)->ArgName("dark borders")->Arg(0)->Arg(1)->Iterations(50);
