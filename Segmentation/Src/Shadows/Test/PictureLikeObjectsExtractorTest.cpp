#include "Shadows/Context/PictureLikeObjectsExtractor.h"

#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPlacedPage;

namespace {

// What the extractor finds on the page where text is 10 pixels high.
CPictureLikeObjects extract(const CPlacedPage& page, const Vtl::CPtr<const CLineFragments>& lines = new CLineFragments)
{
    const CPagePtr pageObjects = page.Create();
    return ExtractPictureLikeObjects(
        {*page.Region, pageObjects, *lines, *Vtl::CPtr<const CLineFragments>(new CLineFragments), *page.Content, 10});
}

std::vector<CSRect> getRects(const CPictureLikeObjects& found)
{
    std::vector<CSRect> rects;
    for (const CPictureLikeObject& object : found.Objects)
        rects.push_back(object.Rect);
    return rects;
}

}

TEST(PictureLikeObjectsExtractor, FindsFramesWithoutText)
{
    const CSRect frame(200, 100, 600, 400);
    CPlacedPage page;
    page.AddFrame(frame);
    EXPECT_EQ(getRects(extract(page)), std::vector{frame});

    // Four lines, each as long as 20 heights, weigh more than a picture may have.
    const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
    for (int top = 150; top < 350; top += 50)
        lines->Add(new CLineFragment(page.AddWord({250, top, 450, top + 10})));
    EXPECT_TRUE(extract(page, lines).Objects.empty());
}

// The larger one is sure enough that what lies in it is part of it.
TEST(PictureLikeObjectsExtractor, TakesFramesInAFrameForItsParts)
{
    const CSRect frame(200, 100, 700, 500);
    CPlacedPage page;
    page.AddFrame(frame);
    page.AddFrame({300, 200, 500, 350});
    EXPECT_EQ(getRects(extract(page)), std::vector{frame});
}
