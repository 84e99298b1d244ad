#pragma once

#include "TableGrid/SplitPoints/SplitPointMeasures.h"

namespace Velmora {

// Walks the inner split points of two grids side by side. The visitor gets those that coincide together, all others
// alone, with null in the other's place.
template<class TVisitor>
void MatchSplitPoints(
    const CTableGridStructure& first, const CTableGridStructure& second, bool isVertical, const TVisitor& visit)
{
    const auto &a = first.GetInner(isVertical), &b = second.GetInner(isVertical);
    for (int i = 0, j = 0; i < a.Size() || j < b.Size();) {
        const CTableSplitPoint* const ofFirst = i < a.Size() ? a[i].get() : nullptr;
        const CTableSplitPoint* const ofSecond = j < b.Size() ? b[j].get() : nullptr;
        if (ofFirst != nullptr && ofSecond != nullptr &&
            AreSplitPointsCoincident(*ofFirst->SplitPoint, *ofSecond->SplitPoint)) {
            visit(ofFirst, ofSecond);
            ++i;
            ++j;
        } else if (ofSecond == nullptr || (ofFirst != nullptr && ofFirst->GetPosition() <= ofSecond->GetPosition())) {
            visit(ofFirst, nullptr);
            ++i;
        } else {
            visit(nullptr, ofSecond);
            ++j;
        }
    }
}

}
