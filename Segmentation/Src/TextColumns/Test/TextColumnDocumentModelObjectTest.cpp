/*
 * Checks what a column takes as members and which measures it derives from them. Members and incut
 * intervals are added first, in any order; Fill then sorts them and computes the edges, heights
 * and alignment that the tests read. A column without text still answers, with -1 or undefined for
 * what it can't know.
 */
#include "TextColumns/TextColumnDocumentModelObject.h"

#include "Pictures/PictureDocumentModelObject.h"
#include "Text/Test/TextLines.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// Sets the origin explicitly, since it decides whether the paragraph counts for the edges of the
// column.
Vtl::CPtr<CParagraphDocumentModelObject> makeParagraph(const Corvaine::IPageObjects& page,
    const Vtl::CArray<CSRect>& lines, TTextAlignment alignment, TParagraphOrigin origin = TParagraphOrigin::Body)
{
    const auto paragraph = Test::MakeParagraph(Test::MakeLines(page, lines), alignment);
    paragraph->SetOrigin(origin);
    return paragraph;
}

}

TEST(TextColumn, EmptyColumnHasNoMeasures)
{
    const auto column = CTextColumnDocumentModelObject::Create(::Test::CreateBlankPage());
    // The members can't be read before Fill, even if there are none.
    EXPECT_EQ(ThrownError([&] { column->GetObjects(); }), "InternalError");
    column->Fill();
    EXPECT_TRUE(column->GetRect().IsEmpty());
    EXPECT_EQ(column->GetAlignment(), TA_Undefined);
    EXPECT_EQ(column->GetMeanLineHeight(), -1);
    EXPECT_EQ(column->GetTextLeft(), -1);
    EXPECT_EQ(column->GetConformingLinesCount(), 0);
    EXPECT_EQ(column->GetQuality(), CQuality::BestQuality);
}

// Only body text tells the edges, a single line not the right one, and nothing beside an incut.
TEST(TextColumn, EdgesAreThoseOfTheBodyText)
{
    const auto page = ::Test::CreateBlankPage();
    const auto column = CTextColumnDocumentModelObject::Create(page);
    // Added before the paragraph that stands above it, so that the test also sees Fill put the
    // members in order.
    column->AddObject(makeParagraph(*page, {{110, 200, 480, 210}}, TA_LeftAndRight));
    column->AddObject(
        makeParagraph(*page, {{100, 100, 500, 110}, {100, 120, 500, 130}, {100, 140, 500, 150}}, TA_LeftAndRight));
    // A block reaches out on both sides, to 50 and 600. It widens the rectangle of the column but
    // not its text edges.
    column->AddObject(
        makeParagraph(*page, {{50, 300, 600, 310}, {50, 320, 600, 330}}, TA_Left, TParagraphOrigin::Block));
    // Its rows 400 to 430 lie beside the incut in 390 to 440, so its left edge at 300 is left out
    // of the mean.
    column->AddObject(makeParagraph(*page, {{300, 400, 500, 410}, {300, 420, 500, 430}}, TA_LeftAndRight));
    // The two intervals touch at 425 and are united into one, although they come in reverse order.
    column->AddLeftIncutInterval({425, 440});
    column->AddLeftIncutInterval({390, 425});
    column->Fill();
    EXPECT_EQ(column->GetObjects()[0]->GetRect(), CSRect(100, 100, 500, 150));
    EXPECT_EQ(column->GetLeftIncutIntervals(), (CIntervals{{390, 440}}));
    EXPECT_EQ(column->GetTextLeft(), 103); // (3 * 100 + 110) / 4, rounded
    // The single line ends at 480 but has no say here.
    EXPECT_EQ(column->GetTextRight(), 500);
    EXPECT_EQ(column->GetConformingParagraphsCount(), 3);
    // One, three and two lines of body text; the two of the block don't conform.
    EXPECT_EQ(column->GetConformingLinesCount(), 6);
    EXPECT_EQ(column->GetMeanLineHeight(), 10);
    EXPECT_EQ(column->GetMeanInterlineGap(), 10);
    EXPECT_EQ(column->GetAlignment(), TA_LeftAndRight);
    EXPECT_EQ(column->GetRect(), CSRect(50, 100, 600, 430));

    const auto leftLines = column->CollectLines({TA_Left}).Lines;
    // Only the block is aligned to the left, so the filter gives its two lines, while a call
    // without one gives all eight.
    ASSERT_EQ(leftLines.Size(), 2);
    EXPECT_EQ(leftLines[0]->GetRect(), CSRect(50, 300, 600, 310));
    EXPECT_EQ(column->CollectLines().Lines.Size(), 8);
}

TEST(TextColumn, PictureAloneGivesTheEdges)
{
    const auto page = ::Test::CreateBlankPage();
    const auto column = CTextColumnDocumentModelObject::Create(page);
    column->AddObject(CPictureDocumentModelObject::Create(Image::CreateRegion({100, 100, 301, 200}), page));
    column->Fill();
    EXPECT_EQ(column->GetTextLeft(), 100);
    EXPECT_EQ(column->GetTextRight(), 301);
    // The middle of 100 and 301 is 200.5, rounded down.
    EXPECT_EQ(column->GetTextCenter(), 200);
    EXPECT_EQ(column->GetMeanLineHeight(), -1);
    EXPECT_EQ(column->GetAlignment(), TA_LeftAndRight);
}

TEST(TextColumn, TakesNoLinesAndNoColumns)
{
    const auto page = ::Test::CreateBlankPage();
    const auto column = CTextColumnDocumentModelObject::Create(page);
    EXPECT_EQ(ThrownError([&] { column->AddObject(CTextColumnDocumentModelObject::Create(page)); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { column->AddObject(::Test::MakeLines(*page, {{0, 0, 100, 10}})[0]); }), "InternalError");
    // An interval without length is refused like a member of the wrong type.
    EXPECT_EQ(ThrownError([&] { column->AddRightIncutInterval({5, 5}); }), "InternalError");
}
