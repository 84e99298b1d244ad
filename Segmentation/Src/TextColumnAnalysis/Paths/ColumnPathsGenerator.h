#pragma once

#include "TextColumnAnalysis/Paths/Arc.h"

#include <optional>

namespace Velmora {

// One reading of a whole column.
struct CColumnPath {
    Vtl::CArray<CArcAnalysisResultPtr> Readings; // of its bands, from top to bottom
    CQuality Quality;
};

// Finds the readings of a column, the best first, without having all bands read: ways through the division graph
// compete by the best that they can still become, and only what the leading one needs next is read.
class CColumnPathsGenerator {
public:
    // The graph is lent; its arcs will be read. In a thorough analysis also readings come that are further behind the
    // best.
    CColumnPathsGenerator(CArcsGraph& graph, bool isExhaustive);
    ~CColumnPathsGenerator();

    // No path that is still to come is better; the worst quality: none will come.
    CQuality GetQualityBound() const;
    // Takes one step. None: it completed no path; there may be more steps.
    std::optional<CColumnPath> GetNextPath();

private:
    struct CPartialPath;
    using CPartialPathPtr = Vtl::CPtr<const CPartialPath>;

    static bool isLessPromising(const CPartialPathPtr& a, const CPartialPathPtr& b);
    void expand(const CPartialPathPtr& path);
    void addReadings(const CPartialPathPtr& parent, CArc& arc, int firstReading);
    void push(const CPartialPathPtr& path);
    CPartialPathPtr pop();
    bool isDividedInVain(const CPartialPath& path) const;

    CArcsGraph& graph;
    const bool isExhaustive;
    Vtl::CArray<CPartialPathPtr> heap; // the most promising first
    int pushCount = 0;
    CQuality minQuality = CQuality::WorstQuality;
};

}
