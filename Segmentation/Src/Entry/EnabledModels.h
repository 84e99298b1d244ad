#pragma once

#include "Context/DocumentModelKinds.h"
#include "Platform/Document/PageObjects.h"

namespace Velmora {

// Too large for a full analysis: a side of 71 inches or more, or over 250 million pixels.
bool IsHugeImage(const Vtl::CSize& size, int resolution);
bool IsHugePage(const Corvaine::IPageObjects& page);

// The models that compete for this page. On a huge page only text is looked for.
CDocumentModelKinds ComputeEnabledModels(
    const Corvaine::IPageObjects& page, const IPageAnalysisParams& pageParams, const ITableAnalysisParams& tableParams);

}
