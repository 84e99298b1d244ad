/*
 * Tests the text-only model in its two variants, the plain one and the emergency one, and the
 * steps it builds on. The first group reads whole pages through the generator and compares text
 * objects, found blocks, pictures and tables. The TextOnlyLines group calls the steps directly:
 * words are collected from the region, separators become obstacles, and lines are built from the
 * words. Most cases sit right at a limit, with one value that passes and its neighbour that fails,
 * so a changed threshold shows up at once.
 */
#include "PageModels/TextOnly/TextOnlyDocumentModelGenerator.h"

#include "Models/DocumentModelGeneratorCache.h"
#include "PageModels/TextOnly/TextOnlyLines.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/PlacedPage.h"

#include <cmath>
#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPlacedPage;
using Test::RectsOfAll;

namespace {

using CRects = std::vector<CSRect>;

// Names for the flag that picks the variant, as a bare true or false in the calls would not tell
// which one is meant.
constexpr bool textOnly = false, emergency = true;

CDocumentModelContext makeContext(const Vtl::CPtr<Corvaine::IPageObjects>& page)
{
    CDocumentModelContext context;
    context.PageObjects = page;
    context.Recognizer = new Corvaine::IRecognizer;
    context.SetRegion(page->GetIntermediateRegion());
    return context;
}

CDocumentModelContext makeContext(const CPlacedPage& page)
{
    CDocumentModelContext context = makeContext(page.Create());
    // Replaces the region taken from the page objects, so that a test can make it smaller than the
    // page or cut pieces out of it.
    context.SetRegion(page.Region);
    return context;
}

Vtl::CPtr<CDocumentModelInstance> read(const CDocumentModelContext& context, bool isEmergency)
{
    const Vtl::CPtr<CDocumentModelGenerator> generator = new CTextOnlyDocumentModelGenerator(isEmergency);
    generator->Initialize(context);
    return generator->GetNextInstanceAtLeast(CQuality::WorstQuality);
}

CRects getTexts(const CDocumentModelInstance& instance)
{
    // These are the bare rectangles of the text. The found blocks of the same instance are larger
    // by a margin.
    return RectsOfAll(CollectInstanceObjectsOfType(instance, DMOT_UnconstrainedText));
}

template<class TSeparator>
void add(auto& collections, const CSRect& rect, int quality = 1024)
{
    // The collections come in pairs, horizontal at 0 and vertical at 1. A square counts as
    // horizontal.
    const bool isVertical = rect.Height() > rect.Width();
    collections[isVertical]->Add(new TSeparator(rect, isVertical, CQuality(quality)));
}

CRects getObstacles(const CPlacedPage& page, bool isEmergency)
{
    return RectsOfAll(TextOnly::CollectObstacles(makeContext(page), isEmergency));
}

CRects getLines(const CPlacedPage& page, bool isEmergency)
{
    const CDocumentModelContext context = makeContext(page);
    // No obstacles are passed, so just the words themselves and the gaps between them shape the
    // lines.
    return RectsOfAll(TextOnly::BuildLines(context, TextOnly::CollectWords(context, isEmergency), {}, isEmergency));
}

}

TEST(TextOnlyModel, GivesOneInstanceEvenOfAnEmptyPage)
{
    const Vtl::CPtr<CDocumentModelGenerator> generator = new CTextOnlyDocumentModelGenerator(emergency);
    generator->Initialize(makeContext(CPlacedPage()));
    // Taken before the instance is requested, since afterwards the generator has nothing left to
    // reach. The instance must keep to this bound exactly.
    const CQuality bound = generator->GetQualityUpperBound();

    const auto instance = generator->GetNextInstance(bound);
    ASSERT_NE(instance, nullptr);
    EXPECT_EQ(instance->GetQuality(), bound);
    EXPECT_TRUE(instance->GetFoundLayout()->GetBlocks().empty());
    EXPECT_TRUE(instance->GetCoveredRegion()->IsEmpty());
    EXPECT_FALSE(generator->CanReach(CQuality::WorstQuality));
}

TEST(TextOnlyModel, VariantsDontReplayEachOther)
{
    const CDocumentModelContext context = makeContext(CPlacedPage());
    CDocumentModelGeneratorCache::CreateModuleCache();
    // The three reads share one context, and just the variant differs. If the cache left the
    // variant out of its key, the second read would get the plain instance of the first. The third
    // must get the very instance of the second.
    const auto first = read(context, textOnly), second = read(context, emergency), third = read(context, emergency);
    CDocumentModelGeneratorCache::DestroyModuleCache();

    EXPECT_EQ(first->GetKind(), DMK_TextOnlyModel);
    EXPECT_EQ(second->GetKind(), DMK_EmergencyModel);
    EXPECT_EQ(third, second);
}

TEST(TextOnlyModel, BlocksGetAMarginWithinTheRegion)
{
    CPlacedPage page;
    page.AddLine(100);
    page.AddLine(130);
    page.AddLine(400);
    // Cuts off the line at 400 and leaves one pixel to the left of the others.
    page.Region = Image::CreateRegion({199, 0, 1000, 300});

    const auto instance = read(makeContext(page), emergency);
    EXPECT_EQ(getTexts(*instance), CRects({{200, 100, 400, 150}}));
    EXPECT_EQ(GetRegionRect(*instance->GetCoveredRegion()), CSRect(200, 100, 400, 150));
    const auto blocks = CollectFoundBlocks<CFoundTextBlock>(instance->GetFoundLayout()->GetBlocks());
    // The margin is 2 pixels, but on the left 200 - 2 = 198 would leave the region, so the block
    // stops at 199.
    ASSERT_EQ(RectsOfAll(blocks), CRects({{199, 98, 402, 152}}));
    EXPECT_FALSE(blocks[0]->IsAdditional);
}

TEST(TextOnlyModel, KeepsPrintedColumnsApart)
{
    ::Test::CCanvas canvas(400, 250, 288); // 4 pixels a point
    canvas.DrawColumn(20, 194, 30, 15, 12);
    canvas.DrawColumn(206, 380, 30, 15, 12); // near enough for a line to run on
    const auto context = makeContext(Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite)));

    for (const bool isEmergency : {textOnly, emergency}) {
        const CRects texts = getTexts(*read(context, isEmergency));
        ASSERT_EQ(texts.size(), 2u);
        for (const CSRect& text : texts) {
            // A column is 194 - 20 = 174 points wide. Its height is 14 steps of 12 points and
            // about 9 for the last line. One block over both columns would be 360 points wide.
            EXPECT_NEAR(text.Width(), 4 * 174, 8);
            EXPECT_NEAR(text.Height(), 4 * (14 * 12 + 9), 12);
        }
    }
}

// From top to bottom: text, a photograph, its caption, a ruled table.
TEST(TextOnlyModel, TextKeepsOutOfPicturesAndTables)
{
    ::Test::CCanvas canvas(300, 400, 288); // 4 pixels a point
    canvas.DrawColumn(20, 280, 30, 5, 12);
    // The tones run from 60 to 220, without pure black or white, which is why the image is taken
    // in gray below.
    canvas.Paint(
        60, 100, 240, 220, [](double x, double y) { return 140 + static_cast<int>(80 * std::sin(9 * x + 5 * y)); });
    canvas.DrawText(90, 240, "Waves on the lake in June");
    // Six rules across and five down, one point thick, make five rows of four cells.
    for (int i = 0; i <= 5; ++i)
        canvas.Fill(40, 270 + 20 * i, 261, 271 + 20 * i);
    for (int i = 0; i <= 4; ++i)
        canvas.Fill(40 + 55 * i, 270, 41 + 55 * i, 370);
    // The remainder is taken before the sum, so the numbers lie between 1234 and 9233 and have
    // four digits in each cell. Cell 5, for example, gets 1234 + 8585 % 8000 = 1819.
    for (int cell = 0; cell < 20; ++cell)
        canvas.DrawText(46 + cell % 4 * 55, 284 + cell / 4 * 20, std::to_string(1234 + 1717 * cell % 8000));
    const auto context = makeContext(Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray)));

    for (const bool isEmergency : {textOnly, emergency}) {
        SCOPED_TRACE(isEmergency);
        const auto instance = read(context, isEmergency);
        const CRects pictures = RectsOfAll(CollectInstanceObjectsOfType(*instance, DMOT_Picture));
        ASSERT_EQ(pictures.size(), 1u);
        EXPECT_NEAR(pictures[0].top, 4 * 100, 12);
        EXPECT_NEAR(pictures[0].bottom, 4 * 220, 12);
        // The emergency variant finds the one table, the plain one finds none. So the check below
        // that text ends above the table at 270 points applies to the emergency variant alone.
        EXPECT_EQ(CollectInstanceObjectsOfType(*instance, DMOT_Table).Size(), isEmergency);
        for (const CSRect& text : getTexts(*instance)) {
            EXPECT_FALSE(Intersects(text, pictures[0]));
            EXPECT_TRUE(!isEmergency || text.bottom <= 4 * 270);
        }
    }
}

TEST(TextOnlyModel, OverlappingLinesOfASlantingColumnMakeOneBlock)
{
    ::Test::CCanvas canvas(400, 250, 288);
    canvas.DrawColumn(50, 350, 40, 15, 12);
    // Over 300 points a turn of 1.3 degrees shifts a line by almost 7. With about 9 points of
    // letters its rectangle gets some 16 high, more than the step of 12, so neighbouring lines
    // overlap.
    canvas.Turn(1.3);
    const auto context = makeContext(Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite)));
    EXPECT_EQ(getTexts(*read(context, textOnly)).size(), 1u);
}

TEST(TextOnlyModel, LastResortDoesntLoseVerticalText)
{
    CPlacedPage page;
    const CPlacedPage::CWord word = new CWordFragment(CSRect(100, 100, 120, 300));
    word->IsVertical = true;
    word->TextQuality = CQuality::BestQuality;
    // The word goes straight into the vertical fragments. The emergency variant makes a vertical
    // block of it, the plain one leaves it out.
    page.Content->VertWordFragments->Add(word);

    const auto layout = read(makeContext(page), emergency)->GetFoundLayout();
    const auto blocks = CollectFoundBlocks<CFoundTextBlock>(layout->GetBlocks());
    ASSERT_EQ(RectsOfAll(blocks), CRects({{98, 98, 122, 302}}));
    EXPECT_TRUE(blocks[0]->IsVertical);
    EXPECT_EQ(getTexts(*read(makeContext(page), textOnly)), CRects());
}

TEST(TextOnlyModel, OnlyTheEmergencyVariantDropsTinyBlocks)
{
    CPlacedPage page;
    // Large enough to be a word for both variants, but a block 2 pixels high is too low for the
    // emergency one.
    page.AddWord({100, 100, 120, 102});
    EXPECT_EQ(getTexts(*read(makeContext(page), textOnly)).size(), 1u);
    EXPECT_EQ(getTexts(*read(makeContext(page), emergency)).size(), 0u);
}

TEST(TextOnlyLines, WordsLieInTheRegionAndAreNoSpecks)
{
    CPlacedPage page;
    page.Region->SubtractRect({500, 0, 1000, 100});
    // The first word ends at 500, right where the region is cut, and stays; the next one reaches a
    // single pixel further and goes. The mark of 2 x 2 pixels stays with 102, while a larger one
    // of quality 1024 goes with 101. The stroke shows that a quality of 0 is no reason to drop a
    // word here.
    const CSRect word(400, 10, 500, 30), mark(10, 200, 12, 202), stroke(30, 200, 31, 204);
    page.AddWord(word);
    page.AddWord({450, 50, 501, 70});
    page.Add(mark, 64, 102);
    page.Add({20, 200, 23, 203}, 1024, 101);
    page.Add(stroke, 0);
    EXPECT_EQ(RectsOfAll(TextOnly::CollectWords(makeContext(page), textOnly)), CRects({word, mark, stroke}));
}

TEST(TextOnlyLines, WhiteGapsAsObstacles)
{
    // For the plain variant a gap needs a quality of 717. The emergency variant takes less, and
    // from a length of 180 pixels even 0, though not in a source text. It refuses gaps 3 pixels
    // wide, which the plain one takes if they are upright. Five marks or a word of quality 512
    // inside the gap put off the plain variant alone.
    const struct {
        const char* what;
        int width, height, quality;
        bool partsTextOnly, partsEmergency;
        int marksCount = 0, wordQuality = 0;
        int textType = Corvaine::TT_Image;
    } cases[] = {
        {"sure", 20, 100, 717, true, true},
        {"likely", 20, 100, 716, false, true},
        {"doubtful", 20, 179, 0, false, false},
        {"doubtful, but long", 20, 180, 0, false, true},
        {"length says nothing in a document", 20, 400, 411, false, false, 0, 0, Corvaine::TT_Source},
        {"between tiers of vertical text", 100, 20, 1024, false, true},
        {"narrow", 3, 100, 1024, true, false},
        {"narrow between tiers", 100, 3, 1024, false, false},
        {"a few marks in it", 20, 100, 1024, true, true, 4, 511},
        {"a leader in it", 20, 100, 1024, false, true, 5},
        {"a word in it", 20, 100, 1024, false, true, 0, 512},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        CPlacedPage page;
        page.Language->TextType = test.textType;
        add<CWhiteSeparator>(page.Content->WhiteSeparators, {100, 0, 100 + test.width, test.height}, test.quality);
        // Five marks reach from 100 to 118 and so still lie within the gap of 20 pixels.
        for (int i = 0; i < test.marksCount; ++i)
            page.AddSolid({100 + 4 * i, 10, 102 + 4 * i, 12});
        page.Add({100, 30, 110, 40}, test.wordQuality);
        page.AddWord({90, 50, 110, 60}); // only reaches into it
        EXPECT_EQ(!getObstacles(page, textOnly).empty(), test.partsTextOnly);
        EXPECT_EQ(!getObstacles(page, emergency).empty(), test.partsEmergency);
    }
}

TEST(TextOnlyLines, DrawnSeparatorsAsObstacles)
{
    CPlacedPage page;
    page.Region = Image::CreateRegion({0, 0, 500, 500});
    // The region ends at 500. A horizontal black line may reach its side but not pass it, as the
    // one to 501 shows, while the upright one stays although it runs on to 600. The dots also run
    // past the side and still count for the emergency variant.
    const CSRect dots(0, 10, 600, 12), edge(0, 100, 300, 102), rule(0, 200, 500, 202), upright(400, 300, 402, 600);
    add<CDottedSeparator>(page.Content->DottedSeparators, dots);
    add<CGradientSeparator>(page.Content->GradientSeparators, edge);
    // A word across a gradient decides whether the gradient counts: at quality 614 the edge
    // remains an obstacle, at 615 it is dropped.
    page.Add({10, 90, 50, 110}, 614);
    add<CGradientSeparator>(page.Content->GradientSeparators, {0, 150, 300, 152});
    page.Add({10, 140, 50, 160}, 615);
    add<CBlackSeparator>(page.Content->BlackSeparators, rule, 100);
    add<CBlackSeparator>(page.Content->BlackSeparators, {0, 250, 501, 252});
    add<CBlackSeparator>(page.Content->BlackSeparators, upright);

    EXPECT_EQ(getObstacles(page, textOnly), CRects({edge, rule, upright}));
    EXPECT_EQ(getObstacles(page, emergency), CRects({dots, edge, rule, upright}));
}

TEST(TextOnlyLines, SpecialTextHasFewerObstacles)
{
    CPlacedPage page;
    page.Language->IsSpecialText = true;
    const CSRect gap(100, 0, 120, 300), rule(0, 400, 500, 402);
    add<CWhiteSeparator>(page.Content->WhiteSeparators, gap);
    // In special text a black line needs a quality of 717, whereas the test above keeps one of
    // 100.
    add<CBlackSeparator>(page.Content->BlackSeparators, rule, 717);
    add<CBlackSeparator>(page.Content->BlackSeparators, {0, 450, 500, 452}, 716);

    CDocumentModelContext context = makeContext(page);
    EXPECT_EQ(RectsOfAll(TextOnly::CollectObstacles(context, textOnly)), CRects({gap, rule}));
    // On a rotated image the white gap no longer counts either, and the black rule remains.
    context.AnalysisFlags = AF_RotatedImage;
    EXPECT_EQ(RectsOfAll(TextOnly::CollectObstacles(context, textOnly)), CRects({rule}));
}

TEST(TextOnlyLines, PoorLinesAreDropped)
{
    const struct {
        int height, quality;
        bool isEmergency;
        const char* language;
        bool stays;
    } cases[] = {
        {4, 682, textOnly, "en", true},
        {4, 681, textOnly, "en", false},
        {5, 205, textOnly, "en", true},
        {20, 204, textOnly, "en", false},
        {4, 920, emergency, "en", false},
        {5, 717, emergency, "en", true},
        {20, 716, emergency, "en", false},
        {20, 205, emergency, "ar", true},
    };
    for (const auto& [height, quality, isEmergency, language, stays] : cases) {
        SCOPED_TRACE(testing::Message() << height << " pixels, quality " << quality << ", " << language);
        CPlacedPage page;
        page.Language->Languages = {language};
        page.Add({100, 100, 200, 100 + height}, quality);
        EXPECT_EQ(!getLines(page, isEmergency).empty(), stays);
    }
}

TEST(TextOnlyLines, NoiseIsThinnedOutWhenThereIsTooMuch)
{
    CPlacedPage page({0, 0, 6000, 3000});
    const CSRect small(0, 2700, 50, 2706), high(100, 2700, 150, 2708);
    page.Add(small, 683);
    page.Add(high, 300);
    // The marks stand in 128 rows of 128 places, too far apart to join, and the first two places
    // stay free. So 16382 marks and the two lines below them make 16384, the largest number that
    // is left as it is.
    for (int i = 2; i < 16384; ++i)
        page.Add({i % 128 * 40, i / 128 * 20, i % 128 * 40 + 6, i / 128 * 20 + 6}, 682);
    EXPECT_EQ(getLines(page, textOnly).size(), 16384u);

    page.Add({0, 0, 6, 6}, 682);
    EXPECT_EQ(getLines(page, textOnly), CRects({small, high}));
}

TEST(TextOnlyLines, WidestGapInALine)
{
    // The text is 40 pixels high.
    const struct {
        const char* language;
        bool isEmergency;
        int gap;
    } cases[] = {{"en", textOnly, 70}, {"en", emergency, 63}, {"ja", textOnly, 93}, {"ja", emergency, 74}};
    for (const auto& [language, isEmergency, gap] : cases) {
        SCOPED_TRACE(gap);
        CPlacedPage page;
        page.Language->Languages = {language};
        page.AddWord({0, 100, 100, 120});
        // The first gap has exactly the width given, the second one pixel more, so the line must
        // run over the first and break at the second. With 70 the words meet at 100 to 170 and
        // part at 300 to 371.
        page.AddWord({100 + gap, 100, 300, 120});
        page.AddWord({301 + gap, 100, 500, 120});
        EXPECT_EQ(getLines(page, isEmergency), CRects({{0, 100, 300, 120}, {301 + gap, 100, 500, 120}}));
    }
}
