/*
 * Runs image operations and returns their results as new images or pixel counts. Geometric changes
 * share one path: parameters are filled in, ApplyAlgorithm creates the transformer by name and
 * runs it, and the image comes back through an out parameter. A border is a cut by a rectangle
 * larger than the image, and fitting is a stretch followed by a border, so a change to
 * CutImageByRegion reaches them all. Combining and counting use no transformer but walk the run
 * lists of the rows. Nothing is cached between calls.
 */
#include "Toolset/Src/Images/ImageWrapper.h"

#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora::ImageWrapper {

namespace {

int countRuns(const CSInterval* row)
{
    // The end is the terminator's place, so the terminator itself isn't counted.
    return static_cast<int>(Image::FindEndOfRuns(row) - row);
}

// Walks both lists once, so the runs of each must stand from left to right. A row run is dropped
// only when it ends before the current mask run; a long one stays for the next. Row [0, 10) with
// mask [2, 4) and [6, 12) gives 2 + 4 = 6.
int countCommonPixels(const CSInterval* row, const CSInterval* mask)
{
    int count = 0;
    for (; !Image::IsEndOfRuns(*mask); ++mask) {
        while (!Image::IsEndOfRuns(*row) && row->end <= mask->start)
            ++row;
        count += IntervalsCoverage(row, mask->start, mask->end);
    }
    return count;
}

}

Vtl::CPtr<Image::IImageServices> GetImageServices()
{
    return Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices");
}

Vtl::CPtr<Image::IImageTransformationServices> GetImageTransformationServices()
{
    return Vtl::CreateObject<Image::IImageTransformationServices>(u"Image.ImageTransformationServices");
}

CImagePtr CreateImageOfType(Image::TImageType type, int width, int height, int resolution)
{
    constexpr int rowAlignment = 4;
    const auto services = GetImageServices();
    if (type == Image::IT_BlackWhite)
        return services->CreateBWImage(width, height, resolution);
    if (type == Image::IT_Gray)
        return services->CreateGrayImage(width, height, resolution, rowAlignment);
    // Any type besides the two above ends up here as colour.
    return services->CreateColorImage(width, height, resolution, rowAlignment);
}

// The parameters pass as a plain IObject, so the compiler can't check that they suit the named
// transformer.
CImagePtr ApplyAlgorithm(Image::IImage& image, const Vtl::CUnicodeString& transformer,
    const Vtl::CPtr<Vtl::IObject>& params, const CConverterPtr& converter)
{
    CImagePtr result;
    Vtl::CreateObject<Image::IImageTransformer>(transformer)->Transform(result, &image, params, converter);
    return result;
}

CImagePtr CutImage(Image::IImage& image, const CSRect& rect, const CConverterPtr& converter)
{
    return CutImageByRegion(image, *Image::CreateRegion(rect), {}, converter);
}

CImagePtr CutImageByRegion(Image::IImage& image, const Image::IRegion& region, const Image::CImagePaintColor& fill,
    const CConverterPtr& converter)
{
    const auto params = Vtl::CreateObject<Image::ICutParams>(u"Image.CutParams");
    params->Region = region.Clone();
    params->Fill = fill;
    return ApplyAlgorithm(image, u"Image.CutTransformer", params, converter);
}

CImagePtr AddBorder(
    Image::IImage& image, const CBorder& border, const Image::CImagePaintColor& fill, const CConverterPtr& converter)
{
    Vtl::CheckInternal(std::min({border.Left, border.Top, border.Right, border.Bottom}) >= 0);
    // Coordinates don't change here, so the converter rightly gets no step.
    if (border == CBorder())
        return &image;
    // The origin stays at the image's corner, so left and top turn negative. Borders of 3, 2, 1
    // and 0 around 100 x 50 pixels give {-3, -2, 101, 50}, which is 104 x 52.
    const Vtl::CRect rect{
        -border.Left, -border.Top, image.GetWidth() + border.Right, image.GetHeight() + border.Bottom};
    return CutImageByRegion(image, *Image::CreateRegion(rect), fill, converter);
}

CImagePtr StretchImage(Image::IImage& image, Vtl::CSize size, const CConverterPtr& converter)
{
    const auto params = Vtl::CreateObject<Image::IStretchParams>(u"Image.StretchParams");
    params->Size = size;
    return ApplyAlgorithm(image, u"Image.StretchTransformer", params, converter);
}

CImagePtr FitImageIntoSize(
    Image::IImage& image, Vtl::CSize size, const Image::CImagePaintColor& fill, const CConverterPtr& converter)
{
    Vtl::CheckInternal(size.width > 0 && size.height > 0);
    // The smaller ratio lets both sides fit. As an exact fraction it brings the limiting side to
    // precisely the wanted length: 200 x 100 into 50 x 30 takes 1/4, not 3/10, and gives 50 x 25.
    const Vtl::rational scale =
        std::min(Vtl::rational(size.width, image.GetWidth()), Vtl::rational(size.height, image.GetHeight()));
    // A very thin image could round to nothing: 1000 x 1 into 100 x 100 would get a height of 0.
    const Vtl::CSize scaled{
        std::max(RoundRational(scale * image.GetWidth()), 1), std::max(RoundRational(scale * image.GetHeight()), 1)};
    // Neither is negative, since the scaled sides don't exceed the size. An odd pixel goes to the
    // right or bottom: 5 spare rows become 2 above and 3 below.
    const int spareWidth = size.width - scaled.width, spareHeight = size.height - scaled.height;
    const CBorder border{spareWidth / 2, spareHeight / 2, (spareWidth + 1) / 2, (spareHeight + 1) / 2};
    // The converter gets the stretch first and then the shift by the border, in the order in which
    // the pixels move.
    return AddBorder(*StretchImage(image, scaled, converter), border, fill, converter);
}

CImagePtr PaintRegions(Image::IImage& image, const Image::IRegion& region, const Image::CImagePaintColor& fill)
{
    const auto params = Vtl::CreateObject<Image::IPaintingParams>(u"Image.PaintingParams");
    params->Regions = Vtl::CreateObject<Image::IPaintRegions>(u"Image.PaintRegions");
    params->Regions->Items.Add({region.Clone(), fill});
    return ApplyAlgorithm(image, u"Image.PaintingTransformer", params);
}

CImagePtr ConvertToGray(Image::IImage& image)
{
    return ApplyAlgorithm(image, u"Image.ColorityConversionToGrayTransformer", {});
}

CImagePtr TransposeBWImage(Image::IImage& image)
{
    return ApplyAlgorithm(image, u"Image.BWImageTransposingTransformer", {});
}

CImagePtr CombineBWImagesByRows(Image::IImage& a, Image::IImage& b)
{
    const int resolution = GetImageResolution(a.GetInfo());
    // Rows of b are read up to the height of a, and the result takes its resolution from a.
    Vtl::CheckInternal(GetImageSize(a) == GetImageSize(b) && GetImageResolution(b.GetInfo()) == resolution);
    const auto readerOfA = QueryRleImageReader(a), readerOfB = QueryRleImageReader(b);
    CImagePtr result = CreateImageOfType(Image::IT_BlackWhite, a.GetWidth(), a.GetHeight(), resolution);
    const auto writer = Vtl::CheckedCast<Image::IRLEImageWriter>(result->GetWriter());
    for (int y = 0; y < a.GetHeight(); ++y) {
        const CSInterval* const rowOfA = readerOfA->GetRow(y);
        const CSInterval* const rowOfB = readerOfB->GetRow(y);
        // A union never has more runs than both rows together. It has fewer where they touch: [0,
        // 5) and [8, 10) with [4, 9) make the single run [0, 10).
        CSInterval* const row = writer->GetRowBuffer(countRuns(rowOfA) + countRuns(rowOfB));
        writer->SetRowEnd(Image::CombineRuns<Image::SO_Unite>(rowOfA, rowOfB, row));
        writer->CloseRow();
    }
    return result;
}

int CountBlackPixels(Image::IImage& image)
{
    return CountBlackPixelsInRect(image, CSRect(GetImageRect(image)));
}

int CountBlackPixelsInRect(Image::IImage& image, const CSRect& rect)
{
    const auto reader = QueryRleImageReader(image);
    int count = 0;
    // The rectangle isn't clipped to the image, so this relies on GetRow giving rows without runs
    // above and below it.
    for (int y = rect.top; y < rect.bottom; ++y)
        count += IntervalsCoverage(reader->GetRow(y), rect.left, rect.right);
    return count;
}

int CountBlackPixelsInRegion(Image::IImage& image, const Image::IRegion& region)
{
    const auto reader = QueryRleImageReader(image);
    const Vtl::CRect bounds = region.GetBoundingRect();
    int count = 0;
    for (int y = bounds.top; y < bounds.bottom; ++y)
        count += countCommonPixels(reader->GetRow(y), region.GetRow(y));
    return count;
}

}
