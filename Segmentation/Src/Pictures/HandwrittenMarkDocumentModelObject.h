#pragma once

#include "Toolset/Src/DocumentModelObject.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

// Something written by hand on the page.
class CHandwrittenMarkDocumentModelObject : public CDocumentModelObject {
public:
    // The region holds its strokes. The qualities tell how surely it is handwriting, and not print or a picture.
    CHandwrittenMarkDocumentModelObject(
        CRegionPtr region, CQuality vsTextQuality, CQuality vsPictureQuality, const CPagePtr& source);

    const Image::IRegion& GetRegion() const { return *region; }
    CQuality GetVsTextQuality() const { return vsTextQuality; }
    CQuality GetVsPictureQuality() const { return vsPictureQuality; }

private:
    const CRegionPtr region;
    const CQuality vsTextQuality, vsPictureQuality;
};

}
