/*
 * Rates how the members of a column fill the part of an incut's area that lies within it.
 * RateIncutFilling shrinks that part to its words, projects the column's members onto its rows,
 * and multiplies separate ratings: of rows left empty, of rows taken by other objects than
 * paragraphs, of lines with wide spaces and, unless the incut is a single object, of the distances
 * above and below.
 */
#include "TextColumns/Quality/TextColumnQualityCalculator.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

// How well a column fills an area that is taken for an incut: with paragraphs from top to bottom, whose lines don't
// fall apart, and with a distance to the text above and below.

namespace Velmora {

namespace {

using CParagraphPtrs = Vtl::CArray<const CParagraphDocumentModelObject*>;

// Words that only reach into the rectangle are found as well, so their bounds are clipped to it at
// the end.
CSRect getWordsRect(const CPageContent& content, const CSRect& rect)
{
    return (GetBoundingRect(CollectObjectsInRect(*content.WordFragments, rect)) |
               GetBoundingRect(CollectObjectsInRect(*content.VertWordFragments, rect))) &
           rect;
}

// By the longest and by all together, over the rows of the area.
CQuality rateHoles(CSInterval rows, const CIntervals& covered, int interlineGap)
{
    // The intervals must be sorted and disjoint, since each hole is measured from the end of the
    // one before.
    int longest = 0, total = 0, end = rows.start;
    const auto addHole = [&](int start) {
        const int length = start - end;
        // Ordinary spacing is no hole: with an interline gap of 10, a length of 15 is ignored and
        // 16 counts.
        if (2 * length > 3 * interlineGap) {
            longest = std::max(longest, length);
            total += length;
        }
    };
    for (const CSInterval interval : covered) {
        addHole(interval.start);
        end = interval.end;
    }
    // The hole below the last interval, down to the end of the rows.
    addHole(rows.end);
    const int half = rows.Length() / 2;
    // For 400 rows and a gap of 10, one hole of 80 or holes of 200 together are the most that is
    // tolerated. The last term keeps the result from becoming the worst.
    return std::min(CalculateDescendingQuality(longest, 0, std::min(half, 8 * interlineGap)),
               CalculateDescendingQuality(total, 0, half)) |
           CQuality(512);
}

CQuality rateBrokenLines(const CParagraphPtrs& paragraphs, const CTextColumnDocumentModelObject& column)
{
    const int minSpace = std::max(3 * column.GetMeanLineHeight() / 2, column.GetWordSpaceQuartile());
    int linesCount = 0, brokenCount = 0;
    for (const CParagraphDocumentModelObject* paragraph : paragraphs) {
        for (const auto& line : paragraph->GetLines()) {
            ++linesCount;
            brokenCount += line->GetMaxSpace() > 4 * std::max(3 * line->GetHeight() / 2, minSpace);
        }
    }
    // A fifth of the lines may be broken at no cost.
    return CalculateDescendingQuality(brokenCount, linesCount / 5, linesCount) | CQuality(512);
}

// Of the contents of the incut, to the nearest member above or below. It should be more than members are apart
// elsewhere.
CQuality rateDistance(const CSRect& contents, const CTextColumnDocumentModelObject& column, bool isAbove)
{
    constexpr CQuality doubtful(921);
    const CDocumentModelObjects& objects = column.GetObjects();
    int nearest = -1, distance = INT_MAX;
    for (int i = 0; i < objects.Size(); ++i) {
        const CSRect& rect = objects[i]->GetRect();
        // Members that lie within the contents on this side are no neighbours but part of the
        // filling.
        const bool sticksOut = isAbove ? rect.top < contents.top : rect.bottom > contents.bottom;
        if (sticksOut && GetHorzOverlap(rect, contents) > 0 && GetVertGap(rect, contents) < distance) {
            nearest = i;
            distance = GetVertGap(rect, contents);
        }
    }
    // Nothing on this side to keep a distance from.
    if (nearest == -1)
        return CQuality::BestQuality;
    const CDocumentModelObject& neighbour = *objects[nearest];
    const CQuality quality = neighbour.GetType() == DMOT_Paragraph ? CQuality::BestQuality : doubtful;
    // A neighbour that shares rows with the contents has no gap to measure, so only its type
    // counts.
    if (GetVertOverlap(neighbour.GetRect(), contents) > 0)
        return quality;
    const int next = isAbove ? nearest + 1 : nearest - 1;
    if (next < 0 || next >= objects.Size())
        return quality * doubtful;
    const int usual = GetVertGap(neighbour.GetRect(), objects[next]->GetRect());
    const int sufficient =
        column.GetMeanInterlineGap() != -1 ? std::min(usual / 3, column.GetMeanInterlineGap() / 2) : usual / 3;
    return quality * (CalculateAscendingQuality(distance - usual, 0, sufficient) | doubtful);
}

}

CQuality CTextColumnQualityCalculator::RateIncutFilling(const CTextColumnDocumentModelObject& column,
    const CTextColumnIncut& incut, const Image::IRegion& area, const Vtl::CArray<CSRect>& otherAreas) const
{
    // Also ensures that the intersection below isn't empty.
    if (!area.IntersectsRect(column.GetRect()))
        return CQuality::BestQuality;
    const CSRect contents = getWordsRect(*page->GetContent(), GetRegionRect(*GetIntersection(area, column.GetRect())));
    const CSInterval rows = GetRows(contents);
    CIntervals covered, coveredByObjects;
    CParagraphPtrs paragraphs;
    for (const auto& object : column.GetObjects()) {
        const CSInterval common = GetIntersection(GetRows(object->GetRect()), rows);
        // Members are matched by rows alone; their horizontal position plays no part.
        if (common.IsEmpty())
            continue;
        covered.Add(common);
        if (object->GetType() == DMOT_Paragraph)
            paragraphs.Add(&*Vtl::CheckedCast<CParagraphDocumentModelObject>(&*object));
        else
            coveredByObjects.Add(common);
    }
    // These rows count as filled, but not as taken by objects of the column.
    for (const CSRect& rect : otherAreas) {
        if (const CSInterval common = GetIntersection(GetRows(rect), rows); !common.IsEmpty())
            covered.Add(common);
    }
    // If no member shares the rows there is nothing to judge. If members do but no paragraph is
    // among them, the column doesn't fill the area with text.
    if (covered.empty() || paragraphs.empty())
        return covered.empty() ? CQuality::BestQuality : CQuality::WorstQuality;
    // Needed before rateHoles, which expects order, and before the total length, which would count
    // shared rows twice.
    IntervalsSortAndUniteClose(covered, 0);
    IntervalsSortAndUniteClose(coveredByObjects, 0);

    CQuality quality = CQuality::BestQuality;
    if (column.GetMeanInterlineGap() != -1)
        quality = rateHoles(rows, covered, column.GetMeanInterlineGap());
    // In 300 rows, objects that take 100 of them already give the worst quality.
    quality = quality * CalculateDescendingQuality(IntervalsTotalLength(coveredByObjects), 0, rows.Length() / 3) *
              rateBrokenLines(paragraphs, column);
    if (!incut.IsSingleObject)
        quality = quality * rateDistance(contents, column, true) * rateDistance(contents, column, false);
    return quality;
}

}
