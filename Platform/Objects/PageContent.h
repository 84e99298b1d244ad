#pragma once

#include "Platform/Objects/PageImages.h"
#include "Platform/Objects/Separators.h"
#include "Platform/Objects/WordFragment.h"
#include "Platform/Objects/Zones.h"

namespace Velmora {

class CPageContent : public virtual Vtl::IObject { // never null
public:
    CPageContent(const CSRect& pageRect, int resolution); // empty collections, null images
    int GetResolution() const;                            // dots per inch, both axes
    const CSRect& GetPageRect() const;                    // starts at (0, 0)

    // horizontal, vertical: the Parts' first and second set
    Vtl::CPtr<CBlackSeparators> BlackSeparators[2];
    Vtl::CPtr<CDottedSeparators> DottedSeparators[2];
    Vtl::CPtr<CGradientSeparators> GradientSeparators[2];
    Vtl::CPtr<CWhiteSeparators> WhiteSeparators[2];
    Vtl::CPtr<CInvertedZones> InvertedZones;
    Vtl::CPtr<CTextureAreas> TextureAreas;
    Vtl::CPtr<CWordFragments> WordFragments;
    Vtl::CPtr<CWordFragments> VertWordFragments;
    Vtl::CPtr<CWordFragments> PictureFragments;
    Vtl::CPtr<CWordFragments> TextLayerFragments[2];
    Vtl::CPtr<CRasterComponents> RasterComponents;
    Vtl::CPtr<CRasterComponents> NonTextComponents;
    Vtl::CPtr<CVectorDrawings> VectorDrawings;

    Vtl::CPtr<const CExtendedRleImage> ExtendedImage, InvertedExtendedImage;
    Vtl::CPtr<Image::IImage> TransposedImage;
    Vtl::CPtr<const CGradientRleImage> GradientImages[2];
    Vtl::CPtr<const CProbabilityImage> ProbabilityImages[3]; // text, pictures, tables

    Vtl::CPtr<CWordFragments> GetVertWordFragments(const Image::IRegion& region) const; // never null
};

}
