#pragma once

#include "Platform/Objects/PageContent.h"

#include <optional>

namespace Velmora {

// Finds the objects of a page on its image: words, rules, rows of dots, gaps between columns, dark areas with light
// text. It works on black and white; a gray image adds the edges between tones. Src/PageObjects has a source file for
// each step.
class CPageObjectsBuilder {
public:
    // What Build takes: a black-and-white image as it is, another one with its light evened.
    static Vtl::CPtr<Image::IImage> CreateBlackWhiteImage(const Vtl::CPtr<Image::IImage>& image);

    // By how many degrees CreateDeskew must turn the page to set its lines upright; 0 when they show no skew.
    static double FindSkew(const Vtl::CPtr<Image::IImage>& blackWhite);

    // Both images have the same size and resolution; the gray one may be null. The language group may be -1: unknown.
    // The skew is looked for unless it is given; a page that was deskewed has none, but bears its marks.
    static Vtl::CPtr<CPageContent> Build(const Vtl::CPtr<Image::IImage>& blackWhite,
        const Vtl::CPtr<Image::IImage>& grayImage, int languageGroup, std::optional<double> skew = std::nullopt,
        bool wasDeskewed = false);
};

}
