/*
 * Checks two cheap judgements made about a band of a column. The first test draws a page, reads it
 * as a column and compares the quality that the whole column gets for one kind of arc, from 0 for
 * the worst to 1024 for the best. The second asks whether rows already cut off for some kinds rule
 * out other rows, depending on how the two intervals lie to each other.
 */
#include "TextColumnAnalysis/AprioriQuality.h"

#include "TextColumnAnalysis/CutOffIntervals.h"
#include "TextColumnAnalysis/Test/ReadColumn.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

namespace Velmora {

using ::Test::CPlacedPage;
using ::Test::ReadColumn;

namespace {

// Twelve lines, 20 pixels high, every 30 from 100 on, as wide as the page.
void drawText(CPlacedPage& page)
{
    // The last line ends at 450, which leaves room below for the blots that some cases add without
    // touching the text.
    for (int top = 100; top < 460; top += 30) {
        for (int left = 0; left < 1000; left += 100)
            page.AddWord({left, top, left + 90, top + 20});
    }
}

// The loop calls the drawing function of each case without a check, so an empty page needs one
// too.
void drawNothing(CPlacedPage&) {}

}

TEST(AprioriQualityCalculator, TellsAtAGlanceWhatABandMayBe)
{
    const struct {
        const char* what;
        TArcKind kind;
        void (*draw)(CPlacedPage&);
        int quality;
    } cases[] = {
        {"lines that follow each other closely", AK_Text,
            [](CPlacedPage& page) {
                for (int top = 100; top < 500; top += 20)
                    page.AddLine(top);
            },
            1024},
        {"a gap of many lines across the middle", AK_Text,
            [](CPlacedPage& page) {
                // The rows from 20 to 580 stay empty, 28 times the height of a line, and this
                // costs a quarter of the best quality.
                page.AddLine(0);
                page.AddLine(580);
            },
            768},
        {"words without rules", AK_Table, drawText, 512},
        {"a word three lines high", AK_Table,
            [](CPlacedPage& page) {
                drawText(page);
                page.Add({100, 500, 150, 560}, 0);
            },
            1024},
        {"no large blot", AK_KnownChart, drawText, 1024},
        {"a large blot", AK_KnownChart,
            [](CPlacedPage& page) {
                drawText(page);
                page.Add({100, 480, 180, 560}, 0);
            },
            512},
        {"nothing that divides it", AK_UnknownChart, drawText, 1024},
        {"a rule from top to bottom", AK_UnknownChart,
            [](CPlacedPage& page) {
                // The rule halves the quality here, while the same rule doubles that of a picture
                // below. At the left edge it divides nothing and changes nothing.
                page.AddRule({499, 0, 501, 600});
            },
            512},
        {"the same at the side", AK_UnknownChart,
            [](CPlacedPage& page) {
                page.AddRule({0, 0, 2, 600});
            },
            1024},
        {"nothing that divides it", AK_Picture, drawNothing, 512},
        {"a rule from top to bottom", AK_Picture,
            [](CPlacedPage& page) {
                page.AddRule({499, 0, 501, 600});
            },
            1024},
        {"full of text", AK_Screenshot, drawText, 0},
        {"something else than text", AK_Screenshot,
            [](CPlacedPage& page) {
                page.Add({100, 100, 900, 500}, 0);
            },
            1024},
        {"a justified paragraph", AK_TableOfContents, drawText, 0},
        {"none", AK_TableOfContents, drawNothing, 1024},
    };
    for (const auto& [what, kind, draw, quality] : cases) {
        // The kind belongs in the message because some descriptions occur for two kinds.
        SCOPED_TRACE(testing::Message() << "kind " << kind << ", " << what);
        CPlacedPage page;
        draw(page);
        const CColumnContext column = ReadColumn(page.Create());
        EXPECT_EQ(column.GetAprioriQualities().Calculate(kind, column.GetRegion()), quality);
    }
}

TEST(CutOffIntervals, SpareSomeBandsTheAnalysis)
{
    // The end is exclusive: rows from 200 on merely touch these, and 100 to 199 is already another
    // interval.
    const CSInterval rows(100, 200);
    const struct {
        const char* what;
        TCutOff cutOff;
        CSInterval asked;
        TArcKind kind;
        bool isCutOff;
    } cases[] = {
        {"the same rows", TCutOff::Same, rows, AK_Text, true},
        {"other rows", TCutOff::Same, {100, 199}, AK_Text, false},
        {"rows inside", TCutOff::Inner, {120, 200}, AK_Text, true},
        {"they reach further", TCutOff::Inner, {90, 180}, AK_Text, false},
        {"they overlap", TCutOff::Overlapping, {90, 180}, AK_Text, true},
        {"they only touch", TCutOff::Overlapping, {200, 300}, AK_Text, false},
        {"another kind", TCutOff::Same, rows, AK_Table, false},
        {"no rows", TCutOff::Inner, {150, 150}, AK_Text, false},
    };
    for (const auto& [what, cutOff, asked, kind, isCutOff] : cases) {
        SCOPED_TRACE(what);
        // New for each case, so that just one entry is ever in play. It holds for two kinds, and a
        // table isn't one of them.
        CCutOffIntervals intervals;
        intervals.Add(rows, cutOff, {AK_Text, AK_Empty});
        EXPECT_EQ(intervals.IsCutOff(asked, kind), isCutOff);
    }
}

}
