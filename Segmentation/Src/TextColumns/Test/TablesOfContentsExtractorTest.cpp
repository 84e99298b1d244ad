/*
 * Checks the search for tables of contents from drawn rows to finished tables, and the filter that
 * chooses among them. The first test runs the line extractor and both ways of extraction on the
 * same lines. The other two build tables by hand and pass them straight to FilterTables, so they
 * depend on exact coordinates and on the qualities they set.
 */
#include "TextColumns/TablesOfContents/TablesOfContentsExtractor.h"

#include "Text/Test/TextLines.h"
#include "TextColumns/TablesOfContents/ContentsAssembly.h"
#include "TextColumns/Test/DrawnContents.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// The numbers of entries, leaders and other lines, and the rows of the captions.
std::string describe(const CTableOfContentsDocumentModelObject* table)
{
    if (!table)
        return "none";
    const auto& contents = table->GetContents();
    // Three entries with leaders and nothing else read "3 3 0"; a caption in the top row adds "
    // @0".
    std::ostringstream text;
    text << contents.Entries.Size() << " " << contents.CountLeaders() << " " << contents.OtherLines.Size();
    // DrawContents gives each row 20 pixels, so the division turns the top of a caption back into
    // the index of its row.
    for (const CCaption* caption : table->GetCaptions())
        text << " @" << caption->GetRect().top / 20;
    return text.str();
}

}

TEST(TablesOfContentsExtractor, FindsWhatReadsAsTitlesAndPageNumbers)
{
    // All is the first table that Extract finds, Best the one that ExtractBest makes of all lines.
    // They differ where a line is cut: Extract goes on with the three rows below it, while
    // ExtractBest gives up. A heading across the gap does not end the table but becomes its one
    // other line, and a heading far above becomes a caption.
    const struct {
        const char* What;
        std::vector<std::string> Rows;
        const char *All, *Best;
    } cases[] = {
        {"gaps",
            {"AAA BBBB CC                DD", "AA BBB                      E", "AAAA BB CCCC               DD",
                "AA BB CCC                  DD", "AAAAAA                     DD"},
            "5 0 0", "5 0 0"},
        {"leaders", {"AAA BBBB CC............... DD", "AA BBB ..................   E", "AAAA BB CCCC.............. DD"},
            "3 3 0", "3 3 0"},
        {"a heading across",
            {"AAA BBBB CC............... DD", "AA BBB ..................   E", "AAAA BB CCCC.............. DD",
                "AA BB CC.................. DD", "HHHHHHHHHHHHHHHHHHHHHHHHHHHHH", "AAAA BB CCCC.............. DD",
                "AAA BBBB CC............... DD", "AA BB CC.................. DD", "AAA BBBB CC............... DD"},
            "8 8 1", "8 8 1"},
        {"a heading that stands apart",
            {"AAAA BB CC DDDD", "", "", "", "AAA BBBB CC............... DD", "AA BBB ..................   E",
                "AAAA BB CCCC.............. DD", "AAA BBBB CC............... DD"},
            "4 4 0", "4 4 0 @0"},
        {"running text",
            {"AAA BBBB CC DDD EEEE FFF GG H", "AA BBB CCCCC DDDD EEE FFF GGG", "AAAA BB CCCC DDD EEE F GGG HH",
                "AA BB CCC DDD EEE"},
            "none", "none"},
        {"two columns alike",
            {"AAA BBBB CC      DD EEE FFFF", "AA BBB CCC       DDDD EE FFF", "AAAA BB CCC      DD EE FFFFF",
                "AA BB CCCC       DDDD EEEE"},
            "none", "none"},
        {"a rule cuts an entry",
            {"AAA BBBB CC......... | .... D", "AA BBB .................... E", "AAAA BB CCCC.............. DD",
                "AA BB CCC................. DD"},
            "3 3 0", "none"},
    };
    for (const auto& [what, rows, all, best] : cases) {
        SCOPED_TRACE(what);
        const auto page = Corvaine::IPageObjects::Create(::Test::DrawContents(rows));
        const auto region = page->GetIntermediateRegion();
        const CExtractedLines lines = CLinesExtractor(*region, *page, {.SkipUnderlines = true}).Extract();
        // The extractor refers to the region and the lines, so both must stay alive through the
        // two calls below.
        const CTablesOfContentsExtractor extractor(*region, page, nullptr, lines, /*isRotatedImage*/ false);
        const CTablesOfContents tables = extractor.Extract().Tables;
        EXPECT_EQ(describe(tables.empty() ? nullptr : &*tables[0]), all);
        EXPECT_EQ(describe(extractor.ExtractBest()), best);
    }
}

TEST(TablesOfContentsExtractor, TablesThatWantOnePlace)
{
    const ::Test::CPlacedPage drawn;
    const CPagePtr page = drawn.Create();
    // Makes five entries, 20 rows apart and 10 high, with a title 200 wide and a number that ends
    // 300 right of the left edge. The caption lies from 50 to 40 rows above the first entry.
    const auto makeTable = [&](int left, int top, int quality) {
        const auto table = CTableOfContentsDocumentModelObject::Create(page);
        for (int y = top; y < top + 100; y += 20) {
            const auto lines =
                ::Test::MakeLines(*page, {{left, y, left + 200, y + 10}, {left + 280, y, left + 300, y + 10}});
            table->AddEntry({lines[0], lines[1]});
        }
        const auto caption = ::Test::MakeLines(*page, {{left, top - 50, left + 200, top - 40}});
        table->SetCaption(CCaption(::Test::MakeParagraph(caption)), CS_Above);
        table->Update(*drawn.Region);
        table->SetQuality(CQuality(quality));
        return table;
    };
    // Its caption lies in the one above it.
    const auto upper = makeTable(0, 100, 700), lower = makeTable(0, 220, 900);
    // The first of these lies across the lower table and is worse than it, 800 against 900. The
    // second overlaps nothing but falls short with 511.
    const auto overlapped = makeTable(50, 230, 800), poor = makeTable(0, 400, 511), ruled = makeTable(500, 100, 1000);
    // Begins 2 pixels right of the first number of the ruled table, which ends at 800, and runs
    // along its foot. That rules the table out although its quality is the highest.
    drawn.AddRule({802, 108, 900, 110}); // to be filled in

    CTablesOfContents tables{upper, overlapped, poor, ruled, lower};
    Contents::FilterTables({*drawn.Region, page, nullptr, /*IsRotatedImage*/ false}, tables);
    // The result is ordered by quality, 900 before 700, whatever the order of the input.
    EXPECT_EQ(tables, CTablesOfContents({lower, upper}));
    EXPECT_FALSE(lower->HasCaption(CS_Above));
    EXPECT_EQ(lower->GetQuality(), CQuality(900));
    EXPECT_TRUE(upper->HasCaption(CS_Above));
}

TEST(TablesOfContentsExtractor, NamesAndAmountsAreNone)
{
    // Two digits behind a point read as an amount, three as a page within a chapter. Leaders
    // outweigh this, so 12.34 passes with them.
    const struct {
        const char* what;
        const char* number; // in digits 10 pixels high, with hyphens a quarter of that above their foot
        bool hasLeaders, isFound;
    } cases[] = {
        {"pages", "123", false, true},
        {"amounts", "12.34", false, false},
        {"with a currency behind them", "12.34 8", false, false},
        {"with leaders", "12.34", true, true},
        {"pages of a chapter", "1.234", false, true},
        {"the same with a hyphen", "2-15", false, true},
    };
    for (const auto& [what, number, hasLeaders, isFound] : cases) {
        SCOPED_TRACE(what);
        const ::Test::CPlacedPage drawn;
        const CPagePtr page = drawn.Create();
        // All five entries point to this one leader, so it is declared before the table and
        // outlives it.
        const CDottedSeparator leader({210, 100, 290, 110}, /*isVertical*/ false, CQuality::BestQuality);
        const auto table = CTableOfContentsDocumentModelObject::Create(page);
        for (int top = 100; top < 200; top += 20) {
            const auto amount = CLineDocumentModelObject::Create(&*page);
            for (int i = 0; number[i] != 0; ++i) {
                // Characters are 7 pixels apart and digits 6 wide. In "12.34 8" the 4 ends at 334
                // and the 8 begins at 342.
                const int left = 300 + 7 * i;
                const CSRect rect = number[i] == '.'   ? CSRect(left + 2, top + 8, left + 4, top + 10)
                                    : number[i] == '-' ? CSRect(left + 1, top + 6, left + 5, top + 7)
                                                       : CSRect(left, top, left + 6, top + 10);
                const auto digit = ::Test::PlaceWord(rect);
                digit->RasterInfo = ::Test::CPlacedPage::SolidInk(rect);
                // A blank adds no word but still takes its place, which leaves the wider gap.
                if (number[i] != ' ')
                    amount->AddFragment(digit);
            }
            amount->SetVertRange(top, top + 10);
            amount->Calculate();
            table->AddEntry({::Test::MakeLineOfWords(*page, {{0, top, 200, top + 10}}), amount,
                hasLeaders ? CSeparatorVariant(&leader) : CSeparatorVariant()});
        }
        table->Update(*drawn.Region);
        table->SetQuality(CQuality::BestQuality);
        CTablesOfContents tables{table};
        Contents::FilterTables({*drawn.Region, page, nullptr, /*IsRotatedImage*/ false}, tables);
        // The list held one table, so an empty list means that the filter refused it.
        EXPECT_EQ(!tables.empty(), isFound);
    }
}
