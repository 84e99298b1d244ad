/*
 * Judges titles together with the body they leave over: first how well the two fit in distance,
 * size and rules, then whether the reading is sure enough to be taken as it is. Both tests build
 * the same kind of page, with one header set and a body whose line height and gap are fixed, so
 * that the expected numbers can be worked out from the rectangles.
 */
#include "RunningTitles/RunningTitlesFit.h"

#include "Models/Test/ScriptedGenerator.h"
#include "RunningTitles/Test/ReadTitles.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

#include <functional>

using namespace Velmora;
using Test::CPlacedPage;

namespace {

// One text with lines of 20 pixels and as much white between them.
class CBody final : public CTextInstance {
public:
    using CTextInstance::CTextInstance;
    // With both fixed at 20, distances in the cases can be counted in lines whatever is drawn on
    // the page.
    int GetMeanLineHeight() const override { return 20; }
    int GetMeanLineGap() const override { return 20; }
};

struct CReadPage {
    CReadPage(const CPlacedPage& page, const Vtl::CArray<CSRect>& headerLines, const CSRect& bodyRect)
    {
        // The context has to be filled first, since the titles are made from its page objects and
        // the generator is started on it. The body in turn needs the generator and the region in
        // the set.
        Context.PageObjects = page.Create();
        Context.SetRegion(page.Region);
        Set.Titles[S_Top] = {::Test::MakeReadTitle(Context.PageObjects, S_Top, headerLines)};
        Set.TitlesQuality = CQuality::BestQuality;
        Set.Body = Image::CreateRegion(bodyRect);
        Generator = StartScript({{1024, 512}}, Context);
        Body = new CBody(*Generator, 700, Set.Body);
    }

    CDocumentModelContext Context;
    CRunningTitlesSet Set;
    Vtl::CPtr<CDocumentModelGenerator> Generator;
    Vtl::CPtr<CDocumentModelInstance> Body;
};

}

TEST(RunningTitlesFit, QualityWithTheBody)
{
    const auto rate = [](const CSRect& header, const CSRect& rule = {}) {
        CPlacedPage page;
        if (!rule.IsEmpty())
            page.AddRule(rule);
        const CReadPage read(page, {header}, {100, 100, 900, 500});
        return CalculateTitlesQualityWithBody(read.Set, *read.Body);
    };
    // The header ends 30 pixels above the body, which is the full distance the next case is
    // measured by.
    EXPECT_EQ(rate({100, 50, 300, 70}), CQuality::BestQuality);
    EXPECT_EQ(rate({100, 65, 300, 85}), 853) << "15 of 30 pixels apart: (15 + 60) / 90";
    // The sign | joins two qualities as 1 - (1 - a)(1 - b). Here a is 768 / 1024 = 0.75 and b is
    // 40 / 65 * 20 / 30 = 0.41, which gives 1 - 0.25 * 0.59 = 0.853, or 873 of 1024.
    EXPECT_EQ(rate({100, 10, 700, 50}), 873) << "wide, with letters twice as high: 768 | 40 of 65 * 20 of 30";
    EXPECT_EQ(rate({100, 50, 300, 70}, {200, 40, 202, 400}), 768) << "a rule runs through both";
}

TEST(RunningTitlesFit, WhatLeavesDoubts)
{
    const CSRect body(100, 100, 900, 500);
    // The first header ends 50 pixels above the body and is sure. The second is 30 pixels away,
    // less than two line heights of 20, and the same distance does no harm on the right. The last
    // three are 45 or 50 pixels away, so it is not the distance that makes them doubtful.
    const struct {
        const char* What;
        Vtl::CArray<CSRect> Header;
        bool IsSure;
        CSRect Rule = {};
    } cases[] = {
        {"apart from the text", {{100, 30, 300, 50}}, true},
        {"less than two lines above it", {{100, 50, 300, 70}}, false},
        {"as near, but on the right", {{700, 50, 880, 70}}, true},
        {"two lines", {{100, 10, 300, 30}, {100, 35, 300, 55}}, false},
        {"a full row, like the last line of a paragraph", {{100, 30, 800, 50}}, false},
        {"a rule runs through both", {{100, 30, 300, 50}}, false, {200, 40, 202, 400}},
    };
    for (const auto& [what, header, isSure, rule] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        if (!rule.IsEmpty())
            page.AddRule(rule);
        const CReadPage read(page, header, body);
        const auto ask = [&](CQuality quality) {
            return IsRunningTitlesReadingSure(read.Context, read.Set, *read.Body, quality);
        };
        EXPECT_EQ(ask(CQuality(700)), isSure);
        EXPECT_FALSE(ask(CQuality(512)));
        // This comes after the other questions because the mark stays on the title. Once
        // confirmed, it outweighs each of the doubts in the table at a quality of 700.
        read.Set.Titles[S_Top][0]->IsConfirmed = true;
        EXPECT_TRUE(ask(CQuality(700)));
    }
}
