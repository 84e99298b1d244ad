#pragma once

#include "Platform/Image/Image.h"
#include "Platform/Image/Region.h"

namespace Velmora::PageObjects {

// The sheet on a gray or black-and-white scan that also shows the scanner's dark lid, or whatever lay behind the sheet,
// along two of its sides or more. Null: there is nothing but the sheet.
Vtl::CPtr<Image::IRegion> FindSheet(const Vtl::CPtr<Image::IImage>& scan);

}
