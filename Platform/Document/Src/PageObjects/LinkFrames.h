#pragma once

#include "Platform/Image/Image.h"

namespace Velmora::PageObjects {

// Viewers draw thin frames around the links of a page, tight around the words, so that those of neighbouring lines
// touch or cross each other and the letters. They tell nothing about the layout: the page is returned without them. One
// that has none is returned as it is, and so is Chinese and Japanese text, where characters look like them. For
// black-and-white and gray images.
Vtl::CPtr<Image::IImage> EraseLinkFrames(const Vtl::CPtr<Image::IImage>& image, int languageGroup);

}
