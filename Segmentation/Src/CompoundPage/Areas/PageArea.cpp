/*
 * Implements a tree of page areas. Splitting a leaf gives it one part for each region, and it can
 * be split anew only after DeleteSplit. The text measures and the split have to be set before they
 * are read, which the getters check.
 */
#include "CompoundPage/Areas/PageArea.h"

namespace Velmora {

CPageArea::CPageArea(const Vtl::CPtr<const Image::IRegion>& region) : region(region), rect(GetRegionRect(*region))
{
    Vtl::CheckInternal(!rect.IsEmpty());
}

int CPageArea::GetTextHeight() const
{
    Vtl::CheckInternal(textHeight != -1);
    return textHeight;
}

int CPageArea::GetInterlineGap() const
{
    Vtl::CheckInternal(interlineGap != -1);
    return interlineGap;
}

void CPageArea::SetTextMeasures(int newTextHeight, int newInterlineGap)
{
    textHeight = newTextHeight;
    interlineGap = newInterlineGap;
}

const CPageArea& CPageArea::GetRoot() const
{
    // An area without a parent is its own root.
    return parent ? parent->GetRoot() : *this;
}

const CPageAreaSplit& CPageArea::GetSplit() const
{
    Vtl::CheckInternal(split.has_value());
    return *split;
}

void CPageArea::Split(const CRegions& regions, const CPageAreaSplit& newSplit)
{
    Vtl::CheckInternal(IsLeaf() && !regions.empty());
    split = newSplit;
    for (const CRegionPtr& partRegion : regions) {
        parts.emplace_back(new CPageArea(partRegion));
        // The parts point back to this object, so it must not move while it is split.
        parts.back()->parent = this;
    }
}

void CPageArea::DeleteSplit()
{
    Vtl::CheckInternal(!IsLeaf());
    parts.clear();
    split.reset();
}

void CPageArea::LowerQualityBound(CQuality value)
{
    // The bound can only fall: an equal value passes, a higher one fails the check.
    Vtl::CheckInternal(value <= qualityBound);
    qualityBound = value;
}

}
