/*
 * Tests the model of text columns with a column of line numbers beside them. Each case draws a
 * page from a few switches, reads it with the generator and checks the number of instances, then
 * the columns, the numbers and the blocks of the layout.
 */
#include "PageModels/LineNumbers/TwoColumnsWithLineNumbersColumnBetweenGenerator.h"

#include "PageModels/Test/PrintedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;

TEST(TwoColumnsWithLineNumbersModel, FindsNumbersInTheMiddle)
{
    // 500 points wide, with 30 lines of text and as many numbers between the columns.
    const struct {
        const char* What;
        bool HasRightColumn, HasNumbers, HasRule;
        int ColumnsCount; // 0: no instance
    } cases[] = {
        {"shared numbers", true, true, false, 2},
        {"numbers on the right of the only column", false, true, false, 1},
        {"no numbers", true, false, false, 0},
        {"a rule through the numbers", true, true, true, 0},
    };
    for (const auto& [what, hasRightColumn, hasNumbers, hasRule, columnsCount] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(500, 480, 150);
        canvas.DrawColumn(30, 225, 60, 30, 13);
        if (hasRightColumn)
            canvas.DrawColumn(275, 470, 60, 30, 13);
        // The numbers run from 10 to 39, so all have two digits, and they use the same start and
        // step as the lines of text.
        for (int line = 0; hasNumbers && line < 30; line++)
            canvas.DrawText(244, 60 + 13 * line, std::to_string(line + 10));
        // It crosses the page at about 246 points, in the middle of lines that are placed from 60
        // to 437.
        if (hasRule)
            canvas.Fill(30, 245.5, 470, 246.5);

        const auto instances =
            ::Test::Read<CTwoColumnsWithLineNumbersColumnBetweenGenerator>(::Test::MakeContext(canvas));
        ASSERT_EQ(instances.Size(), columnsCount > 0);
        if (columnsCount == 0)
            continue;
        EXPECT_EQ(CollectInstanceObjectsOfType(*instances[0], DMOT_TextColumn).Size(), columnsCount);
        const auto numbers = CollectInstanceObjectsOfType(*instances[0], DMOT_NumberingColumn);
        ASSERT_EQ(numbers.Size(), 1);
        EXPECT_EQ(dynamic_cast<const CNumberingColumnDocumentModelObject&>(*numbers[0]).GetLines().Size(), 30);
        // One block for each column of text, and one for the numbers.
        EXPECT_EQ(instances[0]->GetFoundLayout()->GetBlocks().Size(), columnsCount + 1);
    }
}
