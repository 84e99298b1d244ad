#pragma once

#include "Pictures/Extraction/PictureArea.h"
#include "Pictures/Extraction/PictureSurroundings.h"

namespace Velmora {

// Lets areas grow over what lies in or beside them and is no text: boxes and rules, dark zones, textures, short lines
// of text and drawings. Hardly any sure text may come in with them.
class CAreaGrowth {
public:
    // All are lent. Sideways: over vertical rules, too, that stand further away.
    CAreaGrowth(const CPictureSearch& search, const CPictureSurroundings& surroundings, bool growsSideways)
        : search(search), surroundings(surroundings), growsSideways(growsSideways)
    {
    }

    CSRect GrowByObjects(const CSRect& rect) const;
    // Up and down, as far as there is no text or table.
    CSRect GrowByDrawings(const CSRect& rect) const;

private:
    struct CReach;

    CSRect growOver(const CSRect& rect, Vtl::CArray<CSRect> objects, const CReach& reach, int minTextQuality,
        long long maxAddedText) const;
    long long getAddedText(const CSRect& rect, const CSRect& grown, int minTextQuality) const;
    CSRect growSideways(CSRect rect) const;
    bool mayJoin(const CSRect& rect, const CSRect& separator) const;
    CSRect getFreeBand(const CSRect& rect) const;

    const CPictureSearch& search;
    const CPictureSurroundings& surroundings;
    const bool growsSideways;
};

}
