/*
 * Votes on where the sheet ends, with positive votes for the first hypothesis. The comparison by
 * another page starts from how much more of the neighbour's text one hypothesis keeps, then lowers
 * the vote for signs that the two pages are really one: pictures, rules or text lines that join
 * them. The comparison by a visible border adds a vote for the left and one for the right edge,
 * each resting on how well the edge shows beside the strip in question.
 */
#include "Shadows/Comparators/PaperEdges.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// The neighbouring page

// Whether the object reaches both into the text of the other page and out of it, seen from above or below.
bool crossesSide(const CSRect& object, const CSRect& text, int margin)
{
    // With text in columns 100 to 500 and a margin of 30, an object from 400 to 700 crosses the
    // side. One from 480 to 700 doesn't reach in far enough, and one from 50 to 700 spans the
    // whole text, as a background would, and doesn't count either.
    const CSInterval columns = GetColumns(object);
    return Intersects(columns, GetColumns(Inflated(text, -margin, 0))) &&
           !Contains(GetColumns(Inflated(text, margin, 0)), columns) && !Contains(Inflated(object, margin, 0), text);
}

// How surely no picture joins the two pages.
CQuality calculatePicturesQuality(const CShadowContextObjects& objects, const CSRect& place)
{
    CQuality quality = CQuality::BestQuality;
    for (const CPictureLikeObject& picture : objects.PictureLikeObjects) {
        if (Intersects(picture.Rect, place) &&
            crossesSide(picture.Rect, objects.AnotherPageTextKernel.Rect, objects.TextHeight))
            quality = quality * !picture.Quality;
    }
    return quality;
}

CQuality calculateLinesQuality(const CShadowContextObjects& objects, const CSRect& place)
{
    constexpr CQuality minTextQuality(819);
    CQuality quality = CQuality::BestQuality;
    for (const CLineFragment* line : CollectObjectsInRect(*objects.HorzLines, place)) {
        // Such a line leaves at most 205 of 1024, so a single one that joins the pages takes away
        // about four fifths of the vote or more.
        if (line->GetTextQuality() >= minTextQuality &&
            crossesSide(line->GetRect(), objects.AnotherPageTextKernel.Rect, objects.TextHeight))
            quality = quality * !line->GetTextQuality();
    }
    return quality;
}

// Rules of a table that runs on would cross the gap between the pages.
CQuality calculateGapQuality(const CShadowComparisonContext& context)
{
    const CAnotherPageTextKernel& text = context.Objects.AnotherPageTextKernel;
    const CSRect& page = context.Content.GetPageRect();
    // The gap is one text height wide and lies at the side of the other text that faces this page:
    // its right side if that page is on the left.
    const int start = text.IsLeft ? text.Rect.right : text.Rect.left - context.Objects.TextHeight;
    const CSRect gap(start, page.top, start + context.Objects.TextHeight, page.bottom);
    // Up to 5 rules in the gap cost nothing, 15 or more cancel the vote.
    return CalculateDescendingQuality(CollectObjectsInRect(*context.Content.BlackSeparators[0], gap).Size(), 5, 15);
}

// Visible edges

// How much of the strip lies beyond the edge, and how well that can be seen beside it.
int rateStrip(const CShadowComparisonContext& context, const CSRect& strip, TSide side)
{
    constexpr int maxVote = 50; // both sides count alike
    const auto& border = context.Objects.BorderHypotheses[side];
    if (!border || strip.IsEmpty())
        return 0;
    // With a strip from 0 to 40 and a left edge at 30, three quarters lie beyond. If the edge
    // shows in 80% of the rows and the strip is wider than 4 points, the vote is 50 * 0.75 * 0.8 =
    // 30.
    const int widthBeyond = side == S_Left ? border->Position - strip.left : strip.right - border->Position;
    const auto toPixels = [&](int points) { return PointsToPixels(points, context.Content.GetResolution()); };
    return InterpolateByQuality(0, maxVote,
        CalculateEdgeVisibility(*border, GetRows(strip)) *
            QualityOfRatio(std::clamp(widthBeyond, 0, strip.Width()), strip.Width()) *
            CalculateAscendingQuality(strip.Width(), toPixels(2), toPixels(4)));
}

}

CQuality CalculateEdgeVisibility(const CShadowBorderHypothesis& edge, CSInterval rows)
{
    // Rows 0 to 100 with stretches 10 to 40 and 80 to 120 give 50 of 100. Stretches that
    // overlapped would have their common rows counted twice.
    int visible = 0;
    for (const CSInterval stretch : edge.Intervals)
        visible += GetOverlap(stretch, rows);
    return QualityOfRatio(visible, rows.Length());
}

int CShadowHypothesesComparatorByAnotherPage::Compare(const CShadowHypothesesPair& pair) const
{
    static const Vtl::rational minShare(0.3549122346646533, 1e-6), goodShare(0.7449604020554494, 1e-6);
    constexpr CQuality usualQuality(543); // only in hieroglyphic text the other page is sure enough for a full vote

    const CShadowContextObjects& objects = params.Objects;
    const CAnotherPageTextKernel& text = objects.AnotherPageTextKernel;
    const CSRect &first = pair.First.Result.KeptRect, &second = pair.Second.Result.KeptRect;
    const int difference = GetHorzOverlap(second, text.Rect) - GetHorzOverlap(first, text.Rect);
    // An empty text must leave here, because its width is the divisor below.
    if (text.Rect.IsEmpty() || difference == 0)
        return 0;

    CQuality quality = text.Quality * CalculateAscendingQuality(
                                          Vtl::rational(std::abs(difference), text.Rect.Width()), minShare, goodShare);
    if (!Glossaro::IsHieroglyphicLanguageGroup(params.Page->GetLanguageInfo()->GetLanguageGroup()))
        quality = quality * usualQuality;
    const CSRect kept = first | second;
    // Lines are looked for only up to the side of the other text that faces this page; one that
    // lies wholly past it can't cross into that text.
    const CSRect keptLines = text.IsLeft ? CSRect(kept.left, kept.top, text.Rect.right, kept.bottom)
                                         : CSRect(text.Rect.left, kept.top, kept.right, kept.bottom);
    const int vote = ToVote(quality * calculatePicturesQuality(objects, kept) * calculateGapQuality(params) *
                            calculateLinesQuality(objects, keptLines));
    return difference > 0 ? vote : -vote;
}

int CShadowHypothesesComparatorByExplicitPageBorder::measure(const CShadowHypothesesPair& pair) const
{
    const CSRect &kept = pair.First.Result.KeptRect, &other = pair.Second.Result.KeptRect;
    int vote = 0;
    // Only what the first hypothesis cuts off and the second keeps is rated; a side where the
    // first keeps as much or more adds nothing.
    for (const TSide side : {S_Left, S_Right})
        vote += rateStrip(params, GetStripBeside(kept, side, GetSideCoordinate(other, side)), side);
    return vote;
}

}
