#include "Comparison/DocumentModelInstancesComparatorTools.h"

namespace Velmora {

CFoundBlocks CollectFoundBlocksMostlyInRect(const CSRect& rect, const CFoundBlocks& blocks)
{
    CFoundBlocks result;
    std::ranges::copy_if(blocks, std::back_inserter(result), [&](const auto& block) {
        const Image::IRegion& region = block->GetRegion();
        return region.GetAreaInRect(rect) > region.GetArea() / 10;
    });
    return result;
}

}
