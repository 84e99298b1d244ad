#include "Platform/Document/Src/PageObjects/LinkFrames.h"
#include "Platform/Document/PageObjects.h"
#include "Toolset/Test/Canvas.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;

static void drawFrame(CCanvas& canvas, double left, double top, double right, double bottom, int darkness = 255)
{
    canvas.Fill(left, top, right, top + 1, darkness);
    canvas.Fill(left, bottom - 1, right, bottom, darkness);
    canvas.Fill(left, top, left + 1, bottom, darkness);
    canvas.Fill(right - 1, top, right, bottom, darkness);
}

// Lines of text with a link in each. The frames of neighbouring lines cross each other.
static Vtl::CPtr<Image::IImage> drawLinks(int resolution, int darkness, Image::TImageType type)
{
    CCanvas canvas(300, 120, resolution);
    for (int i = 0; i < 6; ++i) {
        const double x = 20 + 9 * i, baseLine = 30 + 12 * i;
        const std::string before = "proved by ", link = "Young and Hall";
        canvas.DrawText(x, baseLine, before + link + " in another way");
        if (darkness > 0)
            drawFrame(canvas, x + canvas.MeasureText(before) - 2, baseLine - 10,
                x + canvas.MeasureText(before + link) + 2, baseLine + 4, darkness);
    }
    return canvas.GetImage(type);
}

// Pages with and without the frames have the same words, and neither rules nor drawings.
TEST(LinkFrames, CrossingFrames)
{
    const struct {
        int Resolution, Darkness;
        Image::TImageType Type;
    } cases[] = {
        {300, 102, Image::IT_Gray},
        {300, 255, Image::IT_Gray},
        {264, 102, Image::IT_Gray},
        {200, 179, Image::IT_Gray},
        {300, 255, Image::IT_BlackWhite},
        {200, 255, Image::IT_BlackWhite},
    };
    for (const auto& [resolution, darkness, type] : cases) {
        SCOPED_TRACE(testing::Message() << resolution << " dpi, darkness " << darkness << ", type " << type);
        const auto plain = Corvaine::IPageObjects::Create(drawLinks(resolution, 0, type));
        const auto framed = Corvaine::IPageObjects::Create(drawLinks(resolution, darkness, type));
        EXPECT_EQ(framed->GetContent()->WordFragments->Size(), plain->GetContent()->WordFragments->Size());
        EXPECT_EQ(framed->GetContent()->BlackSeparators[0]->Size(), 0);
        EXPECT_EQ(framed->GetContent()->BlackSeparators[1]->Size(), 0);
        EXPECT_EQ(framed->GetContent()->DrawnComponents->Size(), plain->GetContent()->DrawnComponents->Size());
    }
}

TEST(LinkFrames, OtherFrames)
{
    const struct {
        const char *What, *Text;
        std::vector<Vtl::CRect> Frames;
    } cases[] = {
        {"a box with room around its words", "Amount", {{14, 14, 80, 36}}},
        {"cells of a table", "Amount", {{18, 6, 60, 20}, {18, 19, 60, 33}, {18, 32, 60, 46}}},
        {"a square character", "H", {{18, 21, 29, 32}}},
        {"a box to tick", "Amount", {{100, 20, 110, 30}}},
    };
    for (const auto& [what, text, frames] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(120, 60, 300);
        for (const int baseLine : {17, 30, 43})
            if (frames.size() > 1 || baseLine == 30)
                canvas.DrawText(20, baseLine, text);
        for (const Vtl::CRect& frame : frames)
            drawFrame(canvas, frame.left, frame.top, frame.right, frame.bottom);
        for (const auto type : {Image::IT_Gray, Image::IT_BlackWhite}) {
            const auto page = canvas.GetImage(type);
            EXPECT_EQ(PageObjects::EraseLinkFrames(page, /*languageGroup*/ 0), page);
        }
    }
}

// Of so few pixels a thick line is a frame without an inside.
TEST(LinkFrames, AtTheEdgeOfACoarsePage)
{
    CCanvas canvas(120, 60, 72);
    canvas.Fill(20, 0, 60, 5);
    canvas.Fill(20, 5, 22, 7);
    canvas.Fill(58, 5, 60, 7);
    for (const auto type : {Image::IT_Gray, Image::IT_BlackWhite}) {
        const auto page = canvas.GetImage(type);
        EXPECT_EQ(PageObjects::EraseLinkFrames(page, /*languageGroup*/ 0), page);
    }
}
