/*
 * Runs the search for incuts on small made-up pages and compares the sides, rectangles and regions
 * of what it finds. Most tests place words, frames, rules and zones by pixel in a CColumn, whose
 * Find() makes the page, the context with its cut, and the lines, in that order, and hands them to
 * the finder. Two tests draw a bitmap instead, so the page objects are made from an image. The
 * rectangles drawn, the words left out and the expected strings depend on each other and have to
 * be changed together.
 */
#include "TextColumns/Incuts/TextColumnIncutsFinder.h"

#include "Rxyc/RxycPage.h"
#include "Text/MixedInversionLinesExtractor.h"
#include "TextColumns/Incuts/FrameCaptions.h"
#include "TextColumns/Incuts/IncutMerging.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/SourcePicture.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <cmath>

namespace Velmora {

namespace {

CDocumentModelContext createContext(const Vtl::CPtr<Corvaine::IPageObjects>& page)
{
    CDocumentModelContext context;
    context.PageObjects = page;
    context.SetRegion(page->GetIntermediateRegion());
    // The cut is made from the region in the context, so that has to be set first.
    context.SetRxycPage(new CRxycPage(*context.GetRegion(), page));
    return context;
}

CExtractedLines extractLines(const Image::IRegion& area, const CDocumentModelContext& context)
{
    // The area may be narrower than the region of the cut: CColumn passes its own columns 90 to
    // 510, while the context holds the region of the page.
    return CMixedInversionLinesExtractor(area, *context.PageObjects, context.GetRxycPage()).Extract();
}

// The column reaches from x = 90 to 510. Its lines are 20 pixels high and begin every 30 pixels; those that begin at
// 150 to 360 leave the words in the given columns out.
class CColumn : public ::Test::CPlacedPage {
public:
    explicit CColumn(CSInterval free = {}) : CPlacedPage({0, 0, 600, 600})
    {
        // Words span 100 to 490, which leaves 10 white pixels at the left edge and 20 at the
        // right. An expected rectangle that starts at 90 or ends at 510 was therefore widened to
        // the edge of the column.
        Region = Image::CreateRegion({90, 0, 510, 600});
        for (int top = 0; top < 570; top += 30)
            AddWords(top, top >= 150 && top < 390 ? free : CSInterval());
    }

    CTextColumnIncutsFinderOptions Options = {.MinIncutWidth = 30, .MaxIncutWidth = 360, .HeightRatio = 2};
    CIntervals MoreRejectedStrips;

    void AddWords(int top, CSInterval free)
    {
        // A word goes if it meets the free columns at all: {100, 250} drops those at 100, 150 and
        // 200, and the text then starts at 250.
        for (int left = 100; left < 500; left += 50) {
            if (!Intersects(free, CSInterval(left, left + 40)))
                AddWord({left, top, left + 40, top + 20});
        }
    }
    // Of so many strokes that it is no letter.
    void AddDrawing(const CSRect& rect)
    {
        const Vtl::CPtr<CRasterObjectInfo> ink = new CRasterObjectInfo;
        // On average 20 strokes in a row and 20 in a column: a drawing of 130 x 225 pixels gets
        // 4,500 horizontal runs and 2,600 vertical ones.
        ink->HorzRuns = 20 * rect.Height();
        ink->VertRuns = 20 * rect.Width();
        Add(rect, 0)->RasterInfo = ink;
    }
    void AddZone(const CSRect& rect) { Content->InvertedZones->Add(new CInvertedZone(rect)); }
    // With two words in it.
    void AddBox(const CSRect& rect)
    {
        AddFrame(rect);
        // The rows of both words are fixed, so the box has to reach from above 180 to below 240,
        // whatever its position.
        AddWord({rect.left + 20, 180, rect.left + 60, 200});
        AddWord({rect.left + 20, 220, rect.left + 60, 240});
    }

    CTextColumnIncuts Find() const
    {
        // Page and context are made anew in each call, so a test may change the options, the
        // content or the region between two calls.
        const CDocumentModelContext context = createContext(Create());
        CExtractedLines lines = extractLines(*Region, context);
        // These come on top of the strips that the extractor rejected itself, and must be there
        // before the search starts.
        lines.RejectedStrips.AppendArray(MoreRejectedStrips);
        return CTextColumnIncutsFinder(*Region, context, Options).FindIncuts(lines);
    }
    CTextColumnIncuts FindWithoutLines() const
    {
        // 20 is the height of the words in AddWords; it stands in for the lines, which are not
        // extracted here.
        return CTextColumnIncutsFinder(*Region, createContext(Create()), Options).FindIncutsWithLineHeight(20);
    }
};

// "L{90, 155, 230, 380}", with the side as first letter, - for none.
std::string describe(const CTextColumnIncuts& incuts)
{
    // Several incuts follow each other without a separator, and none at all give an empty string.
    std::ostringstream text;
    for (const CTextColumnIncut& incut : incuts)
        text << (incut.IsLeft() ? 'L' : incut.IsRight() ? 'R' : '-') << incut.Rect;
    return text.str();
}

}

TEST(TextColumnIncutsFinder, FindIncuts)
{
    // The free columns make a hole in the lines at 150 to 360, and the function draws something
    // into it. Both have to fit: a word that stays beside the drawing changes what is expected.
    const struct {
        const char* what;
        CSInterval free;
        void (*draw)(CColumn&);
        const char* incuts;
    } cases[] = {
        {"text only", {}, [](CColumn&) {}, ""},
        {"a drawing reaches to the edge of its column", {100, 250},
            [](CColumn& column) {
                // Between the drawing and the edge at 90 there is only white, so the incut takes
                // it in. On the other side it stops at 230, before the text at 250.
                column.AddDrawing({100, 155, 230, 380});
            },
            "L{90, 155, 230, 380}"},
        {"on the right", {300, 500},
            [](CColumn& column) {
                column.AddDrawing({310, 155, 480, 380});
            },
            "R{310, 155, 510, 380}"},
        {"text on both sides", {200, 350},
            [](CColumn& column) {
                // The words at 100 and 150 stay on the left and those from 350 on the right, so
                // the drawing has no side of the column to itself.
                column.AddDrawing({210, 155, 340, 380});
            },
            ""},
        {"too narrow", {100, 150},
            [](CColumn& column) {
                // Even when widened to the edge, 90 to 115, it has 25 pixels, less than the
                // MinIncutWidth of 30.
                column.AddDrawing({100, 155, 115, 380});
            },
            ""},
        {"two drawings close together are one incut", {100, 250},
            [](CColumn& column) {
                // The 30 rows between both, 240 to 270, hold no word in these columns; the next
                // case puts one there.
                column.AddDrawing({100, 155, 230, 240});
                column.AddDrawing({100, 270, 230, 370});
            },
            "L{90, 155, 230, 370}"},
        {"with a line between them they are two", {100, 250},
            [](CColumn& column) {
                column.AddDrawing({100, 155, 230, 245});
                column.AddWord({100, 270, 190, 290});
                column.AddDrawing({100, 290, 230, 380});
            },
            "L{90, 155, 230, 245}L{90, 290, 230, 380}"},
        {"a box", {100, 250},
            [](CColumn& column) {
                // A frame keeps its own left edge at 100, while a drawing in the same place is
                // widened to 90.
                column.AddBox({100, 155, 240, 380});
            },
            "L{100, 155, 240, 380}"},
        {"the caption below a box", {100, 250},
            [](CColumn& column) {
                // The caption starts 5 pixels below the frame, and the incut grows from 350 to the
                // foot of the word at 375.
                column.AddBox({100, 155, 240, 350});
                column.AddWord({120, 355, 160, 375});
            },
            "L{100, 155, 240, 375}"},
        {"the caption above a box", {100, 250},
            [](CColumn& column) {
                column.AddBox({100, 175, 240, 380});
                column.AddWord({120, 152, 160, 170});
            },
            "L{100, 152, 240, 380}"},
        {"a rule keeps the line below out", {100, 250},
            [](CColumn& column) {
                // The same caption as two cases above, but the rule at 346 lies between it and the
                // frame.
                column.AddBox({100, 155, 240, 340});
                column.AddRule({100, 346, 240, 348});
                column.AddWord({120, 355, 160, 375});
            },
            "L{100, 155, 240, 340}"},
        {"a box in the middle of the text", {200, 350},
            [](CColumn& column) {
                column.AddBox({210, 155, 340, 380});
            },
            ""},
        {"light text on dark ground", {300, 500},
            [](CColumn& column) {
                column.AddZone({310, 155, 490, 380});
            },
            "R{310, 155, 490, 380}"},
        {"the zone in a box is a part of it", {100, 250},
            [](CColumn& column) {
                column.AddBox({100, 155, 240, 380});
                column.AddZone({110, 260, 230, 370});
            },
            "L{100, 155, 240, 380}"},
        // It ends in the middle of the white above and below.
        {"rules on three sides", {200, 250},
            [](CColumn& column) {
                // Only the word at 200 is left out, so those at 100 and 150 stand within the rules
                // and belong to the incut. The white above lies between 140 and 150, that below
                // between 380 and 390, which gives 145 and 385.
                column.AddRule({220, 155, 222, 380});
                column.AddRule({100, 155, 220, 157});
                column.AddRule({100, 378, 220, 380});
            },
            "L{90, 145, 222, 385}"},
        {"a rule leads out of the column", {200, 250},
            [](CColumn& column) {
                // The area now ends at 300 while the upright rule goes on to 380. No rule closes
                // the incut below, and it ends with the area.
                column.Region = Image::CreateRegion({90, 0, 510, 300});
                column.AddRule({220, 155, 222, 380});
                column.AddRule({100, 155, 220, 157});
            },
            "L{90, 145, 222, 300}"},
    };
    for (const auto& [what, free, draw, incuts] : cases) {
        SCOPED_TRACE(what);
        CColumn column(free);
        draw(column);
        EXPECT_EQ(describe(column.Find()), incuts);
    }
}

// Twice the height of the box below it would lead out of 16 bits.
TEST(TextColumnIncutsFinder, CaptionBelowAHighBox)
{
    ::Test::CPlacedPage page({0, 0, 600, 32000});
    // The box is 10,000 pixels high and ends at 20,000: twice its height further down is 40,000,
    // beyond the 32,767 of a signed 16-bit number. The caption itself is only 5 pixels away.
    page.AddWord({120, 20005, 160, 20025});
    const CDocumentModelContext context = createContext(page.Create());
    const CTextColumnIncutsFinderOptions options;
    const CIncutSearch search(*page.Region, context, options, 20, nullptr);
    EXPECT_EQ(AddFrameCaptions(search, {100, 10000, 240, 20000}), CSRect(100, 10000, 240, 20025));
}

// What is set apart by white only needs a sign that it is no text, and more white around it than the text has.
TEST(TextColumnIncutsFinder, WhiteGapAtTheSideOfABlock)
{
    // The hole gets a block of four short lines, 100 to 190. The separator beside it is 60 pixels
    // wide, while the words of the text are 10 apart.
    CColumn column({100, 250});
    for (const int top : {210, 240, 270, 300})
        column.AddWord({100, top, 190, top + 20});
    column.Content->WhiteSeparators[true]->Add(new CWhiteSeparator({190, 145, 250, 390}, true, CQuality(1024)));
    EXPECT_EQ(describe(column.Find()), "");
    // Nothing else changes between the two searches, so the rejected strip alone makes the block
    // an incut.
    column.MoreRejectedStrips = {{200, 230}};
    EXPECT_EQ(describe(column.Find()), "L{90, 145, 230, 390}");
    // Without this kind the incut is gone again, which shows that no other kind had found it.
    column.Options.Kinds -= ISK_SideByWhiteGaps;
    EXPECT_EQ(describe(column.Find()), "");
}

TEST(TextColumnIncutsFinder, FindIncutsWithLineHeight)
{
    CColumn column({100, 250});
    column.AddBox({100, 155, 240, 250});
    column.AddZone({110, 280, 230, 370});
    // The default kinds include some that need lines, and asking for them with a mere line height
    // is an internal error. The caller has to limit the kinds first.
    EXPECT_EQ(ThrownError([&] { column.FindWithoutLines(); }), "InternalError");
    column.Options.Kinds = ISK_WithoutLines;
    const CTextColumnIncuts incuts = column.FindWithoutLines();
    // Both lie at the left of the column, yet without lines they are reported with no side.
    EXPECT_EQ(describe(incuts), "-{100, 155, 240, 250}-{110, 280, 230, 370}");
}

// A disc at one side of the column, and lines that follow its outline.
TEST(TextColumnIncutsFinder, IncutFollowsAnOutline)
{
    constexpr double width = 320, x = 80, y = 160, radius = 60, distance = 8; // points
    constexpr int resolution = 150;
    // Half the width of a circle at the height dy from its centre. The maximum keeps the root from
    // a negative number where dy lies beyond the radius, and gives 0 there.
    const auto getHalfChord = [](double r, double dy) { return std::sqrt(std::max(r * r - dy * dy, 0.)); };
    for (const bool isRight : {false, true}) {
        SCOPED_TRACE(isRight);
        ::Test::CCanvas canvas(width, 320, resolution);
        const double center = isRight ? width - x : x;
        for (double dy = -radius; dy < radius; ++dy)
            canvas.Fill(center - getHalfChord(radius, dy), y + dy, center + getHalfChord(radius, dy), y + dy + 1);
        for (int baseLine = 30; baseLine < 310; baseLine += 12) {
            const double dy = baseLine - 4 - y;
            const bool isBeside = std::abs(dy) < radius + distance;
            // The line with its baseline at 162 has dy = -2 and starts at 80 + 68 + 8 = 156, 16
            // points from the disc, which ends at 140. Lines outside the 68 points start at the
            // margin of 20.
            const double start = isBeside ? x + getHalfChord(radius + distance, dy) + distance : 20;
            // For a disc on the right the same line is mirrored: it starts at 20 and ends at width
            // - start.
            canvas.DrawColumn(isRight ? 20 : start, width - (isRight ? start : 20), baseLine, 1, 12);
        }

        const CDocumentModelContext context =
            createContext(Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite)));
        const CExtractedLines lines = extractLines(*context.GetRegion(), context);
        const CTextColumnIncuts incuts =
            CTextColumnIncutsFinder(*context.GetRegion(), context, {.HeightRatio = 2}).FindIncuts(lines);
        ASSERT_EQ(incuts.Size(), 1);
        EXPECT_TRUE(incuts[0].IsSingleObject);
        EXPECT_EQ(incuts[0].IsRight(), isRight);
        ASSERT_TRUE(incuts[0].Region);
        const auto toPixels = [](double points) { return static_cast<int>(points * resolution / 72); };
        // The corners of this square are about 42 points from the centre, well within the radius
        // of 60, so the whole square is ink of the disc.
        EXPECT_TRUE(incuts[0].Region->ContainsRect({toPixels(center - radius / 2), toPixels(y - radius / 2),
            toPixels(center + radius / 2), toPixels(y + radius / 2)}));
        // The rectangle around the disc would fail here: the line with its baseline at 114 starts
        // at about 134, left of the disc's end at 140.
        for (const auto& line : lines.Lines)
            EXPECT_FALSE(incuts[0].Region->IntersectsRect(line->GetRect())) << line->GetRect();
    }
}

// Its foot lies below the text, so most of the text stands between the two strokes.
TEST(TextColumnIncutsFinder, DarkEdgeOfACopy)
{
    constexpr double width = 320, height = 320, thickness = 15; // points
    ::Test::CCanvas canvas(width, height, 150);
    // The two strokes meet in the lower right corner and form one shape. The text keeps clear of
    // both: it ends at 290, with the last baseline at 270, and the strokes start at 305.
    canvas.Fill(width - thickness, 0, width, height);
    canvas.Fill(90, height - thickness, width, height);
    canvas.DrawColumn(20, 290, 30, 21, 12);

    const CDocumentModelContext context =
        createContext(Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite)));
    const CExtractedLines lines = extractLines(*context.GetRegion(), context);
    const CTextColumnIncuts incuts =
        CTextColumnIncutsFinder(*context.GetRegion(), context, {.HeightRatio = 2}).FindIncuts(lines);
    ASSERT_EQ(incuts.Size(), 1);
    EXPECT_TRUE(incuts[0].IsRight());
    ASSERT_TRUE(incuts[0].Region);
    // A rectangle around both strokes would reach from 90 over most of the text, so the region has
    // to follow their shape.
    for (const auto& line : lines.Lines)
        EXPECT_FALSE(incuts[0].Region->IntersectsRect(line->GetRect())) << line->GetRect();
}

// Text of the source document that runs into its picture is cut off.
TEST(TextColumnIncutsFinder, PictureOfTheSourceDocument)
{
    CColumn column({100, 250});
    column.Options.Kinds = ISK_PictureFragments;
    ::Test::AddSourcePicture(column, {100, 155, 230, 380}, {});
    const auto addSourceText = [&](const CSRect& rect) {
        column.Content->TextLayerFragments[0]->Add(new CWordFragment(rect));
    };
    // It covers the rows 360 to 380 of the picture and goes on to 400, far beyond the picture's
    // right edge at 230.
    addSourceText({120, 360, 400, 385});
    const CTextColumnIncuts incuts = column.Find();
    EXPECT_EQ(describe(incuts), "L{90, 155, 230, 358}"); // with a margin of 1.5 points
    ASSERT_EQ(incuts.Size(), 1);
    // The incut refers to the very fragment of the page, not to a copy.
    EXPECT_EQ(incuts[0].Object, (*column.Content->PictureFragments)[0]);

    // On a page with its own text places are exact, and too little would be left.
    column.Language->TextType = Corvaine::TT_Source;
    EXPECT_EQ(describe(column.Find()), "L{90, 155, 230, 360}");
    // Cut at both ends, the picture would keep the rows 210 to 360, 150 of its 225.
    addSourceText({120, 150, 400, 210});
    EXPECT_EQ(describe(column.Find()), "");
}

// Both partners of an overlap go, and the first loss doesn't save the third: the second rectangle
// overlaps the first and the third, so all three are dropped. The last one merely touches the
// first at row 50 and the second at column 40, which is no overlap.
TEST(TextColumnIncutsFinder, OverlappingIncutsAreDropped)
{
    CTextColumnIncuts incuts;
    for (const CSRect& rect :
        {CSRect(0, 0, 50, 50), CSRect(40, 40, 90, 90), CSRect(80, 80, 99, 99), CSRect(0, 50, 40, 90)})
        incuts.Add({.Rect = rect});
    RemoveOverlappingIncuts(incuts);
    EXPECT_EQ(describe(incuts), "-{0, 50, 40, 90}");
}

}
