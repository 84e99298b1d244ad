/*
 * Turns the edges of a division graph into lists of neighbouring words and walks over them to find
 * which words hang together. Words are handled as indices: three containers, for words, indices
 * and neighbours, grow in step while the graph is built and stay unchanged afterwards. Each query
 * makes a walk of its own, which first notes the steps that the paths forbid and then spreads from
 * its starting words. Because a walk remembers what it has met, groups from one walk don't
 * overlap.
 */
#include "MultiColumn/DivisionGraph/WordAdjacencyGraph.h"

#include <unordered_set>

namespace Velmora {

// Goes from word to word, but across no path. Each word is met once.
class CWordAdjacencyGraph::CWalk {
public:
    CWalk(const CWordAdjacencyGraph& graph, std::span<const CDivisionPath> paths)
        : graph(graph), wasMet(graph.words.size()), isAtPath(graph.words.size())
    {
        for (const CDivisionPath& path : paths) {
            for (const CDivisionGraphEdge* const edge : path) {
                const int first = graph.indices[&edge->FirstWord], second = graph.indices[&edge->SecondWord];
                isAtPath[first] = isAtPath[second] = true;
                // Neighbours are listed at both words, so the step has to be barred in both
                // directions. Only this direct step is barred: the two words can still be joined
                // by a way round the end of the path.
                cuts.insert({keyOf(first, second), keyOf(second, first)});
            }
        }
    }

    // Adds the words that can be reached from this one, itself included.
    void Collect(int start, CDivisionWordPointers& group)
    {
        Vtl::CArray<int> open{start};
        while (!open.empty()) {
            const int word = open.back();
            open.pop_back();
            // Words are marked when they are taken out, not when they are put in, so one may wait
            // here several times. This test also makes a start that was met earlier add nothing.
            if (wasMet[word])
                continue;
            wasMet[word] = true;
            group.Add(graph.words[word]);
            for (const int neighbour : graph.neighbours[word])
                if (!wasMet[neighbour] && !isCut(word, neighbour))
                    open.Add(neighbour);
        }
    }

private:
    // Words 2 and 5 give 2 * 2^32 + 5, the reverse step 5 * 2^32 + 2. Indices aren't negative, so
    // the lower half can't spill into the upper one.
    static long long keyOf(int word, int neighbour) { return static_cast<long long>(word) << 32 | neighbour; }
    bool isCut(int word, int neighbour) const
    {
        // The flags spare the lookup for words away from the paths. Both being set isn't enough,
        // as the words may belong to different edges.
        return isAtPath[word] && isAtPath[neighbour] && cuts.contains(keyOf(word, neighbour));
    }

    const CWordAdjacencyGraph& graph;
    std::vector<char> wasMet, isAtPath; // by word
    std::unordered_set<long long> cuts;
};

CWordAdjacencyGraph::CWordAdjacencyGraph(const CDivisionGraph& graph)
{
    const auto getIndex = [&](const CDivisionWord& word) {
        if (const int* const index = indices.Find(&word))
            return *index;
        words.Add(&word);
        neighbours.emplace_back();
        indices.Set(&word, words.Size() - 1);
        return words.Size() - 1;
    };
    for (const CDivisionGraphNode* const node : graph.GetNodes()) {
        for (const auto& edge : node->GetOutEdges()) {
            const int first = getIndex(edge->FirstWord), second = getIndex(edge->SecondWord);
            // A frame around the page has thousands of neighbours: ask the other word.
            const auto [fewer, other] = neighbours[first].Size() < neighbours[second].Size() ? std::pair(first, second)
                                                                                             : std::pair(second, first);
            // Two words can share several edges but are listed once. Neighbourhood is mutual, so
            // the shorter list gives the same answer as the longer one.
            if (std::ranges::find(neighbours[fewer], other) != neighbours[fewer].end())
                continue;
            neighbours[first].Add(second);
            neighbours[second].Add(first);
        }
    }
}

CDivisionWordPointers CWordAdjacencyGraph::GetNeighbours(const CDivisionWord& word) const
{
    CDivisionWordPointers found;
    for (const int neighbour : neighbours[indices[&word]])
        found.Add(words[neighbour]);
    return found;
}

Vtl::CArray<CDivisionWordPointers> CWordAdjacencyGraph::FindGroups(std::span<const CDivisionPath> paths) const
{
    CWalk walk(*this, paths);
    Vtl::CArray<CDivisionWordPointers> groups;
    for (int word = 0; word < words.Size(); ++word) {
        CDivisionWordPointers group;
        // A word that an earlier group took in leaves the group empty, and no group is added for
        // it.
        walk.Collect(word, group);
        if (!group.empty())
            groups.Add(std::move(group));
    }
    return groups;
}

CDivisionWordPointers CWordAdjacencyGraph::CollectConnectedWords(
    const CDivisionWordPointers& starts, std::span<const CDivisionPath> paths) const
{
    CWalk walk(*this, paths);
    CDivisionWordPointers connected;
    for (const CDivisionWord* const start : starts)
        walk.Collect(indices[start], connected);
    return connected;
}

}
