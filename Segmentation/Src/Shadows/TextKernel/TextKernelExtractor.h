#pragma once

#include "Platform/Document/PageObjects.h"
#include "Shadows/ShadowContextObjects.h"

// Where the running text of an area lies. Shadows never cut into it, and the text of a neighbouring page is sought
// outside.

namespace Velmora {

// The lines of an area's text, and how high a typical one is.
struct CTextKernelLines {
    Vtl::CPtr<const CLineFragments> Horizontal, Vertical;
    int Height = -1; // pixels; -1: no lines
};

// No text is a normal answer: an empty kernel.
CTextKernel ExtractTextKernel(const Image::IRegion& region, const Corvaine::IPageObjects& page);

// The same from lines that are known already, for a region that shows a strip of another page at most: weaker signs of
// text do.
CTextKernel ExtractStripTextKernel(
    const Image::IRegion& region, const Corvaine::IPageObjects& page, const CTextKernelLines& lines);

}
