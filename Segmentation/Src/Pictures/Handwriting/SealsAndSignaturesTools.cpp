/*
 * Grows a cluster of word fragments that may be the ink of a seal or a signature. CollectInk
 * drives it: a first pass takes the fragments that are large enough by themselves, FitRect then
 * fits the rectangle around them, and further passes look a little beyond it for more. From the
 * second pass on, smaller fragments may come in through CanJoin. The set of members and the
 * rectangle are what the passes share, and a pass that adds nothing ends the search.
 */
#include "Pictures/Handwriting/SealsAndSignaturesTools.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora::SealsAndSignaturesTools {

namespace {

int getGap(const CWordFragment& a, const CWordFragment& b)
{
    // The larger of the two gaps counts: fragments 3 pixels apart across and 7 down are 7 apart.
    return std::max(GetHorzGap(a.GetRect(), b.GetRect()), GetVertGap(a.GetRect(), b.GetRect()));
}

int getShorterSide(const CWordFragment& fragment)
{
    return std::min(fragment.GetRect().Width(), fragment.GetRect().Height());
}

int getLongerSide(const CWordFragment& fragment)
{
    return std::max(fragment.GetRect().Width(), fragment.GetRect().Height());
}

bool touches(const CWordFragment& fragment, const CWordFragment& member, int resolution)
{
    return getGap(fragment, member) < PointsToPixels(1, resolution) + 3;
}

bool isNear(const CWordFragment& fragment, const CWordFragment& member, int resolution)
{
    // The reach grows with the member and not with the fragment, so the order of the arguments
    // matters. At 72 dpi, where a point is a pixel, a member with a shorter side of 100 reaches
    // max(25, 4) + 1 = 26 pixels.
    return getGap(fragment, member) <= std::max(getShorterSide(member) / 4, PointsToPixels(4, resolution)) + 1;
}

// How far a side goes out over the fragments between it and the limit: as far as the gap that is nearest to it. Where
// they leave no gap, only over the white right beside it. The limit lies at the start of the range, or at its end.
int findExtension(CSInterval range, bool isLimitAtStart, const CFragments& fragments, bool isVertical, int resolution)
{
    const int minGap = PointsToPixels(8, resolution) + 1;
    CProfileBuilder builder(range);
    for (const CWordFragment* fragment : fragments)
        builder.Add(GetExtentAlong(fragment->GetRect(), isVertical));
    // The profile tells how many fragments lie over each position of the range, so its runs of
    // zeros are the gaps that none of them covers.
    const Vtl::CArray<int> profile = builder.Build();
    CIntervals gaps = HistogramFindZeroRuns(profile, 0, profile.Size());
    // Distances are to be counted from the side that moves, which here is the end of the range. In
    // a range of length 40 a gap from 5 to 15 becomes one from 25 to 35. Mirroring also turns the
    // order round, hence the reversal.
    if (isLimitAtStart) {
        const auto mirror = [&](CSInterval gap) {
            return CSInterval(range.Length() - gap.end, range.Length() - gap.start);
        };
        std::ranges::transform(gaps, gaps.begin(), mirror);
        std::ranges::reverse(gaps);
    }
    // At 72 dpi a gap must have 9 pixels. Of gaps from 0 to 3 and from 12 to 25 the second is
    // taken, and the side goes out by 12. Without it the result would be 3, the end of the white
    // beside the side. A wide gap that begins at 0 leaves the side where it is.
    const auto wide = std::ranges::find_if(gaps, [&](CSInterval gap) { return gap.Length() >= minGap; });
    if (wide != gaps.end())
        return wide->start;
    return !gaps.empty() && gaps.front().start == 0 ? gaps.front().end : 0;
}

}

bool IsTextLikeWord(const CWordFragment& fragment, int textHeight)
{
    constexpr CQuality text(896), noText(615);
    // Outside 615 to 896 the quality decides alone. Between them the shape does: with print 20
    // high, a height from 11 to 59 and a width above 60.
    if (fragment.TextQuality > text || fragment.TextQuality < noText)
        return fragment.TextQuality > text;
    const CSRect& rect = fragment.GetRect();
    return rect.Height() > textHeight / 2 && rect.Height() < 3 * textHeight && rect.Width() > 3 * textHeight;
}

bool IsSealOrSignatureLike(const CWordFragment& fragment, int textHeight, bool isStrict)
{
    constexpr CQuality maxQuality(682);
    const int shorterSide = getShorterSide(fragment), longerSide = getLongerSide(fragment);
    if (!fragment.RasterInfo || fragment.TextQuality > maxQuality || longerSide < 2 * textHeight ||
        shorterSide < textHeight / 2)
        return false;
    // With print 20 high, the lenient test asks for sides of at least 40 and 10. The strict one
    // asks for more than 60 and 20, and for more than 800 black pixels.
    return !isStrict || (fragment.RasterInfo->BlackPixels > 2 * textHeight * textHeight && shorterSide > textHeight &&
                            longerSide > 3 * textHeight);
}

bool CanJoin(const CMembers& members, const CWordFragment& fragment, int textHeight, bool isStrict, int resolution)
{
    // The two conditions may be met by different members: a fragment can touch a small one while a
    // large one is near. Without members nothing can join.
    return std::ranges::any_of(members, [&](const CWordFragment* member) {
        return touches(fragment, *member, resolution);
    }) && std::ranges::any_of(members, [&](const CWordFragment* member) {
        return isNear(fragment, *member, resolution) && IsSealOrSignatureLike(*member, textHeight, isStrict);
    });
}

CSRect FitRect(
    const CSRect& rect, const CMembers& members, const CFragments& fragments, const CSRect& bounds, int resolution)
{
    CSRect fitted = GetBoundingRect(members);
    const auto extend = [&](CSInterval range, bool isLimitAtStart, bool isVertical) {
        // The range is empty where the given rectangle doesn't go beyond the members on that side,
        // which then stays put.
        return range.IsEmpty() ? 0 : findExtension(range, isLimitAtStart, fragments, isVertical, resolution);
    };
    // All four ranges start from the same fitted rectangle, so the order of the sides makes no
    // difference.
    const int left = extend({rect.left, fitted.left}, true, false);
    const int top = extend({rect.top, fitted.top}, true, true);
    const int right = extend({fitted.right, rect.right}, false, false);
    const int bottom = extend({fitted.bottom, rect.bottom}, false, true);
    return CSRect(fitted.left - left, fitted.top - top, fitted.right + right, fitted.bottom + bottom) & bounds;
}

CInk CollectInk(const CPageContent& content, const CSRect& rect, const CSRect& bounds, int textHeight, bool isStrict)
{
    CInk ink{rect, {}};
    const int resolution = content.GetResolution(), margin = textHeight / 2 + 1;
    // Ends for certain, since another pass needs a new member and no fragment is added twice.
    for (bool hasGrown = true; hasGrown;) {
        hasGrown = false;
        const bool isFirstPass = ink.Members.IsEmpty();
        // The list is made before the rectangle grows, so what comes within reach during a pass is
        // seen in the next one. With print 20 high the margin is 11.
        const CFragments fragments =
            CollectObjectsInRect(*content.WordFragments, isFirstPass ? ink.Rect : Inflated(ink.Rect, margin, margin));
        for (const CWordFragment* fragment : fragments) {
            if (!fragment->RasterInfo || !Contains(bounds, fragment->GetRect()) || ink.Members.Has(fragment) ||
                IsTextLikeWord(*fragment, textHeight))
                continue;
            // In later passes a member added a moment ago already counts for the fragments after
            // it.
            if (IsSealOrSignatureLike(*fragment, textHeight, isStrict) ||
                (!isFirstPass && CanJoin(ink.Members, *fragment, textHeight, isStrict, resolution))) {
                ink.Members.Add(fragment);
                ink.Rect |= fragment->GetRect();
                hasGrown = true;
            }
        }
        // Fitted only once, when the first members are known. After that the rectangle only grows.
        if (isFirstPass && hasGrown)
            ink.Rect = FitRect(ink.Rect, ink.Members, fragments, bounds, resolution);
    }
    return ink;
}

}
