// A line of text is cut where a boundary of the grid passes between two of its words. Horizontal text is cut at column
// boundaries, and only where the other lines of the row show the boundary, too: somewhere the text right of it must
// start a good distance behind the text left of it. Vertical text is cut at row boundaries if the cell has much text
// besides it.

#include "TableGrid/TableLinesSplitter.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

#include <span>

namespace Velmora {

namespace {

// The boundaries of the rows or columns, from one side of the table to the other.
class CGridAxis {
public:
    CGridAxis(CSInterval extent, const CSplitPoints& splitPoints) : lines(1, extent.start)
    {
        for (const auto& splitPoint : splitPoints) {
            if (extent.start < splitPoint->GetPosition() && splitPoint->GetPosition() < extent.end)
                lines.Add(splitPoint->GetPosition());
        }
        std::ranges::sort(lines);
        lines.erase(std::ranges::unique(lines).begin(), lines.end());
        lines.Add(extent.end);
    }

    std::span<const int> GetInnerLines() const { return std::span(lines).subspan(1, lines.size() - 2); }
    // The last one up to the place, and the first one from it on; where there is none, the side of the table.
    int GetLineBefore(int place) const { return std::upper_bound(lines.begin() + 1, lines.end() - 1, place)[-1]; }
    int GetLineAfter(int place) const { return *std::lower_bound(lines.begin() + 1, lines.end() - 1, place); }

private:
    Vtl::CArray<int> lines;
};

// A place between two words of a line where a boundary passes.
struct CCrossing {
    int Line; // its index
    int Position;
    bool IsAccepted = false, IsRejected = false;
};
using CCrossings = Vtl::CArray<CCrossing>;

class CTableLinesSplitter {
public:
    CTableLinesSplitter(const CLineFragments& lines, const CSRect& tableRect, int textHeight,
        const CSplitPoints& horzSplitPoints, const CSplitPoints& vertSplitPoints)
        : lines(lines),
          textHeight(textHeight),
          columns(GetColumns(tableRect), vertSplitPoints),
          rows(GetRows(tableRect), horzSplitPoints)
    {
    }

    // Null: nothing is to be cut.
    Vtl::CPtr<const CLineFragments> Split() const;

private:
    CCrossings findCrossings(bool isVertical) const;
    void judgeColumnCrossings(CCrossings& crossings) const;
    bool judgeGroup(const CCrossings& crossings, const CSRect& strip, int x, Vtl::CArray<int>& group) const;
    bool isColumnStart(const CSRect& left, const CSRect& right) const;
    bool isWeakRowCrossing(const CCrossing& crossing) const;

    const CLineFragments& lines;
    const int textHeight;
    const CGridAxis columns, rows;
};

bool isBetweenWords(const CLineFragment& line, int position)
{
    return std::ranges::none_of(line.GetWordFragments(), [&](const auto& word) {
        const CSInterval extent = GetExtentAlong(word->GetRect(), line.IsVertical);
        return extent.start <= position && position < extent.end;
    });
}

// Whether two lines that share some rows also do so with their small letters.
bool areOnSameLine(const CLineFragment& a, const CLineFragment& b)
{
    // Kernels of vertical text don't lie across the rows.
    const auto hasKernelRows = [](const CLineFragment& line) { return line.HasKernel() && !line.IsVertical; };
    const auto liesWithin = [](const CLineFragment& line, CSInterval range) {
        return range.start <= line.KernelStart && line.KernelEnd < range.end;
    };
    if (hasKernelRows(a) && hasKernelRows(b))
        return a.KernelStart < b.KernelEnd && b.KernelStart < a.KernelEnd;
    return hasKernelRows(a) ? liesWithin(a, GetRows(b.GetRect()))
                            : !hasKernelRows(b) || liesWithin(b, GetRows(a.GetRect()));
}

// From the last part to the first. The positions ascend; a part without words is left out.
void addParts(const CLineFragment& line, const Vtl::CArray<int>& positions, CLineFragments& parts)
{
    for (int i = positions.Size(); i >= 0; --i) {
        const Vtl::CPtr<CLineFragment> part = new CLineFragment(line.IsInverted, line.IsVertical);
        for (const auto& word : line.GetWordFragments()) {
            const int start = GetExtentAlong(word->GetRect(), line.IsVertical).start;
            if ((i == 0 || positions[i - 1] <= start) && (i == positions.Size() || start < positions[i]))
                part->AddWordFragment(word);
        }
        if (!part->GetWordFragments().empty())
            parts.Add(part);
    }
}

// The parts come first, in the order that they are cut in; the lines that stay whole follow.
Vtl::CPtr<const CLineFragments> CTableLinesSplitter::Split() const
{
    CCrossings columnCrossings = findCrossings(false), rowCrossings = findCrossings(true);
    judgeColumnCrossings(columnCrossings);
    std::erase_if(columnCrossings, [](const CCrossing& crossing) { return !crossing.IsAccepted; });
    std::erase_if(rowCrossings, [this](const CCrossing& crossing) { return isWeakRowCrossing(crossing); });
    if (columnCrossings.empty() && rowCrossings.empty())
        return nullptr;

    const Vtl::CPtr<CLineFragments> result = new CLineFragments;
    Vtl::CArray<bool> isCut(lines.Size());
    for (const CCrossings* crossings : {&columnCrossings, &rowCrossings}) {
        for (int end = crossings->Size(); end > 0;) {
            const int line = (*crossings)[end - 1].Line;
            Vtl::CArray<int> positions;
            for (; end > 0 && (*crossings)[end - 1].Line == line; --end)
                positions.Add((*crossings)[end - 1].Position);
            std::ranges::reverse(positions);
            addParts(*lines[line], positions, *result);
            isCut[line] = true;
        }
    }
    for (int i = 0; i < lines.Size(); ++i) {
        if (!isCut[i])
            result->Add(lines[i]);
    }
    return result;
}

// Of all lines of the direction, by line, then by position.
CCrossings CTableLinesSplitter::findCrossings(bool isVertical) const
{
    const std::span<const int> positions = (isVertical ? rows : columns).GetInnerLines();
    CCrossings crossings;
    for (int i = 0; i < lines.Size() && !positions.empty(); ++i) {
        if (lines[i]->IsVertical != isVertical)
            continue;
        const CSInterval extent = GetExtentAlong(lines[i]->GetRect(), isVertical);
        for (auto next = std::ranges::upper_bound(positions, extent.start);
             next != positions.end() && *next < extent.end; ++next) {
            if (isBetweenWords(*lines[i], *next))
                crossings.Add({i, *next});
        }
    }
    return crossings;
}

// Crossings at the same boundary in the same row of the table are judged together. One that falls into several groups
// needs only one that is accepted.
void CTableLinesSplitter::judgeColumnCrossings(CCrossings& crossings) const
{
    for (int i = 0; i < crossings.Size(); ++i) {
        if (crossings[i].IsAccepted || crossings[i].IsRejected)
            continue;
        const int x = crossings[i].Position;
        const CSRect kernel = lines[crossings[i].Line]->CalculateRoughKernelRect();
        const int top = rows.GetLineBefore(kernel.top), bottom = rows.GetLineAfter(kernel.bottom);
        Vtl::CArray<int> group;
        const bool isAccepted = judgeGroup(crossings, {x - 1, top, x + 1, bottom}, x, group) &&
                                isColumnStart({columns.GetLineBefore(x - 2), top, x, bottom},
                                    {x, top, columns.GetLineAfter(x + 2), bottom});
        for (const int index : group)
            (isAccepted ? crossings[index].IsAccepted : crossings[index].IsRejected) = true;
    }
}

// Collects the crossings of all lines in the strip. False: the boundary runs through a word of these lines.
bool CTableLinesSplitter::judgeGroup(
    const CCrossings& crossings, const CSRect& strip, int x, Vtl::CArray<int>& group) const
{
    bool isFree = true;
    for (const int line : lines.GetMapBody().FindOverlapping(strip)) {
        const auto [first, end] = std::ranges::equal_range(crossings, line, {}, &CCrossing::Line);
        for (auto crossing = first; crossing != end; ++crossing)
            group.Add(static_cast<int>(crossing - crossings.begin()));
        isFree &= first == end || isBetweenWords(*lines[line], x);
    }
    return isFree;
}

// Whether some line begins in the part right of a boundary more than two text heights behind the end of the text left
// of it, or behind the start of the left part if that is empty there.
bool CTableLinesSplitter::isColumnStart(const CSRect& left, const CSRect& right) const
{
    return std::ranges::any_of(CollectObjectsInRect(lines, right), [&](const CLineFragment* line) {
        const CSRect& rect = line->GetRect();
        if (!Contains(right, rect))
            return false;
        int end = left.left;
        bool hasTextBefore = false, overlapsText = false; // in the right part
        for (const CLineFragment* other :
            CollectObjectsInRect(lines, {left.left, rect.top, right.right, rect.bottom})) {
            const CSRect& otherRect = other->GetRect();
            if (other == line || !areOnSameLine(*line, *other))
                continue;
            if (Contains(left, otherRect)) {
                end = std::max<int>(end, otherRect.right);
            } else if (Contains(right, otherRect)) {
                overlapsText |= GetHorzOverlap(rect, otherRect) > 0;
                hasTextBefore |= otherRect.right <= rect.left;
            }
        }
        return (overlapsText || !hasTextBefore) && rect.left - end > 2 * textHeight;
    });
}

// Whether the text of the cell is less than three times as high as the line that runs out of it.
bool CTableLinesSplitter::isWeakRowCrossing(const CCrossing& crossing) const
{
    const CSRect kernel = lines[crossing.Line]->CalculateRoughKernelRect();
    const CSRect cell(columns.GetLineBefore(kernel.left), rows.GetLineBefore(crossing.Position - 1),
        columns.GetLineAfter(kernel.right), rows.GetLineAfter(crossing.Position + 1));
    CSRect text;
    for (const CLineFragment* line : CollectObjectsInRect(lines, cell)) {
        const CSRect other = line->CalculateRoughKernelRect();
        if (Intersects(other, cell) && Contains(GetRows(cell), GetRows(other)))
            text |= other;
    }
    return text.Height() < 3 * kernel.Height();
}

}

Vtl::CPtr<const CLineFragments> SplitLinesBySplitPoints(const Vtl::CPtr<const CLineFragments>& lines,
    const CSRect& tableRect, int textHeight, const CSplitPoints& horzSplitPoints, const CSplitPoints& vertSplitPoints)
{
    const Vtl::CPtr<const CLineFragments> split =
        CTableLinesSplitter(*lines, tableRect, textHeight, horzSplitPoints, vertSplitPoints).Split();
    return split != nullptr ? split : lines;
}

}
