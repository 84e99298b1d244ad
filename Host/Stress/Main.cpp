// Stress: analyses pages in the odd ways in which a host may, and tells what fails.
//
//     Stress [--seed N] [--times N] PAGE...
//
// Each trial takes a page, turns, crops, blots or inverts it, and draws languages, parameters and areas by lot. It runs in a
// process of its own: a crash ends no other, and so does what takes longer than a minute. With the seed that is told, a
// failed trial can be run again by itself.

#include "Entry/SegmentationSessionPrivate.h"
#include "Host/LayoutText.h"
#include "Host/PageAnalysis.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Image/Pix.h"
#include "Platform/Vantle/Module.h"
#include "Platform/Vantle/Registry.h"

#include <climits>
#include <cstring>
#include <iostream>
#include <random>
#include <sstream>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Velmora;

namespace {

class CDice {
public:
    explicit CDice(unsigned seed) : random(seed) {}
    int operator()(int least, int most) { return least + static_cast<int>(random() % (most - least + 1)); }
    bool IsOneOf(int count) { return (*this)(1, count) == 1; }

private:
    std::mt19937 random;
};

// Within a page; often a narrow strip.
Vtl::CRect drawRect(int width, int height, CDice& dice)
{
    const auto drawSize = [&](int most) { return dice(1, dice.IsOneOf(4) ? std::min(most, 30) : most); };
    const int rectWidth = drawSize(width), rectHeight = drawSize(height);
    const int left = dice(0, width - rectWidth), top = dice(0, height - rectHeight);
    return {left, top, left + rectWidth, top + rectHeight};
}

Vtl::CPtr<Image::IRegion> drawRegion(const Image::IImage& image, CDice& dice)
{
    const auto region = Vtl::CreateObject<Image::IRegion>(u"Image.Region");
    for (int count = dice.IsOneOf(2) ? 1 : dice(2, 5); count > 0; --count)
        region->UniteWithRect(drawRect(image.GetWidth(), image.GetHeight(), dice));
    return region;
}

// Black, white and inverted rectangles, and pieces of the page in other places.
void blot(PIX* pix, CDice& dice)
{
    const Image::CPix before(pixCopy(nullptr, pix));
    const int operations[] = {PIX_SET, PIX_CLR, PIX_NOT(PIX_DST), PIX_SRC, PIX_SRC | PIX_DST};
    for (int count = dice(1, dice.IsOneOf(5) ? 200 : 12); count > 0; --count) {
        const Vtl::CRect to = drawRect(pixGetWidth(pix), pixGetHeight(pix), dice);
        pixRasterop(pix, to.left, to.top, to.Width(), to.Height(), operations[dice(0, 4)], before.get(),
            dice(0, pixGetWidth(pix) - 1), dice(0, pixGetHeight(pix) - 1));
    }
}

Vtl::CPtr<Image::IImage> makeOdd(const Vtl::CPtr<Image::IImage>& image, CDice& dice)
{
    if (dice.IsOneOf(6))
        return image;
    Image::CPix pix = Image::CreatePix(image);
    if (dice.IsOneOf(4)) {
        const Vtl::CRect rect = drawRect(image->GetWidth(), image->GetHeight(), dice);
        BOX* box = boxCreate(rect.left, rect.top, rect.Width(), rect.Height());
        pix.reset(pixClipRectangle(pix.get(), box, nullptr));
        boxDestroy(&box);
    }
    if (dice.IsOneOf(6))
        pix.reset(pixRotate(pix.get(), dice(-100, 100) / 1000.f, L_ROTATE_SAMPLING, L_BRING_IN_WHITE, 0, 0));
    if (dice.IsOneOf(4))
        pix.reset(pixRotateOrth(pix.get(), dice(1, 3)));
    if (dice.IsOneOf(4))
        blot(pix.get(), dice);
    if (dice.IsOneOf(8))
        pixFlipLR(pix.get(), pix.get());
    if (dice.IsOneOf(8))
        pixInvert(pix.get(), pix.get());
    const int resolution = dice.IsOneOf(5) ? dice(72, 1200) : image->GetInfo().HorizontalResolution;
    return Image::CreateImage(std::move(pix), resolution, resolution);
}

Corvaine::CPageSettings drawSettings(CDice& dice)
{
    static const char* const languages[] = {"en", "zh", "ja", "ko", "ar", "he", "th", "my", "ru", "el", "vi", "ka"};
    const Vtl::CPtr<Corvaine::ILanguageInfo> info = new Corvaine::ILanguageInfo;
    for (int count = dice(0, 2); count > 0; --count)
        info->Languages.push_back(languages[dice(0, std::size(languages) - 1)]);
    info->TextType = dice.IsOneOf(10) ? Corvaine::TT_Source : Corvaine::TT_Image;
    return {.LanguageInfo = info, .IsPhoto = dice.IsOneOf(10), .ShouldDeskew = !dice.IsOneOf(6)};
}

void drawParameters(IPageAnalysisParams& page, ITableAnalysisParams& table, CDice& dice)
{
    for (int option = 0; option <= static_cast<int>(TPageOption::ProhibitShadowModel); ++option)
        page.Set(static_cast<TPageOption>(option), dice.IsOneOf(8));
    page.Set(TPageOption::ShouldReturnEmptyLayout, false);
    page.Set(TPageOption::CanUseLocatingClassifier, dice.IsOneOf(2));
    page.SetAnalysisMode(dice(AM_Default, AM_Exhaustive));
    page.SetMixedDirectionTextMode(dice(MDTM_General, MDTM_EuropeanBroadcastVerticalTexts));
    for (int option = 0; option <= static_cast<int>(TTableOption::ProhibitDigitBodyModel); ++option)
        table.Set(static_cast<TTableOption>(option), dice.IsOneOf(8));
    if (table.Has(TTableOption::SingleLine))
        table.Set(TTableOption::ProhibitSingleLineModel, false);
}

class CCancellingCallback final : public Corvaine::IProgressCallback {
public:
    explicit CCancellingCallback(int lastQuestion) : lastQuestion(lastQuestion) {}
    bool ShouldContinue(int) override { return ++QuestionsCount < lastQuestion; }
    void Notify(int, const Vtl::CUnicodeString&, const Vtl::CPtr<Vtl::IObject>&) override {}

    int QuestionsCount = 0;

private:
    const int lastQuestion;
};

// The process ends when this isn't called again within a minute of its own time.
void startClock()
{
    const itimerval minute{{}, {60, 0}};
    setitimer(ITIMER_VIRTUAL, &minute, nullptr);
}

std::string toText(const Vtl::CPtr<Corvaine::ILayout>& layout)
{
    Host::CAnalyzedPage page;
    page.Layout = layout;
    std::ostringstream text;
    PrintJson(page, text);
    return text.str();
}

std::string analyze(ISegmentationSession& session, const Vtl::CPtr<Image::IRegion>& region,
    const Vtl::CPtr<Corvaine::IProgressCallback>& callback)
{
    startClock();
    const auto layout = Vtl::CreateObject<Corvaine::ILayout>(u"Corvaine.Layout");
    session.AnalyzeRegion(region, nullptr, layout, callback);
    return toText(layout);
}

void runTrial(const std::string& path, CDice dice)
{
    const auto image = makeOdd(Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")->LoadImage(path), dice);
    startClock();
    const auto page = Corvaine::IPageObjects::Create(image, drawSettings(dice));
    const auto segmentation = Vtl::CreateObject<ISegmentation>(u"Velmora.Segmentation");
    const auto pageParams = segmentation->CreatePageAnalysisParams();
    const auto tableParams = segmentation->CreateTableAnalysisParams();
    drawParameters(*pageParams, *tableParams, dice);
    const auto session =
        segmentation->CreateSegmentationSession(page, new Corvaine::IRecognizer, pageParams, tableParams);

    const auto region = dice.IsOneOf(3) ? drawRegion(*image, dice) : nullptr;
    const Vtl::CPtr<CCancellingCallback> counter = new CCancellingCallback(INT_MAX);
    const std::string layout = analyze(*session, region, counter);
    if (counter->QuestionsCount > 0) {
        const std::string untouched = toText(Vtl::CreateObject<Corvaine::ILayout>(u"Corvaine.Layout"));
        if (analyze(*session, region, new CCancellingCallback(dice(1, counter->QuestionsCount))) != untouched)
            throw Host::CComplaint("a cancelled analysis has changed the layout");
        if (analyze(*session, region, nullptr) != layout)
            throw Host::CComplaint("another layout than before");
    }

    for (int count = 3; count > 0; --count) {
        const auto table = Vtl::CreateObject<Corvaine::ITableBlock>(u"Corvaine.TableBlock");
        table->Region = drawRegion(*image, dice);
        startClock();
        session->AnalyzeTable(table, nullptr);
    }
    startClock();
    session->FindShadows(new Corvaine::IShadowReceiver);
    Vtl::CheckedCast<ISegmentationSessionPrivate>(session)->FindTableHypotheses(
        *page->GetIntermediateRegion(), {.IsExtendedSearch = dice.IsOneOf(2)});
}

// In the trial's own process: what went wrong is its last line.
[[noreturn]] void runProcess(const std::string& path, unsigned seed)
{
    std::string fault;
    try {
        // Else one seed would do the same to all pages.
        const std::size_t name = std::hash<std::string>()(std::filesystem::path(path).filename());
        runTrial(path, CDice(seed + static_cast<unsigned>(name)));
    } catch (const Vtl::CException* exception) {
        fault = Vtl::ToUtf8(exception->Name + u" " + exception->Texts[0] + u" " + exception->Texts[1]);
    } catch (const std::exception& exception) {
        fault = exception.what();
    }
    if (!fault.empty())
        std::cout << fault << std::endl;
    std::_Exit(fault.empty() ? 0 : 1);
}

}

int main(int count, char** arguments)
{
    return Host::RunProgram([&] {
        unsigned seed = 0, times = 1;
        std::vector<std::string> pages;
        for (int i = 1; i < count; ++i) {
            const std::string argument = arguments[i];
            if ((argument == "--seed" || argument == "--times") && i + 1 < count)
                (argument == "--seed" ? seed : times) = std::stoul(arguments[++i]);
            else
                pages.push_back(argument);
        }
        Vtl::LoadModule("libSegmentation.so");
        int failures = 0;
        for (const std::string& page : pages) {
            for (unsigned trial = seed; trial != seed + times; ++trial) {
                const pid_t process = fork();
                if (process == 0)
                    runProcess(page, trial);
                int status = 0;
                waitpid(process, &status, 0);
                if (status == 0)
                    continue;
                ++failures;
                std::cout << "  " << (WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : "failed") << ": --seed "
                          << trial << " " << page << std::endl;
            }
        }
        std::cout << pages.size() * times << " trials, " << failures << " failed\n";
        return failures > 0;
    });
}
