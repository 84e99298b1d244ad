/*
 * Checks which raster images of a page become background pictures when no block of the layout has
 * them yet. A test first places fragments on the page, cuts the region and fills the layout, and
 * then calls run(), which lets the adder work once and returns just the new pictures. An image can
 * be left out because a block already holds it, because its area is covered, or because it leaves
 * the analysed region.
 */
#include "FoundLayout/SkippedXRasterImagesAdder.h"

#include "FoundLayout/Test/DocumentImage.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

namespace Velmora {
namespace {

using ::Test::CDocumentImage, ::Test::CDocumentImagePtr, ::Test::SetOfImages;
using CPictures = std::vector<std::pair<CSRect, std::vector<int>>>; // each with the keys of its images

class SkippedXRasterImagesAdder : public testing::Test {
protected:
    ::Test::CPlacedPage page;
    CFoundLayout layout;

    // Gives the fragment one raster item for each image, in the order passed. The caller may still
    // set OwnRegion on the returned fragment, as long as that happens before run().
    Vtl::CPtr<CWordFragment> addFragment(
        const CSRect& rect, const std::vector<CDocumentImagePtr>& images, bool isVertical = false)
    {
        const Vtl::CPtr<CXObjectInfo> info = new CXObjectInfo;
        for (const CDocumentImagePtr& image : images) {
            const Vtl::CPtr<CXRasterImageObjectInfo> item = new CXRasterImageObjectInfo;
            item->Image = image;
            info->Items.Add(item);
        }
        const Vtl::CPtr<CWordFragment> fragment = new CWordFragment(rect);
        fragment->XInfo = info;
        fragment->IsVertical = isVertical;
        (isVertical ? page.Content->VertWordFragments : page.Content->WordFragments)->Add(fragment);
        return fragment;
    }

    // What the adder appends to the root.
    CPictures run()
    {
        const CFoundBlocks& blocks = layout.Root->GetChildren();
        // Taken before the adder runs, since blocks refers to the live list, which grows. Blocks
        // that the test put in itself are thus neither cast to pictures nor reported.
        const int oldCount = blocks.Size();
        CSkippedXRasterImagesAdder(*page.Create(), *page.Region).Add(layout);

        CPictures pictures;
        for (int i = oldCount; i < blocks.Size(); ++i) {
            const auto picture = Vtl::CheckedCast<CFoundPictureBlock>(blocks[i]);
            EXPECT_TRUE(picture->IsBackground);
            pictures.push_back({picture->GetRect(), {}});
            for (const AuxInfo::IDocumentImage* image : picture->DocumentImages)
                pictures.back().second.push_back(static_cast<int>(image->GetKey()));
        }
        return pictures;
    }
};

TEST_F(SkippedXRasterImagesAdder, UnclaimedFragmentsBecomePictures)
{
    const CDocumentImagePtr claimed = new CDocumentImage(1);
    addFragment({0, 0, 50, 50}, {claimed});
    // Added before the horizontal fragment below, yet its picture comes after that one's:
    // horizontal fragments go first.
    addFragment({60, 0, 80, 50}, {new CDocumentImage(4)}, /*isVertical*/ true);
    addFragment({100, 0, 150, 50}, {new CDocumentImage(2), new CDocumentImage(3)});
    page.AddWord({200, 0, 250, 20});
    const Vtl::CPtr<CFoundContainerBlock> nested = new CFoundContainerBlock;
    // The claim goes by the image and not by the area: this block covers only a corner of the 50
    // by 50 fragment. It is nested to show that claims below the top level count as well.
    nested->AddBlock(
        new CFoundPictureBlock(Image::CreateRegion({0, 0, 10, 10}), {.DocumentImages = SetOfImages({claimed})}));
    layout.Root->AddBlock(nested);
    layout.Root->AddBlock(new CFoundTextBlock(Image::CreateRegion({90, 0, 300, 100}))); // text covers no picture

    EXPECT_EQ(run(), (CPictures{{{100, 0, 150, 50}, {2, 3}}, {{60, 0, 80, 50}, {4}}}));
}

TEST_F(SkippedXRasterImagesAdder, WhatIsWhollyCoveredIsSkipped)
{
    layout.Root->AddBlock(new CFoundChartBlock(Image::CreateRegion({500, 0, 600, 100})));
    addFragment({0, 0, 100, 100}, {new CDocumentImage(1)});
    addFragment({500, 0, 550, 50}, {new CDocumentImage(2)});  // by the chart
    addFragment({50, 50, 100, 100}, {new CDocumentImage(3)}); // by the first one
    // One pixel column, from 100 to 101, sticks out of the first picture, and that is enough to
    // keep the whole fragment.
    addFragment({50, 60, 101, 100}, {new CDocumentImage(4)});
    // The first picture covers it up to 100 and the fourth from 50 to 101, so neither would do
    // alone.
    addFragment({40, 70, 101, 90}, {new CDocumentImage(5)}); // by two together

    EXPECT_EQ(run(), (CPictures{{{0, 0, 100, 100}, {1}}, {{50, 60, 101, 100}, {4}}}));
}

TEST_F(SkippedXRasterImagesAdder, TheShapeMustLieInTheAnalysedRegion)
{
    page.Region->SubtractRect({50, 50, 250, 100});
    // The bounding rectangle overlaps the hole, but this L-shape goes around it.
    addFragment({0, 0, 100, 100}, {new CDocumentImage(1)})->OwnRegion =
        CreateRegionFromSRects({{0, 0, 100, 50}, {0, 50, 50, 100}});
    // The hole takes its part from 200 to 250 below 50. Such a fragment is dropped whole, not
    // clipped.
    addFragment({200, 0, 300, 100}, {new CDocumentImage(2)});

    EXPECT_EQ(run(), (CPictures{{{0, 0, 100, 100}, {1}}}));
    // The picture keeps the L-shape: 100 * 50 + 50 * 50 = 7500, where the rectangle would give
    // 10000.
    EXPECT_EQ(layout.GetBlocks()[0]->GetRegion().GetArea(), 7500);
}

TEST_F(SkippedXRasterImagesAdder, FragmentOfSeveralPartsGivesAPictureForEach)
{
    // It is not known here which image belongs to which part, so both pictures carry both keys.
    addFragment({0, 0, 100, 40}, {new CDocumentImage(1), new CDocumentImage(2)})->OwnRegion =
        CreateRegionFromSRects({{0, 0, 40, 40}, {60, 0, 100, 40}});

    EXPECT_EQ(run(), (CPictures{{{0, 0, 40, 40}, {1, 2}}, {{60, 0, 100, 40}, {1, 2}}}));
}

TEST_F(SkippedXRasterImagesAdder, PartlyClaimedFragmentGivesItsOtherImagesOneByOne)
{
    const CDocumentImagePtr claimed = new CDocumentImage(1, {0, 0, 100, 100});
    layout.Root->AddBlock(
        new CFoundChartBlock(Image::CreateRegion({0, 0, 90, 90}), {.DocumentImages = SetOfImages({claimed})}));
    // Lies within the chart's 90 by 90 region, so it is skipped although no block holds it.
    const CDocumentImagePtr covered = new CDocumentImage(2, {10, 10, 20, 20});
    // Reaches one pixel past the fragment's right edge at 1000, and gives no picture.
    const CDocumentImagePtr beyondPage = new CDocumentImage(3, {900, 0, 1001, 100});
    // As one image is claimed, the fragment's own rectangle is not used, and the others are judged
    // by the rectangles they bring along.
    addFragment({0, 0, 1000, 100}, {claimed, covered, beyondPage, new CDocumentImage(4, {100, 0, 200, 100})});

    EXPECT_EQ(run(), (CPictures{{{100, 0, 200, 100}, {4}}}));
}

}
}
