#include "Text/Regions/EdgeSmoothing.h"

#include "Toolset/Src/Geometry/Rects.h"

// Smoothing sees the room between edge and limit as a corridor of gates, each open over a range of values. Going
// forward, a straight line is kept as long as some value has passed all gates since its beginning; when none is left,
// the next line begins. That gives the fewest steps. Going back, each line takes the innermost value that was left to
// it, and takes over from the line before for as long as it is the closer one and fits.

namespace Velmora::RegionForming {

namespace {

// Values, both ends included.
struct COpening {
    int Inner = 0, Outer = 0;

    bool IsEmpty() const { return Inner > Outer; }
    bool Has(int value) const { return Inner <= value && value <= Outer; }
    COpening operator&(COpening other) const { return {std::max(Inner, other.Inner), std::min(Outer, other.Outer)}; }
    COpening operator|(COpening other) const { return {std::min(Inner, other.Inner), std::max(Outer, other.Outer)}; }
};

struct CGate {
    CSInterval Positions;
    COpening Opening;
};

// The values that pass all gates from the first one on.
struct CStraightLine {
    int FirstGate = 0;
    COpening Opening;
};

// Neighbouring gates always have a value in common.
Vtl::CArray<CGate> buildCorridor(const CEdgeProfile& edge, const CEdgeProfile& limit)
{
    const Vtl::CArray<CCommonRun> runs = GetCommonRuns(edge, limit);
    Vtl::CArray<CGate> gates;
    gates.Reserve(3 * runs.Size());
    for (const auto& [positions, inner, outer] : runs) {
        Vtl::CheckInternal(inner <= outer);
        // Gates are widened and lines change only at the ends of a run: all positions between them are one gate.
        gates.Add({{positions.start, positions.start + 1}, {inner, outer}});
        if (positions.Length() > 2)
            gates.Add({{positions.start + 1, positions.end - 1}, {inner, outer}});
        if (positions.Length() > 1)
            gates.Add({{positions.end - 1, positions.end}, {inner, outer}});
    }
    for (int i = 1; i < gates.Size(); ++i) {
        COpening& previous = gates[i - 1].Opening;
        COpening& current = gates[i].Opening;
        if ((previous & current).IsEmpty())
            previous = current = previous | current;
    }
    return gates;
}

// For each gate the line that arrives there.
Vtl::CArray<CStraightLine> traceLines(const Vtl::CArray<CGate>& gates)
{
    Vtl::CArray<CStraightLine> lines(gates.size());
    lines[0] = {0, gates[0].Opening};
    for (int i = 1; i < gates.Size(); ++i) {
        lines[i] = {lines[i - 1].FirstGate, lines[i - 1].Opening & gates[i].Opening};
        if (lines[i].Opening.IsEmpty())
            lines[i] = {i - 1, gates[i - 1].Opening & gates[i].Opening};
    }
    return lines;
}

// The gate at which the line takes over. It goes back to where the block forces the line before it outwards; if a limit
// stops it instead, the line before it is the closer one.
int findTakeOver(const Vtl::CArray<CGate>& gates, const CStraightLine& line)
{
    const int value = line.Opening.Inner;
    int first = line.FirstGate;
    while (first > 0 && gates[first - 1].Opening.Has(value))
        --first;
    return first > 0 && value > gates[first - 1].Opening.Outer ? line.FirstGate : first;
}

}

CEdgeProfile FillNotches(const CEdgeProfile& edge, int maxWidth, int minDepth)
{
    CEdgeProfile filled = edge;
    for (int i = 0; i + 1 < edge.GetRunCount();) {
        const auto [rim, level] = edge.GetRun(i);
        const auto isWithinWidth = [&](int run) {
            return run < edge.GetRunCount() && edge.GetRun(run).Positions.start - rim.end <= maxWidth;
        };
        int next = i + 1;
        while (isWithinWidth(next) && edge.GetRun(next).Value <= level - minDepth)
            ++next;
        if (isWithinWidth(next)) {
            filled.Set({rim.end, edge.GetRun(next).Positions.start}, level);
            i = next;
        } else {
            ++i;
        }
    }
    return filled;
}

CEdgeProfile AddMargin(const CEdgeProfile& edge, const CEdgeProfile& limit, int margin)
{
    CEdgeProfile moved = edge;
    if (margin == 0)
        return moved;
    const CSInterval all = edge.GetPositions();
    for (const auto& [positions, inner, outer] : GetCommonRuns(edge, limit)) {
        const int value = std::min(inner + margin, outer);
        const CSInterval reach(
            std::max<int>(positions.start - margin + 1, all.start), std::min<int>(positions.end + margin, all.end));
        for (int i = limit.FindRun(reach.start), last = limit.FindRun(reach.end - 1); i <= last; ++i) {
            const CEdgeProfile::CRun room = limit.GetRun(i);
            if (value <= room.Value)
                moved.RaiseTo(GetIntersection(reach, room.Positions), value);
        }
    }
    return moved;
}

CEdgeProfile SmoothEdge(const CEdgeProfile& edge, const CEdgeProfile& limit)
{
    const Vtl::CArray<CGate> gates = buildCorridor(edge, limit);
    const Vtl::CArray<CStraightLine> lines = traceLines(gates);
    CEdgeProfile smooth(edge.GetPositions(), lines.back().Opening.Inner);
    // The gate that two lines share goes to the earlier one.
    for (int last = gates.Size() - 1; last > 0;) {
        const int first = findTakeOver(gates, lines[last]);
        smooth.Set({gates[first].Positions.start, gates[last].Positions.end}, lines[last].Opening.Inner);
        last = first;
    }
    return smooth;
}

void RepairCrossings(CEdgeProfile& first, CEdgeProfile& second)
{
    const Vtl::CArray<CCommonRun> runs = GetCommonRuns(first, second);
    const CCommonRun* crossing = nullptr;
    for (const CCommonRun& run : runs) {
        const int width = run.First + run.Second; // one of both is negated
        if (width < 0 && crossing == nullptr) {
            crossing = &run;
        } else if (width >= 0 && crossing != nullptr) {
            const CSInterval positions(crossing->Positions.start, run.Positions.start);
            first.Set(positions, std::max(crossing->First, run.First));
            second.Set(positions, std::max(crossing->Second, run.Second));
            crossing = nullptr;
        }
    }
}

}
