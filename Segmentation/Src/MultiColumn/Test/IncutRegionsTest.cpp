/*
 * Checks how incuts are refined against the columns around them: divided, filled up or left as
 * they are. A page is drawn for the words that may stand in the way, while incuts and columns are
 * given as rectangles.
 */
#include "MultiColumn/StructureFinder/IncutRegions.h"

#include "MultiColumn/Test/DrawnColumnedRegion.h"

#include <gtest/gtest.h>

using namespace Velmora;

// The text is 10 pixels high.
TEST(IncutRegions, Refine)
{
    using CRects = Vtl::CArray<CSRect>;
    const std::vector<std::string> blank(30, std::string(30, ' '));
    auto withWord = blank;
    // Covers x 30 to 70 and y 90 to 100, so a cut at y = 95, where the columns of that case begin,
    // would go through it.
    withWord[9] = "   AAAA";

    const CRects headlineOverPicture{{0, 0, 300, 100}, {100, 100, 200, 250}};
    // The gap inside is 200 by 260 pixels. Without columns in it, it is filled and the ring
    // becomes one rectangle. With one column that ends at 100 and another that begins at 140, the
    // ring is divided halfway, at 120.
    const CRects ring{{0, 0, 300, 20}, {0, 20, 50, 280}, {250, 20, 300, 280}, {0, 280, 300, 300}};
    const struct {
        const char* what;
        std::vector<std::string> rows;
        CRects columns, incut;
        Vtl::CArray<CRects> pieces;
    } cases[] = {
        {"a rectangle", blank, {{0, 100, 90, 300}}, {{0, 0, 300, 250}}, {{{0, 0, 300, 250}}}},
        {"it becomes narrower where the columns begin", blank, {{0, 100, 90, 300}, {210, 100, 300, 300}},
            headlineOverPicture, {{{0, 0, 300, 100}}, {{100, 100, 200, 250}}}},
        {"but a word stands there", withWord, {{0, 95, 90, 300}, {210, 95, 300, 300}}, headlineOverPicture,
            {headlineOverPicture}},
        {"it is narrower elsewhere", blank, {{0, 150, 90, 300}, {210, 150, 300, 300}}, headlineOverPicture,
            {headlineOverPicture}},
        {"nothing in its gap", blank, {{400, 0, 500, 300}}, ring, {{{0, 0, 300, 300}}}},
        {"two columns in its gap", blank, {{60, 40, 240, 100}, {60, 140, 240, 200}}, ring,
            {{{0, 0, 300, 120}}, {{0, 120, 300, 300}}}},
    };
    for (const auto& [what, rows, columns, incut, pieces] : cases) {
        SCOPED_TRACE(what);
        const ::Test::CDrawnColumnedRegion page(rows);
        CRegions columnRegions;
        for (const CSRect& column : columns)
            columnRegions.Add(Image::CreateRegion(column));
        const auto refined = RefineIncutRegions(page.Region, columnRegions, {CreateRegionFromSRects(incut)});
        ASSERT_EQ(refined.Size(), pieces.Size());
        for (int i = 0; i < pieces.Size(); ++i)
            EXPECT_EQ(GetRegionSRects(*refined[i]), pieces[i]);
    }
}

// Two pieces of text with white between them: what lies over both and over a column is divided there.
TEST(IncutRegions, SplitAlongBlocks)
{
    std::vector<std::string> rows(30, std::string(30, ' '));
    for (const int row : {0, 1, 2, 3, 20, 21, 22, 23})
        rows[row] = "AAAAA BBBBBBBB CCCCCCCCC DDDDD";
    const ::Test::CDrawnColumnedRegion page(rows);
    const CRegionPtr incut = CreateRegionFromSRects({{0, 0, 100, 240}, {100, 0, 120, 120}});
    const CRegions columns{Image::CreateRegion(CSRect(0, 0, 300, 240))};
    const auto refined = RefineIncutRegions(page.Region, columns, {incut});
    ASSERT_EQ(refined.Size(), 2);
    // The text stops at y = 40 and goes on at 200. The limits don't fix the place of the cut, they
    // keep it close to that white; 120, where the incut becomes narrower, would pass as well.
    EXPECT_LE(GetRegionRect(*refined[0]).bottom, 210);
    EXPECT_GE(GetRegionRect(*refined[1]).top, 39);
    EXPECT_EQ(GetRegionRect(*refined[1]).bottom, 240);
}
