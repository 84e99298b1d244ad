#include "MultiColumn/StructureFinder/FullIncuts.h"
#include "MultiColumn/StructureFinder/SideContours.h"
#include "MultiColumn/Test/DrawnColumnsArea.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// One letter for each piece: a path, a detour, a gap.
std::string describe(const CSideContour& contour)
{
    std::string kinds;
    for (const CContourPiece& piece : contour)
        kinds += "PDG"[piece.Kind];
    return kinds;
}

// Whether the path has a picture on one side all the way, and text on the other.
bool partsPictureFromText(const CDivisionPath& path)
{
    return std::ranges::all_of(path, [](const CDivisionGraphEdge* edge) {
        return (edge->FirstWord.Kind == DWK_TextWord) != (edge->SecondWord.Kind == DWK_TextWord);
    });
}

}

TEST(Incuts, AreGoneAroundOrCutOut)
{
    const std::string text = "AAAAAA BBBBBB CCCCCC   DDDDD EEEEE FFFFF GGGGG";
    const struct {
        const char* what;
        int top, bottom; // text lines
        std::string interrupted, contour;
        int cutsFromAbove, cutsFromBelow;
    } cases[] = {
        {"a picture set into the column", 4, 8, "AAAAAA BBBB ################## FFFF GGGGG", "PDP", 0, 0},
        {"one in two parts", 4, 8, "AAAAAA BBBB ##############  ##### FFF GGGG", "PDP", 0, 0},
        {"a picture across it", 4, 8, "AAAAAA BBBB ##################################", "PGP", 1, 1},
        {"one above it", 0, 4, "AAAAAA BBBB ##################################", "GP", 0, 1},
        {"one below it", 8, 12, "AAAAAA BBBB ##################################", "PG", 1, 0},
    };
    for (const auto& [what, top, bottom, interrupted, contour, cutsFromAbove, cutsFromBelow] : cases) {
        SCOPED_TRACE(what);
        std::vector<std::string> page;
        for (int line = 0; line < 12; ++line) {
            const bool isInterrupted = top <= line && line < bottom;
            page.push_back(isInterrupted ? interrupted : text);
            page.push_back(isInterrupted && line + 1 < bottom ? interrupted : "");
            std::ranges::replace_if(
                page.back(), [](char cell) { return cell != '#'; }, ' ');
        }
        const ::Test::CDrawnColumnsArea area(page);
        CColumnBounds column;
        column.Left = 215;
        column.Right = 460;
        if (top > 0)
            column.LeftPaths.Add(area.FindPath({215, 0}, {215, 20 * top - 15}));
        if (bottom < 12)
            column.LeftPaths.Add(area.FindPath({215, 20 * bottom + 5}, {215, 230}));

        ASSERT_TRUE(FindSideContours(area, column));
        EXPECT_EQ(describe(column.LeftContour), contour);
        for (const CContourPiece& piece : column.LeftContour)
            EXPECT_TRUE(piece.Kind != CContourPiece::K_Detour || partsPictureFromText(piece.Path));
        ASSERT_TRUE(CutFullIncuts(area, column));
        EXPECT_EQ(column.CutsFromAbove.Size(), cutsFromAbove);
        EXPECT_EQ(column.CutsFromBelow.Size(), cutsFromBelow);
        EXPECT_TRUE(std::ranges::all_of(column.CutsFromAbove, partsPictureFromText));
        EXPECT_TRUE(std::ranges::all_of(column.CutsFromBelow, partsPictureFromText));
    }
}
