/*
 * Checks which runs of a page's text layer are added to a layout as text blocks, and with what
 * shape and orientation. A test places runs on a CTextLayerPage and passes the blocks that are
 * already found; Complete puts these into a new layout and lets the adder work on it, and
 * FindAddedRects reduces the outcome to the new rectangles. Runs and region stay with the page
 * between calls, so one page can serve several layouts, and changes to it show in the next call.
 */
#include "FoundLayout/SkippedXTextRunsAdder.h"

#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

using CRects = std::vector<CSRect>;

// The defaults describe a good horizontal word, so that a test names only what differs.
struct CRunStyle {
    Vtl::CUnicodeString Text = u"word";
    int Quality = 1024;
    bool IsVertical = false;
    int Rotation = 0;
    int WritingMode = 0;
};

// 100 dpi: a point is one pixel.
class CTextLayerPage : public Test::CPlacedPage {
public:
    // Every character gets the rectangle of the whole run, so tests can't rely on character
    // positions. The word is returned for changes that the style doesn't offer, which must come
    // before Complete.
    CWord AddRun(const CSRect& rect, const CRunStyle& style = {})
    {
        const Vtl::CPtr<CXTextSource> source = new CXTextSource;
        for (const char16_t character : style.Text)
            source->Characters.Add({character, rect});
        source->Rotation = style.Rotation;
        source->WritingMode = style.WritingMode;
        const Vtl::CPtr<CXTextRunObjectInfo> run = new CXTextRunObjectInfo;
        run->Source = source;
        run->To = source->Characters.Size();
        const Vtl::CPtr<CXObjectInfo> info = new CXObjectInfo;
        info->Items.Add(run);

        const CWord word = new CWordFragment(rect);
        word->XInfo = info;
        word->IsVertical = style.IsVertical;
        word->TextQuality = CQuality(style.Quality);
        // The run thus counts as text and not as a mark, unless the test sets another value on the
        // returned word.
        word->PunctuationQuality = CQuality::WorstQuality;
        // The flag serves as the index: 0 for horizontal fragments, 1 for vertical ones.
        Content->TextLayerFragments[style.IsVertical]->Add(word);
        return word;
    }

    Vtl::CPtr<CFoundLayout> Complete(const CFoundBlocks& blocks) const
    {
        const Vtl::CPtr<CFoundLayout> layout = new CFoundLayout;
        for (const auto& block : blocks)
            layout->Root->AddBlock(block);
        CSkippedXTextRunsAdder(*Create(), *Region).Add(*layout);
        return layout;
    }
    // Relies on new blocks coming after the old ones in GetBlocks, and on each old block counting
    // as one there. This holds even when the adder moves the old ones into a container, since the
    // list doesn't show containers.
    CRects FindAddedRects(const CFoundBlocks& blocks = {}) const
    {
        const CRects all = ::Test::RectsOfAll(Complete(blocks)->GetBlocks());
        return {all.begin() + blocks.Size(), all.end()};
    }
};

// Has the type of a table without being a CFoundTableBlock, which shows that the type is enough to
// cover text of both directions.
class CTableWithoutGrid : public CFoundBlock {
public:
    explicit CTableWithoutGrid(const CSRect& rect) : CFoundBlock(Image::CreateRegion(rect)) {}
    TFoundBlockType GetType() const override { return FBT_Table; }
    Vtl::CPtr<CFoundBlock> Copy() const override { return new CTableWithoutGrid(*this); }
};

// A quarter turn in either direction makes a block with isVertical false count as vertical text,
// while upside down it stays horizontal.
Vtl::CPtr<CFoundBlock> text(const CSRect& rect, bool isVertical = false, int rotation = Corvaine::RT_None)
{
    const auto orientation = CreateTextOrientation(false);
    orientation->Rotation = rotation;
    return new CFoundTextBlock(Image::CreateRegion(rect), {.Orientation = orientation, .IsVertical = isVertical});
}

}

TEST(SkippedXTextRunsAdder, AddsWhatNoBlockOfItsDirectionCovers)
{
    const CSRect row{100, 100, 200, 120}, column{300, 100, 320, 200}, all{0, 0, 500, 500};
    // The row is 100 wide and starts at 100. A block up to 175 covers 75 of it, which is not
    // enough, and one up to 176 covers 76, which is. Shares of different blocks are not summed:
    // the two halves cover all of the row, and it is added still. The last block's rectangle
    // contains both runs, but its L-shaped region touches neither.
    const struct {
        const char* What;
        CFoundBlocks Blocks;
        CRects Added;
    } cases[] = {
        {"no blocks: horizontal text first", {}, {row, column}},
        {"horizontal text", {text(all)}, {column}},
        {"text upside down", {text(all, false, Corvaine::RT_UpsideDown)}, {column}},
        {"vertical text", {text(all, true)}, {row}},
        {"turned text", {text(all, false, Corvaine::RT_CounterClockwise)}, {row}},
        {"text turned the other way", {text(all, false, Corvaine::RT_Clockwise)}, {row}},
        {"a table", {new CTableWithoutGrid(all)}, {}},
        {"a picture", {new CFoundPictureBlock(Image::CreateRegion(all))}, {row, column}},
        {"just three quarters", {text({0, 0, 175, 500})}, {row, column}},
        {"more than three quarters", {text({0, 0, 176, 500})}, {column}},
        {"two halves", {text({0, 0, 150, 500}), text({150, 0, 250, 500})}, {row, column}},
        {"in the block's rectangle only",
            {new CFoundTextBlock(CreateRegionFromSRects({{0, 0, 500, 50}, {0, 0, 50, 500}}))}, {row, column}},
    };
    CTextLayerPage page;
    // Goes in before the row, so that the expected order can't come from the order of adding.
    page.AddRun(column, {.IsVertical = true});
    page.AddRun(row);
    for (const auto& [what, blocks, added] : cases)
        EXPECT_EQ(page.FindAddedRects(blocks), added) << what;
}

TEST(SkippedXTextRunsAdder, ARunCountsWithItsOwnShape)
{
    CTextLayerPage page;
    // The shape has 50 * 20 + 50 * 1 = 1050 pixels, of which the block covers 1000, about 95
    // percent. Of the full rectangle it would cover only half, and the run would be added.
    page.AddRun({100, 100, 200, 120})->OwnRegion = CreateRegionFromSRects({{100, 100, 150, 120}, {150, 119, 200, 120}});
    EXPECT_EQ(page.FindAddedRects({text({0, 0, 150, 500})}), CRects{});
}

TEST(SkippedXTextRunsAdder, KeepsToTheAnalysedRegion)
{
    CTextLayerPage page;
    page.AddRun({100, 100, 200, 120});
    page.AddRun({100, 300, 200, 320});

    // Cuts the first run at 150 and leaves out the second, which starts below 200.
    page.Region = Image::CreateRegion({0, 0, 150, 200});
    EXPECT_EQ(page.FindAddedRects(), (CRects{{100, 100, 150, 120}}));
    // The block covers half of the whole run but all of the part within the region, and only that
    // part counts.
    EXPECT_EQ(page.FindAddedRects({text({90, 90, 150, 130})}), CRects{}) << "Cut by the region, and yet found";

    // It stands on the same line as the first run, so its zero quality would pull the line down if
    // it were counted before the region is applied.
    page.AddRun({205, 100, 600, 120}, {.Quality = 0});
    EXPECT_EQ(page.FindAddedRects(), (CRects{{100, 100, 150, 120}})) << "A poor word outside must not spoil the line";
}

TEST(SkippedXTextRunsAdder, ALineAcrossAHoleOfTheRegionGivesTwoBlocks)
{
    CTextLayerPage page;
    page.AddRun({100, 100, 200, 120});
    // The hole is taller than the line and cuts it through from 140 to 160.
    page.Region->SubtractRect({140, 50, 160, 150});
    EXPECT_EQ(page.FindAddedRects(), (CRects{{100, 100, 140, 120}, {160, 100, 200, 120}}));
}

TEST(SkippedXTextRunsAdder, LeavesOutPoorLinesAndTypedRules)
{
    // A quality of 960 is just enough. Dots are taken for a rule when they are at most 2 pixels
    // thick, measured across the line: the height of horizontal text, the width of vertical text.
    // A single letter among them makes it text again.
    const struct {
        const char* What;
        CSRect Rect;
        CRunStyle Style;
        bool IsAdded;
    } cases[] = {
        {"good enough", {100, 100, 200, 120}, {.Quality = 960}, true},
        {"poor", {100, 100, 200, 120}, {.Quality = 959}, false},
        {"thin dots", {100, 100, 200, 102}, {.Text = u"...."}, false},
        {"thin upright dots", {100, 100, 102, 200}, {.Text = u"....", .IsVertical = true}, false},
        {"thick dots", {100, 100, 200, 103}, {.Text = u"...."}, true},
        {"thin, with a letter", {100, 100, 200, 102}, {.Text = u"...a"}, true},
    };
    for (const auto& [what, rect, style, isAdded] : cases) {
        // The cases use nearly the same place, so each needs an empty page.
        CTextLayerPage page;
        page.AddRun(rect, style);
        EXPECT_EQ(page.FindAddedRects(), isAdded ? CRects{rect} : CRects{}) << what;
    }
}

TEST(SkippedXTextRunsAdder, ASpeckDoesNotMakeTextOfATypedRule)
{
    // The second and third case each move one number of the first by one, and either step is
    // enough to turn the line into text. The line is then added with a very poor word in it, so
    // the limit of 960 is not put to each word by itself.
    const struct {
        const char* What;
        int TextQuality, PunctuationQuality;
        bool IsAdded;
    } cases[] = {
        {"a speck", 127, 897, false},
        {"too much like text", 128, 897, true},
        {"too little like a mark", 127, 896, true},
    };
    for (const auto& [what, textQuality, punctuationQuality, isAdded] : cases) {
        CTextLayerPage page;
        page.AddRun({100, 100, 300, 102}, {.Text = u"...."});
        // AddRun has set the worst punctuation quality, which must be replaced for the speck to
        // resemble a mark.
        page.AddRun({301, 100, 303, 102}, {.Text = u"a", .Quality = textQuality})->PunctuationQuality =
            CQuality(punctuationQuality);
        EXPECT_EQ(page.FindAddedRects(), (isAdded ? CRects{{100, 100, 303, 102}} : CRects{})) << what;
    }
}

TEST(SkippedXTextRunsAdder, ALineTakesItsOrientationFromTheDocument)
{
    // A rotation is taken over only if the words agree, otherwise it is 0. For the direction one
    // word in columns is enough, even beside one that is not, but a punctuation mark has no say.
    const struct {
        const char* What;
        CRunStyle First, Second;
        int Rotation, Direction;
    } cases[] = {
        {"one rotation", {.Rotation = 3}, {.Rotation = 3}, 3, 0},
        {"two rotations", {.Rotation = 3}, {.Rotation = 1}, 0, 0},
        {"a word in columns", {}, {.WritingMode = 1}, 0, 1},
        {"only a mark in columns", {}, {.Text = u"!", .WritingMode = 1}, 0, 0},
    };
    for (const auto& [what, first, second, rotation, direction] : cases) {
        SCOPED_TRACE(what);
        CTextLayerPage page;
        page.AddRun({100, 100, 200, 120}, first)->IsInverted = true;
        page.AddRun({205, 100, 300, 120}, second)->IsInverted = true;
        const auto blocks = CollectFoundBlocks<CFoundTextBlock>(page.Complete({})->GetBlocks());
        // The runs are 5 pixels apart and must join into one line. An assertion, because the
        // checks below need blocks[0].
        ASSERT_EQ(::Test::RectsOfAll(blocks), (CRects{{100, 100, 300, 120}}));
        EXPECT_EQ(blocks[0]->Orientation->Rotation, rotation);
        EXPECT_EQ(blocks[0]->Orientation->Direction, direction);
        EXPECT_TRUE(blocks[0]->IsInverted && blocks[0]->IsAdditional);
    }
}

TEST(SkippedXTextRunsAdder, TheOldBlocksStayTogether)
{
    const CSRect run{100, 100, 200, 120}, upper{500, 0, 600, 50}, lower{500, 60, 600, 90};
    CTextLayerPage page;
    page.AddRun(run);
    // Looks at the root's direct children, as the list from GetBlocks would not show the
    // container.
    const auto getTopRects = [&](const CFoundBlocks& blocks) {
        return ::Test::RectsOfAll(page.Complete(blocks)->Root->GetChildren());
    };
    // The first rectangle is the union of upper and lower, which now share one container; the new
    // block stands beside it.
    EXPECT_EQ(getTopRects({text(upper), text(lower)}), (CRects{{500, 0, 600, 90}, run}));
    EXPECT_EQ(getTopRects({text(upper), text(lower), text(run)}), (CRects{upper, lower, run})) << "Nothing to add";
}
