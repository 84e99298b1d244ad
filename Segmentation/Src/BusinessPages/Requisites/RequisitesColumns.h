#pragma once

#include "BusinessPages/Requisites/RequisitesPage.h"
#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

// Two columns at the foot of a page, and the text that they end. All arrays stay ordered by bottom.
struct CRequisitesColumns {
    CSRect Band; // the white between the columns, as high as they are
    std::array<CRequisitesPrint, 2> Sides;
    CRequisitesPrint Above;
};

// Looks for a white band that rises from the bottom in the middle of the print, and divides the print by it. Nothing if
// there is none.
std::optional<CRequisitesColumns> FindRequisitesColumns(
    const CRequisitesPage& page, CRequisitesPrint print, int bottom);

// Gives the first lines of the columns back to the text above if they stand closer to it than to their next lines. The
// band then begins with the columns, or with a seal that stands higher.
void SettleFirstLines(CRequisitesColumns& columns, const CRequisitesPage& page, const CSealsAndSignatures& seals);
// Gives back the lines that have none beside them, down to the first pair. Without a pair nothing changes.
void SettleUnpairedLines(CRequisitesColumns& columns);

// Shares out the objects that stand in the rows of the band, by their centres, and removes them from the array.
template<class T>
std::array<Vtl::CArray<T>, 2> TakeSidesOfBand(const CSRect& band, Vtl::CArray<T>& objects)
{
    std::array<Vtl::CArray<T>, 2> sides;
    std::erase_if(objects, [&](const T& object) {
        const CSRect& rect = object->GetRect();
        const bool isBesideBand = Intersects(GetRows(rect), GetRows(band));
        if (isBesideBand)
            sides[GetCenterX(rect) >= GetCenterX(band)].Add(object);
        return isBesideBand;
    });
    return sides;
}

// The gap between the lines and the seals of both sides, or at least between the lines, or between the seals. It
// replaces the band from the row top on; empty: there is none.
CSRect FindGapBetweenSides(
    const CRequisitesColumns& columns, const std::array<CSealsAndSignatures, 2>& seals, const CSRect& region, int top);

// Rows of text, and rules to be filled in. What is inside a seal doesn't count.
int CountColumnRows(const CRequisitesPrint& column, const CSealsAndSignatures& seals, int textHeight);
// Whether there are seals or signatures beside the band, and something on each side of it: of them, or rows.
bool HasSealsBesideBand(const CSRect& band, const CSealsAndSignatures& seals, const std::array<int, 2>& rowsCounts);

}
