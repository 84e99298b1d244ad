/*
 * Compares the rows that candidates claim as their range with the rows that words fill. One phase
 * turns the ranges of dropped candidates into rejected strips, stretched towards the neighbouring
 * lines; the other rejects candidates whose words fall short of their range, and trims the ranges
 * of the rest.
 */
#include "Lines/Extraction/Phases.h"

#include "Toolset/Src/Numbers/Histogram.h"

namespace Velmora::LinesExtraction {

namespace {

constexpr int tolerancesPerInch = 100;

// The rows of the region in which candidates have words.
class CCoveredRows {
public:
    explicit CCoveredRows(const CRun& run) : top(run.Bounds.top)
    {
        CProfileBuilder builder(GetRows(run.Bounds));
        for (const CLineCandidate& candidate : run.Candidates)
            builder.Add(GetRows(candidate.GetRect()));
        counts = builder.Build();
    }

    // The nearest one at or above the row; none: the region's top.
    int FindUpwards(int row) const
    {
        return top + std::max(HistogramFindLastNotEqual(counts, 0, toCell(row + 1), 0), 0);
    }
    // The nearest one at or below the row.
    std::optional<int> FindDownwards(int row) const
    {
        const int cell = HistogramFindFirstNotEqual(counts, toCell(row), counts.Size(), 0);
        return cell < counts.Size() ? std::optional(top + cell) : std::nullopt;
    }
    bool HasAny(int from, int to) const { return from < to && HistogramSum(counts, toCell(from), toCell(to)) > 0; }

private:
    // Clamped, so that rows outside the region may be asked for; the number of rows itself is a
    // valid result, as an end.
    int toCell(int row) const { return std::clamp(row - top, 0, counts.Size()); }

    const int top;
    Vtl::CArray<int> counts;
};

}

// A strip reaches from line to line: those with no line between them are one.
void RejectRowsOfEmptyCandidates(CRun& run)
{
    if (run.Candidates.empty() || run.DroppedCandidates.empty())
        return;
    CIntervals ranges;
    for (const CLineCandidate& candidate : run.DroppedCandidates)
        ranges.Add(candidate.GetRange());
    SortIntervals(ranges);

    const CCoveredRows covered(run);
    CIntervals strips;
    for (const CSInterval range : ranges) {
        // Ranges 10 to 20 and 30 to 40 become one strip from 10 to 40, but stay two if a line has
        // words between them. Sorting lets each range be compared with the last strip alone.
        if (strips.empty() || covered.HasAny(strips.back().end, range.start))
            strips.Add(range);
        else
            strips.back() = GetHull(strips.back(), range);
    }
    for (const CSInterval strip : strips) {
        const std::optional<int> below = covered.FindDownwards(strip.end);
        // A strip from 100 to 120 between words that end in row 80 and begin in row 150 becomes 81
        // to 149. One that starts or ends among words keeps that end, thanks to min and max.
        const int start = covered.FindUpwards(strip.start) + 1, end = below ? *below - 1 : run.Bounds.bottom;
        run.RejectedStrips.Add({std::min<int>(strip.start, start), std::max<int>(strip.end, end)});
    }
}

// At a resolution of 300 the tolerance is 3 rows: with words in rows 100 to 140, a range from 98
// to 142 is trimmed to 100 to 140, while one from 95 is rejected.
void CheckCoverage(CRun& run)
{
    const int tolerance = run.Content.GetResolution() / tolerancesPerInch;
    run.RejectCandidates([&](CLineCandidate& candidate) {
        const CSInterval filled = GetIntersection(candidate.GetRange(), GetRows(candidate.GetRect()));
        if (filled.IsEmpty() || !Contains(GetRows(Inflated(candidate.GetRect(), 0, tolerance)), candidate.GetRange()))
            return true;
        candidate.SetRange(filled);
        return false;
    });
}

}
