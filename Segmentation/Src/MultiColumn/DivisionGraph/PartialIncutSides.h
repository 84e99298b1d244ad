#pragma once

#include "MultiColumn/DivisionGraph/WordAdjacencyGraph.h"
#include "Platform/Objects/PageContent.h"

#include <span>

namespace Velmora {

// Where something may be set into a column from one side. All of it must outlive its users.
struct CPartialIncutArea {
    const CPageContent& Content;
    const CDivisionGraph& Graph;
    const CWordAdjacencyGraph& Adjacency; // of the same words
    int LineHeight = 0;                   // typical height of the column's small letters, in pixels, above 0
    bool IsRightSide = false;             // incuts reach in from the right
};

// An edge of a path around an incut, and on which side of it its words stand.
struct CIncutPathStep {
    CIncutPathStep(const CDivisionGraphEdge& edge, bool isRightSide);

    const CDivisionGraphEdge* Edge;
    const CDivisionWord* IncutWord;  // on the side that is cut off
    const CDivisionWord* ColumnWord; // on the side of the column
};
using CIncutPathSteps = Vtl::CArray<CIncutPathStep>;
CIncutPathSteps GetIncutPathSteps(const CDivisionPath& path, bool isRightSide);

using CDivisionWordsSet = Vtl::CHashTable<const CDivisionWord*>;

// All words that the first of the paths cuts off, with the help of the others.
CDivisionWordsSet CollectIncutWords(const CPartialIncutArea& area, std::span<const CDivisionPath> paths);

// Steps with whose words an incut could go on: beside it, and held apart from the column by more than a word space. No
// two steps have the same incut word.
CIncutPathSteps FindIncutSeeds(const CPartialIncutArea& area, const CDivisionWordsSet& incutWords);

}
