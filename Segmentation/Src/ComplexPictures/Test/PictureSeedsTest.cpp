/*
 * Checks which places of a page are seeds for pictures and which places count as text. Ink is
 * drawn as text or placed speck by speck, the seeds are compared by the rectangles around them in
 * the order in which they are found, and IsTextPlace is asked about one fixed place under
 * different words.
 */
#include "ComplexPictures/PictureSeeds.h"

#include "PageModels/Test/PrintedPage.h"
#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::MakeContext;

namespace {

std::vector<CSRect> findSeeds(const Vtl::CPtr<Corvaine::IPageObjects>& page)
{
    std::vector<CSRect> rects;
    for (const CRegionPtr& seed : FindPictureSeeds(MakeContext(page)))
        rects.push_back(GetRegionRect(*seed));
    return rects;
}

}

// At 100 dpi 32 points are 44 pixels.
TEST(PictureSeeds, AreInkWithoutTextAndPageEdges)
{
    // The ### runs down the whole left side and must give no seed.
    const std::string blank = "###                           ", larger = "###       ########            ",
                      smaller = "###       ####                ";
    const auto page = Corvaine::IPageObjects::Create(::Test::DrawPage(
        {blank, blank, larger, larger, larger, larger, blank, smaller, smaller, smaller, blank, blank}));
    // The pieces are drawn from 20 to 60 and from 70 to 100; each seed starts one pixel higher.
    EXPECT_EQ(findSeeds(page), (std::vector<CSRect>{{100, 19, 180, 60}, {100, 69, 140, 100}}));
}

TEST(PictureSeeds, AreHalftones)
{
    const auto addSpecks = [](const ::Test::CPlacedPage& page, const CSRect& place, int distance) {
        for (int y = place.top; y < place.bottom; y += distance) {
            for (int x = place.left; x < place.right; x += distance)
                page.Content->NonTextComponents->Add(new CRasterComponent({x, y, x + 1, y + 1}));
        }
    };
    ::Test::CPlacedPage page;
    addSpecks(page, {100, 100, 200, 200}, 4);
    addSpecks(page, {300, 100, 400, 200}, 8); // too far apart
    addSpecks(page, {500, 100, 530, 130}, 4); // too small an area
    // The last specks stand at 196 and are one pixel wide, so the seed ends at 197 and not at 200.
    EXPECT_EQ(findSeeds(page.Create()), (std::vector<CSRect>{{100, 100, 197, 197}}));
}

TEST(PictureSeeds, IsTextPlace)
{
    const CSRect place(100, 100, 200, 200);
    const struct {
        const char* what;
        // The same rectangle makes the place text with 384 but not with 383.
        std::vector<std::pair<CSRect, int>> words; // with their text qualities
        // Words over 60 of the 100 rows are enough, over 10 they are not. Half words and half
        // other ink is not text either.
        bool isText;
    } cases[] = {
        {"nothing", {}, false},
        {"a likely word all over it", {{{100, 100, 200, 200}, 384}}, true},
        {"one that is no word", {{{100, 100, 200, 200}, 383}}, false},
        {"words in most of it", {{{100, 100, 200, 130}, 1024}, {{100, 140, 200, 170}, 1024}}, true},
        {"a word in little of it", {{{100, 100, 200, 110}, 1024}}, false},
        {"as much ink as words", {{{100, 100, 200, 150}, 1024}, {{100, 150, 200, 200}, 0}}, false},
    };
    for (const auto& [what, words, isText] : cases) {
        SCOPED_TRACE(what);
        ::Test::CPlacedPage page;
        for (const auto& [rect, quality] : words)
            page.Add(rect, quality);
        EXPECT_EQ(IsTextPlace(MakeContext(page.Create()), place), isText);
    }
}
