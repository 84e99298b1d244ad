/*
 * Makes the bands between split points on demand and reads each of them in steps. PrepareArcs asks
 * the ends finder how far the bands of a node should reach, and an arc creates its analyzer only
 * when it is first read. All arcs of a graph share one record of cut-offs, so what is found in one
 * band can spare work in the others.
 */
#include "TextColumnAnalysis/Paths/ColumnDivisionGraph.h"

#include "TextColumnAnalysis/Arcs/OrArcAnalyzer.h"

namespace Velmora {

namespace {

class CColumnArc final : public CArc {
public:
    CColumnArc(
        int from, int to, double weight, const CColumnContext& column, CSInterval rows, CCutOffIntervals& cutOffs)
        : CArc(from, to, weight), column(column), rows(rows), cutOffs(cutOffs)
    {
    }

    CQuality GetQualityBound() const override
    {
        // An unread band counts as perfect, for nothing is known yet that would lower the bound.
        return analyzer != nullptr ? analyzer->GetQuality() : CQuality::BestQuality;
    }

private:
    // Even a first glance at the band costs so much that it is a step of its own.
    CArcAnalysisResultPtr analyze() override
    {
        if (analyzer != nullptr)
            return analyzer->Analyze(cutOffs);
        const CSRect band = MakeRect(GetColumns(column.GetRect()), rows, false);
        analyzer = std::make_unique<COrArcAnalyzer>(column, GetIntersection(*column.GetRegion(), band), getKinds());
        return nullptr;
    }
    // Without those that are cut off already. The others are asked again before each step.
    CArcKinds getKinds() const
    {
        CArcKinds kinds = column.GetArcKinds();
        for (int kind = AK_Text; kind <= AK_Empty; ++kind) {
            if (cutOffs.IsCutOff(rows, static_cast<TArcKind>(kind)))
                kinds -= static_cast<TArcKind>(kind);
        }
        return kinds;
    }

    const CColumnContext& column;
    const CSInterval rows;
    CCutOffIntervals& cutOffs;
    std::unique_ptr<COrArcAnalyzer> analyzer; // null before the first step
};

}

CColumnDivisionGraph::CColumnDivisionGraph(const CColumnContext& column, const CColumnSplitPoints& cuts)
    : CArcsGraph(0, cuts.Size() - 1), column(column), cuts(cuts), endsFinder(column, cuts)
{
}

void CColumnDivisionGraph::PrepareArcs(int node)
{
    // Several paths can reach the same node, and a second call must not add its arcs again. The
    // last node must not be passed: Find has no later cut to offer there and fails its check.
    if (GetOutgoingArcsCount(node) > 0)
        return;
    // Measured between middles like the bands, so that the weights along a complete path add up to
    // 1: middles at 0, 300 and 1000 give 0.3 and 0.7.
    const double height = cuts.back().GetMiddle() - cuts.front().GetMiddle();
    for (const int end : endsFinder.Find(node)) {
        const CSInterval rows(cuts[node].GetMiddle(), cuts[end].GetMiddle());
        AddArc(std::make_unique<CColumnArc>(node, end, rows.Length() / height, column, rows, cutOffs));
    }
}

}
