#pragma once

#include "MultiColumn/DivisionGraph/WordAdjacencyGraph.h"
#include "Toolset/Src/DocumentModelObject.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

#include <memory>

namespace Velmora {

// What finding columns in an area starts from, whatever their number. Once filled, it stays as it is.
struct CColumnsArea {
    CPagePtr Page;
    CRegionPtr Region;
    CSRect Rect; // around the region

    CDivisionWords Words;         // what stands in the area
    Vtl::CArray<CSRect> Marks;    // too small to be words; they belong to the text around them
    CSeparatorVariants FreeRules; // horizontal ones that divide nothing: they belong to the text below or above them
    int WordHeight = -1;          // usual height of the small letters, in pixels
    int KernelGap = -1;           // usual white between those of two lines

    std::unique_ptr<const CDivisionGraph> Graph;
    std::unique_ptr<const CWordAdjacencyGraph> Adjacency;
    int MinNodeY = -1, MaxNodeY = -1; // of the graph's nodes

    const CPageContent& GetContent() const { return *Page->GetContent(); }
    bool IsSourceText() const { return Page->GetLanguageInfo()->TextType == Corvaine::TT_Source; }
};

// One piece of a column's side on its way from the top of the area to the bottom.
struct CContourPiece {
    enum TKind {
        K_Path,   // the white between two columns
        K_Detour, // around something that is set into the column from this side
        K_Gap     // something crosses the side, and there is no way around it
    };

    TKind Kind = K_Path;
    const CDivisionGraphNode* From = nullptr; // null: a gap that reaches up to the top
    const CDivisionGraphNode* To = nullptr;   // null: a gap that reaches down to the bottom
    CDivisionPath Path;                       // empty for a gap
};
using CSideContour = Vtl::CArray<CContourPiece>;

// A column between two borders. Every path and every node belongs to the graph of the area.
struct CColumnBounds {
    int Left = 0, Right = 0; // Left < Right
    // The white paths of each side, from top to bottom; none at the left and the right end of the area.
    CDivisionPaths LeftPaths, RightPaths;
    CSideContour LeftContour, RightContour; // empty on a side without paths
    // Across the column, above and below what crosses it.
    CDivisionPaths CutsFromAbove, CutsFromBelow;
};

}
