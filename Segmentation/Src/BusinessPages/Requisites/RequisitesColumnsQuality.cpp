#include "BusinessPages/Requisites/RequisitesColumnsQuality.h"

#include "Text/Lists/BulletExpert.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

// Lines are of one height. A higher one is forgiven the more, the shorter it is and the less it looks like text: part
// of a seal or of a signature.
CQuality rateLines(const CLines& lines, int textHeight)
{
    CQuality quality = CQuality::BestQuality;
    for (const CLineFragment* line : lines) {
        const CQuality excuse = CalculateDescendingQuality(line->GetRect().Width(), 4 * textHeight, 8 * textHeight) *
                                !line->GetTextQuality();
        quality = quality *
                  (CalculateDescendingQuality(line->GetKernelHeight(), 3 * textHeight / 2, 4 * textHeight) | excuse);
    }
    return quality;
}

// Both columns have something to say, and about as much.
CQuality rateContents(const std::array<CRequisitesPrint, 2>& columns)
{
    const auto [fewer, more] = std::minmax(
        {columns[0].Lines.Size() + columns[0].Rules.Size(), columns[1].Lines.Size() + columns[1].Rules.Size()});
    return CalculateAscendingQuality(fewer, 0, 3) * CalculateDescendingQuality(more, 3 * fewer / 2 + 1, 4 * fewer + 1);
}

// The right end of a line, in the rows for which it stands.
struct CLineEnd {
    int X, Top, Bottom;
};

// The rows between two lines are shared out.
Vtl::CArray<CLineEnd> findRightContour(const CLines& lines, int textHeight)
{
    Vtl::CArray<CLineEnd> contour;
    for (const CLineFragment* line : lines) {
        const CSRect& rect = line->GetRect();
        contour.Add({rect.right, rect.top - (line == lines.front() ? 0 : textHeight / 2),
            rect.bottom + (line == lines.back() ? 0 : textHeight / 2)});
    }
    // Where two overlap, the rows belong to the longer line. One that is left without rows may have parted two others.
    for (bool hasRemoved = true; hasRemoved;) {
        for (int i = 1; i < contour.Size(); i++) {
            CLineEnd &above = contour[i - 1], &below = contour[i];
            if (below.Top >= above.Bottom)
                continue;
            if (below.X < above.X)
                below.Top = above.Bottom;
            else
                above.Bottom = below.Top;
        }
        hasRemoved = std::erase_if(contour, [](const CLineEnd& end) { return end.Top >= end.Bottom; }) > 0;
    }
    return contour;
}

// How much of a column its lines fill and leave white, but for the longest ones.
struct CColumnShape {
    CSRect Rect;
    long long FilledArea = 0, WhiteArea = 0;
};

CColumnShape measureShape(const CLines& lines, int textHeight)
{
    const Vtl::CArray<CLineEnd> contour = findRightContour(lines, textHeight);
    CColumnShape shape{GetBoundingRect(lines)};
    shape.Rect.top = contour.front().Top;
    shape.Rect.bottom = contour.back().Bottom;
    for (const CLineEnd& end : contour) {
        if (end.X > shape.Rect.left && end.X + 1 < shape.Rect.right) {
            shape.FilledArea += 1LL * (end.X - shape.Rect.left) * (end.Bottom - end.Top);
            shape.WhiteArea += 1LL * (shape.Rect.right - end.X - 1) * (end.Bottom - end.Top);
        }
    }
    return shape;
}

// Running text fills its column, and a list leaves most of it white.
CQuality rateRaggedness(const CColumnShape& column)
{
    const long long area = GetArea(column.Rect);
    const long long low = std::max(area / 4, column.WhiteArea / 2);
    const long long high = std::max(2 * low + 1, std::min(3 * area / 4, 5 * column.WhiteArea));
    return CalculateAscendingQuality(column.FilledArea, low / 2, low) *
           CalculateDescendingQuality(column.FilledArea, high, area - (area - high) / 2);
}

CQuality rateBullets(
    const CPageContent& content, const CSRect& leftNeighbour, const CSRect& column, int left, int textHeight)
{
    const CBulletExpert expert(content, textHeight);
    CQuality bullets = CQuality::WorstQuality;
    for (const CDottedSeparator* dots :
        CollectObjectsInRect(*content.DottedSeparators[1], {left, column.top, column.right, column.bottom}))
        bullets = bullets | expert.CalculateBulletQuality(*dots, leftNeighbour, column);
    return !bullets;
}

// The row over a rule is where something is to be filled in. -1: no gaps.
int getMedianRowGap(const CRequisitesPrint& column, const CSRect& rect, int textHeight)
{
    CProfileBuilder builder(GetRows(rect));
    for (const CLineFragment* line : column.Lines)
        builder.Add(GetRows(line->GetRect()));
    for (const CBlackSeparator* rule : column.Rules)
        builder.Add({rule->GetRect().top - textHeight, rule->GetRect().bottom});
    const Vtl::CArray<int> profile = builder.Build();
    Vtl::CArray<int> lengths;
    for (const CSInterval gap : HistogramFindZeroRuns(profile, 0, profile.Size())) {
        if (gap.end < profile.Size())
            lengths.Add(gap.Length());
    }
    return lengths.empty() ? -1 : GetMedian(lengths);
}

}

CQuality RateRequisitesColumns(
    const CRequisitesPage& page, const std::array<CRequisitesPrint, 2>& columns, bool hasSeals)
{
    const int textHeight = page.TextHeight;
    const CLines &left = columns[0].Lines, &right = columns[1].Lines;
    const int shift = std::abs(left[0]->GetRect().top - right[0]->GetRect().top);
    const CQuality alignment = CalculateDescendingQuality(shift, textHeight / 4 + 1, textHeight + 1);
    if (alignment == CQuality::WorstQuality)
        return alignment;

    const auto [fewer, more] = std::minmax({left.Size(), right.Size()});
    const CColumnShape leftShape = measureShape(left, textHeight), rightShape = measureShape(right, textHeight);
    const int gap = std::max(getMedianRowGap(columns[0], leftShape.Rect, textHeight),
        getMedianRowGap(columns[1], rightShape.Rect, textHeight));
    const CPageContent& content = *page.Context.PageObjects->GetContent();
    return rateContents(columns) * alignment * CalculateDescendingQuality(more, 32, 50) *
           CalculateAscendingQuality(fewer, 1, more / 3 + 1) * rateLines(left, textHeight) *
           rateLines(right, textHeight) *
           (hasSeals ? CQuality::BestQuality : CalculateDescendingQuality(gap, textHeight, 3 * textHeight)) *
           rateRaggedness(leftShape) * rateRaggedness(rightShape) *
           rateBullets(content, leftShape.Rect, rightShape.Rect, leftShape.Rect.left, textHeight) *
           rateBullets(content, {}, leftShape.Rect, page.Context.GetRect().left, textHeight);
}

}
