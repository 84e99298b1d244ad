/*
 * Rates a ruled box and the table structure found in it by multiplying qualities, so one strong
 * doubt is enough to sink the result. Frame, cells, gaps between lines and nested boxes are rated
 * for tables of two or more columns, the flow of text from cell to cell only for a single row.
 * Ramps turn lengths and areas into qualities, and an inverted quality stands for a doubt. The
 * shared table calculator adds its own verdict last.
 */
#include "Tables/IndependentCellsAgglomerateQuality.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableGrid/TableText.h"
#include "TableStructures/Quality/TableQualityCalculator.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

#include <climits>

namespace Velmora {

namespace {

// How much of the rectangle's sides is drawn. The other argument tells the split point of a side, or null.
CQuality calculateFrameQuality(const CSRect& rect, const auto& getSplitPoint)
{
    CQuality quality = CQuality::BestQuality;
    for (const TSide side : AllSides) {
        const CTableSplitPoint* const record = getSplitPoint(side);
        if (record == nullptr)
            return CQuality::WorstQuality;
        const CSInterval range = GetExtentAlong(rect, IsVerticalSide(side));
        const int drawnLength = CalculateSplitPointLengthInRange(*record->SplitPoint, SPT_BlackSeparator, range);
        // A side counts as undrawn up to half its length and as whole only at full length: of 200
        // pixels, 100 give the worst quality and 150 something between.
        quality = quality * CalculateAscendingQuality(drawnLength, range.Length() / 2, range.Length());
    }
    return quality;
}

// Cells that a white column cuts are columns of text.
CQuality calculateUncutQuality(const CSRect& cell, const CWhiteSeparators& whiteSeparators)
{
    CQuality quality = CQuality::BestQuality;
    for (const CWhiteSeparator* gap : CollectObjectsInRect(whiteSeparators, cell)) {
        if (Contains(GetColumns(cell), GetColumns(gap->GetRect()))) {
            const int height = GetVertOverlap(cell, gap->GetRect());
            // The taller the gap, the stronger the doubt. The minimum lets the worst gap decide,
            // so several weak ones don't add up.
            quality = std::min(quality, !(gap->Quality * CalculateAscendingQuality(height, 0, cell.Height())));
        }
    }
    return quality;
}

// A tall text as wide as the table is a block of text in a frame.
CQuality calculateShapeQuality(const CSRect& text, int tableWidth)
{
    if (text.IsEmpty())
        return CQuality::BestQuality;
    // Both must hold to raise a doubt. In a table 400 wide, a text 330 wide and 500 high passes
    // both ramps, 165 to 495 and 300 to 320, and gets the worst quality; one 100 wide keeps the
    // best.
    return !(CalculateAscendingQuality(text.Height(), text.Width() / 2, 3 * text.Width() / 2) *
             CalculateAscendingQuality(text.Width(), 3 * tableWidth / 4, 4 * tableWidth / 5));
}

CQuality calculateCellsQuality(const CTableStructure& table, const CWhiteSeparators& whiteSeparators)
{
    Vtl::CArray<CQualityPerPiece> qualities;
    for (const CTableCell& cell : table.GetCells()) {
        const CSRect& rect = cell.GetRect();
        const CQuality quality = calculateFrameQuality(rect, [&](TSide side) { return cell.GetSplitPoint(side); }) *
                                 calculateUncutQuality(rect, whiteSeparators) *
                                 calculateShapeQuality(cell.GetContentsRect(), table.GetRect().Width());
        qualities.Add({quality, static_cast<int>(GetArea(rect))});
    }
    return CQuality::CombineQualities(qualities);
}

// White between the lines of a cell speaks a little against it, unless the cell is wide.
CQuality calculateGapsQuality(const CTableStructure& table, int lineHeight)
{
    constexpr CQuality minQuality(768);
    CQuality quality = CQuality::BestQuality;
    for (const CTableCell& cell : table.GetCells()) {
        const int gap = GetMaxInterlineGap(cell.GetLineFragments(), lineHeight);
        if (gap == -1)
            continue;
        // With a line height of 20 and a cell 200 high, minWidth is 80: gaps begin to count above
        // 21 and count fully from 81, while a width of 181 or more lifts the doubt altogether.
        const int minWidth = std::min(cell.GetRect().Height(), 4 * lineHeight);
        quality =
            quality * (CalculateDescendingQuality(gap, lineHeight + 1, 4 * lineHeight + 1) |
                          CalculateAscendingQuality(cell.GetRect().Width(), minWidth, 2 * minWidth + 1 + lineHeight));
    }
    // The floor is applied once, after all cells, so however many have gaps, the result doesn't
    // fall below 768.
    return quality | minQuality;
}

// How far the text of a cell stays away from the corner between two sides: the least sum of both distances over its
// lines.
int calculateDistanceToCorner(const CTableCell& cell, TSide horzSide, TSide vertSide)
{
    // A cell without lines keeps this value, which is far from any corner and so can't suggest a
    // flow.
    int distance = INT_MAX;
    for (const CLineFragment* line : cell.GetLineFragments()) {
        const auto getDistance = [&](TSide side) {
            return std::abs(GetSideCoordinate(line->GetRect(), side) - GetSideCoordinate(cell.GetRect(), side));
        };
        distance = std::min(distance, getDistance(horzSide) + getDistance(vertSide));
    }
    return distance;
}

// A text that ends at the bottom right of a cell and goes on at the top left of the next is one text in columns.
CQuality calculateFlowQuality(const CTableStructure& table, int lineHeight, bool useKernels)
{
    const auto calculateCornerQuality = [&](const CTableCell& cell, TSide horzSide, TSide vertSide) {
        return CalculateDescendingQuality(
            calculateDistanceToCorner(cell, horzSide, vertSide), 2 * lineHeight, 6 * lineHeight);
    };
    CQuality quality = CQuality::BestQuality;
    // Walks the row from its first cell while there is exactly one neighbour on the right. The
    // caller admits only tables with one row and more than one column, so there is a first cell.
    for (const CTableCell* cell = &*table.GetCells().begin(); cell->GetNeighboursCount(S_Right) == 1;) {
        const CTableCell& next = cell->GetSingleNeighbour(S_Right);
        // All three must agree: with a line height of 20, text up to 40 from its corner counts
        // fully and from 120 not at all, and the left cell needs more than 5 lines.
        const CQuality flow = calculateCornerQuality(*cell, S_Right, S_Bottom) *
                              CalculateAscendingQuality(cell->GetContentsProfile(useKernels).LinesCount, 5, 15) *
                              calculateCornerQuality(next, S_Left, S_Top);
        quality = std::min(quality, !flow);
        cell = &next;
    }
    return quality;
}

// A frame around other boxes is none of them.
CQuality calculateNestingQuality(const CSeparatorsBox& box, const CSeparatorsBoxes& allBoxes)
{
    const CSRect inside = box.GetInnerRect();
    Vtl::CArray<CSRect> nested;
    for (const CSeparatorsBox& other : allBoxes) {
        if (other.Rect != box.Rect && Contains(inside, other.Rect))
            nested.Add(other.Rect);
    }
    // The region counts overlapping boxes once. For a box of 40000 pixels, nested ones covering
    // 10000 already give the worst quality.
    return CalculateDescendingQuality(CreateRegionFromSRects(nested)->GetArea(), 0LL, GetArea(box.Rect) / 4);
}

}

CQuality CalculateAgglomerateQuality(const CSeparatorsBox& box, const CTableStructure& table,
    const CSeparatorsBoxes& allBoxes, const Vtl::CPtr<const CLineFragments>& lines, const CPagePtr& page)
{
    if (table.GetColumnsCount() == 1)
        return CQuality::WorstQuality;
    // An unknown text height is -1; zero keeps the ramps from running backwards.
    const int lineHeight = std::max(table.GetTextHeight(), 0);
    const bool isSourceText = page->GetLanguageInfo()->TextType == Corvaine::TT_Source;

    CQuality quality =
        calculateFrameQuality(table.GetRect(), [&](TSide side) { return table.GetGrid().GetBorder(side); }) *
        calculateCellsQuality(table, *page->GetContent()->WhiteSeparators[true]) *
        calculateGapsQuality(table, lineHeight);
    // Distances to corners mean nothing without a known text height.
    if (table.GetRowsCount() == 1 && table.GetTextHeight() != -1)
        quality = quality * calculateFlowQuality(table, lineHeight, isSourceText);
    quality = quality * calculateNestingQuality(box, allBoxes);

    const CTableQualityCalculatorParams params{.Page = page,
        .Lines = lines,
        .IsInTextColumn = true,
        .AllowAnyCellShape = false,
        .UseFramedWordTest = page->IsSourceImageSynthetic(),
        .CheckInvertedZones = page->HasSourceObjects(),
        .IgnoreRuling = true};
    return CTableQualityCalculator(table, params)
               .CalculateQuality({TQO_GarbageInBody, TQO_InvertedZonesCrossingCells}) *
           quality;
}

}
