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
#include <iostream>
#include <optional>
#include <set>
#include <sstream>
#include <unistd.h>

namespace fs = std::filesystem;
using namespace Host;

namespace {

const char usage[] =
    "analyze [--json DIR] [--picture DIR] [--objects DIR] [--language NAME] [--resolution DPI] [--] PAGE...\n"
    "\n"
    "Finds the layout of page images (PNG, TIFF, JPEG, PNM, BMP) and prints it as a tree.\n"
    "Without a page it takes the sample that comes with it, and says where its picture lies.\n"
    "  --json DIR        also writes the layout to DIR/PAGE.json\n"
    "  --picture DIR     draws it on the page, to DIR/PAGE.png\n"
    "  --objects DIR     draws what the analysis works with: words, rules, lines, paragraphs ..., to DIR/PAGE.png\n"
    "  --language NAME   what the pages are written in: en, zh-Hant, ar ...; once for each language.\n"
    "                    Chinese, Japanese, Korean, Arabic, Thai and Burmese are read by rules of their own.\n"
    "  --resolution DPI  for images that carry none or a wrong one\n";

// What the user has to know, in one line.
struct CComplaint : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct COptions {
    bool IsHelpWanted = false;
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
    bool areOptionsOver = false;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string& argument = arguments[i];
        const auto next = [&] {
            if (i + 1 == arguments.size())
                throw CComplaint(argument + " needs a value");
            return arguments[++i];
        };
        if (areOptionsOver || !argument.starts_with('-'))
            options.Pages.push_back(argument);
        else if (argument == "--")
            areOptionsOver = true;
        else if (argument == "--json")
            options.Json = next();
        else if (argument == "--picture")
            options.Picture = next();
        else if (argument == "--objects")
            options.Objects = next();
        else if (argument == "--language")
            options.Languages.push_back(parseLanguage(next()));
        else if (argument == "--resolution")
            options.Resolution = parseResolution(next());
        else if (argument == "--help")
            options.IsHelpWanted = true;
        else
            throw CComplaint(argument + ": no such option; --help lists them");
    }
    return options;
}

static fs::path getOutputPath(const fs::path& folder, const std::string& page, const char* extension)
{
    return folder / fs::path(page).stem().concat(extension);
}

static void prepareFolder(const fs::path& folder)
{
    std::error_code error;
    fs::create_directories(folder, error);
    if (!error && access(folder.c_str(), W_OK | X_OK) != 0)
        error.assign(errno, std::generic_category());
    if (error)
        throw CComplaint(folder.string() + ": can't be written to: " + error.message());
}

// Nothing that the user has may be lost: no output replaces an input or another output of this call.
static void checkOutputs(const COptions& options)
{
    std::set<fs::path> taken;
    const auto take = [&](const fs::path& path) {
        std::error_code error; // a page that can't be reached is told when its turn comes
        const fs::path real = fs::weakly_canonical(path, error);
        return taken.insert(error ? path : real).second;
    };
    for (const std::string& page : options.Pages)
        take(page);
    const auto check = [&](const std::optional<fs::path>& folder, const char* extension) {
        if (!folder)
            return;
        prepareFolder(*folder);
        for (const std::string& page : options.Pages) {
            const fs::path output = getOutputPath(*folder, page, extension);
            if (!take(output))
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
        return page + ": " + Vtl::ToUtf8(exception.Texts[1]);
    std::string text = page + ": " + Vtl::ToUtf8(exception.Name);
    for (const Vtl::CUnicodeString& detail : exception.Texts)
        text.append(detail.empty() ? "" : " ").append(Vtl::ToUtf8(detail));
    return text;
}

static void write(const fs::path& path, const std::string& content)
{
    if (const std::error_code error = WriteWhole(path, content))
        throw CComplaint(path.string() + ": can't be written: " + error.message());
}

static void analyzePage(Velmora::ISegmentation& segmentation, const std::string& path, const COptions& options)
{
    const auto start = std::chrono::steady_clock::now();
    const auto image =
        Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")->LoadImage(path, options.Resolution);
    const Vtl::CPtr<Corvaine::ILanguageInfo> languages(new Corvaine::ILanguageInfo);
    languages->Languages = options.Languages;
    const auto objects = Corvaine::IPageObjects::Create(image, {.LanguageInfo = languages, .ShouldDeskew = true});
    const auto session = segmentation.CreateSegmentationSession(objects, new Corvaine::IRecognizer,
        segmentation.CreatePageAnalysisParams(), segmentation.CreateTableAnalysisParams());
    const auto layout = Vtl::CreateObject<Corvaine::ILayout>(u"Corvaine.Layout");
    session->AnalyzeRegion(nullptr, nullptr, layout, nullptr);
    const auto time = std::chrono::steady_clock::now() - start;

    const CAnalyzedPage page{path, image->GetWidth(), image->GetHeight(), image->GetInfo().HorizontalResolution,
        static_cast<int>(std::chrono::duration_cast<std::chrono::milliseconds>(time).count()), layout};
    PrintTree(page, std::cout);
    std::cout.flush(); // so that it tells how far a long row of pages has come
    if (options.Json) {
        std::ostringstream json;
        PrintJson(page, json);
        write(getOutputPath(*options.Json, path, ".json"), json.str());
    }
    if (options.Picture) {
        CPagePicture picture(image);
        PaintLayout(*layout, picture);
        write(getOutputPath(*options.Picture, path, ".png"), picture.EncodePng());
    }
    if (options.Objects) {
        CPagePicture picture(image);
        PaintObjects(*objects, picture);
        PaintSurvey(Vtl::CreateObject<Velmora::IPageSurveyor>(u"Velmora.PageSurveyor")->Survey(*objects), picture);
        write(getOutputPath(*options.Objects, path, ".png"), picture.EncodePng());
    }
}

// False: some page failed.
static bool analyzePages(const COptions& options)
{
    const auto segmentation = Vtl::CreateObject<Velmora::ISegmentation>(u"Velmora.Segmentation");
    bool isGood = true;
    const auto complain = [&](const std::string& complaint) {
        std::cerr << complaint << "\n";
        isGood = false;
    };
    for (const std::string& page : options.Pages) {
        try {
            analyzePage(*segmentation, page, options);
        } catch (Vtl::CException* caught) {
            const std::unique_ptr<Vtl::CException> exception(caught);
            complain(describe(page, *exception));
        } catch (const CComplaint& complaint) {
            complain(complaint.what());
        } catch (const std::exception& exception) {
            complain(page + ": " + exception.what());
        }
    }
    return isGood;
}

int main(int count, char** arguments)
try {
    COptions options = parseOptions({arguments + 1, arguments + count});
    if (options.IsHelpWanted) {
        std::cout << usage;
        return 0;
    }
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
        std::cout << "Its picture: " << getOutputPath(*options.Picture, SAMPLE_PAGE, ".png").string() << "\n";
    if (!std::cout.flush())
        throw CComplaint("Standard output can't be written to");
    return isGood ? 0 : 1;
} catch (const CComplaint& complaint) {
    std::cerr << complaint.what() << "\n";
    return 1;
} catch (Vtl::CException* exception) {
    Vtl::ProcessException(exception);
    return 1;
}
