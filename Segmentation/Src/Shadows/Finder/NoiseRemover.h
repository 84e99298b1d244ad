#pragma once

#include "Platform/Document/PageObjects.h"
#include "Shadows/Finder/ShadowSearch.h"

namespace Velmora {

// Moves the sides of the rectangle that the search keeps inwards past noise, but never into its sure content. Without
// sure content the rectangle stays.
void RemoveNoise(CShadowSearch& search, const Corvaine::IPageObjects& page);

}
