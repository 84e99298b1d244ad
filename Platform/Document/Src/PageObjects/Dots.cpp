#include "Platform/Document/Src/PageObjects/Dots.h"

#include "Platform/Document/Src/PageObjects/Reading.h"

#include <functional>
#include <map>

namespace Velmora::PageObjects {

namespace {

// Dots, those of each small square as one drawing.
class CJoinedDots {
public:
    explicit CJoinedDots(double point) : Side(static_cast<int>(9 * point) + 1) {}

    void Add(const CSRect& rect, const auto& ink)
    {
        CSquare& square = squares[{rect.top / Side, rect.left / Side}];
        if (!square.Ink)
            square.Ink = new CRasterObjectInfo;
        square.Rect |= rect;
        square.Ink->Add(ink);
    }
    void AppendTo(Vtl::CArray<Vtl::CPtr<CWordFragment>>& words) const
    {
        for (const auto& [place, square] : squares) {
            words.push_back(new CWordFragment(square.Rect));
            words.back()->IsInverted = square.Ink->Components[0]->IsInverted;
            words.back()->TextQuality = words.back()->PunctuationQuality = CQuality::WorstQuality;
            words.back()->RasterInfo = square.Ink;
        }
    }

    const int Side; // pixels

private:
    struct CSquare {
        CSRect Rect;
        Vtl::CPtr<CRasterObjectInfo> Ink;
    };
    std::map<std::pair<int, int>, CSquare> squares;
};

bool hasText(const CTextureArea& texture, const Vtl::CArray<Vtl::CPtr<CWordFragment>>& words)
{
    constexpr int minShare = 50; // of its area; here and there the grain of a photograph looks like a word
    long long textArea = 0;
    for (const auto& word : words)
        textArea += IsWord(*word) ? texture.GetRegion()->GetAreaInRect(word->GetRect()) : 0;
    return minShare * textArea >= texture.GetRegion()->GetArea();
}

// The specks of one texture.
struct CSpecks {
    std::vector<CSPoint> Middles;
    int CoarseCount = 0;

    void Add(const CRasterComponent& speck)
    {
        constexpr int leastCoarse = 3; // pixels
        const CSRect& rect = speck.GetRect();
        Middles.emplace_back((rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2);
        CoarseCount += speck.BlackPixels >= leastCoarse;
    }
    // The light gray of a map or a diagram is made of single pixels, at any resolution. Its labels are words.
    bool AreGrain() const { return 20 * CoarseCount >= static_cast<int>(Middles.size()); }
};

void dropWordsIn(const CScreen& screen, const Vtl::CArray<Vtl::CPtr<CWordFragment>>& words)
{
    for (const auto& word : words) {
        if (IsWord(*word) && screen.IsAround(word->GetRect())) {
            word->TextQuality = CQuality::WorstQuality;
            word->KernelStart = word->KernelEnd = -1;
        }
    }
}

}

void JoinDots(const CPage& page, Vtl::CArray<Vtl::CPtr<CWordFragment>>& words)
{
    constexpr int maxDots = 20000; // real pages of all kinds stay below 14,000
    CJoinedDots dots(page.Point());
    const auto isDot = [&dots](const Vtl::CPtr<CWordFragment>& word) {
        return !IsWord(*word) && std::max(word->GetRect().Width(), word->GetRect().Height()) <= dots.Side;
    };
    if (std::ranges::count_if(words, isDot) <= maxDots)
        return;
    const auto firstDot = std::ranges::stable_partition(words, std::not_fn(isDot)).begin();
    for (auto dot = firstDot; dot != words.end(); ++dot)
        dots.Add((*dot)->GetRect(), *(*dot)->RasterInfo);
    words.erase(firstDot, words.end());
    dots.AppendTo(words);
}

CScreen::CScreen(std::vector<CSPoint> dots, double point) : dots(std::move(dots)), maxSize(static_cast<int>(8 * point))
{
    std::ranges::sort(this->dots, {}, &CSPoint::y);
}

bool CScreen::IsAround(const CSRect& word) const
{
    constexpr double maxPerSquare = 6; // as high as the word is, or as small print
    const int size = std::min(word.Height(), maxSize), center = (word.top + word.bottom) / 2;
    const int left = word.left - size, right = word.right + size;
    const auto isCrowded = [&](int top, int bottom) {
        const auto first = std::ranges::lower_bound(dots, top, {}, &CSPoint::y);
        const auto last = std::ranges::lower_bound(first, dots.end(), bottom, {}, &CSPoint::y);
        const auto count =
            std::count_if(first, last, [&](const CSPoint& each) { return left <= each.x && each.x < right; });
        return static_cast<double>(count) * size * size > maxPerSquare * (right - left) * (bottom - top);
    };
    return isCrowded(word.top - size, center) && isCrowded(center, word.bottom + size);
}

void AddSpecksOfPictures(const CPage& page, const CComponents& specks, const CTextures& textures,
    Vtl::CArray<Vtl::CPtr<CWordFragment>>& words)
{
    CTextures pictures = textures;
    std::erase_if(pictures, [&](const auto& texture) { return hasText(*texture, words); });
    if (pictures.empty())
        return;
    CJoinedDots dots(page.Point());
    std::vector<CSpecks> specksOfPictures(pictures.size());
    for (const CRasterComponent* const speck : specks) {
        const CSRect& rect = speck->GetRect();
        const auto picture = std::ranges::find_if(pictures, [&](const auto& each) {
            return !(each->GetRect() & rect).IsEmpty() && each->GetRegion()->IntersectsRect(rect);
        });
        if (picture == pictures.end())
            continue;
        dots.Add(rect, speck);
        specksOfPictures[picture - pictures.begin()].Add(*speck);
    }
    for (CSpecks& each : specksOfPictures)
        if (each.AreGrain())
            dropWordsIn(CScreen(std::move(each.Middles), page.Point()), words);
    dots.AppendTo(words);
}

}
