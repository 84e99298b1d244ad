/*
 * Checks the bounds between columns: how good one is, how it shares its width among the columns
 * beside it, how it is created near a given x and where it begins below a title. Bounds are made
 * from a rectangle or found in a drawn page, and CreateColumnRegion shows what a column gets of
 * them.
 */
#include "MultiColumn/IntercolumnBounds/BoundTop.h"
#include "MultiColumn/IntercolumnBounds/IntercolumnBoundCreator.h"
#include "MultiColumn/Test/DrawnColumnedRegion.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::DrawPage;
using ::Test::RepeatRows;

namespace {

constexpr CQuality best = CQuality::BestQuality;

CIntercolumnsBound makeBound(const CSRect& rect, const CGapSurroundings& surroundings = {}, bool isAlongRule = false)
{
    return {Image::CreateRegion(rect), isAlongRule, {0, 1000}, surroundings};
}

// In a drawn page whose words are as high and as far apart as a cell.
std::optional<CIntercolumnsBound> findBound(const CPageContent& page, int x, CSInterval columns = {0, 400})
{
    const CSRect area(columns.start, 0, columns.end, page.GetPageRect().bottom);
    // Just words and vertical rules are collected. The lists of gaps and of rules across stay
    // empty, so a bound has to be found without them.
    const CGapSurroundings surroundings{
        CollectObjectsInRect(*page.WordFragments, area), {}, CollectObjectsInRect(*page.BlackSeparators[1], area), {}};
    return CreateIntercolumnBound(x, area, surroundings, {100, 10, 10, 10});
}

}

TEST(IntercolumnsBound, Quality)
{
    CWordFragment word({90, 20, 150, 30});
    word.TextQuality = best;
    const CWhiteSeparator whole({100, 0, 110, 100}, true, best), half({100, 0, 110, 50}, true, best),
        third({100, 40, 110, 70}, true, best), elsewhere({300, 0, 310, 100}, true, best);
    const CBlackSeparator rule({0, 50, 300, 52}, false, best);
    // 1024 * 3/4 * 3/4 = 576 fits a quarter lost for each word in the bound. A gap along half the
    // height wins back half of the loss: 576 + 448 / 2 = 800. A rule across leaves a half, or a
    // quarter if the bound itself runs along a rule.
    const struct {
        const char* what;
        CGapSurroundings surroundings;
        int quality, qualityAlongRule;
    } cases[] = {
        {"nothing around", {}, 1024, 1024},
        {"two words in it", {.Words = {&word, &word}}, 576, 576},
        {"a gap outweighs them", {.Words = {&word, &word}, .WhiteSeparators = {&whole}}, 1024, 1024},
        {"a gap elsewhere doesn't", {.Words = {&word, &word}, .WhiteSeparators = {&elsewhere}}, 576, 576},
        {"the better of two gaps counts", {.Words = {&word, &word}, .WhiteSeparators = {&half, &third}}, 800, 800},
        {"in any order", {.Words = {&word, &word}, .WhiteSeparators = {&third, &half}}, 800, 800},
        {"a rule across it", {.CrossRules = {&rule}}, 512, 256},
    };
    for (const auto& [what, surroundings, quality, qualityAlongRule] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(makeBound({100, 0, 110, 100}, surroundings).GetQuality(), quality);
        EXPECT_EQ(makeBound({100, 0, 110, 100}, surroundings, true).GetQuality(), qualityAlongRule);
    }
}

TEST(IntercolumnsBound, ColumnsTakeTheNearestThird)
{
    // Of the bound from 100 to 130, the column before it gets the part up to 110 and the one after
    // it the part from 120; the middle third goes to neither. Where a bound is null, the area's
    // own side counts.
    const CIntercolumnsBound left = makeBound({100, 0, 130, 100}), right = makeBound({200, 0, 230, 100});
    const CSRect area(50, 20, 400, 80);
    EXPECT_EQ(GetRegionRect(*CreateColumnRegion(area, nullptr, &left)), CSRect(50, 20, 110, 80));
    EXPECT_EQ(GetRegionRect(*CreateColumnRegion(area, &left, &right)), CSRect(120, 20, 210, 80));
    EXPECT_EQ(GetRegionRect(*CreateColumnRegion(area, &right, nullptr)), CSRect(220, 20, 400, 80));
    // It would begin at 120 and end at 110.
    EXPECT_TRUE(CreateColumnRegion(area, &left, &left)->IsEmpty());
}

TEST(IntercolumnsBound, SetTop)
{
    // A double rule, cut and extended again: it goes on as wide as both.
    CIntercolumnsBound bound(CreateRegionFromSRects({{100, 50, 102, 100}, {106, 50, 108, 100}}), true, {0, 1000}, {});
    bound.SetTop(70);
    EXPECT_EQ(bound.GetTop(), 70);
    bound.SetTop(20);
    // The part added on top reaches from 100 to 108, and its last third begins at 100 + 8 * 2 / 3
    // = 105, rounded down.
    EXPECT_EQ(GetRegionRect(*CreateColumnRegion({0, 20, 200, 70}, &bound, nullptr)), CSRect(105, 20, 200, 70));
    EXPECT_EQ(bound.GetBottom(), 100);
}

TEST(IntercolumnBoundCreator, FollowsTheGap)
{
    const std::vector<std::string> blank{"                              "};
    // The first two gaps are cells 13 to 15. An x of 125 lies in the word before them, yet the
    // same gap is found. In the last case the bound keeps to the rule in cell 15, though x lies in
    // the white beside it.
    const struct {
        const char* what;
        std::vector<std::string> lines;
        int x;
        CSInterval gap; // the bound lies in it
    } cases[] = {
        {"straight", RepeatRows({"AAAA BBB CCCC   DDDD EEE FFFFF", blank[0]}, 12), 140, {130, 160}},
        {"beside the place", RepeatRows({"AAAA BBB CCCC   DDDD EEE FFFFF", blank[0]}, 12), 125, {130, 160}},
        {"a rule", RepeatRows({"AAAA BBB CCCCC | DDDD EEE FFFF", "               |              "}, 12), 140,
            {150, 160}},
    };
    for (const auto& [what, lines, x, gap] : cases) {
        SCOPED_TRACE(what);
        const auto page = DrawPage(lines);
        const auto bound = findBound(*page, x);
        ASSERT_TRUE(bound);
        EXPECT_TRUE(Contains(gap, bound->GetInterval())) << bound->GetInterval();
        EXPECT_EQ(bound->GetTop(), 0);
        EXPECT_EQ(bound->GetBottom(), 240);
        EXPECT_EQ(bound->GetQuality(), best);
        EXPECT_EQ(bound->IsAlongRule(), page->BlackSeparators[1]->Size() == 1);
    }

    // It moves to the right by 8 pixels after every ten lines, and is 12 pixels wide.
    CPageContent page({0, 0, 400, 600}, 100);
    // The gap is at 100 to 112, then 108 to 120, then 116 to 128. Nothing straight fits through,
    // as the first ends before the last begins, so the bound has to shift along with the lines.
    for (int line = 0; line < 30; ++line) {
        const int gap = 100 + line / 10 * 8, top = 20 * line;
        for (const CSRect& rect : {CSRect(20, top, gap, top + 10), CSRect(gap + 12, top, 300, top + 10)}) {
            const Vtl::CPtr<CWordFragment> word = new CWordFragment(rect);
            word->TextQuality = CQuality(600);
            page.WordFragments->Add(word);
        }
    }
    const auto bound = findBound(page, 106);
    ASSERT_TRUE(bound);
    EXPECT_TRUE(Contains(CSInterval(108, 128), bound->GetInterval())) << bound->GetInterval();
    EXPECT_TRUE(Contains(bound->GetInterval(), CSInterval(110, 118))) << bound->GetInterval();
}

TEST(IntercolumnBoundCreator, WithoutGap)
{
    const auto text = DrawPage(RepeatRows({"AAAAAAAAAAAAAAAAAAAAAAAAAAAAAA", "BBBBBBBBBBBBBBBBBBBBBBBBBBBBBB"}, 10));
    EXPECT_FALSE(findBound(*text, 140));

    const auto word = DrawPage({"      ", "   AAAAAAA", "          "});
    // The word covers 30 to 100. From x = 50 the bound moves to its right, where 200 pixels are
    // free against 30 on the left; from 150, in the white already, it stays in place.
    EXPECT_EQ(findBound(*word, 50, {0, 300})->GetInterval(), CSInterval(101, 102)) << "where there is more room";
    EXPECT_EQ(findBound(*word, 150, {0, 300})->GetInterval(), CSInterval(150, 151));
}

// A rule in two pieces, as wide as its neighbour between them.
TEST(IntercolumnBoundCreator, BrokenRule)
{
    const auto page = DrawPage(RepeatRows({"AAAA BBB CCCCCC   DDDD EEE FFF", "                              "}, 15));
    // The last thirds begin at 160 + 4 * 2 / 3 and 161 + 2 * 2 / 3, both 162 when rounded down.
    // The column's side is expected there above, between and below the pieces too.
    for (const CSRect& rect : {CSRect(160, 20, 164, 130), CSRect(161, 160, 163, 250)})
        page->BlackSeparators[1]->Add(new CBlackSeparator(rect, true, best));
    const auto bound = findBound(*page, 150);
    ASSERT_TRUE(bound && bound->IsAlongRule());
    const CRegionPtr column = CreateColumnRegion({0, 0, 300, 300}, &*bound, nullptr);
    for (const auto& [y, left] : {std::pair(0, 162), {140, 162}, {200, 162}, {290, 162}})
        EXPECT_EQ(column->GetRow(y)->start, left) << y;
}

namespace {

int findTop(const std::vector<std::string>& rows)
{
    const ::Test::CDrawnColumnedRegion drawn(rows);
    // The bound lies in the gap of the columns, x 80 to 110, and starts at the very top, so a
    // result other than 0 comes from what is drawn above them.
    return FindBoundTop(drawn.Region, makeBound({90, 0, 110, drawn.Region.WorkingRect.bottom}));
}

}

TEST(BoundTop, IsBelowWhatRunsAcross)
{
    const std::vector<std::string> columns = RepeatRows({"AAAA BBB   CCCC DDDDD", "                     "}, 5);
    const auto withRows = [&](std::vector<std::string> rows) {
        rows.insert(rows.end(), columns.begin(), columns.end());
        return rows;
    };
    EXPECT_EQ(findTop(columns), 0);
    EXPECT_EQ(findTop(withRows({"  TTTTTTTTTTTTTTTT   ", "                     "})), 10);
    // The other words of the title reach further down.
    EXPECT_EQ(findTop(withRows({"  TTTTTTTTTTT UUUU   ", "              UUUU   ", "                     "})), 20);

    std::vector<std::string> acrossLowerHalf = columns;
    // Runs across at y 80 to 90 of 100 and leaves the top where it was.
    acrossLowerHalf[8] = "TTTTTTTTTTTTTTTTTTTTT";
    EXPECT_EQ(findTop(acrossLowerHalf), 0);
}
