#pragma once

#include "Platform/Objects/Zones.h"
#include "Separators/SplitPoint.h"

// What the finders of a table's rows and of its columns have in common.

namespace Velmora {

// Adds a split point of one piece, as far as that lies in the table.
void AddSplitPointInTable(const CSRect& tableRect, bool isVertical, const CSplitPointPiece& piece, CQuality quality,
    CSplitPoints& splitPoints);

// A piece 2 pixels thick, where a dark area begins or ends. The position lies across.
CSplitPointPiece CreateEdgePiece(const CSRect& rect, bool isVertical, int position, TSplitPointType type);

// The edges of inverted zones inside the table. That of an irregular zone is where most of its outline runs.
CSplitPoints CreateZoneEdges(const CInvertedZones& zones, const CSRect& tableRect, bool isVertical);

CSplitPoints SelectSplitPointsOfType(const CSplitPoints& splitPoints, CSplitPointTypes types);

struct CNeighboursMerging {
    int Distance = 0;                            // 0: those that touch or overlap across; else positions must be nearer
    bool OnlySideBySide = false;                 // not a piece below the other one
    CQuality MaxQuality = CQuality::BestQuality; // better ones stay
};
// Merges split points of one direction in place, and leaves them sorted by where they begin across.
void MergeNeighbours(CSplitPoints& splitPoints, const CNeighboursMerging& merging = {});

}
