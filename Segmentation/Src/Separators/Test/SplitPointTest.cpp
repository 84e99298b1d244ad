/*
 * Checks how a split point sums up the typed pieces it is made of: its rectangles, its position
 * across the split and its quality, and how these change on a merge, a shift or a position set by
 * hand. Rules outweigh white gaps in the position, and lengths serve as weights. A mask of types
 * narrows the questions about single pieces. The last test makes pieces from separators, whose
 * classes decide the types.
 */
#include "Separators/SplitPoint.h"

#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;

TEST(SplitPoint, FollowsItsPiecesInBothDirections)
{
    const struct {
        const char* what;
        CSplitPointPieces pieces;
        // The common rectangle encloses the pieces along the split but keeps only the rows they
        // share. Rows 18-20 and 10-12 share none, so it is empty; 10-12 and 8-40 leave 10-12.
        CSRect rect, commonRect;
        // The middles of the rules weighted by length: (300 * 19 + 100 * 11) / 400 = 17. A gap
        // counts only without a rule, and a half is dropped: rows 20-31 give 25. In the far corner
        // the length times twice the middle, 64767 * 65526, exceeds a signed 32-bit number.
        int position;
    } cases[] = {
        {"no pieces", {}, {}, {}, 0},
        {"a white gap", {{{10, 20, 50, 31}, SPT_WhiteGap}}, {10, 20, 50, 31}, {10, 20, 50, 31}, 25},
        {"the longer rule weighs more",
            {{{100, 18, 400, 20}, SPT_DottedSeparator}, {{0, 10, 100, 12}, SPT_BlackSeparator}}, {0, 10, 400, 20}, {},
            17},
        {"a gap doesn't move a rule", {{{0, 10, 100, 12}, SPT_BlackSeparator}, {{50, 8, 300, 40}, SPT_WhiteGap}},
            {0, 8, 300, 40}, {0, 10, 300, 12}, 11},
        {"the far corner of the largest page", {{{-32000, 32760, 32767, 32766}, SPT_BlackSeparator}},
            {-32000, 32760, 32767, 32766}, {-32000, 32760, 32767, 32766}, 32763},
    };
    // Each case is copied, since its pieces are turned in place below.
    for (auto [what, pieces, rect, commonRect, position] : cases) {
        SCOPED_TRACE(what);
        for (const bool isVertical : {false, true}) {
            const CSplitPoint point(isVertical, pieces);
            EXPECT_EQ(point.GetRect(), isVertical ? Transposed(rect) : rect);
            EXPECT_EQ(point.GetCommonRect(), isVertical ? Transposed(commonRect) : commonRect);
            EXPECT_EQ(point.GetPosition(), position);
            // Turned after the first round, so the vertical round sees the same layout on its side
            // and must find the same position.
            for (CSplitPointPiece& piece : pieces)
                piece.Rect = Transposed(piece.Rect);
        }
    }
}

TEST(SplitPoint, QuestionsSeeOnlyPiecesOfTheMask)
{
    // The pieces are unsorted, and the gap spans them all: it would spoil the rectangle and the
    // intervals if the mask let it through.
    const CSplitPoint point(false, {{{60, 0, 70, 2}, SPT_BlackSeparator}, {{0, 0, 100, 9}, SPT_WhiteGap},
                                       {{20, 0, 30, 2}, SPT_DottedSeparator}, {{10, 0, 20, 2}, SPT_BlackSeparator}});
    EXPECT_EQ(point.GetPiecesRect(SPT_Ruled), CSRect(10, 0, 70, 2));
    // 10-20 and 20-30 touch and become one interval.
    EXPECT_EQ(point.GetPiecesIntervals(SPT_Ruled), (CIntervals{{10, 30}, {60, 70}}));
    EXPECT_EQ(point.GetPiecesIntervals(SPT_Dash), CIntervals());

    EXPECT_FALSE(point.HasPieceOutside(10, 70, SPT_Ruled));
    EXPECT_TRUE(point.HasPieceOutside(11, 70, SPT_Ruled));
    EXPECT_TRUE(point.HasPieceOutside(10, 69, SPT_Ruled));

    // The rules cover 20 + 10 of the 60 columns, just the half asked for.
    EXPECT_TRUE(point.CoversInterval(10, 70, {1, 2}, SPT_Ruled));
    EXPECT_FALSE(point.CoversInterval(10, 71, {1, 2}, SPT_Ruled)); // 30.5 pixels are 31
    EXPECT_TRUE(point.CoversInterval(27, 37, {1, 3}, SPT_Ruled));  // 3.33 are 3
    // Even a share of 0 needs some piece within the interval.
    EXPECT_FALSE(point.CoversInterval(30, 60, 0, SPT_Ruled));
    EXPECT_FALSE(point.CoversInterval(70, 10, 1, SPT_Ruled));
}

TEST(SplitPoint, MergeWeighsQualitiesByLength)
{
    CSplitPoint point(true, {10, 100, 20, 400}, SPT_WhiteGap), rule(true, {10, 0, 12, 100}, SPT_BlackSeparator);
    rule.SetQuality(CQuality::WorstQuality);
    EXPECT_FALSE(point.IsExplicit());
    point.Merge(rule);
    EXPECT_TRUE(point.IsExplicit());
    // (300 * 1024 + 100 * 0) / 400. The gap keeps its weight here, while the position below is the
    // middle of the rule alone.
    EXPECT_EQ(point.GetQuality(), 768);
    EXPECT_EQ(point.GetPosition(), 11);
    EXPECT_EQ(CalculatePiecesQuality(true, {CQuality(1024), CQuality(0)}, {{10, 100, 20, 400}, rule.GetRect()}), 768);
    EXPECT_EQ(ThrownError([&] { point.Merge(CSplitPoint(false, {0, 0, 9, 2}, SPT_Dash)); }), "InternalError");
}

TEST(SplitPoint, SetPositionHoldsUntilThePiecesChange)
{
    const Vtl::CPtr<CSplitPoint> point = new CSplitPoint(true, {10, 0, 20, 100}, SPT_WhiteGap);
    // Off the middle, which is 15, so that a lost position shows.
    point->SetPosition(19);
    const Vtl::CPtr<CSplitPoint> copy = new CSplitPoint(*point);
    EXPECT_TRUE(AreSplitPointArraysEqual({point}, {copy}));
    // Even a shift by nothing drops the set position, though the rectangle stays the same.
    copy->Offset(0, 0);
    EXPECT_FALSE(AreSplitPointArraysEqual({point}, {copy}));
    copy->Offset(5, 7);
    // The middle of 15-25; a kept position would have moved to 24.
    EXPECT_EQ(copy->GetPosition(), 20);
    EXPECT_EQ(copy->GetRect(), CSRect(15, 7, 25, 107));
}

TEST(SplitPoint, PieceHasTheTypeOfItsSeparator)
{
    const CSRect rect(1, 2, 30, 4);
    const auto pieceOf = [](const auto& separator) { return CreateSplitPointPiece(&separator); };
    EXPECT_EQ(pieceOf(CBlackSeparator(rect, false, {})), (CSplitPointPiece{rect, SPT_BlackSeparator}));
    EXPECT_EQ(pieceOf(CDottedSeparator(rect, false, {})).Type, SPT_DottedSeparator);
    EXPECT_EQ(pieceOf(CGradientSeparator(rect, false, {})).Type, SPT_GradientSeparator);
    EXPECT_EQ(pieceOf(CWhiteSeparator(rect, false, {})).Type, SPT_WhiteGap);
    EXPECT_EQ(ThrownError([] { CreateSplitPointPiece({}); }), "InternalError");
}
