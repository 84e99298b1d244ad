/*
 * Gathers what the search for a head reads again and again: the table's words, a grid of them by
 * rows and columns, and the calculators built on these. Drawn lines that were read as text are
 * found first, along the explicit horizontal split points, so that their words can be left out.
 */
#include "TableHeaders/TableHeaderContext.h"

namespace Velmora {

static Vtl::CArray<CSeparatedObject> collectWords(const CTableHeaderAnalysisCommonParams& params)
{
    Vtl::CHashTable<const CLineFragment*> rulings;
    for (const auto& splitPoint : params.HorzSplitPoints) {
        if (!splitPoint->IsExplicit())
            continue;
        for (const CLineFragment* line : CollectRulingFragments(params, *splitPoint))
            rulings.Add(line);
    }
    Vtl::CArray<CSeparatedObject> words;
    for (const auto& line : *params.Table.Lines) {
        if (!Contains(params.Table.TableRect, line->GetRect()) || rulings.Has(line))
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
    // CellPenalties got the grid while it was empty and keeps its answers, so the grid has to be
    // filled here, before the first question.
    for (const CSeparatedObject& word : Words)
        WordsGrid.Add(word);
}

}
