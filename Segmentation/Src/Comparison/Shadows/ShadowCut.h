#pragma once

#include "Shadows/ShadowDocumentModelInstance.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

// A reading that cut the shadows off, beside another one of the same page which the cut has to stand against.
class CShadowCut {
public:
    // All are lent.
    CShadowCut(const CDocumentModelContext& context, const CShadowDocumentModelInstance& shadow,
        const CDocumentModelInstance& other);

    const Corvaine::IPageObjects& Page;
    const CPageContent& Content;
    const bool HasVerticalText;
    const Image::IRegion& Kept; // of the page
    const CSRect KeptRect;
    const Image::IRegion& Covered; // by what was found in the kept part
    const CDocumentModelInstance& Other;
    const int TextHeight;     // in both readings
    const CSRect ContentRect; // around the kept part and all else that is on the page

    int FromPoints(int points) const; // in pixels
    // So far around a dropped picture or chart free space speaks for it.
    int GetMarginReach() const { return std::max(FromPoints(2), TextHeight) + 1; }
    // Whether something reaches to the edge of the scan, where no page begins or ends.
    bool ReachesEdge(const CSRect& rect) const;
    CSRect GetSheetRect() const { return GetRegionRect(*sheet); }

    // The page on which text of this direction lies in rows. Null: the other reading has found no such text.
    const Corvaine::IPageObjects* GetReadingPage(bool isVertical) const;
    // From the page to that one.
    CRegionPtr ToReadingPage(const Image::IRegion& region, bool isVertical) const;

private:
    CSRect calculateContentRect(const CSRect& analyzedRect) const;

    const CRegionPtr sheet; // what the page shows of the scan
};

}
