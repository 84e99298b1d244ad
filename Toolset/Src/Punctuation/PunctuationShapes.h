#pragma once

#include "Platform/Objects/WordFragment.h"

// Whether a fragment looks like a punctuation mark, whatever its size and place. One that isn't made from ink looks
// like none. isVertical tells the direction of the text.

namespace Velmora {

bool IsDotShaped(const CRasterComponent& component);
bool IsDotShapedFragment(const CWordFragment& fragment);
bool IsCommaShaped(const CWordFragment& fragment, bool isVertical); // also an apostrophe
bool IsQuoteShaped(const CWordFragment& fragment, bool isVertical); // one or two commas side by side
bool IsDashShaped(const CWordFragment& fragment, bool isVertical);
bool IsColonShaped(const CWordFragment& fragment); // two dots, one above the other

}
