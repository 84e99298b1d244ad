// Points along the outlines of the words share out the region among them: each pixel belongs to the nearest point.
// Where the cells of points of different words meet runs a boundary, in many short pieces. Chains of pieces between the
// same two words then become one edge, and only the places where boundaries meet or end stay nodes.

#include "MultiColumn/DivisionGraph/DivisionGraphCreator.h"

#include "Platform/Image/RunList.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Graphs/VoronoiDiagram.h"

#include <unordered_map>

namespace Velmora {

namespace {

using CPoints = Vtl::CArray<CSPoint>;

// The ends of runs, in rows that are about a step apart. Runs with less than a step between them count as one.
void sampleRows(const Image::IRegion& region, int step, bool isTransposed, CPoints& points)
{
    const CSRect rect = GetRegionRect(region);
    const int rowsCount = rect.Height() / step;
    if (rowsCount < 2)
        return;
    const int distance = rect.Height() / rowsCount;
    for (int i = 1; i < rowsCount; ++i) {
        const int y = rect.top + i * distance;
        const CSInterval* run = region.GetRow(y);
        if (Image::IsEndOfRuns(*run))
            continue;
        const auto add = [&](int x) { points.Add(isTransposed ? CSPoint(y, x) : CSPoint(x, y)); };
        int lastX = run->start;
        add(lastX);
        for (; !Image::IsEndOfRuns(run[1]); ++run) {
            const int end = run->end - 1, next = run[1].start;
            if (next - end < step)
                continue;
            if (end - lastX >= step)
                add(end);
            add(next);
            lastX = next;
        }
        add(run->end - 1);
    }
}

// At equal distances of at most a step, ends excluded.
Vtl::CArray<int> sampleSide(CSInterval side, int step)
{
    const int parts = (side.Length() + step - 1) / step;
    Vtl::CArray<int> positions;
    for (int i = 1; i < parts; ++i)
        positions.Add(side.start + side.Length() * i / parts);
    return positions;
}

// The sides of the rectangle; if it is less than a step thick, its middle line.
void sampleRect(const CSRect& rect, int step, CPoints& points)
{
    const Vtl::CArray<int> columns = sampleSide(GetColumns(rect), step), rows = sampleSide(GetRows(rect), step);
    for (const int x : columns) {
        if (rows.empty())
            points.Add(CSPoint(x, GetCenterY(rect)));
        else
            points.insert(points.end(), {CSPoint(x, rect.top), CSPoint(x, rect.bottom - 1)});
    }
    for (const int y : rows) {
        if (columns.empty())
            points.Add(CSPoint(GetCenterX(rect), y));
        else
            points.insert(points.end(), {CSPoint(rect.left, y), CSPoint(rect.right - 1, y)});
    }
}

// There is always a point.
CPoints sampleOutline(const CDivisionWord& word, int step)
{
    CPoints points;
    if (word.HasShape()) {
        sampleRows(*word.OwnRegion, step, false, points);
        const CRegionPtr transposed = word.OwnRegion->Clone();
        transposed->Transpose();
        sampleRows(*transposed, step, true, points);
    } else {
        sampleRect(word.GetRect(), step, points);
    }
    if (points.empty())
        points.Add(CSPoint(GetCenterX(word.GetRect()), GetCenterY(word.GetRect())));
    return points;
}

// Where pieces of boundaries meet.
struct CJoint {
    struct CPiece {
        int Target; // a joint
        const CDivisionWord* FirstWord;
        const CDivisionWord* SecondWord;
    };

    explicit CJoint(CSPoint point) : Point(point) { Pieces.Reserve(3); } // more are rare

    bool HasPieceTo(int joint) const { return std::ranges::find(Pieces, joint, &CPiece::Target) != Pieces.end(); }
    // Here one boundary only goes on.
    bool IsInChain() const
    {
        return Pieces.Size() == 2 && (hasWords(Pieces[0].FirstWord, Pieces[0].SecondWord) ||
                                         hasWords(Pieces[0].SecondWord, Pieces[0].FirstWord));
    }

    CSPoint Point;
    Vtl::CArray<CPiece> Pieces;
    CDivisionGraphNode* Node = nullptr; // of the finished graph; null: none yet
    bool IsChainDone = false;           // the chain that ends here stands in the finished graph

private:
    bool hasWords(const CDivisionWord* first, const CDivisionWord* second) const
    {
        return Pieces[1].FirstWord == first && Pieces[1].SecondWord == second;
    }
};
using CJoints = Vtl::CArray<CJoint>;

CJoints findBoundaries(const CDivisionWords& words, int step)
{
    Vtl::CArray<CVoronoiSite> sites;
    CSRect rect;
    for (int word = 0; word < words.Size(); ++word) {
        for (const CSPoint point : sampleOutline(*words[word], step)) {
            sites.Add({point, word});
            rect |= CSRect(point.x, point.y, point.x + 1, point.y + 1);
        }
    }

    CJoints joints;
    std::unordered_map<int, int> indices(sites.size());
    const auto getJoint = [&](CSPoint point) {
        const auto [found, isNew] = indices.try_emplace(point.x << 16 | point.y, joints.Size());
        if (isNew)
            joints.emplace_back(point);
        return found->second;
    };
    for (const CVoronoiEdge& edge : FindVoronoiEdges(rect, sites)) {
        const int start = getJoint(edge.Start), end = getJoint(edge.End);
        if (joints[start].HasPieceTo(end))
            continue;
        const CDivisionWord *first = words[sites[edge.FirstSite].Owner], *second = words[sites[edge.SecondSite].Owner];
        joints[start].Pieces.Add({end, first, second});
        joints[end].Pieces.Add({start, first, second});
    }
    return joints;
}

// Turns chains of pieces into single edges.
class CGraphAssembler {
public:
    CGraphAssembler(CJoints joints, CDivisionGraph& graph) : joints(std::move(joints)), graph(graph) {}

    void Assemble()
    {
        for (int start = 0; start < joints.Size(); ++start) {
            if (joints[start].IsInChain())
                continue;
            getNode(start);
            for (const CJoint::CPiece& piece : joints[start].Pieces) {
                if (joints[piece.Target].IsInChain())
                    addChain(start, piece);
                else if (isBefore(piece.Target, start))
                    addEdges(start, piece.Target, piece);
            }
        }
    }

private:
    bool isBefore(int a, int b) const
    {
        const CSPoint first = joints[a].Point, second = joints[b].Point;
        return std::pair(first.x, first.y) < std::pair(second.x, second.y);
    }
    CDivisionGraphNode& getNode(int joint)
    {
        if (joints[joint].Node == nullptr)
            joints[joint].Node = &graph.AddNode(joints[joint].Point);
        return *joints[joint].Node;
    }
    void addEdges(int start, int end, const CJoint::CPiece& piece)
    {
        CDivisionGraphNode& first = getNode(start);
        graph.AddEdgePair(first, getNode(end), *piece.FirstWord, *piece.SecondWord);
    }

    void addChain(int start, const CJoint::CPiece& piece)
    {
        if (joints[piece.Target].IsChainDone)
            return;
        int last = start, end = piece.Target;
        while (joints[end].IsInChain()) {
            const auto& pieces = joints[end].Pieces;
            const int next = pieces[pieces[0].Target == last ? 1 : 0].Target;
            last = std::exchange(end, next);
        }
        if (end == start)
            return; // around a word without other neighbours
        joints[last].IsChainDone = true;
        const bool isJoined = getNode(end).FindOutEdgeTo(getNode(start)) != nullptr || joints[end].HasPieceTo(start);
        if (!isJoined) {
            addEdges(start, end, piece);
        } else {
            // A second way between the same nodes keeps one in between.
            addEdges(start, piece.Target, piece);
            addEdges(piece.Target, end, piece);
        }
    }

    CJoints joints;
    CDivisionGraph& graph;
};

}

std::unique_ptr<CDivisionGraph> CreateDivisionGraph(const CDivisionWords& words, int step)
{
    auto graph = std::make_unique<CDivisionGraph>();
    if (!words.IsEmpty())
        CGraphAssembler(findBoundaries(words, step), *graph).Assemble();
    return graph;
}

}
