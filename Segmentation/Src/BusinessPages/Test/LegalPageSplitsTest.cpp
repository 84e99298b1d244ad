/*
 * Checks where a legal page can be split and how good each split is, on pages made of placed words
 * and rules. Both tests compare rectangle and quality in the order in which the finder returns
 * them.
 */
#include "BusinessPages/LegalPreprinted/LegalPageSplits.h"

#include "PageModels/Test/PrintedPage.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPlacedPage;

namespace {

constexpr int textHeight = 40;
const CSRect rows(0, 100, 1000, 500);

void expectSplits(const CLegalPageSplits& splits, const std::vector<std::pair<CSRect, int>>& expected)
{
    // Ends the helper if the counts differ, so that the loop doesn't read past the shorter list.
    ASSERT_EQ(splits.size(), expected.size());
    for (int i = 0; i < splits.Size(); i++) {
        EXPECT_EQ(splits[i].Rect, expected[i].first);
        EXPECT_EQ(splits[i].Quality, expected[i].second) << splits[i].Rect;
    }
}

}

TEST(LegalPageSplits, GapsAreBetterTheWiderTheyAre)
{
    // The gap of 20, half a text height, gets 1024, and the gap of 1 gets 1024 / 20 = 51. The word
    // at the top spans both gaps but doesn't close them.
    CPlacedPage page;
    for (const CSRect& word : {CSRect(100, 110, 199, 200), CSRect(200, 110, 300, 200), CSRect(320, 110, 400, 200),
             CSRect(195, 90, 325, 110)}) // reaches out of the rows
        page.AddWord(word);
    const CDocumentModelContext context = ::Test::MakeContext(page.Create());
    const CLegalPageSplitsFinder finder(context, textHeight);
    expectSplits(finder.FindVerticalSplits(rows), {{{199, 100, 200, 500}, 51}, {{300, 100, 320, 500}, 1024}});
    expectSplits(finder.FindHorizontalSplits(), {});
}

TEST(LegalPageSplits, RulesAreBetterTheLongerTheyAre)
{
    // Splits keep the full length of their rules, even beyond the rows asked for. A rule of 300 on
    // a page of 600 is worth 0.
    CPlacedPage page;
    page.AddRule({100, 0, 102, 600});
    page.AddRule({120, 0, 122, 600}); // a double one with it
    page.AddRule({300, 0, 302, 450}); // three quarters of the page: a half
    page.AddRule({500, 150, 502, 450});
    for (int i = 0; i < 3; i++)
        page.AddRule({50, 200 + 20 * i, 200, 202 + 20 * i});
    const CDocumentModelContext context = ::Test::MakeContext(page.Create());
    expectSplits(CLegalPageSplitsFinder(context, textHeight).FindVerticalSplits(rows),
        {{{100, 0, 122, 600}, 896}, {{300, 0, 302, 450}, 512}, {{500, 150, 502, 450}, 0}});
}
