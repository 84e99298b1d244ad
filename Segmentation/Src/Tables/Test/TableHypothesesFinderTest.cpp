/*
 * Lays words, rules and white separators on a page of 1000 by 1000 pixels, runs the table finder
 * over it and compares the hypotheses it returns, each a rectangle with the source that proposed
 * it. CTablePage collects the content; its Find turns what is there at that moment into page
 * objects for a fresh finder, so content has to be placed before the call. Expected rectangles are
 * exact to the pixel, including the margin that some sources add. The first test covers the
 * parameters object instead, and the last one the cache of region lines.
 */
#include "Tables/Hypotheses/TableHypothesesFinder.h"

#include "Platform/Vantle/Registry.h"
#include "Tables/Hypotheses/RegionLines.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace Velmora {

// GoogleTest finds this by argument-dependent lookup, so it has to stay in the namespace of the
// type and not in the anonymous one below. Without it a failed comparison would print raw bytes.
static void PrintTo(const CTableHypothesis& hypothesis, std::ostream* stream)
{
    *stream << "source " << hypothesis.Source << " at " << hypothesis.Rect;
}

}

namespace {

using CParams = CTableHypothesesFinderParams;
using CRects = Vtl::CArray<CSRect>;

class CTablePage : public CPlacedPage {
public:
    explicit CTablePage(const CRects& rules = {}) : CPlacedPage({0, 0, 1000, 1000})
    {
        for (const CSRect& rule : rules)
            addSeparator<CBlackSeparator>(rule, Content->BlackSeparators);
    }
    void AddWhite(const CSRect& rect) { addSeparator<CWhiteSeparator>(rect, Content->WhiteSeparators); }

    // Words 50 pixels wide below each other, from the row 100 on. Those of neighbouring columns are too far apart for a
    // line.
    CTableColumn AddColumn(int number, int rowsCount, int rowHeight, int wordHeight = 10)
    {
        // Column 0 takes 100 to 150, column 1 190 to 240 and column 2 280 to 330, which leaves 40
        // blank pixels between neighbours.
        const int left = 100 + 90 * number;
        CTableColumn column;
        for (int row = 0; row < rowsCount; ++row) {
            const int top = 100 + rowHeight * row;
            AddWord({left, top, left + 50, top + wordHeight});
            // The rectangle ends with the last word, not with the row pitch: 10 rows of 20 pixels
            // with words 10 high give 100 to 290.
            column.Rect |= CSRect(left, top, left + 50, top + wordHeight);
        }
        return column;
    }

    // The finder learns of columns through the second argument. A test that drops the result of
    // AddColumn checks what the finder makes of the bare words.
    CTableHypotheses Find(const CParams& params = {}, const CTableColumns& columns = {}) const
    {
        CTableHypothesesFinder finder(Region, Create(), params);
        finder.AddTableColumns(columns);
        return finder.Find();
    }

private:
    template<class T, class TCollections>
    static void addSeparator(const CSRect& rect, TCollections& collections)
    {
        // The flag doubles as the index of the collection, 0 for horizontal and 1 for vertical. A
        // square counts as horizontal.
        const bool isVertical = rect.Height() > rect.Width();
        collections[isVertical]->Add(new T(rect, isVertical, CQuality::BestQuality));
    }
};

// Takes the rules by value, so the list shared by several cases stays as it was.
CRects with(CRects rects, const CSRect& another)
{
    rects.Add(another);
    return rects;
}

}

TEST(TableHypothesesFinder, HostMakesAndClonesParams)
{
    const auto params = Vtl::CreateObject<ITableHypothesesFinderParams>(u"Velmora.TableHypothesesFinderParamsClass");
    EXPECT_TRUE(*params == CParams());
    params->IsExtendedSearch = true;
    // The clone is taken between the two changes: it must have the first one and must not follow
    // the second, which shows that it is a copy of its own.
    const auto clone = params->Clone();
    params->MinGroupSize = 6;
    EXPECT_TRUE(*clone == CParams{.IsExtendedSearch = true});
}

TEST(TableHypothesesFinder, FindsRuledTables)
{
    const CSRect box(100, 100, 300, 160);
    // Four rules, each 2 pixels thick, whose outer edges make up the box. With the bar added in
    // later cases there are five, one short of a MinGroupSize of 6.
    const CRects frame{{100, 100, 300, 102}, {100, 158, 300, 160}, {100, 100, 102, 160}, {298, 100, 300, 160}};
    // Three rules of equal width, 30 pixels from one to the next. Their common bottom is 162, so
    // half a line of 5 pixels around them ends at 167.
    const CRects lines{{100, 100, 300, 102}, {100, 130, 300, 132}, {100, 160, 300, 162}};
    const struct {
        const char* What;
        CRects Rules;
        CTableHypotheses Found;
        CParams Params;
    } cases[] = {
        {"a box", frame, {{box, HS_RuledFrame}}, {}},
        {"a box may be anything", frame, {}, {.IsSeparatorsOnly = true}},
        // Around a group in which all words lie there is a third of a line more, around a stack of rules half of one.
        {"a crossing in a box", with(frame, {200, 100, 202, 160}),
            {{box, HS_RuledFrame}, {{97, 97, 303, 163}, HS_CrossingGroup}, {{95, 95, 305, 165}, HS_SpacedRules}}, {}},
        {"a group too small", with(frame, {200, 100, 202, 160}),
            {{box, HS_RuledFrame}, {{95, 95, 305, 165}, HS_SpacedRules}}, {.MinGroupSize = 6}},
        {"three lines", lines, {{{95, 95, 305, 167}, HS_AlignedRules}}, {}},
        {"two lines", {lines[0], lines[1]}, {}, {}},
        {"a bar through them", with(lines, {200, 100, 202, 162}), {{{97, 97, 303, 165}, HS_CrossingGroup}}, {}},
        {"a bar too short to matter", with(lines, {200, 120, 202, 145}),
            {{{100, 120, 300, 145}, HS_CrossingGroup}, {{95, 95, 305, 167}, HS_AlignedRules}}, {}},
        {"ends 21 pixels apart", {lines[0], lines[1], {100, 160, 321, 162}}, {{{95, 95, 326, 167}, HS_AlignedRules}},
            {}},
        {"ends 22 pixels apart", {lines[0], lines[1], {100, 160, 322, 162}}, {}, {}},
        {"lines far apart", {lines[0], {100, 200, 300, 202}, {100, 300, 300, 302}},
            {{{95, 95, 305, 307}, HS_SpacedRules}}, {}},
    };
    // The two words are 10 pixels high and lie in opposite corners of the box. They set the
    // margins: a third of a line is 3 pixels, half of one is 5. The short bar from 120 to 145
    // forms a group with the middle rule that leaves the first word outside, so that group gets no
    // margin.
    for (const auto& [what, rules, found, params] : cases) {
        SCOPED_TRACE(what);
        CTablePage page(rules);
        page.AddWord({110, 110, 150, 120});
        page.AddWord({250, 140, 290, 150});
        EXPECT_EQ(page.Find(params), found);
    }
}

TEST(TableHypothesesFinder, TakesTheBordersOfDarkAreasForRules)
{
    // There is no separator and no word on this page, so the frame can come from nothing but the
    // border of the zone, and it has no margin.
    const CSRect zone(100, 100, 300, 160);
    CTablePage page;
    page.Content->InvertedZones->Add(new CInvertedZone(zone));
    EXPECT_EQ(page.Find(), (CTableHypotheses{{zone, HS_RuledFrame}}));
    EXPECT_EQ(page.Find({.IgnoreInvertedZoneBorders = true}), CTableHypotheses());
}

TEST(TableHypothesesFinder, JoinsBrokenRules)
{
    // The left parts alone would make a table, and so would the right ones.
    CTablePage page({{100, 100, 180, 102}, {220, 100, 300, 102}, {100, 130, 180, 132}, {220, 130, 300, 132},
        {100, 160, 180, 162}, {220, 160, 300, 162}});
    // Each mark is 1 pixel high and fills 186 to 214 of the gap between 180 and 220, so 6 pixels
    // stay blank on either side of it.
    for (const int top : {100, 130, 160})
        page.Add({186, top, 214, top + 1}, 0);
    page.AddWord({110, 110, 150, 120});
    const CTableHypothesis table{{95, 95, 305, 167}, HS_AlignedRules};
    // Counts one hypothesis instead of comparing the whole result, since the halves may give
    // others. A rectangle from 95 to 305 needs rules that run from 100 to 300, that is, joined
    // ones.
    EXPECT_EQ(std::ranges::count(page.Find(), table), 0);
    EXPECT_EQ(std::ranges::count(page.Find({.IsExtendedSearch = true}), table), 1);
}

TEST(TableHypothesesFinder, JoinsTwoRulesByTheWhiteBetweenThem)
{
    // Two rules alone are too few for a table, as the case of two lines above shows. Here a white
    // separator stands upright between them, and the result is their common rectangle without a
    // margin. With IsSeparatorsOnly the pair gives nothing.
    CTablePage page({{100, 100, 300, 102}, {100, 200, 300, 202}});
    page.AddWord({110, 110, 150, 120});
    page.AddWhite({195, 105, 205, 198});
    EXPECT_EQ(page.Find(), (CTableHypotheses{{{100, 100, 300, 202}, HS_SpacedRules}}));
    EXPECT_EQ(page.Find({.IsSeparatorsOnly = true}), CTableHypotheses());
}

TEST(TableHypothesesFinder, JoinsColumnsOfText)
{
    // Runs down the middle of the blank between column 0, which ends at 150, and column 1, which
    // begins at 190.
    const CSRect rule(170, 100, 172, 290);
    const struct {
        const char* What;
        int ColumnsCount;
        bool IsLastCloser; // two lines of the last column stand beside each of the others
        CRects Rules;
        CTableHypotheses Found; // half a line around
    } cases[] = {
        {"three columns", 3, false, {}, {{{95, 95, 335, 295}, HS_TableColumns}}},
        {"two columns may be anything", 2, false, {}, {}},
        {"two columns with a rule between them", 2, false, {rule}, {{{95, 95, 245, 295}, HS_TableColumns}}},
        {"two columns with different rows", 2, true, {rule}, {}},
    };
    for (const auto& [what, columnsCount, isLastCloser, rules, found] : cases) {
        SCOPED_TRACE(what);
        CTablePage page(rules);
        CTableColumns columns;
        // In the uneven case the last column has 20 rows at a pitch of 10 and the others 10 rows
        // at a pitch of 20. Words 18 high make one line reach beside two: 100 to 118 covers both
        // 100 to 107 and 110 to 117.
        for (int i = 0; i < columnsCount; ++i)
            columns.Add(isLastCloser && i == columnsCount - 1 ? page.AddColumn(i, 20, 10, 7)
                                                              : page.AddColumn(i, 10, 20, isLastCloser ? 18 : 10));
        EXPECT_EQ(page.Find({}, columns), found);
    }
}

TEST(TableHypothesesFinder, FindsSparseColumnsBetweenWhiteSeparators)
{
    const auto find = [](int rowsCount, int rowHeight, bool isExtended) {
        CTablePage page;
        for (int i = 0; i < 3; ++i)
            page.AddColumn(i, rowsCount, rowHeight);
        // The separators fill the two blanks between the columns but are shifted against each
        // other by 10 pixels. The second begins at 90, above the first words, and the expected top
        // follows it; the other sides lie one pixel outside the words.
        page.AddWhite({150, 100, 190, 400});
        page.AddWhite({240, 90, 280, 390});
        return page.Find({.IsExtendedSearch = isExtended});
    };
    // Six rows at a pitch of 58 leave 48 blank pixels between lines and end at 400. Fifteen rows
    // at a pitch of 20 fill nearly the same height but leave only 10.
    EXPECT_EQ(find(6, 58, true), (CTableHypotheses{{{99, 90, 331, 401}, HS_WhiteSeparators}}));
    EXPECT_EQ(find(6, 58, false), CTableHypotheses());
    EXPECT_EQ(find(15, 20, true), CTableHypotheses()) << "columns of running text";
}

TEST(TableHypothesesFinder, FindsWhiteGapsBelowEachOther)
{
    const auto find = [](int columnsCount, int rowsCount) {
        CTablePage page;
        for (int i = 0; i < columnsCount; ++i)
            page.AddColumn(i, rowsCount, 20);
        return page.Find({.IsExtendedSearch = true});
    };
    // No separators are placed, so the gaps are those between the words. Five columns make four
    // gaps in a row, and three rows of them are enough; one column or one row less is not. The
    // result is the bare rectangle of the words, 100 to 510 across.
    EXPECT_EQ(find(5, 3), (CTableHypotheses{{{100, 100, 510, 150}, HS_WhiteRects}}));
    EXPECT_EQ(find(4, 3), CTableHypotheses());
    EXPECT_EQ(find(5, 2), CTableHypotheses());
}

TEST(TableHypothesesFinder, StaysInTheRegion)
{
    // Its upper part begins 2 pixels left of the rules, where their margin would take 3.
    CTablePage page({{100, 100, 300, 102}, {200, 80, 202, 160}});
    page.AddWord({110, 110, 150, 120});
    // The rules span 100 to 300 and 80 to 160, so the margin of 3 would give a left side of 97.
    // The upper part of the region cuts it to 98, while the other three sides keep their margin.
    page.Region = Image::CreateRegionFromRects({{98, 0, 1000, 130}, {0, 130, 1000, 1000}});
    EXPECT_EQ(page.Find(), (CTableHypotheses{{{98, 77, 303, 163}, HS_CrossingGroup}}));
}

TEST(RegionLines, AreBuiltOnceWhileTheCacheExists)
{
    CTablePage page({{300, 0, 302, 500}, {310, 0, 312, 500}});
    page.AddColumn(0, 10, 20);
    // Created once, so that the separators are the only thing that differs between the calls of
    // build.
    const auto objects = page.Create();
    const auto build = [&](const CSeparatorVariants& separators) {
        return BuildRegionLines(*page.Region, *objects, separators);
    };
    const CSeparatorVariants rules = CollectSeparatorVariantsInRect(*page.Content, {0, 0, 1000, 1000}, true, SK_Black);
    // Both results live until the end of the statement, so two separate objects cannot share an
    // address by chance.
    EXPECT_NE(build(rules), build(rules));
    CreateRegionLinesCache();
    const auto lines = build(rules);
    EXPECT_EQ(lines->Size(), 10);
    EXPECT_EQ(build(rules), lines);
    EXPECT_NE(build({rules[0]}), lines);
    // The cache outlives this test unless it is destroyed here. The checks above are EXPECT and
    // not ASSERT, so a failed one still lets control get to this line.
    DestroyRegionLinesCache();
}
