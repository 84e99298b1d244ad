/*
 * Finds the row below a title at which a bound between columns can begin. Words that are clearly
 * text and reach far enough into the band of the bound push the row down to their bottom; from
 * there it moves on until it cuts no clear word anywhere across the working rectangle.
 */
#include "MultiColumn/IntercolumnBounds/BoundTop.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

Vtl::CArray<const CWordFragment*> collectClearWords(const CColumnedRegion& region, const CSRect& rect)
{
    const bool isSpecial =
        Glossaro::IsSpecialLanguageGroup(region.Context.PageObjects->GetLanguageInfo()->GetLanguageGroup());
    const CQuality likelyWord(isSpecial ? 307 : 446), sureWord(isSpecial ? 614 : 868), likelyMark(513);
    const int minSide = PointsToPixels(6, region.GetContent().GetResolution());
    Vtl::CArray<const CWordFragment*> words = CollectObjectsInRect(*region.GetContent().WordFragments, rect);
    std::erase_if(words, [&](const CWordFragment* word) {
        // A word of middling quality must also be unlike a mark and larger than a square of six
        // points, which keeps specks from passing as text.
        const bool isClear =
            word->TextQuality > sureWord || (word->TextQuality >= likelyWord && word->PunctuationQuality < likelyMark &&
                                                GetArea(word->GetRect()) > minSide * minSide);
        return word->HasShape() || !isClear;
    });
    return words;
}

// Up or down to the next row that runs through no clear word.
int findRowBetweenLines(const CColumnedRegion& region, int y, bool isDownward)
{
    const CSRect& rect = region.WorkingRect;
    while (rect.top < y && y < rect.bottom) {
        const auto words = collectClearWords(region, {rect.left, y, rect.right, y + 1});
        if (words.empty())
            return y;
        const CSRect line = GetBoundingRect(words);
        // Each step leaves the words just hit behind, so the search ends at a free row or at the
        // edge of the rectangle.
        y = isDownward ? line.bottom : line.top - 1;
    }
    return std::clamp<int>(y, rect.top, rect.bottom);
}

}

int FindBoundTop(const CColumnedRegion& region, const CIntercolumnsBound& bound)
{
    const CSRect& rect = region.WorkingRect;
    const CSRect band =
        rect & CSRect(bound.GetInterval().start, bound.GetTop(), bound.GetInterval().end, bound.GetBottom());
    Vtl::CheckInternal(band.bottom == rect.bottom);

    // With a band of 40 pixels and text 30 high, min(20, 7) + 1 = 8: a word that merely grazes the
    // band doesn't block it.
    const int minOverlap = std::min(band.Width() / 2, region.TextHeight / 4) + 1;
    int textBottom = band.top;
    for (const CWordFragment* word : collectClearWords(region, band)) {
        if (GetHorzOverlap(word->GetRect(), band) < minOverlap)
            continue;
        if (2 * (word->GetRect().bottom - rect.top) >= rect.Height())
            return band.top;
        textBottom = std::max<int>(textBottom, word->GetRect().bottom);
    }
    // If nothing crosses the band, its top may still cut a line elsewhere; the row then moves up,
    // which keeps that line whole in the columns.
    return findRowBetweenLines(region, textBottom, /*isDownward*/ textBottom > band.top);
}

}
