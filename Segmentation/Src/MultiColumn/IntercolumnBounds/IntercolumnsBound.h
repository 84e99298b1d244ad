#pragma once

#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// What stands near a gap between columns, and speaks for it or against it. Lent.
struct CGapSurroundings {
    Vtl::CArray<const CWordFragment*> Words = {}; // by top, then left
    Vtl::CArray<const CWhiteSeparator*> WhiteSeparators = {};
    Vtl::CArray<const CBlackSeparator*> Rules = {}; // vertical
    CSeparatorVariants CrossRules = {};             // horizontal, dotted ones too
};

// The white band that parts two neighbouring columns of text. It has pixels in each of its rows.
class CIntercolumnsBound {
public:
    // A band along a rule gets more out of place where other rules cross it. Its interval is cut to that of the area.
    CIntercolumnsBound(Vtl::CPtr<const Image::IRegion> region, bool isAlongRule, CSInterval area,
        const CGapSurroundings& surroundings);

    int GetTop() const { return region->GetBoundingRect().top; }
    int GetBottom() const { return region->GetBoundingRect().bottom; }
    CSInterval GetInterval() const { return interval; } // its columns
    CQuality GetQuality() const { return quality; }     // how surely it divides columns
    bool IsAlongRule() const { return isAlongRule; }

    // Cuts the band, or lets it go on upwards as wide as it begins. Its interval and quality stay.
    void SetTop(int top);

private:
    friend CRegionPtr CreateColumnRegion(
        const CSRect& area, const CIntercolumnsBound* left, const CIntercolumnsBound* right);

    CQuality calculateQuality(const CGapSurroundings& surroundings) const;

    Vtl::CPtr<const Image::IRegion> region;
    bool isAlongRule;
    CSInterval interval;
    CQuality quality;
};

// What lies between two bounds in the rows of the area, with the third of each band that is next to it. Without a bound
// it reaches to that side of the area; a bound has all its rows. Empty if the bounds come too close in any row.
CRegionPtr CreateColumnRegion(const CSRect& area, const CIntercolumnsBound* left, const CIntercolumnsBound* right);

}
