/*
 * Makes the document model object of a handwritten mark, with an id of its own and a rectangle
 * taken from its region.
 */
#include "Pictures/HandwrittenMarkDocumentModelObject.h"

#include "Platform/Tools/SelfRegister.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode handwrittenMarkIds;

CHandwrittenMarkDocumentModelObject::CHandwrittenMarkDocumentModelObject(
    CRegionPtr givenRegion, CQuality vsTextQuality, CQuality vsPictureQuality, const CPagePtr& source)
    : CDocumentModelObject(DMOT_HandwrittenMark, handwrittenMarkIds.GenerateId(), source),
      region(std::move(givenRegion)),
      vsTextQuality(vsTextQuality),
      vsPictureQuality(vsPictureQuality)
{
    // The parameter has been moved from by now, so the member is read.
    SetRect(GetRegionRect(*region));
}

}
