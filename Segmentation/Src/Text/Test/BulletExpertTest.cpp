/*
 * Checks how bullets are told from other small marks beside text, and how a dotted separator is
 * rated as a column of bullets. The first three tests share a synthetic page with three rows of
 * text, to which they add marks as word fragments or as the dots of a separator. The last one
 * starts from a drawn image instead, so that its marks pass through the creation of page objects
 * first.
 */
#include "Text/Lists/BulletExpert.h"

#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/PlacedWords.h"

#include <gtest/gtest.h>

namespace Velmora {

namespace {

using CRects = Vtl::CArray<CSRect>;

constexpr int textHeight = 20;
// Each bullet is 10 pixels square and centred in its row: the first row spans 100 to 120, its
// bullet 105 to 115.
const CRects evenBullets = {{100, 105, 110, 115}, {100, 145, 110, 155}, {100, 185, 110, 195}};

// Three rows of text from x = 140 on, beside the even bullets.
Vtl::CPtr<CPageContent> createListPage()
{
    const Vtl::CPtr<CPageContent> page = new CPageContent({0, 0, 1000, 1000}, 100);
    for (const int top : {100, 140, 180})
        page->WordFragments->Add(::Test::PlaceWord({140, top, 300, top + textHeight}));
    return page;
}

Vtl::CPtr<CDottedSeparator> createDots(const CRects& rects)
{
    // The rectangle starts empty and grows with the dots, so a separator without dots keeps an
    // empty one.
    const Vtl::CPtr<CDottedSeparator> separator = new CDottedSeparator({}, true, CQuality::BestQuality);
    const Vtl::CPtr<CRasterComponents> dots = new CRasterComponents;
    for (const CSRect& rect : rects) {
        dots->Add(new CRasterComponent(rect));
        separator->SetRect(separator->GetRect() | rect);
    }
    separator->Dots = dots;
    return separator;
}

}

TEST(BulletExpert, FindsMarksThatHaveARowEach)
{
    const CSRect first = evenBullets[0], second = evenBullets[1];
    // The sizes lie close to the limits for a text height of 20: the bar is 21 wide, the speck 6
    // square. A fault that concerns a pair costs both marks: two in one row leave none, and
    // neither do heights of 10 and 15, while widths of 10 and 13 still pass as one size.
    const struct {
        const char* what;
        CRects marks, bullets;
    } cases[] = {
        {"no marks", {}, {}},
        {"in any order", {second, first}, {first, second}},
        {"a speck and a bar don't count", {first, {100, 145, 106, 151}, {100, 185, 121, 195}}, {first}},
        {"beyond the strip", {first, {130, 145, 140, 155}}, {first}},
        {"two in a row", {first, {115, 105, 125, 115}}, {}},
        {"one between the rows", {first, {100, 125, 110, 135}}, {}},
        {"one below the text", {first, {100, 225, 110, 235}}, {}},
        {"widths 10 and 13", {first, {100, 145, 113, 155}}, {first, {100, 145, 113, 155}}},
        {"of two sizes", {first, {100, 145, 110, 160}}, {}},
    };
    for (const auto& [what, marks, bullets] : cases) {
        SCOPED_TRACE(what);
        const auto page = createListPage();
        for (const CSRect& rect : marks) {
            const Vtl::CPtr<CWordFragment> mark = new CWordFragment(rect);
            // A low text quality beside the best punctuation quality makes the fragment a mark
            // rather than a letter.
            mark->TextQuality = CQuality(64);
            mark->PunctuationQuality = CQuality::BestQuality;
            page->WordFragments->Add(mark);
        }
        EXPECT_EQ(CBulletExpert(*page, textHeight).FindBullets({90, 0, 400, 400}), bullets);
    }
}

TEST(BulletExpert, TakesTheDotsOfASeparatorButNoLetters)
{
    const auto page = createListPage();
    page->DottedSeparators[1]->Add(createDots(evenBullets));
    // This word stands where a second mark spoils the row in the test above; being a word, it
    // neither counts as a bullet nor costs the row its dot.
    page->WordFragments->Add(::Test::PlaceWord({115, 105, 125, 115}));
    const CBulletExpert expert(*page, textHeight);
    EXPECT_TRUE(expert.HasBullets({90, 0, 400, 400}, 3));
    EXPECT_FALSE(expert.HasBullets({90, 0, 400, 400}, 4));
}

TEST(BulletExpert, RatesADottedSeparator)
{
    const CSRect text(140, 100, 300, 200), farLeft(0, 100, 69, 200);
    // The dots start at 100 and end at 110, the text starts at 140. A neighbour that ends at 70 is
    // 30 pixels away on its side, as the text is on the other: 614. One pixel more on the left
    // gives 921. A white gap restores 1024 only if it covers the dots' full height, 105 to 195;
    // ending at 194 it changes nothing.
    const struct {
        const char* what;
        CRects dots;
        CSRect leftNeighbour, whiteGap;
        int quality;
    } cases[] = {
        {"nothing to the left", evenBullets, {}, {}, 1024},
        {"no dots", {}, {}, {}, 0},
        {"widths 10, 10 and 14", {evenBullets[0], evenBullets[1], {100, 185, 114, 195}}, {}, {}, 341},
        {"reaches into the text", {{131, 105, 141, 115}}, {}, {}, 0},
        {"half way between two texts", evenBullets, {0, 100, 70, 200}, {}, 614},
        {"nearer to its text", evenBullets, farLeft, {}, 921},
        {"with a white gap", evenBullets, farLeft, {110, 105, 140, 195}, 1024},
        {"with a short white gap", evenBullets, farLeft, {110, 105, 140, 194}, 921},
        {"reaches into the neighbour", evenBullets, {0, 100, 101, 200}, {}, 0},
        {"not between the two", evenBullets, {115, 100, 135, 200}, {}, 0},
    };
    for (const auto& [what, dots, leftNeighbour, whiteGap, quality] : cases) {
        SCOPED_TRACE(what);
        const auto page = createListPage();
        if (!whiteGap.IsEmpty())
            page->WhiteSeparators[1]->Add(new CWhiteSeparator(whiteGap, true, CQuality::BestQuality));
        EXPECT_EQ(
            CBulletExpert(*page, textHeight).CalculateBulletQuality(*createDots(dots), leftNeighbour, text), quality);
    }
}

TEST(BulletExpert, FindsPrintedBullets)
{
    ::Test::CCanvas canvas(240, 120, 300);
    for (const int baseLine : {24, 48, 72}) {
        // Read as points at 300 dots per inch, 24 is pixel 100 and the canvas is 1000 by 500
        // pixels, so the rectangle searched below begins right at the squares.
        canvas.Fill(24, baseLine - 4.5, 27.5, baseLine - 1);
        canvas.DrawColumn(33, 220, baseLine, 2, 12);
    }
    const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    EXPECT_EQ(CBulletExpert(*page->GetContent(), 21).FindBullets({100, 0, 1000, 500}).Size(), 3);
}

}
