/*
 * Checks the two steps of key-value analysis on pages drawn with characters: FindKeyValuePage
 * looks for the white gap between keys and values, and DivideKeyValuePage then splits the page
 * into zones with pairs and bands of other text. Each string is a row of cells, so expected pixels
 * and rows can be counted in the drawing. The second step needs the result of the first, which is
 * null if no gap is found.
 */
#include "BusinessPages/KeyValue/PageDivision.h"
#include "PageModels/Test/PrintedPage.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Test/DrawnPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using CDrawing = std::vector<std::string>;

namespace {

// Text is one cell high, a cell 10 pixels. The first row must be white.
CDocumentModelContext draw(const CDrawing& rows, const CSRect& invertedZone = {})
{
    const auto content = Test::DrawPage(rows);
    if (!invertedZone.IsEmpty())
        content->InvertedZones->Add(new CInvertedZone(invertedZone));
    CDocumentModelContext context = Test::MakeContext(Corvaine::IPageObjects::Create(content));
    context.SetRxycPage(new CRxycPage(*context.GetRegion(), context.PageObjects));
    return context;
}

// The same row several times.
CDrawing repeat(const std::string& row, int count)
{
    CDrawing rows(count + 1, row);
    rows[0].assign(row.size(), ' ');
    return rows;
}

// With the first and the last row of each: "band 1-1 zone 3-8".
std::string describe(const CKeyValueDivision& division)
{
    Vtl::CArray<std::pair<CSRect, const char*>> parts;
    for (const CSRect& zone : division.Zones)
        parts.Add({zone, "zone"});
    for (const CSRect& band : division.Bands)
        parts.Add({band, "band"});
    // Zones and bands come in separate arrays; sorted together they read down the page.
    std::ranges::sort(parts, ByTop, [](const auto& part) { return part.first; });
    std::string text;
    for (const auto& [rect, name] : parts) {
        // The bottom is exclusive, hence the 1 taken off: a band from 10 to 20 is row 1 alone,
        // where 20 / 10 would give 2.
        text += std::string(text.empty() ? "" : " ") + name + " " + std::to_string(rect.top / 10) + "-" +
                std::to_string((rect.bottom - 1) / 10);
    }
    return text;
}

}

TEST(KeyValuePage, FindsTheGapBetweenKeysAndValues)
{
    // Gaps are given with their last pixel: white cells 4 to 7 are {40, 79}. Where keys differ in
    // width, the longest sets the start, so six cells give 60. An empty gap with quality 0 stands
    // for a page that isn't found.
    const struct {
        const char* What;
        CDrawing Rows;
        CSInterval Gap;
        int Quality = 0;
    } cases[] = {
        {"in the left third", repeat("AAAA    BBBBBBBBBBBB", 8), {40, 79}, 1024},
        {"right of the middle", repeat("AAAAAAAAAAAA    BBBB", 8), {120, 159}, 768},
        {"keys of different widths",
            {"                       ", "AA        BBBBBBBBBBBBBBBBB", "AAAAAA    BBBBB", "AAA       BBBBBBB",
                "AAAA      BBBBB", "AA        BBB", "AAA       BBBBBB"},
            {60, 99}, 1024},
        {"a single column", repeat("AAAAAAAAAAAAAAAAAAAA", 8), {}},
        {"a single white cell is a space between words", repeat("AAAA BBBBBBBBBBBBBBB", 8), {}},
        // A rule counts twice its length, and the limit is twice the height of the page.
        {"a rule down half of the values",
            {"                    ", "AAAA    BBBB  |  BBB", "AAAA    BBBB  |  BBB", "AAAA    BBBB  |  BBB",
                "AAAA    BBBB  |  BBB", "AAAA    BBBB     BBB", "AAAA    BBBB     BBB", "AAAA    BBBBBBBBBBBB"},
            {40, 79}, 515},
        {"two rules down nearly all of them",
            {"                    ", "AAAA    BB | BB | BB", "AAAA    BB | BB | BB", "AAAA    BB | BB | BB",
                "AAAA    BB | BB | BB", "AAAA    BB | BB | BB", "AAAA    BB | BB | BB", "AAAA    BBBBBBBBBBBB"},
            {}},
    };
    // The rule down half of the values covers 4 rows of 8: twice 40 is 80 against a limit of 160,
    // and about half of the quality is left. Two rules of 6 rows count 2 * 2 * 60 = 240, which is
    // over the limit, and no gap is found.
    for (const auto& [what, rows, gap, quality] : cases) {
        SCOPED_TRACE(what);
        const CDocumentModelContext context = draw(rows);
        const auto page = FindKeyValuePage(context);
        EXPECT_EQ(page ? GetColumns(page->Gap.Rect) : CSInterval(), gap);
        EXPECT_EQ(page ? page->Gap.GetTotalQuality() : CQuality::WorstQuality, quality);
    }
}

TEST(KeyValuePage, TakesOtherTextOutOfTheZones)
{
    const std::string pair = "BBBB    CCCCCCCCCCCC", text = "AAAAAAAAAAAAAAAAAAAA", key = "DDDD                ",
                      rule = "--------------------", white(20, ' ');
    // A lone key is a band with three white rows on either side, but part of the zone with one.
    // Between long rules one white row is enough, and the upper rule, in row 5, still belongs to
    // the zone above it. The dark ground covers rows 5 to 7 with the heading in row 6, which is
    // then in neither a zone nor a band.
    const struct {
        const char* What;
        CDrawing Rows;
        const char* Division;
        CSRect InvertedZone = {};
    } cases[] = {
        {"a heading", {white, text, white, pair, white, pair, white, pair}, "band 1-1 zone 3-7"},
        {"a paragraph between tables", {white, pair, white, pair, white, text, white, text, white, pair, white, pair},
            "zone 1-3 band 5-7 zone 9-11"},
        {"a key alone in much white",
            {white, pair, white, pair, white, white, white, key, white, white, white, pair, white, pair},
            "zone 1-3 band 7-7 zone 11-13"},
        {"a key among others", {white, pair, white, pair, white, key, white, pair, white, pair}, "zone 1-9"},
        {"a key between long rules",
            {white, pair, white, pair, white, rule, white, key, white, rule, white, pair, white, pair},
            "zone 1-5 band 7-7 zone 11-13"},
        {"a heading on dark ground is no band",
            {white, pair, white, pair, white, white, text, white, white, pair, white, pair}, "zone 1-3 zone 9-11",
            {0, 50, 200, 80}},
    };
    for (const auto& [what, rows, division, invertedZone] : cases) {
        const CDocumentModelContext context = draw(rows, invertedZone);
        const auto page = FindKeyValuePage(context);
        // Stops the test here, as the page is dereferenced next.
        ASSERT_NE(page, nullptr) << what;
        EXPECT_EQ(describe(DivideKeyValuePage(*page)), division) << what;
    }
}
