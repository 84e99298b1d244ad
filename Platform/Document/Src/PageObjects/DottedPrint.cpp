#include "Platform/Document/Src/PageObjects/DottedPrint.h"

#include "Platform/Document/Src/PageObjects/InkPieces.h"
#include "Platform/Image/Pix.h"

#include <cmath>

namespace Velmora::PageObjects {

// Whether one run of ink in eight is as short as a dot, with another one right behind; of other print, one in thirty
// is. A sample of rows tells.
static bool hasManyDots(const Vtl::CPtr<Image::IImage>& blackWhite, int maxDot, int maxGap)
{
    constexpr int step = 8;
    const auto reader = Vtl::CheckedCast<Image::IRLEImageReader>(blackWhite->GetReader());
    long long runs = 0, dots = 0;
    for (int y = 0; y < blackWhite->GetHeight(); y += step) {
        for (const CSInterval* run = reader->GetRow(y); !Image::IsEndOfRuns(*run); ++run) {
            ++runs;
            dots += run->Length() <= maxDot && run[1].start - run->end <= maxGap;
        }
    }
    return 8 * dots > runs;
}

// Adds the parts to the page, each as much larger as it takes to fill a gap.
static Vtl::CPtr<Image::IImage> growParts(const Vtl::CPtr<Image::IImage>& page, const CInkRows& parts, int gap)
{
    const int resolution = page->GetInfo().HorizontalResolution;
    const Image::CPix small = Image::CreatePix(CreateImage(parts, resolution));
    Image::CPix grown(pixDilateBrick(nullptr, small.get(), gap + 1, gap + 1));
    if (!grown)
        throw std::bad_alloc();
    pixOr(grown.get(), grown.get(), Image::CreatePix(page).get());
    return Image::CreateImage(std::move(grown), resolution, resolution);
}

Vtl::CPtr<Image::IImage> JoinDotsOfLetters(const Vtl::CPtr<Image::IImage>& blackWhite)
{
    constexpr int leastResolution = 120; // below, dots touch, and the strokes of small letters are single pixels
    const int resolution = blackWhite->GetInfo().HorizontalResolution;
    const auto toPixels = [=](double points) { return static_cast<int>(std::lround(points * resolution / 72)); };
    const int maxDot = toPixels(1.2), maxGap = toPixels(0.85), maxPart = toPixels(3), maxLetter = toPixels(36);
    if (resolution < leastResolution || !hasManyDots(blackWhite, maxDot, maxGap))
        return blackWhite;

    // Parts are dots, or a few that touch. Solid print on the same page, such as the labels of a form, is larger and
    // keeps its letters apart.
    const CPageInk ink(ReadInk(*blackWhite));
    const auto isPart = [=](const CInkPiece& piece) {
        return std::max(piece.Rect.Width(), piece.Rect.Height()) <= maxPart;
    };
    const CInkRows parts =
        SelectRuns(ink.Rows, [&](int run) { return isPart(ink.Pieces.Pieces[ink.Pieces.OfRun[run]]); });
    const Vtl::CPtr<Image::IImage> joined = growParts(blackWhite, parts, maxGap);

    // The dots of a printed picture join to something larger than a letter, those of a leader to something flat, and
    // specks to nothing.
    const CPageInk joinedInk(ReadInk(*joined));
    int count = 0, ofLetters = 0;
    for (const CInkPiece& piece : ink.Pieces.Pieces) {
        if (!isPart(piece))
            continue;
        const int whole = joinedInk.PieceAt(ink.Rows[piece.FirstRun].start, piece.Rect.top);
        const CSRect& rect = joinedInk.Pieces.Pieces[whole].Rect;
        ++count;
        ofLetters += rect.Height() > maxPart + maxGap && std::max(rect.Width(), rect.Height()) <= maxLetter;
    }
    const bool isOfDots = 3 * count > ink.Pieces.Pieces.Size() && 5 * ofLetters > 4 * count;
    return isOfDots ? joined : blackWhite;
}

}
