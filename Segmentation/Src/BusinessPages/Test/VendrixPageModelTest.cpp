/*
 * Draws pages with a frame and ruled tables, has CVendrixPageModelGenerator read them and compares
 * the blocks found, written as one letter each. Text blocks come first and tables last, as the
 * instance adds its parts before its tables.
 */
#include "BusinessPages/Vendrix/VendrixPageModelGenerator.h"

#include "BusinessPages/Test/ReadBlocks.h"
#include "Toolset/Test/RuledTable.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;
using Test::DrawRuledTable;

namespace {

void drawFrame(CCanvas& page)
{
    page.DrawFrame(30, 30, 812, 565);
}

void drawTitleBlock(CCanvas& page)
{
    // It ends one point short of the frame at the right and below, so it stands in the corner.
    DrawRuledTable(page, {480, 265, 811, 564, 23, 8});
}

void drawPartsList(CCanvas& page)
{
    DrawRuledTable(page, {31, 425, 300, 564, 10, 5});
}

std::string read(const CCanvas& page, const char* language = "en")
{
    CDocumentModelContext context = ::Test::MakeContext(page, language);
    // The generator takes the models of its nested contests from this set, so they have to do
    // without the kind under test.
    context.EnabledModels = AllDocumentModelKinds - DMK_VendrixPageModel;
    return ::Test::ReadBlocks<CVendrixPageModelGenerator>(context);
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
                    // It now reaches to the title block at 480. Together they are 780 points wide
                    // in a frame of 782, so they must be split at the corner to give two tables.
                    DrawRuledTable(page, {31, 425, 480, 564, 10, 6});
                }},
            "T##"},
        {"a frame that is open below",
            {[](CCanvas& page) {
                 drawFrame(page);
                 page.Fill(0, 564, 842, 566, 0);
             },
                [](CCanvas& page) {
                    DrawRuledTable(page, {480, 265, 811, 550, 22, 8});
                }},
            "none"},
        {"no frame", {drawTitleBlock, drawPartsList}, "none"},
        {"no table", {drawFrame}, "none"},
        {"few cells",
            {drawFrame,
                [](CCanvas& page) {
                    DrawRuledTable(page, {480, 465, 811, 564, 7, 7});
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
        // Right-to-left scripts are turned down in Prepare, whatever is drawn.
        EXPECT_EQ(read(page, "ar"), "none");
    }
}
