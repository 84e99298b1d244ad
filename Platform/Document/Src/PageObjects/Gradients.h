#pragma once

#include "Platform/Document/Src/PageObjects/Page.h"
#include "Platform/Objects/PageContent.h"

namespace Velmora::PageObjects {

// Finds straight edges between two tones, horizontal and vertical ones. Edges that a rule or a line of words makes are
// left out: the content has these already. On a black-and-white page only solid black has edges.
Vtl::CArray<Vtl::CPtr<CGradientSeparator>> FindGradients(const CPage& page, const CPageContent& content);

using CEdgeImages = Vtl::CPtr<const CGradientRleImage>[2];
// Like the gradient images, but shows what is hardly darker than the paper, and only that: streets on a map, clouds.
// Null when the page has no pale ground.
void CreatePaleEdgeImages(const Vtl::CPtr<Image::IImage>& grayImage, CEdgeImages& images);

}
