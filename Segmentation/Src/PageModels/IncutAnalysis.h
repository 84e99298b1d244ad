#pragma once

#include "Models/DocumentModelInstance.h"

namespace Velmora {

// An incut can hold whatever a page can, but no column of notes or the like. The last one always finds something.
inline constexpr CDocumentModelKinds IncutModels{DMK_InvertedModel, DMK_SingleColumnModel,
    DMK_ExhaustiveSingleColumnModel, DMK_MultyColumnModel, DMK_OnePictureModel, DMK_EmptyPageModel, DMK_EmergencyModel};

// Has a part of the context's region analysed on its own, as something set into it. Null: nothing so good was found.
Vtl::CPtr<CDocumentModelInstance> AnalyzeIncut(const CDocumentModelContext& context,
    const Vtl::CPtr<const Image::IRegion>& area, CDocumentModelKinds models, bool isInverted, CQuality minQuality);

}
