// Two sites are neighbours when the Delaunay triangulation joins them. Their edge runs between the centres of the
// circles around the two faces beside that link, as far as it lies in the rectangle.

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

Vtl::CArray<CVoronoiEdge> FindVoronoiEdges(const CSRect& rect, const Vtl::CArray<CVoronoiSite>& sites)
{
    Vtl::CArray<CSPoint> places;
    places.Reserve(sites.Size());
    for (const CVoronoiSite& site : sites) {
        const CSPoint place = site.Place;
        Vtl::CheckInternal(Vtl::CRect(rect).Contains({place.x, place.y, place.x + 1, place.y + 1}));
        places.Add(place);
    }
    CDelaunayTriangulation triangulation;
    const auto vertices = triangulation.InsertPoints(places);
    Vtl::CArray<int> numbers(triangulation.GetVertices().size()); // of the sites, by vertex
    for (int i = sites.Size() - 1; i >= 0; --i)
        numbers[vertices[i]->Index] = i;

    const auto isBefore = [&](int a, int b) {
        return std::pair(places[a].x, places[a].y) < std::pair(places[b].x, places[b].y);
    };
    Vtl::CArray<CVoronoiEdge> edges;
    for (int i = 0; i < sites.Size(); ++i) {
        const CDelaunayTriangulationVertex& vertex = *vertices[i];
        if (numbers[vertex.Index] != i)
            continue;
        const CDelaunayTriangulationFace* face = vertex.Face;
        do {
            const CDelaunayTriangulationFace* const next = face->GetNextAround(vertex);
            const CDelaunayTriangulationVertex& neighbour = face->GetSharedEnd(vertex);
            const int number = neighbour.Point.IsInfinite ? -1 : numbers[neighbour.Index];
            if (number >= 0 && sites[number].Owner != sites[i].Owner && isBefore(i, number)) {
                const std::optional<CSPoint> start = findEdgeEnd(*face, places[i], places[number], rect);
                const std::optional<CSPoint> end = findEdgeEnd(*next, places[number], places[i], rect);
                if (start && end && start != end)
                    edges.Add({i, number, *start, *end});
            }
            face = next;
        } while (face != vertex.Face);
    }
    return edges;
}

}
