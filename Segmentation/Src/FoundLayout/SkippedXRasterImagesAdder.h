#pragma once

#include "FoundLayout/FoundLayout.h"
#include "Platform/Document/PageObjects.h"

namespace Velmora {

// No picture of a source document shall be lost: those that no picture or chart block claims become background
// pictures, unless they reach out of the analysed region or such blocks cover them already.
class CSkippedXRasterImagesAdder {
public:
    // Both are lent. The region is in page coordinates.
    CSkippedXRasterImagesAdder(const Corvaine::IPageObjects& page, const Image::IRegion& analysedRegion)
        : page(page), analysedRegion(analysedRegion)
    {
    }

    // The new blocks go to the end of the root, in the order of the page's fragments.
    void Add(CFoundLayout& layout) const;

private:
    struct CCoverage;

    void addFragment(const CWordFragment& fragment, CCoverage& coverage, CFoundContainerBlock& root) const;
    void addPicture(const Image::IRegion& region, const CDocumentImages& images, CCoverage& coverage,
        CFoundContainerBlock& root) const;

    const Corvaine::IPageObjects& page;
    const Image::IRegion& analysedRegion;
};

}
