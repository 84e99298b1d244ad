/*
 * Collects the straight cuts first, then appends the box split and the corner split, each only if
 * its finder returned one; nothing is rated or compared here.
 */
#include "CompoundPage/Splits/PageSplitsGenerator.h"

#include "CompoundPage/Splits/SeparatorSplits.h"
#include "CompoundPage/Splits/SimpleSplits.h"

namespace Velmora {

CPageSplits GeneratePageSplits(
    const CDocumentModelContext& context, const CPageArea& area, CPageAreaObjectTypes obstacleTypes)
{
    CPageSplits splits = FindSimpleSplits(context, area, obstacleTypes);
    if (auto split = FindBoxSplit(context, area))
        splits.Add(std::move(split));
    if (auto split = FindCornerSplit(context, area))
        splits.Add(std::move(split));
    return splits;
}

}
