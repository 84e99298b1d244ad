#pragma once

#include "Platform/Vantle/Array.h"
#include "Toolset/Inc/Geometry.h"

#include <span>

namespace Velmora {

// Where the cell of a site borders on that of another. Both cells have it with the same ends in the same order.
struct CVoronoiEdge {
    int Neighbour;         // the index of the other site
    CSPoint First, Second; // different pixels of the diagram's rectangle
};

// Shares out a rectangle among points, the sites: the cell of each is what lies nearer to it than to any other.
class CVoronoiDiagram {
public:
    // The sites lie in the rectangle. Where one comes several times, only the first has a cell.
    CVoronoiDiagram(const CSRect& rect, const Vtl::CArray<CSPoint>& sites);

    std::span<const CVoronoiEdge> GetCellEdges(int site) const
    {
        return {edges.data() + cellStarts[site], edges.data() + cellStarts[site + 1]};
    }

private:
    Vtl::CArray<CVoronoiEdge> edges; // cell by cell
    Vtl::CArray<int> cellStarts;     // by site, and the end of the last cell
};

}
