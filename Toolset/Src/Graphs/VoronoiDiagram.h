#pragma once

#include "Platform/Vantle/Array.h"
#include "Toolset/Inc/Geometry.h"

#include <unordered_map>

namespace Velmora {

struct CDelaunayTriangulationFace;

// Where the cell of a site borders on that of another. Both cells have it with the same ends in the same order.
struct CVoronoiEdge {
    CSPoint Neighbour;
    CSPoint First, Second; // different pixels of the diagram's rectangle
};

// Shares out a rectangle among points, the sites: the cell of each is what lies nearer to it than to any other.
class CVoronoiDiagram {
public:
    // The sites lie in the rectangle; the same one may come several times.
    CVoronoiDiagram(const CSRect& rect, const Vtl::CArray<CSPoint>& sites);

    int GetSitesCount() const { return sitesCount; } // as they were given
    // What is no site is an internal error.
    const Vtl::CArray<CVoronoiEdge>& GetCellEdges(CSPoint site) const;

private:
    static int keyOf(CSPoint site) { return site.x << 16 | site.y; }
    void addEdge(CSPoint site, CSPoint neighbour, const CDelaunayTriangulationFace& firstFace,
        const CDelaunayTriangulationFace& secondFace);

    const CSRect rect;
    const int sitesCount;
    std::unordered_map<int, Vtl::CArray<CVoronoiEdge>> cells;
};

}
