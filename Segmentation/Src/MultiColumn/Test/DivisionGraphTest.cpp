/*
 * Checks the graph of boundaries between words and the tools that work on it. CreateDivisionGraph
 * turns words into nodes and pairs of opposite edges, and the first tests compare these with
 * points and counts worked out by hand. The tests of paths, sides and directions add their nodes
 * and edges one by one instead, so that costs and places are known. The last test cuts a created
 * graph along a gutter and looks at which words stay connected.
 */
#include "MultiColumn/DivisionGraph/DijkstraPathFinder.h"
#include "MultiColumn/DivisionGraph/DivisionGraphCreator.h"
#include "MultiColumn/DivisionGraph/DivisionGraphTools.h"
#include "MultiColumn/DivisionGraph/WordAdjacencyGraph.h"
#include "Toolset/Src/Geometry/Rects.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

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
    // Words are told apart by address, so the list has to be the one the graph was made from.
    const auto numberOf = [&](const CDivisionWord& word) {
        return static_cast<int>(std::ranges::find(words, &word, [](const auto& w) { return &*w; }) - words.begin());
    };
    std::vector<CBoundary> boundaries;
    for (const CDivisionGraphNode* const node : graph.GetNodes()) {
        for (const auto& edge : node->GetOutEdges()) {
            EXPECT_EQ(&GetOppositeEdge(GetOppositeEdge(*edge)), edge.get()) << "two edges between the same nodes";
            if (edge->IsForward())
                boundaries.emplace_back(node->Point, edge->GetTarget().Point,
                    std::set{numberOf(edge->FirstWord), numberOf(edge->SecondWord)});
        }
    }
    return boundaries;
}

// Nodes are letters, boundaries the letters of their ends. A way along one costs twice its penalty.
class CLetteredGraph {
public:
    explicit CLetteredGraph(const std::vector<std::pair<std::string, int>>& boundaries)
    {
        for (const auto& [ends, penalty] : boundaries) {
            // Both sides get the same word, as the words play no part in these tests. The penalty
            // is set right away, while the new edges are still the last ones of their nodes.
            graph.AddEdgePair(getNode(ends[0]), getNode(ends[1]), word, word);
            for (CDivisionGraphNode* const node : {nodes[ends[0]], nodes[ends[1]]})
                node->GetOutEdges().back()->SetPenalty(penalty);
        }
    }

    // Keeps the order of the letters, which decides between equally near targets; a letter that is
    // in no boundary throws.
    CDivisionNodes GetNodes(const std::string& letters) const
    {
        CDivisionNodes found;
        for (const char letter : letters)
            found.Add(nodes.at(letter));
        return found;
    }
    std::string GetLetters(const CDivisionPath& path) const
    {
        std::string letters;
        for (const CDivisionGraphNode* const node : GetPathNodes(path))
            letters += std::ranges::find(nodes, node, [](const auto& item) { return item.second; })->first;
        return letters;
    }

private:
    CDivisionGraphNode& getNode(char letter)
    {
        auto& node = nodes[letter];
        if (node == nullptr)
            node = &graph.AddNode(CSPoint());
        return *node;
    }

    // Edges refer to their words, so the word is declared before the graph and outlives it.
    const CDivisionWord word{CSRect(0, 0, 10, 10), DWK_TextWord};
    CDivisionGraph graph;
    std::map<char, CDivisionGraphNode*> nodes;
};

}

TEST(DivisionGraph, Boundaries)
{
    // Right and bottom values lie just outside a word. The gap from 30 to 61 therefore has its
    // middle at 45 and its last row at 299, and the gap from 9 to 40 has its middle at 24. A word
    // alone has no boundary, and neither has one closed in by a frame.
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

// A word in a gap has a way on either side of it, between the same ends; no node may have two edges to another.
TEST(DivisionGraph, WaysAroundAWord)
{
    // Words 0 and 1 meet above the small word and again below it, which makes two boundaries. The
    // ways to the left and right of it would join the same two nodes, so one of them gets a node
    // in between: 2 + 1 + 2 boundaries and 4 + 1 nodes.
    const Vtl::CPtr<CDivisionWords> words = makeWords({{{0, 0, 30, 300}}, {{90, 0, 120, 300}}, {{50, 140, 70, 160}}});
    const auto graph = CreateDivisionGraph(*words, 10);
    const std::vector<CBoundary> boundaries = getBoundaries(*graph, *words);
    EXPECT_EQ(std::ranges::count(boundaries, std::set{0, 1}, [](const CBoundary& b) { return std::get<2>(b); }), 2);
    EXPECT_EQ(boundaries.size(), 5u); // one of the ways is in two pieces
    EXPECT_EQ(graph->GetNodesCount(), 5);
}

TEST(DivisionGraph, ShortestPaths)
{
    // A length is twice the sum of the penalties: acb costs 2 * (5 + 5) = 20, less than the 40 of
    // ab. A penalty of -1 closes a boundary, and a length of -1 means that no target was reached.
    // Where b, c and d are all at 10, the path stops at b, the first on the way, although d is the
    // first in the list.
    const struct {
        const char* what;
        std::vector<std::pair<std::string, int>> boundaries;
        std::string targets; // from the node a
        int length;
        std::string path;
    } cases[] = {
        {"a cheap way round", {{"ab", 20}, {"ac", 5}, {"cb", 5}}, "b", 20, "acb"},
        {"a closed boundary", {{"ab", -1}, {"ac", 50}, {"cb", 50}}, "b", 200, "acb"},
        {"no way", {{"ab", 1}, {"cd", 1}}, "cd", -1, ""},
        {"no target", {{"ab", 1}}, "", -1, ""},
        {"the start is a target", {{"ab", 0}}, "ba", 0, ""},
        {"the first of equally near targets", {{"ab", 5}, {"ac", 5}}, "cb", 10, "ac"},
        {"from target to target at no cost", {{"ab", 5}, {"bc", 0}, {"cd", 0}}, "dcb", 10, "ab"},
        {"the way that was found first", {{"ab", 5}, {"ac", 5}, {"cd", 5}, {"bd", 5}}, "d", 20, "abd"},
    };
    for (const auto& [what, boundaries, targets, length, path] : cases) {
        SCOPED_TRACE(what);
        const CLetteredGraph graph(boundaries);
        const CDivisionGraphNode& start = *graph.GetNodes("a")[0];
        // The second finder looks for ways that lead to the start. A boundary costs the same in
        // both directions here, so the length must be equal and the letters reversed.
        CDijkstraPathFinder finder(start), backwardFinder(start, CDijkstraPathFinder::D_ToNode);
        for (int i = 0; i < 2; ++i) { // a second question finds the search far on
            const CShortestPath found = finder.FindShortestPath(graph.GetNodes(targets));
            EXPECT_EQ(found.Length, length);
            EXPECT_EQ(graph.GetLetters(found.Path), path);
            const CShortestPath back = backwardFinder.FindShortestPath(graph.GetNodes(targets));
            EXPECT_EQ(back.Length, length);
            EXPECT_EQ(graph.GetLetters(back.Path), std::string(path.rbegin(), path.rend()));
        }
    }
}

TEST(DivisionGraph, PathSides)
{
    const CDivisionWord word({0, 0, 10, 10}, DWK_TextWord);
    CDivisionGraph graph;
    CDivisionGraphNode& middle = graph.AddNode(CSPoint(10, 10));
    std::map<char, CDivisionGraphNode*> around;
    for (const auto& [letter, point] :
        std::map<char, CSPoint>{{'n', {10, 0}}, {'e', {20, 10}}, {'s', {10, 20}}, {'w', {0, 10}}}) {
        around[letter] = &graph.AddNode(point);
        graph.AddEdgePair(middle, *around[letter], word, word);
    }
    // Sides are seen in the direction of travel, with y growing downwards: on the way from n to s,
    // e is on the left. On the turn from w to s, both e and n are on the left and nothing is on
    // the right.
    const struct {
        const char* way;
        std::string left, right;
    } cases[] = {
        {"ns", "e", "w"}, {"sn", "w", "e"}, {"we", "n", "s"}, {"ws", "en", ""}, {"sw", "", "en"}, {"ne", "", "sw"}};
    for (const auto& [way, left, right] : cases) {
        SCOPED_TRACE(way);
        const CDivisionPath path{around[way[0]]->FindOutEdgeTo(middle), middle.FindOutEdgeTo(*around[way[1]])};
        for (const bool isLeft : {true, false}) {
            std::string letters;
            // The letters follow the order of the returned edges, so the cases fix that order as
            // well.
            for (const CDivisionGraphEdge* const edge : CollectPathSideEdges(path, isLeft))
                for (const auto& [letter, node] : around)
                    letters += node == &edge->GetTarget() ? std::string(1, letter) : "";
            EXPECT_EQ(letters, isLeft ? left : right);
        }
    }
    // A path that ends in the middle has no sides there.
    EXPECT_EQ(CollectPathSideEdges({around['n']->FindOutEdgeTo(middle)}, true).Size(), 3);
}

// Boundaries between words side by side, or above each other, that may not be travelled in every direction.
TEST(DivisionGraph, SubgraphWithDirections)
{
    const CDivisionWord left({0, 0, 10, 50}, DWK_TextWord), right({20, 0, 30, 50}, DWK_TextWord),
        below({0, 60, 30, 70}, DWK_TextWord);
    // The two numbers are the edges that remain from the start and from the end. With S_Bottom
    // excluded, a gutter keeps only its way up. A sideways step in a gutter is dropped in both
    // directions by S_Bottom but not by S_Left and S_Right. Between lines, S_Left drops the way
    // back, while S_Top leaves the way there, although it rises by one.
    const struct {
        const char* what;
        CSPoint from, to;
        const CDivisionWord& other;
        CDivisionDirections excluded;
        int there, back; // edges
    } cases[] = {
        {"all", {15, 0}, {15, 49}, right, {}, 1, 1},
        {"not down", {15, 0}, {15, 49}, right, S_Bottom, 0, 1},
        {"not up", {15, 0}, {15, 49}, right, S_Top, 1, 0},
        {"sideways counts as down", {12, 9}, {17, 9}, right, S_Bottom, 0, 0},
        {"left and right don't count in a gutter", {12, 9}, {17, 9}, right, {S_Left, S_Right}, 1, 1},
        {"not left between lines", {0, 55}, {30, 54}, below, {S_Left, S_Top, S_Bottom}, 1, 0},
    };
    for (const auto& [what, from, to, other, excluded, there, back] : cases) {
        SCOPED_TRACE(what);
        CDivisionGraph graph;
        CDivisionGraphNode &start = graph.AddNode(from), &end = graph.AddNode(to);
        graph.AddEdgePair(start, end, left, other);
        CDivisionSubgraph subgraph;
        subgraph.CopyEdgePair(*start.GetOutEdges()[0], excluded);
        // Both nodes are expected to have copies even where no edge was let through.
        const CDivisionNodes copies = subgraph.FindCopies({&start, &end});
        ASSERT_EQ(copies.Size(), 2);
        EXPECT_EQ(copies[0]->GetOutEdges().Size(), there);
        EXPECT_EQ(copies[1]->GetOutEdges().Size(), back);
        if (there == 1) {
            const CDivisionPath path{start.GetOutEdges()[0]};
            // Copying a path and going back to the original has to give the same edges.
            EXPECT_EQ(subgraph.GetCopy(path)[0], copies[0]->GetOutEdges()[0]);
            EXPECT_EQ(subgraph.GetOriginal(subgraph.GetCopy(path)), path);
        }
    }
}

TEST(DivisionGraph, GroupsOfWords)
{
    // Two columns of two lines.
    const Vtl::CPtr<CDivisionWords> words =
        makeWords({{{0, 0, 100, 20}}, {{0, 40, 100, 60}}, {{140, 0, 240, 20}}, {{140, 40, 240, 60}}});
    const auto graph = CreateDivisionGraph(*words, 10);
    const CWordAdjacencyGraph adjacency(*graph);
    CDivisionPath gutter, allBoundaries;
    for (const CDivisionGraphNode* const node : graph->GetNodes()) {
        for (const auto& edge : node->GetOutEdges()) {
            allBoundaries.Add(edge);
            // Words without common columns stand on different sides of the gutter. The edges of
            // all nodes are walked, so both directions of such a boundary are collected.
            if (!Intersects(GetColumns(edge->FirstWord.GetRect()), GetColumns(edge->SecondWord.GetRect())))
                gutter.Add(edge);
        }
    }
    const auto getGroups = [&](const CDivisionPaths& paths) {
        std::set<std::set<const CDivisionWord*>> groups;
        for (const CDivisionWordPointers& group : adjacency.FindGroups(paths))
            groups.emplace(group.begin(), group.end());
        return groups;
    };
    const CDivisionWord *a = (*words)[0], *b = (*words)[1], *c = (*words)[2], *d = (*words)[3];
    // Without cuts the four words hang together, the gutter parts the columns, and with all
    // boundaries cut each word stands alone.
    EXPECT_EQ(getGroups({}), (std::set<std::set<const CDivisionWord*>>{{a, b, c, d}}));
    EXPECT_EQ(getGroups({gutter}), (std::set<std::set<const CDivisionWord*>>{{a, b}, {c, d}}));
    EXPECT_EQ(getGroups({allBoundaries}).size(), 4u);
    // Order counts here: the word asked about comes first, then the one reached from it without
    // crossing the gutter.
    EXPECT_EQ(adjacency.CollectConnectedWords({d}, CDivisionPaths{gutter}), (CDivisionWordPointers{d, c}));
}

}
