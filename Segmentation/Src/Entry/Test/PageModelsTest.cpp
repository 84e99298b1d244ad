// A small page for each page model, laid out as only that model does it.

#include "Entry/Test/HostSide.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/LanguageSettings.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace Velmora;
using namespace Corvaine;
using ::Test::CCanvas;

namespace {

// Blocks in reading order, each with the third of the page's width that its middle lies in: "text<" left, "text>" right,
// "text" between. Light text has a star; separators and tinted areas are left out.
std::string describe(IBlock& block, int pageWidth)
{
    std::string text;
    if (const auto children = block.GetBlocks()) {
        for (IBlock* child : *children) {
            const std::string part = describe(*child, pageWidth);
            text.append(text.empty() || part.empty() ? "" : " ").append(part);
        }
        return text;
    }
    if (block.GetType() > BT_RasterPicture)
        return text;
    const Vtl::CRect rect = block.Region->GetBoundingRect();
    const int middle = (rect.left + rect.right) / 2;
    text = block.GetType() == BT_Text ? "text" : block.GetType() == BT_Table ? "table" : "picture";
    if (const auto* textBlock = dynamic_cast<const ITextBlock*>(&block); textBlock && textBlock->Inverted == 1)
        text += "*";
    return text + (3 * middle < pageWidth ? "<" : 3 * middle > 2 * pageWidth ? ">" : "");
}

void drawTable(CCanvas& canvas, double left, double top)
{
    canvas.DrawFrame(left, top, left + 200, top + 181);
    canvas.Fill(left + 100, top, left + 101, top + 181);
    for (int row = 0; row < 10; row++) {
        canvas.Fill(left, top + 18 * row, left + 200, top + 1 + 18 * row);
        canvas.DrawText(left + 10, top + 13 + 18 * row, row == 0 ? "Town" : "Aberdeen");
        canvas.DrawText(left + 120, top + 13 + 18 * row, row == 0 ? "Distance" : "1742");
    }
}

struct CCase {
    const char* Model;
    double Width; // points; the height is 500
    std::function<void(CCanvas&)> Draw;
    std::string Layout;
    const char* Language = "en";
    std::function<void(IPageAnalysisParams&)> SetParams = [](IPageAnalysisParams&) {};
};

const CCase cases[] = {
    {"single column", 400,
        [](CCanvas& canvas) {
            canvas.DrawColumn(50, 350, 40, 8, 13);
            drawTable(canvas, 100, 160);
            canvas.DrawColumn(50, 350, 370, 8, 13);
        },
        "text table text"},
    {"margin text", 550,
        [](CCanvas& canvas) {
            canvas.DrawColumn(150, 400, 60, 30, 13);
            canvas.DrawColumn(420, 520, 99, 5, 10, {.Size = 8});
        },
        "text text>"},
    {"two columns with line numbers between", 500,
        [](CCanvas& canvas) {
            canvas.DrawColumn(30, 225, 60, 30, 13);
            canvas.DrawColumn(275, 470, 60, 30, 13);
            for (int line = 0; line < 30; line++)
                canvas.DrawText(244, 60 + 13 * line, std::to_string(line + 10));
        },
        "text< text> text"},
    {"right to left", 600,
        [](CCanvas& canvas) {
            canvas.DrawColumn(30, 280, 40, 30, 13);
            canvas.DrawColumn(320, 570, 40, 30, 13);
        },
        "text> text<", "ar"},
    {"inverted", 400,
        [](CCanvas& canvas) {
            canvas.Fill(0, 0, 400, 500);
            canvas.DrawColumn(50, 350, 40, 30, 13, {.Darkness = 0});
        },
        "text*"},
    {"two pages", 800,
        [](CCanvas& canvas) {
            for (const double left : {0, 400}) {
                canvas.DrawText(left + 140, 40, "Headline", {.Size = 20});
                canvas.DrawColumn(left + 40, left + 360, 90, 28, 13);
            }
        },
        "text< text< text> text>", "en",
        [](IPageAnalysisParams& params) { params.Set(TPageOption::ProhibitTwoPagesModel, false); }},
    {"empty page", 400, [](CCanvas& canvas) { canvas.Fill(100, 100, 101, 101); }, ""},
    {"one picture", 400,
        [](CCanvas& canvas) {
            canvas.Paint(
                20, 20, 380, 480, [](double x, double y) { return std::sin(40 * x) * std::sin(30 * y) > 0 ? 255 : 0; });
        },
        "picture"},
    {"twin tables", 500,
        [](CCanvas& canvas) {
            canvas.DrawColumn(50, 450, 50, 6, 13);
            drawTable(canvas, 50, 150);
            drawTable(canvas, 249, 150);
            canvas.DrawColumn(50, 450, 360, 6, 13);
        },
        "text table< table> text"},
    {"text only", 500,
        [](CCanvas& canvas) {
            canvas.DrawColumn(50, 450, 50, 6, 13);
            canvas.DrawFrame(50, 150, 450, 200);
            canvas.Fill(250, 150, 251, 200);
            canvas.DrawText(60, 180, "The left of two cells");
            canvas.DrawText(360, 180, "The right");
        },
        "text text< text>", "en", [](IPageAnalysisParams& params) { params.SetAnalysisMode(AM_TextExtraction); }},
};

}

TEST(PageModels, EachGivesTheLayoutOfItsPage)
{
    for (const CCase& row : cases) {
        SCOPED_TRACE(row.Model);
        CCanvas canvas(row.Width, 500, 150);
        row.Draw(canvas);
        const auto image = canvas.GetImage(Image::IT_BlackWhite);
        const ::Test::CArguments arguments{.Page = IPageObjects::Create(image, ::Test::InLanguage(row.Language))};
        row.SetParams(*arguments.PageParams);
        const auto layout = ::Test::Analyze(*arguments.CreateSession());
        EXPECT_EQ(describe(*layout->GetRoot(), image->GetWidth()), row.Layout);
    }
}
