/*
 * Tests the image helpers on tiny pictures drawn as text, whose results can be read back as text
 * or counted by hand. It begins with run lists, the rows of black intervals that end with a
 * sentinel, and goes on to cutting, bordering, fitting and counting. The stroke thickness tests
 * compare outlines and bands with known measures. The last tests look for white space around a
 * rectangle, in every direction and on transposed or inverted images, where the answer must stay
 * the same.
 */
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Images/StrokeThickness.h"
#include "Toolset/Src/Images/WhiteMargins.h"
#include "Toolset/Src/Test/DrawnPixels.h"
#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace Velmora;
using namespace Velmora::ImageWrapper;
using Image::EndOfRuns;
using Test::BlackFill, Test::CPixels, Test::DrawImage, Test::DrawRegion, Test::PixelsOf;

TEST(RunLists, CoverageCountsOnlyWhatLiesInside)
{
    // Between 2 and 10 lie 2 pixels of the first run and 4 of the second, hence 2 runs and 6
    // pixels. The bound 40'000 doesn't fit a 16-bit coordinate and must still work as it is.
    const CSInterval row[] = {{0, 4}, {6, 20}, EndOfRuns};
    EXPECT_EQ(IntervalsCoverageAndCount(row, 2, 10), (CRunsCoverage{2, 6}));
    EXPECT_EQ(IntervalsCoverageAndCount(row, 4, 6), CRunsCoverage());
    EXPECT_EQ(IntervalsCoverageAndCount(row, 8, 8), CRunsCoverage());
    EXPECT_EQ(IntervalsCoverageAndCount(row, -5, 40'000), (CRunsCoverage{2, 18}));
}

TEST(RunLists, StatisticsSmoothTheRunCountsOfThreeRowsOrMore)
{
    using CRows = Vtl::CArray<CRowRunStatistics>;
    // The numbers of a row are its left margin, right margin, run count and ink. With four rows
    // the raw counts 1, 3, 0, 2 become 1, 1, 2, 0, the medians of three neighbours with 0 taken
    // beyond the ends. Margins and ink stay unsmoothed, and a row without runs has the full width,
    // 10, as both margins.
    const CSInterval rows[] = {
        {1, 3}, EndOfRuns, {0, 1}, {2, 3}, {4, 9}, EndOfRuns, EndOfRuns, {5, 6}, {7, 10}, EndOfRuns};
    EXPECT_EQ(CalculateRowsRunStatistics(rows, 2, 10), (CRows{{1, 7, 1, 2}, {0, 1, 3, 7}}));
    EXPECT_EQ(
        CalculateRowsRunStatistics(rows, 4, 10), (CRows{{1, 7, 1, 2}, {0, 1, 1, 7}, {10, 10, 2, 0}, {5, 0, 0, 4}}));
}

TEST(ImageWrapper, Transformations)
{
    const CImagePtr image = DrawImage({"##..", "..##"});
    // The cut goes one column past the right edge, and that column comes out white.
    EXPECT_EQ(PixelsOf(CutImage(*image, {1, 0, 5, 2})), (CPixels{"#...", ".##."}));
    // What lies outside the region takes the fill: in the second row only the first pixel is kept.
    EXPECT_EQ(PixelsOf(CutImageByRegion(*image, *DrawRegion({"####", "#..."}), BlackFill)), (CPixels{"##..", ".###"}));
    EXPECT_EQ(PixelsOf(TransposeBWImage(*image)), (CPixels{"#.", "#.", ".#", ".#"}));
    EXPECT_EQ(PixelsOf(CombineBWImagesByRows(*image, *DrawImage({"..#.", "#..#"}))), (CPixels{"###.", "#.##"}));
    EXPECT_EQ(ThrownError([&] { CombineBWImagesByRows(*image, *DrawImage({"...."})); }), "InternalError");
}

TEST(ImageWrapper, ABorderHasTheFill)
{
    const CImagePtr image = DrawImage({"#..", "..#"});
    // The widths are given as left, top, right, bottom: 2 + 3 + 1 makes 6 columns, with one row
    // added above.
    EXPECT_EQ(PixelsOf(AddBorder(*image, {2, 1, 1, 0}, BlackFill)), (CPixels{"######", "###..#", "##..##"}));
    EXPECT_EQ(PixelsOf(AddBorder(*image, {1, 0, 0, 1}, {})), (CPixels{".#..", "...#", "...."}));
    // With nothing to add, the very same image is returned, not a copy.
    EXPECT_EQ(AddBorder(*image, {}, BlackFill), image);
    EXPECT_EQ(ThrownError([&] { AddBorder(*image, {.Top = -1}, {}); }), "InternalError");

    const CImagePtr gray = AddBorder(*ConvertToGray(*image), {.Left = 1}, {.Darkness = 77});
    const unsigned char* const row = Vtl::CheckedCast<Image::IGrayImageReader>(gray->GetReader())->GetRow(0);
    // Gray rows hold darkness, so after the border's 77 the black pixel reads 255 and the white
    // ones 0.
    EXPECT_EQ(std::vector<int>(row, row + 4), (std::vector{77, 255, 0, 0}));
}

TEST(ImageWrapper, AFittedImageLiesInTheMiddle)
{
    // The scale is the smaller of the two ratios. For 200 by 100 into 101 by 100 it is 0.505, so
    // the height 50.5 becomes 51 and starts at 49 / 2 = 24, rounded down. An image 1000 by 1 would
    // shrink to nothing, but keeps one row.
    const struct {
        Vtl::CSize Source, Target;
        Vtl::CRect Place;
    } cases[] = {
        {{200, 100}, {101, 100}, {0, 24, 101, 75}},
        {{10, 20}, {45, 40}, {12, 0, 32, 40}},
        {{1000, 1}, {10, 10}, {0, 4, 10, 5}},
    };
    for (const auto& [source, target, place] : cases) {
        Vtl::CRect rect{0, 0, source.width, source.height};
        const auto converter =
            Vtl::CreateObject<Image::ICompoundCoordinatesConverter>(u"Image.CompoundCoordinatesConverter");
        const CImagePtr fitted =
            FitImageIntoSize(*DrawImage(source, *Image::CreateRegion(rect)), target, {}, converter);
        EXPECT_EQ(PixelsOf(fitted), PixelsOf(*Image::CreateRegion(place), target));
        // The converter passed to the call must now map the source onto the same place. It changes
        // rect itself, so the source has to be drawn before this.
        converter->ConvertForward(rect);
        EXPECT_EQ(rect, place);
    }
}

TEST(ImageWrapper, CountsBlackPixels)
{
    const CImagePtr image = DrawImage({"#####.#", ".#.#.##"});
    EXPECT_EQ(CountBlackPixels(*image), 10);
    EXPECT_EQ(CountBlackPixelsInRect(*image, {3, 1, 6, 2}), 2);
    // The rectangle reaches beyond the image on three sides; only the part inside is counted, 2
    // pixels in the first row and 1 in the second.
    EXPECT_EQ(CountBlackPixelsInRect(*image, {-5, -5, 2, 9}), 3);
    EXPECT_EQ(CountBlackPixelsInRect(*image, {4, 0, 2, 2}), 0);
    // The region is wider and taller than the image. Inside it, the first row gives 4 black pixels
    // and the second 2.
    EXPECT_EQ(CountBlackPixelsInRegion(*image, *DrawRegion({"#.#.####", "..####..", "########"})), 6);
    EXPECT_EQ(CountBlackPixelsInRegion(*image, *Image::CreateRegion({-5, -5, 2, 9})), 3);
}

TEST(StrokeThickness, ContourCounts)
{
    // The counts match the length of the outline, its outward corners and its inward corners.
    // Pixels that meet at a corner count as joined: 6 outward and 2 inward, not 8 outward. The
    // hole of the ring adds 4 to the length and has 4 inward corners. The widest row has the
    // length 2 * (32767 + 1) = 65536, one more than 16 bits can hold.
    const struct {
        const char* What;
        CPixels Pixels;
        CContourCounts Counts;
    } cases[] = {
        {"white", {".."}, {0, 0, 0}},
        {"a rectangle", {"###", "###"}, {10, 4, 0}},
        {"pixels that meet at a corner", {"#.", ".#"}, {8, 6, 2}},
        {"an angle", {"#.", "##"}, {8, 5, 1}},
        {"a ring", {"###", "#.#", "###"}, {16, 4, 4}},
        {"the widest image", {std::string(32767, '#')}, {65536, 4, 0}},
    };
    for (const auto& [what, pixels, counts] : cases)
        EXPECT_EQ(CalculateContourCounts(*DrawImage(pixels)), counts) << what;
}

TEST(StrokeThickness, IsThatOfABand)
{
    EXPECT_DOUBLE_EQ(CalculateStrokeThickness(*DrawImage({".."})), 0);
    EXPECT_DOUBLE_EQ(CalculateStrokeThickness(*DrawImage({".#"})), 1);
    EXPECT_DOUBLE_EQ(CalculateStrokeThickness(*DrawImage(CPixels(10, "##"))), 2);

    // A band at 45 degrees, each row shifted by one pixel. It is 10 wide along a row but only
    // about 7.07 across, and the result has to be the latter. The dots behind it keep the rows
    // equally long.
    CPixels slanting;
    for (int y = 0; y < 200; ++y)
        slanting.push_back(std::string(y, '.') + std::string(10, '#') + std::string(200 - y, '.'));
    EXPECT_NEAR(CalculateStrokeThickness(*DrawImage(slanting)), 10 / std::sqrt(2), 0.2);
}

TEST(WhiteMargins, EndAtAMassOfInkOnEverySide)
{
    // The ink of the rows below a rectangle of 20 pixels' width; up to 2 pixels are noise at 100 dpi.
    const struct {
        // Ink adds up over adjoining rows: 3 + 9 = 12 reaches the limit, and the margin ends where
        // that band began, at 1. A band of 11 between clear rows falls short and is passed, but
        // only the clear rows count, here 3. With no ink at all the scan stops at twice the reach,
        // 2 * 4 = 8.
        const char* What;
        std::vector<int> Ink;
        int Margin;
    } cases[] = {
        {"ink at once", {12, 0, 0, 0}, 0},
        {"noise is clear", {2, 0, 2, 12, 0, 0}, 3},
        {"a band adds up", {0, 3, 9, 0, 0}, 1},
        {"light bands are passed, but not counted", {0, 11, 0, 11, 0, 12, 0}, 3},
        {"twice the reach", std::vector(12, 0), 8},
    };
    for (const auto& [what, ink, margin] : cases) {
        const CSRect rect(20, 20, 40, 40);
        // The rectangle and the four corner squares are black, so a scan that looked at the
        // rectangle itself or wider than its side would find ink at once.
        Vtl::CArray<CSRect> black{rect, {0, 40, 20, 60}, {40, 0, 60, 20}, {0, 0, 20, 20}, {40, 40, 60, 60}};
        for (int i = 0; i < std::ssize(ink); ++i) {
            // Each row of ink is drawn below and mirrored above, and both again transposed, so
            // that the four sides have the same margin.
            for (const CSRect& row : {CSRect(20, 40 + i, 20 + ink[i], 41 + i), CSRect(20, 19 - i, 20 + ink[i], 20 - i)})
                black.AppendArray({row, Transposed(row)});
        }
        const CImagePtr image = DrawImage({60, 60}, *CreateRegionFromSRects(black));
        const CImagePtr inverted = GetImageTransformationServices()->Invert(image);
        for (const TSide side : AllSides) {
            EXPECT_EQ(ScanRectSideOfImage(rect, side, *image, {.MaxInk = 12, .Reach = 4}), margin) << what;
            // The last option makes white count as ink, so the inverted image must give the same
            // margins.
            EXPECT_EQ(ScanRectSideOfImage(rect, side, *inverted, {12, 4, true}), margin) << what;
        }
    }
}

TEST(WhiteMargins, OfAPageAreMeasuredInItsRowsAndColumns)
{
    const auto page = ::Test::DrawPage({"        ", "AA   BB ", "        ", "CC      "});
    // The next word in the row starts at 5 * 10 = 50, which is 30 from the right side of this one.
    const CSRect word(0, 10, 20, 20);
    EXPECT_EQ(ScanRectSide(word, S_Right, *page, {.MaxInk = 4, .Reach = 50}), 30);
    EXPECT_EQ(ScanRectSide(word, S_Bottom, *page, {.MaxInk = 4, .Reach = 50}), 10 + 3); // to the small letters
}

TEST(WhiteMargins, OneShortSideMayTouch)
{
    // The first rectangle has 3 clear pixels on the left, 7 above, 7 on the right and 5 below. The
    // smallest is 3, and leaving out the left side makes it 5. Only one short side may be left
    // out: with both ends or a long side touching, the result is 0. The edge of the image gives no
    // room either.
    const struct {
        const char* What;
        CSRect Rect;
        int All, AllButOneShort;
    } cases[] = {
        {"free", {13, 17, 43, 25}, 3, 5},
        {"one end touches", {10, 17, 48, 25}, 0, 2},
        {"both ends touch", {10, 17, 50, 25}, 0, 0},
        {"a long side touches", {13, 10, 43, 25}, 0, 0},
        {"at the edge of the image", {20, 0, 40, 4}, 0, 0},
    };
    // A frame one pixel thick around the area from 10, 10 to 50, 30. The first three rectangles
    // are 8 high, so a side of the frame shows them exactly the 8 pixels of MaxInk.
    const CRegionPtr frame = Image::CreateRegion({9, 9, 51, 31});
    frame->SubtractRect({10, 10, 50, 30});
    const CImagePtr rows = DrawImage({60, 40}, *frame), columns = TransposeBWImage(*rows);
    const CMarginScan scan{.MaxInk = 8, .Reach = 10};
    for (const auto& [what, rect, all, allButOneShort] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(MeasureRectBorder(rect, {*rows, *columns}, scan, TClearSides::All), all);
        EXPECT_EQ(MeasureRectBorder(rect, {*rows, *columns}, scan, TClearSides::AllButOneShort), allButOneShort);
        // Transposed, the short sides are the top and the bottom: they must be told by the shape,
        // not by the direction. The two images change places along with the rectangle.
        EXPECT_EQ(
            MeasureRectBorder(Transposed(rect), {*columns, *rows}, scan, TClearSides::AllButOneShort), allButOneShort);
    }
}
