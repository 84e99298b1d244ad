#pragma once

#include "Platform/Document/PageObjects.h"
#include "Shadows/ShadowContextObjects.h"

namespace Velmora {

// Which dark areas are shadows: those that lie along most of a side of the page and have no text, and those that turn
// the whole page dark. Reads the objects' text kernel, lines and text height.
std::unordered_set<const CInvertedZone*> FindShadowInvertedZones(const Vtl::CArray<const CInvertedZone*>& zones,
    const Corvaine::IPageObjects& page, const CShadowContextObjects& objects);

}
