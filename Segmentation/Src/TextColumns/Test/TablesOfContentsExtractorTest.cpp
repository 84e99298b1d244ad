#include "TextColumns/TablesOfContents/TablesOfContentsExtractor.h"

#include "Toolset/Test/DrawnPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

using CRows = std::vector<std::string>;

// With free rows between.
Vtl::CPtr<CPageContent> drawPage(const CRows& rows)
{
    CRows spaced;
    for (const std::string& row : rows)
        spaced.insert(spaced.end(), {row, ""});
    return Test::DrawPage(spaced);
}

std::string describe(const CTableOfContentsDocumentModelObject* table)
{
    if (!table)
        return "none";
    std::ostringstream text;
    text << table->GetContents().Entries.Size() << " entries, " << table->GetContents().OtherLines.Size() << " lines";
    for (const CCaption* caption : table->GetCaptions())
        text << ", caption at " << caption->GetRect().top / 20;
    return text.str();
}

}

TEST(TablesOfContentsExtractor, Drawn)
{
    const struct {
        const char* What;
        CRows Rows;
        const char *All, *Best;
    } cases[] = {
        {"titles and numbers",
            {"AAA BBBB CC                DD",
             "AA BBB                      E",
             "AAAA BB CCCC               DD",
             "AA BB CCC                  DD",
             "AAAAAA                     DD"},
            "5 entries, 0 lines", "5 entries, 0 lines"},
    };
    for (const auto& [what, rows, all, best] : cases) {
        SCOPED_TRACE(what);
        const auto page = Corvaine::IPageObjects::Create(drawPage(rows));
        const auto region = page->GetIntermediateRegion();
        const CExtractedLines lines = CLinesExtractor(*region, *page).Extract();
        const CTablesOfContentsExtractor extractor(*region, page, nullptr, lines, /*isRotatedImage*/ false);
        const CTablesOfContents tables = extractor.Extract().Tables;
        EXPECT_EQ(describe(tables.empty() ? nullptr : &*tables[0]), all);
        EXPECT_EQ(describe(extractor.ExtractBest()), best);
    }
}
