#include "TextColumns/Incuts/SplitPointIncuts.h"

#include "Rxyc/RxycPage.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

namespace {

constexpr CQuality minQuality{512}, rivalFactor{896};

// Of two that run side by side for half their length, a much weaker one goes. The split points are sorted by top. If
// the one at the index is the weaker, it alone is removed, and the answer is false.
bool removeRivals(CSplitPoints& splitPoints, int index)
{
    const CSplitPoint& splitPoint = *splitPoints[index];
    const CSRect& rect = splitPoint.GetRect();
    Vtl::CArray<int> weaker;
    for (int i = index + 1; i < splitPoints.Size() && splitPoints[i]->GetRect().top < rect.bottom; ++i) {
        const CSplitPoint& other = *splitPoints[i];
        if (GetVertOverlap(rect, other.GetRect()) < std::min(rect.Height(), other.GetRect().Height()) / 2)
            continue;
        if (other.GetQuality() < rivalFactor * splitPoint.GetQuality()) {
            weaker.Add(i);
        } else if (splitPoint.GetQuality() < rivalFactor * other.GetQuality()) {
            splitPoints.DeleteAt(index);
            return false;
        }
    }
    for (int i = weaker.Size() - 1; i >= 0; --i)
        splitPoints.DeleteAt(weaker[i]);
    return true;
}

}

CIncutCandidates ProposeIncutsAtSplitPoints(const CIncutSearch& search)
{
    CSplitPoints splitPoints = search.Context.GetRxycPage()->GetSplitPoints();
    std::erase_if(splitPoints, [&](const auto& splitPoint) {
        return !splitPoint->IsVertical() || splitPoint->GetQuality() < minQuality ||
               !search.Area.IntersectsRect(splitPoint->GetRect());
    });
    Vtl::QuickSort(splitPoints, ByTop);
    for (int i = 0; i < splitPoints.Size();)
        i += removeRivals(splitPoints, i);

    CIncutCandidates candidates;
    for (const auto& splitPoint : splitPoints) {
        for (const CSplitPointPiece& piece : splitPoint->GetPieces()) {
            if (search.Area.IntersectsRect(piece.Rect))
                candidates.Add({.Rect = piece.Rect});
        }
    }
    return candidates;
}

}
