/*
 * Checks how layouts, each an alignment with edges, centre and indents, are derived from where
 * lines begin and end. The tests go from statistics of the lines to the layouts of one stack, then
 * to hypotheses, which also draw on layouts of the page. stackLines makes the input, and describe
 * turns a layout into text to compare.
 */
#include "Text/Paragraphs/Hypotheses.h"

#include "Text/Test/TextLines.h"

#include <gtest/gtest.h>

namespace Velmora::Paragraphs {

namespace {

constexpr int resolution = 100; // up to four lines may miss an edge by 6 pixels

// 10 pixels high and 10 apart.
CLineObjects stackLines(const CIntervals& extents)
{
    Vtl::CArray<CSRect> rects;
    for (const auto& [left, right] : extents)
        rects.Add({left, 20 * rects.Size(), right, 20 * rects.Size() + 10});
    return ::Test::MakeLines(*::Test::CreateBlankPage(), rects);
}

// The alignment, left, centre and right, then the indents: "left 0 150 300 +20".
std::string describe(const CTextLayout& layout)
{
    // Indexed by the value of the alignment, so the order must follow TTextAlignment.
    const char* const alignments[] = {"none", "left", "right", "justified", "centred"};
    std::ostringstream text;
    text << alignments[layout.Alignment] << ' ' << layout.Left << ' ' << layout.Center << ' ' << layout.Right;
    for (const int indent : layout.Indents)
        text << ' ' << std::showpos << indent;
    return text.str();
}

CTextLayout makeLayout(TTextAlignment alignment, int left, int right, Vtl::CArray<int> indents = {})
{
    return {10, 10, alignment, left, right, (left + right) / 2, std::move(indents)};
}

TEST(TextLayout, StatisticsAreThoseOfTheLowerThird)
{
    // Sorted, the heights are 10, 12, 20, 30 and the gaps -5, 7, 25. A third of four and of three,
    // rounded down, is index 1, hence 12 and 7. The edges are the outermost ones.
    const auto lines = ::Test::MakeLines(
        *::Test::CreateBlankPage(), {{50, 0, 200, 30}, {20, 25, 100, 35}, {30, 60, 300, 80}, {30, 87, 90, 99}});
    const CLinesStatistics all = CalculateLinesStatistics(lines);
    EXPECT_EQ(std::tuple(all.LineHeight, all.LineGap, all.Left, all.Right), std::tuple(12, 7, 20, 300));
    EXPECT_EQ(CalculateLinesStatistics(CLineSpan(lines).first(1)).LineGap, -1);
    // The gap is 25 - 30 = -5, but the result is raised to 1, which keeps it apart from the -1 of
    // a lone line.
    EXPECT_EQ(CalculateLinesStatistics(CLineSpan(lines).first(2)).LineGap, 1) << "overlapping lines";
}

TEST(TextLayout, BuildTextLayouts)
{
    const struct {
        const char* what;
        CIntervals lines;
        std::vector<std::string> layouts;
    } cases[] = {
        {"one line", {{10, 110}}, {"none 10 60 110"}},
        {"two lines make no right edge", {{0, 300}, {0, 300}}, {"left 0 150 300", "centred 0 150 300"}},
        {"just within the tolerance", {{0, 300}, {6, 200}}, {"left 6 153 300"}},
        {"just beyond it", {{0, 300}, {7, 200}}, {"none 0 150 300"}},
        {"justified with a first line", {{20, 300}, {0, 300}, {0, 300}, {0, 100}}, {"justified 0 150 300 +20"}},
        {"eight line heights are no indent", {{0, 400}, {0, 300}, {80, 200}}, {"left 0 200 400"}},
        {"nor is one", {{0, 400}, {0, 300}, {10, 200}}, {"left 0 200 400"}},
        {"hanging", {{10, 300}, {40, 200}, {40, 260}}, {"left 40 170 300 -30"}},
        {"two left edges, the stronger first", {{0, 300}, {30, 200}, {30, 240}, {0, 100}, {30, 280}},
            {"left 30 165 300 -30", "left 0 150 300 +30"}},
        {"right", {{0, 300}, {100, 301}, {200, 302}}, {"right 0 150 301"}},
        {"centred", {{0, 300}, {50, 250}, {100, 202}}, {"centred 0 150 300"}},
        {"a centre that is stronger than both edges", {{0, 300}, {0, 300}, {0, 300}, {50, 250}},
            {"justified 0 150 300 +50", "centred 0 150 300"}},
        {"one left edge beyond the right edge", {{0, 100}, {0, 100}, {0, 100}, {200, 300}, {200, 400}},
            {"justified 0 50 100"}},
        {"the only left edge beyond it", {{0, 100}, {30, 100}, {60, 100}, {200, 300}, {200, 400}}, {"none 0 200 400"}},
    };
    for (const auto& [what, extents, expected] : cases) {
        const CLineObjects lines = stackLines(extents);
        std::vector<std::string> layouts;
        for (const CTextLayout& layout : BuildTextLayouts(lines, CalculateLinesStatistics(lines), resolution))
            layouts.push_back(describe(layout));
        EXPECT_EQ(layouts, expected) << what;
    }
}

TEST(ParagraphsHypotheses, RangeLearnsFromThePage)
{
    // The right ends are the same, so only the left edge differs. On a page with edge 0 and indent
    // 30, setIn keeps its own edge 30, and the page's edge turns into an indent of 0 - 30 = -30.
    const CIntervals ragged = {{0, 300}, {0, 200}, {0, 250}}, setIn = {{30, 300}, {30, 200}, {30, 250}};
    const struct {
        const char* what;
        CTextLayout page;
        CIntervals lines;
        const char* layout;
    } cases[] = {
        {"two lines take the page's layout", makeLayout(TA_Right, 0, 400), {{0, 300}, {0, 200}}, "right 0 200 400"},
        {"unless it has none", makeLayout(TA_Undefined, 0, 400), {{0, 300}, {0, 200}}, "left 0 150 300"},
        {"the page's indents", makeLayout(TA_Left, 0, 400, {30}), ragged, "left 0 150 300 +30"},
        {"the page's edge", makeLayout(TA_Left, 0, 400, {30}), setIn, "left 30 165 300 -30"},
        {"its own indents come first", makeLayout(TA_Left, 0, 400, {50}), {{20, 300}, {0, 200}, {0, 250}},
            "left 0 150 300 +20"},
        {"lines that don't fit", makeLayout(TA_Left, 0, 400, {20}), setIn, "left 30 165 300"},
        {"the page's alignment", makeLayout(TA_Left, 0, 400, {30}), {{0, 300}, {15, 200}, {30, 150}},
            "left 0 150 300 +30"},
        {"nothing from a centred page", makeLayout(TA_Center, 0, 330), {{30, 300}, {30, 300}, {30, 300}},
            "justified 30 165 300"},
    };
    for (const auto& [what, page, extents, layout] : cases) {
        const CLineObjects lines = stackLines(extents);
        const CParagraphsHypotheses found = GenerateParagraphsHypotheses({page}, {{lines}}, resolution);
        ASSERT_EQ(found.Clusters.Size(), 1) << what;
        EXPECT_EQ(describe(found.Clusters[0].Layout), layout) << what;
    }
}

TEST(ParagraphsHypotheses, CombinationsAreLimitedAndShareTheirClusters)
{
    const CLineObjects lines = stackLines({{0, 700}, {0, 600}, {100, 900}, {100, 400}, {200, 240}, {200, 980}});
    const CLineRanges ranges(5, {lines}); // of three layouts each
    const auto [clusters, hypotheses] = GenerateParagraphsHypotheses(
        {makeLayout(TA_Undefined, 0, 980), makeLayout(TA_Right, 0, 980)}, ranges, resolution);

    // Free choice would give 3 to the power of 5 = 243 combinations. The first three ranges keep
    // all three layouts and the last two just one, which makes 27 for each layout of the page.
    EXPECT_EQ(clusters.Size(), 3 + 3 + 3 + 1 + 1);
    ASSERT_EQ(hypotheses.Size(), 2 * 27);
    const auto leftsOf = [&](int hypothesis) {
        std::vector<int> lefts;
        for (const int cluster : hypotheses[hypothesis].Clusters) {
            // EXPECT, because ASSERT returns without a value and wouldn't compile in this lambda.
            // Clusters must come in the order of their ranges.
            EXPECT_EQ(clusters[cluster].Range, std::ssize(lefts));
            lefts.push_back(clusters[cluster].Layout.Left);
        }
        return lefts;
    };
    EXPECT_EQ(leftsOf(0), (std::vector{0, 0, 0, 0, 0}));
    EXPECT_EQ(leftsOf(1), (std::vector{200, 0, 0, 0, 0}));
    // The first range changes fastest, and its layouts come in the order 0, 200, 100. So 5 = 2 + 1
    // * 3 picks 100 for the first range and 200 for the second.
    EXPECT_EQ(leftsOf(5), (std::vector{100, 200, 0, 0, 0}));
    EXPECT_EQ(leftsOf(26), (std::vector{100, 100, 100, 0, 0}));
    // The second layout of the page starts at 27 and repeats the same combinations, with the same
    // cluster indices instead of new clusters.
    EXPECT_EQ(hypotheses[27 + 5].Clusters, hypotheses[5].Clusters);
    EXPECT_EQ(hypotheses[27].Layout.Alignment, TA_Right);
}

}

}
