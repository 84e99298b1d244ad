/*
 * Checks which rows between bands of text are reported as dividing gaps. Each case feeds bands,
 * separators or object edges to a finder and compares the intervals it returns, with values chosen
 * right at the limits.
 */
#include "Separators/SectionsFinder.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

constexpr CSRect area(0, 100, 500, 1000);

// A gap of the rows 200-220 that is too narrow, unless a separator lies in it.
CSectionsFinder makeFinderWithNarrowGap()
{
    CSectionsFinder finder(area);
    // The gap has 20 rows: too few for the first margins of 30, enough for the second ones of 10,
    // which count once a separator lies in it.
    finder.AddSection({100, 200}, {30, 30}, {10, 10});
    finder.AddSection({220, 300}, {30, 30}, {10, 10});
    return finder;
}

}

TEST(SectionsFinder, GapsMustBeWiderThanMargins)
{
    // The limits differ by side: in a gap of 20 rows, a margin below the upper band may be 20 but
    // not 21, one above the lower band 19 but not 20. A margin of 60 below row 200 reaches 260, so
    // it also closes the gap 230-250, and only 260-270 is left.
    const struct {
        const char* what;
        std::vector<std::pair<CSInterval, CSectionMargins>> bands;
        CIntervals boundaries;
    } cases[] = {
        {"no text", {}, {}},
        {"touching", {{{100, 200}, {}}, {{200, 300}, {}}}, {}},
        {"unsorted and nested", {{{500, 600}, {}}, {{120, 130}, {}}, {{100, 200}, {}}, {{250, 300}, {}}},
            {{200, 250}, {300, 500}}},
        {"the widest margins that fit", {{{100, 200}, {99, 20}}, {{220, 300}, {19, 99}}}, {{200, 220}}},
        {"margin below", {{{100, 200}, {0, 21}}, {{220, 300}, {}}}, {}},
        {"margin above", {{{100, 200}, {}}, {{220, 300}, {20, 0}}}, {}},
        {"margin over two gaps", {{{100, 200}, {0, 60}}, {{220, 230}, {}}, {{250, 260}, {}}, {{270, 280}, {}}},
            {{260, 270}}},
    };
    for (const auto& [what, bands, boundaries] : cases) {
        CSectionsFinder finder(area);
        for (const auto& [rows, margins] : bands)
            finder.AddSection(rows, margins, {});
        EXPECT_EQ(finder.FindSections(false), boundaries) << what;
    }
}

TEST(SectionsFinder, SeparatorAllowsNarrowerGap)
{
    // The first separator shares just one column with the area and ends exactly where the text
    // starts. The second runs one row into the text, and the third starts at the area's exclusive
    // right edge.
    const struct {
        const char* what;
        CSRect rect;
        bool isVertical, divides;
    } cases[] = {
        {"in the gap", {499, 218, 800, 220}, false, true},
        {"partly in the text", {0, 218, 500, 221}, false, false},
        {"beside the area", {500, 205, 800, 208}, false, false},
        {"vertical", {10, 202, 12, 218}, true, false},
    };
    for (const auto& [what, rect, isVertical, divides] : cases) {
        const CBlackSeparator separator(rect, isVertical, {});
        CSectionsFinder finder = makeFinderWithNarrowGap();
        finder.AddSeparator(&separator);
        EXPECT_EQ(finder.FindSections(false).Size(), divides ? 1 : 0) << what;
    }
}

TEST(SectionsFinder, EdgesOfObjectsDivideAndNarrow)
{
    CSectionsFinder finder = makeFinderWithNarrowGap();
    // This object's bottom edge at 210 lies in the gap's rows, but the object is beside the area
    // and so divides nothing.
    finder.AddObject({500, 100, 600, 210});
    EXPECT_EQ(finder.FindSections(true), CIntervals());
    // The finder keeps what was added, so each step builds on the last. The top edge at 215 now
    // cuts the gap short, but only when objects are asked for.
    finder.AddObject({0, 215, 500, 305});
    EXPECT_EQ(finder.FindSections(false), CIntervals());
    EXPECT_EQ(finder.FindSections(true), (CIntervals{{200, 215}}));
    finder.AddObject({0, 95, 500, 204});
    EXPECT_EQ(finder.FindSections(true), (CIntervals{{204, 215}}));
}
