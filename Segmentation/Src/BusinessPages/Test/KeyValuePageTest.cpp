#include "BusinessPages/KeyValue/PageDivision.h"
#include "PageModels/Test/PrintedPage.h"
#include "Toolset/Test/DrawnPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using CDrawing = std::vector<std::string>;

namespace {

// White above the rows. Text is one cell high, a cell 10 pixels.
CDocumentModelContext draw(CDrawing rows)
{
    rows.insert(rows.begin(), std::string(rows[0].size(), ' '));
    CDocumentModelContext context = Test::MakeContext(Corvaine::IPageObjects::Create(Test::DrawPage(rows)));
    context.SetOptionalObject(new CRxycPage(*context.GetRegion(), context.PageObjects));
    return context;
}

// The same row several times.
CDrawing repeat(const std::string& row, int count)
{
    return CDrawing(count, row);
}

}

TEST(KeyValuePage, FindsTheGapBetweenKeysAndValues)
{
    const struct {
        const char* What;
        CDrawing Rows;
        CSInterval Gap;
        int Quality = 0;
    } cases[] = {
        {"in the left third", repeat("AAAA    BBBBBBBBBBBB", 8), {40, 79}, 1024},
        {"right of the middle", repeat("AAAAAAAAAAAA    BBBB", 8), {120, 159}, 768},
        {"keys of different widths",
            {"AA        BBBBBBBBBBBBBBBBB", "AAAAAA    BBBBB", "AAA       BBBBBBB", "AAAA      BBBBB", "AA        BBB",
                "AAA       BBBBBB"},
            {60, 99}, 1024},
        {"a single column", repeat("AAAAAAAAAAAAAAAAAAAA", 8), {}},
        {"a single white cell is a space between words", repeat("AAAA BBBBBBBBBBBBBBB", 8), {}},
    };
    for (const auto& [what, rows, gap, quality] : cases) {
        SCOPED_TRACE(what);
        const CDocumentModelContext context = draw(rows);
        const auto page = FindKeyValuePage(context);
        EXPECT_EQ(page ? GetColumns(page->Gap) : CSInterval(), gap);
        EXPECT_EQ(page ? page->GapQuality : CQuality::WorstQuality, quality);
    }
}
