// A vertical side may be the left or the right one of a box, a horizontal side its top or bottom: each side is two
// nodes of a graph. Edges run clockwise, from a side to those that begin where it ends. A box is a walk that is back at
// its start after four edges. If a side is missing, the two beside it are alike and have a path in one direction only.
//
// A node keeps just its four nearest successors, so that no more than 64 walks start from it however dense the page is.

#include "Separators/Boxes/SidesGraph.h"

#include "Separators/Boxes/BoxSides.h"
#include "Separators/RectsIndex.h"

namespace Velmora {

namespace {

using CSides = Vtl::CArray<CSeparatorsBoxSide>;

constexpr int maxEdgesOfNode = 4;
constexpr int maxWalks = 5000; // no print comes near it
constexpr int noSide = -1;

// Where a clockwise walk comes onto a side in this place of a box, or leaves it.
int getEnd(const CSRect& side, TSide place, bool isExit)
{
    const CSInterval along = GetExtentAlong(side, IsVerticalSide(place));
    const bool isWalkedForward = place == S_Top || place == S_Right;
    return isWalkedForward == isExit ? along.end : along.start;
}

CSRect getEndRect(const CSRect& side, TSide place, bool isExit)
{
    const int end = getEnd(side, place, isExit);
    const bool isVertical = IsVerticalSide(place);
    // The pixel before or behind the end: whichever lies in the side, and so within 16 bits.
    const int pixel = std::min(end, GetExtentAlong(side, isVertical).end - 1);
    return MakeRect({pixel, pixel + 1}, GetExtentAcross(side, isVertical), isVertical);
}

// Also from inside: a side that ends in the middle of a thick one misses both of its edges.
long long getDistanceToEdges(int position, CSInterval range)
{
    return std::min(std::abs(position - range.start), std::abs(position - range.end));
}

long long getSquaredCornerGap(const CSRect& side, TSide place, const CSRect& next)
{
    const bool isVertical = IsVerticalSide(place);
    const long long along = getDistanceToEdges(getEnd(side, place, true), GetExtentAlong(next, isVertical));
    const long long across =
        getDistanceToEdges(getEnd(next, GetNextSide(place), false), GetExtentAcross(side, isVertical));
    return along * along + across * across;
}

CSRect getSideRect(const CBoxOutline& outline, TSide place)
{
    if (outline.Sides[place] != nullptr)
        return outline.Sides[place]->Rect;
    return GetMissingSideRect(
        place, outline.Sides[GetPreviousSide(place)]->Rect, outline.Sides[GetNextSide(place)]->Rect);
}

class CSidesGraph {
public:
    using CWalk = std::array<int, 4>; // numbers of sides, by TSide

    CSidesGraph(const CSides& horizontalSides, const CSides& verticalSides, int maxGap);

    Vtl::CArray<CWalk> FindClosedWalks() const;
    // Those that have a side in the first place, top or left, and one opposite to it.
    Vtl::CArray<CWalk> FindOpenWalks(TSide firstPlace);
    CBoxOutline GetOutline(const CWalk& walk) const;

private:
    struct CEdge {
        int Target;
        long long SquaredGap;
    };
    using CEdges = Vtl::CArray<CEdge>; // nearest first

    const CSides& getSides(TSide place) const { return IsVerticalSide(place) ? verticalSides : horizontalSides; }
    void linkToNextSides(TSide place);
    void addEdge(TSide place, int side, CEdge edge);
    void extend(Vtl::CArray<CWalk>& walks, TSide place) const;
    template<class TVisitor>
    void forEachPath(TSide place, int side, const TVisitor& visit) const;
    Vtl::CArray<std::pair<int, int>> findConnectedPairs(TSide firstPlace) const;
    bool canFaceEachOther(const CSRect& first, const CSRect& second, bool isVertical) const;
    int findConnectingSide(TSide place, int side, int opposite) const;

    const CSides &horizontalSides, &verticalSides;
    const int maxGap;
    Vtl::CArray<CEdges> edges[4]; // by TSide, then by the number of the side
};

CSidesGraph::CSidesGraph(const CSides& horizontalSides, const CSides& verticalSides, int maxGap)
    : horizontalSides(horizontalSides), verticalSides(verticalSides), maxGap(maxGap)
{
    for (const TSide place : AllSides)
        linkToNextSides(place);
}

void CSidesGraph::linkToNextSides(TSide place)
{
    const TSide nextPlace = GetNextSide(place);
    const CSides &sides = getSides(place), &nextSides = getSides(nextPlace);
    const CRectsIndex entries(
        nextSides, [&](const CSeparatorsBoxSide& next) { return getEndRect(next.Rect, nextPlace, false); });
    edges[place].SetSize(sides.Size());
    for (int i = 0; i < sides.Size(); ++i) {
        for (const int next : entries.Find(Inflated(getEndRect(sides[i].Rect, place, true), maxGap + 1, maxGap + 1))) {
            const long long squaredGap = getSquaredCornerGap(sides[i].Rect, place, nextSides[next].Rect);
            if (squaredGap <= static_cast<long long>(maxGap) * maxGap)
                addEdge(place, i, {next, squaredGap});
        }
    }
}

void CSidesGraph::addEdge(TSide place, int side, CEdge edge)
{
    CEdges& list = edges[place][side];
    list.Reserve(maxEdgesOfNode + 1);
    list.insert(std::ranges::upper_bound(list, edge.SquaredGap, {}, &CEdge::SquaredGap), edge);
    if (list.Size() > maxEdgesOfNode)
        list.pop_back();
}

auto CSidesGraph::FindClosedWalks() const -> Vtl::CArray<CWalk>
{
    Vtl::CArray<CWalk> walks;
    for (int left = 0; left < verticalSides.Size(); ++left)
        walks.Add({left, noSide, noSide, noSide});
    for (const TSide place : {S_Left, S_Top, S_Right})
        extend(walks, place);
    std::erase_if(walks, [this](const CWalk& walk) {
        return std::ranges::count(edges[S_Bottom][walk[S_Bottom]], walk[S_Left], &CEdge::Target) == 0;
    });
    return walks;
}

// Each walk goes on along its nearest edge; those that branch off along the others come behind all of these.
void CSidesGraph::extend(Vtl::CArray<CWalk>& walks, TSide place) const
{
    const TSide nextPlace = GetNextSide(place);
    std::erase_if(walks, [&](const CWalk& walk) { return edges[place][walk[place]].empty(); });
    for (int i = walks.Size() - 1; i >= 0; --i) {
        const CEdges& list = edges[place][walks[i][place]];
        walks[i][nextPlace] = list[0].Target;
        for (int branch = 1; branch < list.Size(); ++branch) {
            walks.Add(walks[i]);
            walks.back()[nextPlace] = list[branch].Target;
        }
    }
}

auto CSidesGraph::FindOpenWalks(TSide firstPlace) -> Vtl::CArray<CWalk>
{
    const TSide secondPlace = GetOppositeSide(firstPlace);
    const CSides& sides = getSides(firstPlace);
    Vtl::CArray<CWalk> walks;
    for (const auto& [first, second] : findConnectedPairs(firstPlace)) {
        if (!canFaceEachOther(sides[first].Rect, sides[second].Rect, IsVerticalSide(firstPlace)))
            continue;
        const int there = findConnectingSide(firstPlace, first, second);
        const int back = findConnectingSide(secondPlace, second, first);
        if ((there == noSide) == (back == noSide))
            continue;
        CWalk& walk = walks.emplace_back();
        walk[firstPlace] = first;
        walk[GetNextSide(firstPlace)] = there;
        walk[secondPlace] = second;
        walk[GetNextSide(secondPlace)] = back;
        // The missing side counts among the nearest successors of the side before it.
        const TSide loosePlace = there == noSide ? firstPlace : secondPlace;
        addEdge(loosePlace, walk[loosePlace], {noSide, 0});
    }
    return walks;
}

// The paths of two edges, which lead to the opposite place.
template<class TVisitor>
void CSidesGraph::forEachPath(TSide place, int side, const TVisitor& visit) const
{
    for (const CEdge& first : edges[place][side]) {
        if (first.Target == noSide)
            continue;
        for (const CEdge& second : edges[GetNextSide(place)][first.Target])
            if (second.Target != noSide)
                visit(first, second);
    }
}

// Sides in the first place and opposite to it with a path in either direction, ascending.
Vtl::CArray<std::pair<int, int>> CSidesGraph::findConnectedPairs(TSide firstPlace) const
{
    Vtl::CArray<std::pair<int, int>> pairs;
    for (int side = 0; side < getSides(firstPlace).Size(); ++side) {
        forEachPath(firstPlace, side, [&](CEdge, CEdge last) { pairs.Add({side, last.Target}); });
        forEachPath(GetOppositeSide(firstPlace), side, [&](CEdge, CEdge last) { pairs.Add({last.Target, side}); });
    }
    std::ranges::sort(pairs);
    pairs.erase(std::unique(pairs.begin(), pairs.end()), pairs.end());
    return pairs;
}

bool CSidesGraph::canFaceEachOther(const CSRect& first, const CSRect& second, bool isVertical) const
{
    const int maxShift = 2 * maxGap;
    const CSInterval a = GetExtentAlong(first, isVertical), b = GetExtentAlong(second, isVertical);
    const int distance = GetExtentAcross(second, isVertical).start - GetExtentAcross(first, isVertical).end;
    return distance >= std::max(maxGap, 1) && std::min(a.Length(), b.Length()) > maxShift &&
           std::abs(a.start - b.start) <= maxShift && std::abs(a.end - b.end) <= maxShift;
}

// The middle of the path with the smallest gaps, or noSide.
int CSidesGraph::findConnectingSide(TSide place, int side, int opposite) const
{
    CEdge best{noSide, LLONG_MAX};
    forEachPath(place, side, [&](CEdge first, CEdge second) {
        if (second.Target == opposite && first.SquaredGap + second.SquaredGap < best.SquaredGap)
            best = {first.Target, first.SquaredGap + second.SquaredGap};
    });
    return best.Target;
}

CBoxOutline CSidesGraph::GetOutline(const CWalk& walk) const
{
    CBoxOutline outline{};
    for (const TSide place : AllSides)
        if (walk[place] != noSide)
            outline.Sides[place] = &getSides(place)[walk[place]];
    outline.Rect = {getSideRect(outline, S_Left).left, getSideRect(outline, S_Top).top,
        getSideRect(outline, S_Right).right, getSideRect(outline, S_Bottom).bottom};
    return outline;
}

}

CSeparatorsBox CBoxOutline::ToBox() const
{
    CSeparatorsBox box;
    box.Rect = Rect;
    for (const TSide place : AllSides)
        box.Sides[place] = Sides[place] != nullptr ? *Sides[place] : CSeparatorsBoxSide{getSideRect(*this, place), {}};
    return box;
}

Vtl::CArray<CBoxOutline> FindBoxOutlines(
    const CSides& horizontalSides, const CSides& verticalSides, int maxGap, bool shouldAllowMissingSide)
{
    if (maxGap < 0)
        return {};
    CSidesGraph graph(horizontalSides, verticalSides, maxGap);
    Vtl::CArray<CSidesGraph::CWalk> walks = graph.FindClosedWalks();
    if (shouldAllowMissingSide) {
        walks.AppendArray(graph.FindOpenWalks(S_Top));
        walks.AppendArray(graph.FindOpenWalks(S_Left));
    }
    if (walks.Size() > maxWalks)
        return {};
    Vtl::CArray<CBoxOutline> outlines;
    for (const CSidesGraph::CWalk& walk : walks)
        if (const CBoxOutline outline = graph.GetOutline(walk); !outline.Rect.IsEmpty())
            outlines.Add(outline);
    return outlines;
}

}
