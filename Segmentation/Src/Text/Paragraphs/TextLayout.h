#pragma once

#include "Lines/LineDocumentModelObject.h"
#include "Text/Paragraphs/TextAlignment.h"

// How a run of lines is set: its measures, its edges and its indents. A run has at least one line; its lines follow
// each other and are ordered by GetBottom.

namespace Velmora::Paragraphs {

// Pixels; -1 is unknown.
struct CTextLayout {
    int LineHeight = -1, LineGap = -1;
    TTextAlignment Alignment = TA_Undefined;
    int Left = -1, Right = -1, Center = -1;
    // From Left, never 0: positive for first lines that are set in, negative for those that hang.
    Vtl::CArray<int> Indents = {};

    bool IsValid() const;
    // Whether a line that begins at x does so at the left edge or on the way from there to an indent.
    bool FitsLeftOrIndents(int x, int tolerance) const;
};

// How far a line may miss an edge: more for higher lines and for more of them, from once to three times the points.
int CalculateEdgeTolerance(int linesCount, int lineHeight, int resolution, int points = 5);

struct CLinesStatistics {
    int LineHeight, LineGap; // at the lower third; the gap of a single line is -1
    int Left, Right;         // the extremes
};

CLinesStatistics CalculateLinesStatistics(CLineSpan lines);

struct CEdgeCluster {
    int Value; // x
    int Size;  // lines
};

// The places at which many lines begin, end and have their centres; in each list the largest cluster comes first.
struct CEdgeClusters {
    Vtl::CArray<CEdgeCluster> Lefts, Rights, Centers;
};

CEdgeClusters FindEdgeClusters(CLineSpan lines, int lineHeight, int resolution);
// Candidates for CTextLayout::Indents, given the left edge.
Vtl::CArray<int> FindIndents(CLineSpan lines, int lineHeight, int resolution, int left);
// Removes the indents that are too small or too large for the layout's line height and width.
void FilterIndents(CTextLayout& layout);

// The ways in which the lines could be aligned; at least one.
Vtl::CArray<CTextLayout> BuildTextLayouts(CLineSpan lines, const CLinesStatistics& statistics, int resolution);

}
