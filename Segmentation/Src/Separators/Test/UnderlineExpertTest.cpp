/*
 * Probes the limits of the underline expert on one line of text, with rules placed just inside and
 * just outside of them. The fixture supplies the words, the page and the expert; its helpers make
 * a rule, or describe the line with or without the range of its letters. The height behind the
 * limits is 21 with the range and 30, that of the rectangle, without it. The expert refers to the
 * fixture's page, so a test may still add separators to that page.
 */
#include "Separators/UnderlineExpert.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// A line with words in the columns 100-200, 220-300 and 600-700, and a blot in 800-900. Its small letters are 21 pixels
// high and stand on row 124.
class UnderlineExpert : public testing::Test {
protected:
    UnderlineExpert()
    {
        for (const CSInterval columns : {CSInterval(100, 200), {220, 300}, {600, 700}, {800, 900}}) {
            const Vtl::CPtr<CWordFragment> word = new CWordFragment(MakeRect(columns, {100, 130}, false));
            // A word must be better than 1024 / 3, which is 341 in whole numbers: the blot just
            // fails and the others just pass.
            word->TextQuality = CQuality(columns.start == 800 ? 341 : 342);
            words.Add(word);
        }
    }

    CSeparatorVariant rule(const CSRect& rect, bool isVertical = false)
    {
        // The array keeps the separator alive for as long as the fixture.
        return static_cast<CBlackSeparator*>(rules.emplace_back(new CBlackSeparator(rect, isVertical, {})));
    }
    CTextRectInfo line() const { return {{100, 100, 900, 130}, 103, 124, words}; }
    CTextRectInfo lineWithoutRange() const { return {line().Rect, words}; }

    Vtl::CArray<Vtl::CPtr<const CWordFragment>> words;
    Vtl::CArray<Vtl::CPtr<CBlackSeparator>> rules;
    CPageContent content{{0, 0, 2000, 1000}, 300};
    // Declared after the page, because it is built from it and keeps a reference to it.
    const CUnderlineExpert expert{content};
};

}

TEST_F(UnderlineExpert, TellsTheKindsOfRules)
{
    const struct {
        const char* what;
        // With the range a rule must be 63 wide, 3 * 21, and have its top in rows 118-136, from 6
        // above the base line to 12 below it. Without the range the lowest top is 130 + 4 * 30 / 7
        // = 147, and a thickness of 13 is too much for a height of 30.
        CSRect rect;
        // Inline needs a word less than 42 columns away: the blank from 341 is 41 behind the word
        // that ends at 300. Whole allows an end to run on by less than 14, or by more if the other
        // end fits and both together stay below 126. A foot rule may end no lower than row 145 and
        // lie no more than 90 columns aside.
        bool hasRange, isInline, isWhole, isInlineOrAtFoot;
    } cases[] = {
        {"a blank to fill in", {341, 126, 500, 128}, true, true, false, true},
        {"a blank before a word", {400, 126, 559, 128}, true, true, false, true},
        {"too far from both words", {342, 126, 558, 128}, true, false, false, true},
        {"too short", {310, 126, 372, 128}, true, false, false, false},
        {"just high enough", {310, 118, 500, 120}, true, true, false, true},
        {"above the base line", {310, 117, 500, 119}, true, false, false, true},
        {"struck through", {100, 112, 300, 114}, true, false, false, false},
        {"just low enough", {100, 136, 300, 138}, true, false, true, true},
        {"below the base line", {100, 137, 300, 139}, true, false, false, true},
        {"far below", {100, 144, 300, 146}, true, false, false, false},
        {"one end runs on", {100, 126, 425, 128}, true, false, true, true},
        {"one end runs on too far", {100, 126, 426, 128}, true, false, false, true},
        {"both ends run on", {86, 126, 314, 128}, true, false, false, true},
        {"a blot is no word", {800, 126, 900, 128}, true, false, false, true},
        {"far behind the line", {991, 126, 1200, 128}, true, false, false, false},
        {"lowest under a rectangle", {100, 147, 300, 149}, false, false, true, false},
        {"too low under a rectangle", {100, 148, 300, 150}, false, false, false, false},
        {"a bar", {100, 126, 300, 139}, false, false, false, false},
    };
    for (const auto& [what, rect, hasRange, isInline, isWhole, isInlineOrAtFoot] : cases) {
        SCOPED_TRACE(what);
        const CTextRectInfo text = hasRange ? line() : lineWithoutRange();
        EXPECT_EQ(expert.IsUnderline(rule(rect), text), isInline);
        EXPECT_EQ(expert.IsWholeUnderline(rule(rect), text), isWhole);
        EXPECT_EQ(expert.IsAnyUnderline(rule(rect), text), isInline || isWhole);
        EXPECT_EQ(expert.IsUnderlineOrFootRule(rule(rect), text), isInlineOrAtFoot);

        // The first text is far below the rule and the last two are alike, so the answer 1 shows
        // that the search passes over a misfit and stops at the first match.
        const CTextRectInfo texts[] = {{{100, 500, 900, 530}, words}, text, text};
        EXPECT_EQ(expert.FindUnderlinedRect(rule(rect), texts), isInline ? 1 : -1);
        EXPECT_EQ(expert.FindWholeUnderlinedRect(rule(rect), texts), isWhole ? 1 : -1);
        EXPECT_EQ(expert.FindAnyUnderlinedRect(rule(rect), texts), isInline || isWhole ? 1 : -1);
        EXPECT_EQ(expert.HasUnderlinedRect(rule(rect), texts), isWhole || isInlineOrAtFoot);
    }
}

TEST_F(UnderlineExpert, RuleOfAGridBelongsToNoText)
{
    // The rule is 2 thick and looks 4 pixels around itself: from 300 it reaches up to 304, where
    // the vertical one begins, and from 301 it runs into it.
    content.BlackSeparators[1]->Add(new CBlackSeparator({304, 0, 306, 200}, true, {}));
    EXPECT_TRUE(expert.IsWholeUnderline(rule({100, 126, 300, 128}), line()));
    const CSeparatorVariant nearGrid = rule({100, 126, 301, 128});
    EXPECT_FALSE(expert.IsWholeUnderline(nearGrid, line()));
    EXPECT_TRUE(CUnderlineExpert(content, {.IgnoreVerticalNeighbours = true}).IsWholeUnderline(nearGrid, line()));
    // The same rectangle passed above; only the direction differs.
    EXPECT_FALSE(expert.IsWholeUnderline(rule({100, 126, 300, 128}, /*isVertical*/ true), line()));
}

TEST_F(UnderlineExpert, RuleAboveRect)
{
    // The rule may be short by its own thickness at each end: 102 - 2 and 898 + 2 just span the
    // text. The gap of 10 doubled is 20, still below 21.
    EXPECT_TRUE(expert.IsRuleAboveRect(rule({102, 88, 898, 90}), line(), 21));
    EXPECT_FALSE(expert.IsRuleAboveRect(rule({103, 88, 898, 90}), line(), 21));  // too short
    // The gap is 11 here, and 22 is not less than 22.
    EXPECT_FALSE(expert.IsRuleAboveRect(rule({100, 87, 900, 89}), line(), 22));  // too far
    EXPECT_FALSE(expert.IsRuleAboveRect(rule({100, 98, 900, 100}), line(), 21)); // touches
    EXPECT_FALSE(expert.IsRuleAboveRect(rule({100, 95, 900, 97}), line(), 20));  // the text is too high
    EXPECT_FALSE(expert.IsRuleAboveRect(rule({100, 95, 900, 97}), line(), -1));  // an unknown limit
}

TEST_F(UnderlineExpert, UnderlineOfTwoRects)
{
    const CTextRectInfo first({100, 100, 300, 130}, 104, 124, words);
    const auto second = [&](int rangeTop, int rangeBottom) {
        return CTextRectInfo({600, 100, 700, 130}, rangeTop, rangeBottom, words);
    };
    const CSeparatorVariant underBoth = rule({100, 132, 700, 134});
    // The heights are 20 and 25. At 26 the ratio is 1.3, midway between 1.1 and 1.5, which rates
    // exactly even and is not enough.
    EXPECT_TRUE(expert.IsUnderlineOfTwoRects(underBoth, first, second(99, 124)));
    EXPECT_FALSE(expert.IsUnderlineOfTwoRects(underBoth, first, second(98, 124))); // half way to unlike heights
    // A range without height is refused before it can become a divisor.
    EXPECT_FALSE(expert.IsUnderlineOfTwoRects(underBoth, first, second(124, 124)));
    EXPECT_FALSE(expert.IsUnderlineOfTwoRects(underBoth, lineWithoutRange(), lineWithoutRange()));

    // Each of the ends alone would pass.
    EXPECT_TRUE(expert.IsUnderlineOfTwoRects(rule({80, 132, 700, 134}), first, second(104, 124)));
    // The ratings are multiplied: an end that is off by 20 passes once, but not twice.
    EXPECT_FALSE(expert.IsUnderlineOfTwoRects(rule({80, 132, 720, 134}), first, second(104, 124)));
    // A gap of 10 lies between the 8 that is still perfect and the 13 that is hopeless, and it
    // counts for both texts.
    EXPECT_FALSE(expert.IsUnderlineOfTwoRects(rule({100, 140, 700, 142}), first, second(104, 124)));
}
