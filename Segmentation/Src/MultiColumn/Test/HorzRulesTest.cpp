/*
 * Checks what becomes of a horizontal rule when the rules of an area are sorted. It can divide the
 * area and then joins the words, it can go to the free rules, or it is dropped and appears in
 * neither list. The sizes of the two lists tell these fates apart.
 */
#include "MultiColumn/StructureFinder/HorzRules.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

namespace Velmora {

TEST(HorzRules, Sort)
{
    enum TFate { Dropped, Divides, IsFree };
    // The region ends at y = 570: a rule at 520, 50 pixels from there, is free, while one at 500
    // divides. A rule that reaches 15 pixels past the word on both sides is dropped; 100 on the
    // left is too much for that.
    const struct {
        const char* what;
        CSRect rule;
        TFate fate;
        std::vector<CSRect> others = {}; // vertical
        int quality = 1024;
    } cases[] = {
        {"between texts", {100, 300, 500, 302}, Divides},
        {"hardly one", {100, 300, 500, 302}, Dropped, {}, 203},
        {"under the last text", {100, 520, 500, 522}, IsFree},
        {"under it, but far from the end", {100, 500, 500, 502}, Divides},
        {"over the first text", {100, 90, 500, 92}, IsFree},
        {"under a word", {185, 408, 415, 412}, Dropped},
        {"longer than the word", {100, 408, 415, 412}, Divides},
        {"in a grid", {100, 300, 500, 302}, Dropped, {{200, 250, 202, 350}}},
        {"ends at a vertical one", {100, 300, 500, 302}, Divides, {{499, 250, 501, 350}}},
    };
    for (const auto& [what, rule, fate, others, quality] : cases) {
        SCOPED_TRACE(what);
        ::Test::CPlacedPage page;
        CColumnsArea area;
        for (const CSRect& word : {CSRect(100, 100, 500, 110), CSRect(200, 400, 400, 410)}) {
            page.AddWord(word);
            area.Words.Add(new CDivisionWord(word, DWK_TextWord));
        }
        page.Content->BlackSeparators[0]->Add(new CBlackSeparator(rule, false, CQuality(quality)));
        for (const CSRect& other : others)
            page.AddRule(other);
        area.Page = page.Create();
        area.WordHeight = 10;
        SortHorzRules(*Image::CreateRegion({100, 80, 500, 570}), area);
        EXPECT_EQ(area.Words.Size(), fate == Divides ? 3 : 2);
        EXPECT_EQ(area.FreeRules.Size(), fate == IsFree ? 1 : 0);
    }
}

}
