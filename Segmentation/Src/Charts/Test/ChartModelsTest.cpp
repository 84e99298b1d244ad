/*
 * Checks what chart models keep when texts, axes, bars and shapes are added or merged. Adding
 * extends the chart's rectangle and drops duplicates, merging takes things over from the other
 * chart, and axes that do not fit raise an error. A flow chart first collects its objects and
 * texts, and FinishObjects then hands them to the shapes in which they lie.
 */
#include "Charts/Bars/BarChart.h"
#include "Charts/FlowChart.h"
#include "Charts/GraphicChart.h"
#include "Toolset/Test/PlacedPage.h"
#include "Toolset/Test/ThrownError.h"

namespace Velmora {

// The direction follows from the side and not from the rectangle, so an axis made for one side can
// be offered to another to provoke an error.
static CChartAxis createAxis(TSide side, const CSRect& rect)
{
    CChartAxis axis;
    axis.Rect = rect;
    axis.IsVertical = IsVerticalSide(side);
    return axis;
}

TEST(Chart, KeepsOneTextOfEachRectangle)
{
    ::Test::CPlacedPage page;
    const CSRect place(100, 100, 200, 120);
    const Vtl::CPtr<const CLineFragment> line = new CLineFragment(page.AddWord(place));
    CGraphicChart chart;
    // There is no text yet, which -1 reports.
    EXPECT_EQ(chart.GetTextHeight(), -1);
    EXPECT_TRUE(chart.AddLine(line));
    EXPECT_FALSE(chart.AddLine(line));
    // This is a new word, but the rectangle decides, so it is refused like the repeated line.
    EXPECT_FALSE(chart.AddTextLine(page.AddWord(place)));
    EXPECT_TRUE(chart.AddTextLine(page.AddWord({50, 100, 80, 110})));

    CGraphicChart other;
    other.AddTextLine(page.AddWord(place));
    other.AddTextLine(page.AddWord({300, 100, 350, 120}));
    chart.Merge(other);
    EXPECT_EQ(::Test::RectsOfAll(chart.GetTextBlocks()),
        (std::vector<CSRect>{{50, 100, 80, 110}, place, {300, 100, 350, 120}}));
    EXPECT_EQ(chart.GetRect(), CSRect(50, 100, 350, 120));
    // The heights are 10, 20 and 20, so the answer is neither the smallest nor the mean.
    EXPECT_EQ(chart.GetTextHeight(), 20);
    // Merging empties the other chart of its texts, even of the one that was a duplicate.
    EXPECT_TRUE(other.GetTextBlocks().empty());
}

TEST(Chart, AxisTextHoldsNoWordOfItsLines)
{
    ::Test::CPlacedPage page;
    const auto word = page.AddWord({100, 100, 200, 120});
    const Vtl::CPtr<const CLineFragment> line = new CLineFragment(word);
    CChartAxisText text;
    // The word comes both before and after its line, so AddLine has to remove it and the second
    // AddWordFragment has to ignore it.
    text.AddWordFragment(word);
    text.AddLine(line);
    text.AddWordFragment(word);
    EXPECT_TRUE(text.WordFragments.empty());
    EXPECT_EQ(text.Lines.Size(), 1);
}

TEST(GraphicChart, MergingKeepsTheLongerAxis)
{
    // Length is measured along the axis: 120 pixels for high against 80 for low. Of the top axes
    // below, 200 beats 150 although the shorter one is thicker.
    const CSRect low(100, 200, 103, 280), high(90, 180, 92, 300);
    CGraphicChart chart, other;
    chart.SetAxis(S_Left, createAxis(S_Left, low));
    chart.SetAxis(S_Top, createAxis(S_Top, {100, 200, 300, 203}));
    other.SetAxis(S_Left, createAxis(S_Left, high));
    other.SetAxis(S_Top, createAxis(S_Top, {100, 200, 250, 210}));
    other.SetAxis(S_Bottom, createAxis(S_Bottom, {100, 300, 300, 303}));
    chart.Merge(other);
    EXPECT_EQ(chart.GetAxes()[S_Left].Rect, high);
    EXPECT_EQ(chart.GetAxes()[S_Top].Rect.Width(), 200);
    EXPECT_TRUE(chart.GetAxes()[S_Bottom].IsPresent());
    // The left and the bottom axis have moved to the chart. The axis that was replaced is not
    // handed back.
    EXPECT_EQ(other.GetAxes().CountAxes(), 1);

    // Unlike Merge, SetAxis never replaces an axis, not even by a shorter or longer one.
    EXPECT_NE(ThrownError([&] { chart.SetAxis(S_Left, createAxis(S_Left, low)); }), "") << "it has one";
    EXPECT_NE(ThrownError([&] { other.SetAxis(S_Right, createAxis(S_Top, low)); }), "") << "it runs across";
}

TEST(BarChart, AxesBringTheirTexts)
{
    ::Test::CPlacedPage page;
    CChartAxes axes;
    CChartAxis axis = createAxis(S_Left, {100, 100, 103, 300});
    axis.ScaleText.AddWordFragment(page.AddWord({70, 100, 90, 110}));
    axes.SetAxis(S_Left, axis);

    CBarChart chart(/*isHorizontal*/ true, /*growsForward*/ true, 103);
    EXPECT_NE(ThrownError([&] { chart.SetAxes({}); }), "") << "there is none";
    chart.SetAxes(axes);
    EXPECT_EQ(chart.GetTextBlocks().Size(), 1);
    // The rectangle joins the axis with its scale text, which starts at 70.
    EXPECT_EQ(chart.GetRect(), CSRect(70, 100, 103, 300));
    // The bars run horizontally, so the vertical axis at their base names categories and a value
    // axis would have to run across.
    EXPECT_TRUE(chart.HasCategoryAxis() && !chart.HasValueAxis());

    chart.AddBars({{103, 200, 300, 220}, {103, 150, 200, 170}});
    // The bar at 200 was added first, but horizontal bars are kept from top to bottom.
    EXPECT_EQ(chart.GetBars()[0].top, 150);
}

TEST(FlowChart, EveryThingGoesIntoTheShapeThatItLiesIn)
{
    ::Test::CPlacedPage page;
    CFlowChart chart, other;
    chart.AddElement(CSeparatorsBox{{100, 100, 700, 500}, {}}); // around the whole chart
    chart.AddElement(CSeparatorsBox{{150, 150, 300, 250}, {}});
    other.AddElement(CSeparatorsBox{{150, 150, 300, 250}, {}});
    other.AddElement(CSeparatorsBox{{150, 350, 310, 450}, {}});
    // Both charts have the box at (150, 150), which is kept once: two and two make three.
    chart.Merge(other);
    EXPECT_EQ(chart.GetElements().Size(), 3);

    // The arrow runs from the lower edge of one box to the upper edge of the other and lies in
    // neither, while the sign lies in the upper box.
    const auto arrow = page.Add({220, 250, 230, 350}, 0), sign = page.Add({160, 160, 170, 170}, 0);
    // This rule sticks out of the upper box by 2 pixels, yet it must go to that box as part of its
    // border.
    const CBlackSeparator edge({150, 148, 300, 151}, /*isVertical*/ false, CQuality::BestQuality);
    chart.AddObjects(Vtl::CArray<const CWordFragment*>{arrow, sign});
    chart.AddObject(&edge);
    chart.AddTextLine(page.AddWord({180, 190, 280, 210}));
    chart.AddTextLine(page.AddWord({400, 190, 500, 210}));
    CAdditionalTextBlocks texts;
    for (const auto& block : chart.GetTextBlocks())
        texts.emplace_back(new CAdditionalTextBlock(*block));
    // The texts are exchanged for copies before the end, so FinishObjects must work with the
    // blocks the chart holds at that time.
    chart.SetTextBlocks(std::move(texts));
    chart.FinishObjects();

    // The box around the whole chart is dropped. Otherwise it would swallow the arrow and the
    // second text, which have to stay with the chart itself.
    ASSERT_EQ(chart.GetElements().Size(), 2);
    const CFlowChartElement& upper = *chart.GetElements()[0]; // the smaller one
    EXPECT_EQ(upper.GetRect().top, 150);
    EXPECT_EQ(upper.GetTexts().Size(), 1);
    EXPECT_EQ(upper.GetObjects<CWordFragment>().Size(), 1);
    EXPECT_EQ(::Test::RectsOfAll(chart.GetObjects<CWordFragment>()), std::vector{arrow->GetRect()});
    EXPECT_TRUE(chart.GetObjects<CBlackSeparator>().IsEmpty());
    EXPECT_EQ(chart.GetTextBlocks().Size(), 1);
}

}
