/*
 * Clears lone black pixels and fills pinholes by a vote within three by three pixels, but only
 * where a count over a grid of fields finds such specks widely spread; other pages come back as
 * the same object.
 */
#include "Platform/Document/Src/PageObjects/Specks.h"

#include "Platform/Document/Src/PageObjects/InkRows.h"
#include "Platform/Image/Pix.h"

#include <algorithm>
#include <array>

namespace Velmora::PageObjects {

// All over the page. Dots of pictures keep together, and ordinary scans have fewer.
static bool isStrewnWithSpecks(const Vtl::CPtr<Image::IImage>& blackWhite)
{
    constexpr int fieldsPerSide = 8, step = 8; // a sample of rows tells
    constexpr double bearableShare = 0.0004;   // of the pixels in three quarters of the fields
    const int width = blackWhite->GetWidth(), height = blackWhite->GetHeight();
    const auto reader = Vtl::CheckedCast<Image::IRLEImageReader>(blackWhite->GetReader());
    std::array<int, fieldsPerSide * fieldsPerSide> specks{};
    // The first and last rows are left out, as each row needs one above and one below it.
    for (int y = 1; y < height - 1; y += step) {
        const CSInterval *above = reader->GetRow(y - 1), *below = reader->GetRow(y + 1);
        for (const CSInterval* run = reader->GetRow(y); !Image::IsEndOfRuns(*run); ++run)
            if (run->Length() == 1 && !IsInk(above, run->start) && !IsInk(below, run->start))
                ++specks[y * fieldsPerSide / height * fieldsPerSide + run->start * fieldsPerSide / width];
    }
    const auto quarter = specks.begin() + specks.size() / 4;
    // Puts the 17th lowest of the 64 counts in its place, so at least 48 fields have as many
    // specks or more.
    std::ranges::nth_element(specks, quarter);
    // Only every eighth row is counted, hence the step: 2480 by 3508 pixels give about 16992 for a
    // field, and seven specks exceed the limit of 6.8.
    const double fieldArea = 1. * width * height / (fieldsPerSide * fieldsPerSide * step);
    return *quarter > bearableShare * fieldArea;
}

Vtl::CPtr<Image::IImage> SmoothSpecks(const Vtl::CPtr<Image::IImage>& blackWhite)
{
    constexpr int leastResolution = 120; // below, full stops are single pixels, too
    if (blackWhite->GetInfo().HorizontalResolution < leastResolution || !isStrewnWithSpecks(blackWhite))
        return blackWhite;
    const Image::CPix page = Image::CreatePix(blackWhite);
    const auto findShares = [&](float least) { return Image::CPix(pixBlockrank(page.get(), nullptr, 1, 1, least)); };
    Image::CPix smooth = findShares(0.4f);            // four in nine
    const Image::CPix mostlyBlack = findShares(0.6f); // six in nine
    if (!smooth || !mostlyBlack)
        throw std::bad_alloc();
    // A black pixel stays if three neighbours are black, too. The white ones are filled
    // afterwards, since this step would clear them again.
    pixAnd(smooth.get(), smooth.get(), page.get());
    pixOr(smooth.get(), smooth.get(), mostlyBlack.get());
    const int resolution = blackWhite->GetInfo().HorizontalResolution;
    return Image::CreateImage(std::move(smooth), resolution, resolution);
}

}
