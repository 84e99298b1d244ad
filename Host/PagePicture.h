#pragma once

#include "Host/LayoutText.h"
#include "Platform/Document/PageObjects.h"
#include "Platform/Image/Pix.h"

#include <string>

namespace Host {

// One colour of a picture and what it stands for.
struct CLegendEntry {
    const char* Name;
    int Red, Green, Blue;
    int FrameWidth = 0; // in thousandths of the page's width: only a frame is drawn, outside the place. 0: it is tinted
};

// A page in pale, with what was found on it laid over it in colours, and a legend above it.
class CPagePicture {
public:
    explicit CPagePicture(const Vtl::CPtr<Image::IImage>& page);

    // Source coordinates. The entry must outlive the picture; the legend shows those that were painted.
    void Paint(const Image::IRegion& region, const CLegendEntry& entry);
    std::string EncodePng() const;

private:
    void blend(const Vtl::CRect& rect, const CLegendEntry& entry, int percent);

    const Image::CPix pix;
    Vtl::CArray<const CLegendEntry*> legend;
};

void PaintLayout(const CAnalyzedPage& page, CPagePicture& picture);
void PaintObjects(const Corvaine::IPageObjects& page, CPagePicture& picture); // what the analysis is given

}
