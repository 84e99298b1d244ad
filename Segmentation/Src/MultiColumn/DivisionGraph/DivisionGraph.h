#pragma once

#include "MultiColumn/DivisionGraph/DivisionWord.h"
#include "Toolset/Src/Graphs/SimpleGraph.h"

namespace Velmora {

class CDivisionGraphEdge;

// A place where boundaries meet, or where one reaches the end of the region. No two nodes of a graph share a point.
struct CDivisionGraphNode : CSimpleGraphNode<CDivisionGraphNode, CDivisionGraphEdge> {
    explicit CDivisionGraphNode(CSPoint point) : Point(point) {}
    const CSPoint Point;
};

// A way through the white between two words. Each boundary has two edges, one for each direction of travel; both name
// the words in the same order, which doesn't tell who stands on which side.
class CDivisionGraphEdge : public CSimpleGraphEdge<CDivisionGraphNode> {
public:
    CDivisionGraphEdge(const CDivisionWord& firstWord, const CDivisionWord& secondWord)
        : FirstWord(firstWord), SecondWord(secondWord)
    {
    }

    const CDivisionWord& FirstWord;
    const CDivisionWord& SecondWord;

    // The words overlap in columns, not in rows: the boundary runs between lines.
    bool IsBetweenStackedWords() const;
    // The words overlap in rows, not in columns: the boundary runs down a gap.
    bool IsBetweenWordsSideBySide() const;
    // Of the two edges of a boundary, the one that starts further left; of a vertical one, that which starts on top.
    bool IsForward() const;
    int GetLength() const; // width plus height of the rectangle around both ends, whose pixels count

    // What it costs to cut the page here, for each pixel of length: 0 to 200, high where the words belong together.
    // -1: unknown, no path may take it.
    void SetPenalty(int newPenalty) { penalty = newPenalty; }
    int GetPenalty() const { return penalty; }
    int GetAbsolutePenalty() const { return penalty == -1 ? -1 : penalty * GetLength(); } // for the whole length

private:
    int penalty = -1;
};

using CDivisionNodes = Vtl::CArray<const CDivisionGraphNode*>;
// Each edge starts where the one before it ends.
using CDivisionPath = Vtl::CArray<const CDivisionGraphEdge*>;
using CDivisionPaths = Vtl::CArray<CDivisionPath>;

// The white space between the words of a region. The words must outlive it.
class CDivisionGraph : public CSimpleGraph<CDivisionGraphNode, CDivisionGraphEdge> {
public:
    CDivisionNodes GetNodes() const;
    Vtl::CArray<CDivisionGraphEdge*> GetForwardEdges() const; // each boundary once

    // Both edges of a boundary.
    void AddEdgePair(CDivisionGraphNode& first, CDivisionGraphNode& second, const CDivisionWord& firstWord,
        const CDivisionWord& secondWord);
};

}
