/*
 * The search for the axes of a bar chart is tested as a whole on drawn charts and then step by
 * step on placed pages. The steps read the numbers of a value axis, read the names on a category
 * axis and find a title. They get a chart of three known bars and an axis filled in by hand, so
 * each depends only on the words and rules that its case puts on the page.
 */
#include "Charts/Bars/Axes/AxisScale.h"
#include "Charts/Bars/Axes/AxisTitle.h"
#include "Charts/Bars/Axes/BarChartAxisFinder.h"
#include "Charts/Bars/BarChartTools.h"
#include "Charts/Test/DrawnBarChart.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CCanvas;
using ::Test::CPlacedPage;

namespace {

constexpr int textHeight = 10; // on placed pages, where a point is little more than a pixel

// Three columns on y = 400, or three lying bars on x = 200.
Vtl::CPtr<CBarChart> createChart(bool isVertical)
{
    CBarGroup group;
    group.IsVertical = isVertical;
    // Forward means towards larger coordinates. Columns reach from y = 400 up to smaller y and so
    // grow backward, while lying bars reach from x = 200 to the right.
    group.GrowsForward = !isVertical;
    group.BaseLine = isVertical ? 400 : 200;
    group.BarWidth = 20;
    if (isVertical)
        group.Bars = {{200, 200, 220, 400}, {240, 240, 260, 400}, {280, 220, 300, 400}};
    else
        group.Bars = {{200, 200, 400, 220}, {200, 240, 360, 260}, {200, 280, 380, 300}};
    // With an empty rectangle the chart takes the bounds of its bars.
    return CreateBarChart({}, group);
}

}

TEST(BarChartAxes, AreFoundByLinesOrGapsWithLabels)
{
    const struct {
        const char* what;
        ::Test::CBarChartStyle style;
        int leftLabels, bottomLabels; // of columns; lying bars have them the other way round
    } cases[] = {
        {"axes", {.Darkness = 90}, 8, 6},
        {"labels only", {.Darkness = 90, .HasAxes = false}, 8, 6},
        {"lines only", {.Darkness = 90, .HasLabels = false}, 0, 0},
    };
    for (const auto& [what, style, leftLabels, bottomLabels] : cases) {
        for (const bool isVertical : {true, false}) {
            SCOPED_TRACE(std::string(what) + (isVertical ? ", columns" : ", lying bars"));
            CCanvas canvas(400, 300, 144); // two pixels a point
            isVertical ? ::Test::DrawColumns(canvas, style) : ::Test::DrawLyingBars(canvas, style);
            CBarGroup group;
            group.IsVertical = isVertical;
            group.GrowsForward = !isVertical;
            // The base lines are those of the drawings, 220 and 100 points, at two pixels a point.
            group.BaseLine = isVertical ? 440 : 200;
            group.BarWidth = isVertical ? 48 : 28;
            // The bars are given and not searched for, so a failure here lies with the axes. Their
            // places must match the drawn ones: the second column begins at 80 + 40 = 120 points,
            // which is 160 + 80 = 240 pixels, and is 24 points or 48 pixels wide.
            for (int i = 0; i < 6; ++i) {
                const int length = static_cast<int>(::Test::BarLengths[i]);
                group.Bars.Add(isVertical ? CSRect(160 + 80 * i, 440 - 2 * length, 208 + 80 * i, 440)
                                          : CSRect(200, 100 + 52 * i, 200 + 3 * length, 128 + 52 * i));
            }
            const CChartAxes axes = FindBarChartAxes(::Test::FindArea(canvas), *CreateBarChart({}, group));
            // A label may be kept as a line or as a word fragment, so both are counted.
            const auto countLabels = [&](TSide side) {
                const CChartAxisText& text = axes[side].ScaleText;
                return text.Lines.Size() + text.WordFragments.Size();
            };
            EXPECT_EQ(countLabels(S_Left), isVertical ? leftLabels : bottomLabels);
            EXPECT_EQ(countLabels(S_Bottom), isVertical ? bottomLabels : leftLabels);
            // Lines without labels make no axis at all, while labels without lines still make two.
            EXPECT_EQ(axes.CountAxes(), leftLabels > 0 ? 2 : 0);
            // Where no axis is expected, there is no line to ask about.
            if (leftLabels > 0) {
                EXPECT_EQ(axes[S_Left].HasLine, style.HasAxes);
                EXPECT_EQ(axes[S_Bottom].HasLine, style.HasAxes);
            }
        }
    }
}

// Labels 10 pixels high, left of a gap beside the columns.
TEST(BarChartAxes, NumbersKeepTheirPitch)
{
    // The pitch is 40 pixels. With one number missing a step is 80, twice the pitch, and the scale
    // holds; a step of 60 is one and a half and spoils all four numbers, not just the last. Two
    // numbers have only one step between them, so nothing confirms it.
    const struct {
        const char* what;
        std::vector<int> tops;
        int found;
    } cases[] = {
        {"regular", {200, 240, 280, 320}, 4},
        {"one is missing", {200, 240, 280, 360}, 4},
        {"out of step", {200, 240, 280, 340}, 0},
        {"two are no scale", {200, 240}, 0},
    };
    const auto chart = createChart(/*isVertical*/ true);
    // The axis has no line. Its place is the empty strip from 182 to 190, between the labels that
    // end at 180 and the first column at 200.
    CAxisHypothesis axis{.Side = S_Left, .IsValueAxis = true, .Across = {182, 190}};
    for (const auto& [what, tops, found] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        for (const int top : tops)
            page.AddWord({150, top, 180, top + 10});
        // This word lies within the searched rectangle and ends at 180 like the others, so only
        // its height of 30 pixels, against 10, can keep it out.
        page.AddWord({150, 380, 180, 410}); // much higher: none of them
        const CChartsArea area = ::Test::FindArea(page.Create(), textHeight);
        EXPECT_EQ(ReadNumericScale({area, *chart}, axis, {140, 150, 186, 420}).WordFragments.Size(), found);
    }
}

TEST(BarChartAxes, NamesStandBesideTheirBars)
{
    // The bars lie at 200 to 220, 240 to 260 and 280 to 300, and a fitting name is centered on its
    // bar, as 205 to 215 is on the first. Two rows around one center still belong to one bar and
    // count as two lines. Text at 225 to 235 faces the gap after the first bar, and it makes the
    // whole reading fail, as does a bar without a name.
    const struct {
        const char* what;
        std::vector<CSRect> lines;
        int found;
    } cases[] = {
        {"a name for each", {{130, 205, 190, 215}, {140, 245, 190, 255}, {150, 285, 190, 295}}, 3},
        {"in two rows", {{130, 199, 190, 209}, {130, 211, 190, 221}, {140, 245, 190, 255}, {150, 285, 190, 295}}, 4},
        {"text beside a gap", {{130, 205, 190, 215}, {140, 225, 190, 235}, {140, 245, 190, 255}, {150, 285, 190, 295}},
            0},
        {"none for the second", {{130, 205, 190, 215}, {150, 285, 190, 295}}, 0},
        {"in the bars", {{130, 205, 230, 215}, {140, 245, 240, 255}, {150, 285, 250, 295}}, 0},
    };
    const auto chart = createChart(/*isVertical*/ false);
    // The line ends at x = 200, where the bars begin. Names that run on to 230 and beyond cross it
    // and are refused.
    const CAxisHypothesis axis{.Side = S_Left, .HasLine = true, .Along = {190, 310}, .Across = {198, 200}};
    for (const auto& [what, lines, found] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        for (const CSRect& line : lines)
            page.AddWord(line);
        const CChartsArea area = ::Test::FindArea(page.Create(), textHeight);
        // The rectangle begins at 170, but the names begin at 130 to 150. It is enough that they
        // reach into it, and they are still counted as whole lines.
        EXPECT_EQ(ReadCategoryLabels({area, *chart}, axis, {170, 190, 198, 310}).Lines.Size(), found);
    }
}

TEST(BarChartAxes, TitleStandsBesideOrAboveTheScale)
{
    // The scale text spans 150 to 178 across and begins at y = 195. Vertical text is looked for on
    // its left and level rows above it, and a rule in between cuts off either: the one at 144 to
    // 146 stands between the title and the numbers, the one at 188 to 190 between the row and the
    // scale. Rows are joined to one title, so two of them give 160 to 184.
    const struct {
        const char* what;
        std::vector<CSRect> vertical, lines, rules;
        CSRect title;
    } cases[] = {
        {"vertical text", {{130, 250, 140, 350}}, {}, {}, {130, 250, 140, 350}},
        {"behind a rule", {{130, 250, 140, 350}}, {}, {{144, 180, 146, 420}}, {}},
        {"above", {}, {{150, 160, 230, 170}, {150, 174, 200, 184}}, {}, {150, 160, 230, 184}},
        {"four rows are other text", {},
            {{150, 132, 230, 142}, {150, 146, 230, 156}, {150, 160, 230, 170}, {150, 174, 230, 184}}, {}, {}},
        {"under a rule", {}, {{150, 174, 200, 184}}, {{100, 188, 300, 190}}, {}},
        {"vertical text comes first", {{130, 250, 140, 350}}, {{150, 174, 200, 184}}, {}, {130, 250, 140, 350}},
    };
    const auto chart = createChart(/*isVertical*/ true);
    for (const auto& [what, vertical, lines, rules, title] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        for (const CSRect& line : lines)
            page.AddWord(line);
        for (const CSRect& rect : vertical) {
            // Vertical words are put into their own list by hand, marked as good text and poor
            // punctuation.
            const Vtl::CPtr<CWordFragment> word = new CWordFragment(rect);
            word->TextQuality = CQuality::BestQuality;
            word->PunctuationQuality = CQuality::WorstQuality;
            word->IsVertical = true;
            page.Content->VertWordFragments->Add(word);
        }
        for (const CSRect& rule : rules)
            page.AddRule(rule);
        const CChartsArea area = ::Test::FindArea(page.Create(), textHeight);
        CAxisHypothesis axis{
            .Side = S_Left, .IsValueAxis = true, .HasLine = true, .Along = {200, 400}, .Across = {180, 182}};
        // The title is searched for from this rectangle. The scale needs no words of its own here.
        axis.ScaleText.Rect = {150, 195, 178, 405};
        // An empty rectangle means that no title was found.
        EXPECT_EQ(FindAxisTitle({area, *chart}, axis).Rect, title);
    }
}
