#include "Conflicts/Test/Rivals.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

constexpr CSRect place(100, 100, 500, 400);
const CWindowTraits window{.HeaderHeight = 30, .IsStrip = true, .IsApproved = true}, weakWindow{.HeaderHeight = 15};

// Three rows and three columns, each cell with a word.
Vtl::CPtr<CTableStructure> drawTable(CPlacedPage& page, bool hasRowRules, bool hasColumnRules)
{
    for (const int y : {110, 210, 310}) {
        for (const int x : {110, 250, 390})
            page.AddWord({x, y, x + 100, y + 80});
    }
    for (const int y : {200, 300}) {
        if (hasRowRules)
            page.Content->BlackSeparators[false]->Add(
                new CBlackSeparator({100, y, 500, y + 2}, false, CQuality::BestQuality));
    }
    for (const int x : {230, 370}) {
        if (hasColumnRules)
            page.Content->BlackSeparators[true]->Add(
                new CBlackSeparator({x, 100, x + 2, 400}, true, CQuality::BestQuality));
    }
    return PlaceTable(page, place, {{195, 205}, {295, 305}}, {{225, 235}, {365, 375}});
}

}

TEST(ConflictRules, TableVsScreenshot)
{
    const Vtl::CArray<CSRect> cell{{232, 202, 368, 298}}, part{{240, 202, 368, 250}};
    const struct {
        const char* what;
        bool isTable;
        int quality;
        CWindowTraits window;
        bool hasRowRules = false, hasColumnRules = false;
        CSRect screenshot = place;
    } cases[] = {
        {"a button in the middle of a cell", false, 1024, {.HasOwnGround = false, .Buttons = part}, true, true},
        {"a cell taken for a button", true, 1, {.HasOwnGround = false, .Buttons = cell}, true, true},
        {"a title bar, no rules", false, 1024, window},
        {"rules on the page's own ground", true, 1, {.HeaderHeight = 15, .HasOwnGround = false}, true, false},
        {"rules in both directions", true, 1, weakWindow, true, true},
        {"a small table in the window", false, 1024, weakWindow, true, true, {0, 0, 800, 500}},
        {"no rules, better", true, 615, weakWindow},
        {"no rules, as good", false, 614, weakWindow},
    };
    for (const auto& [what, isTable, quality, traits, hasRowRules, hasColumnRules, screenshot] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage drawn;
        const auto structure = drawTable(drawn, hasRowRules, hasColumnRules);
        const CPagePtr page = drawn.Create();
        EXPECT_EQ(Wins(page, *MakeTable(page, structure, quality), *MakeScreenshot(page, screenshot, traits)), isTable);
    }
}

TEST(ConflictRules, ScreenshotVsChart)
{
    const CPagePtr page = CPlacedPage().Create();
    CWindowTraits windowWithButton = window;
    windowWithButton.Buttons = {{200, 300, 260, 330}};
    const CSRect around(0, 0, 800, 500), inside(110, 150, 200, 300);
    // Five lying bars that fill a third of the place.
    const Vtl::CPtr<CBarChart> bars = new CBarChart(/*isHorizontal*/ true, /*growsForward*/ true, 100);
    for (int y = 110; y < 360; y += 50)
        bars->AddBars({{100, y, 300, y + 40}});
    bars->SetBarWidth(40);
    bars->SetRect(place);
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
        {"many thick bars, nearly as good", false, weakWindow, MakeChart(page, Vtl::CPtr<CChart>(bars), 400)},
    };
    for (const auto& [what, isScreenshot, traits, chart] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(Wins(page, *MakeScreenshot(page, place, traits), *chart), isScreenshot);
    }
}
