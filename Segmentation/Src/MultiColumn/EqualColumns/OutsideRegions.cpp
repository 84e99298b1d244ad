/*
 * Builds regions for what stands outside the columns. Each leftover group, then each free incut
 * that is beside no column, grows into the white around it until other groups, page incuts or
 * objects of the columns stop it. Regions that touch are united, and the result is dropped if one
 * of them meets the region of a column. The list of column incuts shrinks along the way, so the
 * groups handled first influence how later ones grow.
 */
#include "MultiColumn/EqualColumns/OutsideRegions.h"

#include "MultiColumn/EqualColumns/SideInstances.h"

namespace Velmora {

namespace {

// Compares again from i + 1 after each union: if A touches C but not B, A with C may touch B.
// Regions before i needn't be looked at again, as what touches none of the later ones doesn't
// touch their union either.
void mergeTouchingRegions(CRegions& regions)
{
    const auto isTouching = [](const Image::IRegion& a, const Image::IRegion& b) {
        const CRegionPtr grown = a.Clone();
        grown->Inflate(1, 1);
        return grown->Intersects(b);
    };
    for (int i = 0; i < regions.Size(); ++i) {
        for (int j = i + 1; j < regions.Size();) {
            if (isTouching(*regions[i], *regions[j])) {
                regions[i]->UniteWith(*regions[j]);
                regions.DeleteAt(j);
                j = i + 1; // it may have come close to those before
            } else {
                ++j;
            }
        }
    }
}

}

std::optional<CRegions> CreateOutsideRegions(const CColumnedRegion& region, const CColumnCells& cells,
    const CColumnStrips& strips, const CTextColumns& columns, CColumnIncuts& incuts)
{
    Vtl::CArray<CSRect> objects;
    for (const CTextColumnDocumentModelObject* column : columns) {
        for (const CDocumentModelObject* object : column->GetObjects())
            objects.Add(object->GetRect());
    }
    // The own rectangle of what grows is no obstacle.
    const auto grow = [&](const CSRect& rect, const CSRect& own) {
        Vtl::CArray<CSRect> obstacles = objects;
        for (const CTextColumnIncut& incut : region.PageIncuts) {
            // Compares addresses, not values, so callers must pass the very rectangle stored in
            // the list. A copy would become an obstacle to itself.
            if (&incut.Rect != &own)
                obstacles.Add(incut.Rect);
        }
        for (const CBlockGroup& group : strips.Leftovers) {
            if (&group.Rect != &own)
                obstacles.Add(group.Rect);
        }
        return GrowToObstacles(region, rect, incuts, obstacles) & region.Context.GetRect();
    };

    CRegions regions;
    for (const CBlockGroup& group : strips.Leftovers) {
        const CSRect grown = grow(group.Rect & region.WorkingRect, group.Rect);
        if (grown.IsEmpty())
            continue;
        // What is inside the grown group now belongs to it. Later calls of grow no longer see
        // these incuts.
        std::erase_if(incuts, [&](const CColumnIncut& incut) { return Contains(grown, incut.Incut.Rect); });
        regions.Add(Image::CreateRegion(grown));
    }
    const CSRect columnsRect = strips.GetRect();
    for (const CTextColumnIncut& incut : region.PageIncuts) {
        const bool isFree = std::ranges::find(strips.FreeIncuts, incut.Rect) != strips.FreeIncuts.end();
        // An incut with a cell beside it is left out here, since it goes with that column.
        if (isFree && cells.FindCellBeside(incut.Rect, columnsRect) == -1)
            regions.Add(Image::CreateRegion(grow(incut.Rect, incut.Rect)));
    }
    mergeTouchingRegions(regions);
    const bool isInColumn = std::ranges::any_of(regions, [&](const CRegionPtr& outside) {
        return std::ranges::any_of(columns,
            [&](const CTextColumnDocumentModelObject* column) { return outside->Intersects(*column->GetRegion()); });
    });
    // With nothing outside, the result is an empty list, which is a success and not the same as
    // none.
    return isInColumn ? std::nullopt : std::optional(std::move(regions));
}

}
