#pragma once

#include "MultiColumn/DivisionGraph/DivisionGraph.h"
#include "Platform/Vantle/HashTable.h"

#include <span>

namespace Velmora {

// Which words are neighbours across the white of a division graph. Borders and cuts part them into groups. Asking for
// a word that borders on no other is an internal error.
class CWordAdjacencyGraph {
public:
    explicit CWordAdjacencyGraph(const CDivisionGraph& graph);

    // In the order in which the division graph has them.
    CDivisionWordPointers GetNeighbours(const CDivisionWord& word) const;

    // The words that hang together without a step across any of the paths; groups and words in the order in which they
    // are met.
    Vtl::CArray<CDivisionWordPointers> FindGroups(std::span<const CDivisionPath> paths) const;
    // All words of the groups that hold any of these.
    CDivisionWordPointers CollectConnectedWords(
        const CDivisionWordPointers& starts, std::span<const CDivisionPath> paths) const;

private:
    class CWalk;

    CDivisionWordPointers words;
    Vtl::CMap<const CDivisionWord*, int> indices;
    Vtl::CArray<Vtl::CArray<int>> neighbours; // of each word, as indices
};

}
