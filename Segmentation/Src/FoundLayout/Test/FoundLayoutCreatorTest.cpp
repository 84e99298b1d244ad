/*
 * Checks how page objects such as paragraphs, contents, pictures and tables turn into found
 * blocks. A fixture places objects at known pixels and passes them either to one
 * CFoundContainerFiller or to a CFoundLayoutCreator that makes a whole layout. The tests then
 * compare the rows of the blocks as short strings. Text in rows 100 to 120 usually appears as
 * 94-126, its edges moved out by the margin, unless the clip region cuts it.
 */
#include "FoundLayout/FoundLayoutCreator.h"
#include "FoundLayout/Creator/FoundContainerFiller.h"
#include "FoundLayout/Creator/TableGeometry.h"
#include "Tables/TableDocumentModelObject.h"
#include "Tables/TwinTablesDocumentModelObject.h"
#include "Toolset/Test/PlacedWords.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

namespace Velmora {

namespace {

using CRects = Vtl::CArray<CSRect>;
using CObjects = CDocumentModelObjects;

struct CLook {
    bool IsInverted = false, IsVertical = false;
};

// At 300 dpi: the margin is 6 pixels. The clip region is the whole page unless it is replaced.
class CCreatorPage {
public:
    // Page and Clip are initialised from Content, so it has to be declared before them.
    const Vtl::CPtr<CPageContent> Content = new CPageContent({0, 0, 2000, 2000}, 300);
    const Vtl::CPtr<Corvaine::IPageObjects> Page = Corvaine::IPageObjects::Create(Content, {});
    CRegionPtr Clip = Image::CreateRegion(Content->GetPageRect());

    Vtl::CPtr<CLineDocumentModelObject> Line(const CSRect& rect, CLook look = {}) const
    {
        const auto word = ::Test::PlaceWord(rect);
        word->IsInverted = look.IsInverted;
        word->IsVertical = look.IsVertical;
        const auto line = CLineDocumentModelObject::Create(Page);
        line->SetInverted(look.IsInverted);
        line->SetVertical(look.IsVertical);
        line->SetVertRange(0, INT16_MAX);
        line->AddFragment(word);
        line->Calculate();
        return line;
    }
    // In the columns 100 to 499, with lines of 20 pixels.
    Vtl::CPtr<CParagraphDocumentModelObject> Paragraph(const std::vector<int>& tops, CLook look = {}) const
    {
        const auto paragraph = CParagraphDocumentModelObject::Create(Page);
        paragraph->SetInverted(look.IsInverted);
        paragraph->SetVertical(look.IsVertical);
        for (const int top : tops)
            paragraph->AddLine(Line({100, top, 500, top + 20}, look));
        paragraph->Calculate();
        return paragraph;
    }
    // The same for a table of contents, which is not yet updated.
    Vtl::CPtr<CTableOfContentsDocumentModelObject> Contents(const std::vector<int>& tops) const
    {
        const auto table = CTableOfContentsDocumentModelObject::Create(Page);
        for (const int top : tops)
            table->AddEntry(Entry(top));
        return table;
    }
    // The two lines reach from column 100 to 500 like a paragraph line and leave 300 to 480 free,
    // where the tests put a leader.
    CTableOfContentsDocumentModelObject::CEntry Entry(int top, CLook look = {}, CSeparatorVariant leader = {}) const
    {
        return {Line({100, top, 300, top + 20}, look), Line({480, top, 500, top + 20}, look), leader};
    }
    Vtl::CPtr<CUnconstrainedText> Text(const CSRect& rect, CLook look = {}, bool isAdditional = false) const
    {
        CAdditionalTextBlock block(rect, look.IsInverted, look.IsVertical);
        const auto word = ::Test::PlaceWord(rect);
        word->IsVertical = look.IsVertical;
        block.AddLine(new CLineFragment(word));
        return CUnconstrainedText::BuildFromRegion(block, isAdditional, Page);
    }
    const CBlackSeparator* AddRule(const CSRect& rect) const
    {
        CBlackSeparator* const rule = new CBlackSeparator(rect, false, CQuality::BestQuality);
        Content->BlackSeparators[0]->Add(rule);
        return rule;
    }

    // All objects go to one filler together, so neighbouring paragraphs can share a block: those
    // at 100 and 130 give 94-156. LayoutOf adds them one by one and gets 94-126 and 124-156.
    CFoundBlocks BlocksOf(const CObjects& objects) const
    {
        CFoundContainerFiller filler(*Content, *Clip);
        filler.AddObjects(objects);
        return filler.GetContainer()->GetChildren();
    }
    Vtl::CPtr<CFoundLayout> LayoutOf(const CObjects& objects) const
    {
        CFoundLayoutCreator creator(*Content);
        for (const auto& object : objects)
            creator.AddObject(*object, *Clip);
        return creator.GetFoundLayout();
    }
};

// The rows of each block, containers in brackets: "94-126 [194-226 294-326]".
std::string outline(const CFoundBlocks& blocks)
{
    std::string text;
    for (const CFoundBlock* block : blocks) {
        text += text.empty() ? "" : " ";
        if (const auto* container = dynamic_cast<const CFoundContainerBlock*>(block))
            text.append("[").append(outline(container->GetChildren())).append("]");
        else
            text += std::to_string(block->GetRect().top) + "-" + std::to_string(block->GetRect().bottom);
    }
    return text;
}

// The root gets no brackets, so any in the text come from a container inside it.
std::string outline(const Vtl::CPtr<CFoundLayout>& layout)
{
    return outline(layout->Root->GetChildren());
}

const CFoundTextBlock& textBlock(const CFoundBlocks& blocks, int index)
{
    return *Vtl::CheckedCast<CFoundTextBlock>(blocks.at(index));
}

// The shape decides the direction: 10 wide and 200 high is vertical, while a square counts as
// horizontal.
Vtl::CPtr<CSplitPoint> splitPoint(const CSRect& rect, CSplitPointTypes type = SPT_WhiteGap)
{
    return new CSplitPoint(rect.Height() > rect.Width(), rect, type);
}

// With lines of one word.
Vtl::CPtr<CTableStructure> createTable(
    const CSRect& rect, const CTableSplitPoints& grid = {}, const Vtl::CArray<CSRect>& words = {})
{
    const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
    for (const CSRect& word : words)
        lines->Add(new CLineFragment(new CWordFragment(word)));
    const Vtl::CPtr<CTableStructure> table = new CTableStructure(rect, TM_General, 20, 300, lines);
    table->SetGrid(grid);
    table->SetQuality(CQuality::BestQuality);
    return table;
}

}

TEST(FoundLayoutCreator, UnconstrainedTextKeepsItsLook)
{
    const CCreatorPage page;
    const CFoundBlocks blocks = page.BlocksOf({page.Text({2, 100, 300, 120}, {.IsInverted = true}),
        page.Text({400, 100, 420, 300}, {.IsVertical = true}, /*isAdditional*/ true)});

    // The left edge stops at the page: 2 - 6 would be -4, so the block starts at 0. Vertical text
    // leaves the rotation unknown, while horizontal text has a definite one.
    const CFoundTextBlock &first = textBlock(blocks, 0), &second = textBlock(blocks, 1);
    EXPECT_EQ(first.GetRect(), CSRect(0, 94, 306, 126));
    EXPECT_TRUE(first.IsInverted && !first.IsVertical && !first.IsAdditional);
    EXPECT_EQ(first.Orientation->Rotation, Corvaine::RT_None);
    EXPECT_TRUE(!second.IsInverted && second.IsVertical && second.IsAdditional);
    EXPECT_EQ(second.Orientation->Rotation, Corvaine::RT_Unknown);
}

TEST(FoundLayoutCreator, ClipRegionSplitsObjectsOrLeavesNothing)
{
    // Each object below covers rows 100 to 180 and would give 94-186 uncut. A side made by the
    // clip region gets no margin, so a cut at 110 stays 110. With rows 125 to 155 missing, the two
    // parts become separate blocks in one container.
    const struct {
        const char* what;
        CRects clip;
        const char* blocks;
    } cases[] = {
        {"cut at the top", {{0, 110, 900, 900}}, "110-186"},
        {"the parts stay together", {{0, 0, 900, 125}, {0, 155, 900, 900}}, "[94-125 155-186]"},
        {"outside", {{0, 500, 900, 900}}, ""},
        {"empty", {}, ""},
    };
    for (const auto& [what, clip, blocks] : cases) {
        SCOPED_TRACE(what);
        CCreatorPage page;
        const auto contents = page.Contents({100, 130, 160});
        // Update still sees the whole page; the narrower region is set afterwards, so only the
        // creator cuts the contents.
        contents->Update(*page.Clip);
        page.Clip = CreateRegionFromSRects(clip);
        EXPECT_EQ(outline(page.LayoutOf({page.Text({100, 100, 500, 180})})), blocks);
        EXPECT_EQ(outline(page.LayoutOf({page.Paragraph({100, 130, 160})})), blocks);
        EXPECT_EQ(outline(page.LayoutOf({contents})), blocks);
    }
}

TEST(FoundLayoutCreator, SectionOutsideTheClipRegionMakesNoBlock)
{
    CCreatorPage page;
    page.Clip = Image::CreateRegion(CSRect(0, 0, 900, 300));
    EXPECT_EQ(outline(page.BlocksOf({page.Paragraph({100}), page.Paragraph({600})})), "94-126");
}

TEST(FoundLayoutCreator, LinesAreNoBlocks)
{
    const CCreatorPage page;
    EXPECT_EQ(ThrownError([&] { page.LayoutOf({page.Line({100, 100, 500, 120})}); }), "InternalError");
}

TEST(FoundLayoutCreator, TextRegion)
{
    const CCreatorPage page;
    // The first two parts are 10 pixels apart. With the margin they would reach 94-126 and 124-156
    // and overlap, and they come out as the single block 94-156. The third is far enough away to
    // stay apart.
    const CRegionPtr region =
        CreateRegionFromSRects({{100, 100, 200, 120}, {100, 130, 200, 150}, {100, 300, 200, 320}});
    CFoundLayoutCreator creator(*page.Content);
    creator.AddTextRegion(*region, *page.Clip, /*isInverted*/ true, FTK_Region, /*isAdditional*/ false);

    EXPECT_EQ(outline(creator.GetFoundLayout()), "[94-156 294-326]");
    EXPECT_EQ(GetRegionRect(*region), CSRect(100, 100, 200, 320));
    const CFoundTextBlock& block = textBlock(creator.GetFoundLayout()->GetBlocks(), 1);
    EXPECT_TRUE(block.Kind == FTK_Region && block.IsInverted && !block.IsAdditional);
    // A text region with no part in the clip region is an error, while a page object in that
    // position just leaves no block.
    const CRegionPtr elsewhere = Image::CreateRegion(CSRect(500, 500, 600, 600));
    EXPECT_EQ(
        ThrownError([&] { creator.AddTextRegion(*region, *elsewhere, false, FTK_Region, false); }), "InternalError");
}

TEST(FoundLayoutCreator, NestedLayouts)
{
    const CCreatorPage page;
    // With FLM_Auto the empty layout adds nothing, the pair keeps a container, and the single
    // paragraph goes in without one. FLM_Flatten adds the pair without a container. The pair is
    // used twice, so adding must not empty it.
    const auto two = page.LayoutOf({page.Paragraph({100}), page.Paragraph({130})});
    CFoundLayoutCreator creator(*page.Content);
    creator.AddFoundLayout(*page.LayoutOf({}), FLM_Auto);
    creator.AddFoundLayout(*two, FLM_Auto);
    creator.AddFoundLayout(*page.LayoutOf({page.Paragraph({200})}), FLM_Auto);
    creator.AddFoundLayout(*two, FLM_Flatten);
    EXPECT_EQ(outline(creator.GetFoundLayout()), "[94-126 124-156] 194-226 94-126 124-156");
}

TEST(FoundLayoutCreator, GapsAndRulesDivideParagraphs)
{
    // Lines are 20 pixels high, so tops 100 and 135 mean a line gap of 15. From 155 to 215 is 60,
    // exactly four line gaps, and joins; 61 divides. At a line gap of 2 the limit is two line
    // heights instead, so 40 pixels still join. Between single lines it is five heights: 100
    // joins, 101 divides.
    const struct {
        const char* what;
        // Each inner list holds the line tops of one paragraph. A single line borrows the gap of
        // its neighbour: 15 allows 60, so 61 divides. The paragraph at 100 and 150 has a gap of
        // 30, which allows 120, so the 80 pixels below it join although the next paragraph's gap
        // of 10 would allow only 40.
        std::vector<std::vector<int>> paragraphs;
        // A rule lowers the limit to two line gaps: 30 pixels join and 31 divide. It has no such
        // effect just under a line, like the one at 157 to 159, or outside the paragraph's columns
        // 100 to 500, so those cases join at 31.
        CRects rules;
        const char* blocks;
    } cases[] = {
        {"four line gaps", {{100, 135}, {215, 250}}, {}, "94-276"},
        {"more than four", {{100, 135}, {216, 251}}, {}, "94-161 210-277"},
        {"tight lines need two line heights", {{100, 122}, {182, 204}}, {}, "94-230"},
        {"a single line takes the gap of the others", {{100}, {181, 216}}, {}, "94-126 175-242"},
        {"a loose paragraph takes its own gap", {{100, 150}, {250, 280}, {310, 340}}, {}, "94-366"},
        {"single lines need five heights", {{100}, {220}, {341}, {600}}, {}, "94-246 335-367 594-626"},
        {"a rule and two line gaps", {{100, 135}, {185, 220}}, {{50, 172, 550, 174}}, "94-246"},
        {"a rule and more than two", {{100, 135}, {186, 221}}, {{50, 172, 550, 174}}, "94-161 180-247"},
        {"an underline", {{100, 135}, {186, 221}}, {{100, 157, 500, 159}}, "94-247"},
        {"a rule of the next column", {{100, 135}, {186, 221}}, {{500, 172, 900, 174}}, "94-247"},
    };
    for (const auto& [what, paragraphs, rules, blocks] : cases) {
        SCOPED_TRACE(what);
        const CCreatorPage page;
        for (const CSRect& rule : rules)
            page.AddRule(rule);
        CObjects objects;
        for (const auto& tops : paragraphs)
            objects.Add(page.Paragraph(tops));
        EXPECT_EQ(outline(page.BlocksOf(objects)), blocks);
    }
}

TEST(FoundLayoutCreator, OtherLooksAndOtherObjectsDivideParagraphs)
{
    // The paragraphs are 10 pixels apart, close enough to join, but only 100 and 130 do. A change
    // of look starts a new block, and so does the text listed between 250 and 280, although it
    // stands in other columns.
    const CCreatorPage page;
    const CFoundBlocks blocks = page.BlocksOf({page.Paragraph({100}), page.Paragraph({130}),
        page.Paragraph({160}, {.IsInverted = true}), page.Paragraph({190}), page.Paragraph({220}, {.IsVertical = true}),
        page.Paragraph({250}), page.Text({600, 250, 700, 280}), page.Paragraph({280})});

    EXPECT_EQ(outline(blocks), "94-156 154-186 184-216 214-246 244-276 244-286 274-306");
    EXPECT_TRUE(textBlock(blocks, 1).IsInverted && !textBlock(blocks, 2).IsInverted);
    // A vertical paragraph makes only the rotation unknown; IsVertical stays false, unlike for a
    // vertical unconstrained text.
    EXPECT_EQ(textBlock(blocks, 3).Orientation->Rotation, Corvaine::RT_Unknown);
    EXPECT_FALSE(textBlock(blocks, 3).IsVertical);
    EXPECT_EQ(textBlock(blocks, 4).Orientation->Rotation, Corvaine::RT_None);
}

TEST(FoundLayoutCreator, ParagraphBlockHoldsTheDropCap)
{
    const CCreatorPage page;
    const auto dropCap = CDropCapDocumentModelObject::Create(page.Page);
    dropCap->AddComponent(::Test::PlaceWord({50, 90, 90, 150}));
    dropCap->SetCalculated();
    // The helper calculates the paragraph before it has a drop cap, so Calculate runs again below.
    // The block then starts from the drop cap's corner: 50 - 6 = 44 and 90 - 6 = 84.
    const auto paragraph = page.Paragraph({100, 130});
    paragraph->SetDropCap(dropCap);
    paragraph->Calculate();
    EXPECT_EQ(page.BlocksOf({paragraph}).at(0)->GetRect(), CSRect(44, 84, 506, 156));
}

TEST(FoundLayoutCreator, GapsAndRulesDivideContents)
{
    // The entries at 100, 130 and 160 come first and make the line gap 10 pixels.
    const struct {
        const char* what;
        // The third entry ends at 180, so one at 260 is eight line gaps below and joins, while 261
        // divides. A heading at 261 ends at 281 and holds on to an entry at 400, 119 pixels away,
        // but not to one at 401, where the distance reaches twelve gaps, 120.
        std::vector<int> entries, headings;
        // A rule divides even the 21 pixels between 180 and 201. Below a heading it leaves the
        // heading with the rows above. A rule at 212 that is as wide as the heading ending at 210
        // counts as its underline and divides nothing.
        CRects rules;
        const char* blocks;
    } cases[] = {
        {"eight line gaps", {260}, {}, {}, "94-286"},
        {"more than eight", {261}, {}, {}, "[94-186 255-287]"},
        {"a heading goes with what follows", {400, 430}, {261}, {}, "[94-186 255-456]"},
        {"unless that is twelve gaps away", {401, 431}, {261}, {}, "[94-186 255-287 395-457]"},
        {"a rule", {201}, {}, {{100, 190, 500, 192}}, "[94-186 195-227]"},
        {"a rule below a heading", {245}, {190}, {{100, 230, 500, 232}}, "[94-216 239-271]"},
        {"an underlined heading", {245}, {190}, {{100, 212, 300, 214}}, "94-271"},
    };
    for (const auto& [what, entries, headings, rules, blocks] : cases) {
        SCOPED_TRACE(what);
        const CCreatorPage page;
        const auto contents = page.Contents({100, 130, 160});
        for (const int top : entries)
            contents->AddEntry(page.Entry(top));
        for (const int top : headings)
            contents->AddLine(page.Line({100, top, 300, top + 20}));
        for (const CSRect& rule : rules)
            page.AddRule(rule);
        // The helper leaves the update to the test, since the entries, headings and rules above
        // have to be in place first.
        contents->Update(*page.Clip);
        EXPECT_EQ(outline(page.LayoutOf({contents})), blocks);
    }
}

TEST(FoundLayoutCreator, LeaderDividesNothingAndLiesInTheBlock)
{
    const CCreatorPage page;
    const auto contents = page.Contents({100, 130});
    // The leaders are rules on the page too, and this one lies in the gap between 180 and 210,
    // where a rule could divide. The last leader ends below its entry, at 233, and sets the bottom
    // of the block: 233 + 6 = 239.
    contents->AddEntry(page.Entry(160, {}, page.AddRule({310, 181, 470, 183})));
    contents->AddEntry(page.Entry(210, {}, page.AddRule({310, 231, 470, 233})));
    contents->Update(*page.Clip);
    EXPECT_EQ(outline(page.LayoutOf({contents})), "94-239");
}

TEST(FoundLayoutCreator, InvertedZoneDividesContentsAndMostRowsDecideTheInversion)
{
    const CCreatorPage page;
    // The zone holds the entries at 160, 190 and 220 and sets the borders by itself: those at 100
    // and 130 differ in look and still share a block. Two inverted entries of three make the
    // middle block inverted; one of two isn't enough.
    page.Content->InvertedZones->Add(new CInvertedZone(CSRect(50, 155, 550, 245)));
    const auto contents = page.Contents({100, 220, 250});
    for (const int top : {130, 160, 190})
        contents->AddEntry(page.Entry(top, {.IsInverted = true}));
    contents->Update(*page.Clip);

    const CFoundBlocks blocks = page.LayoutOf({contents})->GetBlocks();
    EXPECT_EQ(outline(blocks), "94-156 154-246 244-276");
    EXPECT_FALSE(textBlock(blocks, 0).IsInverted); // a tie
    EXPECT_TRUE(textBlock(blocks, 1).IsInverted);
    EXPECT_FALSE(textBlock(blocks, 2).IsInverted);
}

TEST(FoundLayoutCreator, CaptionsStandBeforeTheOwnBlocks)
{
    const CCreatorPage page;
    // The caption above comes first although it is set second, and both precede the contents
    // whatever their position. The entry at 400 is too far from 180 to join, so the contents get
    // an inner container.
    const auto contents = page.Contents({100, 130, 160, 400});
    contents->SetCaption(CCaption({page.Paragraph({500}), page.Paragraph({530})}), CS_Below);
    contents->SetCaption(CCaption(page.Paragraph({50})), CS_Above);
    contents->Update(*page.Clip);

    const auto layout = page.LayoutOf({contents});
    EXPECT_EQ(outline(layout), "[44-76 494-556 [94-186 394-426]]");
    EXPECT_EQ(textBlock(layout->GetBlocks(), 1).Kind, FTK_Caption);
    EXPECT_EQ(textBlock(layout->GetBlocks(), 2).Kind, FTK_TableOfContents);
}

TEST(FoundLayoutCreator, RunningTitleIsOneBlockAroundItsLines)
{
    const CCreatorPage page;
    const auto title = CRunningTitleDocumentModelObject::Create(page.Page);
    // The rectangle covers the full page height, but the block is measured from the lines: 100 - 6
    // = 94 and 1850 + 6 = 1856. The 1400 pixels between them don't divide it.
    title->SetRect({0, 0, 100, 2000});
    title->SetInverted(true);
    title->SetVertical(true);
    // The two qualities differ to show which one the block takes: that of the lines.
    title->SetQuality(CQuality(700));
    title->SetLinesQuality(CQuality(300));
    title->AddLine(page.Line({20, 100, 40, 400}, {true, true}));
    title->AddLine(page.Line({20, 1800, 40, 1850}, {true, true}));
    title->Finish();

    const CFoundBlocks blocks = page.BlocksOf({title});
    EXPECT_EQ(outline(blocks), "94-1856");
    const CFoundTextBlock& block = textBlock(blocks, 0);
    EXPECT_TRUE(block.Kind == FTK_RunningTitle && block.IsInverted && block.IsVertical);
    EXPECT_EQ(block.Orientation->Rotation, Corvaine::RT_Unknown);
    EXPECT_EQ(block.Quality, CQuality(300));
}

TEST(FoundLayoutCreator, ShapesAreCutAndGetNoMargin)
{
    const CCreatorPage page;
    // Rows 150 to 200 are missing. The picture falls into two blocks with no container around
    // them, and the mark, which lies wholly in those rows, leaves none.
    const CRegionPtr clip = CreateRegionFromSRects({{0, 0, 900, 150}, {0, 200, 900, 900}});
    CFoundContainerFiller filler(*page.Content, *clip);
    filler.AddShape<CFoundPictureBlock>(
        *Image::CreateRegion(CSRect(100, 100, 300, 300)), CFoundPictureProperties{.IsBackground = true});
    filler.AddShape<CFoundHandwrittenMarkBlock>(*Image::CreateRegion(CSRect(100, 150, 300, 200)));

    const CFoundBlocks& blocks = filler.GetContainer()->GetChildren();
    EXPECT_EQ(outline(blocks), "100-150 200-300");
    EXPECT_TRUE(Vtl::CheckedCast<CFoundPictureBlock>(blocks.at(1))->IsBackground);
}

TEST(FoundLayoutCreator, TextsInAPictureOrAChartFollowIt)
{
    const CCreatorPage page;
    const auto text = page.Text({150, 110, 250, 130});

    const auto picture = CPictureDocumentModelObject::Create(Image::CreateRegion({100, 100, 300, 200}), page.Page);
    picture->SetBaseQuality(CQuality::BestQuality);
    picture->AddInnerObject(text);
    picture->SetCaption(CCaption(page.Paragraph({250})), CS_Below);
    picture->Update();

    const auto screenshot = CScreenshotDocumentModelObject::CreateScreenshotObject({100, 100, 300, 200}, page.Page);
    screenshot->AddInnerObject(text);
    screenshot->AddAdditionalTextBlock(page.Text({150, 150, 250, 170}));
    screenshot->SetInnerText(20, CQuality::BestQuality);
    screenshot->CalculateQuality();

    const Vtl::CPtr<CChart> chart = new CUnknownChart;
    chart->SetRect({100, 100, 300, 200});
    const auto chartObject = CChartDocumentModelObject::CreateFromChart(chart, page.Page);
    chartObject->AddText(text);

    // The picture's caption stands first, outside the container, so the containers have the
    // indices 1 to 3. Each begins with the shape itself, without a margin, and its texts follow
    // with one: 110 to 130 becomes 104-136.
    const CFoundBlocks blocks = page.BlocksOf({picture, screenshot, chartObject});
    EXPECT_EQ(outline(blocks), "244-276 [100-200 104-136] [100-200 104-136 144-176] [100-200 104-136]");
    const auto firstOf = [&](int i) { return Vtl::CheckedCast<CFoundContainerBlock>(blocks[i])->GetChildren()[0]; };
    EXPECT_FALSE(Vtl::CheckedCast<CFoundPictureBlock>(firstOf(1))->IsScreenshot);
    EXPECT_TRUE(Vtl::CheckedCast<CFoundPictureBlock>(firstOf(2))->IsScreenshot);
    EXPECT_EQ(Vtl::CheckedCast<CFoundChartBlock>(firstOf(3))->Chart, &*chart);
}

TEST(FoundLayoutCreator, ExpandRectWithinRegion)
{
    const CSRect rect(100, 100, 200, 200), foot(0, 800, 900, 900);
    const struct {
        const char* what;
        // In a single rectangle each side is cut by itself, so only the left stops at 98. The foot
        // makes a region more than one rectangle, and then all sides share a margin: with 5 pixels
        // free on the left, 6 doesn't fit and 3 is used everywhere. A rectangle that already
        // sticks out is returned unchanged.
        CRects region;
        CSRect expanded;
    } cases[] = {
        {"a rectangle cuts one side", {{98, 0, 900, 900}}, {98, 94, 206, 206}},
        {"room for all", {{94, 0, 900, 900}, foot}, {94, 94, 206, 206}},
        {"halved", {{95, 0, 900, 900}, foot}, {97, 97, 203, 203}},
        {"no room", {{100, 0, 900, 900}, foot}, rect},
        {"a corner sticks out", {{110, 0, 900, 150}, {90, 150, 900, 900}}, rect},
    };
    for (const auto& [what, region, expanded] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(ExpandRectWithinRegion(rect, *CreateRegionFromSRects(region), 6), expanded);
    }
    EXPECT_EQ(ThrownError([&] { ExpandRectWithinRegion(rect, *Image::CreateRegion(foot), 6); }), "InternalError");
}

TEST(FoundLayoutCreator, TableGetsNoMarginAtDrawnBordersAndItsCellsTellTheirText)
{
    const CCreatorPage page;
    // The borders stand in the order left, top, right, bottom. The black separator and the object
    // line keep their sides at 100 and 300. The white gap at the top and the absent right border
    // leave room for the margin: 94 and 506.
    const Vtl::CPtr<CTableStructure> structure = createTable({100, 100, 500, 300},
        {.Borders = {splitPoint({100, 100, 102, 300}, SPT_BlackSeparator), splitPoint({100, 98, 500, 100}), nullptr,
             splitPoint({100, 298, 500, 300}, SPT_ObjectLine)},
            .Horizontal = {splitPoint({100, 190, 500, 210})},
            .Vertical = {splitPoint({300, 100, 310, 300})}},
        {{120, 220, 200, 240}});
    // This joins the two cells of the top row. In the expected cells the grid places are left,
    // top, right and bottom with the end excluded, so {0, 0, 2, 1} is row 0 across both columns. A
    // cell's text rectangle gets no margin.
    structure->GetCellsForChange().MergeWithNeighbour(*structure->GetCellsForChange().begin(), S_Right);
    structure->UpdateGridFromCells();

    const CObjects objects{new CTableDocumentModelObject({structure, CQuality::BestQuality, true}, page.Page)};
    const CFoundBlocks blocks = page.BlocksOf(objects);
    const auto* table = Vtl::CheckedCast<CFoundTableBlock>(blocks.at(0));
    EXPECT_EQ(table->GetRect(), CSRect(100, 94, 506, 300));
    EXPECT_EQ(table->GetCells(),
        (CFoundTableCells{{{}, {0, 0, 2, 1}}, {{120, 220, 200, 240}, {0, 1, 1, 2}}, {{}, {1, 1, 2, 2}}}));
    EXPECT_TRUE(table->NeedsTableAnalysis());
}

TEST(FoundLayoutCreator, TwinTablesStandTogether)
{
    const CCreatorPage page;
    // With margins the tables cover columns 94 to 306 and 304 to 506 and overlap, yet they remain
    // two blocks.
    const CObjects objects{new CTwinTablesDocumentModelObject(
        createTable({100, 100, 300, 200}), createTable({310, 120, 500, 220}), page.Page)};
    EXPECT_EQ(outline(page.LayoutOf(objects)), "[94-206 114-226]");
}

TEST(FoundLayoutCreator, RequisitesHaveTwoCellsInEachRow)
{
    const CCreatorPage page;
    // The object begins at 80, but the block is measured from the line at 100, so its top is 94.
    const Vtl::CPtr<CRequisitesDocumentModelObject> requisites = new CRequisitesDocumentModelObject(
        {100, 80, 500, 300}, splitPoint({300, 100, 310, 300}), {page.Line({100, 100, 300, 120})}, {}, page.Page);
    // A white gap is no boundary between rows.
    requisites->SetRowSplitPoints(CTableGridStructure(
        {.Horizontal = {splitPoint({100, 150, 500, 160}), splitPoint({100, 200, 500, 202}, SPT_BlackSeparator)}}));

    const CFoundBlocks blocks = page.BlocksOf({requisites});
    const auto* table = Vtl::CheckedCast<CFoundTableBlock>(blocks.at(0));
    // Both rows use the same two rectangles: a cell carries the whole height of its column, not
    // just that of its row.
    const CSRect left(100, 100, 300, 300), right(310, 100, 500, 300);
    EXPECT_EQ(table->GetRect(), CSRect(94, 94, 506, 306));
    EXPECT_EQ(table->GetCells(),
        (CFoundTableCells{{left, {0, 0, 1, 1}}, {right, {1, 0, 2, 1}}, {left, {0, 1, 1, 2}}, {right, {1, 1, 2, 2}}}));
}

}
