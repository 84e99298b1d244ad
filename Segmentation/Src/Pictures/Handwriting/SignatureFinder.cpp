/*
 * Looks for signatures in a rectangle: tall, sparse word fragments become seeds,
 * CHandwritingSearch sifts them, adds strokes and joins the whole. Limits on the number of pieces
 * end the search with an empty result before the costlier steps.
 */
#include "Pictures/Handwriting/SignatureFinder.h"

#include "Pictures/Handwriting/HandwritingSearch.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

static bool isSeed(const CWordFragment& word, const CSignatureSearch& search)
{
    // Seeds must be a fifth sparser than the words of the page. At a density of 1/4 the limit is
    // 1/5, so a fragment of 100 by 50 needs fewer than 1000 black pixels.
    const Vtl::rational maxInkDensity = search.InkDensity * Vtl::rational(4, 5);
    const int height = word.GetRect().Height();
    return Contains(search.Rect, word.GetRect()) && !word.IsInverted && word.RasterInfo &&
           height > 3 * search.TextHeight / 2 && height < 12 * search.TextHeight &&
           word.RasterInfo->BlackPixels < maxInkDensity * GetArea(word.GetRect()) &&
           !search.ExcludedRegion.ContainsRect(word.GetRect());
}

// Short of the band, or hardly in it.
static bool isStroke(const CBlackSeparator& rule, const CSRect& band, const CSignatureSearch& search)
{
    const CSRect& rect = rule.GetRect();
    // With print 20 high and a band from 100 to 200, a rule that comes from above and ends at 120
    // is still accepted, one that ends at 121 isn't.
    const bool reachesIntoBand =
        rect.top + search.TextHeight < band.bottom && band.top < rect.bottom - search.TextHeight;
    return !reachesIntoBand && rect.Height() <= band.Height() && !search.ExcludedRegion.ContainsRect(rect);
}

CHandwrittenTexts FindSignatures(const CPageContent& content, const CSignatureSearch& search)
{
    constexpr int maxSeeds = 50, maxTexts = 500;
    const CHandwritingSearch handwriting(content, search.TextHeight);
    CHandwrittenTexts texts;
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, search.Rect)) {
        if (isSeed(*word, search))
            texts.Add(CHandwrittenText(*word, /*isSeed*/ true));
    }
    texts = handwriting.SelectSeeds(std::move(texts));
    if (texts.empty() || texts.Size() > maxSeeds)
        return {};
    texts.AppendArray(handwriting.FindStrokes(texts,
        {.Rect = search.Rect,
            .IsInside = [&](const CShapedObject& object) { return Contains(search.Rect, object.GetRect()); },
            .IsStroke = [&](const CBlackSeparator& rule, const CSRect& band) { return isStroke(rule, band, search); },
            .MinVsTextQuality = 256}));
    // Counts seeds and strokes together, before they are joined.
    if (texts.Size() > maxTexts)
        return {};
    return handwriting.Join(std::move(texts));
}

}
