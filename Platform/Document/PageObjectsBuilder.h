#pragma once

#include "Platform/Objects/PageContent.h"

namespace Velmora {

class CPageObjectsBuilder {
public:
    // The source's black-and-white image; a gray or colour one is evened and binarised.
    static Vtl::CPtr<Image::IImage> CreateBlackWhiteImage(const Vtl::CPtr<Image::IImage>& image);
    static double FindSkew(const Vtl::CPtr<Image::IImage>& blackWhite); // degrees, for CreateDeskew; 0: none found
    // grayImage may be null
    static Vtl::CPtr<CPageContent> Build(
        const Vtl::CPtr<Image::IImage>& blackWhite, const Vtl::CPtr<Image::IImage>& grayImage, int languageGroup);
};

}
