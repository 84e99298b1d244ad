#pragma once

#include "Platform/Objects/PageContent.h"

namespace Velmora::PageObjects {

// Finds what is drawn on a page whose other objects and images are there. Without its gray image, which may be null,
// pale drawings stay unseen.
void AddDrawnComponents(CPageContent& content, const Vtl::CPtr<Image::IImage>& grayImage);

}
