/*
 * Stores the result of one search and asks the cache about other regions, types and pages. A part
 * of the searched region gets the charts that lie inside it, provided that it cuts none of the
 * rectangles the search considered. In other cases there is no answer, which is not the same as an
 * answer without charts.
 */
#include "Charts/ChartsCache.h"

#include "Charts/GraphicChart.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

TEST(ChartsCache, AnswersForPartsThatCutNothing)
{
    const CPagePtr page = ::Test::CPlacedPage().Create();
    const CSRect rects[] = {{10, 10, 100, 100}, {200, 200, 400, 400}}, rejected(300, 10, 400, 100);
    CFoundCharts found;
    for (const CSRect& rect : rects) {
        found.Charts.Add(new CGraphicChart);
        found.Charts.back()->SetRect(rect);
        found.HypothesisRects.Add(rect);
    }
    // No chart came of this rectangle, but a region that cuts it might be judged differently, so
    // the cache has to know it.
    found.HypothesisRects.Add(rejected);
    CChartsCache cache;
    cache.Create();
    cache.Add({Image::CreateRegion({0, 0, 500, 500}), page, {CT_Flow, CT_Graphic}}, found);

    const struct {
        const char* what;
        CSRect region;
        // An empty optional means that the cache cannot tell, while CCharts() means that there are
        // surely none. The region (0, 0, 350, 150) holds the first chart whole, but cuts the
        // rejected rectangle at 350 and so gets no answer.
        std::optional<CCharts> charts;
        Vtl::CEnumSet<TChartType> types = {CT_Flow, CT_Graphic};
        // Null stands for the page that was searched.
        CPagePtr page = nullptr;
    } cases[] = {
        {"the same region", {0, 0, 500, 500}, found.Charts},
        {"a part with one chart", {0, 0, 200, 500}, CCharts{found.Charts[0]}},
        {"a part without any", {100, 100, 200, 200}, CCharts()},
        {"a part that cuts a chart", {0, 0, 500, 300}, {}},
        {"one that cuts what was rejected", {0, 0, 350, 150}, {}},
        {"a larger region", {0, 0, 501, 500}, {}},
        {"other types of charts", {0, 0, 500, 500}, {}, CT_Flow},
        {"another page", {0, 0, 500, 500}, {}, {CT_Flow, CT_Graphic}, ::Test::CPlacedPage().Create()},
    };
    for (const auto& [what, region, charts, types, otherPage] : cases) {
        SCOPED_TRACE(what);
        EXPECT_TRUE(cache.Find({Image::CreateRegion(region), otherPage ? otherPage : page, types}) == charts);
    }
}
