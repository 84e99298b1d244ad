/*
 * Checks how likely lines are to be text, first one by one and then with their neighbours. A
 * placed page supplies the content that the calculator is built on, and loose lines supply what it
 * rates. The page has to exist for as long as a calculator works on it.
 */
#include "Pictures/Builder/PictureBuilderLinesQualitiesCalculator.h"
#include "Text/Test/LooseLines.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

namespace Velmora {

using ::Test::CLooseLines;

static CPictureBuilderLinesQualitiesCalculator createCalculator(const ::Test::CPlacedPage& page)
{
    return {*page.Content, CQuality(341), CQuality(614)};
}

TEST(PictureBuilderLinesQualities, OfSingleLines)
{
    // A drawing that covers 50 of the line's 100 pixels and runs on beyond its end costs a
    // quarter: 1024 - 256 = 768. One that ends with the line costs nothing.
    const struct {
        const char* what;
        CSRect line, neighbour;
        int quality;
    } cases[] = {
        {"long and free", {0, 0, 100, 10}, {}, 1024},
        {"small and square", {0, 0, 10, 10}, {}, 530}, // 796 by its size times 682 by its shape
        {"half under a drawing", {0, 0, 100, 10}, {50, 0, 120, 10}, 768},
        {"with a drawing in it", {0, 0, 100, 10}, {50, 0, 100, 10}, 1024},
    };
    for (const auto& [what, line, neighbour, quality] : cases) {
        SCOPED_TRACE(what);
        ::Test::CPlacedPage page;
        if (!neighbour.IsEmpty())
            page.AddSolid(neighbour, 0, 0);
        const CLooseLines lines({{line}});
        EXPECT_EQ(createCalculator(page).CalculateLineQuality(*lines.Get()[0]), quality);
    }
}

TEST(PictureBuilderLinesQualities, NeighboursRaiseADoubtfulLine)
{
    const ::Test::CPlacedPage page;
    const auto rateSecond = [&](const std::vector<::Test::CLooseLine>& lines) {
        // The temporary lines live until the end of the statement, after the rating has been taken
        // out.
        return createCalculator(page).CalculateLinesQualities(CLooseLines(lines).Get())[1];
    };
    // Raised by its height to 671, by both neighbours to 848, by their common ends to 887, by its length to 956.
    EXPECT_EQ(rateSecond({{{0, 0, 100, 10}}, {{0, 15, 100, 25}, 600}, {{0, 30, 100, 40}}}), 956);
    // Nothing tells the usual height.
    EXPECT_EQ(rateSecond({{{0, 0, 100, 10}, 600}, {{0, 15, 100, 25}, 600}, {{0, 30, 100, 40}, 600}}), 600);
}

}
