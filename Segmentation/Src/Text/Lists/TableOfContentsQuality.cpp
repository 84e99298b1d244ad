#include "Text/Lists/TableOfContentsQuality.h"

#include "Text/Paragraphs/AlignmentCalculator.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

// A table of contents has to be told from a plain table of two columns. It has a wide column of titles, a narrow one of
// numbers and little else. Leaders are its best evidence; without them the numbers must be short, and the titles must
// not fall into columns of their own. All doubts multiply, and below one half nothing is left.

namespace Velmora {

namespace {

using CContents = CTableOfContentsDocumentModelObject::CContents;
using CEntry = CTableOfContentsDocumentModelObject::CEntry;

constexpr CQuality minQuality{512};
constexpr CQuality qualityWithoutLeaders{768};
constexpr CQuality qualityOfLeader{896};
constexpr CQuality qualityOfLineBesideEntries{960};

// Structure

// Between the first and the last column that more than a quarter as many intervals cover as the fullest one.
CSInterval findDenseInterval(const CIntervals& intervals, CSInterval range)
{
    CProfileBuilder builder(range);
    for (const CSInterval interval : intervals)
        builder.Add(interval);
    const Vtl::CArray<int> coverage = builder.Build();
    for (const int minCount : {std::ranges::max(coverage) / 4 + 1, 1}) {
        const int first = HistogramFindFirstNotLess(coverage, 0, coverage.Size(), minCount);
        const int last = HistogramFindLastNotLess(coverage, 0, coverage.Size(), minCount);
        if (first < last)
            return {range.start + first, range.start + last};
    }
    return range;
}

// Of the lines that reach into the place where most of them are; strays don't widen it.
int findColumnWidth(const CIntervals& lines, CSInterval range)
{
    const CSInterval dense = findDenseInterval(lines, range);
    CSInterval column;
    for (const CSInterval line : lines) {
        if (Intersects(line, dense))
            column = GetHull(column, line);
    }
    return column.Length();
}

struct CColumns {
    CSInterval Span; // of the usual entry
    int LeftWidth = 0, RightWidth = 0;
};

CColumns findColumns(const CContents& contents)
{
    CIntervals spans, leftLines, rightLines;
    for (const CEntry& entry : contents.Entries) {
        leftLines.Add(GetColumns(entry.LeftLine->GetRect()));
        rightLines.Add(GetColumns(entry.RightLine->GetRect()));
        spans.Add({leftLines.back().start, rightLines.back().end});
    }
    const CSInterval range = GetColumns(contents.Rect);
    return {findDenseInterval(spans, range), findColumnWidth(leftLines, range), findColumnWidth(rightLines, range)};
}

// Each of the next functions lowers the quality that it is given: products are rounded factor by factor.

// A long title or a heading takes a few lines between two entries; many are running text.
CQuality lowerByLinesBetweenEntries(CQuality quality, const CContents& contents)
{
    constexpr int maxFreeCount = 4, worstCount = 12;
    const CLineObjects& lines = contents.OtherLines;
    int first = 0;
    for (int i = 1; i < contents.Entries.Size(); ++i) {
        while (first < lines.Size() && lines[first]->GetBottom() < contents.Entries[i - 1].GetBottom())
            ++first;
        int end = first;
        while (end < lines.Size() && lines[end]->GetTop() < contents.Entries[i].GetTop())
            ++end;
        quality = quality * CalculateDescendingQuality(end - first, maxFreeCount, worstCount);
    }
    return quality;
}

CQuality lowerByLinesOutsideSpan(CQuality quality, const CLineObjects& lines, CSInterval span)
{
    const auto byOverhang = [&](int overhang) {
        return CalculateDescendingQuality(overhang, span.Length() / 4, 6 * span.Length());
    };
    for (const auto& line : lines) {
        const CSInterval columns = GetColumns(line->GetRect());
        quality = quality * byOverhang(span.start - columns.start) * byOverhang(columns.end - span.end);
        if (!Intersects(columns, span))
            quality = quality * qualityOfLineBesideEntries;
    }
    return quality;
}

// Only dotted leaders vouch for numbers on the left, or for a wide column of them.
CQuality lowerByColumnWidths(CQuality quality, const CColumns& columns, bool isDotted, int lineHeight, int width)
{
    const int left = columns.LeftWidth, right = columns.RightWidth;
    if (isDotted) {
        const auto [narrow, wide] = std::minmax(left, right);
        return quality * CalculateAscendingQuality(wide, narrow, 2 * narrow);
    }
    return quality * CalculateAscendingQuality(left, right, 2 * right) *
           CalculateDescendingQuality(right, 4 * lineHeight + 1, 8 * lineHeight + 1 + width / 2);
}

CQuality calculateStructureQuality(const CContents& contents, int lineHeight, int width)
{
    const int count = contents.Entries.Size();
    const CColumns columns = findColumns(contents);
    CQuality quality = CalculateDescendingQuality(contents.OtherLines.Size(), 0, 8 * count) *
                       CalculateDescendingQuality(contents.Separators.Size(), count / 8, count / 4);
    quality = lowerByLinesBetweenEntries(quality, contents);
    quality = lowerByLinesOutsideSpan(quality, contents.OtherLines, columns.Span);
    return lowerByColumnWidths(quality, columns, contents.CountLeaders(SK_Dotted) > 0, lineHeight, width);
}

// Lines

// Good lines without wide spaces, of which one is as short as a page number.
CQuality calculateEntryQuality(const CEntry& entry)
{
    const auto rate = [](const CLineDocumentModelObject& line) {
        const int height = line.GetRect().Height();
        return line.GetQuality() * CalculateDescendingQuality(line.GetMaxSpace(), 2 * height, 8 * height + 1);
    };
    const auto byShortness = [](const CSRect& rect) {
        return CalculateDescendingQuality(rect.Width(), 2 * rect.Height(), 8 * rect.Height());
    };
    const CSRect left = entry.LeftLine->GetRect(), right = entry.RightLine->GetRect();
    const CQuality quality =
        CQuality::CombineQualities(rate(*entry.LeftLine), left.Width(), rate(*entry.RightLine), right.Width()) *
        std::max(byShortness(left), byShortness(right));
    return entry.Leader.IsEmpty() ? quality : quality | qualityOfLeader;
}

CQuality calculateLinesQuality(const CContents& contents)
{
    Vtl::CArray<CQualityPerPiece> rows;
    for (const CEntry& entry : contents.Entries)
        rows.Add({calculateEntryQuality(entry), entry.GetRect().Height()});
    for (const auto& line : contents.OtherLines)
        rows.Add({line->GetQuality(), line->GetRect().Height()});
    // The sixth root: only very bad lines tell.
    return CQuality::CombineGeometricQualities(CQuality::BestQuality, 5, CQuality::CombineQualities(rows), 1);
}

// Tables without leaders

// One wide gap may follow the number of a section; several, and very wide ones, divide cells.
CQuality calculateTitleGapQuality(const CLineDocumentModelObject& title, int lineHeight, int width)
{
    CIntervals words;
    for (const auto& fragment : title.GetFragments())
        words.Add(GetColumns(fragment->GetRect()));
    IntervalsSortAndUniteClose(words, -1);

    CIntervals gaps = GetIntervalsGaps(words);
    std::erase_if(gaps, [&](CSInterval gap) { return gap.Length() <= 2 * lineHeight; });
    if (gaps.empty())
        return CQuality::BestQuality;
    const int averageGap = (IntervalsTotalLength(gaps) + gaps.Size() / 2) / gaps.Size();
    return CalculateDescendingQuality(averageGap, 2 * lineHeight, width / 2) |
           CalculateDescendingQuality(gaps.Size(), 1, std::min(words.Size() / 2 + 1, 8));
}

CQuality lowerByEntriesWithoutLeaders(CQuality quality, const CContents& contents, int lineHeight, int width)
{
    CQuality byNumbers = CQuality::BestQuality, byTitles = CQuality::BestQuality;
    for (const CEntry& entry : contents.Entries) {
        byNumbers =
            byNumbers * CalculateDescendingQuality(entry.RightLine->GetRect().Width(), 4 * lineHeight, 3 * width);
        byTitles = byTitles * calculateTitleGapQuality(*entry.LeftLine, lineHeight, width);
    }
    return quality * byNumbers * byTitles;
}

// Tables with leaders

CQuality calculateAlignmentQuality(const CContents& contents)
{
    Vtl::CArray<CQualityPerPiece> groups;
    if (const int count = contents.Entries.Size(); count > 1) {
        CLineObjects leftLines, rightLines;
        for (const CEntry& entry : contents.Entries) {
            leftLines.Add(entry.LeftLine);
            rightLines.Add(entry.RightLine);
        }
        groups.Add({CAlignmentCalculator(false, leftLines).GetAlignmentQuality(TA_Left), count});
        groups.Add({CAlignmentCalculator(false, rightLines).GetAlignmentQuality(TA_Right), count});
    }
    if (const int count = contents.OtherLines.Size(); count > 1) {
        const CAlignmentCalculator others(false, contents.OtherLines);
        groups.Add({others.GetAlignmentQuality(TA_Center) | others.GetAlignmentQuality(TA_Left) |
                        others.GetAlignmentQuality(TA_Right),
            count});
    }
    return groups.empty() ? CQuality::WorstQuality : CQuality::CombineQualities(groups);
}

}

CQuality CalculateTableOfContentsQuality(const CContents& contents, int lineHeight, int width)
{
    const int entries = contents.Entries.Size(), leaders = contents.CountLeaders();
    if (entries == 0)
        return CQuality::WorstQuality;

    // Leaders in four entries of nine are enough: chapters often go without.
    const CQuality byLeaders =
        leaders == 0 ? qualityWithoutLeaders : CalculateAscendingQuality(9 * leaders, -5 * entries, 4 * entries);
    const CQuality byCount = CalculateAscendingQuality(entries + leaders, -1, 5);
    CQuality quality =
        calculateStructureQuality(contents, lineHeight, width) * calculateLinesQuality(contents) * byLeaders * byCount;
    if (leaders == 0)
        quality = lowerByEntriesWithoutLeaders(quality, contents, lineHeight, width);
    if (quality < minQuality)
        return CQuality::WorstQuality;
    if (leaders == 0)
        return quality;
    // Good alignment makes up for a little; bad alignment costs nothing, as titles are indented by their level.
    return std::max(quality, CQuality::CombineQualities(quality, 8, calculateAlignmentQuality(contents), 1));
}

}
