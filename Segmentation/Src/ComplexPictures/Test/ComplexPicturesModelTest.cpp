/*
 * Runs the complex pictures model on pages painted in memory and compares the blocks it finds with
 * the places where things were drawn. Drawing and expected places are in points, while the found
 * blocks are in pixels, so hasBlock converts before it compares. The tests cover mixed pages, a
 * page that is all picture, text on a picture, and the conditions under which the model gives no
 * instance.
 */
#include "ComplexPictures/ComplexPicturesDocumentModelGenerator.h"

#include "PageModels/Test/PrintedPage.h"
#include "Toolset/Src/Numbers/Rivals.h"

#include <gtest/gtest.h>

#include <cmath>
#include <functional>

using namespace Velmora;
using ::Test::CCanvas;
using ::Test::MakeContext;

namespace {

constexpr int resolution = 150;

void paintPhoto(CCanvas& canvas, const CSRect& place)
{
    // The sign of the product flips along both axes, which gives a pattern of dark and light cells
    // instead of an even fill.
    canvas.Paint(place.left, place.top, place.right, place.bottom,
        [](double x, double y) { return std::sin(40 * x) * std::sin(30 * y) > 0 ? 255 : 60; });
}

struct CPlacedBlock {
    TFoundBlockType Type;
    CSRect Rect; // points
};

// Whether the layout has such a block, within 5 points.
bool hasBlock(const CFoundBlocks& blocks, const CPlacedBlock& place)
{
    // Whole-number division rounds down: 50 points become 104 pixels, and the tolerance of 5
    // points becomes 10.
    const auto toPixels = [](int points) { return points * resolution / 72; };
    const CSRect rect(
        toPixels(place.Rect.left), toPixels(place.Rect.top), toPixels(place.Rect.right), toPixels(place.Rect.bottom));
    return std::ranges::any_of(blocks, [&](const auto& block) {
        return block->GetType() == place.Type && AreRectsClose(block->GetRect(), rect, toPixels(5));
    });
}

// The model may offer one reading of a page at most. Null means that it offered none.
Vtl::CPtr<CDocumentModelInstance> read(const CDocumentModelContext& context)
{
    const auto instances = ::Test::Read<CComplexPicturesDocumentModelGenerator>(context);
    EXPECT_LE(instances.Size(), 1);
    return instances.empty() ? nullptr : instances.front();
}

}

TEST(ComplexPicturesModel, ReadsPicturesAndWhatLiesAroundThem)
{
    // An empty list of blocks means that the model must give no instance at all, as for pages
    // without a picture.
    const struct {
        const char* what;
        std::function<void(CCanvas&)> draw;
        std::vector<CPlacedBlock> blocks;
    } cases[] = {
        {"text only", [](CCanvas& canvas) { canvas.DrawColumn(50, 350, 50, 30, 13); }, {}},
        {"a ruled table",
            [](CCanvas& canvas) {
                for (int row = 0; row < 5; ++row) {
                    for (int column = 0; column < 3; ++column) {
                        const double left = 50 + 100 * column, top = 100 + 20 * row;
                        // Frames are one point larger than their step of 100 by 20, so neighbours
                        // overlap and share a ruling.
                        canvas.DrawFrame(left, top, left + 101, top + 21);
                        canvas.DrawText(left + 10, top + 14, "cell");
                    }
                }
            },
            {}},
        {"a photograph between two texts",
            [](CCanvas& canvas) {
                // The expected text rectangles follow from these numbers: 8 lines, 13 apart,
                // starting at 50 put the last at 50 + 7 * 13 = 141, and the block from 43 to 144
                // adds 7 above and 3 below.
                canvas.DrawColumn(50, 350, 50, 8, 13);
                paintPhoto(canvas, {50, 170, 350, 350});
                canvas.DrawColumn(50, 350, 380, 8, 13);
            },
            {{FBT_Text, {50, 43, 350, 144}}, {FBT_Picture, {50, 170, 350, 350}}, {FBT_Text, {50, 373, 350, 474}}}},
        {"two photographs and a column beside them",
            [](CCanvas& canvas) {
                paintPhoto(canvas, {50, 50, 190, 200});
                canvas.DrawColumn(50, 190, 220, 2, 13);
                paintPhoto(canvas, {50, 250, 190, 400});
                canvas.DrawColumn(220, 350, 60, 26, 13);
            },
            {{FBT_Picture, {50, 50, 190, 200}}, {FBT_Text, {50, 213, 190, 235}}, {FBT_Picture, {50, 250, 190, 400}},
                {FBT_Text, {220, 53, 350, 388}}}},
    };
    for (const auto& [what, draw, blocks] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(400, 500, resolution);
        draw(canvas);
        const auto instance = read(MakeContext(canvas));
        ASSERT_EQ(instance != nullptr, !blocks.empty());
        if (!instance)
            continue;
        EXPECT_GT(instance->GetQuality(), CQuality(512));
        const CFoundBlocks found = instance->GetFoundLayout()->GetBlocks();
        // Catches surplus blocks, which the search for each expected one would not notice.
        EXPECT_EQ(found.Size(), std::ssize(blocks));
        for (const CPlacedBlock& block : blocks)
            EXPECT_TRUE(hasBlock(found, block)) << block.Rect;
    }
}

TEST(ComplexPicturesModel, TakesAPageFullOfPicturesForOne)
{
    CCanvas canvas(400, 500, resolution);
    // The photograph covers the whole canvas, so no surroundings are left to read.
    paintPhoto(canvas, {0, 0, 400, 500});
    const auto instance = read(MakeContext(canvas));
    ASSERT_NE(instance, nullptr);
    EXPECT_TRUE(hasBlock(instance->GetFoundLayout()->GetBlocks(), {FBT_Picture, {0, 0, 400, 500}}));
}

TEST(ComplexPicturesModel, FindsTextsOnPictures)
{
    CCanvas canvas(400, 500, resolution);
    paintPhoto(canvas, {50, 50, 350, 250});
    canvas.Fill(100, 130, 300, 170);
    canvas.DrawText(110, 155, "Light letters", {.Size = 16, .Darkness = 0});
    CDocumentModelContext context = MakeContext(canvas);
    // Gives -1 without an instance, so the 0 expected below also proves that the page is still
    // read, just without its text. The context is captured by reference, so the flag set between
    // the calls takes effect.
    const auto countTexts = [&] {
        const auto instance = read(context);
        return instance ? CollectFoundBlocks<CFoundTextBlock>(instance->GetFoundLayout()->GetBlocks()).Size() : -1;
    };
    EXPECT_EQ(countTexts(), 1);
    context.AnalysisFlags |= AF_ProhibitHiddenText;
    EXPECT_EQ(countTexts(), 0);
}

TEST(ComplexPicturesModel, NeedsPermissionAndOneRegion)
{
    CCanvas canvas(400, 500, resolution);
    paintPhoto(canvas, {50, 50, 350, 250});
    const CDocumentModelContext context = MakeContext(canvas);
    // Shows that the plain context is accepted, so each refusal below comes from the one thing
    // changed.
    EXPECT_NE(read(context), nullptr);

    CDocumentModelContext withoutPictures = context;
    withoutPictures.AnalysisFlags |= AF_ProhibitPictures;
    EXPECT_EQ(read(withoutPictures), nullptr);

    CDocumentModelContext inTwoParts = context;
    const auto region = context.GetRegion()->Clone();
    // In pixels, unlike the drawing: the page is about 833 wide, so this strip cuts right across
    // it. The photograph ends at row 520, above the strip, and stays whole.
    region->SubtractRect({0, 550, 1000, 560});
    inTwoParts.SetRegion(region);
    EXPECT_EQ(read(inTwoParts), nullptr);
}
