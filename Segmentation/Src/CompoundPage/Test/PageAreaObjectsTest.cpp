/*
 * Checks which objects an area holds and what becomes of them when the area is only a part of the
 * page. Most tests place things on a page, let CCutPage build the objects of the whole and then of
 * each part, and compare the rectangles found by type. Others create a single object or fill an
 * area by hand, where only the clipping, the filter or the split itself is of interest. Rectangles
 * exclude their right and bottom edges.
 */
#include "CompoundPage/Areas/PageAreaObjectsBuilder.h"
#include "PageModels/Test/PrintedPage.h"
#include "Toolset/Test/PlacedPage.h"
#include "Toolset/Test/RuledTable.h"
#include "Toolset/Test/SourcePicture.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPlacedPage;
using Test::MakeContext;

namespace {

using CRects = std::vector<CSRect>;

// The area of a whole page, cut into parts.
struct CCutPage {
    CCutPage(const CDocumentModelContext& context, const CRegions& regions)
        : Context(context), Whole(context.GetRegion())
    {
        // The whole is filled before it is split, and the parts are filled once the split has made
        // them. Without regions the page stays whole and the loop finds no parts.
        BuildPageAreaObjects(Context, Whole);
        if (!regions.empty())
            Whole.Split(regions);
        for (const auto& part : Whole.GetParts())
            BuildPageAreaObjects(Context, *part);
    }
    CCutPage(const CPlacedPage& page, const CRegions& regions) : CCutPage(MakeContext(page.Create()), regions) {}

    const CPageArea& GetPart(int index) const { return *Whole.GetParts()[index]; }

    const CDocumentModelContext Context;
    CPageArea Whole;
};

CRects getRects(const CPageArea& area, TPageAreaObjectType type)
{
    return ::Test::RectsOfAll(area.GetObjects().GetObjects(type, area.GetRect()));
}

// A rectangle without its lower right quarter.
CRegionPtr createAngle(const CSRect& rect)
{
    const CRegionPtr region = Image::CreateRegion(rect);
    // Of {0, 0, 100, 100} this takes away {50, 50, 100, 100} and leaves an angle whose bounding
    // rectangle is still the full one.
    region->SubtractRect({GetCenterX(rect), GetCenterY(rect), rect.right, rect.bottom});
    return region;
}

}

// The rectangle is that of the piece within the area, and a shape exists only where this piece is
// no rectangle. The angle around {0, 0, 100, 100} lacks a quarter of the object, yet its arms keep
// the full extent. The one around {-40, 0, 80, 100} loses {20, 50, 80, 100}, which leaves the
// object the plain rectangle {20, 20, 80, 50}.
TEST(PageAreaObject, IsThePartInTheArea)
{
    const Vtl::CPtr<const CRectangularObject> place = new CRectangularObject({20, 20, 80, 80});
    const struct {
        const char* what;
        CRegionPtr area;
        CSRect rect;
        bool isInside, hasShape;
    } cases[] = {
        {"fills the area", Image::CreateRegion({20, 20, 80, 80}), {20, 20, 80, 80}, true, false},
        {"reaches out of it", Image::CreateRegion({0, 0, 50, 100}), {20, 20, 50, 80}, false, false},
        {"around a corner", createAngle({0, 0, 100, 100}), {20, 20, 80, 80}, false, true},
        {"in one arm of it", createAngle({-40, 0, 80, 100}), {20, 20, 80, 50}, false, false},
    };
    for (const auto& [what, area, rect, isInside, hasShape] : cases) {
        SCOPED_TRACE(what);
        const Vtl::CPtr<const CPageAreaObject> object = new CPageAreaObject(*place, *area);
        EXPECT_EQ(object->GetRect(), rect);
        EXPECT_EQ(object->IsInside(), isInside);
        EXPECT_EQ(object->HasShape(), hasShape);
    }
}

// Either measure is enough. The first line passes by its height of 10 in spite of quality 100, the
// second by quality 768 in spite of its height of 9, and the third misses both by one.
TEST(PageAreaObjects, SmallLinesCountIfTheyAreSurelyText)
{
    CPageArea area(Image::CreateRegion({0, 0, 500, 500}));
    CPlacedPage page;
    for (const auto& [height, quality] : {std::pair(10, 100), {9, 768}, {9, 767}}) {
        // Each line goes 20 pixels below the one before, counted from the lines that the area
        // already has.
        const int top = 20 * area.GetObjects().GetObjects(PAT_Line, area.GetRect()).Size();
        const Vtl::CPtr<const CLineFragment> line = new CLineFragment(page.Add({0, top, 50, top + height}, quality));
        area.AddPartOf(*line);
    }
    const CPageAreaObjects lines = area.GetObjects().GetObjects(
        AllPageAreaObjects, area.GetRect(), {.MinHeight = 10, .MinTextQuality = CQuality(768)});
    EXPECT_EQ(::Test::RectsOfAll(lines), (CRects{{0, 0, 50, 10}, {0, 20, 50, 29}}));
}

TEST(PageArea, ForgetsAllOfItsSplit)
{
    CPageArea area(Image::CreateRegion({0, 0, 100, 100}));
    // Asking for a split that was never made is an error, not an empty answer.
    EXPECT_EQ(ThrownError([&] { area.GetSplit(); }), "InternalError");
    area.Split({Image::CreateRegion({0, 0, 50, 100}), Image::CreateRegion({50, 0, 100, 100})}, {.IsVertical = true});
    EXPECT_EQ(&area.GetParts()[1]->GetRoot(), &area);

    area.DeleteSplit();
    // The second split is made without options. Were anything of the first one left, there would
    // be more than one part, or the split would still be vertical.
    area.Split({Image::CreateRegion({0, 0, 100, 50})});
    EXPECT_EQ(area.GetParts().Size(), 1);
    EXPECT_FALSE(area.GetSplit().IsVertical);
}

// Each line has a word in the columns 200 to 299 and one in 320 to 399.
TEST(PageAreaObjects, LinesAreCutBetweenWords)
{
    CPlacedPage page;
    // The line spans {200, 100, 400, 120}. A cut in the white between its words leaves the first
    // word whole. A cut at 350 runs through the second word, whose piece then becomes a line apart
    // from the intact word. An area that begins at 400 gets nothing, as the line ends there.
    page.AddLine(100);
    const struct {
        const char* what;
        CRegionPtr part;
        CRects lines;
    } cases[] = {
        {"the whole line", Image::CreateRegion({0, 0, 400, 600}), {{200, 100, 400, 120}}},
        {"up to the gap", Image::CreateRegion({0, 0, 310, 600}), {{200, 100, 300, 120}}},
        {"through a word", Image::CreateRegion({0, 0, 350, 600}), {{320, 100, 350, 120}, {200, 100, 300, 120}}},
        {"touched only", Image::CreateRegion({400, 0, 1000, 600}), {}},
    };
    for (const auto& [what, part, lines] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(getRects(CCutPage(page, {part}).GetPart(0), PAT_Line), lines);
    }

    // The area has both words, but not what lies between them.
    const CRegionPtr withGap = Image::CreateRegion({0, 0, 1000, 600});
    // The notch begins at 110, halfway down the line, so the upper half of the white still belongs
    // to the area. The line is parted nevertheless.
    withGap->SubtractRect({305, 110, 310, 600});
    EXPECT_EQ(
        getRects(CCutPage(page, {withGap}).GetPart(0), PAT_Line), (CRects{{200, 100, 300, 120}, {320, 100, 400, 120}}));
}

// Four lines of height 20 start at 100, 130, 160 and 190. The part that ends at 165 cuts the
// third, so its block keeps the first two and ends at 150. The part that ends at column 250 cuts
// all four and has no block. The parts may overlap, as each is judged by itself.
TEST(PageAreaObjects, TextBlocksKeepTheLinesInside)
{
    CPlacedPage page;
    for (int top = 100; top < 220; top += 30)
        page.AddLine(top);
    const CCutPage cut(page, {Image::CreateRegion({0, 0, 1000, 165}), Image::CreateRegion({0, 0, 250, 600})});
    EXPECT_EQ(getRects(cut.Whole, PAT_TextBlock), (CRects{{200, 100, 400, 210}}));
    EXPECT_EQ(getRects(cut.GetPart(0), PAT_TextBlock), (CRects{{200, 100, 400, 150}}));
    EXPECT_EQ(getRects(cut.GetPart(1), PAT_TextBlock), CRects());
}

// As long as the outer box is whole, it alone is listed. The part ends at 300 and cuts it, so the
// inner box, which lies wholly in that part, takes its place.
TEST(PageAreaObjects, BoxesThatAreCutGiveWayToThoseInside)
{
    CPlacedPage page;
    page.AddFrame({100, 100, 500, 500});
    page.AddFrame({140, 140, 260, 260});
    const CCutPage cut(page, {Image::CreateRegion({0, 0, 300, 600})});
    EXPECT_EQ(getRects(cut.Whole, PAT_SeparatorsBox), (CRects{{100, 100, 500, 500}}));
    EXPECT_EQ(getRects(cut.GetPart(0), PAT_SeparatorsBox), (CRects{{140, 140, 260, 260}}));
}

TEST(PageAreaObjects, SpecksAreNone)
{
    CPlacedPage page;
    // The square of 4 by 4 pixels is dropped, while the stroke of 5 by 1 stays although it has
    // fewer pixels: its length saves it.
    for (const CSRect& rect : CRects{{100, 100, 104, 104}, {200, 100, 205, 101}})
        page.Content->RasterComponents->Add(new CRasterComponent(rect));
    EXPECT_EQ(getRects(CCutPage(page, {}).Whole, PAT_RasterComponent), (CRects{{200, 100, 205, 101}}));
}

// A table is shared as long as the area has all of it.
TEST(PageAreaObjects, TablesAreNeverCut)
{
    ::Test::CCanvas canvas(600, 400, 150);
    ::Test::DrawRuledTable(canvas, {60, 60, 360, 220, 8, 4});
    canvas.DrawColumn(60, 540, 280, 6, 14);
    // The page has 1250 by 833 pixels. The table ends at 220 points, about 458 pixels, so the
    // upper part down to 520 has all of it. The left part ends at 440 pixels, about 211 points,
    // and would cut it.
    const CCutPage cut(
        MakeContext(canvas), {Image::CreateRegion({0, 0, 1250, 520}), Image::CreateRegion({0, 0, 440, 833})});
    const auto getTables = [](const CPageArea& area) {
        return area.GetObjects().GetSources<CTableDocumentModelObject>(area.GetRect());
    };
    ASSERT_EQ(getTables(cut.Whole).Size(), 1);
    // Pointers are compared here: the part must refer to the very same table, not to an equal one.
    EXPECT_EQ(getTables(cut.GetPart(0)), getTables(cut.Whole));
    // The left part may have no table at all, or some found within it, but none that reaches out.
    for (const CTableDocumentModelObject* table : getTables(cut.GetPart(1)))
        EXPECT_TRUE(Contains(cut.GetPart(1).GetRect(), table->GetRect()));
}

// A picture of the source document lies behind the text.
TEST(PageAreaObjects, PicturesOfTheSource)
{
    CPlacedPage page;
    ::Test::AddSourcePicture(page, {100, 100, 500, 400}, {100, 100, 500, 400});
    // The page is created anew for every question, so the change of the text type below takes
    // effect on the later ones.
    const auto findWords = [&](const CSRect& area) {
        return getRects(CCutPage(page, {Image::CreateRegion(area)}).GetPart(0), PAT_PictureWord);
    };
    EXPECT_EQ(findWords({0, 0, 1000, 600}), (CRects{{100, 100, 500, 400}}));
    EXPECT_EQ(findWords({0, 0, 300, 600}), (CRects{{100, 100, 300, 400}}));
    // For a source document a picture that the border of the area cuts is left out instead of
    // clipped. An area that lies wholly inside the picture still gets its piece of it.
    page.Language->TextType = Corvaine::TT_Source;
    EXPECT_EQ(findWords({0, 0, 300, 600}), CRects());
    EXPECT_EQ(findWords({200, 200, 300, 300}), (CRects{{200, 200, 300, 300}}));
}
