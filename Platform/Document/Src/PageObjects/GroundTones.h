#pragma once

#include "Platform/Document/Src/PageObjects/InkPieces.h"

namespace Velmora::PageObjects {

// Whether a dark piece of ink is a photograph and no tinted ground, by its part in the rectangle. The image shows the
// darkness of the page.
bool IsPhotograph(const Vtl::CPtr<Image::IImage>& gray, const CPageInk& ink, int piece, const CSRect& rect);

}
