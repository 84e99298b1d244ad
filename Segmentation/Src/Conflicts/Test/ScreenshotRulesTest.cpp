/*
 * Checks when a window gives way to a table or a chart in the same place. For tables, drawTable
 * puts words and rules on the page and returns a structure that matches them, and further lines
 * may be added as a frame around it; charts are compared on a blank page. Wins then settles each
 * pair in both orders. The title bar, the buttons and the drawn rules can outweigh the quality of
 * the objects.
 */
#include "Conflicts/Test/Rivals.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

// The steps in drawTable rely on this size: 300 pixels for six rows of 50, 400 for four columns of
// 100.
constexpr CSRect place(100, 100, 500, 400);
const CWindowTraits window{.HeaderHeight = 30, .IsStrip = true, .IsApproved = true}, weakWindow{.HeaderHeight = 15};

// R_Rows draws only the lines between rows, R_All those between columns as well.
enum TRules { R_None, R_Rows, R_All };

// Six rows and four columns, each cell with a word. Those in the rectangle are merged.
Vtl::CPtr<CTableStructure> drawTable(CPlacedPage& page, TRules rules, const CSRect& merged)
{
    // These collect the gaps between cells, not the cells: five between the rows and three between
    // the columns, each 10 pixels wide with the rule, if there is one, in its middle.
    CIntervals rows, columns;
    for (int y = 100; y < 400; y += 50) {
        for (int x = 100; x < 500; x += 100)
            page.AddWord({x + 10, y + 10, x + 90, y + 40});
        // The first row has no gap above it, as the table starts there.
        if (y > 100) {
            rows.Add({y - 5, y + 5});
            if (rules != R_None)
                page.AddRule({100, y - 1, 500, y + 1});
        }
    }
    for (const int x : {200, 300, 400}) {
        columns.Add({x - 5, x + 5});
        if (rules == R_All)
            page.AddRule({x - 1, 100, x + 1, 400});
    }
    const auto structure = PlaceTable(page, place, rows, columns);
    // Cells are merged in the finished structure, and the grid is then updated from them so that
    // the two agree.
    if (!merged.IsEmpty()) {
        structure->GetCellsForChange().MergeCellsInRect(merged);
        structure->UpdateGridFromCells();
    }
    return structure;
}

}

TEST(ConflictRules, TableVsScreenshot)
{
    // The first is almost the whole cell in the second row and column, 2 pixels short of its
    // borders, so a button there may just be the cell. The second starts 40 pixels into that cell
    // and can't be taken for it.
    const CSRect cell(202, 152, 298, 198), part(240, 160, 298, 190), titleRow(100, 100, 500, 150),
        body(100, 150, 500, 400);
    // The higher window starts 40 pixels above the table and reaches 10 beyond it on the other
    // sides. A title bar of 30 pixels then ends at y = 90, clear of the first row at 100.
    const CSRect higher(90, 60, 510, 410), around(0, 0, 800, 500);
    // Lines on the top, the bottom and the left of the higher window; the right one is added below
    // to close the frame. The long rule follows the top of the table but goes on 200 pixels past
    // its right edge.
    const Vtl::CArray<CSRect> threeSides{{90, 59, 510, 61}, {90, 409, 510, 411}, {89, 60, 91, 410}},
        longRule{{100, 99, 700, 101}};
    Vtl::CArray<CSRect> frame = threeSides;
    frame.Add({509, 60, 511, 410});
    const CWindowTraits plain{.HeaderHeight = 15, .HasOwnGround = false};                   // 345
    const CWindowTraits strip{.HeaderHeight = 110, .IsStrip = true, .HasOwnGround = false}; // 563
    // With ruled columns the table wins even at quality 1, unless something shows a window: a
    // button within a cell, a title bar above the table or in a row merged across the columns, or
    // a much larger window. Without rules 615 beats the weak window's 614 and a tie goes to the
    // window. A closed frame saves the window, three sides of it don't.
    const struct {
        const char* what;
        bool isTable;
        int quality;
        CWindowTraits window;
        TRules rules = R_None;
        CSRect screenshot = place;
        CSRect merged = {};
        Vtl::CArray<CSRect> lines = {};
    } cases[] = {
        {"a button in the middle of a cell", false, 1024, {.HasOwnGround = false, .Buttons = {part}}, R_All},
        {"a cell taken for a button", true, 1, {.HasOwnGround = false, .Buttons = {cell}}, R_All},
        {"a title bar, no rules", false, 1024, window},
        {"rules on the page's own ground", true, 1, plain, R_Rows},
        {"rules in both directions", true, 1, weakWindow, R_All},
        {"a small table in the window", false, 1024, weakWindow, R_All, around},
        {"a table below the title bar", false, 1024, window, R_All, higher},
        {"a table in place of the title bar", true, 1, window, R_All},
        {"with a title across its columns", false, 1024, window, R_All, place, titleRow},
        {"no rules, better", true, 615, weakWindow},
        {"no rules, as good", false, 614, weakWindow},
        {"merged cells and buttons", false, 1024, {.HeaderHeight = 15, .Buttons = {cell}}, R_None, place,
            {100, 200, 500, 400}},
        {"buttons that are cells", true, 1024, {.HeaderHeight = 15, .Buttons = {cell}}},
        {"a window in a frame", false, 1024, strip, R_None, higher, {}, frame},
        {"three sides of it", true, 1024, strip, R_None, higher, {}, threeSides},
        {"a rule that goes on beyond the table", false, 1024, plain, R_None, higher, {}, longRule},
    };
    for (const auto& [what, isTable, quality, traits, rules, screenshot, merged, lines] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage drawn;
        const auto structure = drawTable(drawn, rules, merged);
        for (const CSRect& line : lines)
            drawn.AddRule(line);
        const CPagePtr page = drawn.Create();
        EXPECT_EQ(Wins(page, *MakeTable(page, structure, quality), *MakeScreenshot(page, screenshot, traits)), isTable);
    }
}

TEST(ConflictRules, ScreenshotVsChart)
{
    const CPagePtr page = CPlacedPage().Create();
    CWindowTraits windowWithButton = window;
    windowWithButton.Buttons = {{200, 300, 260, 330}};
    // The two texts are 140 and 100 pixels wide in a window of 400. They raise its quality alike,
    // so only the width can explain the different results.
    const CWindowTraits withWideText{.HeaderHeight = 15, .Callout = {200, 200, 340, 220}};
    const CWindowTraits withNarrowText{.HeaderHeight = 15, .Callout = {200, 200, 300, 220}};
    const CSRect around(0, 0, 800, 500), inside(110, 150, 200, 300);
    // Five lying bars that fill a third of the place.
    const Vtl::CPtr<CBarChart> bars = new CBarChart(/*isHorizontal*/ true, /*growsForward*/ true, 100);
    // The tops run from 110 to 310, which makes five bars of 200 by 40: 40,000 of the 120,000
    // pixels of the place.
    for (int y = 110; y < 360; y += 50)
        bars->AddBars({{100, y, 300, y + 40}});
    bars->SetBarWidth(40);
    bars->SetRect(place);
    // The chart around has over three times the area of the window, which then needs buttons to
    // stay; a chart larger by one pixel on two sides has no such advantage. In the same place the
    // weak window's 614 lies between the charts of 613 and 615. The thick bars win at only 400.
    const struct {
        const char* what;
        bool isScreenshot;
        CWindowTraits window;
        CObjectPtr chart;
    } cases[] = {
        {"a window with buttons in a larger chart", true, windowWithButton, MakeChart(page, around)},
        {"without buttons", false, window, MakeChart(page, around)},
        {"in a chart that isn't much larger", true, window, MakeChart(page, {99, 99, 500, 400})},
        {"a small chart", true, weakWindow, MakeChart(page, inside)},
        {"a better chart", false, weakWindow, MakeChart(page, place, 615)},
        {"a worse chart", true, weakWindow, MakeChart(page, place, 613)},
        {"a wide callout in the chart", true, withWideText, MakeChart(page, place)},
        {"a narrow one", false, withNarrowText, MakeChart(page, place)},
        {"many thick bars, nearly as good", false, weakWindow, MakeChart(page, Vtl::CPtr<CChart>(bars), 400)},
    };
    for (const auto& [what, isScreenshot, traits, chart] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(Wins(page, *MakeScreenshot(page, place, traits), *chart), isScreenshot);
    }
}
