/*
 * Tries to read a region as a given number of equal columns and returns their structure, or
 * nothing as soon as a step fails. Blocks are first gathered into strips, which become column
 * regions; then the instances above and below are made, and the columns themselves are read. Only
 * with the read columns can the leftovers be judged: each has to lie in a table or be able to
 * stand outside the columns. What remains outside is turned into regions, and these go into the
 * incut entries together with the incuts that were read.
 */
#include "MultiColumn/EqualColumns/EqualColumns.h"

#include "MultiColumn/CrossingRules.h"
#include "MultiColumn/EqualColumns/OutsideRegions.h"
#include "MultiColumn/EqualColumns/PairedSeparators.h"
#include "MultiColumn/EqualColumns/SideInstances.h"
#include "MultiColumn/EqualColumns/StripRegions.h"
#include "Tables/TableDocumentModelObject.h"

namespace Velmora {

namespace {

// Those that the columns have to make room for.
CRegions createOtherRegions(const CColumnedRegion& region, const CBlockGroups& leftovers)
{
    CRegions regions;
    for (const CBlockGroup& group : leftovers)
        regions.Add(group.CreateRegion());
    for (const CTextColumnIncut& incut : region.PageIncuts)
        regions.Add(Image::CreateRegion(incut.Rect));
    return regions;
}

// The whole rectangle has to lie within the table; touching it isn't enough. Objects of other
// kinds fail the cast and are skipped.
bool isInTable(const CSRect& rect, const CTextColumns& columns)
{
    return std::ranges::any_of(columns, [&](const CTextColumnDocumentModelObject* column) {
        return std::ranges::any_of(column->GetObjects(), [&](const CDocumentModelObject* object) {
            const auto* table = dynamic_cast<const CTableDocumentModelObject*>(object);
            return table != nullptr && Contains(table->GetTable().GetRect(), rect);
        });
    });
}

// Whether a column stands beside the rectangle, and something of it in the same rows.
bool hasColumnBeside(const CSRect& rect, const CTextColumns& columns)
{
    const auto isLeftOf = [&](const auto& object) {
        return Intersects(GetRows(object->GetRect()), GetRows(rect)) && object->GetRect().left < rect.left;
    };
    const auto isRightOf = [&](const auto& object) {
        return Intersects(GetRows(object->GetRect()), GetRows(rect)) && rect.right < object->GetRect().right;
    };
    // The column and one of its objects must reach out on the same side. A column's rectangle can
    // span rows where it has no object, and there it doesn't count as standing beside anything.
    return std::ranges::any_of(columns, [&](const CTextColumnDocumentModelObject* column) {
        return (isLeftOf(column) && std::ranges::any_of(column->GetObjects(), isLeftOf)) ||
               (isRightOf(column) && std::ranges::any_of(column->GetObjects(), isRightOf));
    });
}

// What is left in the rows of a column must stand beside its text. Wherever it is left, it may have no rule that runs
// into a column or belongs to a table there.
bool canStandOutsideColumns(const CColumnedRegion& region, const CSRect& rect, const CTextColumns& columns)
{
    // Only a rectangle whose rows lie wholly within those of a column needs text beside it; one
    // that sticks out above or below goes straight to the test for crossing rules.
    const bool isInColumnRows = std::ranges::any_of(columns, [&](const CTextColumnDocumentModelObject* column) {
        return Contains(GetRows(column->GetRect()), GetRows(rect));
    });
    return (!isInColumnRows || hasColumnBeside(rect, columns)) &&
           !IsRegionCrossingColumns(region, *Image::CreateRegion(rect), columns);
}

}

std::optional<CColumnsStructure> ReadEqualColumns(
    CColumnedRegion& region, int columnsCount, Vtl::CArray<CRegions>& triedStructures)
{
    const CColumnCells cells(region, columnsCount);
    std::optional<CColumnStrips> strips = BuildColumnStrips(region, cells);
    if (!strips)
        return std::nullopt;
    const CRegions columnRegions = CreateStripRegions(region, cells, *strips);
    if (std::ranges::any_of(
            columnRegions, [&](const CRegionPtr& column) { return IsCrossedByPairedSeparators(region, *column); }))
        return std::nullopt;
    // Noted before the columns are read, so the caller learns of this structure even if a later
    // step gives it up. Those rejected above aren't noted.
    triedStructures.Add(columnRegions);

    // Both this list and the copy below have to be taken before the side instances are made from
    // the strips, while the leftovers are still complete.
    const CRegions otherRegions = createOtherRegions(region, strips->Leftovers);
    const CBlockGroups allLeftovers = strips->Leftovers; // with those above and below the columns
    const std::optional<CSideInstances> sides = CreateSideInstances(region, columnRegions, *strips);
    if (!sides)
        return std::nullopt;
    std::optional<CStructureColumns> read = CreateStructureColumns(region, columnRegions, otherRegions);
    if (!read)
        return std::nullopt;
    const auto isPartOfTable = [&](const CBlockGroup& group) { return isInTable(group.Rect, read->Columns); };
    if (!std::ranges::all_of(allLeftovers, [&](const CBlockGroup& group) {
            return isPartOfTable(group) || canStandOutsideColumns(region, group.Rect, read->Columns);
        }))
        return std::nullopt;
    // Leftovers within a table are already part of a column, so they must be gone before outside
    // regions are made, or they would be used twice.
    std::erase_if(strips->Leftovers, isPartOfTable);
    const auto outsideRegions = CreateOutsideRegions(region, cells, *strips, read->Columns, read->Incuts);
    if (!outsideRegions)
        return std::nullopt;

    // The braces are evaluated from left to right, so the columns have been moved away before the
    // incut entries are made. Those may use the incuts that were read but no longer the columns.
    return CColumnsStructure{std::move(read->Columns),
        CreateIncutEntries(region.Context, read->Incuts, sides->Upper, sides->Lower, *outsideRegions), sides->Upper,
        sides->Lower};
}

}
