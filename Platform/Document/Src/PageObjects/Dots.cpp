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

void AddSpecksOfPictures(const CPage& page, const CComponents& specks, const CTextures& textures,
    Vtl::CArray<Vtl::CPtr<CWordFragment>>& words)
{
    CTextures pictures = textures;
    std::erase_if(pictures, [&](const auto& texture) { return hasText(*texture, words); });
    if (pictures.empty())
        return;
    CJoinedDots dots(page.Point());
    for (const CRasterComponent* const speck : specks) {
        const CSRect& rect = speck->GetRect();
        if (std::ranges::any_of(pictures, [&](const auto& picture) {
                return !(picture->GetRect() & rect).IsEmpty() && picture->GetRegion()->IntersectsRect(rect);
            }))
            dots.Add(rect, speck);
    }
    dots.AppendTo(words);
}

}
