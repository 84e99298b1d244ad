#pragma once

#include "Tables/Extraction/AnalysedTable.h"
#include "Toolset/Test/PlacedPage.h"

#include <string>

namespace Test {

inline constexpr int TableTextHeight = 20;

// Boundaries at the given rows (y) and columns (x) of white, with the page's rules that lie in them. Each word on the
// page is a line of its own, and the cells hold what their text covers.
inline Vtl::CPtr<Velmora::CTableStructure> PlaceTable(const CPlacedPage& page, const CSRect& rect,
    const Velmora::CIntervals& rows = {}, const Velmora::CIntervals& columns = {})
{
    using namespace Velmora;
    const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
    for (const auto& word : *page.Content->WordFragments) {
        if (Contains(rect, word->GetRect()))
            lines->Add(new CLineFragment(word));
    }
    CTableSplitPoints splitPoints;
    for (const bool isVertical : {false, true}) {
        for (const CSInterval gap : isVertical ? columns : rows) {
            const CSRect white = ReplaceAcross(rect, isVertical, gap.start, gap.end);
            const Vtl::CPtr<CSplitPoint> splitPoint = new CSplitPoint(isVertical, white, SPT_WhiteGap);
            for (const auto& rule : *page.Content->BlackSeparators[isVertical]) {
                if (Contains(white, rule->GetRect()))
                    splitPoint->AddPiece({rule->GetRect(), SPT_BlackSeparator});
            }
            splitPoints.Get(isVertical).Add(splitPoint);
        }
    }
    const Vtl::CPtr<CTableStructure> table = new CTableStructure(rect, TM_General, TableTextHeight, 100, lines);
    table->SetGrid(splitPoints);
    for (CTableCell& cell : table->GetCellsForChange())
        cell.SetOccupiedRect(cell.GetContentsRect());
    return table;
}

// The same for a table at the top left of an empty page, drawn as text: a character is 10 pixels wide, a run of equal
// letters a word. Row k begins at 30 k. The white between rows is a boundary, with empty rows it is higher.
inline Vtl::CPtr<Velmora::CTableStructure> PlaceTableRows(CPlacedPage& page, const std::vector<std::string>& rows,
    const Velmora::CIntervals& columns, const std::vector<CSRect>& rules = {})
{
    using namespace Velmora;
    for (const CSRect& rule : rules)
        page.AddRule(rule);
    CIntervals gaps;
    CSRect rect;
    int top = 0;
    for (const std::string& row : rows) {
        if (!rect.IsEmpty() && !row.empty())
            gaps.Add({rect.bottom, top});
        const int width = static_cast<int>(row.size());
        for (int x = 0; x < width;) {
            const int start = x;
            while (x < width && row[x] == row[start])
                ++x;
            if (row[start] != ' ')
                rect |= page.AddWord({10 * start, top, 10 * x, top + TableTextHeight})->GetRect();
        }
        top += 30;
    }
    return PlaceTable(page, rect, gaps, columns);
}

// The table as the extractor sees it. The quality is that of its structure, too.
inline Velmora::CAnalysedTable RateTable(
    const Vtl::CPtr<Velmora::CTableStructure>& structure, int quality = 1024, int rows = 1024, int columns = 1024)
{
    using Velmora::CQuality;
    structure->SetQuality(CQuality(quality));
    return {.Structure = structure,
        .OwnQuality = CQuality(quality),
        .BorderQuality = CQuality::BestQuality,
        .RowsQuality = CQuality(rows),
        .ColumnsQuality = CQuality(columns)};
}

}
