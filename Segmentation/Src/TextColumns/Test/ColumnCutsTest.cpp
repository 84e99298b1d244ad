/*
 * Checks how much rules, rows of dots and white gaps speak against a block of lines being one
 * column. A rating of 1024 means that nothing cuts it, and 0 that it is surely cut. Each test
 * places lines of two words with a gap between them, puts a separator on the page and rates the
 * text against it. The page must get its separators before Create is called for the rating.
 */
#include "TextColumns/Quality/ColumnCuts.h"

#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// Half of each step stays white: lines are 20 high and begin 40 apart.
constexpr int lineHeight = 20, lineStep = 40;

// Lines of two words, one on each side of a gap.
struct CTwoSides {
    // The usual gap is 60 wide, from 280 to 340, which is three line heights.
    CSInterval Left = {100, 280}, Right = {340, 520};
    int LinesCount = 10;

    CTextColumnDescription Place(::Test::CPlacedPage& page) const
    {
        const CSRect rect(Left.start, 0, Right.end, LinesCount * lineStep);
        CTextColumnDescription text{.Rect = rect, .LineHeight = lineHeight, .Alignment = TA_Left};
        // Ten lines begin at 10, 50 and so on to 370 in a rectangle 400 high, so the loop ends
        // after exactly LinesCount lines.
        for (int top = 10; top < rect.bottom; top += lineStep) {
            const auto line = CLineDocumentModelObject::Create(page.Create());
            line->SetVertRange(top, top + lineHeight);
            for (const CSInterval side : {Left, Right})
                line->AddFragment(page.AddWord({side.start, top, side.end, top + lineHeight}));
            line->Calculate();
            text.Lines.Add(line);
        }
        return text;
    }
};

}

TEST(ColumnCuts, BlackRules)
{
    // The rule costs its quality times a factor that grows with the lines it passes: none for one
    // line, 2/3 for three, the whole for four, 5/4 for five. So 600 through four lines leaves 1024
    // - 600 = 424, and 512 through five leaves 1024 - 640 = 384.
    const struct {
        const char* what;
        int linesCount;
        CSInterval rule; // columns
        int quality, expected;
    } cases[] = {
        {"through one line", 1, {308, 312}, 1024, 1024},
        {"through three lines", 3, {308, 312}, 1024, 342}, // 1 - 2/3
        {"through four lines", 4, {308, 312}, 600, 424},
        {"through five lines, a quarter better", 5, {308, 312}, 512, 384},
        {"through eight lines, whatever it is", 8, {308, 312}, 100, 0},
        {"right of all text", 10, {520, 524}, 1024, 1024},
    };
    for (const auto& [what, linesCount, columns, quality, expected] : cases) {
        SCOPED_TRACE(what);
        ::Test::CPlacedPage page;
        CTextColumnDescription text = CTwoSides{.LinesCount = linesCount}.Place(page);
        // Widens the rectangle beyond the words, which end at 520, so that the rule from 520 to
        // 524 lies inside it and still divides nothing.
        text.Rect.right = 530;
        const CSRect rule(columns.start, text.Rect.top, columns.end, text.Rect.bottom);
        page.Content->BlackSeparators[1]->Add(new CBlackSeparator(rule, /*isVertical*/ true, CQuality(quality)));
        EXPECT_EQ(RateBlackCuts(text, *page.Create()), CQuality(expected));

        // A handwritten mark that covers the rule turns it into a stroke of the pen, and then it
        // costs nothing.
        text.HandwrittenMarks.Add(new CHandwrittenMarkDocumentModelObject(
            Image::CreateRegion(rule), CQuality::BestQuality, CQuality::BestQuality, page.Create()));
        EXPECT_EQ(RateBlackCuts(text, *page.Create()), CQuality::BestQuality) << "drawn by hand";
    }
}

TEST(ColumnCuts, RowsOfDotsAreLeadersWithinTheLines)
{
    // The lines take the rows 10 to 30, 50 to 70 and 90 to 110. With offset 10 the first dots lie
    // in rows 20 to 24, inside a line; with -5 they lie in 5 to 9, above it, and the row counts
    // like a black rule through three lines.
    for (const int offset : {10, -5}) { // of the dots, from the tops of the lines
        SCOPED_TRACE(offset);
        ::Test::CPlacedPage page;
        const CTextColumnDescription text = CTwoSides{.LinesCount = 3}.Place(page);
        const Vtl::CPtr<CDottedSeparator> rule =
            new CDottedSeparator({308, 5, 312, 120}, /*isVertical*/ true, CQuality::BestQuality);
        const Vtl::CPtr<CRasterComponents> dots = new CRasterComponents;
        for (const auto& line : text.Lines) {
            const int top = line->GetTop() + offset;
            dots->Add(new CRasterComponent(CSRect(308, top, 312, top + 4)));
        }
        rule->Dots = dots;
        page.Content->DottedSeparators[1]->Add(rule);
        EXPECT_EQ(RateDottedCuts(text, *page.Create()), CQuality(offset == 10 ? 1024 : 342));
    }
}

TEST(ColumnCuts, WhiteGaps)
{
    const struct {
        const char* what;
        CTwoSides text;
        bool isKnown; // whether the page has a white separator there
        int expected;
    } cases[] = {
        {"between columns", {}, true, 0}, {"between columns, but not found on the page", {}, false, 1024},
        {"too wide to need it", {.Right = {390, 570}}, false, 0},
        {"as between words", {.Right = {292, 520}}, true, 1024},
        {"behind numbers", {.Left = {200, 220}, .Right = {280, 520}}, true, 1024},
        {"in two lines only", {.LinesCount = 2}, true,
            342}, // 2 lines with weight 2 are for it, and 2 missing ones against it
    };
    for (const auto& [what, sides, isKnown, expected] : cases) {
        SCOPED_TRACE(what);
        ::Test::CPlacedPage page;
        CTextColumnDescription text = sides.Place(page);
        const CSRect gap(sides.Left.end, text.Rect.top, sides.Right.start, text.Rect.bottom);
        // A gap 60 wide would get 1024 * 60 / 20 = 3072 and is held to 1024; the gap of 12 between
        // words gets 614.
        const Vtl::CPtr<const CWhiteSeparator> separator =
            new CWhiteSeparator(gap, /*isVertical*/ true, CQuality(std::min(1024 * gap.Width() / lineHeight, 1024)));
        if (isKnown)
            page.Content->WhiteSeparators[1]->Add(separator);
        EXPECT_EQ(RateWhiteCuts(text, *page.Create()), CQuality(expected));
        if (isKnown) {
            // The same separator is now known to both the page and the text, and must not weigh
            // twice.
            text.WhiteSeparators.Add(separator);
            EXPECT_EQ(RateWhiteCuts(text, *page.Create()), CQuality(expected)) << "counts once";
        }
    }
}
