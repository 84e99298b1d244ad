#pragma once

#include "Shadows/Comparators/ShadowComparisonContext.h"

namespace Velmora {

// Rules around a part of the page, and how much text they hold: the best for ten perfect words or more, each as long as
// it is high.
struct CTextFrame {
    CSRect Rect;
    CQuality TextQuality;
};
using CTextFrames = Vtl::CArray<CTextFrame>;

// Of the separators' boxes, and of their conglomerates. Ask the context for them, which rates them once:
//     context.Get(RateBoxes)
CTextFrames RateBoxes(const CShadowComparisonContext& context);
CTextFrames RateConglomerates(const CShadowComparisonContext& context);

}
