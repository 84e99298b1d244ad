#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Vantle/BitSet.h"
#include "Text/Blocks/LinesGroup.h"

namespace Velmora::TextBlockBuilder {

// Tells whether an obstacle stands between two groups of lines. If one does, it stays there however they grow.
class CObstacleRule {
public:
    // Each line starts as a group of its own. The obstacles are lent.
    //
    // Normally an obstacle that is not flat parts a group with a line on its left from one with a line on its right. By
    // the axis rule a tall one parts all groups that reach into its rows, any other those that reach into its columns,
    // if it overlaps the rectangle around both.
    CObstacleRule(const CLines& lines, const CObstacles& obstacles, bool isAxisRule);

    bool AreParted(const CLinesGroup& a, const CLinesGroup& b) const;

    // By the indices of the groups.
    void Unite(int kept, int absorbed);

private:
    // The indices of the obstacles that have a line of the group on their left, and on their right.
    struct CSides {
        Vtl::CDynamicBitSet Left, Right;
    };

    CSides findSides(const CSRect& line) const;
    bool arePartedOnAxis(const CSRect& a, const CSRect& b, bool isVertical) const;

    const bool isAxisRule;
    CRectangularAreasMapBody map;
    Vtl::CArray<CSides> sides; // by group
};

}
