/*
 * Checks how arcs are stored and found by their first node, and which arcs the graph refuses.
 */
#include "Platform/Tools/LdGraph.h"

#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

namespace {

struct CArc {
    int from, to;
    int GetFrom() const { return from; }
    int GetTo() const { return to; }
};
using CGraph = Tvo::CLdGraph<CArc>;

void addArc(CGraph& graph, int from, int to)
{
    graph.AddArc(Vtl::CPtrOwner<CArc>(new CArc{from, to}));
}

}

TEST(LdGraph, Arcs)
{
    // A negative first node shows that nodes are shifted: -1 has index 0.
    CGraph graph(-1, 3);
    addArc(graph, -1, 3);
    addArc(graph, -1, 0);
    addArc(graph, 2, 3);
    EXPECT_EQ(graph.GetLast(), 3);
    EXPECT_EQ(graph.GetOutgoingArcsCount(-1), 2);
    EXPECT_EQ(graph.GetOutgoingArc(-1, 1)->GetTo(), 0);
    EXPECT_EQ(graph.GetOutgoingArcsCount(3), 0);
    EXPECT_TRUE(graph.HasArc(-1, 0));
    EXPECT_FALSE(graph.HasArc(0, 3));
}

TEST(LdGraph, ImpossibleArcs)
{
    CGraph graph(0, 3);
    // The first two fail for not leading forward, those to 4 for passing the last node; -1 to 2
    // passes both checks and fails at the array index.
    const struct {
        int from, to;
    } cases[] = {{1, 1}, {2, 1}, {-1, 2}, {1, 4}, {3, 4}};
    for (const auto& [from, to] : cases)
        EXPECT_EQ(ThrownError([&] { addArc(graph, from, to); }), "InternalError") << from << " to " << to;
}
