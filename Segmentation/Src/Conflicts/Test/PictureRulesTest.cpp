/*
 * Checks whether a picture or its rival in the same place stays, where the rival is a table, a
 * screenshot or a chart. Each case builds a page and two objects and asks Wins, which puts the
 * question in both orders and insists on opposite answers. The outcome depends on sizes and
 * qualities, but also on what is drawn on the page, such as rules, patterns and dark zones.
 * Neighbouring cases often differ in one trait or by one step in a number, to pin down a limit
 * from both sides.
 */
#include "Conflicts/Test/Rivals.h"
#include "Toolset/Test/DrawnPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

constexpr CSRect tableRect(100, 100, 500, 400);

}

TEST(ConflictRules, TableVsPicture)
{
    // The rules lie in the middle of the gaps between the rows (240 to 260) and the columns (290
    // to 310) of the table that is placed below.
    const std::vector<CSRect> rowRule{{100, 249, 500, 251}}, columnRule{{299, 100, 301, 400}};
    // Covers the right half of the table and goes on for another 200 pixels, so neither object
    // contains the other.
    const CSRect beside(300, 100, 700, 400);
    // The picture that is a little out of the table exceeds it by 12 of 400 pixels at the sides
    // and by 9 of 300 above and below, 3 percent each way; one more pixel on the left and it wins.
    // Quality doesn't matter there, 1 against 1000. For the place beside, equal quality keeps the
    // table, and ruled columns let 900 hold out against 1000 but not 874. Ruled rows don't help,
    // unless the picture is small.
    const struct {
        const char* what;
        bool isTable;
        CSRect picture;
        int tableQuality, pictureQuality;
        std::vector<CSRect> rules = {};
    } cases[] = {
        {"much larger", false, {0, 0, 1000, 600}, 1000, 1},
        {"a little out of the table", true, {88, 91, 512, 409}, 1, 1000},
        {"a little more", false, {87, 91, 512, 409}, 1, 1000},
        {"as good", true, beside, 1000, 1000},
        {"better", false, beside, 900, 1000},
        {"better, but the columns are ruled", true, beside, 900, 1000, columnRule},
        {"much better", false, beside, 874, 1000, columnRule},
        {"better, and only the rows are ruled", false, beside, 900, 1000, rowRule},
        {"the same, but small", true, {450, 100, 550, 200}, 900, 1000, rowRule},
    };
    for (const auto& [what, isTable, picture, tableQuality, pictureQuality, rules] : cases) {
        SCOPED_TRACE(what);
        const CPlacedPage drawn;
        for (const CSRect& rule : rules)
            drawn.AddRule(rule);
        const CPagePtr page = drawn.Create();
        // One gap in each direction makes a table of two rows and two columns.
        const auto table = MakeTable(page, PlaceTable(drawn, tableRect, {{240, 260}}, {{290, 310}}), tableQuality);
        EXPECT_EQ(Wins(page, *table, *MakePicture(page, picture, pictureQuality)), isTable);
    }
}

TEST(ConflictRules, PictureVsScreenshot)
{
    const Vtl::CArray<CSRect> button{{200, 300, 260, 330}};
    // The picture in the place "page" has five times the area of the window, 600,000 pixels
    // against 120,000. The one in "inside" lies wholly in the window, and the button lies in it in
    // turn.
    const CSRect place(100, 100, 500, 400), beside(300, 100, 700, 400), inside(110, 150, 490, 390),
        page(0, 0, 1000, 600);
    // The title bar is lower than a line of text, 15 pixels against 20.
    const CWindowTraits weak{.HeaderHeight = 15, .Buttons = button}; // 614
    const CWindowTraits plain{.HeaderHeight = 30}, filled{.HeaderHeight = 30, .IsStrip = true};
    const CWindowTraits complete{.HeaderHeight = 30, .IsStrip = true, .IsApproved = true, .Buttons = button};
    // The long line spans 380 of the window's 400 pixels. The one on the side lies on its top
    // edge, y = 100 to 102, and so mustn't count as a line inside.
    const CSRect longLine(110, 200, 490, 202), shortLine(110, 300, 150, 302), lineOnSide(110, 100, 490, 102);
    // An empty line, frame or zone means that the case has none. The dark zone covers 25 of the 30
    // pixels of the title bar. A picture inside the window loses in spite of its better quality,
    // unless it has a frame of its own. Beside the window quality decides: 615 beats 614, and a
    // tie goes to the window.
    const struct {
        const char* what;
        bool isPicture;
        CSRect picture;
        int quality;
        CWindowTraits window;
        CSRect line = {};
        CSRect frame = {};
        CSRect zone = {};
    } cases[] = {
        {"a window with all that belongs to it", false, page, 1024, complete},
        {"a title bar that isn't filled", false, page, 1024, plain},
        {"a filled one", true, page, 1024, filled},
        {"a dark one", false, page, 1024, filled, {}, {}, {100, 100, 500, 125}},
        {"many lines", false, page, 1024, filled, longLine},
        {"lines along its sides", true, page, 1024, filled, lineOnSide},
        {"a much smaller picture", false, {110, 150, 300, 300}, 1024, weak},
        {"in a window with buttons", false, inside, 1024, weak},
        {"the same with a frame", true, inside, 1024, weak, {}, inside},
        {"a better picture", true, beside, 615, weak},
        {"one as good", false, beside, 614, weak},
    };
    for (const auto& [what, isPicture, picture, quality, window, line, frame, zone] : cases) {
        SCOPED_TRACE(what);
        const CPlacedPage drawn;
        // The short line is drawn in each case. So one line inside isn't enough to save the window
        // from the large picture, and "many lines" means this one and the long one.
        for (const CSRect& rule : {line, shortLine}) {
            if (!rule.IsEmpty())
                drawn.AddRule(rule);
        }
        if (!zone.IsEmpty())
            drawn.Content->InvertedZones->Add(new CInvertedZone(zone));
        const CPagePtr source = drawn.Create();
        EXPECT_EQ(Wins(source, *MakePicture(source, picture, quality, frame), *MakeScreenshot(source, place, window)),
            isPicture);
    }
}

TEST(ConflictRules, PictureVsChart)
{
    const CPagePtr page = Corvaine::IPageObjects::Create(DrawPage({
        "##########          ",
        "##########   . .    ",
        "########## . .   .  ",
        "##########         .",
    }));
    // With 10 pixels to a character of the drawing, these are the black block on the left, the
    // scattered dots on the right, and both together.
    const CSRect solid(0, 0, 100, 40), dots(110, 0, 200, 40), around(0, 0, 200, 40);
    // A graph of quality 900 is weaker than a picture of 1024, so when it wins, it is what the
    // page shows in its place that speaks for it.
    const auto makeGraph = [&](const CSRect& rect) {
        const Vtl::CPtr<CChart> graph = new CGraphicChart;
        graph->SetRect(rect);
        return MakeChart(page, graph, 900);
    };
    // Upright bars of 10 pixels on the line y = 40, with axes on these sides.
    const auto makeBars = [&](const Vtl::CArray<TSide>& sides, int quality) {
        const Vtl::CPtr<CBarChart> bars = new CBarChart(/*isHorizontal*/ false, /*growsForward*/ false, 40);
        bars->SetRect(solid);
        bars->SetBars({{10, 10, 20, 40}, {30, 10, 40, 40}});
        bars->SetBarWidth(10);
        // Without sides the chart gets no axes at all, rather than an empty set of them.
        if (!sides.empty())
            bars->SetAxes(MakeAxes({5, 5, 90, 40}, sides));
        return MakeChart(page, Vtl::CPtr<CChart>(bars), quality);
    };
    // A picture 101 pixels wide reaches one pixel out of the chart, so it isn't simply inside.
    // Then quality decides, and a tie at 900 goes to the picture. Five times the area wins even
    // with quality 1 against 1024. A chart around the picture may be somewhat worse, 896 against
    // 1024. Bars win with a single axis at quality 1, but without axes they lose on the solid
    // block even at 1000 against 900.
    const struct {
        const char* what;
        bool isPicture;
        CObjectPtr picture, chart;
    } cases[] = {
        {"as good", true, MakePicture(page, {0, 0, 101, 40}, 900), MakeChart(page, solid, 900)},
        {"a better chart", false, MakePicture(page, {0, 0, 101, 40}, 900), MakeChart(page, solid, 901)},
        {"a much larger picture", true, MakePicture(page, around, 1), MakeChart(page, {10, 0, 50, 40})},
        {"a much larger chart", false, MakePicture(page, {10, 0, 50, 40}), MakeChart(page, around, 1)},
        {"in a chart that is nearly as good", false, MakePicture(page, solid), MakeChart(page, {0, 0, 101, 40}, 896)},
        {"a solid graph", true, MakePicture(page, {0, 0, 101, 40}), makeGraph(solid)},
        {"a graph of dots", false, MakePicture(page, {109, 0, 200, 40}), makeGraph(dots)},
        {"bars with both axes", false, MakePicture(page, solid), makeBars({S_Left, S_Bottom}, 1)},
        {"bars with one axis", false, MakePicture(page, solid), makeBars({S_Bottom}, 1)},
        {"bars without axes in something solid", true, MakePicture(page, solid, 900), makeBars({}, 1000)},
    };
    for (const auto& [what, isPicture, picture, chart] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(Wins(page, *picture, *chart), isPicture);
    }
}

// Without axes only the frame and what is in it tell a bar chart from a photograph.
TEST(ConflictRules, PictureVsBarsInFrame)
{
    // The narrow frame ends at x = 200, so the third bar, at 220 to 240, lies outside it. Such a
    // frame doesn't speak for the picture.
    const CSRect place(100, 100, 300, 300), narrow(100, 100, 200, 300);
    const struct {
        const char* what;
        bool isPicture;
        bool isFilled;        // the place has a pattern
        bool isDrawn = false; // the frame, too; else it is an edge between tones
        bool hasGrid = false;
        CSRect pictureFrame = {};
        bool isSource = false; // the page comes from a document, which tells what is drawn
    } cases[] = {
        {"white inside", false, false},
        {"filled", true, true},
        {"filled, with a drawn frame", false, true, true},
        {"filled, with a grid", false, true, false, true},
        {"the picture has a frame, too", true, true, false, false, place},
        {"and the bars reach out of it", false, true, false, false, narrow},
        {"a drawing that fills it", true, true, false, false, {}, true},
    };
    for (const auto& [what, isPicture, isFilled, isDrawn, hasGrid, pictureFrame, isSource] : cases) {
        SCOPED_TRACE(what);
        const CPlacedPage drawn;
        // On a page from a document no pattern is added; there the edges of the frame carry a
        // vector drawing that fills the place.
        if (isFilled && !isSource)
            drawn.Content->TextureAreas->Add(new CTextureArea(place));
        // The grid is 19 lines each way, one pixel thick and 10 apart. Without a grid the
        // condition fails at once and nothing is drawn.
        for (int position = 110; hasGrid && position < 300; position += 10) {
            drawn.AddRule({position, 100, position + 1, 300});
            drawn.AddRule({100, position, 300, position + 1});
        }
        CSeparatorsBox frame{place, {}};
        for (const TSide side : AllSides) {
            const bool isVertical = IsVerticalSide(side);
            const int position = GetSideCoordinate(place, side);
            // A strip two pixels thick, centred on the side: for the left one, x = 99 to 101 over
            // the full height of the place.
            const CSRect line = ReplaceAcross(place, isVertical, position - 1, position + 1);
            if (isDrawn) {
                drawn.AddRule(line);
                frame.Sides[side].Separators.Add(&*(*drawn.Content->BlackSeparators[isVertical])[0]);
            } else {
                const Vtl::CPtr<CGradientSeparator> edge =
                    new CGradientSeparator(line, isVertical, CQuality::BestQuality);
                // Both edges and drawing belong to the document's own data here: the object info
                // of each edge names a drawing whose rectangle is the whole place.
                if (isSource) {
                    const Vtl::CPtr<CXVectorImageObjectInfo> drawing = new CXVectorImageObjectInfo;
                    drawing->Rect = place;
                    const Vtl::CPtr<CXObjectInfo> info = new CXObjectInfo;
                    info->Items.Add(drawing);
                    edge->XInfo = info;
                }
                drawn.Content->GradientSeparators[isVertical]->Add(edge);
                // The frame refers to the same edge that was added to the page, not to a copy of
                // it.
                frame.Sides[side].Separators.Add(&*edge);
            }
        }
        if (isSource)
            drawn.Language->TextType = Corvaine::TT_Source;
        const CPagePtr page = drawn.Create();

        // Upright bars that stand on y = 290 and reach up to 150, 140 and 120. They get a frame
        // but no axes, since an axis alone would decide for the chart.
        const Vtl::CPtr<CBarChart> bars = new CBarChart(/*isHorizontal*/ false, /*growsForward*/ false, 290);
        bars->SetRect(place);
        bars->SetBars({{120, 150, 140, 290}, {170, 140, 190, 290}, {220, 120, 240, 290}});
        bars->SetBarWidth(20);
        bars->SetFrame({BCF_Box, frame});
        // The picture has the better quality, 1000 against 900, so a chart that wins owes it to
        // the frame or to what is inside.
        EXPECT_EQ(
            Wins(page, *MakePicture(page, place, 1000, pictureFrame), *MakeChart(page, Vtl::CPtr<CChart>(bars), 900)),
            isPicture);
    }
}
