#include "BusinessPages/Vendrix/VendrixPageModelGenerator.h"

#include "PageModels/Test/PrintedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;

namespace {

// Ruled cells with a word in each.
struct CGrid {
    double Left, Top, Right, Bottom;
    int Rows, Columns;
};

void drawTable(CCanvas& page, const CGrid& grid)
{
    const double height = (grid.Bottom - grid.Top) / grid.Rows, width = (grid.Right - grid.Left) / grid.Columns;
    for (int row = 0; row <= grid.Rows; ++row)
        page.Fill(grid.Left, grid.Top + row * height, grid.Right, grid.Top + row * height + 0.7);
    for (int column = 0; column <= grid.Columns; ++column)
        page.Fill(grid.Left + column * width, grid.Top, grid.Left + column * width + 0.7, grid.Bottom);
    for (int row = 0; row < grid.Rows; ++row)
        for (int column = 0; column < grid.Columns; ++column)
            page.DrawText(grid.Left + column * width + 4, grid.Top + (row + 1) * height - 4, "Part", {.Size = 7});
}

void drawFrame(CCanvas& page)
{
    page.DrawFrame(30, 30, 812, 565);
}

void drawTitleBlock(CCanvas& page)
{
    drawTable(page, {480, 265, 811, 564, 23, 8});
}

void drawPartsList(CCanvas& page)
{
    drawTable(page, {31, 425, 300, 564, 10, 5});
}

// The blocks as they are read: T text, # table; "none" if the page isn't made so.
std::string read(const CCanvas& page, const char* language = "en")
{
    CDocumentModelContext context = ::Test::MakeContext(page, language);
    context.EnabledModels = AllDocumentModelKinds - DMK_VendrixPageModel;
    const auto instances = ::Test::Read<CVendrixPageModelGenerator>(context);
    if (instances.empty())
        return "none";
    std::string blocks;
    for (const auto& block : instances[0]->GetFoundLayout()->Root->GetChildren())
        blocks += block->GetType() == FBT_Text ? 'T' : block->GetType() == FBT_Table ? '#' : '?';
    return blocks;
}

}

TEST(VendrixPageModel, ReadsTablesInAFrame)
{
    const struct {
        const char* What;
        std::vector<void (*)(CCanvas&)> Draw;
        const char* Blocks;
    } cases[] = {
        {"two tables", {drawFrame, drawTitleBlock, drawPartsList}, "T##"},
        {"text beside the frame",
            {drawFrame, drawTitleBlock, drawPartsList,
                [](CCanvas& page) { page.DrawText(300, 20, "Sheet number one of the whole set"); }},
            "TT##"},
        {"tables that touch",
            {drawFrame, drawTitleBlock,
                [](CCanvas& page) {
                    drawTable(page, {31, 425, 480, 564, 10, 6});
                }},
            "T##"},
        {"a frame that is open below",
            {[](CCanvas& page) {
                 drawFrame(page);
                 page.Fill(0, 564, 842, 566, 0);
             },
                [](CCanvas& page) {
                    drawTable(page, {480, 265, 811, 550, 22, 8});
                }},
            "none"},
        {"no frame", {drawTitleBlock, drawPartsList}, "none"},
        {"no table", {drawFrame}, "none"},
        {"few cells",
            {drawFrame,
                [](CCanvas& page) {
                    drawTable(page, {480, 465, 811, 564, 7, 7});
                }},
            "none"},
    };
    for (const auto& [what, drawings, blocks] : cases) {
        SCOPED_TRACE(what);
        CCanvas page(842, 595, 150);
        page.DrawColumn(60, 400, 80, 12, 12);
        for (const auto& draw : drawings)
            draw(page);
        EXPECT_EQ(read(page), blocks);
        EXPECT_EQ(read(page, "ar"), "none");
    }
}
