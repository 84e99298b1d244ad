/*
 * Rates how much the words outside a rectangle spoil it. Both public functions use the same loop
 * and differ in the words, the text height and the weight they give to a word's place. The single
 * worst word decides, not the sum of all.
 */
#include "TextColumnAnalysis/Arcs/LooseWords.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// How much the word and the place have in common, as a share of the smaller one.
CQuality rateOverlap(const CWordFragment& word, const CSRect& place)
{
    return CalculateAscendingQuality(
        GetAreaInRect(word, place), 0LL, std::min(GetArea(word.GetRect()), GetArea(place)));
}

// Words within the thing don't count. One of two text heights on both sides counts fully.
template<class TRateWord>
CQuality rateLooseWords(const CWords& words, const CSRect& thing, int textHeight, const TRateWord& rateWord)
{
    CQuality worst = CQuality::WorstQuality;
    for (const CWordFragment* word : words) {
        const CSRect& rect = word->GetRect();
        if (!Contains(thing, rect)) {
            const int size = std::min(rect.Width(), rect.Height());
            // With a text height of 20, a word of 30 by 60 has size 30 on a ramp that ends at 40,
            // and its place then scales that down.
            worst = std::max(worst, CalculateAscendingQuality(size, 0, 2 * textHeight) * rateWord(*word));
        }
    }
    // Without loose words the negation gives the best quality; with one that counts fully it gives
    // the worst, and 512 remains.
    return (!worst) | CQuality(512);
}

}

CQuality RateCoverage(const CArcArea& arc, const CSRect& rect)
{
    return rateLooseWords(arc.GetWords(), rect, arc.Context.GetTypicalLineHeight(),
        [&](const CWordFragment& word) { return !rateOverlap(word, rect); });
}

CQuality RateCaptionIsolation(const CArcArea& arc, const CCaption& caption, TCaptionSide side)
{
    // The strip runs from the end of the arc to the far side of the caption, so words next to the
    // caption count, but those between it and the object do not.
    CSRect strip = arc.Rect;
    if (side == CS_Above)
        strip.bottom = caption.GetRect().bottom;
    else
        strip.top = caption.GetRect().top;
    CWords words = arc.GetWords();
    std::erase_if(words, [&](const CWordFragment* word) { return !Intersects(word->GetRect(), strip); });
    return rateLooseWords(words, caption.GetRect(), caption.GetLineHeight(),
        [&](const CWordFragment& word) { return rateOverlap(word, strip); });
}

}
