#include "Platform/Document/PageObjectsBuilder.h"
#include "Toolset/Test/Canvas.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;

// Gray paper with grain, scanned in black and white: one pixel in thirty of the paper is black, and of the ink white.
TEST(Specks, TextOnGrainyPaper)
{
    CCanvas canvas(400, 300, 150);
    canvas.Fill(0, 0, 400, 300, 100);
    canvas.DrawColumn(30, 370, 30, 18, 14, {.Darkness = 155});
    const auto countWords = [&] {
        const auto content = CPageObjectsBuilder::Build(canvas.GetImage(Image::IT_BlackWhite), nullptr, 0);
        return std::ranges::count_if(*content->WordFragments, [](const auto& word) { return word->TextQuality > 900; });
    };
    const auto words = countWords();
    canvas.AddNoise(29);
    EXPECT_GE(countWords(), words);
}
