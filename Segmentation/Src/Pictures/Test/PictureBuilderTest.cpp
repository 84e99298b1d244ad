/*
 * Runs the picture builder on drawn and on placed pages and compares the rectangles of the
 * pictures it finds. Drawn pages go through recognition of their fragments first, while placed
 * pages state their words and drawings directly, which allows tests of exact limits in pixels. On
 * both ways words are joined to lines and given to the builder along with the page. The cases
 * cover what counts as a picture, how far one grows, and what text and frames do to it.
 */
#include "Pictures/Builder/PictureBuilder.h"

#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/PlacedPage.h"
#include "Toolset/Test/SourcePicture.h"

#include <cmath>
#include <gtest/gtest.h>

namespace Velmora {

using ::Test::CCanvas;
using ::Test::CPlacedPage;
using CRects = std::vector<CSRect>;

static CPictureObjects findPictures(
    const CPagePtr& page, const CPictureBuilderParams& params = {}, const CObstacles& obstacles = {})
{
    const CPageContent& content = *page->GetContent();
    const CWords words(content.WordFragments->begin(), content.WordFragments->end());
    // Lines are built from all word fragments of the page, as the builder takes ready lines and
    // the page separately.
    const auto lines =
        Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")->BuildLines(words, obstacles);
    return CPictureBuilder(*page->GetIntermediateRegion(), page, {lines->begin(), lines->end()}).BuildPictures(params);
}

// In points, to the nearest, on a page of 4 pixels a point.
static CRects findOnPage(const CCanvas& canvas, const CPictureBuilderParams& params = {})
{
    CRects rects;
    for (const auto& picture : findPictures(Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray)), params)) {
        // Adding half of the divisor rounds to the nearest: 318 to 321 pixels become 80 points,
        // 322 becomes 81.
        const CSRect& rect = picture->GetRect();
        rects.emplace_back((rect.left + 2) / 4, (rect.top + 2) / 4, (rect.right + 2) / 4, (rect.bottom + 2) / 4);
    }
    return rects;
}

// Darkness swings between 70 and 230, so the area has smooth shades and no blank paper within it.
static void paintPhotograph(CCanvas& page, const CSRect& place)
{
    page.Paint(place.left, place.top, place.right, place.bottom,
        [](double x, double y) { return static_cast<int>(150 + 80 * std::sin(9 * x) * std::cos(7 * y)); });
}

static void drawCurve(CCanvas& page)
{
    // A step moves the curve by at most half a point up or down, less than the side of the
    // squares, so they overlap and form one unbroken stroke.
    for (double x = 0; x < 120; x += 0.25)
        page.Fill(80 + x, 230 + 40 * std::sin(x / 20), 81 + x, 231 + 40 * std::sin(x / 20));
}

// The axes span 80 to 220 and 170 to 290, and the curve stays within that, so the picture expected
// is exactly their common rectangle.
static void drawAxes(CCanvas& page)
{
    page.Fill(80, 170, 80.75, 290);
    page.Fill(80, 289.25, 220, 290);
}

TEST(PictureBuilder, FindsPicturesAmongText)
{
    const struct {
        const char* what;
        std::function<void(CCanvas&)> draw;
        CRects pictures;
    } cases[] = {
        {"plain print", [](CCanvas& page) { page.DrawColumn(30, 270, 180, 10, 12); }, {}},
        {"a photograph",
            [](CCanvas& page) {
                paintPhotograph(page, {60, 170, 200, 290});
            },
            {{60, 170, 200, 290}}},
        {"a curve with its axes and labels",
            [](CCanvas& page) {
                drawAxes(page);
                drawCurve(page);
                page.DrawText(130, 190, "height", {.Size = 8});
            },
            {{80, 170, 220, 290}}},
        {"a pale disc with labels in the corners of its rectangle",
            [](CCanvas& page) {
                // The disc doesn't reach the corners of its rectangle. Words there overlap the
                // rectangle but not the drawing, and the picture is still found whole.
                page.Paint(
                    90, 180, 190, 280, [](double x, double y) { return std::hypot(x - 0.5, y - 0.5) < 0.5 ? 60 : 0; });
                page.DrawText(65, 194, "Perhaps");
                page.DrawText(177, 271, "Certainly");
            },
            {{90, 180, 190, 280}}},
        {"a table is drawn of rules alone",
            [](CCanvas& page) {
                // Five rules each way, 20 and 40 points apart, enclose 4 x 4 cells with a word in
                // each.
                for (int i = 0; i < 5; ++i) {
                    page.Fill(60, 180 + 20 * i, 221, 181 + 20 * i);
                    page.Fill(60 + 40 * i, 180, 61 + 40 * i, 261);
                }
                for (int i = 0; i < 16; ++i)
                    page.DrawText(66 + 40 * (i % 4), 194 + 20 * (i / 4), "word");
            },
            {}},
        {"a sum in a formula",
            [](CCanvas& page) {
                page.DrawText(80, 230, "value");
                // Draws the upper half and its mirror image: a bar 14 points from the middle, and
                // a slanting stroke from its left end. Both strokes meet near (122, 225).
                for (const double side : {-1, 1}) {
                    page.Fill(108, 224 + 14 * side, 132, 226 + 14 * side);
                    for (double x = 0; x < 14; x += 0.2)
                        page.Fill(108 + x, 225 + side * (14 - x), 110 + x, 226 + side * (14 - x));
                }
                page.DrawText(134, 230, "value");
            },
            {}},
        {"the dark edges of a copy, with a scratch that runs into the page",
            [](CCanvas& page) {
                // Dark strips along the top and the left edge. The scratch starts at the left
                // strip and goes diagonally to about (100, 255), into the part of the page between
                // the columns of text.
                page.Fill(0, 0, 300, 25);
                page.Fill(0, 0, 25, 420);
                for (double x = 0; x < 75; x += 0.2)
                    page.Fill(25 + x, 180 + x, 26 + x, 181 + x);
            },
            {}},
        {"an empty form",
            [](CCanvas& page) {
                page.DrawFrame(50, 170, 250, 281);
                page.Fill(50, 220, 250, 221);
                page.Fill(120, 170, 121, 281);
            },
            {}},
        {"text in a frame",
            [](CCanvas& page) {
                page.DrawFrame(50, 170, 250, 281);
                page.DrawColumn(60, 240, 190, 7, 12);
            },
            {}},
        {"a frame with a circle in it",
            [](CCanvas& page) {
                page.DrawFrame(50, 170, 250, 281);
                // 6.3 is slightly more than a full turn, so the circle closes. Its size doesn't
                // matter for the result, as the picture is the whole frame.
                for (double angle = 0; angle < 6.3; angle += 0.01) {
                    const double x = 150 + 30 * std::cos(angle), y = 225 + 30 * std::sin(angle);
                    page.Fill(x, y, x + 1, y + 1);
                }
            },
            {{50, 170, 250, 281}}},
    };
    for (const auto& [what, draw, pictures] : cases) {
        SCOPED_TRACE(what);
        CCanvas page(300, 420, 288);
        // Text above and below leaves the middle of the page to the drawing and gives the builder
        // ordinary lines to compare with.
        page.DrawColumn(30, 270, 40, 10, 12);
        page.DrawColumn(30, 270, 320, 7, 12);
        draw(page);
        EXPECT_EQ(findOnPage(page, {.UseRectangularWordSeeds = false, .CountWordFragmentsAsText = true}), pictures);
    }
}

// Drawings of 1000 x 600 pixels at 100 dpi, 20 pixels high lines of text.
TEST(PictureBuilder, GrowsUpToObstacles)
{
    // The drawings are 100 pixels high, so the limit is 25: a gap of 20 is bridged, one of 30
    // isn't. The gap of 22 would be narrow enough, but a line from 201 to 221 fits into it and
    // keeps the two apart. In the chain only neighbours are near each other, with gaps of 10, and
    // still all become one.
    const struct {
        const char* what;
        CRects drawings;
        int lineTop; // -1: no text beside the drawings
        CRects pictures;
    } cases[] = {
        {"what is near a large drawing belongs to it", {{200, 100, 400, 200}, {200, 220, 400, 300}}, -1,
            {{200, 100, 400, 300}}},
        {"what is farther than a quarter of it doesn't", {{200, 100, 400, 200}, {200, 230, 400, 330}}, -1,
            {{200, 100, 400, 200}, {200, 230, 400, 330}}},
        {"nor what text keeps apart", {{200, 100, 400, 200}, {200, 222, 400, 322}}, 201,
            {{200, 100, 400, 200}, {200, 222, 400, 322}}},
        {"a chain of pieces is one picture",
            {{200, 100, 300, 200}, {310, 100, 410, 200}, {420, 100, 520, 200}, {530, 100, 630, 200}}, -1,
            {{200, 100, 630, 200}}},
        {"too small for a picture", {{200, 100, 220, 120}}, -1, {}},
    };
    for (const auto& [what, drawings, lineTop, pictures] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        for (const CSRect& drawing : drawings)
            page.AddSolid(drawing, 0, 0);
        if (lineTop != -1)
            page.AddLine(lineTop);
        // These lines lie below all the drawings and are there in every case, even where no text
        // stands beside a drawing.
        for (const int top : {400, 430, 460})
            page.AddLine(top);
        EXPECT_EQ(::Test::RectsOfAll(findPictures(page.Create())), pictures);
    }
}

TEST(PictureBuilder, LeadsPastText)
{
    // The right drawing lies beside the left one, but text above it keeps their common rectangle from being free.
    CPlacedPage page;
    page.AddSolid({100, 100, 300, 400}, 0, 0);
    page.AddSolid({310, 250, 500, 400}, 0, 0);
    // The words end at 180 and the right drawing begins at 250, so there is a way to it from the
    // left drawing below them.
    for (const int top : {100, 130, 160})
        page.AddWord({320, top, 500, top + 20});
    const CPictureObjects pictures = findPictures(page.Create());
    ASSERT_EQ(pictures.Size(), 1);
    // The rectangle covers the words, but the region has a step that leaves them out. Whoever
    // needs to know what belongs to the picture has to ask the region.
    EXPECT_EQ(pictures[0]->GetRect(), CSRect(100, 100, 500, 400));
    const Image::IRegion& region = *pictures[0]->GetRegion().Region;
    EXPECT_TRUE(region.ContainsRect({100, 100, 300, 400}));
    EXPECT_TRUE(region.ContainsRect({300, 250, 500, 400}));
    EXPECT_FALSE(region.IntersectsRect({320, 100, 500, 180}));
}

TEST(PictureBuilder, TakesHighWordsInADrawingForPiecesOfIt)
{
    // At 20 pixels a line, 140 is exactly seven lines and still passes for a word, which parts the
    // drawing in two. One pixel more makes it a piece of the drawing, and a single picture
    // remains.
    for (const int height : {140, 141}) { // seven lines of text
        SCOPED_TRACE(height);
        CPlacedPage page;
        // One component spans both solid parts and the word between them, as if all had been drawn
        // in one piece.
        page.Content->DrawnComponents->Add(new CRasterComponent({300, 20, 500, 380}));
        page.AddSolid({300, 20, 500, 85}, 0, 0);
        page.AddWord({305, 90, 495, 90 + height});
        page.AddSolid({300, 235, 500, 380}, 0, 0);
        for (const int top : {400, 430, 460, 490, 520})
            page.AddLine(top);
        const CPictureObjects pictures = findPictures(page.Create(), {.StripShare = 2, .FetchPictureText = true});
        EXPECT_EQ(pictures.Size(), height == 140 ? 2 : 1);
        // Even with FetchPictureText set, the high word isn't returned as text inside the picture.
        EXPECT_TRUE(pictures[0]->GetInnerObjects().empty());
    }
}

TEST(PictureBuilder, FillsItsFrame)
{
    // Puts a drawing into a frame from (200, 100) to (400, 300), made of four separators 2 pixels
    // thick.
    const auto findInFrame = [](const CSRect& drawing, bool snapsToFrames) {
        CPlacedPage page;
        page.AddSolid(drawing, 0, 0);
        const auto addEdge = [&](const CSRect& rect, bool isVertical) {
            // The separators are kept by direction, and the flag serves as the index: false for
            // horizontal, true for vertical.
            page.Content->GradientSeparators[isVertical]->Add(
                new CGradientSeparator(rect, isVertical, CQuality::BestQuality));
        };
        addEdge({200, 100, 400, 102}, false);
        addEdge({200, 298, 400, 300}, false);
        addEdge({200, 100, 202, 300}, true);
        addEdge({398, 100, 400, 300}, true);
        return ::Test::RectsOfAll(findPictures(page.Create(), {.SnapToFrames = snapsToFrames}));
    };
    // Where no more than a 25th of the frame is missing, the picture ends as it was drawn.
    EXPECT_EQ(findInFrame({208, 109, 391, 292}, true), (CRects{{208, 100, 400, 292}}));
    // A 25th of 200 is 8. The drawing misses 8 pixels at the left and bottom, which stay as they
    // are, and 9 at the top and right, which snap to the frame. Without SnapToFrames no side
    // moves.
    EXPECT_EQ(findInFrame({208, 109, 391, 292}, false), (CRects{{208, 109, 391, 292}}));
}

TEST(PictureBuilder, DropsWhatWordsCover)
{
    const CPictureBuilderParams usual{.MaxPictureWordQuality = CQuality(500)};
    CPictureBuilderParams strict = usual;
    strict.CountWordFragmentsAsText = true;
    // The word is as wide as the drawing, so its height alone sets the share: 20 / 200 is just a
    // tenth, 21 / 200 is over it.
    for (const int height : {20, 21}) { // of 200 pixels: a tenth is allowed
        SCOPED_TRACE(height);
        CPlacedPage page;
        page.AddSolid({100, 100, 300, 300}, 0, 0);
        page.Add({100, 200, 300, 200 + height}, 600);
        // The comparison yields 1 or 0, which is the number of pictures expected. The usual
        // parameters differ only in CountWordFragmentsAsText and keep the picture at both heights.
        EXPECT_EQ(findPictures(page.Create(), strict).Size(), height == 20);
        EXPECT_EQ(findPictures(page.Create(), usual).Size(), 1);
    }
}

TEST(PictureBuilder, JoinsStripsOfOneSourcePicture)
{
    CPlacedPage page;
    // The two strips touch at 200 and become one picture.
    AddSourcePicture(page, {100, 100, 300, 200}, {100, 100, 300, 200});
    AddSourcePicture(page, {100, 200, 300, 300}, {100, 200, 300, 300});
    // A gap of 10 pixels is bridged between the drawings in GrowsUpToObstacles, but here the solid
    // stays a picture of its own.
    page.AddSolid({310, 100, 400, 300}, 0, 0); // no part of the source document's picture
    EXPECT_EQ(::Test::RectsOfAll(findPictures(page.Create())), (CRects{{100, 100, 300, 300}, {310, 100, 400, 300}}));
}

}
