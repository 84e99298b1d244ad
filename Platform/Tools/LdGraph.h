#pragma once

#include "Platform/Vantle/Array.h"

#include <algorithm>
#include <utility>

namespace Tvo {

// A linear division graph: its nodes are places in a row, numbered first to last, an arc is a possible part from one
// place to a later one, and a path from the first node to the last divides the whole. It owns its arcs. TArc has
// int GetFrom() const and int GetTo() const. A node outside the graph is an internal error.
template<class TArc>
class CLdGraph {
public:
    CLdGraph(int first, int last) : first(first), outgoing(std::max(last - first + 1, 0)) {}
    virtual ~CLdGraph() = default;

    int GetFirst() const { return first; }
    int GetLast() const { return first + outgoing.Size() - 1; }
    // Arcs are numbered from 0 in the order in which they were added.
    int GetOutgoingArcsCount(int node) const { return outgoing[node - first].Size(); }
    TArc* GetOutgoingArc(int node, int i) const { return outgoing[node - first][i]; }
    bool HasArc(int from, int to) const
    {
        const auto& arcs = outgoing[from - first];
        return std::any_of(arcs.begin(), arcs.end(), [to](const TArc* arc) { return arc->GetTo() == to; });
    }

    // It must lead to a later node.
    void AddArc(Vtl::CPtrOwner<TArc> arc)
    {
        Vtl::CheckInternal(arc->GetFrom() < arc->GetTo() && arc->GetTo() <= GetLast());
        outgoing[arc->GetFrom() - first].Add(std::move(arc));
    }

private:
    int first;
    Vtl::CArray<Vtl::CPointerArray<TArc>> outgoing;
};

}
