#pragma once

#include "Entry/Segmentation.h"
#include "Host/Options.h"
#include "Host/ReaderLoader.h"
#include "Platform/Document/PageObjects.h"

// The way of a page from its image to its layout, as a host goes it.

namespace Host {

// The objects of a page that is askew or sideways are those of the upright one. Its layout is that of the image again.
Vtl::CPtr<Corvaine::IPageObjects> FindObjects(const Vtl::CPtr<Image::IImage>& page, const COptions& options);

Vtl::CPtr<Corvaine::ILayout> FindLayout(Velmora::ISegmentation& segmentation,
    const Vtl::CPtr<Corvaine::IPageObjects>& objects, const COptions& options, CReaderLoader& reader);

}
