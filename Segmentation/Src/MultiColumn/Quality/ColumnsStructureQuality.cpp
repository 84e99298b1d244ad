/*
 * Rates how well the columns of a structure fit together by multiplying separate ratings, so that
 * one bad trait lowers the whole. The shared alignment is found first, because the limits for the
 * widths depend on it. Gaps and tables are compared between columns next to each other, while ends
 * and what stands above or below are measured against the rectangle around all columns. There must
 * be at least one column, since averages are divided by their number.
 */
#include "MultiColumn/Quality/ColumnsStructureQuality.h"

#include "MultiColumn/Quality/NeighbourLines.h"
#include "MultiColumn/Quality/NeighboursWalk.h"
#include "MultiColumn/Quality/SplitTables.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"
#include "TextColumns/Quality/TextColumnQualityCalculator.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

// The alignment is taken from the objects of all columns together; then each column that differs
// from it costs one penalty.
CColumnsStructureQuality rateAlignment(const CTextColumns& columns)
{
    constexpr CQuality otherAlignment(682);
    CDocumentModelObjects objects;
    for (const auto& column : columns)
        objects.AppendArray(column->GetObjects());
    const TTextAlignment alignment = CalculateTextAlignment(objects);
    if (alignment == TA_Undefined)
        return {CQuality::WorstQuality, alignment};
    // The penalty gets milder with more columns, where a single one weighs less: the ratio is 1/2
    // for two columns and 3/4 for four.
    const CQuality penalty = QualityOfRatio(columns.Size() - 1, columns.Size()) | otherAlignment;
    CQuality quality = CQuality::BestQuality;
    for (const auto& column : columns) {
        if (column->GetAlignment() != alignment)
            quality = quality * penalty;
    }
    return {quality, alignment};
}

// Text that keeps to the edge at the gap needs less white than text whose lines end anywhere. Tables, pictures and the
// like keep to it.
CQuality rateGap(const CDocumentModelObject& left, const CDocumentModelObject& right, int usualGap)
{
    const auto* leftText = dynamic_cast<const CParagraphDocumentModelObject*>(&left);
    const auto* rightText = dynamic_cast<const CParagraphDocumentModelObject*>(&right);
    const bool isLeftEven = !leftText || HasRightEdge(leftText->GetAlignment());
    const bool isRightEven = !rightText || HasLeftEdge(rightText->GetAlignment());
    // Starts from the rectangles. An even edge of text can move either end only outwards, so it
    // may widen the gap but never narrow it.
    int start = left.GetRect().right, end = right.GetRect().left;
    if (leftText && isLeftEven)
        start = std::min<int>(start, leftText->GetRightEdge());
    // A hanging first line doesn't use up the white: with a left edge at 500 and an indent of -30,
    // the gap reaches to 530 at least.
    if (rightText && isRightEven)
        end = std::max<int>(end, rightText->GetLeftEdge() + std::max(0, -rightText->GetFirstLineIndent()));

    // Of a page that isn't quite straight.
    const int shift = GetHull(GetRows(left.GetRect()), GetRows(right.GetRect())).Length() / 128;
    // With a usual gap of 40 and a shift of 10, even edges are rated from -50 up to 20, so that a
    // slight overlap is still tolerated, and others from 10 up to 30.
    return isLeftEven && isRightEven
               ? CalculateAscendingQuality(end - start, -usualGap - shift, 3 * usualGap / 4 - shift)
               : CalculateAscendingQuality(end - start, usualGap / 2 - shift, usualGap - shift);
}

CQuality rateGaps(const CTextColumns& columns, int resolution)
{
    // Stands in for a measure that is -1, that is, unknown: a line height of 30 beside an unknown
    // one gives 35 if the default is 40.
    const int unknown = CTextColumnQualityCalculator::GetDefaultTextHeight(resolution);
    const auto getMean = [&](int a, int b) { return ((a == -1 ? unknown : a) + (b == -1 ? unknown : b)) / 2; };
    CQuality quality = CQuality::BestQuality;
    for (int i = 1; i < columns.Size(); ++i) {
        const auto &left = *columns[i - 1], &right = *columns[i];
        // The larger mean wins, so widely spaced words ask for a wider gap than the height of the
        // lines would.
        const int usualGap = std::max(getMean(left.GetMeanLineHeight(), right.GetMeanLineHeight()),
            getMean(left.GetWordSpaceQuartile(), right.GetWordSpaceQuartile()));
        WalkNeighbours(left.GetObjects(), right.GetObjects(), [&](const auto& leftObject, const auto& rightObject) {
            // The walk also visits pairs at different heights, which have no gap between them to
            // rate.
            if (GetVertOverlap(leftObject.GetRect(), rightObject.GetRect()) > 0)
                quality = quality * rateGap(leftObject, rightObject, usualGap);
        });
    }
    return quality;
}

// In median widths. The more lines reach to both edges, the more exactly they show the width of their column.
struct CWidthLimits {
    // A width fits fully between Narrow and Wide, and not at all from TooNarrow down or from
    // TooWide up. The lists of ratios below depend on this order.
    Vtl::rational TooNarrow, Narrow, Wide, TooWide;
};
const CWidthLimits& getWidthLimits(TTextAlignment alignment)
{
    // Static, because the function returns a reference to one of them.
    static const CWidthLimits justified{{3, 4}, {7, 8}, {9, 8}, {5, 4}}, centred{{1, 2}, {3, 4}, {5, 4}, {3, 2}},
        oneEdge{{3, 5}, {3, 4}, {5, 4}, {7, 5}}, unaligned{{2, 3}, {7, 8}, {9, 8}, {4, 3}};
    switch (alignment) {
    case TA_LeftAndRight:
        return justified;
    case TA_Center:
        return centred;
    case TA_Left:
    case TA_Right:
        return oneEdge;
    default:
        return unaligned;
    }
}

CQuality rateWidths(const CTextColumns& columns, TTextAlignment alignment)
{
    constexpr CQuality otherWidth(256);
    Vtl::CArray<int> widths;
    for (const auto& column : columns)
        widths.Add(column->GetRect().Width());
    // The median keeps one odd column from shifting the measure for the others. For justified
    // columns with a median of 400, the limits are 300, 350, 450 and 500.
    const int median = GetMedian(widths);
    const auto getLimit = [&](const Vtl::rational& ratio) { return FloorRational(median * ratio); };
    const CWidthLimits& limits = getWidthLimits(alignment);
    CQuality quality = CQuality::BestQuality;
    for (const int width : widths) {
        const CQuality fit = CalculateAscendingQuality(width, getLimit(limits.TooNarrow), getLimit(limits.Narrow)) *
                             CalculateDescendingQuality(width, getLimit(limits.Wide), getLimit(limits.TooWide));
        // Joining in otherWidth keeps a single column that doesn't fit from ruining the whole.
        quality = quality * (otherWidth | fit);
    }
    return quality;
}

// Whether an incut above the column, or below it, explains that it starts late or ends early.
bool isBoundedByIncut(const CSRect& column, const CAnalyzedIncuts& incuts, bool isAbove)
{
    return std::ranges::any_of(incuts, [&](const CAnalyzedIncut& incut) {
        const CSRect& rect = incut.Incut.Rect;
        if (GetHorzOverlap(rect, column) == 0)
            return false;
        // An incut wholly beyond the end of the column explains it at any distance.
        if (isAbove ? rect.bottom <= column.top : column.bottom <= rect.top)
            return true;
        const bool sticksOut = isAbove ? rect.top < column.top : rect.bottom > column.bottom;
        if (!sticksOut || !incut.Incut.Region)
            return false;
        // The rectangle of an incut may overlap the column though its region doesn't, as with an
        // L-shaped one. So the region is cut down to the column's width, and that part must lie
        // beyond the end.
        const CSRect reach = isAbove ? CSRect(column.left, rect.top, column.right, column.bottom)
                                     : CSRect(column.left, column.top, column.right, rect.bottom);
        const CSRect part = GetRegionRect(*GetIntersection(*incut.Incut.Region, reach));
        return isAbove ? part.bottom <= column.top : part.top >= column.bottom;
    });
}

// Columns start and end at the same heights.
CQuality rateEnds(const CTextColumns& columns, const CAnalyzedIncuts& incuts, int resolution)
{
    constexpr CQuality otherEnd(896);
    // Replaces an unknown line height. An unknown gap between lines is replaced by the line height
    // of the same column.
    const int unknown = PointsToPixels(12, resolution);
    int lineHeight = 0, interlineGap = 0;
    for (const auto& column : columns) {
        const int height = column->GetMeanLineHeight() == -1 ? unknown : column->GetMeanLineHeight();
        lineHeight += height;
        interlineGap += column->GetMeanInterlineGap() == -1 ? height : column->GetMeanInterlineGap();
    }
    lineHeight /= columns.Size();
    interlineGap /= columns.Size();

    const CSRect bounds = GetBoundingRect(columns);
    CQuality quality = CQuality::BestQuality;
    // Distances are taken from the rectangle around all columns. With a mean line height of 30 and
    // a gap of 10, up to 70 pixels cost nothing, and the ramp ends at 190.
    const auto rate = [&](int distance) {
        quality = quality * (otherEnd | CalculateDescendingQuality(distance, interlineGap + 2 * lineHeight,
                                            5 * lineHeight + 4 * interlineGap));
    };
    for (const auto& column : columns) {
        const CSRect& rect = column->GetRect();
        if (!isBoundedByIncut(rect, incuts, /*isAbove*/ true))
            rate(rect.top - bounds.top);
        if (!isBoundedByIncut(rect, incuts, /*isAbove*/ false))
            rate(bounds.bottom - rect.bottom);
    }
    return quality;
}

CQuality rateTables(const CTextColumns& columns, int textHeight)
{
    CQuality quality = CQuality::BestQuality;
    for (int i = 1; i < columns.Size(); ++i) {
        const auto rightTables = CollectTables(*columns[i]);
        // Tables are paired whatever their heights, since a pair that doesn't begin and end
        // together gets the best quality and so costs nothing.
        for (const CTableStructure* left : CollectTables(*columns[i - 1])) {
            for (const CTableStructure* right : rightTables)
                quality = quality * CalculateTablePairQuality(*left, *right, textHeight);
        }
    }
    return quality;
}

// What stands above or below the columns should stand over them, unless it is small.
CQuality rateSideInstance(const CDocumentModelInstance* instance, const CSRect& columns, const CColumnedRegion& region)
{
    if (!instance)
        return CQuality::BestQuality;
    const CSRect rect = GetRegionRect(*instance->GetCoveredRegion());
    const int spacing = region.HorizontalSpacing;
    // Size is height plus width: with a text height of 20, the instance is small up to 20 pixels
    // and no longer small from 160.
    const CQuality smallness =
        CalculateDescendingQuality(rect.Height() + rect.Width(), region.TextHeight, 8 * region.TextHeight);
    // Only sticking out at the sides counts against it, not being narrower. For columns from 100
    // to 900 and a spacing of 10, a left edge at 80 is fine and one at 60 fails; on the right
    // these are 920 and 940.
    return (CalculateAscendingQuality(rect.left, columns.left - 4 * spacing, columns.left - 2 * spacing) *
               CalculateDescendingQuality(rect.right, columns.right + 2 * spacing, columns.right + 4 * spacing)) |
           smallness;
}

}

CColumnsStructureQuality CalculateStructureQuality(const CColumnedRegion& region, const CColumnsStructure& structure)
{
    const int resolution = region.GetContent().GetResolution();
    const CTextColumns& columns = structure.Columns;
    // An undefined alignment doesn't end the rating here: the widths then use the limits for
    // unaligned text.
    auto [quality, alignment] = rateAlignment(columns);
    const CSRect rect = GetBoundingRect(columns);
    quality = quality * rateGaps(columns, resolution) * rateWidths(columns, alignment) *
              rateEnds(columns, structure.Incuts, resolution) *
              CalculateNeighbourLinesQuality(structure, region.TextHeight) * rateTables(columns, region.TextHeight) *
              rateSideInstance(structure.UpperInstance, rect, region) *
              rateSideInstance(structure.LowerInstance, rect, region);
    return {quality, alignment};
}

}
