/*
 * Runs Dijkstra's algorithm piecemeal: Find takes nodes from the queue only until the way to the
 * wanted one is final, and the next question goes on from there. Each reached node remembers the
 * edge that led to it, and GetPath follows these edges back to the start. A search towards the
 * start node does the same over incoming edges. The order of the queue gives right answers only
 * because penalties that are in use are not negative.
 */
#include "MultiColumn/DivisionGraph/DijkstraPathFinder.h"

#include "Platform/Tools/PriorityQueue.h"

#include <unordered_map>

namespace Velmora {

namespace {

// The best way to a node so far.
struct CReachedNode {
    const CDivisionGraphNode& Node;
    const CDivisionGraphEdge* LastEdge; // null: the search starts here
    int Length;
    int QueuePosition = -1; // -1: the way is final

    bool IsFinal() const { return QueuePosition == -1; }
};

struct CIsNearer {
    bool operator()(const CReachedNode* a, const CReachedNode* b) const { return a->Length < b->Length; }
};

// Nodes learn their own place in the queue, so that reach can take one out without a search and
// IsFinal can tell whether it has left.
class CNodesQueue final : public Quillon::CPointerPriorityQueue<CReachedNode, CIsNearer> {
    void OnPositionChanged(CReachedNode* node, int position) override { node->QueuePosition = position; }
};

}

// Nodes leave the queue in the order of their distance; then their ways are final.
class CDijkstraPathFinder::CSearch {
public:
    CSearch(const CDivisionGraphNode& start, TDirection direction) : isBackwards(direction == D_ToNode)
    {
        reach(start, nullptr, 0);
    }

    // Null: there is no way.
    const CReachedNode* Find(const CDivisionGraphNode& node)
    {
        for (;;) {
            const auto found = reached.find(&node);
            if (found != reached.end() && found->second->IsFinal())
                return found->second;
            if (queue.IsEmpty())
                return nullptr;
            processNextNode();
        }
    }

    CDivisionPath GetPath(const CReachedNode& end) const
    {
        CDivisionPath path;
        // The walk leads from the found node to the start of the search. For A to B to C, a
        // forward search from A collects B-C, then A-B, and must reverse them; a backward search
        // from C begins at A and collects A-B, then B-C, which is the order of travel already.
        for (const CReachedNode* node = &end; node->LastEdge != nullptr;) {
            path.Add(node->LastEdge);
            node = reached.find(&(isBackwards ? node->LastEdge->GetTarget() : node->LastEdge->GetSource()))->second;
        }
        if (!isBackwards)
            std::ranges::reverse(path);
        return path;
    }

    const bool isBackwards;

private:
    void processNextNode()
    {
        // Ownership passes from the queue to the finished nodes, so the plain pointers in the map
        // stay valid.
        const CReachedNode& nearest = *finished.emplace_back(queue.Pop());
        const auto follow = [&](const CDivisionGraphEdge& edge) {
            // Edges of unknown penalty are passed over, so a node behind nothing but such edges is
            // never reached.
            if (const int penalty = edge.GetAbsolutePenalty(); penalty != -1)
                reach(isBackwards ? edge.GetSource() : edge.GetTarget(), &edge, nearest.Length + penalty);
        };
        if (isBackwards)
            std::ranges::for_each(nearest.Node.GetInEdges(), [&](const auto* edge) { follow(*edge); });
        else
            std::ranges::for_each(nearest.Node.GetOutEdges(), [&](const auto& edge) { follow(*edge); });
    }

    // Of equally long ways the first one stays.
    void reach(const CDivisionGraphNode& node, const CDivisionGraphEdge* edge, int length)
    {
        CReachedNode*& known = reached[&node];
        if (known == nullptr) {
            Vtl::CPtrOwner<CReachedNode> added(new CReachedNode{node, edge, length});
            known = added;
            queue.Push(std::move(added));
        } else if (length < known->Length) {
            // With no negative penalties, a node that has left the queue can't get a shorter way.
            Vtl::CheckInternal(!known->IsFinal());
            known->Length = length;
            known->LastEdge = edge;
            // The queue doesn't notice a changed length, so the node is taken out and put in
            // again. If A was reached at 50 and a way through B costs 10 + 20, A moves forward to
            // 30. At position 0 it is the nearest already and becoming nearer changes nothing.
            if (known->QueuePosition != 0)
                queue.Push(queue.RemoveAt(known->QueuePosition));
        }
    }

    CNodesQueue queue;
    Vtl::CPointerArray<CReachedNode> finished;
    std::unordered_map<const CDivisionGraphNode*, CReachedNode*> reached;
};

CDijkstraPathFinder::CDijkstraPathFinder(const CDivisionGraphNode& node, TDirection direction)
    : search(std::make_unique<CSearch>(node, direction))
{
}

CDijkstraPathFinder::~CDijkstraPathFinder() = default;

CShortestPath CDijkstraPathFinder::FindPath(const CDivisionGraphNode& other)
{
    const CReachedNode* const found = search->Find(other);
    return found != nullptr ? CShortestPath{found->Length, search->GetPath(*found)} : CShortestPath();
}

CShortestPath CDijkstraPathFinder::FindShortestPath(const CDivisionNodes& others)
{
    const CReachedNode* nearest = nullptr;
    for (const CDivisionGraphNode* const other : others) {
        const CReachedNode* const found = search->Find(*other);
        // The start itself wins even over an earlier node at the same length 0, and gives an empty
        // path.
        if (found != nullptr && (nearest == nullptr || found->Length < nearest->Length || found->LastEdge == nullptr))
            nearest = found;
    }
    if (nearest == nullptr)
        return {};
    const int length = nearest->Length;
    // Steps back over free edges while the node before is also one of the others. The length stays
    // the same, and Find answers at once since nodes on a final way are final themselves.
    while (nearest->LastEdge != nullptr && nearest->LastEdge->GetAbsolutePenalty() == 0) {
        const auto& previous = search->isBackwards ? nearest->LastEdge->GetTarget() : nearest->LastEdge->GetSource();
        if (std::ranges::find(others, &previous) == others.end())
            break;
        nearest = search->Find(previous);
    }
    return {length, search->GetPath(*nearest)};
}

}
