/*
 * Wraps a table structure as an object of the document model, with an id of its own and the
 * rectangle of the structure.
 */
#include "Tables/IndependentCellsAgglomerate.h"

#include "Platform/Tools/SelfRegister.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode agglomerateIds;

CIndependentCellsAgglomerate::CIndependentCellsAgglomerate(
    const Vtl::CPtr<const CTableStructure>& structure, CQuality quality, const CPagePtr& source)
    : CDocumentModelObject(DMOT_IndependentCellsAgglomerate, agglomerateIds.GenerateId(), source),
      structure(structure),
      quality(quality)
{
    // Comes before the rectangle is read from the structure; GetStructure relies on it as well.
    Vtl::CheckInternal(structure != nullptr);
    SetRect(structure->GetRect());
}

}
