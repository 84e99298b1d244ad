/*
 * Checks how a framed area is parted in the middle, first on bare rules and then on a drawn page.
 * The first test passes hand-placed rules straight to FindMiddleRule and compares exact pixel
 * columns. The second draws two ruled grids between blocks of text, runs the generator over that
 * page and looks at the number, order and kind of the blocks.
 */
#include "PageModels/TwinTables/TwinTablesDocumentModelGenerator.h"

#include "FoundLayout/FoundTableBlock.h"
#include "PageModels/Test/PrintedPage.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;
using Test::CPlacedPage;
using Test::MakeContext;
using Test::Read;

// The frame has the columns 100 to 699 and is 300 pixels high; its own rules are 2 pixels thick.
TEST(TwinTablesModel, ARuleInTheMiddlePartsEqualHalves)
{
    // The middle of the frame is (100 + 700) / 2 = 400. A found interval starts one pixel left of
    // its rule: 400 to 402 gives 399 to 402. With a height of 300, a rule of 100 rows still counts
    // and one of 99 does not.
    const CSRect frame(100, 100, 700, 400), inside(102, 102, 698, 398);
    const struct {
        const char* What;
        std::vector<CSRect> Rules;
        std::optional<CSInterval> Middle;
    } cases[] = {
        {"none", {}, {}},
        {"in the middle", {{400, 100, 402, 400}}, CSInterval(399, 402)},
        {"a third of the height", {{400, 150, 402, 250}}, CSInterval(399, 402)},
        {"less", {{400, 150, 402, 249}}, {}},
        {"a double rule", {{397, 100, 399, 400}, {399, 110, 402, 390}}, CSInterval(396, 402)},
        {"too far from the middle", {{500, 100, 502, 400}}, {}},
        {"of two as near, the left one", {{200, 100, 202, 400}, {380, 100, 381, 400}, {420, 100, 421, 400}},
            CSInterval(379, 381)},
        {"as many columns on both sides", {{200, 100, 202, 400}, {400, 100, 402, 400}, {600, 100, 602, 400}},
            CSInterval(399, 402)},
        {"one more on the right", {{400, 100, 402, 400}, {600, 100, 602, 400}}, {}},
    };
    for (const auto& [what, rules, middle] : cases) {
        SCOPED_TRACE(what);
        const CPlacedPage page;
        page.AddRule({100, 100, 102, 400});
        page.AddRule({698, 100, 700, 400});
        for (const CSRect& rule : rules)
            page.AddRule(rule);
        EXPECT_EQ(FindMiddleRule(*page.Content, frame, inside), middle);
    }

    // The frame reaches the largest signed 16-bit value. Its left and right edges add up to 64934,
    // so a middle taken from their sum needs a wider type to come out as 32467.
    const CPlacedPage widest({0, 0, 32767, 500});
    widest.AddRule({32467, 100, 32469, 400});
    EXPECT_EQ(
        FindMiddleRule(*widest.Content, {32167, 100, 32767, 400}, {32169, 102, 32765, 398}), CSInterval(32466, 32469));
}

TEST(TwinTablesModel, FindsBothTablesAndTheTextAroundThem)
{
    CCanvas canvas(500, 500, 200);
    canvas.DrawColumn(50, 450, 50, 6, 13);
    // The second grid starts at 249, one point before the first ends at 250, so the two share a
    // border. On each side of it lies one column rule, at 150 and at 349.
    for (const double left : {50, 249}) {
        canvas.DrawFrame(left, 150, left + 200, 331);
        canvas.Fill(left + 100, 150, left + 101, 331);
        for (int row = 0; row < 10; row++) {
            canvas.Fill(left, 150 + 18 * row, left + 200, 151 + 18 * row);
            canvas.DrawText(left + 10, 163 + 18 * row, row == 0 ? "Town" : "Aberdeen");
            canvas.DrawText(left + 120, 163 + 18 * row, row == 0 ? "Distance" : "1742");
        }
    }
    canvas.DrawColumn(50, 450, 360, 6, 13);
    CDocumentModelContext context = MakeContext(canvas);
    context.TableAnalysisParams = new CTableAnalysisParams;

    const auto instances = Read<CTwinTablesDocumentModelGenerator>(context);
    ASSERT_EQ(instances.Size(), 1);
    const CFoundBlocks blocks = instances[0]->GetFoundLayout()->GetBlocks();
    const auto tables = CollectFoundBlocks<CFoundTableBlock>(blocks);
    ASSERT_EQ(tables.Size(), 2);
    EXPECT_LT(tables[0]->GetRect().left, tables[1]->GetRect().left);
    EXPECT_EQ(blocks[0]->GetType(), FBT_Text);
    EXPECT_EQ(blocks.back()->GetType(), FBT_Text);
}
