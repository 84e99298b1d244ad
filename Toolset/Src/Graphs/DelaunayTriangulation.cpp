// A new point is found by walking from face to face towards it. Its face is split in three, and the edges around it are
// flipped until no circle holds a vertex.

#include "Toolset/Src/Graphs/DelaunayTriangulation.h"

#include <numeric>
#include <span>

namespace Velmora {

using CVertex = CDelaunayTriangulationVertex;
using CFace = CDelaunayTriangulationFace;

template<class T>
static int findIndex(const std::array<T*, 3>& elements, const T* element)
{
    const int index = static_cast<int>(std::ranges::find(elements, element) - elements.begin());
    Vtl::CheckInternal(index < 3);
    return index;
}

int CFace::FindCorner(const CVertex& vertex) const
{
    return findIndex(Vertices, &vertex);
}

CFace* CFace::GetNextAround(const CVertex& vertex) const
{
    return Neighbours[(FindCorner(vertex) + 1) % 3];
}

const CVertex& CFace::GetSharedEnd(const CVertex& vertex) const
{
    return *Vertices[(FindCorner(vertex) + 2) % 3];
}

// Orders the numbers of the points along a curve that fills one quarter of them after the other.
static void hilbertSortPoints(
    const Vtl::CArray<CSPoint>& points, std::span<int> numbers, bool isByX, bool isAscending, bool isOtherAscending)
{
    constexpr size_t minCountToSort = 10;
    if (numbers.size() < minCountToSort)
        return;
    const auto halve = [&](std::span<int> part, bool byX, bool ascending) {
        const size_t half = part.size() / 2;
        std::ranges::nth_element(part, part.begin() + half, {}, [&, sign = ascending ? 1 : -1](int number) {
            return std::pair(sign * (byX ? points[number].x : points[number].y), number);
        });
        return std::pair(part.first(half), part.subspan(half));
    };
    const auto [front, back] = halve(numbers, isByX, isAscending);
    const auto [first, second] = halve(front, !isByX, isOtherAscending);
    const auto [third, fourth] = halve(back, !isByX, !isOtherAscending);
    hilbertSortPoints(points, first, !isByX, isOtherAscending, isAscending);
    hilbertSortPoints(points, second, isByX, isAscending, isOtherAscending);
    hilbertSortPoints(points, third, isByX, isAscending, isOtherAscending);
    hilbertSortPoints(points, fourth, !isByX, !isAscending, !isOtherAscending);
}

// The face with the point, and the corner opposite the edge that the point lies on; -1: inside.
static std::pair<CFace*, int> locate(CDelaunayTriangulationPoint point, CFace* face)
{
    int edge = -1;
    for (int corner = 0; corner < 3; ++corner) {
        const int side = GetOrientation(face->Vertex(corner + 1)->Point, face->Vertex(corner + 2)->Point, point);
        if (side == 0) {
            edge = corner;
        } else if (side < 0) {
            face = face->Neighbour(corner);
            corner = edge = -1;
        }
    }
    return {face, edge};
}

// The neighbour, if there is one, now borders on the new face where it bordered on the old one.
static CFace* handOver(CFace* neighbour, const CFace& from, CFace& to)
{
    if (neighbour != nullptr)
        neighbour->Neighbour(findIndex(neighbour->Neighbours, &from)) = &to;
    return neighbour;
}

// Replaces the edge opposite the corner by the other diagonal of the two faces beside it. The corner keeps its vertex.
static void flip(CFace& face, int corner)
{
    CFace& other = *face.Neighbour(corner);
    const int otherCorner = findIndex(other.Neighbours, &face);
    const auto turn = [](CFace& self, int i, CFace& partner, int j) {
        self.Vertex(i + 2) = partner.Vertex(j);
        self.Vertex(i + 1)->Face = &self;
        self.Neighbour(i) = handOver(partner.Neighbour(j + 1), partner, self);
    };
    turn(face, corner, other, otherCorner);
    turn(other, otherCorner, face, corner);
    face.Neighbour(corner + 1) = &other;
    other.Neighbour(otherCorner + 1) = &face;
}

// Flips the edge opposite the vertex, and those that come to lie there, while the vertex is in the circle beyond them.
static void legalize(CFace* face, const CVertex& vertex)
{
    for (;;) {
        const int corner = face->FindCorner(vertex);
        CFace* const other = face->Neighbour(corner);
        if (other == nullptr ||
            !IsInCircle(other->Vertex(0)->Point, other->Vertex(1)->Point, other->Vertex(2)->Point, vertex.Point))
            return;
        flip(*face, corner);
        legalize(face, vertex);
        face = other;
    }
}

CDelaunayTriangulation::CDelaunayTriangulation()
    : infiniteVertices{{{{{-1, 0}, true}}, {{{0, 1}, true}}, {{{1, 0}, true}}, {{{0, -1}, true}}}}
{
    auto& [left, bottom, right, top] = infiniteVertices;
    CFace& leftHalf = faces.emplace_back(CFace{{&bottom, &left, &top}});
    CFace& rightHalf = faces.emplace_back(CFace{{&bottom, &top, &right}});
    leftHalf.Neighbour(1) = &rightHalf;
    rightHalf.Neighbour(2) = &leftHalf;
}

const CVertex& CDelaunayTriangulation::InsertPoint(CSPoint place, CFace* hint)
{
    Vtl::CheckInternal(0 <= place.x && place.x < INT16_MAX && 0 <= place.y && place.y < INT16_MAX);
    const CDelaunayTriangulationPoint point{place};
    const auto [face, edge] = locate(point, hint != nullptr ? hint : &faces.front());
    for (CVertex* known : face->Vertices) {
        if (known->Point == point) {
            ++known->Multiplicity;
            return *known;
        }
    }

    CVertex& vertex = vertices.emplace_back(CVertex{point, static_cast<int>(vertices.size())});
    if (edge == -1) {
        split(*face, vertex);
    } else { // of the three new faces one is flat
        split(*face->Neighbour(edge), vertex);
        flip(*face, edge);
    }
    CFace* const start = vertex.Face;
    CFace* around = start;
    do {
        legalize(around, vertex);
        around = around->GetNextAround(vertex);
    } while (around != start);
    return vertex;
}

Vtl::CArray<const CVertex*> CDelaunayTriangulation::InsertPoints(const Vtl::CArray<CSPoint>& points)
{
    Vtl::CArray<int> numbers(points.size());
    std::iota(numbers.begin(), numbers.end(), 0);
    hilbertSortPoints(points, numbers, true, true, true);
    Vtl::CArray<const CVertex*> inserted(points.size());
    CFace* hint = nullptr;
    for (const int number : numbers) {
        inserted[number] = &InsertPoint(points[number], hint);
        hint = inserted[number]->Face;
    }
    return inserted;
}

// Each of the three parts has the vertex in place of one corner.
void CDelaunayTriangulation::split(CFace& face, CVertex& vertex)
{
    const std::array<CFace*, 3> parts{&face, &faces.emplace_back(face), &faces.emplace_back(face)};
    face.Vertex(0)->Face = parts[1];
    vertex.Face = &face;
    for (int corner = 0; corner < 3; ++corner) {
        CFace& part = *parts[corner];
        CFace* const outside = handOver(part.Neighbour(corner), face, part);
        part.Vertex(corner) = &vertex;
        part.Neighbours = parts;
        part.Neighbour(corner) = outside;
    }
}

}
