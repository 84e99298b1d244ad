/*
 * Checks the functions that judge table lines by their words, measure the space between lines,
 * pick the lines inside a rectangle and collect the white between words. The lines come from
 * createLine, which needs only the look of each word, or from words placed on a CPlacedPage. Many
 * cases sit right on either side of a limit, so even a small shift of a threshold shows up here.
 */
#include "TableGrid/TableText.h"

#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPlacedPage;
using Test::RectsOfAll;

namespace {

struct CWordLook {
    int Height, TextQuality, PunctuationQuality = 0;
};

// Words side by side, 20 pixels wide, a pixel apart.
Vtl::CPtr<CLineFragment> createLine(const std::vector<CWordLook>& words, int top = 0)
{
    const Vtl::CPtr<CLineFragment> line = new CLineFragment(false, false);
    for (int x = 0; const CWordLook& look : words) {
        const Vtl::CPtr<CWordFragment> word = new CWordFragment({x, top, x + 20, top + look.Height});
        word->TextQuality = CQuality(look.TextQuality);
        word->PunctuationQuality = CQuality(look.PunctuationQuality);
        line->AddWordFragment(word);
        x += 21;
    }
    return line;
}

}

TEST(TableText, TextLines)
{
    // The text height passed below is 10, so the words of 4 and 5 pixels test a limit at half of
    // it. Quality 897 passes even at ten times that height, while 896 already fails at 30.
    const struct {
        const char* what;
        std::vector<CWordLook> words;
        bool isText;
    } cases[] = {
        {"clean text of any height", {{100, 897}}, true},
        {"doubtful and lower than 20.5 pixels", {{20, 700}}, true},
        {"doubtful and higher", {{21, 700}}, false},
        {"a mark", {{10, 700, 512}}, false},
        {"a mark among others", {{10, 700, 512}, {10, 0}}, true},
        {"too low", {{4, 896}, {4, 896}}, false},
        {"just high enough", {{5, 896}, {5, 896}}, true},
        {"too high", {{30, 896}, {30, 896}}, false},
        {"nothing like letters", {{10, 511}, {10, 511}}, false},
        {"no words", {}, false},
    };
    for (const auto& [what, words, isText] : cases)
        EXPECT_EQ(IsTextLine(*createLine(words), 10), isText) << what;
}

TEST(TableText, ReliableLines)
{
    EXPECT_TRUE(IsReliableLine(*createLine({{10, 945, 512}})));
    EXPECT_FALSE(IsReliableLine(*createLine({{10, 944}})));
    EXPECT_FALSE(IsReliableLine(*createLine({{10, 945, 513}})));
    // Two words pass with quality 0, although a single word fails with 944: the limits above don't
    // apply to this longer line.
    EXPECT_TRUE(IsReliableLine(*createLine({{10, 0}, {10, 0}})));

    const auto isReliable = [](int height, int kernelHeight) {
        const Vtl::CPtr<CLineFragment> line = createLine({{height, 1024}});
        if (kernelHeight > 0) {
            line->KernelStart = 0;
            line->KernelEnd = kernelHeight;
        }
        return IsReliableLineOfHeight(*line, 10);
    };
    EXPECT_TRUE(isReliable(5, -1) && isReliable(160, -1));
    EXPECT_FALSE(isReliable(4, -1) || isReliable(161, -1));
    EXPECT_TRUE(isReliable(300, 4) && isReliable(300, 100));
    EXPECT_FALSE(isReliable(300, 3) || isReliable(300, 101));
}

TEST(TableText, InterlineGap)
{
    const auto getGap = [](const std::vector<std::pair<int, int>>& rows, int height) {
        CLines lines;
        // Keeps the fragments alive while lines refers to them.
        std::vector<Vtl::CPtr<CLineFragment>> owners;
        for (const auto& [top, lineHeight] : rows) {
            owners.push_back(createLine({{lineHeight, 1024}}, top));
            lines.Add(owners.back());
        }
        return GetMaxInterlineGap(lines, height);
    };
    // The rows are given from bottom to top, and the gap is still 25 - 10 = 15.
    EXPECT_EQ(getGap({{25, 15}, {0, 10}}, 10), 15);
    // The row at 8 reaches down to 20 and overlaps the first, so only 25 - 20 = 5 remains.
    EXPECT_EQ(getGap({{0, 10}, {25, 15}, {8, 12}}, 10), 5);
    EXPECT_EQ(getGap({{0, 10}}, 10), -1);
    EXPECT_EQ(getGap({{0, 10}, {10, 10}}, -1), -1);
    EXPECT_EQ(getGap({}, -1), -1);
}

TEST(TableText, LinesInTableRect)
{
    const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
    lines->Add(createLine({{10, 1024}}, 0));
    lines->Add(createLine({{10, 1024}}, 20));
    const Vtl::CPtr<const CLineFragments> all = lines;
    // The rectangle overlaps each line by one pixel. When all lines are selected, the same object
    // comes back, not an equal copy.
    EXPECT_EQ(SelectLinesInTableRect(all, {0, 9, 10, 21}), all);
    // Bottom edges are exclusive: a line that ends at 10 is outside a rectangle that starts there.
    // The selected line keeps its full width and isn't clipped to 10.
    EXPECT_EQ(RectsOfAll(*SelectLinesInTableRect(all, {0, 10, 10, 21})), (std::vector<CSRect>{{0, 20, 20, 30}}));
    EXPECT_TRUE(SelectLinesInTableRect(all, {20, 0, 30, 30})->IsEmpty());
}

TEST(TableText, WhiteIntervals)
{
    // Two lines of two words each, the second 100 pixels further right.
    CPlacedPage page;
    const Vtl::CPtr<CLineFragment> first = new CLineFragment(page.AddWord({0, 0, 20, 10}));
    first->AddWordFragment(page.AddWord({30, 0, 50, 10}));
    const Vtl::CPtr<CLineFragment> second = new CLineFragment(page.AddWord({100, 5, 120, 15}));
    second->AddWordFragment(page.AddWord({120, 5, 140, 15}));
    // The words that touch at 120 leave no interval. The white from 50 to 100 lies between the end
    // of one line and the start of the other.
    EXPECT_EQ(CollectWhiteIntervals({first, second}, false), (CIntervals{{20, 30}, {50, 100}}));
    EXPECT_EQ(CollectWhiteIntervals({first, second}, true), (CIntervals{{20, 30}, {50, 100}, {50, 100}}));
}
