/*
 * Builds the splits whose regions are settled beforehand: each takes over its regions with its box
 * or frame and merely hands them out later.
 */
#include "CompoundPage/Splits/PageSplit.h"

namespace Velmora {

CPageSplitByBoxInternal::CPageSplitByBoxInternal(CSeparatorsBox box, CRegionPtr inside)
    : CPageSplit(PSK_BoxInternal), box(std::move(box)), inside(std::move(inside))
{
}

CPageSplitByBoxCutting::CPageSplitByBoxCutting(CSeparatorsBox box, CQuality areaQuality, CRegions parts)
    : CPageSplit(PSK_BoxCutting), box(std::move(box)), areaQuality(areaQuality), parts(std::move(parts))
{
}

CPageSplitBySeparatorsCorner::CPageSplitBySeparatorsCorner(
    const CCornerSeparatorsFrame& frame, CRegionPtr corner, CRegionPtr rest)
    : CPageSplit(PSK_SeparatorsCorner), frame(frame), corner(std::move(corner)), rest(std::move(rest))
{
    // The parameter of the same name has been moved from, so the member must be tested.
    Vtl::CheckInternal(!this->corner->IsEmpty());
}

CRegions CPageSplitBySeparatorsCorner::GetSubAreaRegions() const
{
    // Leaves out an empty rest, as no sub-area may be empty.
    if (rest->IsEmpty())
        return {corner};
    return {corner, rest};
}

}
