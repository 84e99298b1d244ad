#pragma once

#include "Platform/Image/CoordinatesConverter.h"
#include "Platform/Image/Image.h"

#include <filesystem>

namespace Image {

// An image file that can't be used. Texts: its path, and the reason as a sentence.
extern const Vtl::CError ERR_BAD_IMAGE;

// The rows of a black-and-white image as they were when it was asked for.
class IRunLengthData : public virtual Vtl::IObject {
public:
    virtual int GetRowCount() const = 0;
    virtual const CSInterval* GetRows() const = 0; // all run lists, one after another
};

// Makes images and measures them. "Image.ImageServices"
class IImageServices : public virtual Vtl::IObject {
public:
    // New images are white. Rows are not padded: the alignment has no meaning.
    virtual Vtl::CPtr<IImage> CreateBWImage(int width, int height, int resolution) = 0;
    virtual Vtl::CPtr<IImage> CreateGrayImage(int width, int height, int resolution, int rowAlignment) = 0;
    virtual Vtl::CPtr<IImage> CreateColorImage(int width, int height, int resolution, int rowAlignment) = 0;

    // The first page of a PNG, JPEG, TIFF, BMP, PNM or other file that Leptonica reads, upright if the file says how
    // the camera was held. Files of 1 bit a pixel become black-and-white, other shades of gray a gray image; what is
    // transparent is laid on white.
    //
    // The resolution, unless 0, replaces that of the file; one below 72 counts as unknown, and that of a screen, too,
    // when the page would be longer than any paper. Then it is 300 dots per inch, unless that makes a card or a poster
    // of the page: it is taken to be as long as a letter instead. It is the same for both axes: images with other than
    // square pixels are stretched. Whatever is wrong with the file ends in ERR_BAD_IMAGE.
    virtual Vtl::CPtr<IImage> LoadImage(const std::filesystem::path& path, int resolution = 0) = 0;

    // For black-and-white images.
    virtual Vtl::CPtr<IRunLengthData> GetRunLengthData(const Vtl::CPtr<IImage>& image) = 0;
    virtual Vtl::CPtr<IRegion> CreateInkRegion(const Vtl::CPtr<IImage>& image) = 0; // the black pixels

    // The colour of each region on the colour image, or on the page image when there is none: the most frequent one
    // among similar colours, which for most regions is the background. It has no id when too few pixels are like it,
    // and is white without id when the region has no pixels on the image.
    virtual void GetRegionColors(const Vtl::CPtr<IImage>& colorImage, const Vtl::CPtr<IImage>& pageImage,
        const Vtl::CArray<Vtl::CPtr<IRegion>>& regions, Vtl::CArray<CImagePaintColor>& colors) = 0;
    virtual CImagePaintColor GetRegionStatistics(const Vtl::CPtr<IImage>& image, const IRegion& region) = 0;
};

// Makes new images of given ones. "Image.ImageTransformationServices"
class IImageTransformationServices : public virtual Vtl::IObject {
public:
    // The black pixels with white, or the edge of the image, above, below or beside them. For black-and-white images.
    virtual Vtl::CPtr<IImage> CreateContourImage(const Vtl::CPtr<IImage>& image) = 0;

    // Finds one threshold for the whole image, so that inverted zones and dark pictures stay solid. A black-and-white
    // image is returned as it is.
    virtual Vtl::CPtr<IImage> ConvertToBlackWhite(const Vtl::CPtr<IImage>& image) = 0;

    // Finds what is printed, whatever its tone and that of its ground: print is black on a white ground when it is
    // darker than the ground, white on a black one when it is lighter. Dark areas are black, uneven light is evened.
    virtual Vtl::CPtr<IImage> SeparateInk(const Vtl::CPtr<IImage>& image) = 0;

    // Exchanges black and white, in colour images each channel for itself.
    virtual Vtl::CPtr<IImage> Invert(const Vtl::CPtr<IImage>& image) = 0;

    // Moves the pixels of the image as a turn or a deskew does; the rest of the result is white.
    virtual Vtl::CPtr<IImage> Convert(const Vtl::CPtr<IImage>& image, const ICoordinatesConverter& turnOrDeskew) = 0;
};

}
