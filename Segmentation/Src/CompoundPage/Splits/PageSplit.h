#pragma once

#include "Separators/Frames/SeparatorsFrame.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

namespace Velmora {

enum TPageSplitKind { PSK_Simple, PSK_BoxInternal, PSK_BoxCutting, PSK_SeparatorsCorner };

// One way to divide an area of a compound page. Splits are proposed in number, rated and compared; the best one is
// applied. The area with its objects must outlive them.
class CPageSplit {
public:
    virtual ~CPageSplit() = default;
    CPageSplit(const CPageSplit&) = delete;
    CPageSplit& operator=(const CPageSplit&) = delete;

    TPageSplitKind GetKind() const { return kind; }
    // What becomes the areas below, in this order; none is empty.
    virtual CRegions GetSubAreaRegions() const = 0;

    CQuality Quality = CQuality::UndefinedQuality; // how surely the split is a good one; whoever rates splits sets it

protected:
    explicit CPageSplit(TPageSplitKind kind) : kind(kind) {}

private:
    const TPageSplitKind kind;
};

using CPageSplits = Vtl::CPointerArray<CPageSplit>;

// Takes what stands in a box of separators out of the area. Nothing but the box is left of it.
class CPageSplitByBoxInternal final : public CPageSplit {
public:
    CPageSplitByBoxInternal(CSeparatorsBox box, CRegionPtr inside);

    const CSeparatorsBox& GetBox() const { return box; }
    CRegions GetSubAreaRegions() const override { return {inside}; }

private:
    const CSeparatorsBox box;
    const CRegionPtr inside;
};

// Parts what stands in a box from what stands beside it.
class CPageSplitByBoxCutting final : public CPageSplit {
public:
    CPageSplitByBoxCutting(CSeparatorsBox box, CQuality areaQuality, CRegions parts);

    const CSeparatorsBox& GetBox() const { return box; }
    // That of the area, once it is split so.
    CQuality GetAreaQuality() const { return areaQuality; }
    CRegions GetSubAreaRegions() const override { return parts; }

private:
    const CSeparatorsBox box;
    const CQuality areaQuality;
    const CRegions parts;
};

// Cuts a corner off the area, along two separators that meet.
class CPageSplitBySeparatorsCorner final : public CPageSplit {
public:
    // The rest may be empty.
    CPageSplitBySeparatorsCorner(const CCornerSeparatorsFrame& frame, CRegionPtr corner, CRegionPtr rest);

    const CCornerSeparatorsFrame& GetFrame() const { return frame; }
    CRegions GetSubAreaRegions() const override;

private:
    const CCornerSeparatorsFrame frame;
    const CRegionPtr corner, rest;
};

}
