#pragma once

#include "Toolset/Src/Regions.h"
#include "Toolset/Src/SeparatorsBox.h"

namespace Velmora {

// Loose boxes may have gaps in their sides twice as wide as tight ones, or four times where that finds none.
enum class TRxycBoxesSet { Tight, Loose };

enum class TRxycBoxesChoice {
    InRegion,   // the boxes whose sides lie in the region
    InnerInView // those whose inside meets the region, unless they are larger than it and enclose it
};

// The boxes of separators on a cut page. They are looked for region by region, when a question first reaches one.
class CRxycBoxes {
public:
    // The content is lent.
    explicit CRxycBoxes(const CPageContent& content) : content(content) {}

    // What is found there will replace the boxes that lie in it.
    void AddPendingRegion(const Vtl::CPtr<const Image::IRegion>& region);
    // The outermost of the chosen boxes; those that overlap each other are left out.
    CSeparatorsBoxes Get(const Image::IRegion& region, TRxycBoxesSet set, TRxycBoxesChoice choice);

private:
    struct CPendingRegion {
        CSRect Rect;
        Vtl::CPtr<const Image::IRegion> Region;
    };

    void findBoxes(const Image::IRegion& region);

    const CPageContent& content;
    Vtl::CArray<CPendingRegion> pendingRegions;
    CSeparatorsBoxes tightBoxes, looseBoxes;
};

}
