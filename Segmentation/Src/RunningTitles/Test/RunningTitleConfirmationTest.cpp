/*
 * Draws one object at a time beside a title and checks whether the title is still confirmed, once
 * as a header and once, with all turned upside down, as a footer. A second test keeps the page
 * bare and varies the title itself: its number of lines, the quality of its lines and the quality
 * of the reading. Each case in the first test gets a page of its own, which is drawn on before the
 * context takes its objects, so no case sees what another has drawn.
 */
#include "RunningTitles/RunningTitleConfirmation.h"
#include "RunningTitles/Test/ReadTitles.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

#include <functional>

using namespace Velmora;
using Test::CPlacedPage;

// A header with letters 20 pixels high, 100 to 400 pixels from the left. On the other page all is upside down.
TEST(RunningTitleConfirmation, WhatLeavesDoubts)
{
    // The limits in the cases follow from this place and from letters 20 pixels high. A rule that
    // ends at 24 is 6 pixels above the header and leaves doubts, one that ends at 12 is 18 pixels
    // away and does not. Text at 80 is 30 pixels below it, within two lines of 20, while text at
    // 92 is 42 pixels below.
    const CSRect header(100, 30, 400, 50);
    const auto rule = [](const CSRect& rect) {
        return [rect](const CPlacedPage& page, const auto& place) { page.AddRule(place(rect)); };
    };
    const auto word = [](const CSRect& rect) {
        return [rect](CPlacedPage& page, const auto& place) { page.AddWord(place(rect)); };
    };
    using CPlacing = std::function<CSRect(const CSRect&)>;
    const struct {
        const char* What;
        std::function<void(CPlacedPage&, const CPlacing&)> Draw;
        bool IsConfirmed;
    } cases[] = {
        {"alone", [](auto&, const auto&) {}, true},
        {"a rule that parts it from the body", rule({50, 55, 900, 57}), true},
        {"a rule on the other side", rule({50, 22, 900, 24}), false},
        {"a rule farther away on the other side", rule({50, 10, 900, 12}), true},
        {"a rule down the page beside it", rule({500, 0, 502, 600}), false},
        {"a rule that begins below it", rule({500, 60, 502, 600}), true},
        {"a rule along the side of the page", rule({10, 0, 12, 600}), true},
        {"text within two lines", word({150, 80, 300, 100}), false},
        {"text farther away", word({150, 92, 300, 112}), true},
        {"text beside it", word({500, 60, 600, 80}), true},
        {"a row of dots in its line",
            [](auto& page, const auto& place) {
                page.Content->DottedSeparators[false]->Add(
                    new CDottedSeparator(place({450, 45, 800, 47}), false, CQuality::BestQuality));
            },
            false},
        {"the side of a picture that begins in it",
            [](auto& page, const auto& place) {
                page.Content->GradientSeparators[true]->Add(
                    new CGradientSeparator(place({450, 40, 452, 200}), true, CQuality::BestQuality));
            },
            false},
    };
    for (const TSide side : {S_Top, S_Bottom}) {
        const CPlacing place = [side](const CSRect& rect) {
            // Top and bottom change places, so that the rectangle keeps its top above its bottom:
            // the header from 30 to 50 becomes a footer from 550 to 570.
            return side == S_Top ? rect : CSRect(rect.left, 600 - rect.bottom, rect.right, 600 - rect.top);
        };
        for (const auto& [what, draw, isConfirmed] : cases) {
            SCOPED_TRACE(std::string(side == S_Top ? "header: " : "footer: ") + what);
            CPlacedPage page;
            draw(page, place);
            CDocumentModelContext context;
            context.PageObjects = page.Create();
            context.SetRegion(page.Region);
            const auto title = ::Test::MakeReadTitle(context.PageObjects, side, {place(header)});
            // The body begins right where the title ends, at 50 for the header, and ends at 550
            // for the footer.
            EXPECT_EQ(IsRunningTitleConfirmed(context, *title, place({0, 50, 1000, 600})), isConfirmed);
        }
    }
}

TEST(RunningTitleConfirmation, WantsOneLineThatWasReadWell)
{
    CDocumentModelContext context;
    context.PageObjects = CPlacedPage().Create();
    context.SetRegion(Image::CreateRegion({0, 0, 1000, 600}));
    // The body starts at 80, below the second of the two lines tried first, so that neither title
    // reaches into it.
    const auto isConfirmed = [&](const CReadTitle& title) {
        return IsRunningTitleConfirmed(context, title, {0, 80, 1000, 600});
    };
    EXPECT_FALSE(
        isConfirmed(*::Test::MakeReadTitle(context.PageObjects, S_Top, {{100, 30, 400, 50}, {100, 55, 400, 75}})));

    const auto title = ::Test::MakeReadTitle(context.PageObjects, S_Top, {{100, 30, 120, 50}});
    title->Title->SetLinesQuality(CQuality(959));
    EXPECT_FALSE(isConfirmed(*title));
    title->Title->SetLinesQuality(CQuality(960));
    EXPECT_TRUE(isConfirmed(*title));
    // The lines still have the quality of 960 that was enough just before, so the refusal comes
    // from the quality of the title alone.
    title->Quality = CQuality(681);
    EXPECT_FALSE(isConfirmed(*title));
}
