/*
 * Checks means and histograms of probability maps that store one value for a cell of 8 by 8
 * pixels. Values run from 0 to 255 and means from 0 to 1. Filling rounds a rectangle outwards to
 * whole cells, whereas reading weighs each cell by the pixels that the region covers.
 */
#include "Platform/Objects/PageImages.h"
#include "Platform/Vantle/Registry.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Vtl::CPtr;

TEST(ProbabilityImage, Means)
{
    CProbabilityImage text(CSRect(0, 0, 100, 40), 0), pictures(CSRect(0, 0, 100, 40), 51);
    text.SetValue(CSRect(7, 0, 9, 1), 255); // the cells from (0, 0) to (16, 8)
    text.SetValue(CSRect(0, 0, 8, 8), 102); // lowers nothing
    // What reaches beyond the page is cut off. The last cells may jut out over its edge, so the
    // corner region up to x = 104 is still filled completely.
    text.SetValue(CSRect(90, 30, 200, 99), 255);
    const CPtr<Image::IRegion> nothing = Image::CreateRegion({}), half = Image::CreateRegion({8, 0, 24, 8}),
                               corner = Image::CreateRegion({96, 32, 104, 40});
    EXPECT_EQ(text.CalculateMeanPixelValue(*nothing), 0);
    EXPECT_EQ(text.CalculateMeanPixelValue(*half), 0.5);
    // The left cell is all text and leaves no background. In the right one only the 51 of 255 for
    // pictures is taken away, which leaves 0.8.
    EXPECT_EQ(CProbabilityImage::CalculateMeanBackgroundPixelValue(*half, {&text, &pictures}), 0.4); // (0 + 0.8) / 2
    EXPECT_EQ(CProbabilityImage::CalculateMeanBackgroundPixelValue(*nothing, {&text}), 0);
    EXPECT_EQ(text.CalculateMeanPixelValue(*corner), 1);
    // Only 16 * 8 of the 32 * 16 pixels are on the page, and these are full.
    EXPECT_EQ(text.CalculateMeanPixelValue(*Image::CreateRegion({-16, -8, 16, 8})), 0.25) << "0 outside the page";
}

TEST(ProbabilityImage, BuildProbabilityHistogram)
{
    CProbabilityImage image(CSRect(0, 0, 100, 40), 0);
    image.SetValue(CSRect(0, 8, 16, 16), 100);
    image.SetValue(CSRect(0, 0, 8, 8), 99);
    // An L: 4 columns and 3 rows wide strokes around (4, 6).
    const CPtr<Image::IRegion> region = Image::CreateRegionFromRects({{4, 6, 8, 12}, {4, 9, 18, 12}});
    Vtl::CArray<int> histogram{7, 7, 7};
    image.BuildProbabilityHistogram(*region, 100, true, histogram);
    // One entry for each row from 6 to 11. Rows 6 and 7 hold 99, just below the threshold of 100;
    // from row 9 on, the columns 16 and 17 lie outside the filled cells, which leaves 12 of 14.
    // The old sevens are gone.
    EXPECT_EQ(histogram, Vtl::CArray<int>({0, 0, 4, 12, 12, 12}));
    image.BuildProbabilityHistogram(*region, 100, false, histogram);
    // Now one entry for each column from 4 to 17, counted over the rows 8 to 11.
    EXPECT_EQ(histogram, Vtl::CArray<int>({4, 4, 4, 4, 3, 3, 3, 3, 3, 3, 3, 3, 0, 0}));
    image.BuildProbabilityHistogram(*Image::CreateRegion({}), 100, true, histogram);
    EXPECT_TRUE(histogram.empty());
}
