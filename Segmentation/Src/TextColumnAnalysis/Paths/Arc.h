#pragma once

#include "Platform/Tools/LdGraph.h"
#include "TextColumnAnalysis/Arcs/ArcAnalyzer.h"

namespace Velmora {

// A band of a column, from one split point to a later one, that is read as one piece. What it may be is found out step
// by step, and only as far as somebody asks: most bands are never looked at.
class CArc {
public:
    // The weight is the band's share of the column's height, above 0.
    CArc(int from, int to, double weight) : from(from), to(to), weight(weight)
    {
        Vtl::CheckInternal(0 <= from && from < to && weight > 0);
    }
    virtual ~CArc() = default;

    int GetFrom() const { return from; }
    int GetTo() const { return to; }
    double GetWeight() const { return weight; }

    const Vtl::CArray<CArcAnalysisResultPtr>& GetReadings() const { return readings; } // in the order of finding
    // No reading that is still to come is better; the worst quality: none will come. It only falls.
    virtual CQuality GetQualityBound() const = 0;
    // Takes one step, which may find a reading.
    void ReadOn()
    {
        if (CArcAnalysisResultPtr reading = analyze())
            readings.Add(std::move(reading));
    }

private:
    virtual CArcAnalysisResultPtr analyze() = 0;

    const int from, to;
    const double weight;
    Vtl::CArray<CArcAnalysisResultPtr> readings;
};

// Its nodes are the split points. Each way through it divides the column in another way.
class CArcsGraph : public Tvo::CLdGraph<CArc> {
public:
    using CLdGraph::CLdGraph;

    // Called before the arcs of a node are asked for the first time, and perhaps again: so they may be made no earlier.
    virtual void PrepareArcs(int /*node*/) {}
};

}
