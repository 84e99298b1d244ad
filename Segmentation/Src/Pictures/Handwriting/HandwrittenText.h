#pragma once

#include "Platform/Objects/PageContent.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

// Strokes that belong together and may be written by hand: a word, a line, a signature. The objects of the page that it
// is made of are lent.
struct CHandwrittenText : CRectangularArea {
    CHandwrittenText(const CWordFragment& word, bool isSeed);
    // A stroke that was taken for a rule.
    explicit CHandwrittenText(const CBlackSeparator& separator);

    // It takes in the other one, and is to be rated anew.
    void Add(const CHandwrittenText& other);

    CRegionPtr Region; // what its objects cover
    // How surely it is handwriting, and not print or a picture. Undefined: not rated.
    CQuality VsTextQuality, VsPictureQuality;
    bool IsSeed = false; // something in it looks written by itself
    Vtl::CPtr<CRasterObjectInfo> RasterInfo;
    Vtl::CArray<const CWordFragment*> WordFragments;
    Vtl::CArray<const CBlackSeparator*> Separators;

private:
    CHandwrittenText(const CShapedObject& object, const CRasterObjectInfo& ink);
};

using CHandwrittenTexts = Vtl::CArray<CHandwrittenText>;

}
