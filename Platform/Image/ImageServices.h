#pragma once

#include "Platform/Image/CoordinatesConverter.h"
#include "Platform/Image/Image.h"

#include <filesystem>

namespace Image {

extern const Vtl::CError ERR_BAD_IMAGE;

class IRunLengthData : public virtual Vtl::IObject {
public:
    virtual int GetRowCount() const = 0;
    virtual const CSInterval* GetRows() const = 0; // all run lists, one after another
};

class IImageServices : public virtual Vtl::IObject { // "Image.ImageServices"
public:
    virtual Vtl::CPtr<IImage> CreateBWImage(int width, int height, int resolution) = 0;
    virtual Vtl::CPtr<IImage> CreateGrayImage(int width, int height, int resolution, int rowAlignment) = 0;
    virtual Vtl::CPtr<IImage> CreateColorImage(int width, int height, int resolution, int rowAlignment) = 0;
    virtual Vtl::CPtr<IRunLengthData> GetRunLengthData(const Vtl::CPtr<IImage>& image) = 0;
    virtual Vtl::CPtr<IRegion> CreateInkRegion(const Vtl::CPtr<IImage>& image) = 0; // the black pixels
    virtual void GetRegionColors(const Vtl::CPtr<IImage>& colorImage, const Vtl::CPtr<IImage>& pageImage,
        const Vtl::CArray<Vtl::CPtr<IRegion>>& regions, Vtl::CArray<CImagePaintColor>& colors) = 0;
    virtual CImagePaintColor GetRegionStatistics(const Vtl::CPtr<IImage>& image, const IRegion& region) = 0;
    virtual Vtl::CPtr<IImage> LoadImage(const std::filesystem::path& path, int resolution = 0) = 0; // for hosts
};

class IImageTransformationServices : public virtual Vtl::IObject { // "Image.ImageTransformationServices"
public:
    virtual Vtl::CPtr<IImage> CreateContourImage(const Vtl::CPtr<IImage>& image) = 0;
    // for the document layer (turned, mirrored, deskewed and inverted pages)
    virtual Vtl::CPtr<IImage> ConvertToBlackWhite(const Vtl::CPtr<IImage>& image) = 0;
    virtual Vtl::CPtr<IImage> Invert(const Vtl::CPtr<IImage>& image) = 0;
    virtual Vtl::CPtr<IImage> Convert(const Vtl::CPtr<IImage>& image, const ICoordinatesConverter& turnOrDeskew) = 0;
};

}
