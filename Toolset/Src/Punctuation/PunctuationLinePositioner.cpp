/*
 * Rates a small fragment as a punctuation mark of a line, and a thin stroke as an underscore. For
 * marks, one CMarkRater holds the line and the mark's extent across it; marks that start too far
 * away are dropped first, then each zone gives its best candidate and keepBetter chooses. A
 * candidate's quality is a product of memberships for size and place, so a single worst factor
 * rules it out. The kernel and underscore functions stand apart from the rater and work on the
 * rectangles themselves.
 */
#include "Toolset/Src/Punctuation/PunctuationLinePositioner.h"

#include "Platform/Objects/FuzzyInterval.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Punctuation/PunctuationShapes.h"

#include <climits>

// A line has three zones for marks: its top (apostrophes, quotes), its bottom (full stops, commas) and its middle
// (dashes, colons). Each zone tries the shapes that occur in it, and rates the mark's size and place with soft bounds
// in fractions of the line's height. The best zone wins. Names are those of horizontal text.

namespace Velmora {

namespace {

using CSoftRange = CFuzzyIntervalBase<int>;

CSoftRange shifted(const CSoftRange& range, int shift)
{
    // Lets a range for the start of a mark serve for its end as well, moved by the size the mark
    // should have.
    return {range.OuterStart + shift, range.InnerStart + shift, range.InnerEnd + shift, range.OuterEnd + shift};
}

// Of equal ones, the first stays.
void keepBetter(CPunctuationPosition& best, const CPunctuationPosition& other)
{
    // A candidate of the worst quality never replaces the initial one, whose kind therefore stays
    // None.
    if (other.Quality > best.Quality)
        best = other;
}

// One mark against one line.
class CMarkRater {
public:
    CMarkRater(int top, int bottom, const CWordFragment& fragment, bool isVertical)
        : top(top),
          bottom(bottom),
          height(bottom - top),
          fragment(fragment),
          isVertical(isVertical),
          rows(GetExtentAcross(fragment.GetRect(), isVertical))
    {
    }

    bool IsOffLine(bool hasNarrowMargins) const;
    CPunctuationPosition RateUpperZone() const;
    CPunctuationPosition RateLowerZone() const;
    CPunctuationPosition RateMiddleZone() const;

private:
    CQuality rateSize(const CSoftRange& sizes) const { return sizes.GetMembership(rows.Length()); }
    // Sizes of marks across the line. At a line height of 40, commas fit best from 10 to 30, and
    // dots from 4 to 13.
    CQuality rateCommaSize() const { return rateSize({0, height / 4, 3 * height / 4, height}); }
    CQuality rateDotSize() const { return rateSize({0, height / 10, height / 3, height / 2}); }
    void tryCommas(CPunctuationPosition& best, TMarkKind singleKind, const CSoftRange& tops) const;
    CPunctuationPosition withFallback(CPunctuationPosition best, CQuality place) const;

    const int top, bottom, height; // of the line
    // Only a reference: the fragment must outlive the rater.
    const CWordFragment& fragment;
    const bool isVertical;
    const CSInterval rows; // of the mark
};

bool CMarkRater::IsOffLine(bool hasNarrowMargins) const
{
    // Only the start of the mark is tested. For a line from 100 to 140 it may lie from 40 to 150,
    // with narrow margins from 95 to 145. At least one pixel is allowed on either side, however
    // low the line.
    const int above = std::max(hasNarrowMargins ? height / 8 : 3 * height / 2, 1);
    const int below = std::max(hasNarrowMargins ? height / 8 : (height + 3) / 4, 1);
    return rows.start < top - above || rows.start > bottom + below;
}

CPunctuationPosition CMarkRater::RateUpperZone() const
{
    // For a line from 100 to 140: outer bounds 40 and 110, inner ones 60 and 90. Apostrophes and
    // quotes may thus start well above the line.
    const CSoftRange tops(top - 3 * height / 2, top - height, top - height / 4, top + height / 4);
    CPunctuationPosition best{.Zone = TMarkZone::Upper};
    tryCommas(best, TMarkKind::Apostrophe, tops);
    const CQuality place = tops.GetMembership(rows.start);
    if (IsDotShapedFragment(fragment)) {
        // Dots are smaller and start lower than apostrophes: with the line from 100 to 140 best
        // from 90 to 120, and they end 10 further down.
        const CSoftRange dotTops = shifted(tops, 3 * height / 4);
        const CQuality dotPlace =
            dotTops.GetMembership(rows.start) * shifted(dotTops, height / 4).GetMembership(rows.end);
        const CPunctuationPosition dot{TMarkKind::Dot, best.Zone, dotPlace * rateDotSize()};
        // Here neither the comma shapes nor the fallback can score, since both are multiplied by
        // the same membership. The dot is returned even at the worst quality, and then still has
        // the kind Dot.
        if (place == CQuality::WorstQuality)
            return dot;
        keepBetter(best, dot);
    }
    return withFallback(best, place);
}

CPunctuationPosition CMarkRater::RateLowerZone() const
{
    // For a line from 100 to 140: outer bounds 104 and 160, inner ones 127 and 150. A comma may
    // start below the line.
    const CSoftRange tops(
        bottom - 2 * height / 3 - height / 4, bottom - height / 3, bottom + height / 4, bottom + height / 2);
    CPunctuationPosition best{.Zone = TMarkZone::Lower};
    tryCommas(best, TMarkKind::Comma, tops);
    const CQuality place = tops.GetMembership(rows.start);
    if (IsDotShapedFragment(fragment)) {
        // The dot must end near the bottom, too; this range lies only a quarter of the height
        // below that of the tops, as against half for commas.
        const CQuality bottomPlace = shifted(tops, height / 4).GetMembership(rows.end);
        keepBetter(best, {TMarkKind::Dot, best.Zone, rateDotSize() * place * bottomPlace});
    }
    return withFallback(best, place);
}

CPunctuationPosition CMarkRater::RateMiddleZone() const
{
    // Marks of the middle differ much in size, so their center is rated, not their start. For a
    // line from 100 to 140 it fits best from 113 to 127.
    const CSoftRange centers(top - height / 4, top + height / 3, bottom - height / 3, bottom + height / 4);
    const CQuality place = centers.GetMembership(GetCenter(rows));
    CPunctuationPosition best{.Zone = TMarkZone::Middle};
    if (IsDashShaped(fragment, isVertical)) {
        const int length = GetExtentAlong(fragment.GetRect(), isVertical).Length();
        // The low bound is negative so that the shortest shape taken for a dash doesn't start near
        // zero: 6 long and 4 high gives (6 + 4) / (16 + 4) = 1/2. From four times its height on, a
        // dash is slim enough.
        const CQuality slimness = CalculateAscendingQuality(length, -rows.Length(), 4 * rows.Length());
        const CQuality size = rateSize({0, height / 20, height / 4, height / 3});
        keepBetter(best, {TMarkKind::Dash, best.Zone, size * place * slimness});
    }
    // Raised dots may be as large as the line is high, far beyond what rateDotSize allows.
    if (IsDotShapedFragment(fragment))
        keepBetter(best, {TMarkKind::Dot, best.Zone, rateSize({0, height / 10, height, 11 * height / 10}) * place});
    // The added 1 keeps the outer bound above the inner one even at height 1, where 3 * height / 2
    // is 1 as well.
    if (IsColonShaped(fragment))
        keepBetter(best, {TMarkKind::Colon, best.Zone, rateSize({0, height / 3, height, 3 * height / 2 + 1}) * place});
    return withFallback(best, place);
}

void CMarkRater::tryCommas(CPunctuationPosition& best, TMarkKind singleKind, const CSoftRange& tops) const
{
    // A shape that passes both tests counts as the single mark. The caller must have set the zone
    // in best, since the candidate takes it from there.
    const bool isSingle = IsCommaShaped(fragment, isVertical);
    if (!isSingle && !IsQuoteShaped(fragment, isVertical))
        return;
    const CQuality quality =
        rateCommaSize() * tops.GetMembership(rows.start) * shifted(tops, height / 2).GetMembership(rows.end);
    keepBetter(best, {isSingle ? singleKind : TMarkKind::Quote, best.Zone, quality});
}

// What has no known shape, but touches the line and isn't too small or too large for it, is half as good as its text.
CPunctuationPosition CMarkRater::withFallback(CPunctuationPosition best, CQuality place) const
{
    constexpr CQuality half(512);
    // A known shape whose size or place earned nothing comes here, too. The kind stays None, and
    // the mark must measure between a tenth of the line's height and all of it.
    if (best.Quality == CQuality::WorstQuality && height <= 10 * rows.Length() && rows.Length() <= height &&
        rows.start < bottom && rows.end >= top)
        best.Quality = place * (fragment.TextQuality * half);
    return best;
}

// The rectangle as it lies when the fragment's text is made horizontal.
CSRect laidFlat(const CSRect& rect, const CWordFragment& fragment)
{
    return fragment.IsVertical ? Transposed(rect) : rect;
}

}

CPunctuationPosition EstimatePunctuationLinePosition(
    int lineStart, int lineEnd, const CWordFragment& fragment, bool isVertical, bool hasNarrowMargins)
{
    const CMarkRater rater(lineStart, lineEnd, fragment, isVertical);
    if (rater.IsOffLine(hasNarrowMargins))
        return {};
    // The order decides ties: upper, then lower, then middle. If no zone scores, the result is
    // still in the upper zone, not OffLine, so callers must look at the quality.
    CPunctuationPosition best = rater.RateUpperZone();
    keepBetter(best, rater.RateLowerZone());
    keepBetter(best, rater.RateMiddleZone());
    return best;
}

std::optional<CQuality> EstimateKernelOverlapQuality(int lineStart, int lineEnd, const CWordFragment& fragment)
{
    const CSInterval line(lineStart, lineEnd), kernel(fragment.KernelStart, fragment.KernelEnd);
    // Both lengths must be positive, as the shorter one becomes the divisor. A line from 0 to 40
    // and a kernel from 30 to 60 share 10 of 30, which gives 1/3.
    if (!fragment.HasKernel() || line.IsEmpty() || kernel.IsEmpty())
        return std::nullopt;
    return QualityOfRatio(GetOverlap(line, kernel), std::min(line.Length(), kernel.Length())) * fragment.TextQuality;
}

CQuality EstimateBelowRectQuality(const CWordFragment& fragment, const CSRect& lineRect)
{
    const CSRect stroke = laidFlat(fragment.GetRect(), fragment), line = laidFlat(lineRect, fragment);
    const bool hasHoles = fragment.RasterInfo != nullptr && fragment.RasterInfo->HoleCount != 0;
    // The test for an empty stroke also keeps its height, a divisor below, from being zero.
    if (stroke.IsEmpty() || stroke.Width() < 3 * stroke.Height() || hasHoles ||
        fragment.TextQuality != CQuality::WorstQuality || !Contains(GetColumns(line), GetColumns(stroke)) ||
        stroke.top < line.bottom)
        return CQuality::WorstQuality;
    // The ratio is a whole number and at least 3 here: 3 gives 1/3, 4 gives 2/3, and 5 the best.
    // At a line height of 40 a gap of up to 8 is best, and one of 24 gives a half.
    return CalculateAscendingQuality(stroke.Width() / stroke.Height(), 2, 5) *
           CalculateDescendingQuality(stroke.top - line.bottom, line.Height() / 5, line.Height());
}

CQuality EstimateBetweenNeighboursQuality(
    const CWordFragment& fragment, const Vtl::CArray<CSRect>& neighbours, const CSRect& lineRect)
{
    const CSInterval stroke = GetExtentAlong(fragment.GetRect(), fragment.IsVertical);
    // A side without neighbours keeps INT_MAX, which is beyond any line height and makes the whole
    // product worst: words are needed both before and after the stroke.
    int overlap = 0, gapBefore = INT_MAX, gapAfter = INT_MAX;
    for (const CSRect& rect : neighbours) {
        const CSInterval neighbour = GetExtentAlong(rect, fragment.IsVertical);
        overlap += GetOverlap(neighbour, stroke);
        // The reference picks the side to update. A neighbour with the same center as the stroke
        // counts as after it.
        int& gap = GetCenter(neighbour) < GetCenter(stroke) ? gapBefore : gapAfter;
        gap = std::min(gap, GetGap(neighbour, stroke));
    }
    const int lineHeight = laidFlat(lineRect, fragment).Height();
    // The overlaps of all neighbours are summed. For a stroke of length 50 a sum of 10 does no
    // harm, 30 leaves a half, and 50 rules it out.
    return CalculateDescendingQuality(overlap, stroke.Length() / 5, stroke.Length()) *
           CalculateDescendingQuality(gapBefore, 0, lineHeight) * CalculateDescendingQuality(gapAfter, 0, lineHeight);
}

}
