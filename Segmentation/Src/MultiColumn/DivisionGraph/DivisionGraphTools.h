#pragma once

#include "MultiColumn/DivisionGraph/DivisionGraph.h"
#include "Platform/Vantle/EnumSet.h"
#include "Platform/Vantle/HashTable.h"
#include "Toolset/Src/Geometry/Sides.h"

#include <span>

namespace Velmora {

// There must be one.
CDivisionGraphEdge& GetOppositeEdge(const CDivisionGraphEdge& edge);
CDivisionNodes GetPathNodes(const CDivisionPath& path); // from its start to its end
using CDivisionNodesSet = Vtl::CHashTable<const CDivisionGraphNode*>;
CDivisionNodesSet GetPathNodesSet(const CDivisionPath& path);
// The edges that leave the path on one side, as seen when travelling along it; at its two ends, all that leave it. An
// edge straight ahead lies on the right.
CDivisionPath CollectPathSideEdges(const CDivisionPath& path, bool isLeft);
// The median of the nodes whose x lies in the interval. -1: there is none.
int GetPathsMedianX(std::span<const CDivisionPath> paths, CSInterval interval);

// Towards which sides a boundary may not be travelled. Right and down include edges that don't move at all in that
// direction. Left and right count between lines, up and down between words side by side; nothing else is affected.
using CDivisionDirections = Vtl::CEnumSet<TSide>;

// A part of a division graph, copied so that a search sees nothing else; it knows which node stands for which. Words
// and penalties are the same.
class CDivisionSubgraph {
public:
    CDivisionGraph Graph; // edges may be deleted, nodes may not

    // Both edges of a boundary, but for those with an excluded direction. The nodes come in any case.
    void CopyEdgePair(const CDivisionGraphEdge& edge, CDivisionDirections excluded = {});

    CDivisionNodes FindCopies(const CDivisionNodes& nodes) const; // nodes without a copy are left out
    // Every edge of the path must be there.
    CDivisionPath GetCopy(const CDivisionPath& original) const;
    CDivisionPath GetOriginal(const CDivisionPath& copy) const;
    const CDivisionGraphNode& GetOriginal(const CDivisionGraphNode& copy) const { return *originals[&copy]; }

private:
    CDivisionGraphNode& getOrCreateCopy(const CDivisionGraphNode& original);

    Vtl::CMap<const CDivisionGraphNode*, CDivisionGraphNode*> copies;
    Vtl::CMap<const CDivisionGraphNode*, const CDivisionGraphNode*> originals;
};

}
