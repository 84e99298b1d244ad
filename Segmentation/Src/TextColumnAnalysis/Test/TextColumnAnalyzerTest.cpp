/*
 * Runs CTextColumnAnalyzer on whole drawn pages. The tests draw text, tables and photographs at
 * known heights, take the columns found and compare their objects, put into words by describe,
 * with what was drawn from top to bottom. Others give the analyzer an incut and look at the region
 * that remains, or ask for a minimum quality and take columns until there are none left. Drawing
 * is done in points, while regions and incuts are in pixels.
 */
#include "TextColumnAnalysis/TextColumnAnalyzer.h"

#include "TextColumnAnalysis/Test/DrawnObjects.h"
#include "TextColumnAnalysis/Test/ReadColumn.h"

#include <gtest/gtest.h>

namespace Velmora {

using ::Test::CCanvas;
using ::Test::DescribeColumn;

namespace {

// At one pixel a point the places on the page are those of the drawing.
constexpr int resolution = 144, scale = resolution / 72;

// The first base line lies 10 points below top.
void drawText(CCanvas& canvas, int top, int linesCount)
{
    canvas.DrawColumn(60, 540, top + 10, linesCount, 12);
}

// Rules stand only above the head, below it and at the end: at top, top + 20 and top + 180. The
// rows between them have to be told by their text alone.
void drawTableWithHead(CCanvas& canvas, int top)
{
    constexpr int rowsCount = 9;
    for (const int row : {0, 1, rowsCount})
        canvas.Fill(60, top + 20 * row, 541, top + 1 + 20 * row);
    for (int row = 0; row < rowsCount; ++row) {
        for (int column = 0; column < 4; ++column)
            canvas.DrawText(
                70 + 120 * column, top + 14 + 20 * row, row == 0 ? "Head" : std::to_string(123 * row + column));
    }
}

// An empty result means that no column came out within 10000 steps.
std::optional<CAnalyzedColumn> readBest(const CCanvas& canvas, CTextColumnAnalyzerOptions options = {})
{
    const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray));
    options.KeepBestColumnOnly = true;
    return CTextColumnAnalyzer(DescribeColumn(page), std::move(options)).GetNextColumn(10000);
}

// "text", "table" and so on; several paragraphs in a row are one text.
std::string describe(const std::optional<CAnalyzedColumn>& column)
{
    if (!column)
        return "none";
    std::string description;
    for (const auto& object : column->Column->GetObjects()) {
        const char* const name = object->GetType() == DMOT_Paragraph ? " text"
                                 : object->GetType() == DMOT_Table   ? " table"
                                 : object->GetType() == DMOT_Picture ? " picture"
                                                                     : " other";
        // Every name begins with a space, so a new one can simply be appended. Only repeated text
        // is merged; two tables in a row would give " table table".
        if (object->GetType() != DMOT_Paragraph || !description.ends_with(name))
            description += name;
    }
    return description;
}

}

TEST(TextColumnAnalyzer, TellsWhatFollowsFromTopToBottom)
{
    const struct {
        const char* what;
        void (*draw)(CCanvas&);
        const char* contents;
    } cases[] = {
        {"an empty page", [](CCanvas&) {}, "none"},
        {"plain text", [](CCanvas& canvas) { drawText(canvas, 60, 40); }, " text"},
        {"a table between texts",
            [](CCanvas& canvas) {
                // Ten lines from 70 on, which end well above the table at 220.
                drawText(canvas, 60, 10);
                ::Test::DrawTable(canvas, /*isRuled*/ true, 220);
                drawText(canvas, 380, 20);
            },
            " text table text"},
        {"a table with a rule below its head",
            [](CCanvas& canvas) {
                drawText(canvas, 60, 10);
                drawTableWithHead(canvas, 220);
                // This table reaches down to 401, so the text begins lower than in the case
                // before.
                drawText(canvas, 430, 18);
            },
            " text table text"},
        {"a photograph between texts",
            [](CCanvas& canvas) {
                drawText(canvas, 60, 10);
                ::Test::DrawPhotograph(canvas, 220);
                drawText(canvas, 420, 20);
            },
            " text picture text"},
        {"a photograph at the end",
            [](CCanvas& canvas) {
                drawText(canvas, 60, 20);
                ::Test::DrawPhotograph(canvas, 400);
            },
            " text picture"},
    };
    for (const auto& [what, draw, contents] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(600, 700, resolution);
        draw(canvas);
        EXPECT_EQ(describe(readBest(canvas)), contents);
    }
}

TEST(TextColumnAnalyzer, LeavesIncutsOut)
{
    // Beside the box the lines are shorter.
    CCanvas canvas(600, 700, resolution);
    drawText(canvas, 60, 10);
    // These lines begin at 260 instead of 60 and leave room for the note on their left.
    canvas.DrawColumn(260, 540, 190, 10, 12);
    canvas.DrawText(100, 240, "A NOTE");
    drawText(canvas, 300, 20);
    // In pixels, two to a point: {120, 370, 480, 596}.
    const CSRect note(60 * scale, 185 * scale, 240 * scale, 298 * scale);

    const struct {
        const char* what;
        CTextColumnIncut incut;
        const char* contents;
    } cases[] = {
        {"at the left side", {.Rect = note, .Side = TIncutSide::Left}, " text"},
        {"between two parts of text beside each other", {.Rect = {500, 0, 510, 1400}}, "none"},
    };
    for (const auto& [what, incut, contents] : cases) {
        SCOPED_TRACE(what);
        const std::optional<CAnalyzedColumn> column = readBest(canvas, {.Incuts = {incut}});
        // Stops the test if a column is missing where one is expected. The second incut is a strip
        // 10 pixels wide over the full height of 1400; it leaves two parts side by side, and then
        // there is no column to look at.
        ASSERT_EQ(describe(column), contents);
        if (!column)
            continue;
        // The incut belongs to this column and has to come back with it.
        EXPECT_EQ(column->Incuts.Size(), 1);
        const Image::IRegion& region = *column->Column->GetRegion();
        // Columns 0 to 280 and rows 460 to 480: this includes the strip between the page edge and
        // the note, which begins at 120.
        EXPECT_FALSE(region.IntersectsRect({0, 230 * scale, 140 * scale, 240 * scale})); // the note and all beside it
        // The lines beside the note, from 520 to 1080, must stay in the region.
        EXPECT_TRUE(region.ContainsRect({260 * scale, 185 * scale, 540 * scale, 298 * scale}));
        const auto isNote = [&](const auto& object) {
            // Where the words of the note are drawn: they start at 100 points, or 200 pixels, with
            // the base line at 480.
            return Intersects(object->GetRect(), CSRect(200, 470, 290, 480));
        };
        EXPECT_TRUE(std::ranges::none_of(column->Column->GetObjects(), isNote));
    }
}

TEST(TextColumnAnalyzer, GivesTheBestColumnFirstAndNoWorseThanAskedFor)
{
    CCanvas canvas(600, 700, resolution);
    drawText(canvas, 60, 10);
    ::Test::DrawTable(canvas, /*isRuled*/ true, 220);
    drawText(canvas, 380, 20);
    const auto context = DescribeColumn(Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray)));
    for (const int minQuality : {0, 512, 1024}) {
        SCOPED_TRACE(minQuality);
        CTextColumnAnalyzer analyzer(context, {.MinQuality = CQuality(minQuality)});
        // Several columns may come out here, since the analyzer isn't told to keep only the best
        // one.
        while (const auto column = analyzer.GetNextColumn(10000))
            EXPECT_GE(column->Column->GetQuality(), minQuality);
        // Tells a finished search from one that merely used up its steps, as both end with an
        // empty result.
        EXPECT_EQ(analyzer.GetQualityBound(), CQuality::WorstQuality);
    }
}

}
