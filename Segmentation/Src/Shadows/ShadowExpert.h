#pragma once

#include "Platform/Document/PageObjects.h"
#include "Toolset/Src/DocumentModelObject.h"
#include "Toolset/Src/Images/Regions.h"

#include <optional>

namespace Velmora {

// A page without what the scanner added along its borders.
struct CShadowOnDocument {
    CRegionPtr Region;                // what is left, in page coordinates; never empty
    long long RemovedObjectsArea = 0; // pixels of the objects that were cut off; never 0
    bool IsUncontested = false;       // nothing speaks for the whole region
};

// Cuts dark borders, punch holes and traces of the next page off a region of the page. All that may be such is gathered
// first (Context/). Hypotheses cut off one combination of it each, and comparators (Comparators/) choose among them in
// pairs.
//
// None: there is nothing to cut off, or no text that could tell where the page ends. The recogniser may be null.
std::optional<CShadowOnDocument> FindShadows(const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page,
    const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, bool useRegionBounds = false);

}
