#include "TableHeaders/TableHeaderContext.h"

namespace Velmora {

static Vtl::CArray<CSeparatedObject> collectWords(const CTableHeaderAnalysisCommonParams& params)
{
    const auto isRuling = [&](const CLineFragment& line) {
        return std::ranges::any_of(params.HorzSplitPoints, [&](const auto& splitPoint) {
            return splitPoint->IsExplicit() && IsRulingFragment(params.Table.AverageLineHeight, *splitPoint, line);
        });
    };
    Vtl::CArray<CSeparatedObject> words;
    for (const auto& line : *params.Table.Lines) {
        if (!Contains(params.Table.TableRect, line->GetRect()) || isRuling(*line))
            continue;
        for (const auto& word : line->GetWordFragments())
            words.Add(CSeparatedObject(*word, /*useKernel*/ false));
    }
    return words;
}

static Vtl::CArray<int> getPositions(const CSplitPoints& splitPoints)
{
    Vtl::CArray<int> positions;
    for (const auto& splitPoint : splitPoints)
        positions.Add(splitPoint->GetPosition());
    return positions;
}

CTableHeaderContext::CTableHeaderContext(const CTableHeaderAnalysisCommonParams& params)
    : Params(params),
      Words(collectWords(params)),
      WordsGrid(params.Table.TableRect, getPositions(params.HorzSplitPoints), getPositions(params.VertSplitPoints)),
      CellLines(params.Table.Page, params.Table.AverageLineHeight, /*allowVerticalText*/ true),
      CellPenalties(params, WordsGrid)
{
    for (const CSeparatedObject& word : Words)
        WordsGrid.Add(word);
}

}
