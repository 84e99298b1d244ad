/*
 * Builds small pages in memory and checks where the pictures extractor finds pictures on them and
 * how sure it is of them. A canvas becomes page content through createPage, and readArea splits
 * that into paragraphs and loose words, so that the extractor gets the text already sorted out.
 * What is drawn is measured in points, what is found in pixels, and expectAbout converts between
 * them. The loose words belong to the lines they were read with, so those lines must outlive the
 * extraction.
 */
#include "Pictures/PicturesExtractor.h"

#include "Text/Paragraphs/ParagraphsBuilder.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/SourcePicture.h"

#include <cmath>

namespace Velmora {

using ::Test::CCanvas;

namespace {

// At 300 pixels an inch a point is about 4.17 pixels, so the page measures some 1667 by 2083
// pixels.
constexpr int resolution = 300, pageWidth = 400, pageHeight = 500; // points

// A column of text from 40 to 360 points, broken off between 130 and 400.
CCanvas drawText()
{
    CCanvas canvas(pageWidth, pageHeight, resolution);
    canvas.DrawColumn(40, 360, 60, 6, 12);
    canvas.DrawColumn(40, 360, 410, 6, 12);
    return canvas;
}

void paintPhotograph(CCanvas& canvas, int lightest, int darkest)
{
    canvas.Paint(100, 150, 300, 350, [=](double x, double y) {
        // The product of sine and cosine runs from -1 to 1, so the factor runs from 0 to 1 and the
        // shade stays between the two given: with 60 and 250, a product of 0 gives 60 + 95 = 155.
        return lightest + static_cast<int>((darkest - lightest) * (0.5 + std::sin(40 * x) * std::cos(30 * y) / 2));
    });
}

// Two axes and a curve, with numbers on the axes.
void drawCurve(CCanvas& canvas)
{
    canvas.Fill(100, 150, 101, 350);
    canvas.Fill(100, 349, 300, 350);
    // A step goes 0.2 points to the right and at most 0.2 * 80 / 30 = 0.53 points up or down, less
    // than the one point of a dab, so the curve has no breaks.
    for (double x = 0; x < 190; x += 0.2) {
        const double y = 250 - 80 * std::sin(x / 30);
        canvas.Fill(102 + x, y, 103 + x, y + 1);
    }
    for (int i = 0; i < 4; ++i) {
        // 40 to 10 downwards beside the upright axis, then 10 to 40 below the other. They widen
        // the expected picture from 100 to 84 on the left and from 350 to 360 at the bottom.
        canvas.DrawText(84, 200 + 40 * i, std::to_string(40 - 10 * i), {.Size = 8});
        canvas.DrawText(130 + 40 * i, 360, std::to_string(10 + 10 * i), {.Size = 8});
    }
}

struct CReadArea {
    CPicturesSearchArea Area;
    CExtractedLines Lines; // own the words of the area
};

// An area as a column of text is read: lines and paragraphs first, then what is left over.
CReadArea readArea(const CPagePtr& page, const CSRect& rect)
{
    const CRegionPtr region = Image::CreateRegion(rect);
    CExtractedLines lines = CLinesExtractor(*region, *page).Extract();
    CPicturesSearchArea area{.Region = region, .TextHeight = PointsToPixels(5, resolution)};
    area.Paragraphs = CParagraphsBuilder(*page).BuildParagraphs(lines).Paragraphs;
    for (const auto& word : lines.LeftoverFragments)
        area.Words.Add(word);
    return {std::move(area), std::move(lines)};
}

CReadArea readPage(const CPagePtr& page)
{
    return readArea(page, page->GetContent()->GetPageRect());
}

CPagePtr createPage(const CCanvas& canvas)
{
    return Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray));
}

// Points; the pixels may be two points off.
void expectAbout(const CSRect& rect, int left, int top, int right, int bottom)
{
    // Two points are about 8 pixels: a left side expected at 100 points, or 417 pixels, passes
    // from about 409 to 425.
    const int sides[][2] = {{rect.left, left}, {rect.top, top}, {rect.right, right}, {rect.bottom, bottom}};
    for (const auto& [pixels, points] : sides)
        EXPECT_NEAR(pixels, PointsToPixels(points, resolution), PointsToPixels(2, resolution)) << rect;
}

}

TEST(PicturesExtractor, ExtractAll)
{
    // The pictures are compared by index, so they must be listed in the order in which ExtractAll
    // returns them.
    const struct {
        const char* what;
        void (*draw)(CCanvas& canvas);
        std::vector<std::array<int, 4>> pictures;
    } cases[] = {
        {"text alone", [](CCanvas& canvas) { canvas.DrawColumn(40, 360, 140, 20, 12); }, {}},
        {"a heading in large letters",
            [](CCanvas& canvas) { canvas.DrawText(40, 250, "Architecture", {.Size = 48, .IsBold = true}); }, {}},
        {"a photograph, not its caption",
            [](CCanvas& canvas) {
                paintPhotograph(canvas, 60, 250);
                canvas.DrawText(140, 372, "Figure 1. A pattern.");
            },
            {{100, 150, 300, 350}}},
        {"nor a caption that stands beside it",
            [](CCanvas& canvas) {
                paintPhotograph(canvas, 60, 250);
                canvas.DrawText(306, 350, "Figure 1. A pattern", {.Size = 12});
            },
            {{100, 150, 300, 350}}},
        {"a pale one", [](CCanvas& canvas) { paintPhotograph(canvas, 10, 70); }, {{100, 150, 300, 350}}},
        {"a curve with the numbers on its axes", drawCurve, {{84, 150, 300, 360}}},
        {"nor does dirt lead on from there",
            [](CCanvas& canvas) {
                drawCurve(canvas);
                for (int i = 0; i < 300; ++i) {
                    // Specks of one point, from 10 to 374 across and 24 to 462 down, so that they
                    // surround the curve and go on over the whole page.
                    const int x = 10 + 13 * (i % 29), y = 24 + 41 * (i / 29) + 7 * (i % 5);
                    canvas.Fill(x, y, x + 1, y + 1);
                }
            },
            {{84, 150, 300, 360}}},
        {"the grid of a table",
            [](CCanvas& canvas) {
                for (int i = 0; i <= 4; ++i) {
                    canvas.Fill(100, 150 + 50 * i, 301, 151 + 50 * i);
                    canvas.Fill(100 + 50 * i, 150, 101 + 50 * i, 351);
                }
            },
            {}},
        {"two drawings below each other",
            [](CCanvas& canvas) {
                canvas.Fill(100, 150, 300, 220, 200);
                canvas.Fill(100, 270, 300, 350, 200);
            },
            {{100, 150, 300, 220}, {100, 270, 300, 350}}},
        {"two beside each other are one",
            [](CCanvas& canvas) {
                // These are 100 points apart but share the rows from 170 to 300, while the two
                // above have 50 points of blank page between them.
                canvas.Fill(60, 150, 150, 300, 200);
                canvas.Fill(250, 170, 340, 350, 200);
            },
            {{60, 150, 340, 350}}},
    };
    for (const auto& [what, draw, pictures] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas = drawText();
        draw(canvas);
        const CPagePtr page = createPage(canvas);
        // The result of readPage lives to the end of this statement, so the words are still there
        // while ExtractAll runs.
        const CPictureObjects found =
            CPicturesExtractor(readPage(page).Area, page, {.UseSeparators = true}).ExtractAll();
        ASSERT_EQ(found.Size(), pictures.size());
        for (int i = 0; i < found.Size(); ++i) {
            const auto& [left, top, right, bottom] = pictures[i];
            expectAbout(found[i]->GetRect(), left, top, right, bottom);
            EXPECT_GE(found[i]->GetQuality(), 512);
        }
    }
}

TEST(PicturesExtractor, DrawingInTableBelongsToIt)
{
    CCanvas canvas = drawText();
    drawCurve(canvas);
    const CPagePtr page = createPage(canvas);
    CPicturesSearchArea area = readPage(page).Area;
    // Their owner was the temporary result of readPage, gone by now, so the copied list must be
    // emptied before the extractor reads it.
    area.Words.clear();
    EXPECT_EQ(CPicturesExtractor(area, page).ExtractAll().Size(), 1);
    // In pixels, the drawing with its numbers covers about 350 to 1250 by 625 to 1500, so this
    // table encloses it, while the next one lies inside it.
    area.TableRects.Add(CSRect(300, 600, 1300, 1500));
    EXPECT_TRUE(CPicturesExtractor(area, page).ExtractAll().empty());
    // But the labels of a chart may look like a table.
    area.TableRects[0] = CSRect(450, 650, 1200, 1400);
    EXPECT_EQ(CPicturesExtractor(area, page).ExtractAll().Size(), 1);
}

// Its frame on the page may be a little larger than what was found of it.
TEST(PicturesExtractor, PictureOfSourceDocument)
{
    ::Test::CPlacedPage content;
    const CSRect whole(200, 100, 500, 400);
    ::Test::AddSourcePicture(content, whole, {0, 0, 300, 300});
    const CPagePtr page = content.Create();
    // Falls short of the frame by 5 pixels at the left and top and by 10 at the right and bottom.
    const auto drawn = content.Add({205, 105, 490, 390}, 0);
    const CPictureObjects found =
        CPicturesExtractor({.Region = content.Region, .Words = {&*drawn}, .TextHeight = 20}, page).ExtractAll();
    ASSERT_EQ(found.Size(), 1);
    EXPECT_EQ(found[0]->GetRect(), whole);
    EXPECT_EQ(found[0]->GetXPictures().Size(), 1);
}

TEST(PicturesExtractor, Extract)
{
    const CSRect place(375, 583, 1291, 1500); // 90, 140 to 310, 360 points
    const auto rate = [&](void (*draw)(CCanvas & canvas)) {
        CCanvas canvas = drawText();
        draw(canvas);
        const CPagePtr page = createPage(canvas);
        return CPicturesExtractor(readArea(page, place).Area, page, {.UseSeparators = true}).Extract();
    };
    EXPECT_EQ(rate([](CCanvas&) {}), nullptr) << "nothing there";

    const auto photograph = rate([](CCanvas& canvas) { paintPhotograph(canvas, 60, 250); });
    ASSERT_NE(photograph, nullptr);
    expectAbout(photograph->GetRect(), 100, 150, 300, 350);
    EXPECT_GE(photograph->GetQuality(), 768);

    // The numbers beside the upright axis start at 84 points, left of the area, which begins at 90
    // and so cuts through them.
    const auto curve = rate(drawCurve);
    ASSERT_NE(curve, nullptr);
    EXPECT_GE(curve->GetQuality(), 768) << "its numbers do no harm";

    const auto text = rate([](CCanvas& canvas) {
        canvas.DrawColumn(100, 300, 160, 15, 12);
        canvas.Fill(100, 345, 300, 346); // text alone leaves nothing to judge
    });
    ASSERT_NE(text, nullptr);
    EXPECT_LT(text->GetQuality(), 256);
}

// A large sign of a formula looks the same.
TEST(PicturesExtractor, FlatAreaInLineOfTextIsPictureOnlyIfKnown)
{
    CCanvas canvas = drawText();
    canvas.Fill(100, 200, 240, 235, 200);
    canvas.DrawText(246, 222, "Emblem");
    const CPagePtr page = createPage(canvas);
    // Kept whole, not just its Area, because the extractor is used in two more statements and
    // needs the words.
    const CReadArea read = readArea(page, {404, 820, 1008, 991}); // 97, 197 to 242, 238 points
    const CPicturesExtractor extractor(read.Area, page);
    EXPECT_EQ(extractor.Extract()->GetQuality(), 0);
    EXPECT_GE(extractor.Extract(/*isImage*/ true)->GetQuality(), 768);
}

TEST(PicturesExtractor, FetchesTextFromPhotograph)
{
    CCanvas canvas = drawText();
    canvas.Fill(100, 150, 300, 350, 220);
    const ::Test::CTextStyle style{.Size = 11, .IsBold = true, .Darkness = 0};
    const std::string longerRow = "Light letters on a dark ground";
    canvas.DrawText(120, 200, longerRow, style);
    canvas.DrawText(120, 215, "stand in two rows below", style);
    const CPagePtr page = createPage(canvas);
    for (const bool shouldFetchText : {false, true}) {
        const CPictureObjects found =
            CPicturesExtractor(readPage(page).Area, page, {.ShouldFetchText = shouldFetchText}).ExtractAll();
        ASSERT_EQ(found.Size(), 1);
        ASSERT_EQ(found[0]->GetInnerObjects().Size(), shouldFetchText ? 1 : 0);
        // Both rows make one block. It is as wide as the longer row and reaches from the top of
        // the capital, 8 points above the first baseline, to just below the second at 215, as the
        // lower row has no descending letters.
        if (shouldFetchText)
            expectAbout(found[0]->GetInnerObjects()[0]->GetRect(), 120, 192,
                static_cast<int>(120 + canvas.MeasureText(longerRow, style)), 216);
    }
}

}
