/*
 * Sets a hypothesis that cuts off a strip at one side against one that keeps the whole page, and
 * checks how strongly two signs speak for the cut: a neighbouring page's text in the strip, and a
 * visible edge of the paper. The tests fill in the context objects by hand and then ask one
 * comparator by its name.
 */
#include "Shadows/Test/ComparedPage.h"

namespace Velmora {

static const CSRect wholePage(0, 0, 1000, 600);

TEST(PaperEdges, AnotherPage)
{
    const struct {
        const char* what;
        double vote;
        CSRect kept = {100, 0, 1000, 600}; // by the first
        const char* language = "en";
        int rulesCount = 0; // in the gap between the pages
        CSRect picture = {}, line = {};
    } cases[] = {
        {"cut off", 53}, // as surely as it gets in this language
        {"Chinese", 100, {100, 0, 1000, 600}, "zh"},
        {"cut off for a third", 0, {33, 0, 1000, 600}},
        {"halfway between 5 and 15 rules", 26, {100, 0, 1000, 600}, "en", 10},
        {"a picture across the gap", 0, {100, 0, 1000, 600}, "en", 0, {50, 200, 400, 300}},
        {"a picture in the gap", 53, {100, 0, 1000, 600}, "en", 0, {90, 200, 400, 300}},
        {"a picture below the text of both pages", 53, {100, 0, 1000, 600}, "en", 0, {0, 0, 400, 600}},
        {"a line across the gap", 0, {100, 0, 1000, 600}, "en", 0, {}, {50, 200, 400, 220}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        ::Test::CComparedPage page(test.language);
        CAnotherPageTextKernel& text = page.Objects.AnotherPageTextKernel;
        // A first hypothesis that starts at column 100 cuts off this text whole; one that starts
        // at 33 leaves two thirds of it in.
        text.Rect = {0, 100, 100, 500};
        text.IsLeft = true;
        text.Quality = CQuality::BestQuality;
        // Ten rules leave (15 - 10) / (15 - 5) = half of the vote, 26 instead of 53.
        for (int i = 0; i < test.rulesCount; ++i)
            page.AddRule({100, 20 * i, 300, 20 * i + 2});
        if (!test.picture.IsEmpty())
            page.Objects.PictureLikeObjects.Add({test.picture, CQuality::BestQuality});
        if (!test.line.IsEmpty())
            page.AddWord(test.line);
        EXPECT_EQ(page.Compare("ScoreByAnotherPage", test.kept, wholePage), test.vote);
    }
}

TEST(PaperEdges, VisibleEdge)
{
    const struct {
        const char* what;
        double vote;
        // Seen for 300 of 600 pixels, or at 950 between the cut at 900 and the border at 1000, the
        // edge is worth half of the 50.
        int position = 900;
        CSInterval visible = {0, 600};
        int keptRight = 900; // by the first
    } cases[] = {
        {"along the cut", 50},
        {"seen for half of its length", 25, 900, {300, 600}},
        {"halfway between the cut and the edge of the page", 25, 950},
        {"outside the page that both keep", 0, 900, {0, 600}, 1000},
        {"two pixels wide", 0, 900, {0, 600}, 998},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        ::Test::CComparedPage page;
        page.Objects.BorderHypotheses[S_Right].emplace(
            test.position, wholePage, Vtl::CArray<CSInterval>{test.visible}, /*isVertical*/ true);
        EXPECT_EQ(page.Compare("ScoreByExplicitPageBorder", {0, 0, test.keptRight, 600}, wholePage), test.vote);
    }

    ::Test::CComparedPage page;
    // The left side is measured from the other border: 50 lies halfway between 0 and the cut at
    // 100, so this is 25 again.
    page.Objects.BorderHypotheses[S_Left].emplace(
        50, wholePage, Vtl::CArray<CSInterval>{{0, 600}}, /*isVertical*/ true);
    EXPECT_EQ(page.Compare("ScoreByExplicitPageBorder", {100, 0, 1000, 600}, wholePage), 25);
}

}
