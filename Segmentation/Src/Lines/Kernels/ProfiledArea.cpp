#include "Lines/Kernels/ProfiledArea.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/Rects.h"

#include <bit>

namespace Velmora::Kernels {

namespace {

// The smoothing radius is one in so many parts of an inch.
constexpr int smoothingPartsPerInch = 100, burmeseSmoothingPartsPerInch = 150;

// The components of the words that reach into an area. It is asked for every black run, hundreds of thousands on a
// page, and so is a plain table with open addressing.
class CTextComponents {
public:
    CTextComponents(const CWords& words, const CSRect& area);

    const CSRect& GetRect() const { return rect; } // around all
    bool Has(const CRasterComponent* component) const { return slots[findSlot(component)] != nullptr; }

private:
    static constexpr std::size_t slotsPerComponent = 8; // so sparse that the first slot nearly always tells

    std::size_t findSlot(const CRasterComponent* component) const; // its own, or the free one that it would get

    std::vector<const CRasterComponent*> slots; // a power of two
    CSRect rect;
};

CTextComponents::CTextComponents(const CWords& words, const CSRect& area)
{
    std::size_t count = 0;
    for (const CWordFragment* word : words)
        count += word->RasterInfo ? word->RasterInfo->Components.size() : 0;
    slots.resize(std::bit_ceil(count * slotsPerComponent));
    for (const CWordFragment* word : words) {
        if (!word->RasterInfo)
            continue;
        for (const auto& component : word->RasterInfo->Components) {
            if (Intersects(component->GetRect(), area)) {
                slots[findSlot(component)] = component;
                rect |= component->GetRect();
            }
        }
    }
}

std::size_t CTextComponents::findSlot(const CRasterComponent* component) const
{
    constexpr std::uint64_t goldenRatio = 0x9E3779B97F4A7C15; // spreads addresses that lie evenly apart
    const std::size_t mask = slots.size() - 1;
    std::size_t slot = (reinterpret_cast<std::uintptr_t>(component) * goldenRatio >> 32) & mask;
    while (slots[slot] != component && slots[slot] != nullptr)
        slot = (slot + 1) & mask;
    return slot;
}

}

CProfiledArea::CProfiledArea(
    const Corvaine::IPageObjects& page, bool isInverted, const CSRect& rect, const CWords& words)
    : Rect(rect),
      Words(words),
      Resolution(page.GetContent()->GetResolution()),
      LanguageGroup(page.GetLanguageInfo()->GetLanguageGroup()),
      IsSynthetic(page.IsSourceImageSynthetic()),
      pixels(rect.Height()),
      runs(rect.Height())
{
    const CPageContent& content = *page.GetContent();
    countInk(isInverted ? *content.InvertedExtendedImage : *content.ExtendedImage);
    HistogramSmooth(runs,
        Resolution / (LanguageGroup == Glossaro::LG_Burmese ? burmeseSmoothingPartsPerInch : smoothingPartsPerInch));

    wordsMap.SetEstimatedObjectsCount(words.Size());
    for (const CWordFragment* word : words)
        wordsMap.AddObject(word);
}

bool CProfiledArea::IsArabicOrBurmese() const
{
    return LanguageGroup == Glossaro::LG_Arabic || LanguageGroup == Glossaro::LG_Burmese;
}

CWords CProfiledArea::FindWords(int top, int bottom) const
{
    CWords found;
    CRectangularAreasMap<const CWordFragment>(wordsMap).GetObjectsInHorzStrip(top, bottom, found);
    return found;
}

// A run that reaches the area counts in full.
void CProfiledArea::countInk(const CExtendedRleImage& image)
{
    const CTextComponents components(Words, Rect);
    const CSRect place = components.GetRect() & Rect;
    const auto reader = Vtl::CheckedCast<Image::IRLEImageReader>(image.GetImage()->GetReader());
    for (int y = place.top; y < place.bottom; ++y) {
        const std::span<const CSInterval> row(reader->GetRow(y), image.GetData().GetRunsCount(y));
        const CRasterComponent* const* owners = image.GetData().GetLine(y);
        int pixelsCount = 0, runsCount = 0;
        for (auto run = std::ranges::lower_bound(row, place.left, {}, &CSInterval::end);
             run != row.end() && run->start < place.right; ++run) {
            if (components.Has(owners[run - row.begin()])) {
                pixelsCount += run->Length();
                ++runsCount;
            }
        }
        pixels[y - Rect.top] = pixelsCount;
        runs[y - Rect.top] = runsCount;
        reader->ReleaseRow(y);
    }
}

CHistogramView CProfiledArea::getRows(CHistogramView profile, int top, int bottom) const
{
    Vtl::CheckInternal(Rect.top <= top && top <= bottom && bottom <= Rect.bottom);
    return profile.subspan(top - Rect.top, bottom - top);
}

}
