/*
 * Measures what the border of a hypothesis runs through, as opposed to what it removes whole. For
 * text, the damage is summed into one number for each hypothesis, and the comparator votes by the
 * difference. For separators, inverted zones and large words, the functions return arrays of
 * counts and sums for a single hypothesis, where larger means worse. Objects wholly inside the
 * kept rectangle drop out early, and the finer tests use either that rectangle or the kept region.
 */
#include "Shadows/Comparators/DividedObjects.h"

#include "Shadows/Context/ShadowMeasures.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

// Text

// Around the words that make the line good, without marks and blots at its ends.
static CSRect getGoodWordsRect(const CLineFragment& line)
{
    Vtl::CArray<CQualityPerPiece> pieces;
    for (const auto& word : line.GetWordFragments())
        pieces.Add({word->TextQuality, GetExtentAlong(word->GetRect(), line.IsVertical).Length()});
    // Weighted by length, so that a short mark hardly moves the mean. The comparison below
    // includes equality, because otherwise a line of equally good words would keep none of them.
    const CQuality mean = CQuality::CombineQualities(pieces);
    CSRect rect;
    for (const auto& word : line.GetWordFragments()) {
        if (word->TextQuality >= mean && word->TextQuality >= word->PunctuationQuality)
            rect |= word->GetRect();
    }
    return rect;
}

// How little it looks like a part of a picture.
static CQuality rateOutsidePictures(const CSRect& rect, const CShadowContextObjects& objects)
{
    CQuality lowest = CQuality::BestQuality;
    bool isInPicture = false;
    for (const CPictureLikeObject& picture : objects.PictureLikeObjects) {
        if (Intersects(picture.Rect, rect)) {
            lowest = std::min(lowest, picture.Quality);
            isInPicture = true;
        }
    }
    // The flag is needed because the inverse of the initial best quality would be the worst, just
    // for text that no picture touches.
    return isInPicture ? !lowest : CQuality::BestQuality;
}

// How much good text the border divides: what it cuts off of each line, in heights of the line. Pieces at the ends that
// are shorter than a line is high don't count.
static int measureDividedText(const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis)
{
    const int textHeight = context.Objects.TextHeight;
    long long total = 0;
    for (const CLineFragment* line : context.Objects.CollectLinesInRect(hypothesis.Result.KeptRect)) {
        const CSInterval kept = GetExtentAlong(hypothesis.Result.KeptRect, line->IsVertical),
                         along = GetExtentAlong(line->GetRect(), line->IsVertical);
        if (Contains(kept, along) || line->GetTextQuality() < 716)
            continue;
        // Shrinking by a text height at each end lets the border shave off that much unpunished.
        // At a height of 30, good words from 100 to 900 give a core from 130 to 870, so a border
        // at 880 divides nothing.
        const CSRect coreRect = Inflated(getGoodWordsRect(*line), -textHeight, -textHeight);
        const CSInterval core = GetExtentAlong(coreRect, line->IsVertical);
        if (GetOverlap(kept, core) == 0 || Contains(kept, core))
            continue;
        const int thickness = GetExtentAcross(line->GetRect(), line->IsVertical).Length();
        // For a line from 100 to 900 that is 30 high and kept up to 800, 100 / 30 gives 3 heights.
        // Even less than one height counts as 1, since the border has reached the core by now.
        const int length = std::max((along.Length() - GetOverlap(kept, along)) / thickness, 1);
        const CQuality quality = line->GetTextQuality() * rateOutsidePictures(line->GetRect(), context.Objects);
        // The length counts in full at quality 1024; at 768, 3 heights add 2.25, rounded to 2.
        total += Vtl::RoundDiv(1LL * quality.Value() * length, 1024);
    }
    return static_cast<int>(total);
}

int CShadowHypothesesComparatorByDividedText::Compare(const CShadowHypothesesPair& pair) const
{
    // Second minus first, so that dividing less text speaks for the first: 3 heights against 8
    // give 5.
    return VoteByDifference(
        params.Get(measureDividedText, pair.Second) - params.Get(measureDividedText, pair.First), 10);
}

// Other objects

// Those that lie partly in the page that is left.
template<class T>
static Vtl::CArray<const T*> collectDivided(
    const CRectangularObjectsContainer<T>& objects, const CShadowHypothesis& hypothesis)
{
    const CSRect& kept = hypothesis.Result.KeptRect;
    Vtl::CArray<const T*> divided = CollectObjectsInRect(objects, kept);
    std::erase_if(divided, [&](const T* object) { return Contains(kept, object->GetRect()); });
    return divided;
}

std::array<double, 2> MeasureDividedBlackSeparators(
    const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis)
{
    const CSRect& kept = hypothesis.Result.KeptRect;
    // Index 0 is for horizontal separators and 1 for vertical ones, as isVertical converts to a
    // number.
    std::array<double, 2> counts{};
    for (const auto& separators : context.Content.BlackSeparators) {
        for (const CBlackSeparator* separator : collectDivided(*separators, hypothesis)) {
            const bool isVertical = separator->IsVertical;
            // Else the border runs along it.
            if (Contains(GetExtentAcross(kept, isVertical), GetExtentAcross(separator->GetRect(), isVertical)))
                ++counts[isVertical];
        }
    }
    return counts;
}

std::array<double, 5> MeasureDividedInvertedZones(
    const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis)
{
    const double resolution = context.Content.GetResolution(), squareInch = resolution * resolution;
    std::array<double, 5> sums{};
    for (const CInvertedZone* zone : collectDivided(*context.Content.InvertedZones, hypothesis)) {
        const auto inside = static_cast<double>(GetAreaInRegion(*zone, *hypothesis.Result.KeptRegion));
        // The rectangle of a zone can reach into the page while none of its pixels lie in the kept
        // region.
        if (inside == 0)
            continue;
        const auto area = static_cast<double>(zone->GetRegion()->GetArea());
        const int longerSide = std::max(zone->GetRect().Width(), zone->GetRect().Height());
        // All sums but the count are weighted by this size, so that large zones dominate. At 300
        // dots per inch, a zone of 180000 pixels has size 2; with 45000 of them inside, it adds
        // 0.5 * 2 = 1 to the first sum and 1.5 * 2 = 3 to the second.
        const double size = area / squareInch;
        sums[0] += inside / squareInch * size;
        sums[1] += (area - inside) / squareInch * size;
        sums[2] += zone->Quality.ToDouble() * size;
        sums[3] += longerSide / resolution * size;
        ++sums[4];
    }
    return sums;
}

std::array<double, 6> MeasureDividedNonTextWords(
    const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis)
{
    const int textHeight = context.Objects.TextHeight;
    const CSRect& extent = context.Extent;
    std::array<double, 6> sums{};
    for (const CWordFragment* word : collectDivided(*context.Content.WordFragments, hypothesis)) {
        const CSRect& rect = word->GetRect();
        // Ordinary letters and words in a line of text are lower than this and would swamp the
        // counts.
        if (std::min(rect.Width(), rect.Height()) < 2 * textHeight)
            continue;
        // Adds 1 if the word itself meets the kept region. The next count takes the word by its
        // rectangle alone, so it is never the smaller one.
        sums[0] += RegionIntersects(*hypothesis.Result.KeptRegion, *word);
        ++sums[1];
        // The larger share of the page counts: a word 300 wide on 2400 and 150 high on 3000 adds
        // 0.125, not 0.05.
        sums[2] += std::max(1. * rect.Height() / extent.Height(), 1. * rect.Width() / extent.Width());
        sums[3] += (!word->TextQuality).ToDouble();
        // Closeness to the left or right border of the extent, and below to the top or bottom one.
        // It is best at distance 0 and worst from three text heights on, so blots at the very edge
        // weigh most.
        sums[4] += RateBorderCloseness(GetColumns(extent), GetColumns(rect), 0, 3 * textHeight).ToDouble();
        sums[5] += RateBorderCloseness(GetRows(extent), GetRows(rect), 0, 3 * textHeight).ToDouble();
    }
    return sums;
}

}
