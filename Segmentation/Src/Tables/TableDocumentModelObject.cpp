/*
 * Presents a table record as a document object and rebuilds its rectangle from the table and its
 * captions whenever a caption changes.
 */
#include "Tables/TableDocumentModelObject.h"

#include "Platform/Tools/SelfRegister.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode tableIds;

CTableDocumentModelObject::CTableDocumentModelObject(const CTableRecord& table, const CPagePtr& source)
    : CDocumentModelObject(DMOT_Table, tableIds.GenerateId(), source), table(table)
{
    SetRect(table.GetRect());
}

void CTableDocumentModelObject::OnCaptionChanged()
{
    SetRect(table.GetRect() | GetCaptionsRect());
}

}
