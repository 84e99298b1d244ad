/*
 * Judges whether two tables side by side are really one that the gap between columns cuts in two.
 * Only tables that begin and end together are examined further: agreeing rows speak for a cut
 * table, and agreeing columns speak against it. Both checks compare the split points of the two
 * grids in order.
 */
#include "MultiColumn/Quality/SplitTables.h"

#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

CQuality rateOverlap(const CSRect& a, const CSRect& b)
{
    // Negative if the two are apart. Sharing half of the lower one's height is enough: 100 to 140
    // and 130 to 150 share 10 of 20, which rates best. The 1 keeps the ramp from having no length.
    const int overlap = std::min(a.bottom, b.bottom) - std::max(a.top, b.top);
    return CalculateAscendingQuality(overlap, 0, std::max(std::min(a.Height(), b.Height()) / 2, 1));
}

// Of two split points between rows, over the whole width of both tables.
CQuality rateMatch(const CSplitPoint& a, const CSplitPoint& b)
{
    const CQuality quality = rateOverlap(a.GetRect(), b.GetRect());
    if (a.GetCommonRect().IsEmpty() || b.GetCommonRect().IsEmpty())
        return quality;
    return rateOverlap(a.GetCommonRect(), b.GetCommonRect()) | quality;
}

CQuality rateRowsMatch(const CTableStructure& first, const CTableStructure& second)
{
    const auto firstPoints = first.GetGrid().GetWithBorders(false),
               secondPoints = second.GetGrid().GetWithBorders(false);
    int firstUnmatched = 0, secondUnmatched = 0;
    CQuality quality = CQuality::BestQuality;
    // Walks both lists in step. A point that lies above the other's rectangle has no partner there
    // and is passed over alone; otherwise the two are rated as a pair.
    for (int i = 0, j = 0; i < firstPoints.Size() && j < secondPoints.Size();) {
        const CSplitPoint &a = *firstPoints[i]->SplitPoint, &b = *secondPoints[j]->SplitPoint;
        if (a.GetPosition() >= b.GetPosition() && b.GetPosition() < a.GetRect().top) {
            ++secondUnmatched;
            ++j;
        } else if (a.GetPosition() < b.GetPosition() && a.GetPosition() < b.GetRect().top) {
            ++firstUnmatched;
            ++i;
        } else {
            quality = quality * rateMatch(a, b);
            ++i;
            ++j;
        }
    }
    // One table may have a few rows more; both must not.
    const auto [minCount, maxCount] = std::minmax({firstPoints.Size(), secondPoints.Size()});
    // With 24 and 16 points, the larger number of unmatched ones may grow to 48 before the rating
    // ends, the smaller one only to 2.
    const auto [minUnmatched, maxUnmatched] = std::minmax({firstUnmatched, secondUnmatched});
    return quality * (CalculateDescendingQuality(maxUnmatched, 0, 2 * maxCount) *
                         CalculateDescendingQuality(minUnmatched, 0, std::max(minCount / 8, 1)));
}

CQuality rateColumnsMatch(const CTableStructure& first, const CTableStructure& second, int textHeight)
{
    const auto &firstPoints = first.GetGrid().GetVertical(), &secondPoints = second.GetGrid().GetVertical();
    const int width = first.GetRect().Width();
    // Narrow tables prove nothing: at a text height of 20, the first must be at least 160 wide.
    if (firstPoints.Size() != secondPoints.Size() || width < 8 * textHeight)
        return CQuality::WorstQuality;
    const auto rate = [&](int difference) {
        return CalculateDescendingQuality(std::abs(difference), textHeight, std::min(width / 2, 4 * textHeight));
    };
    CQuality quality = rate(width - second.GetRect().Width());
    for (int i = 0; i < firstPoints.Size(); ++i) {
        // Positions are taken from each table's own left edge, as the tables stand side by side.
        // At a text height of 20, a difference of 20 costs nothing and one of 80 is too much.
        quality = quality * rate((firstPoints[i]->GetPosition() - first.GetRect().left) -
                                 (secondPoints[i]->GetPosition() - second.GetRect().left));
    }
    return quality;
}

}

Vtl::CArray<const CTableStructure*> CollectTables(const CTextColumnDocumentModelObject& column)
{
    Vtl::CArray<const CTableStructure*> tables;
    for (const auto& object : column.GetObjects()) {
        if (object->GetType() == DMOT_Table)
            tables.Add(GetTableStructure(*object));
    }
    return tables;
}

CQuality CalculateTablePairQuality(const CTableStructure& left, const CTableStructure& right, int textHeight)
{
    // A quarter of the mean text height: 5 pixels if both are 20.
    const int tolerance = (left.GetTextHeight() + right.GetTextHeight()) / 8;
    if (std::abs(left.GetRect().top - right.GetRect().top) > tolerance ||
        std::abs(left.GetRect().bottom - right.GetRect().bottom) > tolerance)
        return CQuality::BestQuality;
    // Rows that agree give a low value through the negation, and only columns that agree as well
    // can raise it again.
    return std::max(!rateRowsMatch(left, right), rateColumnsMatch(left, right, textHeight));
}

}
