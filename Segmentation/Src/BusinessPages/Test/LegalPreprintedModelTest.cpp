/*
 * Draws a page of 28 text lines, with or without numbers, a rule and titles, and checks that the
 * legal model keeps the numbers in a column of their own. Without numbers it must not read the
 * page at all.
 */
#include "BusinessPages/LegalPreprinted/LegalPreprintedDocumentModelGenerator.h"

#include "PageModels/Test/PrintedPage.h"
#include "Text/Lists/NumberingColumnDocumentModelObject.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;

TEST(LegalPreprintedModel, KeepsNumbersApartFromTheirText)
{
    const struct {
        const char* what;
        bool hasNumbers, hasRule, hasTitles;
    } cases[] = {
        {"numbered", true, false, false},
        {"ruled off", true, true, false},
        {"with header and footer", true, true, true},
        {"plain text", false, false, false},
    };
    for (const auto& [what, hasNumbers, hasRule, hasTitles] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(500, 700, 150);
        canvas.DrawColumn(90, 460, 60, 28, 22);
        // Uses the same baselines as the text column, from 60 to 60 + 22 * 27 = 654, so each
        // number stands beside its line.
        for (int line = 0; hasNumbers && line < 28; line++)
            canvas.DrawText(50, 60 + 22 * line, std::to_string(line + 1));
        if (hasRule)
            canvas.Fill(76, 0, 77, 700);
        if (hasTitles) {
            canvas.DrawText(200, 25, "Deposition of M. Whitfield");
            canvas.DrawText(260, 690, "Page 7");
        }
        CDocumentModelContext context = ::Test::MakeContext(canvas);
        context.EnabledModels = {DMK_RunningTitlesModel, DMK_SingleColumnModel, DMK_TextOnlyModel};
        const auto instances = ::Test::Read<CLegalPreprintedDocumentModelGenerator>(context);
        // Also guards the access to the first instance below; plain text has none and ends its
        // case here.
        ASSERT_EQ(!instances.empty(), hasNumbers);
        if (!hasNumbers)
            continue;
        const auto numbers = CollectInstanceObjectsOfType(*instances[0], DMOT_NumberingColumn);
        ASSERT_EQ(numbers.Size(), 1);
        EXPECT_EQ(dynamic_cast<const CNumberingColumnDocumentModelObject&>(*numbers[0]).GetLines().Size(), 28);
        // Numbers and text are two blocks, header and footer make four. The rule adds none.
        EXPECT_EQ(instances[0]->GetFoundLayout()->GetBlocks().Size(), hasTitles ? 4 : 2);
    }
}
