/*
 * Checks how axis lines and the texts beside a chart are found, on small pages laid out around one
 * fixed chart rectangle. Each table row places rules, lines or words at chosen distances from that
 * rectangle and names what must be found, and most rows differ from a positive one in a single
 * respect. Lines of text are handed to the area separately from the page, so a word can stand on
 * the page without belonging to any line; the last test relies on this.
 */
#include "Charts/AxisLocator.h"

#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CPlacedPage;
using ::Test::RectsOfAll;

namespace {

// Left, top, right and bottom. The distances in the cases below are measured from these sides.
const CSRect chartRect(200, 100, 600, 400);
constexpr int textHeight = 20;

Vtl::CPtr<CGraphicChart> createChart()
{
    const Vtl::CPtr<CGraphicChart> chart = new CGraphicChart;
    chart->SetRect(chartRect);
    return chart;
}

// Each word is a line, too.
Vtl::CPtr<const CLineFragments> placeLines(CPlacedPage& page, const std::vector<CSRect>& rects)
{
    const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
    for (const CSRect& rect : rects)
        lines->Add(new CLineFragment(page.AddWord(rect)));
    return lines;
}

}

TEST(AxisLocator, FindsTheAxisLines)
{
    // Each is 4 pixels thick and centred on its side of the chart, with ends that overshoot a
    // little so that the rules cross at the corners.
    const CSRect left(198, 95, 202, 402), bottom(195, 398, 610, 402), top(195, 98, 610, 102);
    const CSRect none;
    // In the third case the left rule lies 16 pixels outside and ends at 184, before the bottom
    // one starts at 195, so they don't meet. The short rules cover 250 of 300 rows and 350 of 400
    // columns. Those too far away lie 26 and 45 pixels outside, and the one across the page runs
    // 190 and 300 pixels past the corners.
    const struct {
        const char* What;
        std::vector<CSRect> Rules;
        CSRect Left, Top, Bottom;
    } cases[] = {
        {"a frame: the axes that meet below", {left, top, bottom}, left, none, bottom},
        {"axes that meet above", {left, top}, left, top, none},
        {"the nearer one of two that don't meet", {{180, 95, 184, 402}, bottom}, none, none, bottom},
        {"no left axis", {top, bottom}, none, none, bottom},
        {"too short", {{198, 150, 202, 402}, {250, 398, 610, 402}}, none, none, none},
        {"too far away", {{170, 95, 174, 402}, {195, 445, 610, 449}}, none, none, none},
        {"a rule across the page", {{10, 398, 900, 402}}, none, none, none},
    };
    for (const auto& [what, rules, leftAxis, topAxis, bottomAxis] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        for (const CSRect& rule : rules)
            page.AddRule(rule);
        const CChartsArea area(page.Region, page.Create(), nullptr, textHeight);
        const CAxisLines lines = CAxisLocator(area).FindAxisLines(chartRect);
        // A missing axis becomes an empty rectangle, which is what the table holds for it.
        const auto getRect = [](const CBlackSeparator* line) { return line != nullptr ? line->GetRect() : CSRect(); };
        EXPECT_EQ(getRect(lines.Left), leftAxis);
        EXPECT_EQ(getRect(lines.Top), topAxis);
        EXPECT_EQ(getRect(lines.Bottom), bottomAxis);
    }
}

TEST(AxisLocator, SortsTextAroundTheChartIntoScalesAndTitles)
{
    struct CTexts {
        int Scale = 0, Title = 0;
        bool operator==(const CTexts&) const = default;
    };
    // They stand 10 to 12 pixels outside the chart and are spread over nearly the whole side, from
    // 210 to 590 of 200 to 600.
    const std::vector<CSRect> numbersBelow{{210, 410, 240, 430}, {380, 410, 410, 430}, {560, 412, 590, 432}};
    const std::vector<CSRect> numbersOnLeft{{150, 110, 190, 130}, {160, 240, 190, 260}, {170, 380, 190, 400}};
    // Both lie beyond the numbers, 13 pixels below the lowest and 10 to the left of the outermost.
    // The left one is upright, 20 wide and 100 high.
    const CSRect titleBelow(400, 445, 560, 465), titleOnLeft(120, 200, 140, 300);
    const auto join = [](std::vector<CSRect> rects, const std::vector<CSRect>& others) {
        rects.insert(rects.end(), others.begin(), others.end());
        return rects;
    };
    // The two numbers of the third case end at 410, about half way along the side. The paragraph's
    // lines are 2 pixels apart and the line after it 10. The text beside the chart lies to its
    // left and also below it, so it shares neither rows nor columns with it. The other chart's
    // rectangle contains all three numbers.
    const struct {
        const char* What;
        std::vector<CSRect> Lines;
        CTexts Left, Bottom;
        CSRect OtherChart = {};
    } cases[] = {
        {"numbers and titles", join(join(numbersBelow, numbersOnLeft), {titleBelow, titleOnLeft}), {3, 1}, {3, 1}},
        {"a title alone", {titleBelow}, {}, {0, 1}},
        {"numbers along a part of the axis", {numbersBelow[0], numbersBelow[1]}, {}, {}},
        {"a paragraph: its lines are close, the next one is far",
            {{200, 405, 600, 425}, {200, 427, 600, 447}, {200, 449, 600, 469}, {200, 471, 300, 491},
                {400, 501, 560, 521}},
            {}, {}},
        {"text beside the chart's rows and columns", {{50, 420, 190, 440}}, {}, {}},
        {"the numbers of another chart", numbersBelow, {}, {}, {200, 405, 600, 600}},
    };
    for (const auto& [what, rects, left, bottom, otherChart] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        const auto lines = placeLines(page, rects);
        // The region loses the other chart's place, so its numbers lie outside of the area. In the
        // other cases the rectangle is empty and takes nothing away.
        page.Region->SubtractRect(otherChart);
        const CChartsArea area(page.Region, page.Create(), lines, textHeight);
        const auto chart = createChart();
        EXPECT_FALSE(CAxisLocator(area).AssignAxisTexts(*chart)) << "nothing stands on the right";
        const auto getTexts = [&](TSide side) {
            const CChartAxis& axis = chart->GetAxes()[side];
            return CTexts{axis.ScaleText.Lines.Size(), axis.LabelText.Lines.Size()};
        };
        EXPECT_TRUE(getTexts(S_Left) == left);
        EXPECT_TRUE(getTexts(S_Bottom) == bottom);
        // The first case expects 3 + 1 + 3 = 7 blocks: the title below is known to the axis but
        // not taken into the chart.
        EXPECT_EQ(chart->GetTextBlocks().Size(), left.Scale + left.Title + bottom.Scale)
            << "what stands below may be a caption";
        EXPECT_EQ(chart->GetAxes().HasHorzAxis(), bottom != CTexts())
            << "an axis without a line is where its texts are";
    }
}

// Numbers that stand in a row are often read as one line.
TEST(AxisLocator, TellsTheLineOfAScaleFromALineOfText)
{
    for (const bool isScale : {true, false}) {
        SCOPED_TRACE(isScale);
        CPlacedPage page;
        const Vtl::CPtr<CLineFragment> line = new CLineFragment(false, false);
        // Five words, 70 pixels from start to start. Numbers 40 wide leave gaps of 30, more than
        // the text height of 20; words 64 wide leave only 6.
        for (int x = 210; x < 560; x += 70)
            line->AddWordFragment(page.AddWord({x, 410, x + (isScale ? 40 : 64), 430}));
        const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
        lines->Add(line);
        const CChartsArea area(page.Region, page.Create(), lines, textHeight);
        const auto chart = createChart();
        CAxisLocator(area).AssignAxisTexts(*chart);
        EXPECT_EQ(chart->GetAxes().HasHorzAxis(), isScale);
    }
}

TEST(AxisLocator, TakesLooseWordsBesideTheChart)
{
    const std::vector<CSRect> numbers{{210, 408, 240, 428}, {400, 408, 430, 428}, {560, 408, 590, 428}};
    // The numbers start 8 pixels below the chart, the word in the next row 28 and the one too far
    // away 40. The rule at 403 to 405 runs between chart and numbers. The caption spans the full
    // width with gaps of 5 pixels, and the line on the left runs on into the chart, up to 230.
    const struct {
        const char* What;
        std::vector<CSRect> Words;
        TSide Side;
        int AddedCount;
        std::vector<CSRect> OneLine = {}; // words that make one line of text
        CSRect Rule = {};
    } cases[] = {
        {"numbers below", numbers, S_Bottom, 3},
        {"and a word in the next row", {numbers[0], numbers[1], {300, 428, 350, 448}}, S_Bottom, 2},
        {"too far away", {{210, 440, 240, 460}}, S_Bottom, 0},
        {"a rule between", numbers, S_Bottom, 0, {}, {190, 403, 610, 405}},
        {"the chart's caption", {}, S_Bottom, 0,
            {{195, 408, 295, 428}, {300, 408, 400, 428}, {405, 408, 505, 428}, {510, 408, 610, 428}}},
        {"numbers on the left", {{160, 110, 190, 130}, {180, 240, 190, 260}}, S_Left, 2},
        {"the end of a line of text", {}, S_Left, 0,
            {{10, 240, 120, 260}, {125, 240, 160, 260}, {165, 240, 190, 260}, {195, 240, 230, 260}}},
    };
    for (const auto& [what, words, side, addedCount, oneLine, rule] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        for (const CSRect& rect : words)
            page.AddWord(rect);
        const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
        if (!oneLine.empty()) {
            const Vtl::CPtr<CLineFragment> line = new CLineFragment(/*isInverted*/ false, /*isVertical*/ false);
            // These words stand on the page like loose ones; only the line that holds them tells
            // them apart.
            for (const CSRect& rect : oneLine)
                line->AddWordFragment(page.AddWord(rect));
            lines->Add(line);
        }
        if (!rule.IsEmpty())
            page.AddRule(rule);
        const CChartsArea area(page.Region, page.Create(), lines, textHeight);
        // Set for all cases, though it matters only where there is a rule.
        const CAxisLocator locator(area, {.StopAtSeparators = true});
        const auto chart = createChart();
        // The flags choose the left side and the one below.
        const bool wasAdded = IsVerticalSide(side) ? locator.LocateVertAxisTexts(*chart, true)
                                                   : locator.LocateHorzAxisTexts(*chart, false);
        // Every word that is taken in makes a text block of its own.
        EXPECT_EQ(chart->GetTextBlocks().Size(), addedCount);
        EXPECT_EQ(wasAdded, addedCount > 0);
    }
}
