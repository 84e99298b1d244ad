#pragma once

#include "MultiColumn/DivisionGraph/DivisionGraph.h"

#include <memory>

namespace Velmora {

struct CShortestPath {
    int Length = -1;    // the sum of the absolute penalties; -1: there is no way
    CDivisionPath Path; // empty also if the target is the start

    explicit operator bool() const { return Length != -1; }
};

// The cheapest ways through a division graph from one node to others, or from others to it. Questions continue one
// search, which goes no further than their answers need. The graph must not change meanwhile.
class CDijkstraPathFinder {
public:
    enum TDirection { D_FromNode, D_ToNode };

    explicit CDijkstraPathFinder(const CDivisionGraphNode& node, TDirection direction = D_FromNode);
    ~CDijkstraPathFinder();

    // Always in the order of travel.
    CShortestPath FindPath(const CDivisionGraphNode& other);
    // To the nearest of these; of equally near ones, to the first. Where the path would go on at no cost from one of
    // them to another, it ends earlier.
    CShortestPath FindShortestPath(const CDivisionNodes& others);

private:
    class CSearch;

    const std::unique_ptr<CSearch> search;
};

}
