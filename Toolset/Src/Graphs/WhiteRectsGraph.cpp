#include "Toolset/Src/Graphs/WhiteRectsGraph.h"

#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

CWhiteRectsGraph::CWhiteRectsGraph(const Vtl::CArray<CSeparatedObject>& objects)
    : CWhiteRectsGraph(objects, FindWhiteRects(objects))
{
}

CWhiteRectsGraph::CWhiteRectsGraph(
    const Vtl::CArray<CSeparatedObject>& objects, const Vtl::CArray<CWhiteRect<CSeparatedObject>>& gaps)
{
    CNodes nodes;
    for (const auto& gap : gaps)
        nodes.Add(&AddNode(gap));
    linkFacingGaps(objects, nodes);
    linkGapsOfAdjacentRows(nodes);
}

// The search for gaps once more, with x and y exchanged, among the top rows of the gaps. Objects only stand in the way.
void CWhiteRectsGraph::linkFacingGaps(const Vtl::CArray<CSeparatedObject>& objects, const CNodes& nodes)
{
    struct CBlock {
        CSRect Rect;
        CWhiteRectsGraphNode* Node; // null: an object
        const CSRect& GetRect() const { return Rect; }
    };
    Vtl::CArray<CBlock> blocks;
    for (const CSeparatedObject& object : objects)
        blocks.Add({Transposed(object.GetRect()), nullptr});
    for (CWhiteRectsGraphNode* node : nodes) {
        const CSRect& gap = node->GetRect();
        blocks.Add({Transposed({gap.left, gap.top, gap.right, gap.top + 1}), node});
    }
    for (const auto& [rect, upper, lower] : FindWhiteRects(blocks)) {
        if (upper->Node != nullptr && lower->Node != nullptr)
            AddEdge(*upper->Node, *lower->Node);
    }
}

// Top rows that touch have no gap between them.
void CWhiteRectsGraph::linkGapsOfAdjacentRows(CNodes nodes)
{
    Vtl::QuickSort(nodes, ByTop);
    const auto getTop = [](const CWhiteRectsGraphNode* node) -> int { return node->GetRect().top; };
    for (CWhiteRectsGraphNode* upper : nodes) {
        for (CWhiteRectsGraphNode* lower : std::ranges::equal_range(nodes, getTop(upper) + 1, {}, getTop)) {
            if (GetHorzOverlap(upper->GetRect(), lower->GetRect()) > 0)
                AddEdge(*upper, *lower);
        }
    }
}

}
