/*
 * Checks the scores for charts and handwriting, aspect by aspect. Each case starts from one object
 * with fixed qualities, lets a small function add whatever should change the verdict, and compares
 * a smaller kept rectangle with the whole page. Cutting a chart is a loss and scores below 0,
 * while leaving out handwriting taken for noise is a gain and scores above 0. Areas are in square
 * inches of 100 x 100 pixels, so objects of one square inch make the score equal to the aspect's
 * own factor.
 */
#include "Charts/GraphicChart.h"
#include "Shadows/Test/ComparedPage.h"

namespace Velmora {

using ::Test::CComparedPage;
static const CSRect wholePage(0, 0, 1000, 600);

static Vtl::CPtr<const CChart> makeChart(const CSRect& rect, int quality)
{
    const Vtl::CPtr<CChart> chart = new CGraphicChart;
    chart->SetRect(rect);
    chart->SetQuality(CQuality(quality));
    return chart;
}

// One square inch of a chart is cut off.
TEST(DrawnObjects, Charts)
{
    const CSRect rect(500, 100, 700, 200);
    const struct {
        const char* what;
        const char* aspect;
        double score;
        // Has to repeat the rectangle above, as a local struct can't use the function's variables
        // in its initializers. If the two differed, the default cases would be cut at column 700
        // instead of 600.
        CSRect chart = {500, 100, 700, 200};
        std::function<void(CComparedPage&)> add = [](CComparedPage&) {};
    } cases[] = {
        {"halfway between no chart and a sure one", "ByChartQuality", -0.5},
        {"no rules", "Combined", 0},
        {"with axes", "Combined", -0.5, rect,
            [](auto& page) {
                page.AddRule({500, 198, 700, 200});
                page.AddRule({500, 100, 502, 200});
            }},
        {"only ticks", "BySeparatorsAbsence", 0, rect,
            [](auto& page) {
                page.AddRule({500, 198, 700, 200});
            }},
        {"as large as the page", "ByHugeSize", 0, wholePage},
        {"four times as long as high", "ByElongation", -341. / 1024, {400, 100, 800, 200},
            [](auto& page) {
                // This second chart ends at column 600, and the cut is at 700 here.
                page.Objects.Charts.Add(makeChart({0, 0, 600, 100}, 1024));
            }}, // nothing of this one is cut
        {"a dark area reaches in", "ByDividedInvertedZone", 0, rect,
            [](auto& page) {
                page.AddInvertedZone({600, 0, 900, 600});
            }},
        {"only by the height of the text", "ByDividedInvertedZone", -1, rect,
            [](auto& page) {
                // Reaches 20 pixels into the chart, exactly one text height, which is not enough
                // to excuse the cut. The zone before reaches in by 100.
                page.AddInvertedZone({680, 0, 900, 600});
            }},
        {"a part of a drawing", "ByPictureOverlap", 0, rect,
            [](auto& page) {
                page.Add({400, 50, 800, 300}, 101);
            }},
        {"a line of text reaches in", "ByTextCut", 0, rect,
            [](auto& page) {
                page.AddWord({400, 140, 600, 160});
            }},
        {"its title", "ByTextCut", -1, rect,
            [](auto& page) {
                // Sticks out of the chart by only 20 pixels on either side, so it belongs to the
                // chart, unlike the line before that begins 100 pixels ahead of it.
                page.AddWord({480, 140, 720, 160});
            }},
    };
    for (const auto& [what, aspect, score, chart, add] : cases) {
        SCOPED_TRACE(what);
        CComparedPage page;
        page.Objects.Charts.Add(makeChart(chart, 614));
        add(page);
        // The long chart spans the columns 400 to 800, so a cut at 700 takes 100 x 100 pixels from
        // it, the same square inch that 600 takes from the usual one.
        const CSRect kept(0, 0, chart == rect ? 600 : 700, 600);
        EXPECT_EQ(page.Compare(std::string("ScoreByCharts") + aspect, kept, wholePage), score);
    }
}

// One square inch of handwriting, which only the second hypothesis keeps.
TEST(DrawnObjects, Handwriting)
{
    const CSRect rect(100, 100, 200, 200);
    // The combined score is the product of the first two: 0.5 * 0.75 = 0.375.
    const struct {
        const char* what;
        const char* aspect;
        double score;
        CSRect place = {100, 100, 200, 200};
        std::function<void(CComparedPage&)> add = [](CComparedPage&) {};
    } cases[] = {
        {"half sure that it is no picture", "ByVsPictureQuality", 0.5},
        {"and no print", "ByVsTextQuality", 0.75},
        {"", "Combined", 0.375},
        {"in a chart", "ByHWObjectInsideChart", 0, rect,
            [](auto& page) {
                // This chart has four times the area of the handwriting, the next one only twice,
                // and that one doesn't count as containing it.
                page.Objects.Charts.Add(makeChart({50, 50, 250, 250}, 921));
            }},
        {"in one that is hardly larger", "ByHWObjectInsideChart", 1, rect,
            [](auto& page) {
                page.Objects.Charts.Add(makeChart({100, 100, 200, 300}, 921));
            }},
        {"half on a texture", "ByIntersectionWithTexture", 0.5, rect,
            [](auto& page) {
                // The texture begins at column 150, the middle of the handwriting, so half of the
                // score is left.
                page.Content->TextureAreas->Add(new CTextureArea({150, 0, 250, 300}));
            }},
        {"around half a word", "ByTextContaining", 0.5, rect,
            [](auto& page) {
                page.AddWord({150, 140, 250, 160});
            }},
        // An eighth of it, which has a fifth of a square inch.
        {"a part of a line", "ByBeingTextPart", 0.125 * 0.2, {100, 100, 200, 120},
            [](auto& page) {
                page.AddWord({100, 100, 900, 120});
            }},
        {"half as high as the page", "BySize", 0, {100, 100, 200, 400}},
    };
    for (const auto& [what, aspect, score, place, add] : cases) {
        // The aspect is part of the trace because one case has no description of its own.
        SCOPED_TRACE(std::string(what) + aspect);
        CComparedPage page;
        CWordFragment strokes(place);
        // The ink has to be set before the handwritten text is made from these strokes.
        strokes.RasterInfo = page.SolidInk(place);
        CHandwrittenText text(strokes, /*isSeed*/ true);
        text.VsTextQuality = CQuality(768);
        text.VsPictureQuality = CQuality(512);
        page.Objects.HandwrittenTexts.Add(text);
        add(page);
        EXPECT_DOUBLE_EQ(
            page.Compare(std::string("ScoreByNoiseHWText") + aspect, {300, 0, 1000, 600}, wholePage), score);
    }
}

}
