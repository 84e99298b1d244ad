/*
 * Checks where a possible drop cap ends up: in a paragraph, in an incut beside the text or among
 * the leftover fragments. Candidates come from the paragraphs, from the drop caps set aside and
 * from ink inside the incuts. Most tests lay out a CColumn by plain numbers and call its Correct,
 * which changes the paragraphs, the extracted lines and the incuts in place. CPrintedColumn
 * instead draws a page and runs the extraction of lines and the building of paragraphs before the
 * correction, and can repeat this with the incuts found so far.
 */
#include "Text/Paragraphs/ParagraphDropCapsCorrector.h"
#include "Text/Test/TextLines.h"
#include "Toolset/Test/Canvas.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

using CRects = std::vector<CSRect>;

template<class TObjects>
CRects rectsOf(const TObjects& objects)
{
    CRects rects;
    for (const auto& object : objects) {
        // Incuts carry their rectangle as a member, while the other objects are pointers that are
        // asked for it.
        if constexpr (requires { object.Rect; })
            rects.push_back(object.Rect);
        else
            rects.push_back(object->GetRect());
    }
    return rects;
}

// Beside the lines at 100, 120 and 140.
const CSRect initial(50, 100, 90, 145);

// A column at 100 dpi. Its lines are 10 pixels high and end at x = 500.
struct CColumn {
    // Ink goes to this content, while the lines are made on a blank page of their own. The
    // corrector therefore meets the lines only through the paragraphs.
    const Vtl::CPtr<CPageContent> Content = new CPageContent({0, 0, 1000, 1000}, 100);
    const Vtl::CPtr<Corvaine::IPageObjects> PageOfLines = CreateBlankPage();
    CBuiltParagraphs Built;
    CExtractedLines Extracted;
    CTextColumnIncuts Incuts;

    void AddParagraph(const std::vector<int>& tops, int left = 100, int right = 500, CLineFlags flags = {})
    {
        Vtl::CArray<CSRect> rects;
        for (const int top : tops)
            rects.Add({left, top, right, top + 10});
        Built.Paragraphs.Add(MakeParagraph(MakeLines(*PageOfLines, rects, flags)));
    }
    // With one stroke it looks like a letter, with many like a drawing.
    Vtl::CPtr<CWordFragment> AddInk(const CSRect& rect, int strokes = 1)
    {
        const Vtl::CPtr<CRasterObjectInfo> ink = new CRasterObjectInfo;
        // One stroke means one run in each row and one in each column: 45 and 40 for the initial
        // of 40 by 45 pixels. With nine strokes it has 405 and 360.
        ink->HorzRuns = strokes * rect.Height();
        ink->VertRuns = strokes * rect.Width();
        const Vtl::CPtr<CWordFragment> fragment = new CWordFragment(rect);
        fragment->RasterInfo = ink;
        // The content and the caller share the fragment, so a test can also list it as a leftover
        // or build a drop cap from it.
        Content->WordFragments->Add(fragment);
        return fragment;
    }
    Vtl::CPtr<CDropCapDocumentModelObject> MakeDropCap(const CSRect& rect, int strokes = 1)
    {
        const auto dropCap = CDropCapDocumentModelObject::Create(PageOfLines);
        dropCap->AddComponent(AddInk(rect, strokes));
        dropCap->SetCalculated();
        return dropCap;
    }
    // To the last paragraph.
    void GiveDropCap(const CSRect& rect, int strokes = 1)
    {
        // The same object has to be listed here and set in the paragraph, as it would be after a
        // real extraction.
        Extracted.DropCaps.Add(MakeDropCap(rect, strokes));
        Built.Paragraphs.back()->SetDropCap(Extracted.DropCaps.back());
        // Setting a drop cap makes the paragraph's measures stale, and they cannot be read before
        // this call.
        Built.Paragraphs.back()->Calculate();
    }
    void AddIncut(const CSRect& rect) { Incuts.Add({.Rect = rect, .Side = TIncutSide::Left}); }

    void Correct(bool areIncutsDisabled = false)
    {
        // The page is made only now, so that it includes the ink added by the test up to this
        // point.
        const auto page = Corvaine::IPageObjects::Create(Content);
        CParagraphDropCapsCorrector corrector(*Image::CreateRegion({0, 0, 500, 1000}), *page, nullptr, false);
        corrector.SetIncutsDisabled(areIncutsDisabled);
        corrector.Correct(Built, Extracted, Incuts);
    }
};

// Print that goes the whole way: a paragraph of four lines, then one of eight with an initial beside the first three.
struct CPrintedColumn {
    Vtl::CPtr<Corvaine::IPageObjects> Page;
    CBuiltParagraphs Built;
    CExtractedLines Extracted;
    CTextColumnIncuts Incuts;

    explicit CPrintedColumn(int pointsBetweenParagraphs)
    {
        CCanvas canvas(300, 220, 300);
        canvas.DrawColumn(20, 280, 30, 3, 12);
        canvas.DrawText(20, 66, "and so it ends.");
        // The first paragraph has its last base line at 66, so 0 points continue the spacing of 12
        // without a break and 12 points leave one line free.
        const int baseLine = 78 + pointsBetweenParagraphs;
        // The letter stands on the third base line, 24 points below the first. The three lines
        // beside it start at 52 to leave it room, and the five below return to 20.
        canvas.DrawText(17, baseLine + 24, "H", {.Size = 42});
        canvas.DrawColumn(52, 280, baseLine, 3, 12);
        canvas.DrawColumn(20, 280, baseLine + 36, 4, 12);
        canvas.DrawText(20, baseLine + 84, "and so does this.");
        Page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    }

    // Takes the lines from outside the incuts known so far.
    void Read()
    {
        const auto region = Image::CreateRegion(Page->GetContent()->GetPageRect());
        const auto text = region->Clone();
        // A letter that an earlier call has put into an incut is thereby kept out of the lines.
        for (const CTextColumnIncut& incut : Incuts)
            text->SubtractRect(incut.Rect);
        Extracted = CLinesExtractor(*text, *Page).Extract();
        Built = CParagraphsBuilder(*Page).BuildParagraphs(Extracted);
        // The corrector gets the whole region and not the reduced text, so that the letter in the
        // incut is still within its reach. The incuts it changes carry over to the next call,
        // whereas lines and paragraphs are made anew.
        CParagraphDropCapsCorrector(*region, *Page, nullptr, false).Correct(Built, Extracted, Incuts);
    }
    void ExpectTheInitialInItsParagraph() const
    {
        // Must stop the test on failure, because both paragraphs are accessed by index below.
        ASSERT_EQ(Built.Paragraphs.Size(), 2);
        EXPECT_EQ(Built.Paragraphs[0]->GetLines().Size(), 4);
        EXPECT_EQ(Built.Paragraphs[1]->GetLines().Size(), 8);
        EXPECT_EQ(Extracted.DropCaps, CDropCaps{Built.Paragraphs[1]->GetDropCap()});
        EXPECT_EQ(rectsOf(Extracted.LeftoverFragments), CRects{});
        EXPECT_EQ(rectsOf(Incuts), CRects{});
    }
};

}

TEST(ParagraphDropCapsCorrector, KeepsAGoodDropCap)
{
    CColumn column;
    column.AddParagraph({100, 120, 140});
    column.GiveDropCap(initial);
    const CDropCaps before = column.Extracted.DropCaps;
    column.Correct();
    EXPECT_EQ(column.Extracted.DropCaps, before);
    // It is the same object as before and not a new one with the same rectangle.
    EXPECT_EQ(column.Built.Paragraphs[0]->GetDropCap(), before[0]);
    EXPECT_TRUE(column.Incuts.empty());
    EXPECT_TRUE(column.Extracted.LeftoverFragments.empty());
}

TEST(ParagraphDropCapsCorrector, ADrawingBecomesAnIncutOrALeftover)
{
    for (const bool areIncutsDisabled : {false, true}) {
        CColumn column;
        column.AddParagraph({100, 120, 140});
        // Nine strokes make the ink too intricate for a letter.
        column.GiveDropCap(initial, 9);
        column.Correct(areIncutsDisabled);
        EXPECT_TRUE(column.Extracted.DropCaps.empty());
        // The left is back at 100, so the paragraph has been measured again without the drop cap
        // at 50.
        EXPECT_EQ(column.Built.Paragraphs[0]->GetRect(), CSRect(100, 100, 500, 150));
        EXPECT_EQ(rectsOf(column.Extracted.LeftoverFragments), areIncutsDisabled ? CRects{initial} : CRects{});
        EXPECT_EQ(rectsOf(column.Incuts), areIncutsDisabled ? CRects{} : CRects{initial});
        for (const CTextColumnIncut& incut : column.Incuts)
            EXPECT_TRUE(incut.IsLeft() && incut.IsSingleObject && incut.Kinds.Has(ISK_DropCaps));
    }
}

TEST(ParagraphDropCapsCorrector, RejectsOneThatIsFarHigherThanTheOthers)
{
    CColumn column;
    // Two are 45 pixels high and the third is 200. Each paragraph is added right before its drop
    // cap, because GiveDropCap serves the last one.
    for (const CSRect& rect : {initial, CSRect(50, 200, 90, 245), CSRect(10, 300, 90, 500)}) {
        column.AddParagraph({rect.top, rect.top + 20});
        column.GiveDropCap(rect);
    }
    column.Correct();
    EXPECT_EQ(column.Extracted.DropCaps.Size(), 2);
    EXPECT_EQ(rectsOf(column.Incuts), (CRects{{10, 300, 90, 500}}));
}

TEST(ParagraphDropCapsCorrector, ALetterInAnIncutJoinsTheParagraphsBesideIt)
{
    CColumn column;
    // The initial reaches from 100 to 145, beside the three paragraphs in the middle. The first
    // ends at 90 and the last begins at 180, and both start at 50, where the letter stands, so
    // they have to stay as they are.
    column.AddParagraph({60, 80}, 50);
    column.AddParagraph({100});
    column.AddParagraph({120});
    column.AddParagraph({140, 160});
    column.AddParagraph({180}, 50);
    column.AddInk(initial);
    column.AddIncut({0, 95, 95, 155});
    // There is no ink in this incut, so it must survive the correction.
    column.AddIncut({0, 300, 95, 400});
    const CParagraphs before = column.Built.Paragraphs;
    column.Correct();
    // The lines are gathered in the last of the joined paragraphs, 1 + 1 + 2 of them. Its left
    // becomes 50 because of the letter.
    EXPECT_EQ(column.Built.Paragraphs, (CParagraphs{before[0], before[3], before[4]}));
    EXPECT_EQ(before[3]->GetLines().Size(), 4);
    EXPECT_EQ(before[3]->GetRect(), CSRect(50, 100, 500, 170));
    EXPECT_EQ(column.Extracted.DropCaps, CDropCaps{before[3]->GetDropCap()});
    EXPECT_EQ(rectsOf(column.Incuts), (CRects{{0, 300, 95, 400}}));
}

TEST(ParagraphDropCapsCorrector, WhatInAnIncutIsADropCap)
{
    // Several cases sit right at a limit. Parts from 20 to 55 and from 50 to 90 overlap and form
    // one letter, but parts that merely meet at 50 are two. An extra speck of 10 by 10 is
    // tolerated, one of 20 by 15 is not. A letter is too low if it starts at 110, where the first
    // line ends, and too deep if it reaches 170, the bottom of the last line. Text at 190 is 100
    // pixels from the letter, ten times the line height of 10.
    const struct {
        const char* what;
        CRects ink;
        bool isDropCap;
        int textLeft = 100;
        std::vector<int> linesAbove = {};
    } cases[] = {
        {"one letter", {initial}, true},
        {"in two parts that overlap", {{20, 100, 55, 140}, initial}, true},
        {"two letters", {{10, 100, 50, 145}, initial}, false},
        {"with a speck", {initial, {10, 150, 20, 160}}, true},
        {"with too much else", {initial, {10, 150, 30, 165}}, false},
        {"too small", {{75, 100, 90, 119}}, false},
        {"below the first line", {{50, 110, 90, 155}}, false},
        {"as deep as the paragraph", {{50, 100, 90, 170}}, false},
        {"ten line heights from the text", {initial}, false, 190},
        {"it begins in the middle of a paragraph", {{50, 85, 90, 145}}, false, 100, {60, 80}},
    };
    for (const auto& [what, ink, isDropCap, textLeft, linesAbove] : cases) {
        SCOPED_TRACE(what);
        CColumn column;
        if (!linesAbove.empty())
            column.AddParagraph(linesAbove);
        column.AddParagraph({100, 120, 140, 160}, textLeft);
        for (const CSRect& rect : ink)
            column.AddInk(rect);
        // Large enough to hold the ink of each case.
        column.AddIncut({0, 70, 95, 175});
        column.Correct();
        EXPECT_EQ(column.Extracted.DropCaps.Size(), isDropCap ? 1 : 0);
        // A rejected letter simply stays in its incut and is not reported as a leftover as well.
        EXPECT_EQ(column.Incuts.Size(), isDropCap ? 0 : 1);
        EXPECT_TRUE(column.Extracted.LeftoverFragments.empty());
    }
}

TEST(ParagraphDropCapsCorrector, ParagraphsOfBothInversionsAreNotJoined)
{
    CColumn column;
    // The initial stands beside this inverted line and the first two normal ones. It would need
    // them in one paragraph, and since they cannot be joined, it goes to neither.
    column.AddParagraph({100}, 100, 500, {.IsInverted = true});
    column.AddParagraph({120, 140, 160});
    column.AddInk(initial);
    column.AddIncut({0, 95, 95, 155});
    column.Correct();
    EXPECT_EQ(column.Built.Paragraphs.Size(), 2);
    EXPECT_TRUE(column.Extracted.DropCaps.empty());
}

TEST(ParagraphDropCapsCorrector, TheBetterLetterGetsTheParagraph)
{
    // As large as the initial and at the same height, so only the number of strokes decides, and
    // fewer are better.
    const CSRect inIncut(5, 100, 45, 145);
    for (const bool isOwnBetter : {false, true}) {
        CColumn column;
        column.AddParagraph({100, 120, 140});
        column.GiveDropCap(initial, isOwnBetter ? 1 : 2);
        column.AddInk(inIncut, isOwnBetter ? 2 : 1);
        column.AddIncut({0, 95, 48, 155});
        // With incuts disabled, the loser has to turn up among the leftovers, whichever of the two
        // it is.
        column.Correct(true);
        EXPECT_EQ(column.Extracted.DropCaps, CDropCaps{column.Built.Paragraphs[0]->GetDropCap()});
        EXPECT_EQ(rectsOf(column.Extracted.DropCaps), CRects{isOwnBetter ? initial : inIncut});
        EXPECT_EQ(rectsOf(column.Extracted.LeftoverFragments), CRects{isOwnBetter ? inIncut : initial});
    }
}

TEST(ParagraphDropCapsCorrector, OfEquallyGoodRivalsTheOneAsHighAsTheOthersWins)
{
    // It is 75 pixels high and the initial 45, both drawn with one stroke. Beside another drop cap
    // of 45 the initial wins. Beside one of 90 the higher letter is off by only 15 and wins.
    const CSRect higher(0, 100, 48, 175);
    for (const int otherHeight : {45, 90}) {
        SCOPED_TRACE(otherHeight);
        CColumn column;
        // Five lines reach down to 190, so that even the higher letter ends above the bottom of
        // the paragraph.
        column.AddParagraph({100, 120, 140, 160, 180});
        column.GiveDropCap(initial);
        column.AddInk(higher);
        column.AddIncut(higher);
        column.AddParagraph({300, 320});
        column.GiveDropCap({40, 300, 90, 300 + otherHeight});
        column.Correct();
        ASSERT_TRUE(column.Built.Paragraphs[0]->GetDropCap());
        EXPECT_EQ(column.Built.Paragraphs[0]->GetDropCap()->GetRect(), otherHeight == 45 ? initial : higher);
    }
}

TEST(ParagraphDropCapsCorrector, ASetAsideDropCapNeedsAPlaceOfItsOwn)
{
    // At 100 dpi 16 points are 22.2 pixels, so a side of 23 is over the limit and the one of 22 in
    // the small case is under it.
    static constexpr CSRect stranger(0, 20, 23, 43); // just above 16 points square
    const struct {
        const char* what;
        void (*prepare)(CColumn&);
        bool isIncut;
    } cases[] = {
        {"alone", [](CColumn&) {}, true},
        {"a line runs into it", [](CColumn& column) { column.AddParagraph({130}, 80); }, false},
        {"text on both sides", [](CColumn& column) { column.AddParagraph({130}, 0, 40); }, false},
        {"an incut above it", [](CColumn& column) { column.AddIncut(stranger); }, false},
        {"a leftover above it",
            [](CColumn& column) { column.Extracted.LeftoverFragments.Add(column.AddInk(stranger)); }, false},
        {"a small one",
            [](CColumn& column) {
                column.Extracted.LeftoverFragments.Add(column.AddInk({0, 20, 22, 42}));
            },
            true},
        {"a paragraph between them",
            [](CColumn& column) {
                column.Extracted.LeftoverFragments.Add(column.AddInk(stranger));
                // Its line at 60 runs between the stranger, which ends at 43, and the initial,
                // which begins at 100, so the two no longer share one place.
                column.AddParagraph({60}, 0);
            },
            true},
    };
    for (const auto& [what, prepare, isIncut] : cases) {
        SCOPED_TRACE(what);
        CColumn column;
        // Comes before the paragraph at 140 because the paragraphs are listed from top to bottom.
        prepare(column);
        column.AddParagraph({140, 160});
        column.Built.SetAsideDropCaps.Add(column.MakeDropCap(initial));
        column.Correct();
        // Only the initial is counted, since the stranger may be in either list too.
        EXPECT_EQ(std::ranges::count(rectsOf(column.Incuts), initial), isIncut ? 1 : 0);
        EXPECT_EQ(std::ranges::count(rectsOf(column.Extracted.LeftoverFragments), initial), isIncut ? 0 : 1);
    }
}

TEST(ParagraphDropCapsCorrector, TheLetterOfADissolvedParagraphIsLeftOverOnce)
{
    CColumn column;
    column.Built.SetAsideDropCaps.Add(column.MakeDropCap(initial));
    // The letter is now known twice, as a drop cap set aside and as leftover ink. No paragraph is
    // there to take it, and with incuts disabled it may not be added to the leftovers a second
    // time.
    column.Extracted.LeftoverFragments = column.Built.SetAsideDropCaps[0]->GetComponents();
    column.Correct(true);
    EXPECT_EQ(rectsOf(column.Extracted.LeftoverFragments), CRects{initial});
}

TEST(ParagraphDropCapsCorrector, APrintedInitialBelowAGapStaysWithItsParagraph)
{
    // The base lines of the two paragraphs are 24 points apart instead of 12, and a single reading
    // is enough.
    CPrintedColumn column(12);
    column.Read();
    column.ExpectTheInitialInItsParagraph();
}

// The paragraphs builder gives no drop cap to a line in the middle of evenly spaced text.
TEST(ParagraphDropCapsCorrector, APrintedInitialInRunningTextComesBackByWayOfAnIncut)
{
    CPrintedColumn column(0);
    column.Read();
    ASSERT_EQ(column.Incuts.Size(), 1);
    // Has to be kept now, because the second reading empties the incuts.
    const CRects letter = rectsOf(column.Incuts);
    // This time the letter is cut out of the text before the lines are extracted, and the
    // corrector brings it back from the incut to the paragraph beside it.
    column.Read();
    column.ExpectTheInitialInItsParagraph();
    EXPECT_EQ(rectsOf(column.Extracted.DropCaps), letter);
}
