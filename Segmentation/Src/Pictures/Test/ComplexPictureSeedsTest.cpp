/*
 * Checks the smallest picture size, the seeds that are found in small drawn pages, and the regions
 * that grow from them. A character of a drawing stands for a cell of 10 x 10 pixels, so the
 * expected rectangles can be read off the rows: columns 8 to 10 in rows 0 to 2 are {80, 0, 110,
 * 30}.
 */
#include "Pictures/ComplexPictureSeeds.h"

#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/PlacedPage.h"

using namespace Velmora;

namespace {

// At 100 dpi the smallest picture has 22 pixels, the greatest that this limit can be is 88.
struct CSeedsPage {
    explicit CSeedsPage(const std::vector<std::string>& rows)
        : Content(::Test::DrawPage(rows)),
          Page(Corvaine::IPageObjects::Create(Content)),
          Region(Image::CreateRegion(Content->GetPageRect()))
    {
    }

    // Has to be declared first, because the other two members are initialised from it.
    const Vtl::CPtr<CPageContent> Content;
    const Vtl::CPtr<Corvaine::IPageObjects> Page; // completes the content
    const CRegionPtr Region;
};

}

TEST(ComplexPictureSeeds, MinimalPictureSize)
{
    const CPageContent content({0, 0, 1000, 1000}, 300);
    // The size is a third of the region's shorter side, kept between two limits that grow with the
    // resolution. Here 90 / 3 = 30 is raised to 66; below, 300 / 3 = 100 stands, and 900 / 3 = 300
    // is cut to 266.
    EXPECT_EQ(CalculateMinimalPictureSize(content, *Image::CreateRegion({0, 0, 900, 90})), 66);
    EXPECT_EQ(CalculateMinimalPictureSize(content, *Image::CreateRegion({0, 0, 300, 900})), 100);
    EXPECT_EQ(CalculateMinimalPictureSize(content, *Image::CreateRegion({0, 0, 900, 900})), 266);
}

TEST(ComplexPictureSeeds, AreTooLargeForLetters)
{
    // The region is 120 pixels high: pictures have 40 pixels, seeds 20 and 30.
    const CSeedsPage page({"AAA ##  ###  ##", "    ##  ###  ##", "        ###    ", "BBBBBBB        ",
        "  ###          ", "               ", "  ###  CCC     ", "  ###          ", "  ###          ",
        "               ", "       |       ", "               "});
    const CComplexPictureSearchContext context(*page.Content, *page.Region);
    EXPECT_EQ(context.MinimalPictureSize, 40);
    // The two blocks of 30 x 30 pixels are seeds. The blocks of 20 x 20 and the bar of 30 x 10 are
    // too small.
    EXPECT_EQ(::Test::RectsOfAll(CreateComplexPictureSeeds(context)),
        (std::vector<CSRect>{{80, 0, 110, 30}, {20, 60, 50, 90}}));

    // Only the lower block lies in this half. The size limit changes with the region, too: 60 / 3
    // = 20 is raised to 22.
    const auto lowerHalf = Image::CreateRegion({0, 60, 150, 120});
    EXPECT_EQ(CreateComplexPictureSeeds({*page.Content, *lowerHalf}).Size(), 1);

    // A word that covers the picture takes it for text; an upright one doesn't.
    const auto cover = [&](const CSRect& rect) {
        // The words stay on the page from one call to the next, and the context was made before
        // them, so the search has to read the words anew.
        const Vtl::CPtr<CWordFragment> word = new CWordFragment(rect);
        word->TextQuality = CQuality(409);
        page.Content->WordFragments->Add(word);
        return CreateComplexPictureSeeds(context).Size();
    };
    // This word is 25 pixels wide and 30 high, thus upright, and both seeds remain. The next one
    // is 40 wide and takes the lower seed away.
    EXPECT_EQ(cover({20, 60, 45, 90}), 2);
    EXPECT_EQ(cover({20, 60, 60, 90}), 1);
}

TEST(ComplexPictureSeeds, RegionsCloseSmallGaps)
{
    // The strokes of a seed grow together over less than 32 points, 44 pixels.
    const CSeedsPage page(
        {"####  ########", "|  |  |      |", "|  |  |      |", "|  |  |      |", "|  |  |      |", "+--+  +------+"});
    const auto regions = CreateComplexPictureSeedRegions({*page.Content, *page.Region});
    ASSERT_EQ(regions.Size(), 2);
    // The upright strokes of the left frame are 30 pixels apart, so its inside is filled. Those of
    // the right frame are 70 apart, and its middle stays open.
    EXPECT_TRUE(regions[0]->ContainsRect({10, 10, 30, 50}));
    EXPECT_FALSE(regions[1]->IntersectsRect({70, 20, 130, 40}));
}

// Above a single row it is more than half of the table.
TEST(ComplexPictureSeeds, LightTextTellsTheHeadOfATableFromAPicture)
{
    for (const bool isLight : {false, true}) {
        SCOPED_TRACE(isLight);
        const CSeedsPage page({"###############", "###############", "###############", "+------+------+",
            "|      |      |", "+------+------+"});
        // One word for each of the two columns, both inside the dark band, which is 30 of the
        // table's 60 pixels high.
        for (const int left : {20, 90}) {
            const Vtl::CPtr<CWordFragment> word = new CWordFragment(CSRect(left, 10, left + 30, 20));
            word->TextQuality = CQuality::BestQuality;
            word->IsInverted = isLight;
            page.Content->WordFragments->Add(word);
        }
        EXPECT_EQ(CreateComplexPictureSeeds({*page.Content, *page.Region}).Size(), isLight ? 0 : 1);
    }
}

TEST(ComplexPictureSeeds, GridsAreNone)
{
    // In the last case there is no text to tell a head by, but the dark band is just 20 of 70
    // pixels high and stands above two rows, so it still belongs to the table.
    const struct {
        const char* what;
        std::vector<std::string> drawing;
        std::vector<CSRect> seeds;
    } cases[] = {
        {"beside a picture",
            {"+---+---+  ####", "|   |   |  ####", "+---+---+  ####", "|   |   |      ", "+---+---+      "},
            {{110, 0, 150, 30}}},
        {"around a picture",
            {"+------+------+", "|      |      |", "| ###  |      |", "| ###  |      |", "| ###  |      |",
                "|      |      |", "+------+------+"},
            {{20, 20, 50, 50}}},
        {"of a form, each row with fields of its own",
            {"+----+---------+", "|    |         |", "|    |         |", "+----+-----+---+", "|          |   |",
                "|          |   |", "+-------+--+---+", "|       |      |", "|       |      |", "+-------+------+"},
            {}},
        {"with a dark row",
            {"###############", "###############", "+------+------+", "|      |      |", "+------+------+",
                "|      |      |", "+------+------+"},
            {}},
    };
    for (const auto& [what, drawing, seeds] : cases) {
        SCOPED_TRACE(what);
        const CSeedsPage page(drawing);
        EXPECT_EQ(::Test::RectsOfAll(CreateComplexPictureSeeds({*page.Content, *page.Region})), seeds);
    }
}
