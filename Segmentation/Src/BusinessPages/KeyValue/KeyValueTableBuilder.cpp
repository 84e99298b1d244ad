/*
 * Turns a zone of the page into the best table of two columns. A boundary in the gap and two
 * borders are found first, as drawn rules or else as white; with the horizontal boundaries they
 * feed a generator of candidate structures. Each candidate is then rated by CTableJudge, which
 * multiplies general table aspects with ratings specific to keys and values, and a comparator
 * picks the winner. The page is only read, and it must outlive the judge, which keeps a reference
 * to it.
 */
#include "BusinessPages/KeyValue/KeyValueTableBuilder.h"

#include "Separators/SplitPoint.h"
#include "TableGrid/SplitPoints/HorzTableSplitPointsExtractor.h"
#include "TableStructures/Generators/KeyValueTableStructuresGenerator.h"
#include "TableStructures/Quality/TableQualityCalculator.h"
#include "TableStructures/Scoring/TableStructuresComparator.h"
#include "TableStructures/TableStructureAcceptance.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Boundaries

// What the good lines that reach into the column leave of it; all zeros if one runs through it.
CSRect findWhiteColumn(const CKeyValuePage& page, const CSRect& rect)
{
    constexpr CQuality minTextQuality(409);
    CSRect white = rect;
    for (const CLineFragment* line : page.CollectLines(rect)) {
        const CSRect& lineRect = line->GetRect();
        // Unsure text, lines that leave the region and lines beside the remaining white don't
        // narrow it.
        if (line->GetTextQuality() < minTextQuality || !page.Region->ContainsRect(lineRect) ||
            !Intersects(GetColumns(lineRect), GetColumns(white)))
            continue;
        // The test is against the white left so far, so a line can close a column that earlier
        // lines have narrowed, even if it doesn't span the whole rectangle.
        if (Contains(GetColumns(lineRect), GetColumns(white)))
            return {};
        // With white from 100 to 140, a line from 80 to 110 leaves 110 to 140. A line from 120 to
        // 130 touches neither side and changes nothing.
        if (lineRect.left <= white.left)
            white.left = lineRect.right;
        else if (lineRect.right >= white.right)
            white.right = lineRect.left;
    }
    return white;
}

// Rules that stand in the column; without any the white there.
Vtl::CPtr<CSplitPoint> createVerticalBoundary(const CKeyValuePage& page, const CSRect& rect)
{
    const CSRect& pageRect = page.Context.GetRect();
    CSplitPointPieces pieces;
    const auto addRules = [&](CSeparatorKinds kinds, const CSRect& area) {
        for (const CSeparatorVariant rule :
            CollectSeparatorVariantsInRect(page.GetContent(), area, /*isVertical*/ true, kinds)) {
            // A rule that has only part of its width in the area belongs to something beside it.
            if (!Contains(GetColumns(area), GetColumns(rule.GetRect())))
                continue;
            CSplitPointPiece piece = CreateSplitPointPiece(rule);
            // Rules may run on above or below the area; uncut, they would make the boundary longer
            // than the zone.
            piece.Rect = piece.Rect & area;
            pieces.Add(piece);
        }
    };
    // Black rules may stand up to half a line height beside the column, as far as the page
    // reaches. Dotted and gradient ones are accepted only in the column itself.
    addRules(SK_Black, Inflated(rect, page.LineHeight / 2, 0) & pageRect);
    addRules(SK_Dotted | SK_Gradient, rect);
    if (!pieces.empty())
        return new CSplitPoint(true, pieces);

    // For a margin this leaves at most a pixel. If the text spans 100 to 900 on a page from 0 to
    // 1000, the left margin shares no column with it and falls back to 100 to 101 below; a free
    // right margin gives 899 to 900.
    CSRect white = findWhiteColumn(page, rect) & page.Rect;
    if (white.IsEmpty()) {
        // Clamping may yield the column just behind the text; the limit by the page's right side
        // keeps the one-pixel boundary on the page.
        const int x = std::min(std::clamp<int>(GetCenterX(rect), page.Rect.left, page.Rect.right), pageRect.right - 1);
        white = {x, rect.top, x + 1, rect.bottom};
    }
    return new CSplitPoint(true, white, SPT_WhiteGap);
}

// The margin beside the text, if it is free, else the pixel next to the zone.
Vtl::CPtr<CSplitPoint> createBorder(const CKeyValuePage& page, const CSRect& zone, TIncutSide side)
{
    const CSRect& pageRect = page.Context.GetRect();
    const bool isLeft = side == TIncutSide::Left;
    const CSRect margin = isLeft ? CSRect(pageRect.left, zone.top, page.Rect.left, zone.bottom)
                                 : CSRect(page.Rect.right - 1, zone.top, pageRect.right, zone.bottom);
    // An incut on this side matters only if it shares rows with the zone; other zones of the page
    // can still use the full margin.
    const bool hasIncut = std::ranges::any_of(page.Incuts,
        [&](const CTextColumnIncut& incut) { return incut.Side == side && GetVertOverlap(incut.Rect, zone) > 0; });
    if (!hasIncut && page.Context.GetRegion()->ContainsRect(margin))
        return createVerticalBoundary(page, margin);
    return createVerticalBoundary(page, isLeft ? CSRect(zone.left - 1, zone.top, zone.left, zone.bottom)
                                               : CSRect(zone.right, zone.top, zone.right + 1, zone.bottom));
}

CSplitPoints findHorizontalBoundaries(const CKeyValuePage& page, const CSRect& tableRect)
{
    CSplitPoints boundaries = CHorzTableSplitPointsExtractor(tableRect, page.GetContent(), *page.Lines,
        /*separators*/ {}, page.LineHeight, {.IsSourceText = page.Context.IsSourceText()})
                                  .Extract();
    // The page's long rules count as explicit boundaries, in addition to what the extractor finds
    // in the table's rectangle.
    for (const CSRect& rule : page.Rules) {
        if (GetVertOverlap(rule, tableRect) > 0)
            boundaries.Add(new CSplitPoint(false, rule, SPT_Explicit));
    }
    return boundaries;
}

// Quality

class CTableJudge {
public:
    CTableJudge(const CKeyValuePage& page, const CTableStructuresComparatorCommonParams& params)
        : page(page), params(CTableQualityCalculatorParams::ForTable(params))
    {
    }

    CQuality Judge(const CTableStructure& table, bool isFirst) const
    {
        constexpr CTableStructureQualityTypes structureAspects =
            UsualTableStructureQualityTypes - CTableStructureQualityTypes{TSQ_WhiteBordersForExplicitTable,
                                                  TSQ_IntercellWhiteBordersForExplicitTable, TSQ_CellsCount};
        constexpr CTableQualityOptions pageAspects{TQO_WordsCutByBorder, TQO_GarbageInBody, TQO_TextOutsideBorderCells,
            TQO_OversizedCellLines, TQO_SeparatorsOffGrid, TQO_SeparatorsLeavingTable, TQO_InvertedZonesCrossingCells};
        constexpr CQuality singleRowPenalty(768), rowsBonus(256), continuationBonus(341);

        const CTableQualityCalculator calculator(table, params);
        const bool isSingleRow = table.GetRowsCount() == 1;
        // The first table may carry on a value from before: a single row whose first cell has
        // nothing in it. This relies on the occupied rectangles having been found.
        const bool isContinuation = isFirst && isSingleRow && (*table.GetCells().begin()).GetOccupiedRect().IsEmpty();
        CQuality quality = calculator.CalculateStructureQuality(structureAspects);
        if (isSingleRow)
            quality = quality * singleRowPenalty;
        if (isContinuation)
            quality = quality | continuationBonus;
        quality = quality * calculator.CalculateQuality(pageAspects);
        // In a continuation the column of keys has no text, so its usual width is 0; rating that
        // would sink the whole product.
        if (!isContinuation)
            quality = quality * rateTextWidths(table);
        quality = quality * rateTextRows(table) * rateValues(table);
        // The bonus comes after all the factors, so it lifts the final product of a table with
        // several rows; a single row gets none.
        return isSingleRow ? quality : quality | rowsBonus;
    }

private:
    const CCellContentsProfile& getProfile(const CTableCell& cell) const
    {
        return cell.GetContentsProfile(page.Context.IsSourceText());
    }

    // Keys and values are texts, no columns of marks.
    CQuality rateTextWidths(const CTableStructure& table) const
    {
        // -1 means that no cell has a known line height yet; the table's text height then takes
        // its place.
        int minRowHeight = -1;
        for (const CTableCell& cell : table.GetCells())
            minRowHeight = MinIgnoringUndefined(minRowHeight, getProfile(cell).MedianLineHeight);
        const int lineHeight = table.GetTextHeight();
        if (minRowHeight == -1)
            minRowHeight = lineHeight;
        const bool isSourceText = page.Context.IsSourceText();
        const auto getSufficientWidth = [=](int height) { return (isSourceText ? 5 * height / 2 : 3 * height) + 1; };

        // The grid has one inner vertical boundary: the cells after it are the values, those
        // before it the keys. With line height 20, values are rated from width 19 up to 51 in
        // source text, and from 39 up to 61 otherwise.
        const CTableSplitPoint& gap = *table.GetGrid().GetVertical()[0];
        return CalculateAscendingQuality(getUsualWidth(gap.CellsAfter), (isSourceText ? 1 : 2) * lineHeight - 1,
                   getSufficientWidth(lineHeight)) *
               CalculateAscendingQuality(
                   getUsualWidth(gap.CellsBefore), minRowHeight - 1, getSufficientWidth(minRowHeight));
    }

    // Of the text in the cells; 0: there is none.
    static int getUsualWidth(const CTableCells& cells)
    {
        Vtl::CArray<int> widths;
        for (const CTableCell* cell : cells) {
            if (!cell->IsEmpty())
                widths.Add(cell->GetContentsRect().Width());
        }
        // The upper quartile lets a column pass that has many short texts, as long as a quarter or
        // so are wide.
        return widths.empty() ? 0 : GetQuantile(widths, {3, 4});
    }

    // In a document's own text each pair stands in a few rows.
    CQuality rateTextRows(const CTableStructure& table) const
    {
        if (!page.Context.IsSourceText())
            return CQuality::BestQuality;
        // The cell with the fewest lines decides, so one long value next to a short key costs
        // nothing.
        int minCount = INT_MAX;
        for (const CTableCell& cell : table.GetCells())
            minCount = std::min(minCount, getProfile(cell).LinesCount);
        return CalculateDescendingQuality(minCount, 20, 40);
    }

    // They fill two fifths of the table's height.
    CQuality rateValues(const CTableStructure& table) const
    {
        const CSRect& rect = table.GetRect();
        int filled = 0;
        // The loop is kept within the text's rows, but the height below is that of the whole
        // table. A table 100 pixels high needs 40 filled rows for the best rating.
        for (int y = std::max(rect.top, page.Rect.top); y < std::min(rect.bottom, page.Rect.bottom); ++y)
            filled += page.Rows.Values[y] > 0;
        return CalculateAscendingQuality(filled, 0, 2 * rect.Height() / 5);
    }

    const CKeyValuePage& page;
    const CTableQualityCalculatorParams params;
};

}

Vtl::CPtr<CTableStructure> BuildKeyValueTable(const CKeyValuePage& page, const CSRect& zone, bool isFirst)
{
    const Vtl::CPtr<CSplitPoint> gap =
        createVerticalBoundary(page, {page.Gap.Rect.left, zone.top, page.Gap.Rect.right, zone.bottom});
    const Vtl::CPtr<CSplitPoint> left = createBorder(page, zone, TIncutSide::Left);
    const Vtl::CPtr<CSplitPoint> right = createBorder(page, zone, TIncutSide::Right);
    const CSRect rect(left->GetRect().left, zone.top, right->GetRect().right, zone.bottom);
    // A border that shares columns with the gap would leave no room for the keys or the values.
    if (Intersects(left->GetExtentAcross(), gap->GetExtentAcross()) ||
        Intersects(right->GetExtentAcross(), gap->GetExtentAcross()) || rect.IsEmpty())
        return nullptr;

    // A single inner vertical boundary is what restricts the candidates to two columns.
    CTableSplitPoints splitPoints{.Horizontal = findHorizontalBoundaries(page, rect), .Vertical = {gap}};
    splitPoints.Borders[S_Left] = left;
    splitPoints.Borders[S_Right] = right;
    const CPagePtr& objects = page.Context.PageObjects;
    const CTableStructures candidates =
        CKeyValueTableStructuresGenerator(objects, page.Lines, rect, page.LineHeight, splitPoints).Generate(isFirst);

    const CTableStructuresComparatorCommonParams params{.Page = objects,
        .Recognizer = page.Context.Recognizer,
        .TableRect = rect,
        .Lines = page.Lines,
        .AverageLineHeight = page.LineHeight};
    const CTableStructuresComparator comparator(params);
    const CTableJudge judge(page, params);
    Vtl::CPtr<CTableStructure> best;
    for (const auto& candidate : candidates) {
        // The judge reads the occupied rectangles of the cells, so they must be found before it is
        // asked, and the quality must be set before candidates are compared.
        FindOccupiedRects(*candidate, *objects);
        candidate->SetQuality(judge.Judge(*candidate, isFirst));
        // The first candidate is taken as it is; later ones must win against the best so far.
        // Without candidates the result stays null.
        if (best == nullptr || comparator.IsFirstBetter({candidate, best}))
            best = candidate;
    }
    return best;
}

}
