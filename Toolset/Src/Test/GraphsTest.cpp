/*
 * Tests the graph structures and the plane geometry built on points. The graph test removes a node
 * and an edge and looks at what still hangs together. The triangulation and the Voronoi diagram
 * are checked on scattered points by their defining properties instead of stored results, with a
 * small hand-made diagram for the exact rules. The points come from fixed seeds, so a failure can
 * be repeated.
 */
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
        // Drawn in a statement of its own, because the order in which arguments are evaluated is
        // unspecified: with both draws in one call, x and y could change places from one compiler
        // to another.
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
    // A loop stands among both the outgoing and the incoming edges of its node, so deleting the
    // node has to cope with meeting it twice.
    graph.AddEdge(b, b);
    graph.AddEdge(b, c);
    // Of two parallel edges the one added first is found, and the direction matters.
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
    // The differences reach 65535 and their products exceed 32 signed bits, so the sign is right
    // only if they are computed in a wider type.
    const Quillon::CShortLine line({-32768, -32768}, {32767, 32767});
    EXPECT_EQ(line.GetSide({-32768, 32767}), 1);
    EXPECT_EQ(line.GetSide({5, 5}), 0);
    EXPECT_EQ(line.GetSide({1, 0}), -1);
}

TEST(DelaunayTriangulation, NoCircleHoldsAPointAndNoFaceIsFlat)
{
    // With a spread of 1 the points all coincide. Equal points share one vertex that counts them
    // in Multiplicity, which is why the sum must come to 120 again.
    for (const int spread : {1, 3, 12, 32767}) {
        SCOPED_TRACE(spread);
        CDelaunayTriangulation triangulation;
        triangulation.InsertPoints(scatter(120, spread, 1));
        int count = 0;
        for (const auto& vertex : triangulation.GetVertices()) {
            count += vertex.Multiplicity;
            const auto* face = vertex.Face;
            // Walks from face to face around the vertex until it is back at the first one. The
            // test comes last because the walk starts at the face where it ends.
            do {
                const auto [a, b, c] = face->Vertices;
                ASSERT_EQ(GetOrientation(a->Point, b->Point, c->Point), 1);
                // The corners of the face are among these vertices, so a point on the circle
                // itself must not count as inside.
                for (const auto& other : triangulation.GetVertices())
                    ASSERT_FALSE(IsInCircle(a->Point, b->Point, c->Point, other.Point));
                face = face->GetNextAround(vertex);
            } while (face != vertex.Face);
        }
        EXPECT_EQ(count, 120);
    }
}

TEST(VoronoiDiagram, SitesShareTheirBisector)
{
    // Those of one owner share none, and of two in one place the first counts.
    const auto edges = FindVoronoiEdges({0, 0, 101, 51}, {{{0, 20}, 7}, {{10, 20}, 7}, {{30, 20}, 5}, {{10, 20}, 5}});
    // Only sites 1 and 2 share an edge, at x = (10 + 30) / 2 = 20. Sites 0 and 1 have the same
    // owner, and site 3 lies where site 1 already is. The edge ends at 50, the last row within the
    // bounds.
    ASSERT_EQ(edges.Size(), 1);
    EXPECT_EQ(edges[0].FirstSite, 1);
    EXPECT_EQ(edges[0].SecondSite, 2);
    EXPECT_EQ(edges[0].Start, CSPoint(20, 0));
    EXPECT_EQ(edges[0].End, CSPoint(20, 50));
    // The right bound is exclusive, so a site at x = 9 is outside and is refused.
    EXPECT_EQ(ThrownError([] { FindVoronoiEdges({0, 0, 9, 9}, {{{9, 0}, 0}}); }), "InternalError");
}

TEST(VoronoiDiagram, NoSiteIsNearerToAnEdgeThanItsOwn)
{
    // An end rounded to whole pixels can move by about 0.71, which can shift the difference of two
    // distances by up to about 1.42.
    constexpr double rounding = 1.5; // pixels
    for (unsigned seed = 0; seed < 20; ++seed) {
        Vtl::CArray<CVoronoiSite> sites;
        // The index serves as the owner, so no two sites have the same one and no bisector is left
        // out.
        for (const CSPoint place : scatter(3 + 5 * seed, 2000, seed))
            sites.Add({place, sites.Size()});
        std::vector<bool> hasEdge(sites.size());
        for (const CVoronoiEdge& edge : FindVoronoiEdges({0, 0, 2000, 2000}, sites)) {
            hasEdge[edge.FirstSite] = hasEdge[edge.SecondSite] = true;
            for (const CSPoint end : {edge.Start, edge.End}) {
                ASSERT_TRUE(Intersects({0, 0, 2000, 2000}, {end.x, end.y, end.x + 1, end.y + 1})) << end;
                for (const CVoronoiSite& other : sites)
                    for (const int own : {edge.FirstSite, edge.SecondSite})
                        ASSERT_LT(getDistance(end, sites[own].Place), getDistance(end, other.Place) + rounding)
                            << seed << " " << end;
            }
        }
        EXPECT_TRUE(std::ranges::all_of(hasEdge, std::identity()));
    }
}
