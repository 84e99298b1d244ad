#pragma once

#include "Platform/Objects/Separators.h"
#include "Platform/Objects/WordFragment.h"

namespace Velmora {

// Whether the pixels of the fragment continue the separator at one of its ends: then it is rather a stroke of the text.
bool IsFragmentTouchingSeparatorEnd(const CBlackSeparator& separator, const CWordFragment& fragment);

}
