/*
 * Checks the shapes of page objects, the order in which drawn objects are stored, the search for
 * vertical words in a region and the limits of a page. Drawn pages use one character for a cell of
 * 10 by 10 pixels. The order matters because searches rely on it, so whole lists are compared, not
 * just their members.
 */
#include "Platform/Objects/PageContent.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::DrawPage;
using Vtl::CPtr;

TEST(ShapedObject, PlainRectanglesAreNoShape)
{
    CTextureArea area(CSRect(0, 0, 10, 10));
    EXPECT_FALSE(area.HasShape());
    EXPECT_EQ(area.GetRegion()->GetBoundingRect(), area.GetRect());

    const auto region = Image::CreateRegion(area.GetRect());
    // The area goes on using this very region: the rectangle subtracted below changes the area's
    // shape without another assignment.
    area.OwnRegion = region;
    EXPECT_FALSE(area.HasShape());
    region->SubtractRect({0, 0, 5, 5});
    EXPECT_TRUE(area.HasShape());
    // The cut-out quarter takes 25 of the 100 pixels.
    EXPECT_EQ(area.GetRegion()->GetArea(), 75);
}

// Searches stop at the first object that begins too low.
TEST(DrawnPage, ObjectsStandByTopThenLeft)
{
    // The two '#' stand one above the other and make a single picture 20 pixels high.
    const auto page = DrawPage({". A -- #", //
        "B|  .  #"});
    const auto rectsOf = [](const auto& objects) {
        std::vector<CSRect> rects;
        for (const auto& object : *objects)
            rects.push_back(object->GetRect());
        return rects;
    };
    const CSRect a(20, 0, 30, 10), b(0, 10, 10, 20), picture(70, 0, 80, 20), mark(3, 6, 7, 10),
        secondMark(43, 16, 47, 20);
    const CSRect across(40, 4, 60, 6), down(14, 10, 16, 20);
    // Marks are listed among the words and again among the components that aren't text, whereas
    // the lines are no words.
    EXPECT_EQ(rectsOf(page->WordFragments), std::vector({a, picture, mark, b, secondMark}));
    EXPECT_EQ(rectsOf(page->RasterComponents), std::vector({a, picture, across, mark, b, down, secondMark}));
    EXPECT_EQ(rectsOf(page->NonTextComponents), std::vector({picture, across, mark, down, secondMark}));
}

TEST(PageContent, GetVertWordFragments)
{
    const CPtr<CPageContent> content = new CPageContent(CSRect(0, 0, 100, 100), 300);
    // The first word has half of its width in the upright stroke of the L. The other two lie
    // within its bounding rectangle but touch neither stroke, so a search by that rectangle alone
    // would find too many.
    for (const CSRect& rect : {CSRect(0, 0, 10, 50), CSRect(40, 40, 50, 60), CSRect(80, 0, 90, 50)})
        content->VertWordFragments->Add(new CWordFragment(rect));
    // An L that leaves out the middle of its bounding rectangle.
    const auto region = Image::CreateRegionFromRects({{5, 0, 10, 100}, {0, 90, 100, 100}});
    const auto found = content->GetVertWordFragments(*region);
    ASSERT_EQ(found->Size(), 1);
    EXPECT_EQ((*found)[0], (*content->VertWordFragments)[0]);
}

TEST(PageContent, RefusesPagesThatDontFit)
{
    // Each call has one value out of range and the other one acceptable, so each limit is checked
    // by itself.
    EXPECT_EQ(ThrownError([] { CPageContent({0, 0, 40000, 100}, 300); }), "InternalError");
    EXPECT_EQ(ThrownError([] { CPageContent({0, 0, 100, 100}, 71); }), "InternalError");
}
