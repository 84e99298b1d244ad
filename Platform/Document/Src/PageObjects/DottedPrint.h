#pragma once

#include "Platform/Image/Image.h"

namespace Velmora::PageObjects {

// Needle printers draw letters with dots, which stand apart where the ribbon is light: each would be a speck. On such a
// page the dots of each letter are joined. Any other is returned as it is.
Vtl::CPtr<Image::IImage> JoinDotsOfLetters(const Vtl::CPtr<Image::IImage>& blackWhite);

}
