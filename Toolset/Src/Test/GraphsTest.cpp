#include "Toolset/Src/Geometry/ShortLine.h"
#include "Toolset/Src/Graphs/DelaunayTriangulation.h"
#include "Toolset/Src/Graphs/SimpleGraph.h"
#include "Toolset/Src/Graphs/VoronoiDiagram.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <random>

using namespace Velmora;

namespace {

struct CTown : CSimpleGraphNode<CTown> {};

// A small spread makes many points equal, collinear or cocircular.
Vtl::CArray<CSPoint> scatter(int count, int spread, unsigned seed)
{
    std::mt19937 random(seed);
    Vtl::CArray<CSPoint> points;
    for (int i = 0; i < count; ++i) {
        const int x = random() % spread;
        points.Add(CSPoint(x, random() % spread));
    }
    return points;
}

double getDistance(CSPoint a, CSPoint b)
{
    return std::hypot(a.x - b.x, a.y - b.y);
}

}

TEST(SimpleGraph, ANodeTakesItsEdgesWithIt)
{
    CSimpleGraph<CTown> graph;
    CTown &a = graph.AddNode(), &b = graph.AddNode(), &c = graph.AddNode();
    graph.AddEdge(a, b);
    auto& first = graph.AddEdge(a, c);
    const auto& second = graph.AddEdge(a, c);
    graph.AddEdge(b, b);
    graph.AddEdge(b, c);
    EXPECT_EQ(a.FindOutEdgeTo(c), &first);
    EXPECT_EQ(c.FindOutEdgeTo(a), nullptr);

    graph.DeleteNode(b);
    graph.DeleteEdge(first);
    EXPECT_EQ(a.Next(), &c);
    EXPECT_EQ(a.GetOutEdges().Size(), 1);
    ASSERT_EQ(c.GetInEdges().Size(), 1);
    EXPECT_EQ(c.GetInEdges()[0], &second);
}

TEST(ShortLine, TellsSidesFromEndToEndOfThePlane)
{
    const Quillon::CShortLine line({-32768, -32768}, {32767, 32767});
    EXPECT_EQ(line.GetSide({-32768, 32767}), 1);
    EXPECT_EQ(line.GetSide({5, 5}), 0);
    EXPECT_EQ(line.GetSide({1, 0}), -1);
}

TEST(DelaunayTriangulation, NoCircleHoldsAPointAndNoFaceIsFlat)
{
    for (const int spread : {1, 3, 12, 32767}) {
        SCOPED_TRACE(spread);
        CDelaunayTriangulation triangulation;
        triangulation.InsertPoints(scatter(120, spread, 1));
        int count = 0;
        for (const auto& vertex : triangulation.GetVertices()) {
            count += vertex.Multiplicity;
            const auto* face = vertex.Face;
            do {
                const auto [a, b, c] = face->Vertices;
                ASSERT_EQ(GetOrientation(a->Point, b->Point, c->Point), 1);
                for (const auto& other : triangulation.GetVertices())
                    ASSERT_FALSE(IsInCircle(a->Point, b->Point, c->Point, other.Point));
                face = face->GetNextAround(vertex);
            } while (face != vertex.Face);
        }
        EXPECT_EQ(count, 120);
    }
}

TEST(VoronoiDiagram, TwoSitesShareTheirBisector)
{
    const CVoronoiDiagram diagram({0, 0, 101, 51}, {{10, 20}, {30, 20}, {10, 20}});
    EXPECT_TRUE(diagram.GetCellEdges(2).empty());
    for (const auto& [site, neighbour] : {std::pair(0, 1), {1, 0}}) {
        const auto edges = diagram.GetCellEdges(site);
        ASSERT_EQ(edges.size(), 1u);
        EXPECT_EQ(edges[0].Neighbour, neighbour);
        EXPECT_EQ(edges[0].First, CSPoint(20, 0));
        EXPECT_EQ(edges[0].Second, CSPoint(20, 50));
    }
    EXPECT_EQ(ThrownError([] { CVoronoiDiagram({0, 0, 9, 9}, {{9, 0}}); }), "InternalError");
}

TEST(VoronoiDiagram, NoSiteIsNearerToAnEdgeThanItsOwn)
{
    constexpr double rounding = 1.5; // pixels
    for (unsigned seed = 0; seed < 20; ++seed) {
        const Vtl::CArray<CSPoint> sites = scatter(3 + 5 * seed, 2000, seed);
        const CVoronoiDiagram diagram({0, 0, 2000, 2000}, sites);
        for (int i = 0; i < sites.Size(); ++i) {
            const CSPoint site = sites[i];
            EXPECT_FALSE(diagram.GetCellEdges(i).empty());
            for (const CVoronoiEdge& edge : diagram.GetCellEdges(i)) {
                for (const CSPoint end : {edge.First, edge.Second}) {
                    ASSERT_TRUE(Intersects({0, 0, 2000, 2000}, {end.x, end.y, end.x + 1, end.y + 1})) << end;
                    for (const CSPoint other : sites)
                        ASSERT_LT(getDistance(end, site), getDistance(end, other) + rounding) << seed << " " << end;
                }
            }
        }
    }
}
