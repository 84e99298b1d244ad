/*
 * Carries a line from a turned page to the unturned one and back, and checks that rectangles,
 * kernels, regions, ink and quality follow. Both directions use the same converter with the pages
 * swapped, so the way back must restore the geometry, while the inversion flipped on the first way
 * stays.
 */
#include "Lines/LineDocumentModelObjectConverter.h"

#include "Lines/Test/PlacedLines.h"

#include <gtest/gtest.h>

using namespace Test;
using namespace Velmora;

TEST(LineDocumentModelObjectConverter, CarriesALineToTheUnturnedPageAndBack)
{
    const auto page = CreateBlankPage();
    const auto turned = page->Derive(*page->GetAreaRegion(), Corvaine::RT_Clockwise, false, false, false);

    const auto word = PlaceLetters({{100, 20, 110, 40}, {112, 26, 150, 40}});
    word->KernelStart = 26;
    word->KernelEnd = 40;
    word->OwnRegion = Image::CreateRegionFromRects({{100, 20, 110, 40}, {110, 26, 150, 40}});
    const auto line = PlaceLine(*turned, {word, PlaceWord({160, 26, 200, 40})}, {26, 40});
    line->SetQuality(CQuality(777));

    // The top of the turned page is the left side of the page, its left side the bottom.
    const auto vertical = CLineDocumentModelObjectConverter(*page, *turned).ConvertLine(*line, /*flipInversion*/ true);
    EXPECT_EQ(vertical->GetSource(), page);
    EXPECT_TRUE(vertical->IsVertical() && vertical->IsInverted());
    // The page is 1000 high, and x on the turned page becomes 1000 - x as y: 100 to 200 turns into
    // 800 to 900. Old y becomes x unchanged, so the range stays 26 to 40. The order of the words
    // is reversed.
    EXPECT_EQ(vertical->GetRect(), CSRect(20, 800, 40, 900));
    EXPECT_EQ(vertical->GetRange(), CSInterval(26, 40));
    EXPECT_EQ(vertical->GetQuality(), 777);
    ASSERT_EQ(vertical->GetFragments().Size(), 2);
    EXPECT_FALSE(vertical->GetFragments()[0]->HasKernel());
    const CWordFragment& converted = *vertical->GetFragments()[1];
    EXPECT_EQ(converted.GetKernelRect(), CSRect(26, 850, 40, 900));
    EXPECT_TRUE(
        converted.OwnRegion->IsEqualTo(*Image::CreateRegionFromRects({{20, 890, 40, 900}, {26, 850, 40, 890}})));
    // Runs change direction with the page: the widths 10 + 38 of the two letters, formerly
    // vertical runs, are now horizontal ones.
    EXPECT_EQ(converted.RasterInfo->HorzRuns, 48);
    EXPECT_EQ(converted.RasterInfo->Components[1]->GetRect(), CSRect(26, 850, 40, 888));
    EXPECT_EQ(converted.RasterInfo->Components[1]->VertRuns, 14);

    const auto back = CLineDocumentModelObjectConverter(*turned, *page).ConvertLine(*vertical, /*flipInversion*/ false);
    EXPECT_TRUE(!back->IsVertical() && back->IsInverted());
    EXPECT_EQ(back->GetRangeRect(), line->GetRangeRect());
    EXPECT_EQ(back->GetFragments()[0]->GetKernelRect(), word->GetKernelRect());
}
