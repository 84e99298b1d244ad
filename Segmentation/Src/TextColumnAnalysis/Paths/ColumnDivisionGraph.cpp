#include "TextColumnAnalysis/Paths/ColumnDivisionGraph.h"

#include "TextColumnAnalysis/Arcs/OrArcAnalyzer.h"
#include "TextColumnAnalysis/Paths/ArcEndsFinder.h"

namespace Velmora {

namespace {

class CColumnArc final : public CArc {
public:
    CColumnArc(int from, int to, double weight, const CColumnContext& column, const CSRect& rect)
        : CArc(from, to, weight), analyzer(column, GetIntersection(*column.GetRegion(), rect), column.GetArcKinds())
    {
    }

    CQuality GetQualityBound() const override { return analyzer.GetQuality(); }

private:
    CArcAnalysisResultPtr analyze() override { return analyzer.Analyze(); }

    COrArcAnalyzer analyzer;
};

}

CColumnDivisionGraph::CColumnDivisionGraph(const CColumnContext& column, const CColumnSplitPoints& cuts)
    : CDivisionGraph(0, cuts.Size() - 1)
{
    const CArcEndsFinder endsFinder(column, cuts);
    const double height = cuts.back().GetMiddle() - cuts.front().GetMiddle();
    // A band begins only where another one ends.
    Vtl::CArray<bool> isReached(cuts.Size());
    isReached[0] = true;
    for (int from = 0; from < GetLast(); ++from) {
        if (!isReached[from])
            continue;
        for (const int to : endsFinder.Find(from)) {
            const CSInterval rows(cuts[from].GetMiddle(), cuts[to].GetMiddle());
            AddArc(std::make_unique<CColumnArc>(
                from, to, rows.Length() / height, column, MakeRect(GetColumns(column.GetRect()), rows, false)));
            isReached[to] = true;
        }
    }
}

}
