#pragma once

#include "Platform/Vantle/List.h"

#include <algorithm>

// A directed graph whose nodes and edges carry whatever their classes add:
//     struct CRoad;
//     struct CTown : CSimpleGraphNode<CTown, CRoad> { int People = 0; };
//     struct CRoad : CSimpleGraphEdge<CTown> { int Length = 0; };
//     CSimpleGraph<CTown, CRoad> map;
// The graph owns both, keeps them in the order of adding and never moves them.

namespace Velmora {

template<class TNode, class TEdge>
class CSimpleGraph;

template<class TNode>
class CSimpleGraphEdge {
public:
    TNode& GetSource() const { return *source; }
    TNode& GetTarget() const { return *target; }

private:
    template<class, class>
    friend class CSimpleGraph;

    TNode* source = nullptr;
    TNode* target = nullptr;
};

template<class TNode, class TEdge = CSimpleGraphEdge<TNode>>
class CSimpleGraphNode : public Vtl::CListNode<TNode> {
public:
    const Vtl::CPointerArray<TEdge>& GetOutEdges() const { return outEdges; }
    const Vtl::CArray<TEdge*>& GetInEdges() const { return inEdges; }
    // The first one; null: none.
    TEdge* FindOutEdgeTo(const TNode& target) const
    {
        const auto edge = std::ranges::find(outEdges, &target, [](const auto& edge) { return &edge->GetTarget(); });
        return edge == outEdges.end() ? nullptr : edge->get();
    }

private:
    friend class CSimpleGraph<TNode, TEdge>;

    Vtl::CPointerArray<TEdge> outEdges;
    Vtl::CArray<TEdge*> inEdges;
};

template<class TNode, class TEdge = CSimpleGraphEdge<TNode>>
class CSimpleGraph {
public:
    TNode* GetFirstNode() const { return nodes.First(); } // null: none; the others follow by Next
    int GetNodesCount() const { return nodes.Size(); }

    // The last arguments are those of the constructor. Two nodes may have several edges.
    template<class... TArguments>
    TNode& AddNode(TArguments&&... arguments)
    {
        return *nodes.AddLast(std::make_unique<TNode>(std::forward<TArguments>(arguments)...));
    }
    template<class... TArguments>
    TEdge& AddEdge(TNode& source, TNode& target, TArguments&&... arguments)
    {
        TEdge& edge = *source.outEdges.emplace_back(std::make_unique<TEdge>(std::forward<TArguments>(arguments)...));
        edge.source = &source;
        edge.target = &target;
        target.inEdges.Add(&edge);
        return edge;
    }

    void DeleteEdge(TEdge& edge)
    {
        std::erase(edge.target->inEdges, &edge);
        auto& owners = edge.source->outEdges;
        owners.erase(std::ranges::find(owners, &edge, [](const auto& owner) { return owner.get(); }));
    }
    // With its edges.
    void DeleteNode(TNode& node)
    {
        while (!node.outEdges.empty())
            DeleteEdge(*node.outEdges.back());
        while (!node.inEdges.empty())
            DeleteEdge(*node.inEdges.back());
        nodes.Delete(&node);
    }

private:
    Vtl::CList<TNode> nodes;
};

}
