#include "Platform/Document/Src/PageObjects/Dither.h"

#include "Platform/Document/Src/PageObjects/InkRows.h"
#include "Platform/Image/Pix.h"

namespace Velmora::PageObjects {

Vtl::CPtr<Image::IImage> SmoothDither(const Vtl::CPtr<Image::IImage>& blackWhite)
{
    constexpr int bearableRuns = 2000000, minPixelsPerRun = 20;
    const int width = blackWhite->GetWidth(), height = blackWhite->GetHeight();
    const auto reader = Vtl::CheckedCast<Image::IRLEImageReader>(blackWhite->GetReader());
    long long runs = 0;
    for (int y = 0; y < height; ++y) {
        const CSInterval* const row = reader->GetRow(y);
        runs += Image::FindEndOfRuns(row) - row;
        reader->ReleaseRow(y);
    }
    if (runs <= std::max<long long>(bearableRuns, 1LL * width * height / minPixelsPerRun))
        return blackWhite;

    const Image::CPix page = Image::CreatePix(blackWhite);
    const Image::CPix half(pixReduceRankBinary2(page.get(), /*minBlackOfFour*/ 2, nullptr));
    const Image::CPix smooth(pixExpandBinaryPower2(half.get(), 2));
    Image::CPix result(pixCreateTemplate(page.get())); // an odd last row or column stays white
    if (!smooth || !result)
        throw std::bad_alloc();
    pixRasterop(result.get(), 0, 0, width, height, PIX_SRC, smooth.get(), 0, 0);
    const int resolution = blackWhite->GetInfo().HorizontalResolution;
    return Image::CreateImage(std::move(result), resolution, resolution);
}

// Joins the runs of a row that have a pinhole between them. Returns how many there were.
static int closePinholes(const CSInterval* above, const CSInterval* run, const CSInterval* below, CInkRows& output)
{
    int count = 0;
    for (; !Image::IsEndOfRuns(*run); ++run) {
        CSInterval joined = *run;
        const auto hasPinhole = [&] {
            return !Image::IsEndOfRuns(run[1]) && run[1].start == run->end + 1 && IsInk(above, run->end) &&
                   IsInk(below, run->end);
        };
        for (; hasPinhole(); ++count)
            joined.end = (++run)->end;
        output.AddRun(joined);
    }
    output.CloseRow();
    return count;
}

Vtl::CPtr<Image::IImage> ClosePinholes(const Vtl::CPtr<Image::IImage>& blackWhite)
{
    constexpr int maxPixelsPerPinhole = 50; // those of scans are rarer: noise, and the eyes of small letters
    const CInkRows ink = ReadInk(*blackWhite);
    CInkRows closed(ink.Width());
    closed.Reserve(ink.Height(), ink.Size());
    long long pinholes = 0, inkPixels = 0;
    for (int y = 0; y < ink.Height(); ++y) {
        pinholes += closePinholes(y == 0 ? &Image::EndOfRuns : ink.Row(y - 1), ink.Row(y),
            y + 1 == ink.Height() ? &Image::EndOfRuns : ink.Row(y + 1), closed);
        inkPixels += Image::GetRunsLength(ink.Row(y));
    }
    return maxPixelsPerPinhole * pinholes <= inkPixels
               ? blackWhite
               : CreateImage(closed, blackWhite->GetInfo().HorizontalResolution);
}

}
