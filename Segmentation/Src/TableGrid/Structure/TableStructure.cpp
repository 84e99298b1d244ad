/*
 * Keeps a table's rectangle together with its grid of split points and the cells that refer to
 * them, and answers questions about the table as a whole. SetGrid has to come first: it builds
 * grid and cells together, and until then their getters end in an internal error. Whoever changes
 * cells takes them from GetCellsForChange, passes the result on with UpdateGridFromCells and may
 * then drop idle split points, which also shrinks the heads. Values worked out from grid, cells
 * and heads are computed on first request and kept in one cache, which is emptied whenever one of
 * the three is replaced or handed out for change.
 */
#include "TableGrid/Structure/TableStructure.h"

#include "Platform/Tools/SelfRegister.h"
#include "TableGrid/TableText.h"
#include "TableGrid/TableWordSpacingCalculator.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode tableStructureIds;

CTableStructure::CTableStructure(const CSRect& rect, TTableModel model, int textHeight, int resolution,
    const Vtl::CPtr<const CLineFragments>& lines, const CPictureStripes& pictureStripes)
    : CRectangularObject(rect),
      id(tableStructureIds.GenerateId()),
      model(model),
      textHeight(textHeight),
      resolution(resolution),
      lines(lines),
      pictureStripes(pictureStripes)
{
    Vtl::CheckInternal(lines != nullptr);
}

Vtl::CPtr<CTableStructure> CTableStructure::CreateOneCellTableStructure(
    const CSRect& rect, TTableModel model, int textHeight, int resolution, const Vtl::CPtr<const CLineFragments>& lines)
{
    const Vtl::CPtr<CTableStructure> structure =
        new CTableStructure(rect, model, textHeight, resolution, SelectLinesInTableRect(lines, rect));
    // Without split points there is no inner boundary, so the table gets one row and one column.
    structure->SetGrid({});
    return structure;
}

void CTableStructure::SetGrid(const CTableSplitPoints& splitPoints)
{
    cells.reset(); // they point to the split points of the old grid
    grid.emplace(splitPoints);
    // The cells are built on the new grid, so it has to be in place before them. The update that
    // follows also empties the cache of derived values, by way of GetGridForChange.
    cells.emplace(GetRect(), *lines, *grid);
    UpdateGridFromCells();
}

const CTableGridStructure& CTableStructure::GetGrid() const
{
    Vtl::CheckInternal(grid.has_value());
    return *grid;
}

const CTableCellsStructure& CTableStructure::GetCells() const
{
    Vtl::CheckInternal(cells.has_value());
    return *cells;
}

// Inner split point i lies between rows i and i + 1. In a table of 5 rows, a cell with point 0 at
// its top and point 2 at its bottom spans rows 1 to 2. A missing point counts like a border: -1
// gives row 0 at the top and row 4 at the bottom.
CCellRange CTableStructure::GetCellRange(const CTableCell& cell) const
{
    const auto getLine = [&](TSide side) {
        const CTableSplitPoint* const record = cell.GetSplitPoint(side);
        return record != nullptr ? record->Index : -1;
    };
    const int bottom = getLine(S_Bottom), right = getLine(S_Right);
    return {.FirstRow = getLine(S_Top) + 1,
        .LastRow = bottom >= 0 ? bottom : GetRowsCount() - 1,
        .FirstColumn = getLine(S_Left) + 1,
        .LastColumn = right >= 0 ? right : GetColumnsCount() - 1};
}

CTableGridStructure& CTableStructure::GetGridForChange()
{
    Vtl::CheckInternal(grid.has_value());
    // The cache is emptied when the reference is handed out, not at each change made through it. A
    // derived value that is asked for between two changes would be stored and outlive the second,
    // so get the reference anew after such a request. References from GetBodyRect and
    // GetOccupiedRect end here, too.
    derived = {};
    return *grid;
}

CTableCellsStructure& CTableStructure::GetCellsForChange()
{
    Vtl::CheckInternal(cells.has_value());
    derived = {};
    return *cells;
}

void CTableStructure::UpdateGridFromCells()
{
    GetGridForChange().UpdateFromCells(GetCells());
}

// With the split point that bounds a head that head goes, too; behind one that is further out it gets smaller.
void CTableStructure::RemoveUnusedSplitPoints()
{
    CTableGridStructure& changed = GetGridForChange();
    Vtl::CArray<char> isUsed[2]; // by the index of the split point
    for (const bool isVertical : {false, true})
        isUsed[isVertical].resize(changed.GetInner(isVertical).size());
    std::array<bool, 4> isBorderUsed = {};
    for (const CTableCell& cell : GetCells()) {
        for (const TSide side : AllSides) {
            const CTableSplitPoint* const record = cell.GetSplitPoint(side);
            if (record != nullptr && record->Index >= 0)
                isUsed[IsVerticalSide(side)][record->Index] = true;
            else if (record != nullptr)
                isBorderUsed[side] = true;
        }
    }
    // Inner split points may be idle, but a border that the grid holds must be the end of at least
    // one cell.
    for (const TSide side : AllSides)
        Vtl::CheckInternal(changed.GetBorder(side) == nullptr || isBorderUsed[side]);

    for (const bool isVertical : {true, false}) {
        int& first = isVertical ? headerExtents.LeftColumns : headerExtents.TopRows;
        int& last = isVertical ? headerExtents.RightColumns : headerExtents.BottomRows;
        // Going from the last to the first, a removal moves only points that were already visited,
        // so the marks still fit the indexes to come.
        for (int i = changed.GetInner(isVertical).Size() - 1; i >= 0; --i) {
            if (isUsed[isVertical][i])
                continue;
            // Computed anew for each point, as the size and the extents change on the way. With 5
            // points and a right head of 2 columns the bound is 5 - 2 = 3: losing point 4 leaves a
            // head of 1 column, losing point 3 leaves none. With a left head of 2 columns the
            // bound is point 1. An extent of 0 puts the bound outside the indexes, so nothing
            // happens to it.
            const int lastBound = changed.GetInner(isVertical).Size() - last, firstBound = first - 1;
            if (i >= lastBound)
                last = i == lastBound ? 0 : last - 1;
            if (i <= firstBound)
                first = i == firstBound ? 0 : first - 1;
            changed.RemoveSplitPoint(isVertical, i);
        }
    }
}

void CTableStructure::SetHeader(TTableHeaderModel newModel, const CTableHeaderExtents& extents)
{
    headerModel = newModel;
    headerExtents = extents;
    derived = {};
}

const CSRect& CTableStructure::GetBodyRect() const
{
    if (!derived.BodyRect)
        derived.BodyRect = calculateBodyRect();
    return *derived.BodyRect;
}

CSRect CTableStructure::calculateBodyRect() const
{
    CSRect body = GetRect();
    // Without heads the grid isn't touched, so this works even before SetGrid.
    if (headerExtents == CTableHeaderExtents())
        return body;
    const auto& horizontal = GetGrid().GetHorizontal();
    const auto& vertical = GetGrid().GetVertical();
    const auto getPosition = [](const auto& records, int index) {
        return static_cast<int16_t>(records[index]->GetPosition());
    };
    // A left head of 2 columns ends at split point 1; with 5 points, a right head of 2 columns
    // begins at point 3. Each extent must not exceed the number of inner split points of its
    // direction, or the index falls outside the list.
    if (headerExtents.LeftColumns > 0)
        body.left = getPosition(vertical, headerExtents.LeftColumns - 1);
    if (headerExtents.TopRows > 0)
        body.top = getPosition(horizontal, headerExtents.TopRows - 1);
    if (headerExtents.RightColumns > 0)
        body.right = getPosition(vertical, vertical.Size() - headerExtents.RightColumns);
    if (headerExtents.BottomRows > 0)
        body.bottom = getPosition(horizontal, horizontal.Size() - headerExtents.BottomRows);
    return body;
}

CSRect CTableStructure::GetHeaderRect() const
{
    CSRect header = GetRect();
    header.bottom = GetBodyRect().top;
    return header;
}

const CSRect& CTableStructure::GetOccupiedRect() const
{
    if (!derived.OccupiedRect)
        derived.OccupiedRect = GetCells().GetOccupiedRect();
    return *derived.OccupiedRect;
}

// Whether each text line of the cell stands beside those left of it.
static bool hasSingleLine(const CTableCell& cell, int textHeight)
{
    Vtl::CArray<CSRect> kernels;
    for (const CLineFragment* line : cell.GetLineFragments()) {
        const CSRect kernel = line->CalculateRoughKernelRect();
        if (IsReliableLineOfHeight(*line, textHeight) && Contains(cell.GetRect(), kernel))
            kernels.Add(kernel);
    }
    Vtl::QuickSort(kernels, ByLeft);
    CSRect text;
    for (const CSRect& kernel : kernels) {
        // Compared with the union of all kernels so far, not with the last one. Rows 10-20, 18-28
        // and 27-37 from left to right pass, though the first and the third share nothing. A cell
        // without usable kernels passes as well.
        if (!text.IsEmpty() && !Intersects(GetRows(text), GetRows(kernel)))
            return false;
        text |= kernel;
    }
    return true;
}

auto CTableStructure::getProperties() const -> const CProperties&
{
    if (!derived.Properties) {
        CProperties properties;
        // Both flags start as true and are only ever cleared, so a table without split points and
        // borders counts as fully ruled and as unruled at once.
        for (const bool isVertical : {false, true}) {
            for (const CTableSplitPoint* record : GetGrid().GetWithBorders(isVertical)) {
                const CSplitPoint& splitPoint = *record->SplitPoint;
                properties.IsFullyRuled &= splitPoint.IsExplicit() && !splitPoint.HasType(SPT_WhiteGap);
                properties.IsUnruled &= !splitPoint.IsExplicit();
            }
        }
        // Cells that reach out of the body, such as those of a head, are not tested and can't
        // spoil the result.
        properties.HasSingleLineCells = std::ranges::all_of(GetCells(), [this](const CTableCell& cell) {
            return !Contains(GetBodyRect(), cell.GetRect()) || hasSingleLine(cell, textHeight);
        });
        derived.Properties = properties;
    }
    return *derived.Properties;
}

int CTableStructure::CalculateWordSpacingFeature() const
{
    if (!derived.WordSpacing) {
        // The words enter with their whole rectangles, not their kernels. The vertical split
        // points go along, so the result depends on the grid and is cached with the other derived
        // values.
        Vtl::CArray<CSeparatedObject> words;
        for (const auto& line : *lines) {
            for (const auto& word : line->GetWordFragments())
                words.Add(CSeparatedObject(*word, /*useKernel*/ false));
        }
        derived.WordSpacing = CTableWordSpacingCalculator(GetRect(), textHeight, resolution, std::move(words))
                                  .Calculate(GetGrid().GetSplitPoints().Vertical);
    }
    return *derived.WordSpacing;
}

int CTableStructure::GetKernelHeight() const
{
    // Depends on the lines and the table's rectangle, not on grid, cells or heads; therefore it is
    // kept apart from the values that changes discard.
    if (!kernelHeight)
        kernelHeight = CalculateMedianKernelHeight(CollectObjectsInside(*lines, GetRect()));
    return *kernelHeight;
}

}
