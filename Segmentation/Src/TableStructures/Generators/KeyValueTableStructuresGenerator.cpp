#include "TableStructures/Generators/KeyValueTableStructuresGenerator.h"

#include "Platform/Language/LanguageGroup.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableGrid/SplitPoints/SplitPointMerging.h"
#include "Text/Lists/KeyValueTools.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

// Lines of keys that stand close together are one row. Drawn lines between all rows settle it. Otherwise a row also
// ends with a line that ends in a colon, and the boundaries are those next above the rows.

namespace Velmora {

static bool isDrawn(const CSplitPoint& boundary)
{
    return 3 * CalculateSplitPointLength(boundary, SPT_Explicit) > 2 * boundary.GetRect().Width();
}

CKeyValueTableStructuresGenerator::CKeyValueTableStructuresGenerator(const CPagePtr& page,
    const Vtl::CPtr<const CLineFragments>& lines, const CSRect& tableRect, int lineHeight,
    const CTableSplitPoints& splitPoints)
    : page(page),
      lines(lines),
      tableRect(tableRect),
      lineHeight(lineHeight),
      splitPoints(splitPoints),
      gap(splitPoints.Vertical[0]->GetRect())
{
    CSplitPoints& horizontal = this->splitPoints.Horizontal;
    MergeSplitPoints(horizontal, 0);
    ExtractBorders(tableRect, lineHeight, false, horizontal, this->splitPoints.Borders);
    headerRowsCount = hasHeaderRow();
    const int top = headerRowsCount > 0 ? horizontal[0]->GetPosition() : tableRect.top;
    keysRect = {tableRect.left, top, gap.left, tableRect.bottom};
}

// A single line on each side, which is parted from what is below it, or set further in.
bool CKeyValueTableStructuresGenerator::hasHeaderRow() const
{
    const CSplitPoints& horizontal = splitPoints.Horizontal;
    if (horizontal.empty())
        return false;
    const int y = horizontal[0]->GetPosition();
    const int nextY = horizontal.Size() > 1 ? horizontal[1]->GetPosition() : tableRect.bottom;
    bool isSetIn = false;
    for (const CSInterval columns : {CSInterval(tableRect.left, gap.left), CSInterval(gap.right, tableRect.right)}) {
        const CLines above = collectLinesMostlyInside(MakeRect({tableRect.top, y}, columns, true));
        if (above.Size() != 1)
            return false;
        const CSRect below = GetBoundingRect(collectLinesMostlyInside(MakeRect({y, nextY}, columns, true)));
        isSetIn = isSetIn || (!below.IsEmpty() && above[0]->GetRect().left > below.left + 5 * lineHeight / 2);
    }
    return isSetIn || isDrawn(*horizontal[0]) || horizontal[0]->GetRect().Height() > 2 * lineHeight;
}

// With four fifths of their area.
CLines CKeyValueTableStructuresGenerator::collectLinesMostlyInside(const CSRect& rect) const
{
    CLines inside = CollectObjectsInRect(*lines, rect);
    std::erase_if(inside,
        [&](const CLineFragment* line) { return 5 * GetArea(line->GetRect() & rect) < 4 * GetArea(line->GetRect()); });
    return inside;
}

CTableStructures CKeyValueTableStructuresGenerator::Generate(bool withAlternative) const
{
    const CIntervals rows = findRows();
    if (const auto drawn = createDrawnStructure(rows))
        return {drawn};
    CTableStructures structures = {createStructureAbove(splitRowsAtKeys(rows))};
    const bool isFirstKeyMissing = structures[0]->GetCells().begin()->IsEmpty();
    if (withAlternative && isFirstKeyMissing) {
        if (const auto alternative = createStructureWithWidestGaps(rows))
            structures.Add(alternative);
    }
    return structures;
}

// In ascending order.
CIntervals CKeyValueTableStructuresGenerator::findRows() const
{
    struct CStrip {
        CSInterval Rows, Kernel;
        bool HasValue = false;
    };
    CLines keys = CollectObjectsInRect(*lines, keysRect);
    std::erase_if(keys, [&](const CLineFragment* line) {
        return !Contains({keysRect.left, keysRect.top, tableRect.right, keysRect.bottom}, line->GetRect());
    });
    Vtl::QuickSort(keys, ByTop);
    Vtl::CArray<CStrip> strips; // of pixels that text covers without a gap
    for (const CLineFragment* line : keys) {
        const CSInterval extent = GetRows(line->GetRect()), kernel = GetRows(line->CalculateRoughKernelRect());
        if (strips.empty() || extent.start > strips.back().Rows.end) {
            strips.Add({extent, kernel});
        } else {
            strips.back().Rows = GetHull(strips.back().Rows, extent);
            strips.back().Kernel = GetHull(strips.back().Kernel, kernel);
        }
    }
    for (CStrip& strip : strips)
        strip.HasValue = hasValueIn(strip.Rows);

    // The next line of a key often has no value beside it.
    const auto isNewRow = [&, maxGap = getMaxGap()](const CStrip& previous, const CStrip& next, int rowTop) {
        const int height = previous.Kernel.Length(), nextHeight = next.Kernel.Length();
        const bool hasHigherValue = height > nextHeight ? previous.HasValue : next.HasValue;
        if (!hasHigherValue && 10 * std::max(height, nextHeight) > 14 * std::min(height, nextHeight))
            return true;
        const bool isContinued = previous.HasValue && !next.HasValue;
        if (next.Rows.start - previous.Rows.end > (isContinued ? maxGap * Vtl::rational(12, 10) : maxGap))
            return true;
        const auto boundary = findDrawnBoundary(rowTop, keysRect.bottom);
        return boundary != nullptr && boundary->GetRect().top < next.Rows.start;
    };
    CIntervals rows;
    for (int i = 0; i < strips.Size(); ++i) {
        if (i == 0 || isNewRow(strips[i - 1], strips[i], rows.back().start))
            rows.Add(strips[i].Rows);
        else
            rows.back().end = strips[i].Rows.end;
    }
    return rows;
}

// Between the lines of a row.
Vtl::rational CKeyValueTableStructuresGenerator::getMaxGap() const
{
    const Corvaine::ILanguageInfo& language = *page->GetLanguageInfo();
    const bool isBareText = language.TextType == Corvaine::TT_Source && !page->HasSourceObjects();
    const bool isHieroglyphic = Glossaro::IsHieroglyphicLanguageGroup(language.GetLanguageGroup());
    const Vtl::rational ratio = isBareText       ? Vtl::rational(3, 10)
                                : isHieroglyphic ? Vtl::rational(11, 10)
                                                 : Vtl::rational(7, 8);
    return ratio * lineHeight + 1;
}

bool CKeyValueTableStructuresGenerator::hasValueIn(CSInterval rows) const
{
    return std::ranges::any_of(CollectObjectsInHorzStrip(*lines, rows.start, rows.end),
        [&](const CLineFragment* line) { return line->GetRect().left > GetCenterX(gap); });
}

// Where the rows begin if each line that ends in a colon ends one.
Vtl::CArray<int> CKeyValueTableStructuresGenerator::splitRowsAtKeys(const CIntervals& rows) const
{
    Vtl::CArray<int> tops;
    for (const CSInterval row : rows) {
        tops.Add(row.start);
        const auto keyRows =
            KeyValueTools::FindKeyRows(CollectObjectsInside(*lines, MakeRect(GetColumns(keysRect), row, false)));
        for (int i = 1; i < keyRows.Size(); ++i) {
            if (keyRows[i - 1].EndsInColon)
                tops.Add(keyRows[i].Top);
        }
    }
    return tops;
}

// The first one there; null: there is none.
Vtl::CPtr<CSplitPoint> CKeyValueTableStructuresGenerator::findDrawnBoundary(int from, int to) const
{
    for (const auto& boundary : splitPoints.Horizontal) {
        if (from <= boundary->GetPosition() && boundary->GetPosition() < to && isDrawn(*boundary))
            return boundary;
    }
    return nullptr;
}

Vtl::CPtr<CSplitPoint> CKeyValueTableStructuresGenerator::findWidestBoundary(int from, int to) const
{
    Vtl::CPtr<CSplitPoint> widest;
    for (const auto& boundary : splitPoints.Horizontal) {
        if (from <= boundary->GetPosition() && boundary->GetPosition() < to &&
            (widest == nullptr || boundary->GetRect().Height() > widest->GetRect().Height()))
            widest = boundary;
    }
    return widest;
}

// Null: two rows have no drawn line between them.
Vtl::CPtr<CTableStructure> CKeyValueTableStructuresGenerator::createDrawnStructure(const CIntervals& rows) const
{
    if (rows.Size() == 1)
        return nullptr;
    CSplitPoints boundaries;
    for (int i = 0; i < rows.Size(); ++i) {
        const auto boundary = findDrawnBoundary(i == 0 ? keysRect.top + 1 : rows[i - 1].end, rows[i].start);
        if (boundary != nullptr)
            boundaries.Add(boundary);
        else if (i > 0)
            return nullptr;
    }
    return createStructure(boundaries);
}

Vtl::CPtr<CTableStructure> CKeyValueTableStructuresGenerator::createStructureWithWidestGaps(
    const CIntervals& rows) const
{
    CSplitPoints boundaries;
    for (int i = 1; i < rows.Size(); ++i) {
        boundaries.Add(findWidestBoundary(rows[i - 1].end, rows[i].start));
        if (boundaries.back() == nullptr)
            return nullptr;
    }
    return createStructure(boundaries);
}

// With the next boundary above each row, as far as there is one.
Vtl::CPtr<CTableStructure> CKeyValueTableStructuresGenerator::createStructureAbove(
    const Vtl::CArray<int>& rowTops) const
{
    const auto first = splitPoints.Horizontal.begin() + headerRowsCount;
    CSplitPoints boundaries;
    for (const int top : rowTops) {
        const auto next = std::ranges::lower_bound(
            first, splitPoints.Horizontal.end(), top, {}, [](const auto& boundary) { return boundary->GetPosition(); });
        if (next != first && (boundaries.empty() || boundaries.back() != next[-1]))
            boundaries.Add(next[-1]);
    }
    return createStructure(boundaries);
}

Vtl::CPtr<CTableStructure> CKeyValueTableStructuresGenerator::createStructure(const CSplitPoints& bodyBoundaries) const
{
    CTableSplitPoints grid = splitPoints;
    grid.Horizontal.SetSize(headerRowsCount);
    grid.Horizontal.AppendArray(bodyBoundaries);
    const Vtl::CPtr<CTableStructure> structure =
        new CTableStructure(tableRect, TM_KeyValue, lineHeight, page->GetContent()->GetResolution(), lines);
    structure->SetGrid(grid);
    structure->SetHeader(THM_Unmodeled, {.TopRows = headerRowsCount});
    return structure;
}

}
