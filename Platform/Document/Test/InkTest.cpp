/*
 * Checks the steps from rows of runs to components on small drawings whose results can be counted
 * by hand: transposing, looking up a run, finding connected pieces and long lines, and measuring
 * components. DrawInk makes the input, and PrintInk turns rows back into text where whole drawings
 * are compared.
 */
#include "Platform/Document/Src/PageObjects/Components.h"
#include "Platform/Document/Test/DrawnInk.h"

#include <gtest/gtest.h>

using namespace Velmora::PageObjects;
using Test::CDrawing;
using Test::DrawInk;
using Test::PrintInk;

TEST(Ink, Transpose)
{
    const CInkRows ink = DrawInk({
        "## # ",
        " ### ",
        "#   #",
    });
    // Column x becomes row x, read from top to bottom: the first column has ink in rows 0 and 2,
    // hence "# #".
    const CInkRows columns = Transpose(ink);
    EXPECT_EQ(PrintInk(columns), (CDrawing{"# #", "## ", " # ", "## ", "  #"}));
    EXPECT_EQ(PrintInk(Transpose(columns)), PrintInk(ink));
}

TEST(Ink, FindRun)
{
    // Runs are numbered through all the rows, and the mark that ends a row takes a number too. The
    // upper row has run 0 and mark 1, so the lower one starts at 2, with 1-3, 4-7 and 8-9 as runs
    // 2, 3 and 4. The answer is the first run that shares a pixel with from to to (exclusive), or
    // -1.
    const CInkRows ink = DrawInk({"#        ", " ## ### #"});
    const struct {
        int from, to, run;
    } cases[] = {
        {0, 1, -1}, {0, 2, 2}, {2, 3, 2}, {3, 4, -1}, {2, 9, 2}, {3, 9, 3}, {7, 8, -1}, {8, 9, 4}, {9, 12, -1}};
    for (const auto& [from, to, run] : cases) {
        SCOPED_TRACE(from);
        EXPECT_EQ(ink.FindRun(1, from, to), run);
        // The last argument must not change the answer, whether it lies before the run, on it or
        // after it.
        for (int n = 0; n < 5; ++n)
            EXPECT_EQ(ink.FindRun(1, from, to, n), run);
    }
}

// Side by side: corners connect ink, but not the white between it. So an enclosed white pixel is a hole even when its
// only way out leads over a corner.
TEST(Ink, Pieces)
{
    const CInkRows ink = DrawInk({
        "#   #  ## ",
        " # #  #  #",
        "  #    ## ",
        "         #",
        "### #     ",
        "# # #     ",
        "###    ## ",
    });
    const CInkPieces pieces = FindPieces(ink);
    // Pieces come in the order in which their first pixel is met, row by row. The second is a ring
    // of six pixels with a seventh that hangs on by a corner, which stretches its rectangle to 10
    // and 4.
    const struct {
        CSRect rect;
        int pixels, holes;
    } expected[] = {
        {{0, 0, 5, 3}, 5, 0}, // its second arm is found before they meet
        {{6, 0, 10, 4}, 7, 1},
        {{0, 4, 3, 7}, 8, 1},
        {{4, 4, 5, 6}, 2, 0},
        {{7, 6, 9, 7}, 2, 0},
    };
    ASSERT_EQ(pieces.Pieces.Size(), 5);
    for (int i = 0; i < 5; ++i) {
        SCOPED_TRACE(i);
        EXPECT_EQ(pieces.Pieces[i].Rect, expected[i].rect);
        EXPECT_EQ(pieces.Pieces[i].Pixels, expected[i].pixels);
        EXPECT_EQ(pieces.Pieces[i].HoleCount, expected[i].holes);
    }

    // The two holes, the wedge in the first piece, two corners on the right, and the rest.
    EXPECT_EQ(FindWhitePieces(GetWhite(ink, {0, 0, 10, 7})).Pieces.Size(), 6);
}

TEST(Ink, LongPieces)
{
    // Without steps only a single run of 8 or more counts. With steps, shorter runs in
    // neighbouring rows join end to end: 4 + 3 + 3 = 10. In the fourth case just the 9 pixels of
    // the line are found, not the 3 above it. In the last one the runs lie over each other for 4
    // columns, which is no step.
    const struct {
        const char* what;
        CDrawing drawing;
        int pixels, pixelsWithSteps; // of pieces of at least 8
    } cases[] = {
        {"back and forth", {"####   ### ", "    ###    "}, 0, 10},
        {"a pixel is missing at the step", {"####       ", "     ##### "}, 0, 9},
        {"two pixels are a gap", {"####       ", "      #####"}, 0, 0},
        {"a letter on the line", {"   ###     ", " ######### "}, 9, 9},
        {"a stroke that slants", {"######     ", "  ######   "}, 0, 0},
    };
    for (const auto& [what, drawing, pixels, pixelsWithSteps] : cases) {
        SCOPED_TRACE(what);
        for (const bool hasSteps : {false, true}) {
            int found = 0;
            for (const CInkPiece& piece : FindLongPieces(DrawInk(drawing), 8, hasSteps).Pieces)
                found += piece.Pixels;
            EXPECT_EQ(found, hasSteps ? pixelsWithSteps : pixels);
        }
    }
}

TEST(Ink, ComponentCounts)
{
    const CPageInk ink(DrawInk({
        "#  #   ",
        "##### #",
        "#  #   ",
        "#  ####",
    }));
    // No rules are given, and the ink is passed on whole.
    const CFoundRules noRules{{}, {}, {}, ink.Rows};
    const CFoundComponents found = FindComponents(ink, noRules, Vtl::CArray<bool>(2));
    ASSERT_EQ(found.Components.Size(), 2);
    const Velmora::CRasterComponent& letter = *found.Components[0];
    EXPECT_EQ(letter.GetRect(), CSRect(0, 0, 7, 4));
    // By rows 2 + 5 + 2 + 5 pixels, in 2 + 1 + 2 + 2 runs. Of the 8 vertical runs, column 4 has
    // two and the others one each. The single pixel at the right lies inside this component's
    // rectangle but touches none of its ink, so it is a component of its own.
    EXPECT_EQ(letter.BlackPixels, 14);
    EXPECT_EQ(letter.HoleCount, 0);
    EXPECT_EQ(letter.HorzRuns, 7);
    EXPECT_EQ(letter.VertRuns, 8);
    EXPECT_EQ(letter.MaxHorzRun, 5);
    EXPECT_EQ(letter.MaxVertRun, 4);
    EXPECT_EQ(found.Components[1]->GetRect(), CSRect(6, 1, 7, 2));
}
