/*
 * Supplies the rules by which specks grow into larger areas. Fragments are sorted by top, and the
 * two reach tests rely on this order to bound the search for partners. A merge needs a small
 * candidate, a speck close to it and no gradient separator in the united rectangle.
 */
#include "Pictures/GradientComponentsBuilder.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

static bool isSmall(const CPictureFragment& fragment, int maxSide)
{
    return std::max(fragment.GetRect().Width(), fragment.GetRect().Height()) < maxSide;
}

CGradientComponentsBuilder::CGradientComponentsBuilder(const CPageContent& content, int maxSeedSide, int maxGap)
    : content(content), maxSeedSide(maxSeedSide), maxGap(maxGap)
{
    Vtl::CheckInternal(maxSeedSide > 0 && maxGap > 0);
}

void CGradientComponentsBuilder::Prepare(Vtl::CArray<CPictureFragment>& fragments) const
{
    std::ranges::stable_sort(fragments, ByTopThenLeft);
}

bool CGradientComponentsBuilder::IsSeed(const CPictureFragment& fragment) const
{
    return isSmall(fragment, maxSeedSide);
}

bool CGradientComponentsBuilder::IsInForwardReach(const CPictureFragment& grown, const CPictureFragment& next) const
{
    // With a gap of 16 and a bottom at 100, a fragment that begins at 115 is in reach and one at
    // 116 is not. Those after it begin no higher.
    return next.GetRect().top - grown.GetRect().bottom < maxGap;
}

// What begins higher up ends too far away, unless it is large.
bool CGradientComponentsBuilder::IsInBackwardReach(
    const CPictureFragment& grown, const CPictureFragment& previous) const
{
    // With a seed side of 8 and a gap of 16 the limit is 24. If the grown one begins at 100, a
    // small fragment that begins at 76 ends at 83 at the latest, which is too far.
    return grown.GetRect().top - previous.GetRect().top < maxSeedSide + maxGap;
}

bool CGradientComponentsBuilder::TryMerge(CPictureFragment& grown, CPictureFragment& candidate) const
{
    const CSRect surroundings = Inflated(candidate.GetRect(), maxGap, maxGap);
    // The rectangle of a grown fragment may have wide empty parts, so being near it is not enough:
    // one of its specks must be near.
    if (!Intersects(grown.GetRect(), surroundings) || !isSmall(candidate, maxSeedSide) ||
        !hasSpeckIn(grown, surroundings))
        return false;
    const CSRect united = grown.GetRect() | candidate.GetRect();
    for (const bool isVertical : {false, true}) {
        if (HasSeparatorsInRect(content, united, isVertical, SK_Gradient))
            return false;
    }
    grown.SetRect(united);
    // Each speck goes to its place by top, as the binary search in hasSpeckIn needs sorted specks.
    for (const CSRect& speck : candidate.Specks)
        grown.Specks.insert(std::ranges::upper_bound(grown.Specks, speck, ByTop), speck);
    return true;
}

// Specks are small, so only those that begin a little above the place or in it can reach it.
bool CGradientComponentsBuilder::hasSpeckIn(const CPictureFragment& fragment, const CSRect& rect) const
{
    // With a seed side of 8 and a place that begins at 100, specks that begin at 92 or above are
    // skipped: they end at 99 at the latest.
    const auto first = std::ranges::upper_bound(
        fragment.Specks, rect.top - maxSeedSide, {}, [](const CSRect& speck) -> int { return speck.top; });
    for (auto speck = first; speck != fragment.Specks.end() && speck->top < rect.bottom; ++speck) {
        if (Intersects(*speck, rect))
            return true;
    }
    return false;
}

// The order by top is kept.
bool CGradientComponentsBuilder::TakesPlaceOf(const CPictureFragment& grown, const CPictureFragment& candidate) const
{
    return candidate.GetRect().top < grown.GetRect().top;
}

}
