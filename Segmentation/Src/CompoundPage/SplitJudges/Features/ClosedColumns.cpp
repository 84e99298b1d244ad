/*
 * Counts two signs that columns end at a horizontal cut. CRowsAtCut sorts the rows of text by side
 * and orders both lists from the cut outwards, so the lowest index is nearest to it. One count
 * wants a line that closes off the gaps of a table, with similar gaps beyond it; the other
 * compares the edges of the columns on both sides.
 */
#include "CompoundPage/SplitJudges/Features/ClosedColumns.h"

#include "CompoundPage/SplitJudges/Features/LineRows.h"

namespace Velmora::SplitFeatures {

namespace {

using CRow = Vtl::CArray<CSRect>;

// The rows of text on both sides of a cut, each from the cut on.
class CRowsAtCut {
public:
    CRowsAtCut(const CJudgedArea& area, const CPageSimpleSplit& split)
        : textHeight(area.TextHeight), cutHeight(split.GetGap().Length())
    {
        for (const CRow& row : area.GetTextRows())
            (GetCenterY(row.front()) < GetCenter(split.GetGap()) ? above : below).Add(&row);
        std::ranges::reverse(above);
    }

    int CountClosedColumns() const
    {
        // The table may be on either side, so both ways are tried and the higher count holds.
        return std::max(countClosedColumns(above, below), countClosedColumns(below, above));
    }

    int CountUnalignedColumns() const;

private:
    using CRows = Vtl::CArray<const CRow*>;

    CIntervals findGaps(const CRow& row) const { return FindWideGaps(row, /*isVertical*/ false, 3 * textHeight); }
    // At the cut may be headings of the table or short lines of the text, but no gap as high as the cut.
    bool isNearCut(const CRows& rows, int i) const
    {
        constexpr int maxShortRows = 2;
        // The first row needs no neighbour, and the checks before it keep the index valid. At most
        // three rows are near, those with index 0 to 2.
        return i < rows.Size() && i <= maxShortRows &&
               (i == 0 || GetVertGap(GetBoundingRect(*rows[i - 1]), GetBoundingRect(*rows[i])) < cutHeight);
    }
    int countClosedColumns(const CRows& text, const CRows& table) const;
    CIntervals findColumns(const CRows& rows, int first) const;
    bool areAlike(const CIntervals& gaps, const CIntervals& others) const;

    const int textHeight, cutHeight;
    CRows above, below;
};

// Takes the gaps of the first near row of the table that has any, then looks on the other side for
// a line across all of them. The count is that of the gaps: three columns give 2.
int CRowsAtCut::countClosedColumns(const CRows& text, const CRows& table) const
{
    CIntervals gaps;
    for (int i = 0; gaps.empty() && isNearCut(table, i); ++i)
        gaps = findGaps(*table[i]);
    if (gaps.empty())
        return 0;

    // Gaps of 100 to 160 and 300 to 380 ask for a line that covers 100 to 380.
    const CSInterval columns(gaps.front().start, gaps.back().end);
    const auto isClosing = [=](const CSRect& line) { return Contains(GetColumns(line), columns); };
    int row = 0;
    for (; isNearCut(text, row) && std::ranges::none_of(*text[row], isClosing); ++row) {
        // Before the closing line, a row that starts right of the first gap's start or has wide
        // gaps itself still belongs to the columns, so they are not closed.
        const bool isHeadingOfColumns = GetBoundingRect(*text[row]).left >= columns.start;
        if (isHeadingOfColumns || !findGaps(*text[row]).empty())
            return 0;
    }
    if (!isNearCut(text, row))
        return 0;
    const auto hasGaps = [this](const CRow* other) { return !findGaps(*other).empty(); };
    // The other table may be any distance away; only the closing line has to be near the cut.
    const auto otherTable = std::find_if(text.begin() + row, text.end(), hasGaps);
    return otherTable != text.end() && areAlike(gaps, findGaps(**otherTable)) ? gaps.Size() : 0;
}

// At least half of them are in the same places.
bool CRowsAtCut::areAlike(const CIntervals& gaps, const CIntervals& others) const
{
    const auto goesOn = [&](CSInterval gap) {
        return std::ranges::any_of(others, [&](CSInterval other) { return GetOverlap(gap, other) >= textHeight; });
    };
    // Measured against the longer list, so 2 gaps can't match 5: at most 2 go on, and 3 are
    // needed.
    return 2 * std::ranges::count_if(gaps, goesOn) >= std::max(gaps.Size(), others.Size());
}

int CRowsAtCut::CountUnalignedColumns() const
{
    // Below the cut the nearest row is left out, above it is not.
    CIntervals fewer = findColumns(above, 0), more = findColumns(below, 1);
    if (more.empty())
        return fewer.Size() < 2 ? 0 : fewer.Size();
    // The side with fewer columns is checked against the other, so surplus columns don't count as
    // unaligned.
    if (fewer.Size() > more.Size())
        std::swap(fewer, more);
    if (fewer.Size() < 2)
        return 0;
    const int maxShift = textHeight / 2;
    const auto isUnaligned = [&](CSInterval column) {
        return std::ranges::none_of(more, [=](CSInterval other) {
            // One edge in common is enough, which allows for columns set flush left or right. With
            // a text height of 20 it may be off by 10 pixels.
            return std::abs(column.start - other.start) <= maxShift || std::abs(column.end - other.end) <= maxShift;
        });
    };
    return static_cast<int>(std::ranges::count_if(fewer, isUnaligned));
}

// Those of the next few rows that are no further apart than the cut is high.
CIntervals CRowsAtCut::findColumns(const CRows& rows, int first) const
{
    constexpr int maxRows = 5;
    CIntervals columns;
    for (int i = first; i < std::min(first + maxRows, rows.Size()); ++i) {
        if (i > first && GetVertGap(GetBoundingRect(*rows[i - 1]), GetBoundingRect(*rows[i])) >= cutHeight)
            break;
        for (const CSRect& line : *rows[i])
            columns.Add(GetColumns(line));
    }
    // Pieces of a column are joined over small gaps, up to about 30 pixels for a text height of
    // 20, so that spaces within a line don't make columns.
    IntervalsSortAndUniteClose(columns, 3 * textHeight / 2);
    return columns;
}

}

int CountUnalignedColumns(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    return CRowsAtCut(area, split).CountUnalignedColumns();
}

int CountClosedColumns(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    return CRowsAtCut(area, split).CountClosedColumns();
}

}
