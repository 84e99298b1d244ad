#pragma once

#include "Platform/Vantle/Array.h"
#include "Toolset/Inc/Geometry.h"

namespace Velmora {

struct CVoronoiSite {
    CSPoint Place;
    int Owner;
};

struct CVoronoiEdge {
    int FirstSite, SecondSite; // numbers; the first lies further left, or straight above the other
    CSPoint Start, End;        // different pixels of the rectangle
};

// Shares out a rectangle among sites inside it: the cell of each is what lies nearer to it than to any other. These are
// the edges between cells of different owners, by the number of the first site. Of several sites in one place the first
// counts.
Vtl::CArray<CVoronoiEdge> FindVoronoiEdges(const CSRect& rect, const Vtl::CArray<CVoronoiSite>& sites);

}
