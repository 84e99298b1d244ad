#include "MultiColumn/DivisionGraph/DijkstraPathFinder.h"
#include "MultiColumn/DivisionGraph/DivisionGraphCreator.h"
#include "MultiColumn/DivisionGraph/DivisionGraphTools.h"
#include "MultiColumn/DivisionGraph/WordAdjacencyGraph.h"

#include <gtest/gtest.h>

namespace Velmora {

namespace {

Vtl::CPtr<CDivisionWords> makeWords(const std::vector<std::vector<Vtl::CRect>>& shapes)
{
    const Vtl::CPtr<CDivisionWords> words = new CDivisionWords;
    for (const auto& rects : shapes)
        words->Add(new CDivisionWord(
            Image::CreateRegionFromRects(Vtl::CArray<Vtl::CRect>(rects.begin(), rects.end())), DWK_TextWord));
    return words;
}

// Each boundary once: its ends, and the numbers of its words.
using CBoundary = std::tuple<CSPoint, CSPoint, std::set<int>>;
std::vector<CBoundary> getBoundaries(const CDivisionGraph& graph, const CDivisionWords& words)
{
    const auto numberOf = [&](const CDivisionWord& word) {
        return static_cast<int>(std::ranges::find(words, &word, [](const auto& w) { return &*w; }) - words.begin());
    };
    std::vector<CBoundary> boundaries;
    for (const CDivisionGraphNode* node = graph.GetFirstNode(); node != nullptr; node = node->Next()) {
        for (const auto& edge : node->GetOutEdges()) {
            EXPECT_EQ(&GetOppositeEdge(GetOppositeEdge(*edge)), edge.get()) << "two edges between the same nodes";
            if (edge->IsForward())
                boundaries.emplace_back(node->Point, edge->GetTarget().Point,
                    std::set{numberOf(edge->FirstWord), numberOf(edge->SecondWord)});
        }
    }
    return boundaries;
}

// Nodes by letters, boundaries by the letters of their ends, with the penalty of the whole length.
struct CDrawnGraph {
    CDivisionGraph Graph;
    std::map<char, CDivisionGraphNode*> Nodes;

    CDrawnGraph(const std::vector<std::pair<std::string, int>>& boundaries)
    {
        for (const auto& [ends, penalty] : boundaries) {
            Graph.AddEdgePair(getNode(ends[0]), getNode(ends[1]), word, word);
            for (const std::string& way : {ends, std::string{ends[1], ends[0]}})
                Nodes[way[0]]->FindOutEdgeTo(*Nodes[way[1]])->SetPenalty(penalty);
        }
    }
    CDivisionNodes Get(const std::string& letters) const
    {
        CDivisionNodes nodes;
        for (const char letter : letters)
            nodes.Add(Nodes.at(letter));
        return nodes;
    }
    std::string Describe(const CDivisionPath& path) const
    {
        std::string letters;
        for (const CDivisionGraphNode* const node : GetPathNodes(path))
            letters += std::ranges::find(Nodes, node, [](const auto& item) { return item.second; })->first;
        return letters;
    }

private:
    // All in one place, so that the length of every edge is 2.
    CDivisionGraphNode& getNode(char letter)
    {
        auto& node = Nodes[letter];
        if (node == nullptr)
            node = &Graph.AddNode(CSPoint());
        return *node;
    }
    CDivisionWord word{CSRect(0, 0, 10, 10), DWK_TextWord};
};

}

TEST(DivisionGraph, Boundaries)
{
    const struct {
        const char* what;
        std::vector<std::vector<Vtl::CRect>> words;
        std::vector<CBoundary> boundaries;
    } cases[] = {
        {"nothing", {}, {}},
        {"one word", {{{0, 0, 50, 20}}}, {}},
        {"a clean gap is one edge", {{{0, 0, 30, 300}}, {{61, 0, 90, 300}}}, {{{45, 0}, {45, 299}, {0, 1}}}},
        {"words less than a step high", {{{0, 0, 100, 9}}, {{0, 40, 100, 49}}}, {{{10, 24}, {90, 24}, {0, 1}}}},
        {"a word in a frame",
            {{{0, 0, 200, 2}, {0, 198, 200, 200}, {0, 0, 2, 200}, {198, 0, 200, 200}}, {{90, 90, 110, 110}}}, {}},
    };
    for (const auto& [what, shapes, boundaries] : cases) {
        SCOPED_TRACE(what);
        const Vtl::CPtr<CDivisionWords> words = makeWords(shapes);
        EXPECT_EQ(getBoundaries(*CreateDivisionGraph(*words, 10), *words), boundaries);
    }
}

}
