#pragma once

#include "Platform/Image/Image.h"
#include "Platform/Objects/RasterComponent.h"

#include <vector>

// Images that come with the objects of a page. All lie in page coordinates.

namespace Velmora {

// Tells for each black run of an image which component it belongs to.
class CExtendedRleImageData : public Vtl::CFastObject {
public:
    void AddLine(const Vtl::CArray<const CRasterComponent*>& owners); // rows from the top
    int GetLinesCount() const { return lineStarts.Size(); }
    // The owners of the row's runs from left to right. Null for a row outside, which has no runs.
    const CRasterComponent* const* GetLine(int y) const;
    int GetRunsCount(int y) const; // for a binary search in the row

private:
    std::vector<const CRasterComponent*> owners; // not owned, one line after another
    Vtl::CArray<int> lineStarts;
};

// The page, or its light ink, in black and white, and the components that its runs belong to.
class CExtendedRleImage : public Vtl::CFastObject {
public:
    CExtendedRleImage(const Vtl::CPtr<Image::IImage>& image, const Vtl::CPtr<const CExtendedRleImageData>& data);

    const Vtl::CPtr<Image::IImage>& GetImage() const { return image; }
    const CExtendedRleImageData& GetData() const { return *data; }
    // A new image of the rectangle, with the ink of the given components only.
    Vtl::CPtr<Image::IImage> CreateImage(
        const CSRect& rect, const Vtl::CArray<Vtl::CPtr<const CRasterComponent>>& components) const;

private:
    Vtl::CPtr<Image::IImage> image;
    Vtl::CPtr<const CExtendedRleImageData> data;
};

// Black where neighbouring pixels differ much in darkness.
class CGradientRleImage : public Vtl::CFastObject {
public:
    explicit CGradientRleImage(const Vtl::CPtr<Image::IImage>& image);
    const Vtl::CPtr<Image::IImage>& GetImage() const { return image; } // never null

private:
    Vtl::CPtr<Image::IImage> image;
};

// How probably each place belongs to text, say, from 0 to 255, in cells of 8 x 8 pixels. It is 0 outside the page.
class CProbabilityImage : public Vtl::CFastObject {
public:
    CProbabilityImage(const CSRect& pageRect, int value); // the page starts at (0, 0)
    // Raises the cells that the rectangle touches to the value; higher ones stay.
    void SetValue(const CSRect& rect, int value);

    // The region as the questions below want it: a clone, since they take page coordinates.
    Vtl::CPtr<Image::IRegion> ConvertFromExtractedObjectsToProbImage(const Image::IRegion& region, bool) const;

    // The mean over the region's pixels, from 0 to 1; 0 for an empty region.
    double CalculateMeanPixelValue(const Image::IRegion& region) const;
    // The same for being nothing that any of the images tells of.
    static double CalculateMeanBackgroundPixelValue(
        const Image::IRegion& region, const Vtl::CArray<const CProbabilityImage*>& images);
    // For each row, or column, of the region's bounding rectangle: how many of the region's pixels reach the threshold.
    void BuildProbabilityHistogram(
        const Image::IRegion& region, int threshold, bool perRow, Vtl::CArray<int>& histogram) const;

private:
    int getValue(int x, int y) const;
    int sumRow(int y, int left, int right) const;

    int columns, rows; // of cells
    std::vector<unsigned char> cells;
};

}
