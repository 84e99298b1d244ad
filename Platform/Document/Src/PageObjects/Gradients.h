#pragma once

#include "Platform/Document/Src/PageObjects/Page.h"
#include "Platform/Objects/PageContent.h"

namespace Velmora::PageObjects {

// Finds straight edges between two tones, horizontal and vertical ones. Edges that a rule or a line of words makes are
// left out: the content has these already. The page must have a gray image.
Vtl::CArray<Vtl::CPtr<CGradientSeparator>> FindGradients(const CPage& page, const CPageContent& content);

}
