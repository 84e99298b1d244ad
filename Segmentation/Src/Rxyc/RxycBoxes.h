#pragma once

#include "Platform/Objects/RectangularObjectsContainer.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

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
    // A page may have thousands of both, and each block asks for its own: they stand in maps. What is done with stays
    // there, marked, since removing it would cost a walk over all others.
    struct CPendingRegion : CRectangularObject {
        explicit CPendingRegion(const Image::IRegion& region)
            : CRectangularObject(GetRegionRect(region)), Region(&region)
        {
        }

        const Vtl::CPtr<const Image::IRegion> Region;
        mutable bool IsSearched = false;
    };
    struct CFoundBox : CRectangularObject {
        explicit CFoundBox(const CSeparatorsBox& box) : CRectangularObject(box.Rect), Box(box) {}

        const CSeparatorsBox Box;
        mutable bool IsReplaced = false;
    };
    using CFoundBoxes = CRectangularObjectsContainer<CFoundBox>;

    void searchPendingRegions(const Image::IRegion& region);
    void findBoxes(const Image::IRegion& region);
    static void replaceBoxes(const Image::IRegion& region, const CSeparatorsBoxes& newBoxes, CFoundBoxes& boxes);

    const CPageContent& content;
    CRectangularObjectsContainer<CPendingRegion> pendingRegions;
    CFoundBoxes tightBoxes, looseBoxes;
};

}
