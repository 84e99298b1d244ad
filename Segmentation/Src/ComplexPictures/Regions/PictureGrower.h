#pragma once

#include "ComplexPictures/Regions/PictureSupply.h"

namespace Velmora {

// Lets a picture grow from a seed over all that belongs to it.
class CPictureGrower {
public:
    explicit CPictureGrower(const CPicturesPage& page) : page(page), supply(page) {} // lent

    // The seed is a connected part of the analysed region. So is the picture, and it holds the seed.
    // The former picture is the one that grows anew from a larger seed.
    CComplexPictureRegion Grow(const Image::IRegion& seed, const CComplexPictureRegion& former = {});

private:
    bool growOnce(CGrowingPicture& growing);
    bool fillBays(CComplexPictureRegion& picture) const;
    void clipToAnalysedRegion(CComplexPictureRegion& picture, const Image::IRegion& seed) const;

    const CPicturesPage& page;
    CPictureSupply supply;
};

}
