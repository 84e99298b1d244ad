/*
 * Checks CTextArcAnalyzer on a page of evenly spaced words: which lines it takes into a band, when
 * it refuses to read a part of rows already read, and how rejected strips and leftover fragments
 * lower the quality. The cut-offs link one reading to the next, so a test either shares them on
 * purpose or starts with new ones.
 */
#include "TextColumnAnalysis/Arcs/TextArcAnalyzer.h"

#include "TextColumnAnalysis/Test/ReadColumn.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

namespace Velmora {

using ::Test::CPlacedPage;
using ::Test::ReadColumn;

namespace {

// Twelve lines, 20 pixels high, every 30 from 100 on; the last one ends at 450.
CPlacedPage createText()
{
    CPlacedPage page;
    // Tops run from 100 to 430. Each line has eight words, 90 wide with gaps of 10, and so ends at
    // 890.
    for (int top = 100; top < 460; top += 30) {
        for (int left = 100; left < 900; left += 100)
            page.AddWord({left, top, left + 90, top + 20});
    }
    return page;
}

CArcArea getArc(const CColumnContext& column, int top, int bottom)
{
    return {column, Image::CreateRegion({0, top, 1000, bottom})};
}

CArcAnalysisResultPtr read(const CColumnContext& column, int top, int bottom, CCutOffIntervals& cutOffs)
{
    return CTextArcAnalyzer(getArc(column, top, bottom)).Analyze(cutOffs);
}

int countLines(const CArcAnalysisResult& reading)
{
    int count = 0;
    for (const auto& paragraph : reading.Objects)
        count += Vtl::CheckedCast<CParagraphDocumentModelObject>(paragraph)->GetLines().Size();
    return count;
}

}

TEST(TextArcAnalyzer, TakesTheLinesThatLieInTheRows)
{
    const CPlacedPage page = createText();
    const struct {
        const char* what;
        // A line counts only if it lies wholly in the rows. From 140 to 200 the lines at 130 to
        // 150 and 190 to 210 are cut, which leaves the one at 160 to 180.
        int top, bottom, lines;
    } cases[] = {{"all", 90, 470, 12}, {"just these", 130, 210, 3}, {"cut lines are left out", 140, 200, 1},
        {"no whole line", 140, 175, 0}, {"between two lines", 121, 129, 0}};
    for (const auto& [what, top, bottom, lines] : cases) {
        SCOPED_TRACE(what);
        const CColumnContext column = ReadColumn(page.Create());
        CCutOffIntervals cutOffs;
        const CArcAnalysisResultPtr reading = read(column, top, bottom, cutOffs);
        EXPECT_EQ(reading != nullptr, lines > 0);
        EXPECT_EQ(reading != nullptr ? countLines(*reading) : 0, lines);
    }
}

TEST(TextArcAnalyzer, GoodTextIsNotReadAgainInParts)
{
    const struct {
        const char* what;
        // Lies between the lines that end at 240 and begin at 250, inside both of the rows read
        // first.
        CSRect rule;
        bool isRead;
    } cases[] = {{"plain text", {}, false}, {"a rule may divide it", {100, 245, 890, 247}, true}};
    for (const auto& [what, rule, isRead] : cases) {
        SCOPED_TRACE(what);
        const CPlacedPage page = createText();
        if (!rule.IsEmpty())
            page.AddRule(rule);
        const CColumnContext column = ReadColumn(page.Create());
        CCutOffIntervals cutOffs;
        // Has to come first: what it notes in cutOffs decides about the two readings below.
        ASSERT_NE(read(column, 90, 400, cutOffs), nullptr);
        // These rows are part of 90 to 400, so for plain text there is nothing new to gain.
        EXPECT_EQ(read(column, 90, 300, cutOffs) != nullptr, isRead);
        EXPECT_NE(read(column, 200, 470, cutOffs), nullptr); // it reaches further
    }
}

TEST(TextArcAnalyzer, WhatIsNoLineLowersTheQuality)
{
    const CPlacedPage page = createText();
    const Vtl::CPtr<Corvaine::IPageObjects> objects = page.Create();
    const CExtractedLines lines = ReadColumn(objects).GetInitialLines();
    const auto rate = [&](const CExtractedLines& changed) {
        // Takes just the document model context, from which a new column is then made with the
        // changed lines in place of its own.
        CDocumentModelContext context = ReadColumn(objects);
        // New for each rating. With shared ones the same rows could be refused the second time,
        // and the null result would be dereferenced.
        CCutOffIntervals cutOffs;
        return read(CColumnContext(context, AllArcKinds, &changed), 90, 470, cutOffs)->Quality.Value();
    };
    const int quality = rate(lines);

    CExtractedLines withStrips = lines; // together two text heights
    // The arc ends at 470, so the strip from 480 on lies outside it. The other two are 20 and 40
    // pixels high, 60 together.
    withStrips.RejectedStrips = {{200, 220}, {300, 340}, {480, 600}};
    EXPECT_NEAR(rate(withStrips), quality / 2, 1);

    CExtractedLines withFragments = lines;
    // One fragment as wide as the lines and 130 pixels high, wholly inside the arc.
    withFragments.LeftoverFragments = {new CWordFragment(CSRect(100, 200, 890, 330))};
    EXPECT_NEAR(rate(withFragments), quality / 3, 2);
}

}
