/*
 * Cuts a list of lines into ranges that no paragraph may cross. CRangesCutter keeps the cuts as a
 * sorted list of bounds, and further cuts are added under rules, below rejected strips, between
 * unlike neighbours and above drop caps. CNeighboursJudge decides about two neighbours from their
 * polarity, columns, distance and size. The lines must be sorted by their bottom, since they are
 * searched by halving. The ranges are views into the caller's array, so it must outlive them
 * unchanged.
 */
#include "Text/Paragraphs/LineRanges.h"

#include "Lines/LineMeasures.h"
#include "Platform/Language/LanguageGroup.h"
#include "Separators/RectsIndex.h"
#include "Text/Paragraphs/DropCapLines.h"

namespace Velmora::Paragraphs {

namespace {

using CLine = CLineDocumentModelObject;
using CBreaks = Vtl::CArray<int>; // indices of lines that start a range

// Tells from two consecutive lines alone whether they can be of one paragraph.
class CNeighboursJudge {
public:
    CNeighboursJudge(const CLinesStatistics& statistics, const CSeparatorsBetweenLines& joiningRules,
        const Corvaine::ILanguageInfo& language)
        : statistics(statistics),
          joiningRules(joiningRules),
          hasRichDiacritics(Glossaro::IsRichDiacriticsLanguageGroup(language.GetLanguageGroup())),
          isSourceText(language.TextType == Corvaine::TT_Source)
    {
    }

    bool AreApart(const CLine& above, const CLine& below) const
    {
        // These two differences part the lines even if a joining rule stands between them. Such a
        // rule overrides only the distance and the size.
        if (above.IsInverted() != below.IsInverted() || GetHorzOverlap(above.GetRect(), below.GetRect()) == 0)
            return true;
        return !joiningRules.HasSeparatorBetween(above, below) &&
               (isGapTooWide(above, below) || differInSize(above, below));
    }

private:
    bool isGapTooWide(const CLine& above, const CLine& below) const;
    bool differInSize(const CLine& a, const CLine& b) const;

    const CLinesStatistics statistics;
    const CSeparatorsBetweenLines& joiningRules;
    const bool hasRichDiacritics, isSourceText;
};

bool CNeighboursJudge::isGapTooWide(const CLine& above, const CLine& below) const
{
    constexpr int maxGapInLineHeights = 5;
    const int height = std::max(above.GetHeight(), below.GetHeight());
    int maxGap = 5 * statistics.LineGap / 3;
    // The limit grows with the larger of the two lines but doesn't shrink for small ones. With a
    // usual gap of 12 and height of 30 it is 20; a line of 45 raises it to 30. The test against
    // zero also guards the division.
    if (0 < statistics.LineHeight && statistics.LineHeight < height)
        maxGap = height * maxGap / statistics.LineHeight;
    maxGap = std::min(maxGap, maxGapInLineHeights * height);
    if (above.GetInterlineDistance(below) <= maxGap)
        return false;
    if (!hasRichDiacritics)
        return true;
    // Marks above and below the letters may be what pushed the lines apart.
    const int bridge = maxGap / 3;
    // With a limit of 20 the upper line's rows are extended by 6. If they then meet the rows of
    // the lower line, the two stay together despite their distance.
    return !Intersects(GetRows(Inflated(above.GetRect(), 0, bridge)), GetRows(below.GetRect()));
}

// Capitals alone make a range high, and tails alone a rectangle: only a larger type does both.
bool CNeighboursJudge::differInSize(const CLine& a, const CLine& b) const
{
    // With 4 parts, 26 against 20 exceeds, as 4 * 6 > 20, and 25 does not. With 2 parts the larger
    // must be over one and a half times the smaller, with 1 part over twice.
    const auto exceeds = [](int large, int small, int parts) { return parts * (large - small) > small; }; // by a part
    // The larger is chosen by line height alone. If its rectangle is the lower one, the second
    // difference is negative and the lines don't differ.
    const CLine& larger = a.GetHeight() > b.GetHeight() ? a : b;
    const CLine& smaller = &larger == &a ? b : a;
    return exceeds(larger.GetHeight(), smaller.GetHeight(), 4) &&
           exceeds(larger.GetRect().Height(), smaller.GetRect().Height(),
               hasRichDiacritics ? 1
               : isSourceText    ? 2
                                 : 4);
}

// A rule counts as reaching the line even if it misses either end by less than a word space.
bool reachesLine(const CSRect& rule, const CLine& line)
{
    const int space = line.GetMedianSpace();
    return line.GetRect().left - space < rule.right && rule.left < line.GetRect().right + space;
}

// Starts with all lines in one range. A cut looks at the ranges as the cuts before it have left them.
class CRangesCutter {
public:
    // Bounds hold one entry more than there are ranges. The index keeps the order of the lines, so
    // what it finds can be used as line numbers.
    explicit CRangesCutter(CLineSpan lines)
        : lines(lines),
          index(lines, [](const auto& line) { return line->GetRect(); }),
          bounds{0, static_cast<int>(lines.size())}
    {
    }

    void CutUnderRules(const CSeparatorVariants& rules, const CUnderlineExpert& expert);
    void CutBelow(const CIntervals& strips);
    void CutBetweenNeighbours(const CNeighboursJudge& judge);
    void CutWhereDropCapsBegin(const CDropCaps& dropCaps);
    void SetAsideMisplaced(CDropCaps& dropCaps, CDropCaps& setAside) const;
    CLineRanges GetRanges(const CDropCaps& dropCaps) const;

private:
    int getRangesCount() const { return bounds.Size() - 1; }
    int getRangeOf(int line) const
    {
        return static_cast<int>(std::ranges::upper_bound(bounds, line) - bounds.begin()) - 1;
    }
    CLineSpan getLines(int range) const { return lines.subspan(bounds[range], bounds[range + 1] - bounds[range]); }
    std::span<const int> findLinesBeside(const CSRect& rect) const
    {
        return index.Find({INT_MIN, rect.top, INT_MAX, rect.bottom});
    }
    CBreaks findBreaksBelow(CSInterval rows) const;
    bool isInsideLine(const CSRect& rule) const;
    bool isMisplaced(const CDropCaps& dropCaps, int number) const;
    int findRangeBeside(const CSRect& dropCap) const;
    void cutAt(const CBreaks& breaks);

    const CLineSpan lines;
    const CRectsIndex index;
    Vtl::CArray<int> bounds; // the first line of each range, then the end of the last
};

void CRangesCutter::CutUnderRules(const CSeparatorVariants& rules, const CUnderlineExpert& expert)
{
    CBreaks breaks;
    for (const CSeparatorVariant rule : rules) {
        const CSRect& rect = rule.GetRect();
        for (const int i : findBreaksBelow(GetRows(rect))) {
            // A break is greater than zero, so there is a line above it. The rule has to reach one
            // of the two lines, and must be neither enclosed by a line's rectangle nor an
            // underline of the line above.
            if ((reachesLine(rect, *lines[i - 1]) || reachesLine(rect, *lines[i])) && !isInsideLine(rect) &&
                !expert.IsAnyUnderline(rule, DescribeLine(*lines[i - 1])))
                breaks.Add(i);
        }
    }
    // The cuts are made after the loop, so that one rule's breaks don't change the ranges seen by
    // the next.
    cutAt(breaks);
}

void CRangesCutter::CutBelow(const CIntervals& strips)
{
    CBreaks breaks;
    for (const CSInterval rows : strips)
        breaks.AppendArray(findBreaksBelow(rows));
    cutAt(breaks);
}

void CRangesCutter::CutBetweenNeighbours(const CNeighboursJudge& judge)
{
    CBreaks breaks;
    for (int i = 1; i < bounds.back(); ++i) {
        if (judge.AreApart(*lines[i - 1], *lines[i]))
            breaks.Add(i);
    }
    cutAt(breaks);
}

void CRangesCutter::CutWhereDropCapsBegin(const CDropCaps& dropCaps)
{
    CIntervals rowsAbove;
    // One row just above the letter is enough of a strip to cut at the first line below it.
    for (const auto& dropCap : dropCaps)
        rowsAbove.Add({dropCap->GetRect().top - 1, dropCap->GetRect().top});
    CutBelow(rowsAbove);
}

void CRangesCutter::SetAsideMisplaced(CDropCaps& dropCaps, CDropCaps& setAside) const
{
    // Backwards, so that a deletion doesn't shift the numbers still to be visited.
    for (int i = dropCaps.Size() - 1; i >= 0; --i) {
        if (isMisplaced(dropCaps, i)) {
            setAside.Add(dropCaps[i]);
            dropCaps.DeleteAt(i);
        }
    }
}

CLineRanges CRangesCutter::GetRanges(const CDropCaps& dropCaps) const
{
    CLineRanges ranges;
    for (int range = 0; range < getRangesCount(); ++range)
        ranges.Add({getLines(range)});
    for (const auto& dropCap : dropCaps) {
        if (const int range = findRangeBeside(dropCap->GetRect()); range >= 0)
            ranges[range].DropCaps.Add(dropCap);
    }
    return ranges;
}

// In each range the first line below the rows, unless the range starts with it.
CBreaks CRangesCutter::findBreaksBelow(CSInterval rows) const
{
    // A line that ends exactly where the rows start is still taken as near, so its range is
    // searched too.
    const auto endsAbove = [&](const auto& line) { return line->GetBottom() < rows.start; };
    const int firstNear = static_cast<int>(std::ranges::partition_point(lines, endsAbove) - lines.begin());
    CBreaks breaks;
    // A range whose first line ends below the rows has no line above them to be cut off from, and
    // neither have the ranges after it.
    for (int range = getRangeOf(firstNear); range < getRangesCount() && lines[bounds[range]]->GetBottom() <= rows.end;
         ++range) {
        // Zero is the range's own start, where there is a cut already.
        if (const int below = FindFirstLineBelow(getLines(range), rows); below > 0)
            breaks.Add(bounds[range] + below);
    }
    return breaks;
}

bool CRangesCutter::isInsideLine(const CSRect& rule) const
{
    return std::ranges::any_of(index.Find(rule), [&](int i) { return Contains(index[i], rule); });
}

// It stands beside no range's first line, or beside the last line of the range above as well.
bool CRangesCutter::isMisplaced(const CDropCaps& dropCaps, int number) const
{
    // The letter must be the very one found for the line, as another may stand nearer.
    const auto isBeside = [&](int i) { return FindDropCapBeside(*lines[i], dropCaps) == number; };
    bool isAtStart = false;
    for (const int i : findLinesBeside(dropCaps[number]->GetRect())) {
        if (!std::ranges::binary_search(bounds, i))
            continue;
        if (i > 0 && isBeside(i - 1) && isBeside(i))
            return true;
        isAtStart = true;
    }
    return !isAtStart;
}

// The first of those whose lines share the most rows with it; -1: none does.
int CRangesCutter::findRangeBeside(const CSRect& dropCap) const
{
    // Line numbers are expected in ascending order. The sum starts anew with each range: 10 rows
    // shared with one range and 12 + 12 with the next choose the second. As only a larger sum
    // replaces the best, the first wins a tie.
    int best = -1, bestOverlap = 0, range = -1, overlap = 0;
    for (const int i : findLinesBeside(dropCap)) {
        if (i >= bounds[range + 1]) {
            range = getRangeOf(i);
            overlap = 0;
        }
        overlap += GetVertOverlap(dropCap, index[i]);
        if (overlap > bestOverlap) {
            best = range;
            bestOverlap = overlap;
        }
    }
    return best;
}

// Breaks may come in any order, repeated or already among the bounds. Sorting comes first because
// unique drops only equal neighbours; a bound left twice would make an empty range.
void CRangesCutter::cutAt(const CBreaks& breaks)
{
    bounds.AppendArray(breaks);
    std::ranges::sort(bounds);
    bounds.erase(std::unique(bounds.begin(), bounds.end()), bounds.end());
}

}

CLineRanges SplitIntoLineRanges(CExtractedLines& extracted, const CLinesStatistics& statistics,
    const CRulesAmongLines& rules, const Corvaine::IPageObjects& page, CDropCaps& setAsideDropCaps)
{
    Vtl::CheckInternal(!extracted.Lines.empty());
    CRangesCutter cutter(extracted.Lines);
    cutter.CutUnderRules(rules.Others, CUnderlineExpert(*page.GetContent()));
    cutter.CutBelow(extracted.RejectedStrips);
    cutter.CutBetweenNeighbours(CNeighboursJudge(statistics, rules.Joining, *page.GetLanguageInfo()));
    // Misplaced letters go before the cut at the remaining ones, so that they don't cause cuts
    // themselves. That cut moves the starts of ranges, which is why the test is repeated after it.
    cutter.SetAsideMisplaced(extracted.DropCaps, setAsideDropCaps);
    cutter.CutWhereDropCapsBegin(extracted.DropCaps);
    cutter.SetAsideMisplaced(extracted.DropCaps, setAsideDropCaps);
    return cutter.GetRanges(extracted.DropCaps);
}

}
