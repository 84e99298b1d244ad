/*
 * Drives a segmentation session through the calls that a host makes (region analysis, table
 * analysis, search for shadows) and through two searches of its private interface. A typical test
 * takes its arguments from CArguments, creates a session, runs it on a layout or table that the
 * test owns, and compares a text from KindsOf or Describe with the expected one. Callbacks count
 * the questions and notices of a run, and may cancel it, throw or start another run. After a
 * failed or cancelled region analysis, the host's layout must be as before and the same session
 * must still give its usual result.
 */
#include "Entry/SegmentationSessionPrivate.h"

#include "Entry/PageRoad.h"
#include "Entry/Test/HostSide.h"
#include "Platform/Vantle/Setup.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/SourcePicture.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

// Of DrawColumnsAndRules.
const Vtl::CRect wholePage{0, 0, 300, 160}, leftHalf{0, 0, 150, 160};
// Compared as a whole, so the order counts too: both text blocks come before the box, and the rule
// comes last.
const char allKinds[] = "text text box rule";

// As a host may pass it: with what an earlier analysis has found, and an object of its own.
class CUsedLayout {
public:
    // The root's Region stays null. An analysis that completes sets it, so IsUntouched can tell
    // from the null that nothing was written.
    CUsedLayout()
    {
        block->Region = Image::CreateRegion({1, 2, 3, 4});
        root->GetBlocks()->Add(block);
        Layout->Properties = properties;
    }
    // Compares the pointer, not the content: the host's own object must stay attached even when a
    // successful analysis replaces the blocks.
    bool HasItsProperties() const { return Layout->Properties == properties; }
    // Wants the same root object, still without a region, and the one table with the rectangle
    // from the constructor. Putting equal blocks under a new root would not pass.
    bool IsUntouched() const
    {
        return Layout->GetRoot() == root && !root->Region && Describe(*Layout) == "table:1:2:3:4" && HasItsProperties();
    }

    // Must stay above root: members are initialized in the order of their declaration, and root is
    // taken from Layout.
    const Vtl::CPtr<Corvaine::ILayout> Layout = CreateLayout();

private:
    const Vtl::CPtr<Corvaine::IContainerBlock> root = Layout->GetRoot();
    const Vtl::CPtr<Corvaine::IBlock> block = new Corvaine::ITableBlock;
    const Vtl::CPtr<Vtl::IObject> properties = new Vtl::IObject;
};

// No rectangle gives a null pointer, which the analysis takes as "no limit". An empty rectangle
// gives a real region without area, and that is another case: null as the region finds the whole
// page, an empty region finds nothing.
Vtl::CPtr<Image::IRegion> regionOf(const std::optional<Vtl::CRect>& rect)
{
    return rect ? Image::CreateRegion(*rect) : nullptr;
}

}

TEST(AnalyzeRegion, FindsWhatLiesInTheRegion)
{
    const struct {
        const char* What;
        std::optional<Vtl::CRect> Region, Excluded;
        const char* Kinds;
        // Expected bounds of the root: the region cut to the page, so -50, -50, 1000, 1000 becomes
        // 0, 0, 300, 160. What is excluded does not shrink them: without the left half the root is
        // still the whole page.
        Vtl::CRect Root;
    } cases[] = {
        {"the whole page", {}, {}, allKinds, wholePage},
        {"a region that sticks out", Vtl::CRect{-50, -50, 1000, 1000}, {}, allKinds, wholePage},
        {"one column; the rule is cut", leftHalf, {}, "text", leftHalf},
        {"all but that column", {}, leftHalf, "text box", wholePage},
        {"white paper", Vtl::CRect{0, 100, 150, 160}, {}, "", {0, 100, 150, 160}},
        {"all is excluded", leftHalf, wholePage, "", leftHalf},
        {"all is excluded but what sticks out", Vtl::CRect{-50, -50, 1000, 1000}, wholePage, "", wholePage},
        {"an empty region", Vtl::CRect{}, {}, "", {}},
    };
    // One session serves all the cases, so a result that leaked from one into the next would show.
    const auto session = CArguments().CreateSession();
    for (const auto& [what, rect, excludedRect, kinds, root] : cases) {
        SCOPED_TRACE(what);
        // It starts with a table block. No expected text contains a table, so the old blocks must
        // be gone after a run, even after one that finds nothing.
        const CUsedLayout used;
        const auto region = regionOf(rect), excluded = regionOf(excludedRect);
        session->AnalyzeRegion(region, excluded, used.Layout, nullptr);
        EXPECT_EQ(KindsOf(*used.Layout), kinds);
        EXPECT_EQ(used.Layout->GetRoot()->Region->GetBoundingRect(), root);
        EXPECT_TRUE(used.HasItsProperties());
        // The host's region must come back unchanged, and a count of 1 means that the variable
        // here is its sole owner: the session has kept no reference to it.
        EXPECT_TRUE(!region || (region->IsEqualTo(*regionOf(rect)) && region->RefCount() == 1));
        EXPECT_TRUE(!excluded || excluded->IsEqualTo(*regionOf(excludedRect)));
    }
}

TEST(AnalyzeRegion, RefusesARegionOutsideThePage)
{
    const auto session = CArguments().CreateSession();
    const CUsedLayout used;
    EXPECT_EQ(ThrownError([&] {
        // The left edge, 300, is the right edge of the page, so the two touch without sharing any
        // area. That is an error, unlike an empty region, which gives an empty layout.
        session->AnalyzeRegion(Image::CreateRegion({300, 0, 400, 160}), nullptr, used.Layout, nullptr);
    }),
        "InternalError");
    EXPECT_TRUE(used.IsUntouched());
    EXPECT_EQ(KindsOf(*Analyze(*session)), allKinds);
}

TEST(AnalyzeRegion, FollowsThePageOptions)
{
    // The first option takes away the text blocks and leaves the box and the rule; the second does
    // the reverse.
    const std::pair<TPageOption, const char*> cases[] = {
        {TPageOption::ShouldReturnEmptyLayout, "box rule"},
        {TPageOption::ProhibitSeparatorDetection, "text text"},
    };
    for (const auto& [option, kinds] : cases) {
        // New arguments for each option, since Set changes PageParams in place and the options
        // would add up.
        const CArguments arguments;
        arguments.PageParams->Set(option, true);
        EXPECT_EQ(KindsOf(*Analyze(*arguments.CreateSession())), kinds);
    }
}

TEST(AnalyzeRegion, AddsWhatTheModelsHaveSkippedOfASourceDocument)
{
    // With the extraction flag off, an image with text gives nothing; with it on, the word becomes
    // a text block. A source document gives the picture although the flag is off.
    const struct {
        Corvaine::TTextType TextType;
        bool ShouldExtractText;
        const char* Kinds;
    } cases[] = {
        {Corvaine::TT_ImageWithText, false, ""},
        {Corvaine::TT_ImageWithText, true, "text"},
        {Corvaine::TT_Source, false, "picture"},
    };
    for (const auto& [textType, shouldExtractText, kinds] : cases) {
        CPlacedPage page;
        page.Language->TextType = textType;
        const auto word = page.AddWord({100, 100, 200, 120});
        word->XInfo = new CXObjectInfo;
        page.Content->TextLayerFragments[0]->Add(word);
        AddSourcePicture(page, {500, 300, 700, 500}, {500, 300, 700, 500});
        const CArguments arguments{.Page = page.Create()};
        // This option leaves out the text of the page models, as FollowsThePageOptions shows, so a
        // text block here has to come from the extraction that follows them.
        arguments.PageParams->Set(TPageOption::ShouldReturnEmptyLayout, true);
        arguments.PageParams->Set(TPageOption::ExtractUncoveredXTextAfterAnalysis, shouldExtractText);
        EXPECT_EQ(KindsOf(*Analyze(*arguments.CreateSession())), kinds);
    }
}

// Works on a tree built by hand, without a session. The empty picture lies one level down, in a
// container that has an area itself, so the removal has to go into containers and not just over
// the root's own blocks.
TEST(AnalyzeRegion, RemovesBlocksThatWereClippedToNothing)
{
    // Returns the added block so that it can serve as the container of later calls, as inner does.
    const auto add = [](Corvaine::IBlock& container, Corvaine::IBlock* block, const Vtl::CRect& rect) {
        block->Region = Image::CreateRegion(rect);
        container.GetBlocks()->Add(block);
        return block;
    };
    const auto layout = CreateLayout();
    add(*layout->GetRoot(), new Corvaine::ITextBlock, {});
    Corvaine::IBlock* const inner = add(*layout->GetRoot(), new Corvaine::IContainerBlock, leftHalf);
    add(*inner, new Corvaine::IRasterPictureBlock, {});
    add(*inner, new Corvaine::ITextBlock, {1, 2, 3, 4});
    RemoveEmptyBlocks(*layout->GetRoot());
    EXPECT_EQ(Describe(*layout), "text:1:2:3:4");
}

TEST(AnalyzeRegion, LeavesOutTextBeyondTheImage)
{
    CPlacedPage page;
    page.AddLine(100);
    page.AddLine(400);
    // Swaps in the image of a page that is 300 high while the text layer stays as it was. The line
    // at 400 then has no image beneath it, and one text block is left.
    page.Content->ExtendedImage = CPlacedPage({0, 0, 1000, 300}).Create()->GetContent()->ExtendedImage;
    const auto session = CArguments{.Page = page.Create()}.CreateSession();
    const auto layout = CreateLayout();
    session->AnalyzeRegion(page.Region, nullptr, layout, nullptr);
    EXPECT_EQ(KindsOf(*layout), "text");
}

TEST(AnalyzeRegion, LooksForTextOnlyOnAHugePageAndSaysSo)
{
    // Widths on either side of the limit, with the same height: 7099 gives no notice, 7100 gives
    // notice 20.
    for (const auto& [width, notices] : {std::pair{7099, std::vector<int>{}}, {7100, {20}}}) {
        CPlacedPage page({0, 0, width, 300});
        page.AddLine(100);
        const Vtl::CPtr<CCallback> callback = new CCallback;
        const auto session = CArguments{.Page = page.Create()}.CreateSession();
        EXPECT_EQ(KindsOf(*Analyze(*session, callback)), "text");
        EXPECT_EQ(callback->Notices, notices);
        // Without a callback there is nobody to take the notice, and the text must be found all
        // the same.
        EXPECT_EQ(KindsOf(*Analyze(*session)), "text");
    }
}

// A first run counts the questions; then the analysis is repeated once per question and cancelled
// there. Questions are numbered from 0, so a run cancelled at question 2 has asked three. A count
// above last + 1 would mean that the analysis went on asking after the refusal.
TEST(AnalyzeRegion, CancellingAtAnyQuestionLeavesTheLayoutUntouched)
{
    // Its parts are read by contests within the contest: what is below the header, and the box in a column.
    ::Test::CCanvas canvas(400, 330, 100);
    canvas.DrawText(30, 25, "Orchards and chapels");
    canvas.DrawColumn(30, 190, 60, 19, 13);
    canvas.DrawColumn(210, 370, 60, 8, 13);
    canvas.DrawFrame(210, 165, 370, 240);
    canvas.DrawColumn(220, 360, 183, 4, 13);
    canvas.DrawColumn(210, 370, 255, 4, 13);
    const auto pageOfParts = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    for (const auto& session : {CArguments().CreateSession(), CArguments{.Page = pageOfParts}.CreateSession()}) {
        const Vtl::CPtr<CCallback> counter = new CCallback;
        const std::string expected = Describe(*Analyze(*session, counter));
        // Without this check, a session that asked nothing would skip the loop and pass.
        ASSERT_GT(counter->QuestionsCount, 0);
        for (int last = 0; last < counter->QuestionsCount; ++last) {
            SCOPED_TRACE(last);
            const Vtl::CPtr<CCallback> callback = new CCallback;
            callback->Answer = [&](int question) { return question != last; };
            const CUsedLayout used;
            session->AnalyzeRegion(nullptr, nullptr, used.Layout, callback);
            EXPECT_TRUE(used.IsUntouched());
            EXPECT_EQ(callback->QuestionsCount, last + 1);
            // Uses the session that has just been cancelled, so a half-finished state left in it
            // would change this result.
            EXPECT_EQ(Describe(*Analyze(*session)), expected);
        }
    }
}

TEST(AnalyzeRegion, PassesOnAnErrorOfTheCallback)
{
    const auto session = CArguments().CreateSession();
    const Vtl::CPtr<CCallback> callback = new CCallback;
    // The explicit bool is needed: the body has no return statement, so the lambda would otherwise
    // return void and not fit Answer.
    callback->Answer = [](int) -> bool { throw new Vtl::CUserException(u"HostError"); };
    const CUsedLayout used;
    // The error has to cross the analysis under its own name and must not turn into an
    // "InternalError".
    EXPECT_EQ(ThrownError([&] { session->AnalyzeRegion(nullptr, nullptr, used.Layout, callback); }), "HostError");
    EXPECT_TRUE(used.IsUntouched());
    EXPECT_EQ(KindsOf(*Analyze(*session)), allKinds);
}

// At each question of the outer run, two more runs are made on the same session, one cancelled and
// one complete. The outer run must still give its layout and ask as many questions as an
// undisturbed one, so runs cannot share working state in the session.
TEST(AnalyzeRegion, ACallbackMayStartTheSameAnalysisAgain)
{
    const auto session = CArguments().CreateSession();
    const Vtl::CPtr<CCallback> counter = new CCallback;
    const std::string expected = Describe(*Analyze(*session, counter));

    const Vtl::CPtr<CCallback> callback = new CCallback, canceller = new CCallback;
    // Refuses the last question of a full run, which makes the cancellation as late as it can be.
    // With 5 questions in all, 0 to 3 get a yes and 4 gets a no.
    canceller->Answer = [&](int question) { return question + 1 < counter->QuestionsCount; };
    callback->Answer = [&](int) {
        // One canceller serves all the nested runs. Its count goes back to 0 so that each of them
        // is refused at its own last question.
        canceller->QuestionsCount = 0;
        // The layout that Analyze gives back is empty when the run was cancelled.
        EXPECT_EQ(Describe(*Analyze(*session, canceller)), "");
        EXPECT_EQ(Describe(*Analyze(*session)), expected);
        return true;
    };
    EXPECT_EQ(Describe(*Analyze(*session, callback)), expected);
    EXPECT_EQ(callback->QuestionsCount, counter->QuestionsCount);
}

// The rows are answers that are missing or break off at some level: no lines, no words, no
// readings, no characters. The layout must be the same for all of them, so a text without content
// has no more effect than no text.
TEST(AnalyzeRegion, TakesAnyAnswerOfARecognizer)
{
    using CText = Corvaine::CRecognizedText;
    const struct {
        const char* What;
        void (*Answer)(CText& text); // null: no text at all
    } cases[] = {
        {"no lines", [](CText&) {}},
        {"null", nullptr},
        {"a line without words", [](CText& text) { text.Lines.emplace_back(); }},
        {"a word without readings", [](CText& text) { text.Lines.emplace_back().Words.emplace_back(); }},
        {"a reading without characters",
            [](CText& text) { text.Lines.emplace_back().Words.emplace_back().Variants.emplace_back(); }},
    };
    class CReader final : public Corvaine::IRecognizer {
    public:
        explicit CReader(void (*answer)(CText&)) : answer(answer) {}
        bool IsAvailable() const override { return true; }
        // A margin far below zero, larger in size than the page of 400 by 330, is one more odd
        // answer that the analysis has to bear.
        int GetRectMargin() const override { return -1000; }
        Vtl::CPtr<CText> RecognizeRect(const Vtl::CRect&, bool, bool, int) override
        {
            // Counted before the answer is made, so a null answer counts as well.
            ++QuestionsCount;
            const Vtl::CPtr<CText> text = answer ? new CText : nullptr;
            if (answer)
                answer(*text);
            return text;
        }
        Vtl::CPtr<const Corvaine::ILanguageInfo> GetLanguages() const override { return nullptr; }

        int QuestionsCount = 0;

    private:
        void (*const answer)(CText&);
    };

    ::Test::CCanvas canvas(400, 330, 150);
    canvas.DrawColumn(40, 360, 50, 18, 13);
    canvas.DrawText(196, 315, "17"); // which might be a blot
    const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    std::string expected;
    for (const auto& [what, answer] : cases) {
        SCOPED_TRACE(what);
        const Vtl::CPtr<CReader> reader = new CReader(answer);
        const std::string found = Describe(*Analyze(*CArguments{.Page = page, .Recognizer = reader}.CreateSession()));
        // Shows that the recognizer was really asked; otherwise equal layouts would prove nothing
        // about its answers.
        EXPECT_GT(reader->QuestionsCount, 0);
        // No layout is written down beforehand: the result of the first row becomes the standard
        // for the others.
        if (expected.empty())
            expected = found;
        EXPECT_EQ(found, expected);
    }
}

// The regions count as they were when the call began. Read again after the first question, they
// would be the left half with the whole page excluded, which gives an empty layout, as the case
// "all is excluded" shows.
TEST(AnalyzeRegion, ACallbackMayChangeTheRegions)
{
    const auto region = Image::CreateRegion(wholePage), excluded = Image::CreateRegion({});
    const Vtl::CPtr<CCallback> callback = new CCallback;
    callback->Answer = [&](int) {
        region->SetRect(leftHalf);
        excluded->SetRect(wholePage);
        return true;
    };
    const auto layout = CreateLayout();
    CArguments().CreateSession()->AnalyzeRegion(region, excluded, layout, callback);
    EXPECT_EQ(KindsOf(*layout), allKinds);
}

// Settings are read once a process, so this runs in a new one.
TEST(AnalyzeRegion, TheEmulationOfATextColumnReplacesOnlyTheContest)
{
    // Runs in the child process, and has to store the setting before the session is created. The
    // text blocks are not compared, since the emulation makes them; the box and the rule must
    // still be there at the end.
    const auto hasRulesWithoutContest = [] {
        Vtl::CSetup::SetString(
            u"Velmora.Segmentation\\TextColumnAnalysis", u"Final.ShouldEmulateTextColumnAnalysis", u"1");
        const Vtl::CPtr<CCallback> callback = new CCallback; // only page models ask it
        return KindsOf(*Analyze(*CArguments().CreateSession(), callback)).ends_with("box rule") &&
               callback->QuestionsCount == 0;
    };
    // This style starts the test program anew for the child. A plain fork would inherit settings
    // that earlier tests have already caused to be read.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // The result true becomes exit code 1, and false becomes 0, which fails the test. _Exit ends
    // the child at once, without destroying static objects.
    EXPECT_EXIT(std::_Exit(hasRulesWithoutContest()), testing::ExitedWithCode(true), "");
}

TEST(AnalyzeRegion, TakesAndGivesSourceCoordinatesOnADerivedPage)
{
    const auto turned =
        CArguments().Page->Derive(*Image::CreateRegion(wholePage), Corvaine::RT_UpsideDown, false, false, false);
    const CArguments arguments{.Page = turned};
    const auto layout = CreateLayout();
    arguments.CreateSession()->AnalyzeRegion(Image::CreateRegion({0, 60, 300, 90}), nullptr, layout, nullptr);
    // On the page of 300 by 160 turned upside down, the rule lies at y 84 to 86 (160 - 76 and 160
    // - 74). The expected 74 to 76 shows that the result was turned back; x reads 10 to 290 either
    // way.
    EXPECT_EQ(Describe(*layout), "rule:10:74:290:76");
}

TEST(AnalyzeTable, FindsRowsAndColumnsInSourceCoordinates)
{
    const auto page = Corvaine::IPageObjects::Create(DrawPage({
        "                    ",
        " +-----+----------+ ",
        " |     |          | ",
        " +-----+----------+ ",
        " |     |     |    | ",
        " |     |     |    | ",
        " |     |     |    | ",
        " +-----+-----+----+ ",
        "                    ",
    }));
    const auto turned =
        page->Derive(*Image::CreateRegion(page->GetSourceRect()), Corvaine::RT_UpsideDown, false, false, false);
    for (const auto& analysed : {page, turned}) {
        const Vtl::CPtr<Corvaine::ITableBlock> table = new Corvaine::ITableBlock;
        table->Region = Image::CreateRegion({5, 5, 195, 85});
        CArguments{.Page = analysed}.CreateSession()->AnalyzeTable(table, nullptr);
        // Lines run through the middle of characters of 10 by 10 pixels: counted from 0, the inner
        // + signs in columns 7 and 13 give 75 and 135, and the line in row 3 gives 35. The outer
        // frame is not listed. On the turned page of 200 by 90 the same lines lie at 65, 125 and
        // 55, so the second round needs a result that is turned back.
        EXPECT_EQ(table->VerticalSeparators, (Vtl::CArray<int>{75, 135}));
        EXPECT_EQ(table->HorizontalSeparators, (Vtl::CArray<int>{35}));
        // Three columns by two rows would make 6, but the upper right cell spans the last two
        // columns.
        EXPECT_EQ(table->Cells.Size(), 5);
    }
}

TEST(AnalyzeTable, MakesOneCellOfAnAreaWithoutATableAndSaysSo)
{
    const Vtl::CRect whitePaper{0, 100, 150, 160};
    const Vtl::CPtr<Corvaine::ITableBlock> table = new Corvaine::ITableBlock;
    table->Region = Image::CreateRegion(whitePaper);
    // Stands for the result of an earlier analysis. No table is found in this area, so the
    // separator has to be cleared.
    table->AddHorizontalSeparator(120);
    const Vtl::CPtr<Vtl::IObject> properties = table->Properties = new Vtl::IObject;
    const Vtl::CPtr<CCallback> callback = new CCallback;
    const auto session = CArguments().CreateSession();
    session->AnalyzeTable(table, callback);
    EXPECT_EQ(callback->Notices, std::vector{21});
    EXPECT_EQ(table->Region->GetBoundingRect(), whitePaper);
    EXPECT_TRUE(table->HorizontalSeparators.empty());
    EXPECT_EQ(table->Cells.Size(), 1);
    EXPECT_EQ(table->Properties, properties);
    // The table now has one cell from the first run. The count stays 1, so cells are replaced and
    // not added, and a null callback is accepted where a notice is due.
    session->AnalyzeTable(table, nullptr);
    EXPECT_EQ(table->Cells.Size(), 1);
}

TEST(FindShadows, GivesAPageWithoutShadowsWholeInSourceCoordinates)
{
    const auto part = Image::CreateRegion({100, 20, 300, 120});
    // The part is 200 by 100, and a quarter turn makes it 100 by 200, so an answer left in the
    // coordinates of the derived page could not equal the part.
    const auto turned = CArguments().Page->Derive(*part, Corvaine::RT_Clockwise, false, false, false);
    const Vtl::CPtr<Corvaine::IShadowReceiver> receiver = new Corvaine::IShadowReceiver;
    CArguments{.Page = turned}.CreateSession()->FindShadows(receiver);
    EXPECT_TRUE(receiver->Region->IsEqualTo(*part));

    ::Test::CCanvas canvas(400, 300, 150);
    canvas.DrawColumn(60, 340, 60, 16, 12);
    canvas.Turn(2);
    const auto deskewed = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite), {.ShouldDeskew = true});
    // The receiver is used again, so its region from the first search has to be replaced. Although
    // the page was straightened, the answer must be exactly the upright source rectangle, without
    // slanted edges.
    CArguments{.Page = deskewed}.CreateSession()->FindShadows(receiver);
    EXPECT_TRUE(receiver->Region->IsEqualTo(*Image::CreateRegion(deskewed->GetSourceRect())));
}

TEST(BuildSeparatorsBoxes, UsesTheGivenAreaSeparatorsAndParameters)
{
    const CArguments arguments;
    // The two searches are not in the host's interface, so the session is cast to the private one.
    const Vtl::CPtr<ISegmentationSessionPrivate> session =
        Vtl::CheckedCast<ISegmentationSessionPrivate>(arguments.CreateSession());
    CSeparatorVariants separators;
    // Horizontal separators are collected first and vertical ones after them, so the last element
    // is a vertical one; pop_back below relies on this. The area starts at 90, which leaves out
    // the rule at 74 to 76.
    for (const bool isVertical : {false, true}) {
        separators.AppendArray(
            CollectSeparatorVariantsInRect(*arguments.Page->GetContent(), {0, 90, 300, 160}, isVertical, SK_Black));
    }
    const auto page = Image::CreateRegion(wholePage);
    EXPECT_EQ(session->BuildSeparatorsBoxes(*page, {}, separators).Size(), 1);
    // The box lies outside the left half, so the same separators give nothing there: the area
    // counts, not just the list.
    EXPECT_EQ(session->BuildSeparatorsBoxes(*Image::CreateRegion(leftHalf), {}, separators).Size(), 0);
    EXPECT_EQ(session->BuildSeparatorsBoxes(*page, {.MinBoxWidth = 72}, separators).Size(), 0)
        << "It is 0.9 inches wide";
    // Takes away a vertical side of the box. With a side gone there is no box by default, but
    // there is one again once a missing side is allowed.
    separators.pop_back();
    EXPECT_EQ(session->BuildSeparatorsBoxes(*page, {}, separators).Size(), 0);
    EXPECT_EQ(session->BuildSeparatorsBoxes(*page, {.ShouldAllowMissingSide = true}, separators).Size(), 1);
}

TEST(FindTableHypotheses, UsesTheGivenRegionAndParameters)
{
    const Vtl::CPtr<ISegmentationSessionPrivate> session =
        Vtl::CheckedCast<ISegmentationSessionPrivate>(CArguments().CreateSession());
    const auto page = Image::CreateRegion(wholePage);
    EXPECT_EQ(session->FindTableHypotheses(*page, {}).Size(), 1) << "the box";
    // Region and session are as in the call before, so it is the flag alone that rules the box
    // out.
    EXPECT_EQ(session->FindTableHypotheses(*page, {.IsSeparatorsOnly = true}).Size(), 0);
    EXPECT_EQ(session->FindTableHypotheses(*Image::CreateRegion(leftHalf), {}).Size(), 0);
}
