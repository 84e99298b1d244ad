/*
 * Weighs the tables of one reading that the other reading doesn't have as tables. The words of the
 * page are first gathered cell by cell, then each cell gets a weight from the number of whole
 * cells in line with it. This depends only on the page and the table, so it is kept in grids and
 * used again for later pairs of readings. What depends on the pair is which cells the other
 * reading's tables cover: their weight is left out before the sums are added and capped.
 */
#include "Comparison/Tables/LostGrids.h"

#include "Comparison/DocumentModelInstancesComparatorTools.h"
#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

#include <numeric>

namespace Velmora {

namespace {

// What the words of the page leave in one cell.
struct CCellContents {
    CSRect Rect;         // around them, within the cell
    bool IsTorn = false; // one of them lies partly outside

    bool IsWhole() const { return !Rect.IsEmpty() && !IsTorn; }
    // A cell whose text fills a long strip is rather a line of text than a number or a name.
    bool IsLong() const { return std::max(Rect.Width(), Rect.Height()) > 5 * std::min(Rect.Width(), Rect.Height()); }
};

CCellContents findContents(const CSRect& cell, const Corvaine::IPageObjects& page)
{
    // Words below the quality or the height are passed over, so specks of noise neither fill a
    // cell nor tear it. Special languages need a much higher quality.
    const bool isSpecial = Glossaro::IsSpecialLanguageGroup(page.GetLanguageInfo()->GetLanguageGroup());
    const CQuality minTextQuality(isSpecial ? 512 : 135);
    const int minHeight = PointsToPixels(5, page.GetContent()->GetResolution()), maxOutside = minHeight;
    CCellContents contents;
    for (const CWordFragment* word : CollectObjectsInRect(*page.GetContent()->WordFragments, cell)) {
        const CSRect &rect = word->GetRect(), inside = rect & cell;
        if (word->TextQuality < minTextQuality || rect.Height() < minHeight)
            continue;
        // Torn takes a word with more than maxOutside on both sides of the edge. With 10 pixels
        // allowed, a word 40 wide that has 6 inside doesn't tear the cell, one with 15 inside
        // does.
        contents.Rect |= inside;
        contents.IsTorn = contents.IsTorn || std::min(inside.Width(), rect.Width() - inside.Width()) > maxOutside ||
                          std::min(inside.Height(), rect.Height() - inside.Height()) > maxOutside;
    }
    return contents;
}

// For each cell, how many whole ones follow on that side, as long as its row or column isn't divided or merged there.
Vtl::CArray<int> countBeside(const CFoundTableBlock& table, const Vtl::CArray<CCellContents>& contents, TSide side)
{
    const CFoundTableCells& cells = table.GetCells();
    Vtl::CArray<int> order(cells.Size()), counts(cells.Size());
    std::iota(order.begin(), order.end(), 0);
    // A count is built on that of the next cell towards the side, so cells nearer to that side
    // have to come first.
    std::ranges::sort(
        order, {}, [&](int index) { return IsStartSide(side) ? cells[index].Lines[side] : -cells[index].Lines[side]; });
    for (const int index : order) {
        const auto neighbours = table.GetNeighbours(cells[index], side);
        const auto getSpan = [&](const CFoundTableCell& cell) {
            return IsVerticalSide(side) ? cell.GetRows() : cell.GetColumns();
        };
        // Four whole cells in a row, counted to the left, get 0, 1, 2 and 3. An empty or torn
        // neighbour adds nothing itself but hands on its count; several neighbours or another span
        // end the chain, and the count stays 0.
        if (neighbours.Size() == 1 && getSpan(*neighbours[0]) == getSpan(cells[index])) {
            const int next = static_cast<int>(neighbours[0] - cells.data());
            counts[index] = counts[next] + contents[next].IsWhole();
        }
    }
    return counts;
}

constexpr int weighPlace(int cellsInRow, int cellsInColumn)
{
    // Both directions have to hold, so the smaller count decides. The cell itself isn't counted: 4
    // and 4 give 3, 3 and 3 give 1, 2 and 5 give 1, but 2 and 4 give 0.
    const auto [less, more] = std::minmax({cellsInRow, cellsInColumn});
    return less >= 4 ? 3 : less == 3 || (less == 2 && more >= 5) ? 1 : 0;
}

}

int CLostGridsScale::Weigh(const CFoundBlocks& blocks, const CFoundBlocks& otherBlocks) const
{
    constexpr int maxWeight = 50;
    const Vtl::CArray<CSRect> otherTables = CollectPlacesOfRows(otherBlocks);
    int sum = 0;
    for (const CFoundTableBlock* table : CollectFoundBlocks<CFoundTableBlock>(blocks))
        sum += weigh(*table, otherTables);
    return std::min(sum, maxWeight);
}

int CLostGridsScale::weigh(const CFoundTableBlock& table, const Vtl::CArray<CSRect>& otherTables) const
{
    constexpr int minRows = 3, minColumns = 3;
    // Small grids and tables that lie wholly within one place of the other reading end here,
    // before any words are looked up.
    if (table.GetGrid().GetRowsCount() < minRows || table.GetGrid().GetColumnsCount() < minColumns ||
        std::ranges::any_of(otherTables, [&](const CSRect& other) { return Contains(other, table.GetRect()); }))
        return 0;
    int sum = 0;
    for (const CCell& cell : getGrid(table).Cells) {
        long long covered = 0;
        for (const CSRect& other : otherTables)
            covered += GetArea(other & cell.Rect);
        // Covered from three quarters on, a cell isn't lost: 75 of 100 is enough. This comes
        // before the test for torn cells, so a torn one that is covered does no harm.
        if (4 * covered >= 3 * GetArea(cell.Rect))
            continue;
        // One torn cell that isn't covered takes away the weight of the whole table, also what was
        // summed up before it.
        if (cell.IsTorn)
            return 0;
        sum += cell.Weight;
    }
    return sum;
}

const CLostGridsScale::CGrid& CLostGridsScale::getGrid(const CFoundTableBlock& table) const
{
    // Tables are told apart by address, not by contents.
    const auto known = std::ranges::find_if(grids, [&](const CGrid& grid) { return &*grid.Table == &table; });
    if (known != grids.end())
        return *known;

    const CFoundTableCells& cells = table.GetCells();
    Vtl::CArray<CCellContents> contents;
    for (const CFoundTableCell& cell : cells)
        contents.Add(findContents(table.GetCellRect(cell), *page));
    const auto left = countBeside(table, contents, S_Left), right = countBeside(table, contents, S_Right);
    const auto above = countBeside(table, contents, S_Top), below = countBeside(table, contents, S_Bottom);

    CGrid grid{&table, {}};
    for (int i = 0; i < cells.Size(); ++i) {
        const int weight = contents[i].Rect.IsEmpty() || contents[i].IsLong()
                               ? 0
                               : weighPlace(left[i] + right[i], above[i] + below[i]);
        grid.Cells.Add({table.GetCellRect(cells[i]), contents[i].IsTorn, weight});
    }
    grids.Add(std::move(grid));
    // The reference points into grids, so use it up before asking for another table, which may add
    // to the array.
    return grids.back();
}

}
