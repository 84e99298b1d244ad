#pragma once

#include "Platform/Objects/RasterComponent.h"

// The kernel of a word or line is the band of its small letters across the text: for horizontal text from the top of an
// "x" to its base line.

namespace Velmora {

// The rectangles of the components that may be letters: those more than half as high as the highest one.
Vtl::CArray<CSRect> GetLetterRects(const Vtl::CArray<Vtl::CPtr<const CRasterComponent>>& components, bool isVertical);

// The part of the rectangle that lies in the kernel; when there is none, the whole rectangle.
CSRect CutToKernel(const CSRect& rect, bool isVertical, int kernelStart, int kernelEnd);

}
