/*
 * Checks two image preprocessors, created by their registered names, on an image whose left half
 * is black. Both tests run over black-and-white, gray and color input and read single pixels of
 * the result as darkness, 0 for white and 255 for black. The first follows the scaling and the
 * converter that records it, the second the contours.
 */
#include "Platform/Classification/ImagePreprocessor.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Images/ImageWrapper.h"

#include <gtest/gtest.h>

namespace Velmora {

using namespace ImageWrapper;

namespace {

CImagePtr process(const Vtl::CUnicodeString& preprocessor, const CImagePtr& image, const CConverterPtr& converter)
{
    CImagePtr result;
    Vtl::CreateObject<IImagePreprocessor>(preprocessor)->Process(result, image, converter);
    return result;
}

// A black image of 200 x 100 pixels, white from column 100 on.
CImagePtr createImage(Image::TImageType type)
{
    return PaintRegions(*CreateImageOfType(type, 200, 100, 100), *Image::CreateRegion({0, 0, 100, 100}),
        {.Blue = 0, .Green = 0, .Red = 0, .Darkness = 255, .Light = 0, .ColorId = 0});
}

// The cast asks for a gray reader, so the result has to be gray even when the input is
// black-and-white or color.
int getDarkness(const CImagePtr& image, int x, int y)
{
    return Vtl::CheckedCast<Image::IGrayImageReader>(image->GetReader())->GetRow(y)[x];
}

}

TEST(ChartArcImagePreprocessors, FitTheImageIntoTheMiddle)
{
    for (const Image::TImageType type : {Image::IT_BlackWhite, Image::IT_Gray, Image::IT_Color}) {
        const auto converter =
            Vtl::CreateObject<Image::ICompoundCoordinatesConverter>(u"Image.CompoundCoordinatesConverter");
        const CImagePtr image = process(u"Velmora.ScalingChartArcImagePreprocessor", createImage(type), converter);
        // The scale is 50 / 200 = 1/4, so 100 rows become 25. Of the 25 rows left over 12 go
        // above, and the image takes rows 12 to 36.
        EXPECT_EQ(GetImageSize(*image), Vtl::CSize(50, 50));
        EXPECT_EQ(getDarkness(image, 10, 11), 0);
        EXPECT_EQ(getDarkness(image, 10, 12), 255);
        EXPECT_EQ(getDarkness(image, 10, 36), 255);
        EXPECT_EQ(getDarkness(image, 10, 37), 0);
        EXPECT_EQ(getDarkness(image, 40, 25), 0);
        Vtl::CRect rect{0, 0, 200, 100};
        converter->ConvertForward(rect);
        EXPECT_EQ(rect, Vtl::CRect(0, 12, 50, 37));
    }
}

TEST(ChartArcImagePreprocessors, ContoursLieWhereTheDarknessJumps)
{
    for (const Image::TImageType type : {Image::IT_BlackWhite, Image::IT_Gray, Image::IT_Color}) {
        const CImagePtr image = process(u"Velmora.ContourizingChartArcImagePreprocessor", createImage(type), nullptr);
        EXPECT_EQ(GetImageSize(*image), Vtl::CSize(50, 50));
        EXPECT_EQ(getDarkness(image, 10, 25), 0); // inside the black half
        // Column 100 comes to 25 after scaling. The contour may fall on either side of this edge,
        // so the sum of both pixels is tested.
        EXPECT_GT(getDarkness(image, 24, 25) + getDarkness(image, 25, 25), 0);
        EXPECT_EQ(getDarkness(image, 40, 25), 0);
    }
}

}
