// analyze: finds the layout of page images, prints it, and writes and draws it on request.

#include "Host/LayoutText.h"
#include "Host/Outputs.h"
#include "Host/PageAnalysis.h"
#include "Host/PagePicture.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Vantle/Module.h"
#include "Platform/Vantle/Registry.h"

#include <chrono>
#include <iostream>
#include <malloc.h>
#include <sstream>
#include <sys/mman.h>

namespace fs = std::filesystem;
using namespace Host;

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

static void analyzePage(
    Velmora::ISegmentation& segmentation, const std::string& path, const COptions& options, CReaderLoader& reader)
{
    const auto start = std::chrono::steady_clock::now();
    const auto image =
        Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")->LoadImage(path, options.Resolution);
    const auto objects = FindObjects(image, options);
    const auto layout = FindLayout(segmentation, objects, options, reader);
    const auto time = std::chrono::steady_clock::now() - start;

    const CAnalyzedPage page{path, image->GetWidth(), image->GetHeight(), image->GetInfo().HorizontalResolution,
        static_cast<int>(std::chrono::duration_cast<std::chrono::milliseconds>(time).count()), layout,
        objects->GetSkewAngle().ToDouble()};
    PrintTree(page, std::cout);
    std::cout.flush(); // so that it tells how far a long row of pages has come
    if (options.Json) {
        std::ostringstream json;
        PrintJson(page, json);
        WriteOutput(GetOutputPath(*options.Json, path, ".json"), json.str());
    }
    if (options.Picture) {
        CPagePicture picture(image);
        PaintLayout(page, picture);
        WriteOutput(GetOutputPath(*options.Picture, path, ".png"), picture.EncodePng());
    }
    if (options.Objects) {
        CPagePicture picture(image);
        PaintObjects(*objects, picture);
        WriteOutput(GetOutputPath(*options.Objects, path, ".png"), picture.EncodePng());
    }
}

// False: some page failed.
static bool analyzePages(const COptions& options)
{
    const auto segmentation = Vtl::CreateObject<Velmora::ISegmentation>(u"Velmora.Segmentation");
    CReaderLoader reader(*options.Languages, std::cerr);
    bool isGood = true;
    const auto complain = [&](const std::string& complaint) {
        std::cerr << complaint << "\n";
        isGood = false;
    };
    for (const std::string& page : options.Pages) {
        try {
            analyzePage(*segmentation, page, options, reader);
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

// Half of the time would go into new memory: the system clears it piece by piece, and for each page anew. So the heap
// keeps what it has, and is made of large pieces from the start.
static void prepareMemory()
{
    constexpr int megabyte = 1 << 20, heapSize = 128 * megabyte;
    mallopt(M_MMAP_THRESHOLD, 32 * megabyte);
    mallopt(M_TRIM_THRESHOLD, 2 * heapSize);
    mallopt(M_TOP_PAD, heapSize);
    const auto first = std::make_unique_for_overwrite<char[]>(2 * megabyte); // lets the heap grow by its size
    constexpr std::uintptr_t pieceSize = 2 * megabyte;
    const auto start = (reinterpret_cast<std::uintptr_t>(first.get()) + pieceSize - 1) / pieceSize * pieceSize;
    madvise(reinterpret_cast<void*>(start), heapSize, MADV_HUGEPAGE); // only a hint
}

int main(int count, char** arguments)
{
    return Host::RunProgram([&] {
        prepareMemory();
        COptions options = ParseOptions({arguments + 1, arguments + count});
        if (options.IsHelpWanted) {
            std::cout << GetHelp();
            return 0;
        }
        const bool isSample = options.Pages.empty();
        if (isSample) {
            options.Pages.emplace_back(SAMPLE_PAGE);
            if (!options.Picture)
                options.Picture = fs::read_symlink("/proc/self/exe").parent_path() / "sample";
        }
        PrepareOutputs(options);
        Vtl::LoadModule("libSegmentation.so");
        const bool isGood = analyzePages(options);
        if (isSample && isGood)
            std::cout << "Its picture: " << GetOutputPath(*options.Picture, SAMPLE_PAGE, ".png").string() << "\n";
        if (!std::cout.flush())
            throw CComplaint("Standard output can't be written to");
        return isGood ? 0 : 1;
    });
}
