/*
 * Checks the handling of separator lines: variants that point to one of several kinds, their
 * collection from a page, boxes and corners formed by them, and the joining of pieces into longer
 * lines. The fixture creates separators and owns them for the length of a test, because variants
 * are compared by the object they point to. Rectangles exclude their right and bottom edges, and
 * many cases sit exactly at a limit or one pixel beyond it.
 */
#include "Toolset/Src/Separators/MergedSeparator.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"
#include "Toolset/Src/Separators/SeparatorsCorners.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

using CRects = Vtl::CArray<CSRect>;

// Keeps the separators that the variants point to. They run along their longer side.
class Separators : public testing::Test {
protected:
    // The direction follows from the rectangle, and a square counts as horizontal. The pointer
    // returned stays owned by the fixture, so a test may drop it.
    template<class T = CBlackSeparator>
    const T* Make(const CSRect& rect)
    {
        const T* const separator = new T(rect, rect.Height() > rect.Width(), CQuality::BestQuality);
        separators.Add(separator);
        return separator;
    }

private:
    Vtl::CArray<Vtl::CPtr<const CSeparator>> separators;
};

}

TEST_F(Separators, AVariantIsItsSeparatorNotItsRectangle)
{
    const CBlackSeparator* const black = Make({0, 0, 9, 1});
    const CSeparatorVariant variant = black;
    EXPECT_EQ(variant, black);
    // An equal rectangle isn't enough, since this is another object.
    EXPECT_NE(variant, Make({0, 0, 9, 1}));
    // Asking for a kind that the variant doesn't hold throws, and so does asking an empty variant
    // for its position.
    EXPECT_EQ(ThrownError([&] { variant.GetDottedSeparator(); }), "InternalError");
    EXPECT_EQ(ThrownError([] { CSeparatorVariant().GetLeft(); }), "InternalError");
}

TEST_F(Separators, AreCollectedByKindAndDirection)
{
    CPageContent page({0, 0, 100, 100}, 100);
    const auto* const white = Make<CWhiteSeparator>({10, 0, 12, 50});
    const auto* const gradient = Make<CGradientSeparator>({20, 0, 22, 50});
    const auto* const dotted = Make<CDottedSeparator>({30, 0, 32, 50});
    const auto* const black = Make({40, 0, 42, 50});
    const auto* const horizontal = Make({0, 10, 50, 12});
    // Index 1 holds the vertical separators and index 0 the horizontal ones.
    page.WhiteSeparators[1]->Add(white);
    page.GradientSeparators[1]->Add(gradient);
    page.DottedSeparators[1]->Add(dotted);
    page.BlackSeparators[1]->Add(black);
    // Starts at column 50, where the searched rectangle ends, and so must not be found.
    page.BlackSeparators[1]->Add(Make({50, 0, 52, 50}));
    page.BlackSeparators[0]->Add(horizontal);
    // Lies inside the rectangle, but horizontal white separators aren't expected in the result
    // even when white ones are asked for.
    page.WhiteSeparators[0]->Add(Make<CWhiteSeparator>({0, 20, 50, 22}));

    const CSRect rect(0, 0, 50, 50);
    const CSeparatorKinds all = SK_Visible | SK_White;
    // The result is ordered by kind, not by position or by the order of adding.
    EXPECT_EQ(
        CollectSeparatorVariantsInRect(page, rect, true, all), (CSeparatorVariants{black, dotted, gradient, white}));
    EXPECT_EQ(CollectSeparatorVariantsInRect(page, rect, true, SK_Ruled), (CSeparatorVariants{black, dotted}));
    EXPECT_EQ(CollectSeparatorVariantsInRect(page, rect, false, all), (CSeparatorVariants{horizontal}));
    EXPECT_TRUE(HasSeparatorsInRect(page, {25, 0, 35, 50}, true, all));
    EXPECT_FALSE(HasSeparatorsInRect(page, {25, 0, 35, 50}, true, SK_Black | SK_Gradient));
}

TEST_F(Separators, OfDifferentDirectionsAreNotParallel)
{
    EXPECT_TRUE(AreSeparatorsParallelWithAlignedEnds(Make({0, 0, 2, 9}), Make({30, 0, 32, 9}), 1, 20));
    // The second rectangle is wider than high, so it makes a horizontal separator.
    EXPECT_FALSE(AreSeparatorsParallelWithAlignedEnds(Make({0, 0, 2, 9}), Make({30, 0, 50, 9}), 1, 20));
}

TEST_F(Separators, ABoxIsMeasuredByItsSides)
{
    CSeparatorsBox box;
    box.Sides[S_Top].Separators = {Make({40, 0, 90, 2}), Make<CDottedSeparator>({-20, 1, 60, 4})};
    box.Sides[S_Right].Separators = {Make({97, 10, 100, 70})};
    // The measurements below use the rectangles of the sides, which have to be derived from their
    // separators first. The top one becomes -20 to 90 by 0 to 4.
    for (CSeparatorsBoxSide& side : box.Sides)
        side.UpdateRectFromSeparators();
    // As long as the box has no rectangle, nothing is covered.
    EXPECT_EQ(box.CalculateSidesCoverage(), 0);

    box.Rect = {0, 0, 100, 50};
    // A side with a rectangle but no separators, wholly outside the box. It adds nothing to the
    // coverage, doesn't move the inner rectangle and isn't counted as a side.
    box.Sides[S_Left].Rect = {-9, 0, -5, 50};
    // Parts outside the box are cut off: the top covers 0 to 90 and the right side 10 to 50.
    EXPECT_EQ(box.CalculateSidesCoverage(), 90 + 40);
    EXPECT_EQ(box.GetInnerRect(), CSRect(0, 4, 97, 50));
    EXPECT_EQ(box.GetSidesCount(), 2);
    EXPECT_EQ(box.GetKinds(), SK_Ruled);
    EXPECT_TRUE(box.HasSeparator(box.Sides[S_Right].Separators[0]));
    EXPECT_FALSE(box.HasSeparator(Make({97, 10, 100, 70})));
}

TEST_F(Separators, AFrameHasFourCorners)
{
    // The right vertical separator is given before the left one, so the order of the corners can't
    // come from the order of the input.
    const auto corners = FindSeparatorsCorners(
        {Make({0, 0, 100, 2}), Make({0, 48, 100, 50})}, {Make({98, 0, 100, 50}), Make({0, 0, 2, 50})}, 5);
    const CSRect rects[] = {{0, 0, 2, 2}, {98, 0, 100, 2}, {0, 48, 2, 50}, {98, 48, 100, 50}};
    // Stops the test on a wrong count, because the corners are indexed by their kind below.
    ASSERT_EQ(corners.Size(), 4);
    for (const TCornerKind kind : {CK_TopLeft, CK_TopRight, CK_BottomLeft, CK_BottomRight}) {
        EXPECT_EQ(corners[kind].GetKind(), kind);
        EXPECT_EQ(corners[kind].GetRect(), rects[kind]);
        EXPECT_EQ(corners[kind].GetPairBoundingRect(), CSRect(0, 0, 100, 50));
    }
    // The centers coincide, and the tie goes to the bottom right.
    EXPECT_EQ(GetCenterQuadrant({0, 4, 10, 6}, {4, 0, 6, 10}), CK_BottomRight);
}

TEST_F(Separators, OnlyEndsThatAreCloseMakeCorners)
{
    // The distance is measured diagonally against the margin 5: 3 across and 4 down make exactly
    // 5, while 4 and 4 make about 5.7. An end may overshoot by up to the same margin, so a top at
    // 95 passes for a line at 100 and one at 94 crosses it.
    const struct {
        const char* What;
        CSRect Vertical;
        int Corners;
    } cases[] = {
        {"3 and 4 away", {95, 106, 97, 150}, 1},
        {"4 and 4 away", {94, 106, 96, 150}, 0},
        {"overshoots by the margin", {100, 95, 102, 150}, 1},
        {"crosses", {100, 94, 102, 150}, 0},
        {"starts from the middle", {150, 100, 152, 150}, 0},
        {"both of its ends are close", {100, 96, 102, 106}, 2},
    };
    for (const auto& [what, vertical, corners] : cases)
        EXPECT_EQ(FindSeparatorsCorners({Make({100, 100, 200, 102})}, {Make(vertical)}, 5).Size(), corners) << what;
    EXPECT_TRUE(FindSeparatorsCorners({Make({100, 100, 200, 102})}, {}, 5).empty());
}

TEST_F(Separators, ApartInBothAxes)
{
    // The horizontal separator has the columns 0 to 50 and the rows 10 to 12. The vertical one may
    // touch these ranges but not share a row or column with them, and 20 rows is just long enough.
    const struct {
        const char* What;
        CSRect Vertical;
        bool IsApart;
    } cases[] = {
        {"beside and below", {50, 12, 52, 32}, true},
        {"too short", {50, 12, 52, 31}, false},
        {"in the same rows", {50, 11, 52, 60}, false},
        {"in the same columns", {49, 12, 52, 60}, false},
        {"no end in the area", {50, 100, 52, 160}, false},
    };
    for (const auto& [what, vertical, isApart] : cases)
        EXPECT_EQ(
            HasSeparatorsApartInBothAxes({0, 0, 100, 100}, 20, {Make(vertical)}, {Make({0, 10, 50, 12})}), isApart)
            << what;
}

TEST(MergedSeparators, PiecesOnOneLineAreJoined)
{
    // Pieces may be 5 apart along the line and 0 across it. From 10 to 15 is joined, from 25 to 31
    // is not. Seeds absorb other pieces, but others don't join among themselves. A piece out of
    // reach at first has to be tried again after growth: 20 to 30 is reached once 10 to 20 has
    // been added.
    const struct {
        const char* What;
        CRects Seeds, Others, Result;
    } cases[] = {
        {"nothing", {}, {}, {}},
        {"a gap at the limit and one beyond", {{31, 0, 40, 2}, {15, 0, 25, 2}, {0, 0, 10, 2}}, {},
            {{0, 0, 25, 2}, {31, 0, 40, 2}}},
        {"a white row between", {{0, 0, 10, 2}, {10, 3, 20, 5}}, {}, {{0, 0, 10, 2}, {10, 3, 20, 5}}},
        {"only seeds grow", {}, {{0, 0, 10, 2}, {10, 0, 20, 2}}, {{0, 0, 10, 2}, {10, 0, 20, 2}}},
        {"what was too far is reached after growing", {{0, 0, 10, 2}}, {{20, 0, 30, 2}, {10, 1, 20, 3}},
            {{0, 0, 30, 3}}},
        {"backward, then forward again", {{20, 1, 30, 3}}, {{10, 0, 20, 2}, {0, 2, 10, 4}}, {{0, 0, 30, 4}}},
    };
    for (const auto& [what, seeds, others, result] : cases) {
        for (const bool isVertical : {false, true}) {
            // Applied to the input and again to the output, so both directions are compared with
            // the same expected rectangles.
            const auto turned = [&](const CSRect& rect) { return isVertical ? Transposed(rect) : rect; };
            Vtl::CArray<CMergedSeparator> pieces;
            for (const CSRect& rect : seeds)
                pieces.Add(CMergedSeparator(turned(rect)));
            for (const CSRect& rect : others)
                pieces.Add(CMergedSeparator(turned(rect), false));
            CRects rects;
            for (const CMergedSeparator& merged : CMergedSeparatorBuilder(5, 0, isVertical).Build(pieces)) {
                rects.Add(turned(merged.GetRect()));
                EXPECT_EQ(merged.HasOtherPiece, !others.empty()) << what;
            }
            EXPECT_EQ(rects, result) << what;
        }
    }
}
