#include "Shadows/TextKernel/AnotherPageTextKernelExtractor.h"

#include "Shadows/Context/RegionLines.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPlacedPage;

// The page's own text fills the columns 200 to 399. Beside it stand eight more lines.
TEST(AnotherPageTextKernelExtractor, TextBeyondAGutterIsThatOfAnotherPage)
{
    const struct {
        const char* what;
        int pageWidth;
        CSInterval columns; // of the other lines
        int slant;          // by which each of them begins later than the one above
        bool hasFold;       // a dark line through the columns 412 to 415
        CSRect found;
        int quality;
    } cases[] = {
        {"far wider than a column gap", 1000, {960, 1000}, 0, false, {960, 100, 1000, 400}, 1024},
        {"the same on the left", 420, {0, 40}, 0, false, {0, 100, 40, 400}, 1024},
        {"as near as a column", 480, {430, 480}, 0, false, {}, 0},
        {"behind a fold", 480, {430, 480}, 0, true, {430, 100, 480, 400}, 1024},
        {"with a slanting edge", 520, {430, 520}, 6, false, {430, 100, 520, 400}, 512},
        {"far from the edge of the scan", 600, {430, 480}, 0, true, {}, 0},
    };
    for (const auto& [what, pageWidth, columns, slant, hasFold, found, quality] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page({0, 0, pageWidth, 600});
        CTextKernel ownText{{200, 100, 400, 400}, {}, 20};
        for (int i = 0; i < 8; ++i) {
            const int top = 100 + 40 * i;
            ownText.Items.Add(&*page.AddWord({200, top, 400, top + 20}));
            page.AddWord({columns.start + slant * i, top, columns.end, top + 20});
        }
        // The gap between them is known, so that no line runs across it.
        page.Content->WhiteSeparators[1]->Add(
            new CWhiteSeparator({402, 100, 428, 400}, /*isVertical*/ true, CQuality::BestQuality));
        if (hasFold)
            page.AddRule({412, 100, 416, 400});

        const auto objects = page.Create();
        const CTextKernelLines lines =
            BuildRegionLines(CRegionObjects(*page.Content, *page.Region), *page.Region, *objects);
        const CAnotherPageTextKernel text = ExtractAnotherPageTextKernel(*page.Region, *objects, ownText, lines);
        EXPECT_EQ(text.Rect, found);
        if (quality > 0) {
            EXPECT_EQ(text.Quality, quality);
            EXPECT_EQ(text.IsLeft, columns.start == 0);
        }
    }
}
