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
    return next.GetRect().top - grown.GetRect().bottom < maxGap;
}

// What begins higher up ends too far away, unless it is large.
bool CGradientComponentsBuilder::IsInBackwardReach(
    const CPictureFragment& grown, const CPictureFragment& previous) const
{
    return grown.GetRect().top - previous.GetRect().top < maxSeedSide + maxGap;
}

bool CGradientComponentsBuilder::TryMerge(CPictureFragment& grown, CPictureFragment& candidate) const
{
    const CSRect surroundings = Inflated(candidate.GetRect(), maxGap, maxGap);
    const auto isNear = [&](const CSRect& speck) { return Intersects(speck, surroundings); };
    if (!isNear(grown.GetRect()) || !isSmall(candidate, maxSeedSide) || std::ranges::none_of(grown.Specks, isNear))
        return false;
    const CSRect united = grown.GetRect() | candidate.GetRect();
    if (HasSeparatorsInRect(content, united, false, SK_Gradient) ||
        HasSeparatorsInRect(content, united, true, SK_Gradient))
        return false;
    grown.SetRect(united);
    grown.Specks.AppendArray(candidate.Specks);
    return true;
}

// The order by top is kept.
bool CGradientComponentsBuilder::TakesPlaceOf(const CPictureFragment& grown, const CPictureFragment& candidate) const
{
    return candidate.GetRect().top < grown.GetRect().top;
}

}
