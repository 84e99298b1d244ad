#pragma once

#include "Platform/Document/PageObjects.h"
#include "Platform/Objects/LineFragment.h"

namespace Velmora {

// The lines of vertical text in a margin of the page: spine titles, notes along the edge. Doubtful words are left out.
Vtl::CPtr<const CLineFragments> BuildMarginLineFragments(const Corvaine::IPageObjects& page, const CSRect& margin);

}
