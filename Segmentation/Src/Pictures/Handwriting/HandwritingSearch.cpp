/*
 * Gathers pieces of ink around seed words, merges them by their distance, and lets two classifiers
 * drop what scores too low. Control passes from SelectSeeds through FindStrokes to Join, and
 * between the calls the caller must append the strokes to the seeds. Join merges twice, first
 * within narrow limits and then within wider ones, with a sieve after each pass. Ratings are kept
 * in the texts themselves and become undefined when two are merged, so the classifiers run again
 * only on what has changed or was not rated yet.
 */
#include "Pictures/Handwriting/HandwritingSearch.h"

#include "Platform/Classification/FeaturesCalculator.h"
#include "Toolset/Src/AbstractObjectBuilder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"

#include <unordered_set>

namespace Velmora {

namespace {

int getLongerSide(const CHandwrittenText& text)
{
    return std::max(text.GetRect().Width(), text.GetRect().Height());
}

// First strokes of one word join, then words of one line.
class CHandwritingBuilder final : public CAbstractObjectBuilder<CHandwrittenText> {
public:
    // For print 20 pixels high the vertical limit is 5 when words are joined. Otherwise it is 1,
    // so that strokes with a gap of even one row stay apart.
    CHandwritingBuilder(int textHeight, bool areWordsJoined)
        : textHeight(textHeight),
          areWordsJoined(areWordsJoined),
          maxVertGap(areWordsJoined ? std::max(textHeight / 4, 1) : 1)
    {
    }

private:
    void Prepare(Vtl::CArray<CHandwrittenText>& texts) const override { std::ranges::stable_sort(texts, ByTop); }
    bool IsSeed(const CHandwrittenText& text) const override { return text.IsSeed; }
    bool IsInForwardReach(const CHandwrittenText& grown, const CHandwrittenText& next) const override
    {
        return GetVertGap(grown.GetRect(), next.GetRect()) < maxVertGap;
    }
    bool IsInBackwardReach(const CHandwrittenText& grown, const CHandwrittenText& previous) const override
    {
        return IsInForwardReach(grown, previous);
    }
    bool TryMerge(CHandwrittenText& grown, CHandwrittenText& candidate) const override
    {
        // The reach tests look at the vertical gap alone. The horizontal gap is tested only here,
        // since its limit depends on the sizes of both texts.
        if (!IsInForwardReach(grown, candidate) ||
            GetHorzGap(grown.GetRect(), candidate.GetRect()) >= getMaxHorzGap(grown, candidate))
            return false;
        grown.Add(candidate);
        return true;
    }

    int getMaxHorzGap(const CHandwrittenText& a, const CHandwrittenText& b) const
    {
        if (!areWordsJoined)
            return textHeight;
        // The smallest of three limits counts. With print 20 high, a word 80 wide and 30 high and
        // a dot of 5 by 5, they are 40, 2 * 35 / 3 = 23 and 4 * 5 + 1 = 21, so the dot joins
        // across a gap of up to 20. The last limit keeps specks from bridging wide gaps.
        return std::min({2 * textHeight, 2 * (a.GetRect().Height() + b.GetRect().Height()) / 3,
            4 * std::min(getLongerSide(a), getLongerSide(b)) + 1});
    }

    const int textHeight;
    const bool areWordsJoined;
    const int maxVertGap;
};

Vtl::CPtr<const IClassifier> getClassifier(const char16_t* name)
{
    return CClassifiersManager::GetObject()->GetClassifier(u"Handwrite", name);
}

}

CHandwritingSearch::CHandwritingSearch(const CPageContent& content, int textHeight)
    : content(content),
      textHeight(textHeight),
      vsText(getClassifier(u"HandwritingVsText")),
      vsPicture(getClassifier(u"HandwritingVsPicture"))
{
}

CHandwrittenTexts CHandwritingSearch::FindStrokes(const CHandwrittenTexts& seeds, const CStrokesFilter& filter) const
{
    const Vtl::CArray<CSRect> bands = findBands(seeds, filter.Rect);
    // Each seed must hold a word fragment, and only its first is remembered: seeds are expected to
    // be single words. Without this set they would come back as strokes of their own.
    std::unordered_set<const CWordFragment*> seedWords;
    for (const CHandwrittenText& seed : seeds)
        seedWords.insert(seed.WordFragments.front());
    // A word must reach into the band by more than a text height. With print 20 high and a band
    // from 100 to 200, a top of 179 will do and 180 won't; likewise a bottom of 121 will do and
    // 120 won't.
    const auto standsIn = [&](const CSRect& word, const CSRect& band) {
        return word.top + textHeight < band.bottom && word.bottom - textHeight > band.top &&
               word.Height() <= band.Height();
    };

    CHandwrittenTexts strokes;
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, filter.Rect)) {
        // RasterInfo is tested first because the constructor of the text dereferences it.
        if (word->RasterInfo && filter.IsInside(*word) &&
            std::ranges::any_of(bands, [&](const CSRect& band) { return standsIn(word->GetRect(), band); }) &&
            !seedWords.contains(word))
            strokes.Add(CHandwrittenText(*word, /*isSeed*/ false));
    }
    for (const auto& separators : content.BlackSeparators) {
        for (const CBlackSeparator* separator : CollectObjectsInRect(*separators, filter.Rect)) {
            if (separator->RasterInfo && filter.IsInside(*separator) &&
                std::ranges::any_of(bands, [&](const CSRect& band) { return filter.IsStroke(*separator, band); }))
                strokes.Add(CHandwrittenText(*separator));
        }
    }

    for (CHandwrittenText& stroke : strokes) {
        if (getLongerSide(stroke) > textHeight) // else it is too small to tell
            stroke.VsTextQuality = rate(stroke, *vsText);
    }
    // The small strokes are still unrated and stay. Join rates them, alone or with what they have
    // been merged into.
    std::erase_if(strokes, [&](const CHandwrittenText& stroke) {
        return !stroke.VsTextQuality.IsUndefined() && stroke.VsTextQuality < filter.MinVsTextQuality;
    });
    return strokes;
}

// As wide as the whole place, for handwriting goes on beside the seeds. Those that overlap are one.
Vtl::CArray<CSRect> CHandwritingSearch::findBands(const CHandwrittenTexts& seeds, const CSRect& rect) const
{
    Vtl::CArray<CSRect> bands;
    for (const CHandwrittenText& seed : seeds) {
        const CSRect& place = seed.GetRect();
        // With print 20 high, a seed from 100 to 160 gets a margin of min(60, 40) = 40 and so a
        // band from 60 to 200.
        const int margin = std::min(place.Height(), 2 * textHeight);
        bands.Add(CSRect(rect.left, place.top - margin, rect.right, place.bottom + margin));
    }
    // All bands have the same left and right side, so their union falls apart into plain
    // rectangles, one for each run of overlapping bands.
    return GetRegionSRects(*CreateRegionFromSRects(bands));
}

CHandwrittenTexts CHandwritingSearch::Join(CHandwrittenTexts texts) const
{
    texts = dropUnlike(CHandwritingBuilder(textHeight, /*areWordsJoined*/ false).Build(std::move(texts)), 512, 256);
    // The limits are higher now, and they hold for words that found no neighbour, too: one rated
    // 600 against print passes the first sieve and falls here, though its rating is the same.
    texts = dropUnlike(CHandwritingBuilder(textHeight, /*areWordsJoined*/ true).Build(std::move(texts)), 682, 409);
    // Add hands the seed flag on, so whatever has taken in a seed stays.
    std::erase_if(texts, [](const CHandwrittenText& text) { return !text.IsSeed; });
    return texts;
}

CHandwrittenTexts CHandwritingSearch::dropUnlike(CHandwrittenTexts texts, int minVsText, int minVsPicture) const
{
    for (CHandwrittenText& text : texts) {
        if (text.VsTextQuality.IsUndefined())
            text.VsTextQuality = rate(text, *vsText);
        // The second classifier is spared where the first has already decided. Such a text keeps
        // an undefined picture quality, but the first comparison below drops it before that is
        // looked at.
        if (text.VsPictureQuality.IsUndefined() && text.VsTextQuality >= minVsText)
            text.VsPictureQuality = rate(text, *vsPicture);
    }
    std::erase_if(texts, [&](const CHandwrittenText& text) {
        return text.VsTextQuality < minVsText || text.VsPictureQuality < minVsPicture;
    });
    return texts;
}

CQuality CHandwritingSearch::rate(const CHandwrittenText& text, const IClassifier& classifier) const
{
    const Vtl::CSize size{text.GetRect().Width(), text.GetRect().Height()};
    // The probability asked for is that of the class PO_Signature, which both classifiers must
    // therefore know; an index of -1 means that one doesn't.
    const int target = classifier.GetTargetIndexAssociatedWith(Vtl::UnicodeStr(PO_Signature));
    Vtl::CheckInternal(target != -1);
    return classifier.EstimateProbability(
        CFeaturesCalculator::CalculateHandwritingFeatures(classifier.GetFeaturesSet(), *text.RasterInfo, size), target);
}

}
