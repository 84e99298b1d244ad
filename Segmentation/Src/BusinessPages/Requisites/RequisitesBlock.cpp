/*
 * Reads the two sides one after the other, each with its own seals, keeping the lines by side and
 * pooling the fragments left over from both.
 */
#include "BusinessPages/Requisites/RequisitesBlock.h"

namespace Velmora {

CRequisitesColumnsText ReadRequisitesColumns(const CRequisitesPage& page, const std::array<CRegionPtr, 2>& columns,
    const std::array<CSealsAndSignatures, 2>& seals)
{
    CRequisitesColumnsText text;
    for (const int side : {0, 1}) {
        CExtractedLines found = ExtractLinesBesideSeals(page, *columns[side], seals[side]);
        text.Lines[side] = std::move(found.Lines);
        text.Leftovers.AppendArray(found.LeftoverFragments);
    }
    return text;
}

}
