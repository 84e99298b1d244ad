/*
 * Checks that finishing a running title sorts its lines and extends its rectangle to hold them,
 * and that a title changed since then refuses to show its lines.
 */
#include "Text/RunningTitleDocumentModelObject.h"
#include "Text/Test/TextLines.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

TEST(RunningTitle, FinishOrdersTheLinesAndGrowsAroundThem)
{
    const auto page = CreateBlankPage();
    const CLineObjects lines = MakeLines(*page, {{10, 50, 20, 300}, {30, 50, 40, 200}}, {.IsVertical = true});
    const auto title = CRunningTitleDocumentModelObject::Create(page);
    title->SetRect({0, 0, 25, 100});
    title->Finish();
    title->AddLine(lines[1]);
    title->AddLine(lines[0]);
    // Adding lines undid the first Finish; the second fails because vertical lines don't fit a
    // horizontal title.
    EXPECT_EQ(ThrownError([&] { title->GetLines(); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { title->Finish(); }), "InternalError");

    title->SetVertical(true);
    title->Finish();
    EXPECT_EQ(title->GetLines(), lines);
    EXPECT_EQ(title->GetRect(), CSRect(0, 0, 40, 300));
}
