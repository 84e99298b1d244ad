/*
 * Follows titles from the area searched for them to the sets that are offered as readings. Printed
 * pages show which sets are formed and how the body is trimmed, and both take the same path: the
 * area, then the titles found in it, then the sets. The last test needs no printing and works out
 * how much the titles weigh against the body.
 */
#include "RunningTitles/RunningTitlesSet.h"

#include "PageModels/Test/PrintedPage.h"
#include "RunningTitles/Test/ReadTitles.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;

TEST(RunningTitlesSet, DoubtfulHeadersMayBeLeftOut)
{
    const auto form = [](const std::function<void(CCanvas&)>& drawHeader) {
        CCanvas canvas(550, 600, 150);
        canvas.DrawColumn(100, 450, 110, 28, 13);
        canvas.DrawText(270, 520, "17");
        drawHeader(canvas);
        std::vector<std::string> sets;
        const CDocumentModelContext context = ::Test::MakeContext(canvas);
        const CRunningTitlesArea area = CreateRunningTitlesArea(context);
        // Each set becomes two digits, the headers and then the footers, in the order in which the
        // sets are offered.
        for (const CRunningTitlesSet& set : FormRunningTitlesSets(context, area, FindRunningTitles(context, area)))
            sets.push_back(std::to_string(set.Titles[S_Top].Size()) + std::to_string(set.Titles[S_Bottom].Size()));
        return sets;
    };
    using CSets = std::vector<std::string>;
    EXPECT_EQ(form([](CCanvas&) {}), CSets({"01"}));
    EXPECT_EQ(form([](CCanvas& page) { page.DrawText(100, 60, "A chapter of this book"); }), CSets({"11"}));
    // The header in two lines is the doubtful one: the set with it comes first, then one without
    // it. The page number stays in both.
    EXPECT_EQ(form([](CCanvas& page) {
        page.DrawText(100, 50, "A chapter of this book");
        page.DrawText(100, 62, "and another line of its title");
    }),
        CSets({"11", "01"}));
}

// At the left the page is cut 10 points from its text, at 150 dpi.
TEST(RunningTitlesSet, OnlyEmptyMarginsAreTrimmed)
{
    const auto getBodyLeft = [](double ruleEnd) {
        CCanvas canvas(550, 600, 150);
        canvas.DrawColumn(100, 450, 110, 28, 13);
        canvas.DrawText(270, 520, "17");
        // The region begins at pixel 188, or about point 90. A rule that ends at point 85 stays
        // outside, and the body is trimmed to the text near pixel 208. One that ends at 95 is
        // inside, so the body keeps the edge of the region.
        canvas.Fill(30, 300, ruleEnd, 301);
        CDocumentModelContext context = ::Test::MakeContext(canvas);
        context.SetRegion(Image::CreateRegion({188, 0, 1146, 1250}));
        const CRunningTitlesArea area = CreateRunningTitlesArea(context);
        const auto sets = FormRunningTitlesSets(context, area, FindRunningTitles(context, area));
        // Without a set there is no front to ask, and -1 can't be mistaken for an edge.
        return sets.empty() ? -1 : static_cast<int>(sets.front().Body->GetBoundingRect().left);
    };
    EXPECT_NEAR(getBodyLeft(85), 207, 2) << "the rule ends before";
    EXPECT_EQ(getBodyLeft(95), 188) << "the rule reaches in";
}

TEST(RunningTitlesSet, LargerTitlesCountMore)
{
    const auto page = ::Test::CreateBlankPage();
    // With the best quality for the titles and the worst for the body, the result is the share of
    // the titles. They weigh 1/8 plus their height over that of the body, at most 1/4, against 1
    // for the body. For 50 of 800 pixels that is 1/8 + 1/16 = 3/16, a share of 3/19, and 1024 * 3
    // / 19 = 161.
    const auto combine = [&](const Vtl::CArray<CSRect>& header) {
        CRunningTitlesSet set;
        if (!header.empty())
            set.Titles[S_Top] = {::Test::MakeReadTitle(page, S_Top, header)};
        set.Body = Image::CreateRegion({0, 200, 1000, 1000});
        return set.CombineQualities(CQuality::BestQuality, CQuality::WorstQuality);
    };
    EXPECT_EQ(combine({}), 113) << "a ninth";
    EXPECT_EQ(combine({{0, 0, 500, 50}}), 161) << "a sixteenth of the height: 3 parts of 19";
    // The height is 200 / 800 = 1/4, which alone reaches the limit, so the share is (1/4) / (5/4)
    // = 1/5.
    EXPECT_EQ(combine({{0, 0, 500, 200}}), 204) << "a fifth at most";
}
