/*
 * Tests three steps around pictures: reading the areas beside them, choosing among the blocks
 * found there, and giving places to pictures nearby. ChooseBlocks returns the places of the blocks
 * it refuses, and GivePlacesToPictures takes such a list of places. Each step is tested on its
 * own, with pictures and analyses made by hand; a scripted instance yields exactly the blocks that
 * a case names.
 */
#include "ComplexPictures/SurroundingBlocks.h"
#include "ComplexPictures/SurroundingAreas.h"

#include "FoundLayout/FoundTableBlock.h"
#include "Models/Test/ScriptedGenerator.h"
#include "PageModels/Test/PrintedPage.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// Nothing stands on the page. At 100 dpi, 32 points are 44 pixels.
CDocumentModelContext makeContext()
{
    return ::Test::MakeContext(::Test::CPlacedPage().Create());
}

CComplexPictureRegion makePicture(const Vtl::CArray<CSRect>& rects)
{
    const CRegionPtr region = CreateRegionFromSRects(rects);
    return {.Rect = GetRegionRect(*region), .Region = region, .IsRectangular = rects.Size() == 1};
}

// Finds the given blocks.
class CInstanceOfBlocks final : public CScriptedInstance {
public:
    CInstanceOfBlocks(const CDocumentModelGenerator& generator, CFoundBlocks blocks)
        : CScriptedInstance(generator, 1024), blocks(std::move(blocks))
    {
    }

private:
    // Puts the given blocks under the root of a new layout, so that ChooseBlocks gets them by way
    // of an instance, not from a list filled beforehand.
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override
    {
        const Vtl::CPtr<CFoundLayout> layout = new CFoundLayout;
        for (const auto& block : blocks)
            layout->Root->AddBlock(block);
        return layout;
    }

    const CFoundBlocks blocks;
};

}

TEST(SurroundingAreas, MarginsEndAtPictures)
{
    ::Test::CCanvas canvas(400, 500, 150);
    canvas.DrawColumn(200, 350, 50, 30, 13);
    const CDocumentModelContext context = ::Test::MakeContext(canvas);
    const CPicturesPage page(context);
    const CSRect text = GetBoundingRect(*page.Content.WordFragments);
    // Ends one pixel before the text. The area must still hold all of the text without reaching
    // over the picture.
    const CSRect picture(100, 50, text.left - 1, 900);
    const CNestedAnalyses analyses = ReadAreasAroundPictures(page, {makePicture({picture})});
    ASSERT_EQ(analyses.Size(), 1);
    const Image::IRegion& area = *analyses[0].Context.GetRegion();
    EXPECT_TRUE(area.ContainsRect(text));
    EXPECT_FALSE(area.IntersectsRect(picture));
}

TEST(SurroundingBlocks, ChooseBlocks)
{
    const CSRect place(100, 100, 200, 120);
    const CRegionPtr region = Image::CreateRegion(place);
    // The same cell is used once and twice, so the two tables differ only in how many cells they
    // have.
    const CFoundTableCell cell{{}, {0, 0, 1, 1}};
    const struct {
        const char* what;
        Vtl::CPtr<CFoundBlock> block;
        bool isKept;
    } cases[] = {
        {"text on a line", new CFoundTextBlock(region), true},
        {"light text where the lines are dark", new CFoundTextBlock(region, {.IsInverted = true}), false},
        {"text without a line", new CFoundTextBlock(Image::CreateRegion({100, 300, 200, 320})), false},
        {"a table of one cell", new CFoundTableBlock(place, {}, {cell}), false},
        {"a table of two cells", new CFoundTableBlock(place, {}, {cell, cell}), true},
        {"a chart", new CFoundChartBlock(region), true},
        {"a picture", new CFoundPictureBlock(region), false},
        {"handwriting", new CFoundHandwrittenMarkBlock(region), false},
    };
    const CDocumentModelContext context = makeContext();
    const auto generator = StartScript({{1024, 1024}});
    for (const auto& [what, block, isKept] : cases) {
        SCOPED_TRACE(what);
        CPicturesPage page(context);
        ::Test::CPlacedPage words;
        const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
        // The only dark line of the page lies at the place itself, 100 to 120 down. The text at
        // 300 to 320 therefore has no line, while the light text is refused although it has one.
        // The second page serves just to make the word for the line.
        lines->Add(new CLineFragment(words.AddWord(place)));
        page.DarkLines = lines;

        CNestedAnalyses analyses;
        analyses.Add({context, new CInstanceOfBlocks(*generator, {block})});
        const auto refusedPlaces = ChooseBlocks(analyses, page, {makePicture({{150, 50, 300, 150}})});
        // A refused block must come back as its rectangle, a kept one must not.
        EXPECT_EQ(refusedPlaces, isKept ? Vtl::CArray<CSRect>() : Vtl::CArray<CSRect>{block->GetRect()});
        // An analysis whose only block is refused is dropped, so the size is 1 or 0. The check has
        // to stop the test, because the first analysis is accessed next.
        ASSERT_EQ(analyses.Size(), isKept);
        if (isKept) {
            // The picture starts at 150 and the block ends at 200, so they overlap by 50 pixels.
            EXPECT_TRUE(analyses[0].Blocks[0].LiesOnPicture);
        }
    }
}

TEST(SurroundingBlocks, GivePlacesToPictures)
{
    // The upper part ends at 200, the lower at 300. A place at 343 is 43 pixels from the lower
    // part and is taken, one at 344 is not. The place at 244 is 44 pixels from the upper part and
    // is refused too, although it is only 20 pixels above the lower one.
    const Vtl::CArray<CSRect> steps{{100, 100, 200, 150}, {100, 150, 300, 200}};
    const struct {
        const char* what;
        Vtl::CArray<CSRect> picture;
        // The rectangle around the picture afterwards; 100, 100, 300, 200 means that the place was
        // not taken.
        CSRect place, block, grownRect;
    } cases[] = {
        {"beside it", steps, {310, 110, 330, 190}, {}, {100, 100, 330, 200}},
        {"beside its lower part", steps, {343, 160, 360, 180}, {}, {100, 100, 360, 200}},
        {"beside its upper part, too far from it", steps, {244, 110, 350, 130}, {}, {100, 100, 300, 200}},
        {"below it", steps, {150, 210, 200, 230}, {}, {100, 100, 300, 230}},
        {"too far away", steps, {344, 160, 360, 180}, {}, {100, 100, 300, 200}},
        {"a block between them", steps, {320, 160, 340, 180}, {305, 150, 315, 190}, {100, 100, 300, 200}},
        {"a plain rectangle stays one", {{100, 100, 300, 200}}, {320, 160, 340, 180}, {}, {100, 100, 300, 200}},
    };
    const CDocumentModelContext context = makeContext();
    const CPicturesPage page(context);
    for (const auto& [what, rects, place, block, grownRect] : cases) {
        SCOPED_TRACE(what);
        CNestedAnalyses analyses;
        // Without an instance, only with the block that lies between the picture and the place.
        if (!block.IsEmpty())
            analyses.Add({context, nullptr, {{new CFoundTextBlock(Image::CreateRegion(block))}}});
        CComplexPictureRegions pictures{makePicture(rects)};
        GivePlacesToPictures({place}, page, analyses, pictures);
        EXPECT_EQ(pictures[0].Rect, grownRect);
        EXPECT_EQ(GetRegionRect(*pictures[0].Region), grownRect);
        // The places start 10 pixels or more away from the picture, so it must also fill the gap
        // to a place that it takes.
        EXPECT_TRUE(pictures[0].Region->IsConnected());
    }
}
