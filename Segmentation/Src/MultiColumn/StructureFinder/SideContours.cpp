/*
 * Turns the paths along each side of a column into one contour of path, detour and gap pieces from
 * top to bottom. For each side it copies a strip of the division graph, deletes blocked edges from
 * the copy, and lets a finder join neighbouring paths there, cutting them back to where a detour
 * leaves or meets them. The result is translated back to the nodes and edges of the area's graph,
 * because the copy lives only as long as the search.
 */
#include "MultiColumn/StructureFinder/SideContours.h"

#include "MultiColumn/DivisionGraph/DivisionGraphTools.h"
#include "MultiColumn/DivisionGraph/PartialIncutPathFinder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

#include <cmath>

// The paths of a side leave gaps where something reaches into the column or crosses it. Each gap is closed by a way
// around the thing if there is one. That is sought in a graph of the side alone: a strip as wide as the column, but
// moved outwards by a tenth of it, without the boundaries that no way around an incut may cross.

namespace Velmora {

namespace {

// Which boundaries of the graph belong to a strip along one side of a column.
class CSideStrip {
public:
    CSideStrip(const CColumnBounds& column, bool isRight) : isRight(isRight)
    {
        // A column from 100 to 500 has a strip from 140 to 540 for its right side and from 60 to
        // 460 for its left.
        const int shift = (column.Right - column.Left) / 10 * (isRight ? 1 : -1);
        left = column.Left + shift;
        right = column.Right + shift;
    }

    bool Has(const CDivisionGraphEdge& edge) const
    {
        const CSRect &a = edge.FirstWord.GetRect(), &b = edge.SecondWord.GetRect();
        // Of the two words, the one that ends first on the way outwards gives the position.
        const int x = isRight ? std::min(a.right, b.right) : std::max(a.left, b.left);
        return left <= x && x <= right;
    }

private:
    const bool isRight;
    int left, right; // the ends belong to it
};

void copyStrip(const CDivisionGraph& graph, const CDivisionPaths& paths, const CColumnBounds& column, bool isRight,
    CDivisionSubgraph& side)
{
    const CSideStrip strip(column, isRight);
    Vtl::CHashTable<const CDivisionGraphEdge*> copied;
    const auto copy = [&](const CDivisionGraphEdge* edge) {
        if (copied.Add(edge)) {
            // The opposite edge comes along with its pair, so it is marked too; otherwise meeting
            // it later would copy the pair twice.
            copied.Add(&GetOppositeEdge(*edge));
            side.CopyEdgePair(*edge);
        }
    };

    CDivisionNodesSet pathNodes;
    for (const CDivisionPath& path : paths) {
        std::ranges::for_each(path, copy);
        for (const CDivisionGraphNode* node : GetPathNodes(path))
            pathNodes.Add(node);
    }
    for (const CDivisionPath& path : paths) {
        for (const CDivisionGraphEdge* edge : CollectPathSideEdges(path, !isRight)) {
            if (strip.Has(*edge))
                copy(edge);
        }
    }
    // Edges that touch a path are skipped here, so the only branches off the paths are the side
    // edges chosen above.
    for (const CDivisionGraphEdge* edge : graph.GetForwardEdges()) {
        if (strip.Has(*edge) && !pathNodes.Has(&edge->GetSource()) && !pathNodes.Has(&edge->GetTarget()))
            side.CopyEdgePair(*edge);
    }
}

bool doShapesMeet(const CDivisionWord& a, const CDivisionWord& b)
{
    return Intersects(a.GetRect(), b.GetRect()) &&
           (a.HasShape() ? RegionIntersects(*a.OwnRegion, b) : Intersects(b, a.GetRect()));
}

// Whether no way around an incut may pass between the words.
bool isBlocked(const CDivisionGraphEdge& edge, int wordHeight, bool isRight)
{
    const CDivisionWord &a = edge.FirstWord, &b = edge.SecondWord;
    const auto isBigObject = [&](const CDivisionWord& word) {
        return word.IsObject() && 3 * word.GetKernelHeight() > 2 * wordHeight;
    };
    // With words 30 pixels high, an object is big if its kernel is higher than 20, and two big
    // ones block the way if they are less than 45 pixels apart in both directions.
    const int horzGap = GetHorzGap(a.GetRect(), b.GetRect()), minObjectsGap = 3 * wordHeight / 2;
    if (edge.GetPenalty() >= 200 || doShapesMeet(a, b) ||
        (isBigObject(a) && isBigObject(b) && std::max(horzGap, GetVertGap(a.GetRect(), b.GetRect())) < minObjectsGap))
        return true;
    if (!edge.IsBetweenWordsSideBySide())
        return false;
    // The inner word is the one towards the column: the left one on a right side, the right one on
    // a left side. The stricter limits below count only if it is taller than two words.
    const CDivisionWord& inner = (a.GetRect().left < b.GetRect().left) == isRight ? a : b;
    return inner.GetKernelHeight() > 2 * wordHeight &&
           (edge.GetPenalty() > 125 || (inner.IsObject() && horzGap < minObjectsGap));
}

void deleteBlockedEdges(const CDivisionPaths& paths, int wordHeight, bool isRight, CDivisionGraph& graph)
{
    Vtl::CHashTable<const CDivisionGraphEdge*> pathEdges;
    for (const CDivisionPath& path : paths) {
        for (const CDivisionGraphEdge* edge : path) {
            pathEdges.Add(edge);
            pathEdges.Add(&GetOppositeEdge(*edge));
        }
    }
    for (CDivisionGraphNode* node = graph.GetFirstNode(); node != nullptr; node = node->Next()) {
        for (int i = node->GetOutEdges().Size() - 1; i >= 0; --i) {
            CDivisionGraphEdge& edge = *node->GetOutEdges()[i];
            // Edges of the paths stay even if blocked, since the paths are still needed whole.
            // They are matched by address, so the paths given must be those of the copied graph.
            if (isBlocked(edge, wordHeight, isRight) && !pathEdges.Has(&edge))
                graph.DeleteEdge(edge);
        }
    }
}

// The search for ways around incuts would take too long.
bool isTooComplex(const CDivisionGraph& graph)
{
    constexpr long maxComplexity = 100000;
    int edges = 0;
    for (const CDivisionGraphNode* node : graph.GetNodes())
        edges += node->GetOutEdges().Size();
    const int nodes = graph.GetNodesCount();
    // The logarithm is natural: 5000 nodes with 8000 outgoing edges give about 110,700 and are too
    // many, while 4000 nodes with 8000 give about 99,500 and still pass.
    return std::lround(std::log(nodes) * (nodes + edges)) > maxComplexity;
}

CDivisionNodes collectNodesInRow(const CDivisionGraph& graph, int y)
{
    CDivisionNodes nodes = graph.GetNodes();
    std::erase_if(nodes, [&](const CDivisionGraphNode* node) { return node->Point.y != y; });
    return nodes;
}

// Empty: the side can't be drawn.
CSideContour createContour(
    const CColumnsArea& area, const CDivisionPaths& originalPaths, const CColumnBounds& column, bool isRight)
{
    CDivisionSubgraph side;
    copyStrip(*area.Graph, originalPaths, column, isRight, side);
    const CWordAdjacencyGraph adjacency(side.Graph);
    CDivisionPaths paths;
    for (const CDivisionPath& path : originalPaths)
        paths.Add(side.GetCopy(path));
    deleteBlockedEdges(paths, area.WordHeight, isRight, side.Graph);

    // Relies on paths that are sorted and run from top to bottom, with none of them empty.
    const int top = paths.front().front()->GetSource().Point.y, bottom = paths.back().back()->GetTarget().Point.y;
    if (top >= bottom || isTooComplex(side.Graph))
        return {};

    // What the contour leads along: the paths, and the ends of the area if these don't reach them.
    Vtl::CArray<CPartialIncutPathEnd> stretches;
    if (top > area.MinNodeY)
        stretches.Add({.Nodes = collectNodesInRow(side.Graph, area.MinNodeY)});
    for (const CDivisionPath& path : paths)
        stretches.Add({.Path = path});
    if (bottom < area.MaxNodeY)
        stretches.Add({.Nodes = collectNodesInRow(side.Graph, area.MaxNodeY)});

    CSideContour contour;
    const auto addPath = [&](CContourPiece::TKind kind, const CDivisionPath& path) {
        if (!path.empty()) {
            contour.Add({kind, &side.GetOriginal(path.front()->GetSource()),
                &side.GetOriginal(path.back()->GetTarget()), side.GetOriginal(path)});
        }
    };
    CPartialIncutPathFinder finder({area.GetContent(), side.Graph, adjacency, area.WordHeight, isRight});
    for (int i = 0; i + 1 < stretches.Size(); ++i) {
        // References, so that cuts last: a lower path shortened at its start becomes the upper one
        // of the next round and may then lose its end, too. It is added to the contour only after
        // both cuts.
        CDivisionPath &upper = stretches[i].Path, &lower = stretches[i + 1].Path;
        const CDivisionPath detour = finder.FindPath(stretches[i], stretches[i + 1]);
        if (!detour.empty() && ((!upper.empty() && !CutPathAt(detour.front()->GetSource(), true, upper)) ||
                                   (!lower.empty() && !CutPathAt(detour.back()->GetTarget(), false, lower))))
            return {};
        addPath(CContourPiece::K_Path, upper);
        addPath(CContourPiece::K_Detour, detour);
        if (detour.empty()) {
            // A null end means that the gap runs to the top or bottom of the area rather than to a
            // path.
            contour.Add({CContourPiece::K_Gap, upper.empty() ? nullptr : &side.GetOriginal(upper.back()->GetTarget()),
                lower.empty() ? nullptr : &side.GetOriginal(lower.front()->GetSource()), {}});
        }
    }
    addPath(CContourPiece::K_Path, stretches.back().Path);
    return contour;
}

}

bool CutPathAt(const CDivisionGraphNode& node, bool keepsStart, CDivisionPath& path)
{
    // Of a path A-B-C-D, cutting at C leaves A-B-C if the start is kept, else C-D. At D with the
    // start kept, no edge begins there and the path stays whole.
    if (keepsStart)
        path.erase(std::ranges::find(path, &node, [](const auto* edge) { return &edge->GetSource(); }), path.end());
    else if (const auto last = std::ranges::find(path, &node, [](const auto* edge) { return &edge->GetTarget(); });
             last != path.end())
        path.erase(path.begin(), last + 1);
    return !path.empty();
}

bool FindSideContours(const CColumnsArea& area, CColumnBounds& column)
{
    const auto find = [&](const CDivisionPaths& paths, bool isRight, CSideContour& contour) {
        if (!paths.empty())
            contour = createContour(area, paths, column, isRight);
        // A side without paths is no failure; its contour stays as it was. If the left side fails,
        // the right one is not tried.
        return paths.empty() || !contour.empty();
    };
    return find(column.LeftPaths, false, column.LeftContour) && find(column.RightPaths, true, column.RightContour);
}

}
