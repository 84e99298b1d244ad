#pragma once

#include "Platform/Image/ImageServices.h"
#include "Platform/Image/Transformers.h"

// The image library's services and transformers as plain functions.

namespace Velmora::ImageWrapper {

using CImagePtr = Vtl::CPtr<Image::IImage>;

Vtl::CPtr<Image::IImageServices> GetImageServices();
Vtl::CPtr<Image::IImageTransformationServices> GetImageTransformationServices();

CImagePtr CreateImageOfType(Image::TImageType type, int width, int height, int resolution); // white

// The following make a new image and leave the source as it is. A converter, unless it is null, gets the steps that
// lead from the coordinates of the source to those of the result. The fill {} is white.

using CConverterPtr = Vtl::CPtr<Image::ICompoundCoordinatesConverter>;

// Any transformer, by its registry name.
CImagePtr ApplyAlgorithm(Image::IImage& image, const Vtl::CUnicodeString& transformer,
    const Vtl::CPtr<Vtl::IObject>& params, const CConverterPtr& converter = {});

// What reaches beyond the image is white.
CImagePtr CutImage(Image::IImage& image, const CSRect& rect, const CConverterPtr& converter = {});
// The region's bounding rectangle, filled where region or image end.
CImagePtr CutImageByRegion(Image::IImage& image, const Image::IRegion& region, const Image::CImagePaintColor& fill,
    const CConverterPtr& converter = {});

struct CBorder {
    int Left = 0, Top = 0, Right = 0, Bottom = 0; // pixels, not negative
    bool operator==(const CBorder&) const = default;
};

// Without any border, the result is the image itself.
CImagePtr AddBorder(Image::IImage& image, const CBorder& border, const Image::CImagePaintColor& fill,
    const CConverterPtr& converter = {});

// The resolution stays.
CImagePtr StretchImage(Image::IImage& image, Vtl::CSize size, const CConverterPtr& converter = {});
// As large as the size allows with its proportions, in the middle of a border. Neither image nor size may be empty.
CImagePtr FitImageIntoSize(
    Image::IImage& image, Vtl::CSize size, const Image::CImagePaintColor& fill, const CConverterPtr& converter = {});

CImagePtr PaintRegions(Image::IImage& image, const Image::IRegion& region, const Image::CImagePaintColor& fill);
CImagePtr ConvertToGray(Image::IImage& image);

// The rest is for black-and-white images.

CImagePtr TransposeBWImage(Image::IImage& image);
// Black where either is. Both have the same size and resolution.
CImagePtr CombineBWImagesByRows(Image::IImage& a, Image::IImage& b);

// Around the image all is white.
int CountBlackPixels(Image::IImage& image);
int CountBlackPixelsInRect(Image::IImage& image, const CSRect& rect);
int CountBlackPixelsInRegion(Image::IImage& image, const Image::IRegion& region);

}
