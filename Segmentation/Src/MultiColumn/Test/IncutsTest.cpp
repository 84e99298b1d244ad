/*
 * Checks the sides of a column that a picture reaches into. Each case draws twelve lines of three
 * columns with an interruption and finds paths down both gutters of the middle column.
 * FindSideContours makes contours of them, and CutFullIncuts then cuts off what fills the whole
 * width. Every case runs a second time with left and right exchanged.
 */
#include "MultiColumn/StructureFinder/FullIncuts.h"
#include "MultiColumn/StructureFinder/SideContours.h"
#include "MultiColumn/Test/DrawnColumnsArea.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// One letter for each piece: a path, a detour, a gap.
std::string describe(const CSideContour& contour)
{
    // The kind is the index into the letters, so their order must match the values of the
    // enumeration.
    std::string kinds;
    for (const CContourPiece& piece : contour)
        kinds += "PDG"[piece.Kind];
    return kinds;
}

// Whether the path has a picture on one side all the way, and text on the other.
bool partsPictureFromText(const CDivisionPath& path)
{
    // Exactly one of the two words of an edge must be text. An empty path passes.
    return std::ranges::all_of(path, [](const CDivisionGraphEdge* edge) {
        return (edge->FirstWord.Kind == DWK_TextWord) != (edge->SecondWord.Kind == DWK_TextWord);
    });
}

}

// The middle one of three columns, and something that reaches into it.
TEST(Incuts, AreGoneAroundOrCutOut)
{
    const std::string text = "AAAAAA BBBBBB   CCCCC DDDDD EEEEE FFFFF   GGGGGG HHHHHH";
    constexpr int gutters[] = {14, 40}, linesCount = 12; // the middle cells of the gutters
    const struct {
        const char* what;
        int top, bottom; // lines
        std::string interrupted, left, right;
        int cutsFromAbove, cutsFromBelow;
    } cases[] = {
        {"set into its left side", 4, 8, "AAAAAA BBB ############# EEEEE FFFFF   GGGGGG HHHHHH", "PDP", "P", 0, 0},
        {"in two parts", 4, 8, "AAAAAA BBB ########  ##### EEEE FFFF   GGGGGG HHHHHH", "PDP", "P", 0, 0},
        {"as wide as it", 4, 8, "AAAAAA BBB ############################   GGGGGG HHHHHH", "PGP", "P", 1, 1},
        {"across the page", 4, 8, "#######################################################", "PGP", "PGP", 1, 1},
        {"above it", 0, 4, "#######################################################", "GP", "GP", 0, 1},
        {"below it", 8, 12, "#######################################################", "PG", "PG", 1, 0},
    };
    for (const auto& [what, top, bottom, interrupted, left, right, cutsFromAbove, cutsFromBelow] : cases) {
        for (const bool isMirrored : {false, true}) {
            SCOPED_TRACE(std::string(what) + (isMirrored ? ", mirrored" : ""));
            std::vector<std::string> page;
            for (int line = 0; line < linesCount; ++line) {
                const bool isInterrupted = top <= line && line < bottom;
                page.push_back(isInterrupted ? interrupted : text);
                page.push_back(isInterrupted && line + 1 < bottom ? interrupted : "");
                std::ranges::replace_if(
                    page.back(), [](char cell) { return cell != '#'; }, ' ');
            }
            if (isMirrored) {
                for (std::string& row : page) {
                    // Blank rows are empty and others may be shorter than the text; without the
                    // padding, reversing would shift their cells.
                    row.resize(text.size(), ' ');
                    std::ranges::reverse(row);
                }
            }

            const ::Test::CDrawnColumnsArea area(page);
            const auto findPaths = [&](int gutter) {
                const int x = 10 * gutter + 5;
                // A gutter that the picture covers gets a path above, down to the middle of the
                // last line of text (20 * 4 - 15 = 65), and one below, from the middle of the next
                // line (20 * 8 + 5 = 165). A picture at the top or bottom of the page leaves just
                // one of them.
                if (page[2 * top][gutter] != '#')
                    return CDivisionPaths{area.FindPath({x, 0}, {x, 20 * linesCount})};
                CDivisionPaths paths;
                if (top > 0)
                    paths.Add(area.FindPath({x, 0}, {x, 20 * top - 15}));
                if (bottom < linesCount)
                    paths.Add(area.FindPath({x, 20 * bottom + 5}, {x, 20 * linesCount}));
                return paths;
            };
            // Cell i lands on 54 - i, so the gutters 14 and 40 change places.
            const int width = static_cast<int>(text.size()) - 1;
            const int leftGutter = isMirrored ? width - gutters[1] : gutters[0];
            const int rightGutter = isMirrored ? width - gutters[0] : gutters[1];
            CColumnBounds column;
            column.Left = 10 * leftGutter + 5;
            column.Right = 10 * rightGutter + 5;
            column.LeftPaths = findPaths(leftGutter);
            column.RightPaths = findPaths(rightGutter);

            ASSERT_TRUE(FindSideContours(area, column));
            EXPECT_EQ(describe(column.LeftContour), isMirrored ? right : left);
            EXPECT_EQ(describe(column.RightContour), isMirrored ? left : right);
            for (const CSideContour* contour : {&column.LeftContour, &column.RightContour}) {
                for (const CContourPiece& piece : *contour)
                    EXPECT_TRUE(piece.Kind != CContourPiece::K_Detour || partsPictureFromText(piece.Path));
            }
            ASSERT_TRUE(CutFullIncuts(area, column));
            // Mirroring doesn't exchange above and below, so these counts hold for both runs.
            EXPECT_EQ(column.CutsFromAbove.Size(), cutsFromAbove);
            EXPECT_EQ(column.CutsFromBelow.Size(), cutsFromBelow);
            EXPECT_TRUE(std::ranges::all_of(column.CutsFromAbove, partsPictureFromText));
            EXPECT_TRUE(std::ranges::all_of(column.CutsFromBelow, partsPictureFromText));
        }
    }
}
