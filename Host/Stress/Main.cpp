// Stress: analyses pages in the odd ways in which a host may, and tells what fails.
//
//     Stress [--seed N] [--times N] PAGE...
//
// Each trial takes a page, turns, crops, blots or inverts it, and draws languages, parameters, settings and areas by
// lot. Some pages come with the words and pictures of a source document, of others only a part is passed. A trial runs
// in a process of its own: a crash ends no other, and so does what takes longer than a minute. With the seed that is
// told, a failed trial can be run again by itself.

#include "Entry/SegmentationSessionPrivate.h"
#include "Host/LayoutText.h"
#include "Host/PageAnalysis.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Image/Pix.h"
#include "Platform/Vantle/Module.h"
#include "Platform/Vantle/Registry.h"
#include "Platform/Vantle/Setup.h"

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

// All draws of a trial come from one seed, so a further draw in the middle changes what the later
// ones give. A copy goes on by itself and leaves the first where it was, which runTrial uses.
class CDice {
public:
    explicit CDice(unsigned seed) : random(seed) {}
    // Both ends can come up: for 1 to 6 the remainder is 0 to 5. The span most - least + 1 must be
    // above 0 and fit an int, so dice(1, 0) or dice(0, INT_MAX) mustn't be asked for.
    int operator()(int least, int most) { return least + static_cast<int>(random() % (most - least + 1)); }
    bool IsOneOf(int count) { return (*this)(1, count) == 1; }

private:
    std::mt19937 random;
};

// Within an area of this size; often a narrow strip.
Vtl::CRect drawRect(int width, int height, CDice& dice)
{
    // At least 1, so the rectangle isn't empty; one size in four is held to 30, for each side by
    // itself.
    const auto drawSize = [&](int most) { return dice(1, dice.IsOneOf(4) ? std::min(most, 30) : most); };
    const int rectWidth = drawSize(width), rectHeight = drawSize(height);
    // The room that is left bounds the corner: a width of 30 in 100 allows a left of 0 to 70.
    const int left = dice(0, width - rectWidth), top = dice(0, height - rectHeight);
    return {left, top, left + rectWidth, top + rectHeight};
}

Vtl::CPtr<Image::IRegion> drawRegion(const Vtl::CRect& area, CDice& dice)
{
    const auto region = Vtl::CreateObject<Image::IRegion>(u"Image.Region");
    for (int count = dice.IsOneOf(2) ? 1 : dice(2, 5); count > 0; --count) {
        const Vtl::CRect rect = drawRect(area.Width(), area.Height(), dice);
        region->UniteWithRect(
            {area.left + rect.left, area.top + rect.top, area.left + rect.right, area.top + rect.bottom});
    }
    if (dice.IsOneOf(8))
        region->Inflate(dice(1, 500), dice(1, 500)); // often over the edge of the page
    return region;
}

// Black, white and inverted rectangles, and pieces of the page in other places.
void blot(PIX* pix, CDice& dice)
{
    // Pieces come from a copy, so they show the page as it was before the first blot.
    const Image::CPix before(pixCopy(nullptr, pix));
    // The first three take no source; the last two copy a piece of the page or lay it over what is
    // there.
    const int operations[] = {PIX_SET, PIX_CLR, PIX_NOT(PIX_DST), PIX_SRC, PIX_SRC | PIX_DST};
    for (int count = dice(1, dice.IsOneOf(5) ? 200 : 12); count > 0; --count) {
        const Vtl::CRect to = drawRect(pixGetWidth(pix), pixGetHeight(pix), dice);
        pixRasterop(pix, to.left, to.top, to.Width(), to.Height(), operations[dice(0, 4)], before.get(),
            dice(0, pixGetWidth(pix) - 1), dice(0, pixGetHeight(pix) - 1));
    }
}

// One page in six stays as it is. Else each step is drawn by itself and works on the result of the
// one before, so a page may be cropped, tilted, turned and blotted at once.
Vtl::CPtr<Image::IImage> makeOdd(const Vtl::CPtr<Image::IImage>& image, CDice& dice)
{
    if (dice.IsOneOf(6))
        return image;
    Image::CPix pix = Image::CreatePix(image);
    if (dice.IsOneOf(4)) {
        const Vtl::CRect rect = drawRect(image->GetWidth(), image->GetHeight(), dice);
        BOX* box = boxCreate(rect.left, rect.top, rect.Width(), rect.Height());
        // reset frees the old image after the new one has been made from it; the box stays ours to
        // destroy.
        pix.reset(pixClipRectangle(pix.get(), box, nullptr));
        boxDestroy(&box);
    }
    // In radians: up to 0.1, or nearly 6 degrees, to either side.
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
    // One in five gets a resolution that has nothing to do with the page.
    const int resolution = dice.IsOneOf(5) ? dice(72, 1200) : image->GetInfo().HorizontalResolution;
    return Image::CreateImage(std::move(pix), resolution, resolution);
}

Corvaine::CPageSettings drawSettings(CDice& dice)
{
    static const char* const languages[] = {"en", "zh", "ja", "ko", "ar", "he", "th", "my", "ru", "el", "vi", "ka"};
    const Vtl::CPtr<Corvaine::ILanguageInfo> info = new Corvaine::ILanguageInfo;
    for (int count = dice(0, 2); count > 0; --count)
        info->Languages.push_back(languages[dice(0, std::size(languages) - 1)]);
    info->TextType = dice.IsOneOf(5) ? Corvaine::TT_Source : Corvaine::TT_Image;
    const bool isPhoto = dice.IsOneOf(10);
    // Values in braces are worked out from left to right, so the order of the draws is fixed. A
    // photo is not also synthetic, and draws once less.
    return {.LanguageInfo = info,
        .IsPhoto = isPhoto,
        .IsSynthetic = !isPhoto && dice.IsOneOf(6),
        .ShouldDeskew = !dice.IsOneOf(6),
        .IsRecognitionDisabled = dice.IsOneOf(4)};
}

class CSourcePicture final : public AuxInfo::IDocumentImage {
public:
    explicit CSourcePicture(const Vtl::CRect& rect) : rect(rect) {}
    // Lefts of 3 and 10 both give 3.
    unsigned long long GetKey() const override { return rect.left % 7; } // some are equal
    Vtl::CRect GetRect() const override { return rect; }
    bool IsMask() const override { return false; }

private:
    const Vtl::CRect rect;
};

Vtl::CPtr<const CXObjectInfoItem> describeText(const CSRect& word)
{
    const Vtl::CPtr<CXTextSource> text = new CXTextSource;
    // Letters about as wide as high: a word of 100 by 20 gets 5. A height of 0 counts as 1, and
    // there is at least one letter.
    const int lettersCount = std::max(1, word.Width() / std::max<int>(word.Height(), 1));
    for (int i = 0; i < lettersCount; ++i) {
        // Both edges come from the whole width, so letters meet without gaps and the last ends at
        // the word's right: a width of 10 in 3 letters is cut at 3 and 6.
        text->Characters.Add({.Code = static_cast<unsigned short>(u'a' + i % 26),
            .Rect = {word.left + word.Width() * i / lettersCount, word.top,
                word.left + word.Width() * (i + 1) / lettersCount, word.bottom}});
    }
    const Vtl::CPtr<CXTextRunObjectInfo> run = new CXTextRunObjectInfo;
    run->Source = text;
    run->To = lettersCount;
    return run;
}

Vtl::CPtr<const CXObjectInfoItem> describePicture(const CSRect& rect)
{
    const Vtl::CPtr<CXRasterImageObjectInfo> picture = new CXRasterImageObjectInfo;
    picture->Image = new CSourcePicture(rect);
    return picture;
}

// The page as a host would describe it that knows the source document: with its words, pictures and drawings.
Vtl::CPtr<CPageContent> describeSource(const CPageContent& page)
{
    const Vtl::CPtr<CPageContent> content = new CPageContent(page);
    // A new collection for the described copies; the words of the page passed in stay as they are.
    content->WordFragments = new CWordFragments;
    for (const CWordFragment* fragment : *page.WordFragments) {
        // The kernel decides what a fragment is told to be, text with letters or a picture, and
        // which second collection it joins besides the words.
        const bool isText = fragment->HasKernel();
        const Vtl::CPtr<CXObjectInfo> info = new CXObjectInfo;
        info->Items.Add(isText ? describeText(fragment->GetRect()) : describePicture(fragment->GetRect()));
        const Vtl::CPtr<CWordFragment> described = new CWordFragment(*fragment);
        described->XInfo = info;
        content->WordFragments->Add(described);
        (isText ? content->TextLayerFragments[0] : content->PictureFragments)->Add(described);
    }
    for (const auto& separators : page.BlackSeparators) {
        for (const CBlackSeparator* separator : *separators)
            content->VectorDrawings->Add(new CVectorDrawing(separator->GetRect()));
    }
    return content;
}

// The page is built from the image in any case: a description of the source is made from its
// objects, and a part is derived from it. The second draw happens just if the first fails, so
// parts come up in 5 of 36.
Vtl::CPtr<Corvaine::IPageObjects> drawPage(const Vtl::CPtr<Image::IImage>& image, CDice& dice)
{
    const Corvaine::CPageSettings settings = drawSettings(dice);
    const auto page = Corvaine::IPageObjects::Create(image, settings);
    if (dice.IsOneOf(6))
        return Corvaine::IPageObjects::Create(describeSource(*page->GetContent()), settings);
    if (dice.IsOneOf(6)) {
        return page->Derive(*drawRegion(Image::GetImageRect(*image), dice),
            dice(Corvaine::RT_None, Corvaine::RT_UpsideDown), dice.IsOneOf(4), dice.IsOneOf(2), dice.IsOneOf(4));
    }
    return page;
}

// The settings that no parameter replaces.
void drawSetup(CDice& dice)
{
    static const char16_t* const settings[][3] = {
        {u"TableHeaderAnalyzer", u"Final.AnalyzeOnlyHeader", u"True"},
        {u"TextColumnAnalysis", u"Final.ShouldAllowUnknownCharts", u"True"},
        {u"TextColumnAnalysis", u"Final.ShouldEmulateTextColumnAnalysis", u"True"},
        {u"InstancesSorting", u"Final.ShouldSortInstancesViaScoring", u"False"},
    };
    // Each is drawn by itself, so about two trials in three (0.9 ^ 4 = 0.66) change none.
    for (const auto& [section, key, text] : settings) {
        if (dice.IsOneOf(10))
            Vtl::CSetup::SetString(Vtl::CUnicodeString(u"Velmora.Segmentation\\") + section, key, text);
    }
}

void drawParameters(IPageAnalysisParams& page, ITableAnalysisParams& table, CDice& dice)
{
    // Counts on the options running from 0 to the last one named here; one added behind it would
    // not be drawn until the bound is moved.
    for (int option = 0; option <= static_cast<int>(TPageOption::ProhibitShadowModel); ++option)
        page.Set(static_cast<TPageOption>(option), dice.IsOneOf(8));
    // This and the next line must follow the loop, as they replace what it drew.
    page.Set(TPageOption::ShouldReturnEmptyLayout, false);
    page.Set(TPageOption::CanUseLocatingClassifier, dice.IsOneOf(2));
    if (dice.IsOneOf(6))
        page.SetPageSize({dice(0, 2000), dice(0, 2000)});
    page.SetAnalysisMode(dice(AM_Default, AM_Exhaustive));
    page.SetMixedDirectionTextMode(dice(MDTM_General, MDTM_EuropeanBroadcastVerticalTexts));
    for (int option = 0; option <= static_cast<int>(TTableOption::ProhibitDigitBodyModel); ++option)
        table.Set(static_cast<TTableOption>(option), dice.IsOneOf(8));
    // When SingleLine was drawn, the option against its model is taken back, so the two aren't
    // passed together.
    if (table.Has(TTableOption::SingleLine))
        table.Set(TTableOption::ProhibitSingleLineModel, false);
}

// Reads anything anywhere, be it nonsense or nothing, but the same place always alike.
class COddRecognizer final : public Corvaine::IRecognizer {
public:
    explicit COddRecognizer(unsigned seed) : seed(seed) {}

    bool IsAvailable() const override { return seed % 2 == 0; }
    // From -1 to 7. The cast comes before the subtraction, which would wrap below 0 in unsigned.
    int GetRectMargin() const override { return static_cast<int>(seed % 9) - 1; }
    Vtl::CPtr<Corvaine::CRecognizedText> RecognizeRect(const Vtl::CRect& rect, bool, bool, int) override
    {
        // Fresh dice for each call, seeded by the place: the answer doesn't depend on what was
        // asked before. runTrial needs this when it compares two analyses.
        CDice dice = getDice(rect);
        if (dice.IsOneOf(20))
            return nullptr;
        const Vtl::CPtr<Corvaine::CRecognizedText> text = new Corvaine::CRecognizedText;
        text->Lines.resize(dice.IsOneOf(4) ? dice(0, 3) : 1);
        for (auto& line : text->Lines) {
            line.Words.resize(dice(0, 3));
            for (auto& word : line.Words) {
                for (int count = dice.IsOneOf(8) ? 0 : dice(1, 3); count > 0; --count) {
                    word.Variants.Add({.Text = drawText(dice),
                        .Flags = dice.IsOneOf(4) ? 0 : Corvaine::VF_Text,
                        .Kind = dice.IsOneOf(4) ? Corvaine::VK_NoText : Corvaine::VK_Any,
                        .Category = dice(0, 2),
                        .Confidence = {dice(-4, 4), 4},
                        .Scores = {dice(-100, 10), 0, 0}});
                }
                word.CharacterRects.resize(dice(0, 1), rect);
            }
        }
        return text;
    }
    void RecognizeCharacter(
        Vtl::CArray<Corvaine::CCharacterVariant>& variants, bool, bool, const Vtl::CRect& rect) override
    {
        CDice dice = getDice(rect);
        variants.clear();
        for (int count = dice(0, 3); count > 0; --count)
            variants.Add({{drawText(dice)}, dice(20, 60)});
    }
    Vtl::CPtr<const Corvaine::ILanguageInfo> GetLanguages() const override { return nullptr; }

private:
    CDice getDice(const Vtl::CRect& rect) const
    {
        // The factors differ, so that the same numbers on other sides give other dice: a left of 1
        // adds 31, a top of 1 adds 37.
        return CDice(seed + 31 * rect.left + 37 * rect.top + 41 * rect.right + 43 * rect.bottom);
    }
    static Vtl::CUnicodeString drawText(CDice& dice)
    {
        static constexpr std::u16string_view characters = u"0123456789IlOgabcdexyzABC.,-~$ ";
        Vtl::CUnicodeString text;
        for (int count = dice(0, 5); count > 0; --count)
            text += characters[dice(0, characters.size() - 1)];
        return text;
    }

    const unsigned seed;
};

class CCancellingCallback final : public Corvaine::IProgressCallback {
public:
    explicit CCancellingCallback(int lastQuestion) : lastQuestion(lastQuestion) {}
    // With a lastQuestion of 3 the answers are yes, yes, no, and no from then on. With INT_MAX it
    // just counts.
    bool ShouldContinue(int) override { return ++QuestionsCount < lastQuestion; }
    void Notify(int, const Vtl::CUnicodeString&, const Vtl::CPtr<Vtl::IObject>&) override {}

    int QuestionsCount = 0;

private:
    const int lastQuestion;
};

// The process ends when this isn't called again within a minute of its own time.
void startClock()
{
    // The zero interval makes it ring once, and setting it again starts the minute anew.
    // ITIMER_VIRTUAL counts the time the process spends computing in user mode, not waiting; its
    // signal, SIGVTALRM, ends a process that doesn't handle it.
    const itimerval minute{{}, {60, 0}};
    setitimer(ITIMER_VIRTUAL, &minute, nullptr);
}

// Layouts are compared as JSON. The other fields keep their defaults, so differences come from the
// layout.
std::string toText(const Vtl::CPtr<Corvaine::ILayout>& layout)
{
    Host::CAnalyzedPage page;
    page.Layout = layout;
    std::ostringstream text;
    PrintJson(page, text);
    return text.str();
}

std::string analyze(ISegmentationSession& session, const Vtl::CPtr<Image::IRegion>& region,
    const Vtl::CPtr<Image::IRegion>& excludedRegion, const Vtl::CPtr<Corvaine::IProgressCallback>& callback)
{
    // Each analysis gets a minute and a new layout of its own.
    startClock();
    const auto layout = Vtl::CreateObject<Corvaine::ILayout>(u"Corvaine.Layout");
    session.AnalyzeRegion(region, excludedRegion, layout, callback);
    return toText(layout);
}

// The steps that hosts may call by themselves.
void runSteps(
    ISegmentationSessionPrivate& session, const Corvaine::IPageObjects& page, const Image::IRegion& region, CDice& dice)
{
    // A copy, since ConvertToPage changes the region in place.
    const auto area = region.Clone();
    page.ConvertToPage(*area);
    startClock();
    CTableHypothesesFinderParams params{.MinGroupSize = dice.IsOneOf(2) ? -1 : dice(1, 6)};
    for (bool* option : {&params.IsSeparatorsOnly, &params.IsExtendedSearch, &params.SkipSeparatorHypotheses,
             &params.SkipColumnHypotheses, &params.SkipWhiteSeparatorHypotheses, &params.SkipWhiteRectHypotheses,
             &params.IgnoreGradientSeparators, &params.IgnoreInvertedZoneBorders})
        *option = dice.IsOneOf(4);
    session.FindTableHypotheses(*area, params);

    CSeparatorVariants separators;
    const auto add = [&](const auto& collections) {
        for (const auto& collection : collections) {
            for (const auto& separator : *collection)
                separators.emplace_back(separator);
        }
    };
    add(page.GetContent()->BlackSeparators);
    add(page.GetContent()->DottedSeparators);
    add(page.GetContent()->GradientSeparators);
    startClock();
    session.BuildSeparatorsBoxes(*area,
        {.ShouldAllowMissingSide = dice.IsOneOf(2),
            .ShouldKeepOverlappingBoxes = dice.IsOneOf(2),
            .ShouldKeepCrossedBoxes = dice.IsOneOf(2),
            .ShouldUseCorners = dice.IsOneOf(3)},
        separators);
}

void runTrial(const std::string& path, CDice dice)
{
    const auto image = makeOdd(Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")->LoadImage(path), dice);
    startClock();
    const auto page = drawPage(image, dice);
    const Vtl::CRect pageRect = page->GetAreaRegion()->GetBoundingRect();
    const auto segmentation = Vtl::CreateObject<ISegmentation>(u"Velmora.Segmentation");
    const auto pageParams = segmentation->CreatePageAnalysisParams();
    const auto tableParams = segmentation->CreateTableAnalysisParams();
    drawParameters(*pageParams, *tableParams, dice);
    drawSetup(dice);
    // The copy takes the draw, and INT_MAX - 1 keeps the span of the dice within an int.
    const unsigned recognizerSeed = CDice(dice)(0, INT_MAX - 1); // drawn aside: a seed's page stays what it was
    const auto session =
        segmentation->CreateSegmentationSession(page, new COddRecognizer(recognizerSeed), pageParams, tableParams);

    const auto region = dice.IsOneOf(3) ? drawRegion(pageRect, dice) : nullptr;
    const auto excludedRegion = dice.IsOneOf(4) ? drawRegion(pageRect, dice) : nullptr;
    // The first analysis isn't cancelled, it counts the questions. That number bounds the draw
    // below, so the second analysis is stopped at a question that does come, provided that it runs
    // as the first did.
    const Vtl::CPtr<CCancellingCallback> counter = new CCancellingCallback(INT_MAX);
    const std::string layout = analyze(*session, region, excludedRegion, counter);
    // Without a question there is nothing to cancel, and dice(1, 0) would divide by 0.
    if (counter->QuestionsCount > 0) {
        const std::string untouched = toText(Vtl::CreateObject<Corvaine::ILayout>(u"Corvaine.Layout"));
        if (analyze(*session, region, excludedRegion, new CCancellingCallback(dice(1, counter->QuestionsCount))) !=
            untouched)
            throw Host::CComplaint("a cancelled analysis has changed the layout");
        // On the same session, to see that neither the first run nor the cancelled one has left
        // traces in it.
        if (analyze(*session, region, excludedRegion, nullptr) != layout)
            throw Host::CComplaint("another layout than before");
    }

    // The results aren't looked at: these calls and those below fail by an exception, a crash or
    // the clock.
    for (int count = 3; count > 0; --count) {
        const auto table = Vtl::CreateObject<Corvaine::ITableBlock>(u"Corvaine.TableBlock");
        table->Region = drawRegion(pageRect, dice);
        startClock();
        session->AnalyzeTable(table, nullptr);
    }
    startClock();
    session->FindShadows(new Corvaine::IShadowReceiver);
    const auto area = dice.IsOneOf(2) ? drawRegion(pageRect, dice) : page->GetAreaRegion();
    runSteps(*Vtl::CheckedCast<ISegmentationSessionPrivate>(session), *page, *area, dice);
}

// In the trial's own process: what went wrong is its last line.
[[noreturn]] void runProcess(const std::string& path, unsigned seed)
{
    std::string fault;
    try {
        // Else one seed would do the same to all pages.
        const std::size_t name = std::hash<std::string>()(std::filesystem::path(path).filename());
        // The folder doesn't count, so a page that is moved keeps its trials.
        runTrial(path, CDice(seed + static_cast<unsigned>(name)));
    } catch (const Vtl::CException* exception) {
        fault = Vtl::ToUtf8(exception->Name + u" " + exception->Texts[0] + u" " + exception->Texts[1]);
    } catch (const std::exception& exception) {
        fault = exception.what();
    }
    if (!fault.empty())
        std::cout << fault << std::endl;
    // _Exit runs no destructors of static objects and flushes no streams, hence the endl above.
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
            // An option without a value behind it is taken for a page.
            if ((argument == "--seed" || argument == "--times") && i + 1 < count)
                (argument == "--seed" ? seed : times) = std::stoul(arguments[++i]);
            else
                pages.push_back(argument);
        }
        // Before the fork, so that each trial's process has the module already.
        Vtl::LoadModule("libSegmentation.so");
        int failures = 0;
        for (const std::string& page : pages) {
            // Compared for unequal, so the count is right even if seed + times wraps past the
            // largest unsigned. Seed 5 and 3 times run 5, 6 and 7.
            for (unsigned trial = seed; trial != seed + times; ++trial) {
                const pid_t process = fork();
                if (process == 0)
                    runProcess(page, trial);
                int status = 0;
                waitpid(process, &status, 0);
                // 0 means an exit with 0; a fault exits with 1, and a signal, such as that of the
                // clock, shows in the status too.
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
