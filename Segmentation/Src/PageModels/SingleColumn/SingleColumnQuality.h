#pragma once

#include "PageModels/SingleColumn/SingleColumnDocumentModelInstance.h"

namespace Velmora {

// How well the region of the context reads as this column with these incuts. A column of aligned text may get a bonus.
CQuality CalculateSingleColumnQuality(const CDocumentModelContext& context,
    const Vtl::CPtr<CTextColumnDocumentModelObject>& column, const CAnalyzedIncuts& incuts, bool applyAlignmentBonus);

}
