#pragma once

#include "Rxyc/RxycBlock.h"

namespace Velmora {

// Has the last word on whether a coverage takes a block's children in its place.
class CRxycBlockDivisionRule {
public:
    virtual ~CRxycBlockDivisionRule() = default;
    virtual bool CanDivide(const CRxycBlock& block) const = 0;
};

using CRxycBlocks = Vtl::CArray<const CRxycBlock*>;

// Blocks of one cut page that don't overlap and together cover what stands in a region: the units that page models work
// with. A block gives way to its children, which go to the end, as long as its split has the least quality and the
// rule, if there is one, agrees. The page owns the blocks and must outlive the coverage.
class CRxycCoverage {
public:
    // Starts from the root.
    CRxycCoverage(const CRxycPage& page, CQuality minQuality, const CRxycBlockDivisionRule* rule = nullptr);
    // Starts from the largest blocks that lie in the region, and the leaves that only reach into it.
    CRxycCoverage(const CRxycPage& page, const Image::IRegion& region, CQuality minQuality,
        const CRxycBlockDivisionRule* rule = nullptr);

    const CRxycPage& GetPage() const { return *page; }
    int Size() const { return blocks.Size(); }
    const CRxycBlock& operator[](int index) const { return *blocks[index]; }
    const CRxycBlocks& GetBlocks() const { return blocks; }

    // Both keep the order of the other blocks.
    void RemoveAt(int index) { blocks.DeleteAt(index); }
    void SplitBlock(int index); // its children go to the end; without any: internal error

private:
    void refine(CQuality minQuality, const CRxycBlockDivisionRule* rule);

    const CRxycPage* page;
    CRxycBlocks blocks;
};

}
