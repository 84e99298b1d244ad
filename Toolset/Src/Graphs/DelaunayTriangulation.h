#pragma once

#include "Platform/Vantle/Array.h"
#include "Toolset/Src/Graphs/DelaunayPredicates.h"

#include <array>
#include <deque>

namespace Velmora {

struct CDelaunayTriangulationFace;

struct CDelaunayTriangulationVertex {
    CDelaunayTriangulationPoint Point;
    int Index = -1;                             // among the finite vertices
    int Multiplicity = 1;                       // how often the point was inserted
    CDelaunayTriangulationFace* Face = nullptr; // one of those around it
};

// A triangle of positive orientation. Corners are counted round and round: 3 is 0 again.
struct CDelaunayTriangulationFace {
    std::array<CDelaunayTriangulationVertex*, 3> Vertices;
    std::array<CDelaunayTriangulationFace*, 3> Neighbours{}; // opposite each vertex; null between infinite vertices

    CDelaunayTriangulationVertex*& Vertex(int corner) { return Vertices[corner % 3]; }
    CDelaunayTriangulationFace*& Neighbour(int corner) { return Neighbours[corner % 3]; }
    int FindCorner(const CDelaunayTriangulationVertex& vertex) const;
    // The next face around a finite vertex, and the other end of the edge that both share.
    CDelaunayTriangulationFace* GetNextAround(const CDelaunayTriangulationVertex& vertex) const;
    const CDelaunayTriangulationVertex& GetSharedEnd(const CDelaunayTriangulationVertex& vertex) const;
};

// Triangles between points such that no point lies inside the circle around any of them. Four infinite vertices
// surround the page, so that every point falls into a triangle.
class CDelaunayTriangulation {
public:
    using CVertex = CDelaunayTriangulationVertex;
    using CFace = CDelaunayTriangulationFace;

    CDelaunayTriangulation();
    CDelaunayTriangulation(const CDelaunayTriangulation&) = delete;
    CDelaunayTriangulation& operator=(const CDelaunayTriangulation&) = delete;

    // Coordinates lie from 0 to 32766. The search starts at the hint, which may be null.
    const CVertex& InsertPoint(CSPoint point, CFace* hint);
    // Much faster than one by one in any order: each is inserted next to the one before. The vertices of the points, in
    // their order.
    Vtl::CArray<const CVertex*> InsertPoints(const Vtl::CArray<CSPoint>& points);

    // The finite ones, in the order of inserting.
    const std::deque<CVertex>& GetVertices() const { return vertices; }

private:
    void split(CFace& face, CVertex& vertex);

    std::array<CVertex, 4> infiniteVertices;
    std::deque<CVertex> vertices;
    std::deque<CFace> faces;
};

}
