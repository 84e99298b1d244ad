/*
 * Draws pages on a canvas, blurs them and compares what the page analysis makes of them.
 * SharpenBlurred is also called directly: a sharp page must come back as the same image, a blurred
 * one as another.
 */
#include "Platform/Document/Src/PageObjects/Focus.h"
#include "Platform/Document/PageObjects.h"
#include "Toolset/Test/Canvas.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;

// Out of focus, hairlines and full stops are paler than half of the print around them.
TEST(Focus, HairlinesAndStopsOfABlurredPage)
{
    CCanvas canvas(400, 200, 300);
    // y takes the 8 values from 20 to 160, and each row gets one hairline, hence the 8 rules
    // expected below. A hairline of 0.3 points is 1.25 pixels high at 300 dpi.
    for (int y = 20; y < 180; y += 20) {
        canvas.DrawText(30, y, "Receivables, net");
        canvas.DrawText(300, y, "1,430.8");
        canvas.Fill(30, y + 5, 340, y + 5.3);
    }
    const auto sharp = canvas.GetImage(Image::IT_Gray);
    EXPECT_EQ(PageObjects::SharpenBlurred(sharp), sharp);

    struct CCounts {
        long long Rules = 0, Parts = 0;
    };
    // Takes a new image from the canvas at each call, so the same lambda measures the page before
    // and after the blurring.
    const auto count = [&] {
        const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray));
        const auto& content = *page->GetContent();
        return CCounts{content.BlackSeparators[0]->Size(), content.RasterComponents->Size()};
    };
    const CCounts before = count();
    for (int i = 0; i < 6; ++i)
        canvas.Blur();
    const CCounts after = count();
    EXPECT_EQ(before.Rules, 8);
    EXPECT_EQ(after.Rules, 8);
    EXPECT_NEAR(static_cast<double>(after.Parts), static_cast<double>(before.Parts), 0.1 * before.Parts);
}

TEST(Focus, TheWeaveOfPaperIsNoInk)
{
    CCanvas canvas(200, 150, 300);
    canvas.Fill(0, 0, 200, 150, 60);
    for (int y = 20; y < 70; y += 12)
        canvas.DrawText(20, y, "Receivables, net", {.Darkness = 200});
    // The first round blurs the print with a noise of 0. The second lays the weave over the
    // blurred page and blurs again, so the print has been blurred four times and the weave twice.
    for (const int noise : {0, 60}) {
        canvas.AddNoise(noise);
        canvas.Blur();
        canvas.Blur();
    }
    const auto blurred = canvas.GetImage(Image::IT_Gray);
    EXPECT_NE(PageObjects::SharpenBlurred(blurred), blurred);

    // In pixels: the last line of text is drawn at 68 points, or 283 pixels, so below 340 there is
    // nothing but paper.
    const CSRect belowText(20, 340, 800, 600);
    const auto page = Corvaine::IPageObjects::Create(blurred);
    for (const auto& component : *page->GetContent()->RasterComponents)
        EXPECT_TRUE((component->GetRect() & belowText).IsEmpty());
}
