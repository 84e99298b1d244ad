/*
 * Finds handwriting in a region by taking sparse word fragments as seeds, having
 * CHandwritingSearch add strokes and join them, and sorting out results by place, size and the
 * rules that run through them. The finder supplies the search with its conditions as callbacks,
 * while the search does the rating and merging. Its members are lent references and fixed values,
 * so a finder serves for one call and keeps no results.
 */
#include "Pictures/Handwriting/HandwrittenTextFinder.h"

#include "Pictures/Handwriting/HandwritingSearch.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

namespace {

class CFinder {
public:
    CFinder(
        const CPageContent& content, const Image::IRegion& region, const Image::IRegion& excludedRegion, int textHeight)
        : content(content),
          region(region),
          rect(GetRegionRect(region)),
          excludedRegion(excludedRegion),
          textHeight(textHeight)
    {
    }

    // Misplaced texts are dropped three times: seeds before the classifiers spend time on them,
    // strokes before they can be merged into something good, and joined texts because their larger
    // rectangles have other surroundings.
    CHandwrittenTexts Find() const
    {
        const CHandwritingSearch search(content, textHeight);
        CHandwrittenTexts texts = search.SelectSeeds(dropMisplaced(collectSeeds()));
        // Without a seed Join would drop all strokes anyway.
        if (texts.empty())
            return texts;
        texts.AppendArray(search.FindStrokes(texts,
            {.Rect = rect,
                .IsInside = [&](const CShapedObject& object) { return isInside(object); },
                .IsStroke = [&](const CBlackSeparator& rule, const CSRect& band) { return isStroke(rule, band); },
                .MinVsTextQuality = 51}));
        texts = dropMisplaced(search.Join(dropMisplaced(std::move(texts))));
        // Size and crossing are judged last, for a single stroke may well be small while the whole
        // it belongs to isn't.
        std::erase_if(texts, [&](const CHandwrittenText& text) { return isTooSmall(text) || isCrossed(text); });
        return texts;
    }

private:
    // Sparse ink, neither tiny nor as high as a picture.
    CHandwrittenTexts collectSeeds() const
    {
        CHandwrittenTexts seeds;
        // With print 20 high, heights from 11 to 239 pass. A fragment of 100 by 30 must have fewer
        // than 1500 black pixels, which is half its area. The factor 2LL makes the product 64 bits
        // wide, so that it can't overflow on large fragments.
        for (const CWordFragment* word : CollectObjectsInside(*content.WordFragments, rect, region)) {
            const int height = word->GetRect().Height();
            if (word->RasterInfo && !word->IsInverted && height > textHeight / 2 && height < 12 * textHeight &&
                !RegionContains(excludedRegion, *word) &&
                2LL * word->RasterInfo->BlackPixels < GetArea(word->GetRect()))
                seeds.Add(CHandwrittenText(*word, /*isSeed*/ true));
        }
        return seeds;
    }

    bool isInside(const CShapedObject& object) const
    {
        return Contains(rect, object.GetRect()) && RegionContains(region, object);
    }

    bool isStroke(const CBlackSeparator& rule, const CSRect& band) const
    {
        const CSRect core = InflatedAlong(rule.GetRect(), rule.IsVertical, 0, -textHeight);
        // The rule may be up to a quarter higher than the band: for a band of 80 rows, 100 passes,
        // since 4 * 100 <= 5 * 80, and 101 doesn't. What counts for the overlap is the reduced
        // core, not the full rectangle.
        return !RegionContains(excludedRegion, rule) && 4 * rule.GetRect().Height() <= 5 * band.Height() &&
               GetOverlap(GetExtentAcross(core, rule.IsVertical), GetExtentAcross(band, rule.IsVertical)) == 0;
    }

    CHandwrittenTexts dropMisplaced(CHandwrittenTexts texts) const
    {
        std::erase_if(
            texts, [&](const CHandwrittenText& text) { return isInExcludedRegion(text) || isInDrawing(text); });
        return texts;
    }

    // It may reach out of the region by a text height. Of what is smaller the centre counts.
    bool isInExcludedRegion(const CHandwrittenText& text) const
    {
        const CSRect& place = text.GetRect();
        // Halving the side less one leaves at least a pixel in the middle. With print 20 high, a
        // width of 100 shrinks by 20 on either side to 60, and a width of 11 by 5 to a single
        // column.
        const int dx = std::min(textHeight, (place.Width() - 1) / 2),
                  dy = std::min(textHeight, (place.Height() - 1) / 2);
        return excludedRegion.ContainsRect(Inflated(place, -dx, -dy));
    }

    // Or beside light text on dark ground.
    bool isInDrawing(const CHandwrittenText& text) const
    {
        constexpr CQuality maxDrawingQuality(102);
        const CSRect surroundings = Inflated(text.GetRect(), textHeight / 2, textHeight / 2);
        if (HasObjectsInRect(*content.InvertedZones, surroundings))
            return true;
        const auto words = CollectObjectsInRect(*content.WordFragments, surroundings);
        // A drawing here is a fragment of low text quality whose rectangle encloses the text and
        // is larger than it; an equal rectangle doesn't count. The fragments of the text itself
        // are no drawing around it.
        return std::ranges::any_of(words, [&](const CWordFragment* word) {
            return word->TextQuality <= maxDrawingQuality && word->TextQuality >= word->PunctuationQuality &&
                   Contains(word->GetRect(), text.GetRect()) && !Contains(text.GetRect(), word->GetRect()) &&
                   Intersects(*word, surroundings) &&
                   std::ranges::find(text.WordFragments, word) == text.WordFragments.end();
        });
    }

    bool isTooSmall(const CHandwrittenText& text) const
    {
        const CSRect& place = text.GetRect();
        // With print 20 high the shorter side must have at least 30 pixels. The 3 points, about 12
        // pixels at 300 dpi, matter only where print is very low.
        return std::min(place.Width(), place.Height()) <
               std::max(3 * textHeight / 2, PointsToPixels(3, content.GetResolution()));
    }

    // By two rules or more, as what stands in a table or on a form is.
    bool isCrossed(const CHandwrittenText& text) const
    {
        const CSRect& place = text.GetRect();
        int count = 0;
        for (const bool isVertical : {false, true}) {
            // A rule counts when it sticks out of the text along its own direction. For a text
            // from 100 to 300 across, a horizontal rule from 50 to 400 counts, while one from 120
            // to 280 doesn't, as it may be an underline or a stroke. Both directions add to the
            // same count, so one horizontal and one vertical rule are enough.
            for (const CSeparatorVariant rule : CollectSeparatorVariantsInRect(content, place, isVertical, SK_Ruled))
                count += !Contains(GetExtentAlong(place, isVertical), GetExtentAlong(rule.GetRect(), isVertical));
        }
        return count >= 2;
    }

    const CPageContent& content;
    const Image::IRegion& region;
    const CSRect rect;
    const Image::IRegion& excludedRegion;
    const int textHeight;
};

}

CHandwrittenTexts FindHandwrittenTexts(
    const CPageContent& content, const Image::IRegion& region, const Image::IRegion& excludedRegion, int textHeight)
{
    return CFinder(content, region, excludedRegion, textHeight).Find();
}

}
