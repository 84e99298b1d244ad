/*
 * Checks which dark zones of a page FindShadowInvertedZones takes for shadow, by their place along
 * the sides, the shape of their own region, the light text on them and the specks they cover. A
 * fresh page comes with a context that fixes the text height and the text kernel. The tests add
 * words, lines or specks where they need them, and IsShadow then searches with a single zone, so
 * that a non-empty result is the verdict on that zone.
 */
#include "Shadows/Context/ShadowInvertedZones.h"

#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPlacedPage;

namespace {

// A page of 1000 x 600 pixels with text of 10 pixels in its middle.
struct CZonedPage : CPlacedPage {
    CZonedPage()
    {
        Context.HorzLines = Context.VertLines = new CLineFragments;
        Context.TextHeight = 10;
        Context.TextKernel.Rect = {300, 100, 700, 500};
    }
    bool IsShadow(const CInvertedZone& zone) const
    {
        return !FindShadowInvertedZones({&zone}, *Create(), Context).empty();
    }

    CShadowContextObjects Context;
};

}

TEST(ShadowInvertedZones, LieAlongMostOfASide)
{
    // Half of a side is 300 of 600 rows or 500 of 1000 columns: rows 100 to 400 pass, columns 200
    // to 699 fail. The gap to the side may be as large as the text height of 10, but not 11.
    const struct {
        CSRect zone;
        bool isShadow;
    } cases[] = {
        {{0, 100, 50, 400}, true}, {{0, 100, 50, 399}, false},   // less than half of the side
        {{10, 100, 60, 400}, true}, {{11, 100, 61, 400}, false}, // too far from it
        {{940, 0, 990, 600}, true}, {{200, 0, 700, 30}, true}, {{200, 560, 699, 590}, false},
        {{200, 200, 700, 230}, false}, {{0, 0, 20, 20}, true}, // a dark corner
    };
    for (const auto& [rect, isShadow] : cases) {
        SCOPED_TRACE(rect);
        EXPECT_EQ(CZonedPage().IsShadow(CInvertedZone(rect)), isShadow);
    }
}

// Of 500 columns, 100 may end before the border.
TEST(ShadowInvertedZones, MayBeFrayedAtTheBorderForAFifth)
{
    for (const int frayedColumns : {100, 101}) {
        SCOPED_TRACE(frayedColumns);
        CInvertedZone zone({200, 500, 700, 600});
        const CRegionPtr region = Image::CreateRegion(zone.GetRect());
        // The cut columns end at row 589, 11 pixels above the bottom of the page, which is one
        // more than the gap a zone may have.
        region->SubtractRect({300, 589, 300 + frayedColumns, 600});
        zone.OwnRegion = region;
        EXPECT_EQ(CZonedPage().IsShadow(zone), frayedColumns == 100);
    }
}

TEST(ShadowInvertedZones, HaveNoLightText)
{
    const CInvertedZone zone({0, 0, 40, 600});
    const auto addWord = [](CZonedPage& page, bool isInverted) {
        const Vtl::CPtr<CWordFragment> word = new CWordFragment({10, 100, 30, 300});
        word->IsVertical = true;
        word->IsInverted = isInverted;
        word->TextQuality = CQuality(900);
        page.Content->VertWordFragments->Add(word);
        return word;
    };
    CZonedPage page;
    addWord(page, /*isInverted*/ false);
    EXPECT_TRUE(page.IsShadow(zone));

    // Vertical text that is in no line yet.
    CZonedPage pageWithWord;
    addWord(pageWithWord, /*isInverted*/ true);
    EXPECT_FALSE(pageWithWord.IsShadow(zone));

    // The constructor gave both directions the same list, so the line goes into a new one that
    // only VertLines gets.
    const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
    lines->Add(new CLineFragment(addWord(page, /*isInverted*/ true)));
    page.Context.VertLines = lines;
    EXPECT_FALSE(page.IsShadow(CInvertedZone({0, 0, 400, 600}))); // too broad to be searched for words
}

// Around the text, but not behind it.
TEST(ShadowInvertedZones, TurnAPageFullOfSpecksDark)
{
    CZonedPage page;
    // At least 20 pixels from every side, the zone is too far away to be a shadow by its place, so
    // the specks decide.
    CInvertedZone zone({20, 20, 900, 580});
    const CRegionPtr region = Image::CreateRegion(zone.GetRect());
    region->SubtractRect({300, 300, 310, 310});
    zone.OwnRegion = region;
    const auto addSpeck = [&page] { page.Content->RasterComponents->Add(new CRasterComponent({50, 50, 52, 52})); };
    for (int i = 0; i < 20'000; ++i)
        addSpeck();
    // If this one counted, there would be 20,001 already and the next check would fail.
    page.Content->RasterComponents->Add(new CRasterComponent({950, 50, 952, 52})); // outside
    EXPECT_FALSE(page.IsShadow(zone));
    addSpeck();
    EXPECT_TRUE(page.IsShadow(zone));
}
