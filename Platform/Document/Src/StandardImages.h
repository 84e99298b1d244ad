#pragma once

#include "Platform/Objects/PageContent.h"

namespace Velmora::PageObjects {

// Makes what a page's content still lacks of the images that are always there: the page in black and white (a white
// one), its transposed copy and the probability images of the objects found. Call it when all objects are in place. The
// gray image may be null.
void AddStandardImages(CPageContent& content, const Vtl::CPtr<Image::IImage>& grayImage);

}
