/*
 * Votes for a hypothesis by the large, dense and isolated objects in the strips that the other one
 * leaves out. For each strip rateObject joins the large words to one rectangle and returns its
 * area, lowered by its size, isolation and density; measure adds these up and compares them with
 * the square of the text height. It looks in one direction only: what First keeps and Second
 * doesn't.
 */
#include "Shadows/Comparators/IsolatedObjects.h"

#include "Shadows/Context/ShadowMeasures.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

using CWordsSet = std::unordered_set<const CWordFragment*>;

// The words of punch holes and of handwriting: these stand by themselves, and yet aren't part of the page.
static CWordsSet findForeignWords(const CShadowComparisonContext& context)
{
    CWordsSet words;
    for (const CShadowPunchHypothesis& hole : context.Objects.PunchHypotheses)
        words.insert(hole.Words.begin(), hole.Words.end());
    for (const CHandwrittenText& text : context.Objects.HandwrittenTexts)
        words.insert(text.WordFragments.begin(), text.WordFragments.end());
    return words;
}

// What all large words in the strip together look like: a dense object in white space counts with its whole area.
static long long rateObject(const CSRect& strip, const CSRect& kept, const CShadowComparisonContext& context)
{
    const int textHeight = context.Objects.TextHeight;
    const CWordsSet& foreignWords = context.Get(findForeignWords);
    CSRect object;
    long long ink = 0;
    // The words have to lie wholly in the strip; one that the other hypothesis cuts through
    // doesn't count. Words without raster info add to the rectangle but not to the ink.
    for (const CWordFragment* word : CollectObjectsInRect(*context.Content.WordFragments, strip)) {
        const CSRect& rect = word->GetRect();
        if (std::max(rect.Width(), rect.Height()) >= 2 * textHeight && Contains(strip, rect) &&
            !foreignWords.contains(word)) {
            object |= rect;
            ink += word->RasterInfo ? word->RasterInfo->BlackPixels : 0;
        }
    }
    const CQuality size =
        CalculateAscendingQuality(std::min(object.Width(), object.Height()), 2 * textHeight, 7 * textHeight);
    // Without large words the rectangle is empty and has the worst size, so this also ends the
    // empty case before the distances are measured.
    if (size == CQuality::WorstQuality || !Contains(kept, object))
        return 0;
    const CQuality isolation =
        CalculateMinDistanceQuality(object, {*context.Objects.NonTextImage, *context.Objects.TransposedNonTextImage},
            {.MaxInk = textHeight * textHeight / 3, .Reach = 2 * textHeight}, textHeight, 2 * textHeight);
    const long long area = GetArea(object);
    // The 1 keeps the upper bound above the lower one even for tiny areas. With 90000 pixels the
    // density rises from 9000 to 30001 pixels of ink.
    const CQuality density = CalculateAscendingQuality(ink, area / 10, area / 3 + 1);
    return Vtl::RoundDiv((isolation * size * density).Value() * area, 1024);
}

int CShadowHypothesesComparatorByIsolatedObjects::measure(const CShadowHypothesesPair& pair) const
{
    const CSRect& kept = pair.First.Result.KeptRect;
    long long area = 0;
    for (const CSRect& strip : CollectStripsOutsidePageRect(pair.Second.Result.KeptRect, kept))
        area += rateObject(strip, kept, params);
    // With a text height of 30 the unit is 900 pixels, so the vote grows between 27000 and 90000;
    // a perfect object of 300 x 300 is enough for all of it.
    const long long unit = 1LL * params.Objects.TextHeight * params.Objects.TextHeight;
    return ToVote(CalculateAscendingQuality(area, 30 * unit, 100 * unit));
}

}
