// analyze: finds the layout of page images, prints it, and writes and draws it on request.

#include "Context/PageAnalysisParams.h"
#include "Context/TableAnalysisParams.h"
#include "Entry/Segmentation.h"
#include "Host/LayoutText.h"
#include "Host/OutputFile.h"
#include "Host/PagePicture.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Language/Languages.h"
#include "Platform/Vantle/Module.h"
#include "Platform/Vantle/Registry.h"

#include <charconv>
#include <chrono>
#include <fstream>
#include <iostream>
#include <optional>
#include <set>

namespace fs = std::filesystem;
using namespace Host;

namespace {

const char usage[] =
    "analyze [--json DIR] [--picture DIR] [--objects DIR] [--language NAME] [--resolution DPI] PAGE...\n"
    "\n"
    "Finds the layout of page images (PNG, TIFF, JPEG, PNM, BMP) and prints it as a tree.\n"
    "  --json DIR        also writes it to DIR/PAGE.json\n"
    "  --picture DIR     draws it on the page, to DIR/PAGE.png\n"
    "  --objects DIR     draws what the analysis is given: words, rules, gaps ..., to DIR/PAGE.png\n"
    "  --language NAME   what the pages are written in: en, zh-Hant, ar ...; once a language. Chinese, Japanese, "
    "Korean,\n"
    "                    Arabic, Thai and Burmese are read by rules of their own\n"
    "  --resolution DPI  for images that carry none or a wrong one\n";

// The user's mistake, or a file's fault: one line on standard error.
struct CComplaint : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct COptions {
    std::optional<fs::path> Json, Picture, Objects; // folders
    int Resolution = 0;                             // 0: as the file says
    std::vector<std::string> Languages;
    std::vector<std::string> Pages;
};

}

static int parseResolution(const std::string& text)
{
    int resolution = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), resolution);
    if (error != std::errc() || end != text.data() + text.size() || resolution < 72 || resolution > 9600)
        throw CComplaint(text + ": no resolution from 72 to 9600 dots per inch");
    return resolution;
}

static std::string parseLanguage(const std::string& name)
{
    if (Glossaro::GetLanguageGroup(name.c_str()) == Glossaro::LG_Unknown)
        throw CComplaint(name + ": no language; they are named as in en, zh-Hant, ar");
    return name;
}

static COptions parseOptions(const std::vector<std::string>& arguments)
{
    COptions options;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string& argument = arguments[i];
        const auto next = [&] {
            if (i + 1 == arguments.size())
                throw CComplaint(argument + " needs a value");
            return arguments[++i];
        };
        if (argument == "--help") {
            std::cout << usage;
            std::exit(0);
        }
        if (argument == "--json")
            options.Json = next();
        else if (argument == "--picture")
            options.Picture = next();
        else if (argument == "--objects")
            options.Objects = next();
        else if (argument == "--language")
            options.Languages.push_back(parseLanguage(next()));
        else if (argument == "--resolution")
            options.Resolution = parseResolution(next());
        else if (argument.size() > 1 && argument[0] == '-')
            throw CComplaint(argument + ": no such option; --help lists them");
        else
            options.Pages.push_back(argument);
    }
    return options;
}

// Nothing that the user has may be lost: no output replaces an input or another output of this call.
static void checkOutputs(const COptions& options)
{
    std::set<fs::path> taken;
    for (const std::string& page : options.Pages)
        taken.insert(fs::weakly_canonical(page));
    const auto check = [&](const std::optional<fs::path>& folder, const char* extension) {
        if (!folder)
            return;
        std::error_code error;
        fs::create_directories(*folder, error);
        if (!fs::is_directory(*folder))
            throw CComplaint(folder->string() + ": is no folder and can't be made one");
        for (const std::string& page : options.Pages) {
            const fs::path output = *folder / fs::path(page).stem().concat(extension);
            if (!taken.insert(fs::weakly_canonical(output)).second)
                throw CComplaint(output.string() + ": would be written twice or over a page; use another folder");
        }
    };
    check(options.Json, ".json");
    check(options.Picture, ".png");
    check(options.Objects, ".png");
}

// What went wrong with a page, in one line that names it.
static std::string describe(const std::string& page, const Vtl::CException& exception)
{
    if (exception.Name == Image::ERR_BAD_IMAGE.Name)
        return Vtl::ToUtf8(exception.Texts[0] + u": " + exception.Texts[1]);
    std::string text = page + ": " + Vtl::ToUtf8(exception.Name);
    for (const Vtl::CUnicodeString& detail : exception.Texts)
        text.append(detail.empty() ? "" : " ").append(Vtl::ToUtf8(detail));
    return text;
}

static void writePicture(const fs::path& folder, const std::string& page, const CPagePicture& picture)
{
    WriteWhole(folder / fs::path(page).stem().concat(".png"), [&](const fs::path& path) { picture.Save(path); });
}

static void analyzePage(Velmora::ISegmentation& segmentation, const std::string& path, const COptions& options)
{
    const auto start = std::chrono::steady_clock::now();
    const auto image =
        Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")->LoadImage(path, options.Resolution);
    const Vtl::CPtr<Corvaine::ILanguageInfo> languages(new Corvaine::ILanguageInfo);
    languages->Languages = options.Languages;
    const auto objects = Corvaine::IPageObjects::Create(image, {.LanguageInfo = languages});
    const auto session = segmentation.CreateSegmentationSession(objects, new Corvaine::IRecognizer,
        segmentation.CreatePageAnalysisParams(), segmentation.CreateTableAnalysisParams());
    const auto layout = Vtl::CreateObject<Corvaine::ILayout>(u"Corvaine.Layout");
    session->AnalyzeRegion(nullptr, nullptr, layout, nullptr);
    const auto time = std::chrono::steady_clock::now() - start;

    const CAnalyzedPage page{path, image->GetWidth(), image->GetHeight(), image->GetInfo().HorizontalResolution,
        static_cast<int>(std::chrono::duration_cast<std::chrono::milliseconds>(time).count()), layout};
    PrintTree(page, std::cout);
    if (options.Json) {
        WriteWhole(*options.Json / fs::path(path).stem().concat(".json"), [&](const fs::path& output) {
            std::ofstream stream(output);
            PrintJson(page, stream);
            stream.close();
            if (!stream)
                throw std::runtime_error("cannot be written");
        });
    }
    if (options.Picture) {
        CPagePicture picture(image);
        PaintLayout(*layout, picture);
        writePicture(*options.Picture, path, picture);
    }
    if (options.Objects) {
        CPagePicture picture(image);
        PaintObjects(*objects, picture);
        writePicture(*options.Objects, path, picture);
    }
}

// False: some page failed.
static bool analyzePages(const COptions& options)
{
    const auto segmentation = Vtl::CreateObject<Velmora::ISegmentation>(u"Velmora.Segmentation");
    bool isGood = true;
    for (const std::string& page : options.Pages) {
        std::string complaint;
        try {
            analyzePage(*segmentation, page, options);
            continue;
        } catch (Vtl::CException* caught) {
            const std::unique_ptr<Vtl::CException> exception(caught);
            complaint = describe(page, *exception);
        } catch (const std::exception& exception) {
            complaint = page + ": " + exception.what();
        }
        std::cout.flush();
        std::cerr << complaint << "\n";
        isGood = false;
    }
    return isGood;
}

int main(int count, char** arguments)
try {
    COptions options = parseOptions({arguments + 1, arguments + count});
    const bool isSample = options.Pages.empty();
    if (isSample) {
        options.Pages.push_back(SAMPLE_PAGE);
        if (!options.Picture)
            options.Picture = fs::read_symlink("/proc/self/exe").parent_path() / "sample";
    }
    checkOutputs(options);
    Vtl::LoadModule("libSegmentation.so");
    const bool isGood = analyzePages(options);
    if (isSample && isGood)
        std::cout << "Its picture: " << (*options.Picture / fs::path(SAMPLE_PAGE).filename()).string() << "\n";
    return isGood ? 0 : 1;
} catch (const CComplaint& complaint) {
    std::cerr << complaint.what() << "\n";
    return 1;
} catch (Vtl::CException* exception) {
    Vtl::ProcessException(exception);
    return 1;
}
