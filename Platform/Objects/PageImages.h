#pragma once

#include "Platform/Image/Image.h"
#include "Platform/Objects/RasterComponent.h"

namespace Velmora {

class CExtendedRleImageData : public Vtl::CFastObject {
public:
    const CRasterComponent* const* GetLine(int y) const;              // one owner a run, in run order
    void AddLine(const Vtl::CArray<const CRasterComponent*>& owners); // rows 0, 1, 2 …
};
class CExtendedRleImage : public Vtl::CFastObject {
public:
    CExtendedRleImage(const Vtl::CPtr<Image::IImage>& image, const Vtl::CPtr<const CExtendedRleImageData>& data);
    const Vtl::CPtr<Image::IImage>& GetImage() const; // black-and-white
    const CExtendedRleImageData& GetData() const;
    Vtl::CPtr<Image::IImage> CreateImage(
        const CSRect& rect, const Vtl::CArray<Vtl::CPtr<const CRasterComponent>>& components) const;
};
class CGradientRleImage : public Vtl::CFastObject {
public:
    explicit CGradientRleImage(const Vtl::CPtr<Image::IImage>& image);
    const Vtl::CPtr<Image::IImage>& GetImage() const; // black-and-white, never null
};
class CProbabilityImage : public Vtl::CFastObject { // values 0 to 255 in cells of 8 x 8 pixels
public:
    CProbabilityImage(const CSRect& pageRect, int value);
    void SetValue(const CSRect& rect, int value); // cells that rect touches, never lowered
    Vtl::CPtr<Image::IRegion> ConvertFromExtractedObjectsToProbImage(const Image::IRegion& region, bool) const;
    double CalculateMeanPixelValue(const Image::IRegion& region) const;
    static double CalculateMeanBackgroundPixelValue(
        const Image::IRegion& region, const Vtl::CArray<const CProbabilityImage*>& images);
    void BuildProbabilityHistogram(
        const Image::IRegion& region, int threshold, bool perRow, Vtl::CArray<int>& histogram) const;
};

}
