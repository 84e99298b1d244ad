/*
 * Checks what the base class of the extractors does with hypotheses: it rates them, drops those
 * that are weak or overlap better ones, merges and grows them. A scripted subclass supplies the
 * hypotheses and their qualities, so the results depend on the base class and not on any search.
 * The last test looks at the lists of drawings by size that the base class prepares.
 */
#include "Charts/SpecialChartsExtractor.h"

#include "Charts/GraphicChart.h"
#include "Toolset/Test/LanguageSettings.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

struct CHypothesis {
    CSRect Rect;
    int Quality;
};

// Proposes given charts, whose qualities are known.
class CScriptedExtractor : public CSpecialChartsExtractor {
public:
    CScriptedExtractor(const CChartsArea& area, const std::vector<CHypothesis>& hypotheses, bool canMerge = false)
        : CSpecialChartsExtractor(area), hypotheses(hypotheses), canMerge(canMerge)
    {
    }

private:
    void FindChartHypotheses() override
    {
        for (const CHypothesis& hypothesis : hypotheses) {
            charts.Add(new CGraphicChart);
            charts.back()->SetRect(hypothesis.Rect);
        }
    }
    bool CanMergeCharts(const CChart& first, const CChart& second) const override
    {
        return canMerge && CSpecialChartsExtractor::CanMergeCharts(first, second);
    }
    // The quality is looked up by rectangle. A chart that was merged or has grown matches no entry
    // and gets the best quality, so it survives even if its parts were rated 0.
    CQuality CalculateChartQuality(const CChart& chart) const override
    {
        const auto known = std::ranges::find(hypotheses, chart.GetRect(), &CHypothesis::Rect);
        return known != hypotheses.end() ? CQuality(known->Quality) : CQuality::BestQuality;
    }

    // A copy, since a test may pass a temporary list and use the extractor after that is gone.
    const std::vector<CHypothesis> hypotheses;
    const bool canMerge;
};

}

TEST(SpecialChartsExtractor, KeepsGoodChartsThatDontOverlap)
{
    // The first three overlap each other, d stands alone.
    const CSRect a(100, 100, 300, 200), b(200, 100, 500, 200), c(250, 150, 350, 300), d(600, 100, 800, 200);
    // The limits are met to the point: 594 is enough and 593 is not, in Arabic 341 and 340. Charts
    // come out with the best first, whatever the order of the hypotheses.
    const struct {
        const char* what;
        std::vector<CHypothesis> hypotheses;
        std::vector<CSRect> found;
        const char* language = "en";
    } cases[] = {
        {"the best of three", {{a, 700}, {b, 900}, {c, 600}}, {b}},
        {"the best first", {{a, 700}, {d, 800}}, {d, a}},
        {"just good enough", {{a, 594}, {d, 593}}, {a}},
        {"in Arabic less is asked", {{a, 341}, {d, 340}}, {a}, "ar"},
    };
    for (const auto& [what, hypotheses, found, language] : cases) {
        SCOPED_TRACE(what);
        ::Test::CPlacedPage page;
        page.Language->Languages = {language};
        const CFoundCharts result = CScriptedExtractor({page.Region, page.Create(), nullptr, 20}, hypotheses).Extract();
        EXPECT_EQ(::Test::RectsOfAll(result.Charts), found);
        // Rejected hypotheses are reported too.
        EXPECT_EQ(result.HypothesisRects.size(), hypotheses.size());
    }
}

// The rule touches neither of the two hypotheses, but the chart that they make.
TEST(SpecialChartsExtractor, MergedChartsGrowAgain)
{
    ::Test::CPlacedPage page;
    // It starts at x = 250, to the right of the first hypothesis, and ends at y = 122, above the
    // second. Both together reach from (100, 100) to (300, 300), which the rule crosses, and so
    // the chart grows to x = 400.
    page.AddRule({250, 120, 400, 122});
    const CFoundCharts found = CScriptedExtractor({page.Region, page.Create(), nullptr, 20},
        {{{100, 100, 200, 200}, 0}, {{190, 190, 300, 300}, 0}}, /*canMerge*/ true)
                                   .Extract();
    ASSERT_EQ(found.Charts.Size(), 1);
    EXPECT_EQ(found.Charts[0]->GetRect(), CSRect(100, 100, 400, 300));
}

TEST(SpecialChartsExtractor, SortsDrawingsBySize)
{
    // Makes the two lists of the base class public for the test. They are read without a call of
    // Extract, so the constructor has to fill them.
    class CWithComponents : public CScriptedExtractor {
    public:
        using CScriptedExtractor::CScriptedExtractor;
        using CSpecialChartsExtractor::bigComponents, CSpecialChartsExtractor::mediumComponents;
    };
    ::Test::CPlacedPage page;
    const CSRect big(100, 100, 260, 400), medium(300, 100, 360, 400);
    // The widths are 160, 60, 59 and 161 pixels. 60 is just enough for a medium one. The last is
    // wider than the big one and still in neither list, so width alone doesn't decide.
    for (const CSRect& rect : {big, medium, CSRect(400, 100, 459, 400), CSRect(840, 100, 1001, 400)})
        page.Content->DrawnComponents->Add(new CRasterComponent(rect));
    const CWithComponents extractor({page.Region, page.Create(), nullptr, 20}, {});
    EXPECT_EQ(::Test::RectsOfAll(extractor.bigComponents), std::vector{big});
    EXPECT_EQ(::Test::RectsOfAll(extractor.mediumComponents), std::vector{medium});
}
