#include "TextColumns/TablesOfContents/TablesOfContentsExtractor.h"

#include "Toolset/Test/DrawnPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

using CRows = std::vector<std::string>;

// Every second row stays free. A row of dots is a leader.
Vtl::CPtr<CPageContent> drawPage(const CRows& rows)
{
    CRows spaced;
    Vtl::CArray<CSRect> leaders;
    for (std::string row : rows) {
        const int top = 10 * static_cast<int>(spaced.size());
        for (std::size_t start = 0; (start = row.find('.', start)) != std::string::npos;) {
            const std::size_t end = row.find_first_not_of('.', start);
            leaders.Add(CSRect(10 * static_cast<int>(start), top + 8, 10 * static_cast<int>(end), top + 10));
            row.replace(start, end - start, end - start, ' ');
        }
        spaced.insert(spaced.end(), {row, ""});
    }
    const auto content = Test::DrawPage(spaced);
    for (const CSRect& leader : leaders)
        content->DottedSeparators[false]->Add(
            new CDottedSeparator(leader, /*isVertical*/ false, CQuality::BestQuality));
    return content;
}

// The numbers of entries, leaders and other lines, and the rows of the captions.
std::string describe(const CTableOfContentsDocumentModelObject* table)
{
    if (!table)
        return "none";
    const auto& contents = table->GetContents();
    std::ostringstream text;
    text << contents.Entries.Size() << " " << contents.CountLeaders() << " " << contents.OtherLines.Size();
    for (const CCaption* caption : table->GetCaptions())
        text << " @" << caption->GetRect().top / 20;
    return text.str();
}

}

TEST(TablesOfContentsExtractor, FindsWhatReadsAsTitlesAndPageNumbers)
{
    const struct {
        const char* What;
        CRows Rows;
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
        {"two columns of numbers",
            {"AAA BBBB CC.......... DD   EE", "AA BBB ............... E    F", "AAAA BB CCCC......... DD   EE",
                "AA BB CCC............ DD   EE"},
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
        const auto page = Corvaine::IPageObjects::Create(drawPage(rows));
        const auto region = page->GetIntermediateRegion();
        const CExtractedLines lines = CLinesExtractor(*region, *page, {.SkipUnderlines = true}).Extract();
        const CTablesOfContentsExtractor extractor(*region, page, nullptr, lines, /*isRotatedImage*/ false);
        const CTablesOfContents tables = extractor.Extract().Tables;
        EXPECT_EQ(describe(tables.empty() ? nullptr : &*tables[0]), all);
        EXPECT_EQ(describe(extractor.ExtractBest()), best);
    }
}
