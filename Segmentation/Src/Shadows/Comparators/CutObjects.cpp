/*
 * Compares two hypotheses by what their kept rectangles leave of frames, pictures and the rules of
 * tables. Each measure method looks at one direction of the pair: it adds up the differences to
 * one side, weighted by the quality of the object, and turns the sum into a vote on a scale set by
 * the text height. For frames the sum is a loss of the first hypothesis, for pictures and tables a
 * gain. Cut lengths, qualities and lists of rules are asked for through params.Get, so their
 * helpers take nothing but the context and one hypothesis, box or table.
 */
#include "Shadows/Comparators/CutObjects.h"

#include "Shadows/Comparators/LineEvidence.h"
#include "Shadows/Context/RegionObjects.h"
#include "Shadows/Context/ShadowMeasures.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

CQuality calculateTextAmountQuality(const CShadowComparisonContext& context, const CSRect& rect)
{
    return CalculateAscendingQuality(CalculateTextWeight(context, rect), 13, 27);
}

// Frames

// How surely text stands in the box, and isn't just crossed by it.
CQuality calculateBoxQuality(const CShadowComparisonContext& context, const CSeparatorsBox& box)
{
    const int sidesCount = box.GetSidesCount();
    // Two sides may be just a corner where rules meet. A box with three sides still counts, but
    // with its quality halved by the last factor below.
    if (sidesCount < 3)
        return CQuality::WorstQuality;
    return calculateTextAmountQuality(context, box.Rect) *
           CalculateUncutTextQuality(
               box.Rect, CollectObjectsInRect(*context.Objects.HorzLines, box.Rect), /*maxOverhangInHeights*/ 1) *
           (sidesCount == 4 ? CQuality::BestQuality : CQuality(512));
}

int measureCutLength(const CSeparatorsBoxSide& side, bool isVertical, const CSRect& keptRect)
{
    const auto isKept = [&](CSeparatorVariant separator) { return Contains(keptRect, separator.GetRect()); };
    // This also covers a side without separators, for which all_of is true, so a missing side adds
    // no loss.
    if (std::ranges::all_of(side.Separators, isKept))
        return 0;
    // Uniting the pieces first keeps overlapping ones from being counted twice. What the kept
    // rectangle leaves over is then measured part by part: a horizontal side from 100 to 900 with
    // columns 200 to 800 kept leaves two parts of 100, together 200.
    const CRegionPtr cut = CreateEmptyRegion();
    for (const CSeparatorVariant separator : side.Separators)
        cut->UniteWith(*separator.GetSeparator().GetRegion());
    cut->SubtractRect(keptRect);
    int length = 0;
    for (const CRegionPtr& part : GetRegionParts(*cut))
        length += GetExtentAlong(GetRegionRect(*part), isVertical).Length();
    return length;
}

// How much of each box's frame the hypothesis cuts off.
Vtl::CArray<int> measureCutFrames(const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis)
{
    // One length for each box, in the order of SeparatorsBoxes, zeros included, since the
    // comparator finds the box by the same index.
    Vtl::CArray<int> lengths;
    for (const CSeparatorsBox& box : context.Objects.SeparatorsBoxes) {
        int length = 0;
        for (const TSide side : AllSides)
            length += measureCutLength(box.Sides[side], IsVerticalSide(side), hypothesis.Result.KeptRect);
        lengths.Add(length);
    }
    return lengths;
}

// Tables

// Rules are counted by the place where they lie, so that the pieces of one are one.
int countRules(const CShadowComparisonContext& context, const CSRect& table)
{
    // Lengths of pieces at the same place across the table add up before they are held against
    // this minimum. At a text height of 30, pieces of 200 and 150 in one row make 350, which
    // reaches 300 and counts as one rule, though neither would alone.
    const int minLength = 10 * context.Objects.TextHeight;
    int count = 0;
    for (const bool isVertical : {false, true}) {
        CProfileBuilder lengths(GetExtentAcross(table, isVertical));
        for (const CSeparatorVariant separator :
            CollectSeparatorVariantsInRect(context.Content, table, isVertical, SK_Visible)) {
            // What sticks out of the table doesn't help a rule to reach the minimum length.
            const CSRect inside = separator.GetRect() & table;
            lengths.Add(GetExtentAcross(inside, isVertical), GetExtentAlong(inside, isVertical).Length());
        }
        const Vtl::CArray<int> profile = lengths.Build();
        count += HistogramFindRunsAbove(profile, 0, profile.Size(), minLength - 1).Size();
    }
    return count;
}

// No dark area lies across the border of a table.
CQuality calculateZonesQuality(const CShadowComparisonContext& context, const CSRect& table)
{
    CQuality quality = CQuality::BestQuality;
    for (const CInvertedZone* zone : CollectInvertedZonesInRegion(context.Content, *context.Region)) {
        const long long area = GetArea(zone->GetRect()), inside = GetArea(zone->GetRect() & table);
        // A zone counts against the table if at least a quarter of its rectangle lies inside and
        // at least a quarter outside. Of an area of 1000, 300 inside counts and 200 doesn't. The
        // surer the zone, the more it lowers the quality; those already listed as shadows are left
        // out.
        if (!context.Objects.ShadowInvertedZones.contains(zone) && std::min(inside, area - inside) >= area / 4)
            quality = quality * !zone->Quality;
    }
    return quality;
}

CQuality calculateTableQuality(const CShadowComparisonContext& context, const CShadowTableHypothesis& table)
{
    // An undefined quality is treated as the worst, which makes the comparator pass over the
    // table.
    if (table.Quality.IsUndefined() || table.Quality == CQuality::WorstQuality)
        return CQuality::WorstQuality;
    const CSRect& rect = table.Rect;
    return calculateZonesQuality(context, rect) * calculateTextAmountQuality(context, rect) *
           CalculateAscendingQuality(countRules(context, rect), 3, 10) *
           CalculateTableContentsQuality(rect, context.Content) * table.Quality *
           CalculateUncutTextQuality(
               rect, CollectObjectsInRect(*context.Objects.HorzLines, rect), /*maxOverhangInHeights*/ 3) *
           CalculateTableRulesQuality(rect, context.Content, context.Objects.TextHeight);
}

CSeparatorVariants collectRules(const CShadowComparisonContext& context, const CShadowTableHypothesis& table)
{
    CSeparatorVariants rules;
    for (const bool isVertical : {false, true})
        rules.AppendArray(CollectSeparatorVariantsInRect(context.Content, table.Rect, isVertical, SK_Ruled));
    // A rule that reaches beyond the table may belong to something else, so keeping it is no gain
    // for the table.
    std::erase_if(rules, [&](CSeparatorVariant rule) { return !Contains(table.Rect, rule.GetRect()); });
    return rules;
}

int measureKeptLength(const CSeparatorVariants& rules, const CSRect& keptRect)
{
    int length = 0;
    for (const CSeparatorVariant rule : rules) {
        const bool isVertical = rule.IsVertical();
        // A rule must be kept in its full thickness to count, but may be cut in its length. One in
        // rows 500 to 504 and columns 100 to 900 counts 700 if columns 200 to 1000 and rows 0 to
        // 600 are kept, and nothing if the rows end at 502.
        if (Contains(GetExtentAcross(keptRect, isVertical), GetExtentAcross(rule.GetRect(), isVertical)))
            length += GetOverlap(GetExtentAlong(keptRect, isVertical), GetExtentAlong(rule.GetRect(), isVertical));
    }
    return length;
}

}

int CShadowHypothesesComparatorByTextBoxes::measure(const CShadowHypothesesPair& pair) const
{
    const Vtl::CArray<int>& cut = params.Get(measureCutFrames, pair.First);
    const Vtl::CArray<int>& otherCut = params.Get(measureCutFrames, pair.Second);
    int loss = 0;
    for (int i = 0; i < cut.Size(); ++i) {
        // Boxes that the second hypothesis cuts more are left out here and don't offset the loss.
        if (cut[i] > otherCut[i])
            loss += InterpolateByQuality(
                0, cut[i] - otherCut[i], params.Get(calculateBoxQuality, params.Objects.SeparatorsBoxes[i]));
    }
    const int textHeight = params.Objects.TextHeight;
    // At a text height of 30, a loss up to 180 pixels rates best and one from 2910 on worst. Equal
    // cuts give no loss in either direction, so a high vote here doesn't yet mean that the first
    // hypothesis is better.
    return ToVote(CalculateDescendingQuality(loss, 6 * textHeight, 97 * textHeight));
}

int CShadowHypothesesComparatorByPictureObjects::measure(const CShadowHypothesesPair& pair) const
{
    long long gain = 0;
    for (const CPictureLikeObject& picture : params.Objects.PictureLikeObjects) {
        const long long area = GetArea(picture.Rect & pair.First.Result.KeptRect);
        const long long otherArea = GetArea(picture.Rect & pair.Second.Result.KeptRect);
        if (area > otherArea)
            gain += InterpolateByQuality(0, static_cast<int>(area - otherArea), picture.Quality);
    }
    // Areas are measured in squares of the text height, which keeps the scale the same at any
    // resolution. At a height of 30 the unit is 900, and the gain has to exceed 18000 pixels to
    // count and reach 32400 to count in full.
    const long long unit = 1LL * params.Objects.TextHeight * params.Objects.TextHeight;
    return ToVote(CalculateAscendingQuality(gain, 20 * unit, 36 * unit));
}

int CShadowHypothesesComparatorByTables::measure(const CShadowHypothesesPair& pair) const
{
    int gain = 0;
    for (const CShadowTableHypothesis& table : params.Objects.TableHypotheses) {
        const CQuality quality = params.Get(calculateTableQuality, table);
        if (quality == CQuality::WorstQuality)
            continue;
        const CSeparatorVariants& rules = params.Get(collectRules, table);
        const int length = measureKeptLength(rules, pair.First.Result.KeptRect);
        const int otherLength = measureKeptLength(rules, pair.Second.Result.KeptRect);
        if (length > otherLength)
            gain += InterpolateByQuality(0, length - otherLength, quality);
    }
    const int textHeight = params.Objects.TextHeight;
    // At a text height of 30, 150 pixels of additional rules or fewer rate worst, and 300 or more
    // best.
    return ToVote(CalculateAscendingQuality(gain, 5 * textHeight, 10 * textHeight));
}

}
