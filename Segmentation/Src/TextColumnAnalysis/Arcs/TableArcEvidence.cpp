/*
 * Rates quick signs for and against a table in an arc, from what the column context has found and
 * from the rules, lines and paragraphs inside the arc. The ratings keep no state and don't call
 * one another, so a caller may ask them in whatever order and stop early. Limits are set relative
 * to the arc, the column or the typical line height, not in fixed pixels. Where a sign has
 * degrees, a ramp between two limits gives the quality; some ratings are held at 512 or above, so
 * that they weaken a table without ruling it out.
 */
#include "TextColumnAnalysis/Arcs/TableArcEvidence.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

constexpr CQuality half{512};

// Whether rules run in one of its lines, or its words stand as far apart as cells.
CQuality rateTabularLines(const CParagraphDocumentModelObject& paragraph, const CColumnContext& column)
{
    const CSeparatorVariants rules =
        CollectSeparatorVariantsInRect(column.GetContent(), paragraph.GetRect(), /*isVertical*/ false, SK_Ruled);
    int maxSpace = 0;
    for (const auto& line : paragraph.GetLines()) {
        if (std::ranges::any_of(
                rules, [&](CSeparatorVariant rule) { return Contains(line->GetRect(), rule.GetRect()); }))
            return CQuality::BestQuality;
        maxSpace = std::max(maxSpace, line->GetMaxSpace());
    }
    const int textHeight = column.GetTypicalLineHeight();
    // With a text height of 20, a widest gap of 10 pixels says nothing of cells, while one of 60
    // is as good as a rule.
    return CalculateAscendingQuality(maxSpace, textHeight / 2, 3 * textHeight);
}

CIntervals getColumnsOfText(const CLines& lines, int textHeight)
{
    CIntervals columns;
    for (const CLineFragment* line : lines)
        columns.Add(GetColumns(line->GetRect()));
    // Lines whose columns overlap or nearly touch merge into one interval, so what is left is the
    // text columns that stand side by side.
    IntervalsSortAndUniteClose(columns, textHeight);
    return columns;
}

}

CQuality RateStackedBoxes(const CArcArea& arc)
{
    Vtl::CArray<CSRect> boxes;
    for (const CSeparatorsBox& box : arc.Context.GetSeparatorsBoxes()) {
        if (box.GetKinds().Has(SVK_Black) && arc.Contains(box.Rect))
            boxes.Add(box.Rect);
    }
    // After the sort each box is compared with the one before it. With fewer than two boxes there
    // is no pair, and the result stays the best.
    Vtl::QuickSort(boxes, ByTop);
    const int columnWidth = arc.Context.GetRect().Width();
    CQuality stacked = CQuality::WorstQuality;
    for (int i = 1; i < boxes.Size(); ++i) {
        // The narrower box of a pair decides: in a column 1200 wide, 400 counts for nothing and
        // 900 in full.
        const int width = std::min(boxes[i - 1].Width(), boxes[i].Width());
        if (!Intersects(boxes[i - 1], boxes[i]))
            stacked = std::max(stacked, CalculateAscendingQuality(width, columnWidth / 3, 3 * columnWidth / 4));
    }
    return (!stacked) | half;
}

CQuality RateWideParagraphs(const CArcArea& arc, int width)
{
    constexpr int linesOfText = 5;
    CQuality text = CQuality::WorstQuality;
    for (const auto& paragraph : arc.CollectParagraphs()) {
        if (!arc.Contains(paragraph->GetRect()))
            continue;
        // One low factor is enough to clear a paragraph: with contents 1000 wide, a width of 800
        // counts for nothing, and a width of 1000 with three lines for three fifths of the
        // paragraph's quality.
        const CQuality quality = CalculateAscendingQuality(paragraph->GetRect().Width(), 4 * width / 5, width) *
                                 paragraph->GetQuality() *
                                 CalculateAscendingQuality(paragraph->GetLines().Size(), 0, linesOfText);
        if (quality > text) // else its lines can't matter
            text = std::max(text, quality * !rateTabularLines(*paragraph, arc.Context));
    }
    // The strongest paragraph alone decides, and at worst it halves the quality.
    return std::max(!text, half);
}

CQuality RateDropCaps(const CArcArea& arc)
{
    int height = 0;
    for (const auto& dropCap : arc.Context.GetInitialLines().DropCaps) {
        if (arc.Contains(dropCap->GetRect()))
            height += dropCap->GetRect().Height();
    }
    // Heights add up, so several drop caps count together; once they reach the arc's height
    // nothing is left.
    return CalculateDescendingQuality(height, 0, arc.Rect.Height());
}

CQuality RateHypotheses(const CArcArea& arc)
{
    Vtl::CArray<CSRect> rects;
    for (const CTableHypothesis& hypothesis : arc.Context.GetTableHypotheses()) {
        if (Intersects(arc.Rect, hypothesis.Rect))
            rects.Add(hypothesis.Rect);
    }
    // Uniting the rectangles into a region counts overlapping guesses once. Half of the arc's area
    // is enough for the best quality.
    return CalculateAscendingQuality(
               CreateRegionFromSRects(rects)->GetAreaInRegion(*arc.Region), 0LL, arc.Region->GetArea() / 2) |
           half;
}

CQuality RateProbableRows(const CArcArea& arc, CSInterval rows)
{
    if (arc.Context.IsSourceText())
        return CQuality::BestQuality;
    // Entry 0 belongs to the column's top row, so the rows must lie within the column. If it
    // starts at 200, row 250 is entry 50.
    const auto first = arc.Context.GetProbabilityHistogram().begin() + (rows.start - arc.Context.GetRect().top);
    const int textHeight = arc.Context.GetTypicalLineHeight();
    const auto count = std::count_if(first, first + rows.Length(), [&](int pixels) { return pixels > textHeight; });
    // Of 100 rows, 10 that pass the test count for nothing, 30 for a half and 50 in full.
    return CalculateAscendingQuality(static_cast<int>(count), rows.Length() / 10, rows.Length() / 2);
}

CQuality RateHeadOverRule(const CArcArea& arc)
{
    const CSeparatorVariants rules =
        CollectSeparatorVariantsInRect(arc.Context.GetContent(), arc.Rect, /*isVertical*/ false, SK_Black);
    // Without a rule there is nothing for a head to stand on, and with several it isn't clear
    // which one closes it.
    if (rules.Size() != 1)
        return CQuality::WorstQuality;
    const CSRect& rule = rules[0].GetRect();
    const CSRect head(arc.Rect.left, arc.Rect.top, arc.Rect.right, rule.top);
    const CIntervals columns = getColumnsOfText(
        CollectObjectsInRect(*arc.Context.GetLinesForTableAnalysis(), head), arc.Context.GetTypicalLineHeight());
    const bool isWithinRule =
        std::ranges::all_of(columns, [&](CSInterval column) { return Contains(GetColumns(rule), column); });
    // Three columns count for nothing, four for a half, five in full. A head without text passes
    // all_of, which holds for an empty list, but its count of 0 fails here.
    return isWithinRule ? CalculateAscendingQuality(columns.Size(), 3, 5) : CQuality::WorstQuality;
}

CQuality RateColumnGaps(const CArcArea& arc)
{
    const CIntervals columns = getColumnsOfText(
        CollectObjectsInRect(*arc.Context.GetLinesForTableAnalysis(), arc.Rect), arc.Context.GetTypicalLineHeight());
    // Two columns still count for nothing, three for a half and four in full.
    return CalculateAscendingQuality(columns.Size(), 2, 4);
}

CQuality RateAlignedRules(const CArcArea& arc)
{
    const CSeparatorVariants rules =
        CollectSeparatorVariantsInRect(arc.Context.GetContent(), arc.Rect, /*isVertical*/ false, SK_Ruled);
    // This must stay ahead of max_element, whose result can't be dereferenced for an empty range.
    if (rules.empty())
        return CQuality::WorstQuality;
    const int textHeight = arc.Context.GetTypicalLineHeight();
    const CSeparatorVariant longest = *std::ranges::max_element(rules, {}, &CSeparatorVariant::GetWidth);
    const bool hasAligned = std::ranges::any_of(rules, [&](CSeparatorVariant rule) {
        return AreSeparatorsParallelWithAlignedEnds(longest, rule, textHeight, textHeight);
    });
    return hasAligned ? CQuality::BestQuality : CQuality::WorstQuality;
}

CQuality RateInvertedHead(const CArcArea& arc)
{
    constexpr CQuality minTextQuality(615);
    for (const CInvertedZone* zone : CollectObjectsInRect(*arc.Context.GetContent().InvertedZones, arc.Rect)) {
        if (!Contains(arc.Rect, zone->GetRect()))
            continue;
        CLines lines = CollectObjectsInRect(*arc.Context.GetLinesForTableAnalysis(), zone->GetRect());
        // Lines of doubtful text go first, so that they neither make a head nor widen the bounding
        // rectangle below.
        std::erase_if(lines, [&](const CLineFragment* line) { return line->GetTextQuality() < minTextQuality; });
        if (!lines.empty() && Contains(GetColumns(zone->GetRect()), GetColumns(GetBoundingRect(lines))))
            return CQuality::BestQuality;
    }
    return CQuality::WorstQuality;
}

}
