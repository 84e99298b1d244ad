/*
 * Sums up how much the rules and large words that the first hypothesis cuts off look like noise,
 * as eight numbers for each kind. Both measures get their objects from collectRemoved, rate each
 * one in several respects and add the ratings up. A rule counts by its length, a word once however
 * long it is. To measure the other direction, the pair has to be swapped.
 */
#include "Shadows/Comparators/RemovedObjects.h"

#include "Shadows/Comparators/TextFrames.h"
#include "Shadows/Context/ShadowMeasures.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// The objects must come from the first hypothesis' own search context, since their states are
// looked up there by address and a missing one is an internal error. The second hypothesis counts
// only through its kept rectangle; its object states are not read.
template<class T>
Vtl::CArray<const T*> collectRemoved(const CRectangularObjectsContainer<T>& objects, const CShadowHypothesesPair& pair)
{
    return CollectShadowsInStrips(
        objects, pair.First, CollectStripsOutsidePageRect(pair.First.Result.KeptRect, pair.Second.Result.KeptRect));
}

// Rules

class CSeparatorRating {
public:
    CSeparatorRating(const CShadowComparisonContext& context, const CBlackSeparator& separator)
        : context(context),
          rect(separator.GetRect()),
          isVertical(separator.IsVertical),
          textHeight(context.Objects.TextHeight)
    {
    }

    CQuality RateThinness() const
    {
        // At a text height of 40 a rule up to 20 pixels thick gets the best quality, one of 40 or
        // more the worst.
        return CalculateDescendingQuality(std::min(rect.Width(), rect.Height()), textHeight / 2, textHeight);
    }
    CQuality RateOutsidePictures() const
    {
        // Complements are multiplied: one sure membership makes the result the worst, and several
        // doubtful ones add up.
        CQuality quality = CQuality::BestQuality;
        for (const auto& region : context.Objects.Pictures)
            quality = quality * !rateMembership(*region);
        return quality;
    }
    CQuality RateOutsideInvertedZones() const
    {
        CQuality quality = CQuality::BestQuality;
        // Zones farther away than a text height need no look, as rateMembership gives them the
        // worst quality.
        for (const CInvertedZone* zone :
            CollectObjectsInRect(*context.Content.InvertedZones, Inflated(rect, textHeight, textHeight)))
            quality = quality * !(zone->Quality * rateMembership(*zone->GetRegion()));
        return quality;
    }
    CQuality RateOutsideTables() const
    {
        const CSRect place = Inflated(rect, textHeight / 5, textHeight / 5);
        CQuality quality = CQuality::BestQuality;
        for (const CShadowTableHypothesis& table : context.Objects.TableHypotheses) {
            if (Intersects(table.Rect, place)) {
                const CQuality share = getShareBeside(table.Rect);
                // A table of undefined quality counts fully. If it runs along half of the rule,
                // half is left; with a table quality of one half, three quarters.
                quality = quality * !(table.Quality.IsUndefined() ? share : share * table.Quality);
            }
        }
        return quality;
    }
    CQuality RateOutside(const CTextFrames& frames) const
    {
        // The greatest is taken, not a product, so overlapping frames don't add up; with no frame
        // on the rule the result is the best quality.
        CQuality greatest = CQuality::WorstQuality;
        for (const CTextFrame& frame : frames) {
            if (Intersects(frame.Rect, rect))
                greatest = std::max(greatest, frame.TextQuality);
        }
        return !greatest;
    }

private:
    // The share of the rule's length at which the object stands, too.
    CQuality getShareBeside(const CSRect& object) const
    {
        // Only positions along the rule count, so callers check nearness themselves. A vertical
        // rule on rows 100 to 500 and an object on rows 300 to 900 share 200 of 400, one half.
        const CSInterval along = GetExtentAlong(rect, isVertical);
        return QualityOfRatio(GetOverlap(along, GetExtentAlong(object, isVertical)), along.Length());
    }
    // How surely the rule is part of an object: close to it, or in it, and the object large.
    CQuality rateMembership(const Image::IRegion& region) const
    {
        const CSRect object = GetRegionRect(region);
        const CQuality closeness =
            CalculateDescendingQuality(GetHorzGap(rect, object) + GetVertGap(rect, object), 0, textHeight);
        if (closeness == CQuality::WorstQuality)
            return closeness;
        // 64 bits are needed: 500 units exceed 32 bits from a text height of 2073 on. At 40 a unit
        // is 1600 pixels, so regions up to 320000 pixels don't count and those from 800000 count
        // fully.
        const long long unit = 1LL * textHeight * textHeight;
        return getShareBeside(object) *
               (closeness * CalculateAscendingQuality(region.GetArea(), 200 * unit, 500 * unit));
    }

    const CShadowComparisonContext& context;
    const CSRect rect;
    const bool isVertical;
    const int textHeight;
};

}

std::array<double, 8> MeasureRemovedSeparators(
    const CShadowComparisonContext& context, const CShadowHypothesesPair& pair)
{
    std::array<double, 8> sums{};
    for (const CBlackSeparator* separator : collectRemoved(*pair.First.SearchContext.BlackSeparators, pair)) {
        const CSeparatorRating rating(context, *separator);
        const CQuality closeness =
            CalculateDistanceFromBorderQuality(*separator, context.Extent, context.Objects.TextHeight);
        const CQuality noPicture = rating.RateOutsidePictures(), thinness = rating.RateThinness(),
                       noTable = rating.RateOutsideTables(), noZone = rating.RateOutsideInvertedZones(),
                       noBox = rating.RateOutside(context.Get(RateBoxes)),
                       noConglomerate = rating.RateOutside(context.Get(RateConglomerates));
        const CQuality all = closeness * noPicture * thinness * noTable * noZone * noConglomerate * noBox;

        const CSRect& rect = separator->GetRect();
        // Inches make the sums independent of the resolution: 600 pixels at 300 per inch weigh 2,
        // so a quality of one half adds 1.
        const double inches = 1. * std::max(rect.Width(), rect.Height()) / context.Content.GetResolution();
        AddQualities(
            sums, std::array{closeness, noPicture, thinness, noTable, noBox, noConglomerate, noZone, all}, inches);
    }
    return sums;
}

// Words

std::array<double, 8> MeasureRemovedWords(const CShadowComparisonContext& context, const CShadowHypothesesPair& pair)
{
    static const Vtl::rational closeInTextHeights(0.05033127780829443, 1e-6);
    static const Vtl::rational farInTextHeights(1.6678495009376118, 1e-6);
    // The border is that of the page here, even where the context's Extent, used for rules, is the
    // region.
    const CSRect& page = context.Content.GetPageRect();
    const int textHeight = context.Objects.TextHeight;
    const int close = RoundRational(closeInTextHeights * textHeight),
              far = RoundRational(farInTextHeights * textHeight);
    std::array<double, 8> sums{};
    for (const CWordFragment* word : collectRemoved(*pair.First.SearchContext.WordFragments, pair)) {
        const CSRect& rect = word->GetRect();
        const int longer = std::max(rect.Width(), rect.Height()), shorter = std::min(rect.Width(), rect.Height());
        if (longer < 2 * textHeight)
            continue;
        // The ratio of the sides is an integer division: 159 by 40 gives 3, still the worst
        // elongation, and 400 by 40 gives 10, the best.
        const CQuality noText = CalculateDescendingQuality(word->TextQuality.Value(), 0, 562),
                       atVertBorder = RateBorderCloseness(GetColumns(page), GetColumns(rect), close, far),
                       atHorzBorder = RateBorderCloseness(GetRows(page), GetRows(rect), close, far),
                       elongation = CalculateAscendingQuality(longer / shorter, 3, 10),
                       outsideText = Intersects(*word, context.Objects.TextKernel.Rect) ? CQuality::WorstQuality
                                                                                        : CQuality::BestQuality;
        AddQualities(sums, std::array{noText, atVertBorder, atHorzBorder, elongation, outsideText});

        const bool isOnBox = std::ranges::any_of(context.Objects.SeparatorsBoxes,
                       [&](const CSeparatorsBox&box) { return Intersects(*word, box.Rect); }),
                   isOnConglomerate = std::ranges::any_of(context.Objects.SeparatorsConglomerates,
                       [&](const CSeparatorsConglomerate&tangle) { return Intersects(*word, tangle.GetRect()); });
        // Subtracting a bool lowers the sum by 1 for a word, however many frames it touches.
        sums[5] -= isOnBox;
        sums[6] -= isOnConglomerate;
        if (!isOnBox && !isOnConglomerate)
            sums[7] += (elongation * (noText * (atHorzBorder * atVertBorder)) * outsideText).ToDouble();
    }
    return sums;
}

}
