/*
 * Tests how CJK numerals are put together from strokes, how numerals form lines, and how the
 * direction of text is judged. The cases stand in tables and often come in pairs one pixel apart,
 * on either side of a limit. Results are compared as lists, so their order is part of what is
 * expected: among the numerals and lines here, the lower one comes first.
 */
#include "Lines/CjkNumerals.h"
#include "Lines/CjkTextDirectionDetector.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Test/PlacedWords.h"

#include <gtest/gtest.h>

using namespace Test;
using namespace Velmora;
using Vtl::CArray;
using Vtl::CPtr;

namespace {

// Characters are 30 pixels high. For vertical text everything is transposed, there and back.
CArray<CSRect> findNumerals(const CArray<CSRect>& strokes, bool isVertical, const CSRect& rule = {})
{
    // Serves both ways: transposing twice gives the rectangle back, so one table of horizontal
    // cases also covers vertical text.
    const auto place = [&](const CSRect& rect) { return isVertical ? Transposed(rect) : rect; };
    CPageContent page({0, 0, 500, 500}, 100);
    if (!rule.IsEmpty())
        page.BlackSeparators[isVertical]->Add(new CBlackSeparator(place(rule), isVertical, CQuality::BestQuality));
    CArray<CPtr<CWordFragment>> words;
    for (const CSRect& stroke : strokes) {
        words.Add(PlaceLetters({place(stroke)}));
        words.back()->IsVertical = isVertical;
    }
    CArray<CSRect> found;
    for (const CCjkNumeral& numeral : CCjkNumeralsFinder(page, 30, isVertical).Find(words))
        found.Add(place(numeral.Rect));
    return found;
}

CArray<CCjkNumeral> makeNumerals(const CArray<CSRect>& rects)
{
    CArray<CCjkNumeral> numerals;
    for (const CSRect& rect : rects)
        numerals.Add({rect, {}});
    return numerals;
}

}

TEST(CjkNumerals, StrokesAreStacked)
{
    // The character size of 30 sets the limits. A gap of 15 between strokes (13 to 28) still joins
    // them, one of 16 doesn't; left ends 7 pixels apart keep them separate. A stroke 30 long and 3
    // thick passes, while lengths of 31 and 17 and thicknesses of 2 and 11 fail. Four stacked
    // strokes give nothing at all, not even a three. A rule that starts at the stroke's bottom row
    // 13 spoils it, one at row 14 doesn't.
    const struct {
        const char* what;
        CArray<CSRect> strokes, numerals;
        CSRect rule = {};
    } cases[] = {
        {"three", {{12, 10, 38, 13}, {14, 22, 36, 25}, {10, 36, 40, 39}}, {{10, 10, 40, 39}}},
        {"four are a hatching", {{10, 10, 40, 13}, {10, 20, 40, 23}, {10, 30, 40, 33}, {10, 40, 40, 43}}, {}},
        {"half a character apart", {{10, 10, 40, 13}, {10, 28, 40, 31}}, {{10, 10, 40, 31}}},
        {"farther apart", {{10, 10, 40, 13}, {10, 29, 40, 32}}, {{10, 29, 40, 32}, {10, 10, 40, 13}}},
        {"ends differ", {{17, 10, 40, 13}, {10, 20, 40, 23}}, {{10, 20, 40, 23}, {17, 10, 40, 13}}},
        {"two stacks side by side", {{10, 10, 40, 13}, {50, 11, 80, 14}, {10, 25, 40, 28}, {50, 26, 80, 29}},
            {{50, 11, 80, 29}, {10, 10, 40, 28}}},
        {"too long, short, thin and thick", {{0, 0, 31, 3}, {0, 50, 17, 53}, {0, 100, 30, 102}, {0, 150, 30, 161}}, {}},
        {"a rule touches", {{10, 10, 40, 13}}, {}, {0, 13, 200, 15}},
        {"a rule is near", {{10, 10, 40, 13}}, {{10, 10, 40, 13}}, {0, 14, 200, 16}},
    };
    for (const auto& [what, strokes, numerals, rule] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(findNumerals(strokes, false, rule), numerals);
        EXPECT_EQ(findNumerals(strokes, true, rule), numerals);
    }
}

TEST(CjkNumerals, DashesAndVerticalTextAreNoStrokes)
{
    const CPageContent page({0, 0, 500, 500}, 100);
    // The first word spans the size of a valid stroke, 30 by 3, but consists of two pieces. The
    // second has the very shape of a stroke and fails only because it is marked vertical while the
    // finder looks for horizontal text.
    const CArray<CPtr<CWordFragment>> words = {
        PlaceLetters({{10, 10, 22, 13}, {26, 10, 40, 13}}), PlaceLetters({{10, 50, 40, 53}})};
    words[1]->IsVertical = true;
    EXPECT_TRUE(CCjkNumeralsFinder(page, 30, false).Find(words).empty());
}

TEST(CjkNumerals, Lines)
{
    // A thin numeral in rows 14 to 17 joins the one in rows 0 to 30, but one in rows 24 to 27
    // doesn't, though it lies within them too: it makes a line of its own, which loses to the
    // higher one. Lines that merely touch at row 30 both stay. At equal height the lower one wins.
    const struct {
        const char* what;
        CArray<CSRect> numerals, lines;
    } cases[] = {
        {"a one in the middle of a three", {{0, 0, 30, 30}, {40, 14, 70, 17}}, {{0, 0, 70, 30}}},
        {"in equal rows", {{0, 0, 30, 30}, {40, 0, 70, 30}, {80, 0, 110, 30}}, {{0, 0, 110, 30}}},
        {"a pixel lower", {{0, 0, 30, 30}, {40, 1, 70, 31}}, {{0, 0, 70, 31}}},
        {"thin ones in equal rows", {{0, 10, 20, 12}, {30, 10, 50, 12}}, {{0, 10, 50, 12}}},
        {"two rows", {{0, 0, 30, 30}, {0, 30, 30, 60}}, {{0, 30, 30, 60}, {0, 0, 30, 30}}},
        {"the higher line is the upper one", {{0, 0, 30, 30}, {40, 28, 70, 31}}, {{0, 0, 30, 30}}},
        {"equally high", {{0, 0, 30, 30}, {40, 20, 70, 50}}, {{40, 20, 70, 50}}},
        {"one line removes two", {{0, 0, 30, 30}, {40, 24, 70, 27}, {80, 28, 110, 31}}, {{0, 0, 30, 30}}},
    };
    for (const auto& [what, numerals, lines] : cases) {
        SCOPED_TRACE(what);
        CArray<CSRect> found;
        for (const CCjkNumeralLine& line : CCjkNumeralLinesBuilder::BuildLines(makeNumerals(numerals)))
            found.Add(line.Rect);
        EXPECT_EQ(found, lines);
    }
}

TEST(CjkNumerals, OneNarrowGapMakesALineDense)
{
    const auto isDense = [](const CArray<CSRect>& rects) {
        return CCjkNumeralLinesBuilder::IsDenseLine({{}, makeNumerals(rects)});
    };
    EXPECT_TRUE(isDense({{0, 0, 30, 3}}));
    EXPECT_FALSE(isDense({{0, 0, 30, 3}, {50, 0, 70, 3}}));
    // The gap of 19 between columns 30 and 49 is enough, against 20 in the case before, and the
    // wide gap up to column 200 does no harm. The numerals are given out of order on purpose.
    EXPECT_TRUE(isDense({{200, 0, 230, 3}, {0, 0, 30, 3}, {49, 0, 69, 3}}));
}

TEST(CjkTextDirectionDetector, WeighsLinesByTheirLength)
{
    const struct {
        const char* what;
        CArray<CSRect> horizontal, vertical, exceptions;
        TCjkTextDirection direction;
    } cases[] = {
        {"nothing inside", {{100, 0, 200, 10}}, {}, {}, CTD_None},
        {"horizontal", {{0, 0, 50, 10}}, {}, {}, CTD_Horizontal},
        {"half a character doesn't count", {{95, 0, 105, 10}}, {{0, 0, 10, 50}}, {}, CTD_Vertical},
        {"the longer wins", {{0, 0, 60, 10}}, {{0, 20, 10, 70}}, {}, CTD_MostlyHorizontal},
        {"what lies outside is lost", {{60, 0, 200, 10}}, {{0, 20, 10, 70}}, {}, CTD_MostlyVertical},
        {"size doesn't matter", {{0, 0, 100, 20}}, {{0, 20, 10, 70}}, {}, CTD_EvenlyMixed},
        {"an exception", {{0, 0, 20, 10}}, {{0, 20, 10, 70}}, {{0, 20, 10, 70}}, CTD_Horizontal},
    };
    for (const auto& [what, horizontal, vertical, exceptions, direction] : cases) {
        SCOPED_TRACE(what);
        CLineFragments lines;
        for (const bool isVertical : {false, true}) {
            for (const CSRect& rect : isVertical ? vertical : horizontal) {
                const auto word = PlaceWord(rect);
                word->IsVertical = isVertical;
                lines.Add(new CLineFragment(word));
            }
        }
        EXPECT_EQ(
            CCjkTextDirectionDetector(lines, exceptions).Detect(*Image::CreateRegion({0, 0, 100, 100})), direction);
    }
}
