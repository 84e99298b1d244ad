// Two sites are neighbours when the Delaunay triangulation joins them. Their edge runs between the centres of the circles
// around the two faces beside that link, as far as it lies in the rectangle.

#include "Toolset/Src/Graphs/VoronoiDiagram.h"

#include "Platform/Vantle/Rational.h"
#include "Toolset/Src/Graphs/DelaunayTriangulation.h"

#include <numeric>
#include <optional>
#include <unordered_map>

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
{
    std::unordered_map<int, int> indices(sites.size()); // of the first site in each place
    const auto keyOf = [](CSPoint site) { return site.x << 16 | site.y; };
    for (int i = 0; i < sites.Size(); ++i) {
        const CSPoint site = sites[i];
        Vtl::CheckInternal(Vtl::CRect(rect).Contains({site.x, site.y, site.x + 1, site.y + 1}));
        indices.try_emplace(keyOf(site), i);
    }
    CDelaunayTriangulation triangulation;
    triangulation.InsertPoints(sites);
    const auto& vertices = triangulation.GetVertices();
    Vtl::CArray<int> vertexSites;
    vertexSites.Reserve(static_cast<int>(vertices.size()));
    for (const CDelaunayTriangulationVertex& vertex : vertices)
        vertexSites.Add(indices[keyOf(vertex.Point.Place)]);

    struct CBorder {
        int Site, Neighbour;
        CSPoint First, Second;
    };
    Vtl::CArray<CBorder> borders;
    borders.Reserve(3 * vertexSites.Size());
    cellStarts.SetSize(sites.Size() + 1);
    for (const CDelaunayTriangulationVertex& vertex : vertices) {
        const CDelaunayTriangulationFace* face = vertex.Face;
        do {
            const CDelaunayTriangulationFace* const next = face->GetNextAround(vertex);
            const CDelaunayTriangulationVertex& neighbour = face->GetSharedEnd(vertex);
            if (neighbour.Index > vertex.Index) { // each pair once, and none with an infinite vertex
                const CSPoint place = vertex.Point.Place, otherPlace = neighbour.Point.Place;
                const std::optional<CSPoint> first = findEdgeEnd(*face, place, otherPlace, rect);
                const std::optional<CSPoint> second = findEdgeEnd(*next, otherPlace, place, rect);
                if (first && second && first != second) {
                    const int site = vertexSites[vertex.Index], otherSite = vertexSites[neighbour.Index];
                    borders.Add({site, otherSite, *first, *second});
                    ++cellStarts[site];
                    ++cellStarts[otherSite];
                }
            }
            face = next;
        } while (face != vertex.Face);
    }

    // The counts become the ends of the cells, and these the starts while the cells are filled from behind.
    std::partial_sum(cellStarts.begin(), cellStarts.end(), cellStarts.begin());
    edges.SetSize(2 * borders.Size());
    for (int i = borders.Size() - 1; i >= 0; --i) {
        const auto& [site, neighbour, first, second] = borders[i];
        edges[--cellStarts[site]] = {neighbour, first, second};
        edges[--cellStarts[neighbour]] = {site, first, second};
    }
}

}
