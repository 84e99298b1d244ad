// Two sites are neighbours when the Delaunay triangulation joins them. Their edge runs between the centres of the circles
// around the two faces beside that link, as far as it lies in the rectangle.

#include "Toolset/Src/Graphs/VoronoiDiagram.h"

#include "Platform/Vantle/Rational.h"
#include "Toolset/Src/Graphs/DelaunayTriangulation.h"

#include <optional>

namespace Velmora {

namespace {

struct CPlace {
    double X, Y;
    CSPoint Round() const { return {Vtl::Round(X), Vtl::Round(Y)}; }
};

}

// None if a vertex is infinite.
static std::optional<CPlace> findCircumcenter(const CDelaunayTriangulationFace& face)
{
    if (std::ranges::any_of(face.Vertices, [](const auto* vertex) { return vertex->Point.IsInfinite; }))
        return std::nullopt;
    // The centre is as far from the last vertex as from each other one: a x + b y = c.
    const auto getEquation = [last = face.Vertices[2]->Point.Place](CSPoint point) {
        const auto square = [](CSPoint p) { return 1LL * p.x * p.x + 1LL * p.y * p.y; };
        return std::array{2LL * (last.x - point.x), 2LL * (last.y - point.y), square(last) - square(point)};
    };
    const auto [a0, b0, c0] = getEquation(face.Vertices[0]->Point.Place);
    const auto [a1, b1, c1] = getEquation(face.Vertices[1]->Point.Place);
    const double determinant = static_cast<double>(a0 * b1 - a1 * b0);
    return CPlace{
        static_cast<double>(c0 * b1 - c1 * b0) / determinant, static_cast<double>(a0 * c1 - a1 * c0) / determinant};
}

// Where the ray from a place in the rectangle reaches its outermost pixels.
static CPlace clipRayToRect(CPlace start, int dx, int dy, const CSRect& rect)
{
    const double left = rect.left, top = rect.top, right = rect.right - 1, bottom = rect.bottom - 1;
    if (start.X == left || start.X == right || start.Y == top || start.Y == bottom)
        return start;
    const auto isAtOrLeft = [&](double x, double y) { return (x - start.X) * dy >= (y - start.Y) * dx; };
    const auto atRow = [&](double y) { return CPlace{start.X + (y - start.Y) * dx / dy, y}; };
    const auto atColumn = [&](double x) { return CPlace{x, start.Y + (x - start.X) * dy / dx}; };
    if (isAtOrLeft(left, top) && !isAtOrLeft(right, top))
        return atRow(top);
    if (isAtOrLeft(right, top) && !isAtOrLeft(right, bottom))
        return atColumn(right);
    if (isAtOrLeft(right, bottom) && !isAtOrLeft(left, bottom))
        return atRow(bottom);
    return atColumn(left);
}

// The end on the side of the face, which lies to the left of the way from p to q. None: the edge lies outside.
static std::optional<CSPoint> findEdgeEnd(
    const CDelaunayTriangulationFace& face, CSPoint p, CSPoint q, const CSRect& rect)
{
    const int dx = q.x - p.x, dy = q.y - p.y;
    if (const std::optional<CPlace> center = findCircumcenter(face)) {
        const auto [x, y] = *center;
        if (rect.left <= x && x <= rect.right - 1 && rect.top <= y && y <= rect.bottom - 1)
            return center->Round();
        if ((y - p.y) * dx >= (x - p.x) * dy)
            return std::nullopt;
    }
    return clipRayToRect({p.x + dx / 2.0, p.y + dy / 2.0}, dy, -dx, rect).Round();
}

CVoronoiDiagram::CVoronoiDiagram(const CSRect& rect, const Vtl::CArray<CSPoint>& sites)
    : rect(rect), sitesCount(sites.Size()), cells(sites.size())
{
    for (const CSPoint site : sites) {
        Vtl::CheckInternal(Vtl::CRect(rect).Contains({site.x, site.y, site.x + 1, site.y + 1}));
        cells.try_emplace(keyOf(site));
    }
    CDelaunayTriangulation triangulation;
    triangulation.InsertPoints(sites);
    for (const CDelaunayTriangulationVertex& vertex : triangulation.GetVertices()) {
        const CDelaunayTriangulationFace* face = vertex.Face;
        do {
            const CDelaunayTriangulationFace* const next = face->GetNextAround(vertex);
            const CDelaunayTriangulationVertex& neighbour = face->GetSharedEnd(vertex);
            if (neighbour.Index > vertex.Index) // each pair once, and none with an infinite vertex
                addEdge(vertex.Point.Place, neighbour.Point.Place, *face, *next);
            face = next;
        } while (face != vertex.Face);
    }
}

const Vtl::CArray<CVoronoiEdge>& CVoronoiDiagram::GetCellEdges(CSPoint site) const
{
    const auto cell = cells.find(keyOf(site));
    Vtl::CheckInternal(cell != cells.end());
    return cell->second;
}

void CVoronoiDiagram::addEdge(CSPoint site, CSPoint neighbour, const CDelaunayTriangulationFace& firstFace,
    const CDelaunayTriangulationFace& secondFace)
{
    const std::optional<CSPoint> first = findEdgeEnd(firstFace, site, neighbour, rect);
    const std::optional<CSPoint> second = findEdgeEnd(secondFace, neighbour, site, rect);
    if (!first || !second || first == second)
        return;
    cells[keyOf(site)].Add({neighbour, *first, *second});
    cells[keyOf(neighbour)].Add({site, *first, *second});
}

}
