#include "TableGrid/SplitPoints/ColumnsSearch.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/WhiteRects.h"
#include "Toolset/Src/Numbers/Histogram.h"

namespace Velmora {

// A gap is as wide as what all its rectangles have in common.
static void addGap(CSInterval columns, const Vtl::CArray<CSRect>& whiteRects, CSplitPoints& splitPoints)
{
    Vtl::CArray<CSRect> inside;
    CSInterval common = columns;
    for (const CSRect& rect : whiteRects) {
        const int center = GetCenterX(rect);
        if (columns.start <= center && center < columns.end) {
            inside.Add(rect);
            common = GetIntersection(common, GetColumns(rect));
        }
    }
    if (inside.Size() < 3 || common.IsEmpty())
        return;
    CSplitPointPieces pieces;
    for (const CSRect& rect : inside)
        pieces.Add({MakeRect(GetRows(rect), common, true), SPT_WhiteRectsGap});
    splitPoints.Add(new CSplitPoint(true, std::move(pieces)));
}

CSplitPoints FindGapsByWhiteRects(const CColumnsSearch& search)
{
    Vtl::CArray<CSRect> texts;
    for (const CLineFragment* line : CollectObjectsInRect(search.Lines, search.TableRect)) {
        if (line->GetTextQuality() >= 341)
            texts.Add(line->GetRect());
    }
    Vtl::CArray<CSRect> whiteRects;
    CProfileBuilder profile(GetColumns(search.TableRect));
    for (const auto& white : FindMaximalWhiteRects(texts)) {
        const int width = white.Rect.Width();
        if (4 * search.LineHeight / 3 <= width && width <= 10 * search.LineHeight) {
            whiteRects.Add(white.Rect);
            profile.Add(GetColumns(white.Rect));
        }
    }
    CSplitPoints splitPoints;
    if (whiteRects.empty())
        return splitPoints;
    const Vtl::CArray<int> counts = profile.Build();
    const int minCount = std::max(*std::ranges::max_element(counts) / 3, 3);
    for (const CSInterval columns : HistogramFindRunsAbove(counts, 0, counts.Size(), minCount - 1)) {
        const int left = search.TableRect.left;
        addGap({left + columns.start, left + columns.end}, whiteRects, splitPoints);
    }
    return splitPoints;
}

}
