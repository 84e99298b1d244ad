/*
 * Checks PenalizeWrongColumns, which judges how two readings divide text into columns, and
 * ScoreTableOverColumn, which rates the boundaries of a table against a column of text. The
 * fixture owns one drawn page and a context made from it; its makers turn rectangles into columns,
 * and columns into the kinds of readings that are compared. A positive vote favours the first
 * reading. The test of the score goes without the fixture and draws a page for each case, as words
 * and rules differ between them.
 */
#include "Comparison/Text/TextColumnsComparator.h"

#include "Comparison/Test/MadeInstances.h"
#include "Comparison/Text/TableOverColumn.h"
#include "FoundLayout/FoundTableBlock.h"
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"
#include "Tables/Test/PlacedTable.h"
#include "TextColumns/Test/MadeColumn.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::ContextOf;
using Test::GetVote;
using Test::MakeInstance;

namespace {

using CInstancePtr = Vtl::CPtr<CDocumentModelInstance>;
using CColumnPtr = Vtl::CPtr<const CTextColumnDocumentModelObject>;

class TextColumnsComparator : public testing::Test {
protected:
    // Has to be declared before context, which is made from it, and context before page, which
    // refers into it: members are initialized in this order. Words added to drawn.Content later
    // still reach the comparator through the page objects.
    const ::Test::CPlacedPage drawn{{0, 0, 1000, 1000}};
    const CDocumentModelContext context = ContextOf(drawn.Create());
    const CPagePtr& page = context.PageObjects;

    CColumnPtr makeColumn(const Vtl::CArray<CSRect>& lines, TTextAlignment alignment = TA_Left) const
    {
        return ::Test::MakeColumn(page, lines, alignment);
    }
    // Each line as words.
    CColumnPtr makeColumnOfWords(const Vtl::CArray<Vtl::CArray<CSRect>>& lines, TTextAlignment alignment) const
    {
        CLineObjects made;
        for (const auto& words : lines)
            made.Add(::Test::MakeLineOfWords(*page, words));
        return makeColumnOf(::Test::MakeParagraph(made, alignment));
    }
    CColumnPtr makeColumnOf(const Vtl::CPtr<const CDocumentModelObject>& object) const
    {
        const auto column = CTextColumnDocumentModelObject::Create(page);
        column->AddObject(object);
        column->Fill();
        // Taken from the rectangle of the column, so the object has to be in before.
        column->SetRegion(Image::CreateRegion(column->GetRect()));
        return column;
    }

    // A reading of just the column's area.
    CInstancePtr single(const CColumnPtr& column, const CTextColumnIncuts& incuts = {}) const
    {
        // A copy, so that the narrowed region doesn't reach the other readings, which use the
        // whole page.
        CDocumentModelContext area = context;
        area.SetRegion(Image::CreateRegion(column->GetRect()));
        CAnalyzedIncuts analyzed;
        for (const CTextColumnIncut& incut : incuts)
            analyzed.Add({incut, MakeInstance(context, 500)});
        return new CSingleColumnDocumentModelInstance(
            *::Test::CreateIdleGenerator(area), CQuality(500), column, analyzed);
    }
    CInstancePtr several(const Vtl::CArray<CColumnPtr>& columns) const
    {
        return new CMultyColumnDocumentModelInstance(
            *::Test::CreateIdleGenerator(context), CQuality(500), columns, {}, nullptr, nullptr);
    }
    CInstancePtr composed(TDocumentModelKind kind, const CDocumentModelInstances& parts) const
    {
        return MakeInstance(context, 500, {.Kind = kind, .Parts = parts});
    }
    CInstancePtr withBlock(const Vtl::CPtr<CFoundBlock>& block) const
    {
        return MakeInstance(context, 500, {.Blocks = {block}});
    }
};

// Three lines, 20 pixels high and 10 apart.
Vtl::CArray<CSRect> placeLines(int left, int right, int top = 100)
{
    return {{left, top, right, top + 20}, {left, top + 30, right, top + 50}, {left, top + 60, right, top + 80}};
}

}

TEST_F(TextColumnsComparator, HasAMeasureForEachPairOfModels)
{
    const auto contents = CTableOfContentsDocumentModelObject::Create(page);
    contents->AddEntry(
        {::Test::MakeLines(*page, {{0, 0, 200, 20}})[0], ::Test::MakeLines(*page, {{280, 0, 300, 20}})[0]});
    contents->Update(*context.GetRegion());
    const CSRect text(0, 0, 300, 500), besideText(310, 0, 600, 500);
    // The texts of the two pages are 10 pixels apart, as are the columns made below. Against three
    // such columns this costs the pages 200 / 6, cut to 33 by the integer division; against two it
    // costs nothing.
    const auto twoPages =
        composed(DMK_TwoPagesModel, {withBlock(new CFoundTextBlock(Image::CreateRegion(text))),
                                        withBlock(new CFoundTextBlock(Image::CreateRegion(besideText)))});
    const auto first = makeColumn(placeLines(0, 190)), second = makeColumn(placeLines(200, 390)),
               third = makeColumn(placeLines(400, 590));

    // The words stand 15 pixels apart, the columns 5.
    Vtl::CArray<Vtl::CArray<CSRect>> left, right, wide, parted;
    for (const CSRect& line : placeLines(0, 0)) {
        const int top = line.top, bottom = line.bottom;
        left.Add({{0, top, 100, bottom}, {115, top, 200, bottom}});
        right.Add({{205, top, 300, bottom}, {315, top, 400, bottom}});
        // One gap, from 80 to 100. An incut that begins at 110 cuts into the second word, and one
        // at 90 falls into the gap.
        parted.Add({{0, top, 80, bottom}, {100, top, 200, bottom}});
        // Three gaps of 20 pixels, which makes 20 the usual space; an incut that begins at 110
        // falls into the second of them.
        wide.Add({{0, top, 50, bottom}, {70, top, 100, bottom}, {120, top, 150, bottom}, {170, top, 200, bottom}});
    }
    // The rectangle of an incut ends at 150 and so takes in two of the three lines, at 10 for
    // each: 2 * 10. For the narrow gutter, 60 / 11 comes to 5, which takes the -6 for straight
    // edges back to -1.
    const struct {
        const char* what;
        CInstancePtr first, second;
        int vote;
    } cases[] = {
        {"one column against the same", single(first), single(first), 0},
        {"nothing but a table of contents", single(makeColumnOf(contents)), composed(DMK_TableOfContentsModel, {}), -2},
        // A line counts for one with straight edges on both sides, half for one with a left edge only.
        {"a text against two of straight edges", single(makeColumn(placeLines(0, 390))),
            several(
                {makeColumn(placeLines(0, 190), TA_LeftAndRight), makeColumn(placeLines(200, 390), TA_LeftAndRight)}),
            -6},
        {"a text against two with a left edge", single(makeColumn(placeLines(0, 390))), several({first, second}), -2},
        // 5 pixels of white where 3/4 of 15 would be a gutter: 10 * (11 - 5) / 11.
        {"a gutter narrower than the spaces", single(makeColumn(placeLines(0, 400))),
            several({makeColumnOfWords(left, TA_LeftAndRight), makeColumnOfWords(right, TA_LeftAndRight)}), -6 + 5},
        {"two areas like one text", single(makeColumn(placeLines(0, 190))),
            composed(DMK_CompoundPageModel,
                {single(makeColumn({{0, 100, 190, 120}})), single(makeColumn({{0, 120, 190, 140}}))}),
            2 + 2 + 2},
        {"two areas of different print", single(makeColumn(placeLines(0, 190))),
            composed(DMK_CompoundPageModel,
                {single(makeColumn({{0, 100, 190, 120}})), single(makeColumn({{0, 120, 190, 160}}))}),
            2 - 1},
        {"areas beside each other", single(makeColumn(placeLines(0, 390))),
            composed(DMK_CompoundPageModel, {single(first), single(second)}), 0},
        // On both sides there is a column as wide and of the same print as each of the two.
        {"columns against areas", several({first, second}),
            composed(DMK_CompoundPageModel, {single(first), single(second)}), 2 * 2 * 4},
        {"pages against two columns", twoPages, several({first, second}), 0},
        {"pages no further apart than three columns", twoPages, several({first, second, third}), -20 * 10 / 6},
        {"an incut that ends lines at a usual space", single(makeColumnOfWords(wide, TA_Left)),
            single(makeColumn(placeLines(0, 100)), {{.Rect = {110, 100, 300, 150}, .Side = TIncutSide::Right}}),
            2 * 10},
        // Right of the only gap, which then tells what is usual.
        {"one that cuts into words", single(makeColumnOfWords(parted, TA_Left)),
            single(makeColumn(placeLines(0, 50)), {{.Rect = {110, 100, 300, 150}, .Side = TIncutSide::Right}}), 2 * 10},
        {"one that ends lines at their only gap", single(makeColumnOfWords(parted, TA_Left)),
            single(makeColumn(placeLines(0, 50)), {{.Rect = {90, 100, 300, 150}, .Side = TIncutSide::Right}}), 0},
    };
    const CInstancesComparatorByPenalty<PenalizeWrongColumns> comparator(context);
    for (const auto& [what, one, other, vote] : cases)
        EXPECT_EQ(GetVote(comparator, *one, *other), vote) << what;
}

TEST_F(TextColumnsComparator, KeepsListsOutOfTables)
{
    const Vtl::CArray<CSRect> rows = {{100, 100, 300, 120}, {100, 140, 300, 160}, {100, 180, 300, 200}};
    const auto columns = several({makeColumn(rows), makeColumn(placeLines(400, 600))});
    const auto table = withBlock(new CFoundTableBlock({90, 90, 610, 210}, {}, {}));
    const CInstancesComparatorByPenalty<PenalizeWrongColumns> comparator(context);
    // Has to run before the loop: the page has no bullets yet, and the loop adds them to the page
    // that the same comparator and readings go on using.
    EXPECT_EQ(GetVote(comparator, *columns, *table), 0) << "no list";
    for (const CSRect& row : rows) {
        drawn.Content->WordFragments->Add(::Test::PlaceWord({140, row.top, 300, row.bottom}));
        // A mark of 10 x 10 pixels in the middle of the line's height, 30 pixels before its text.
        const Vtl::CPtr<CWordFragment> bullet = new CWordFragment({100, row.top + 5, 110, row.top + 15});
        // Poor as text and best as punctuation, so that the mark passes for a bullet and not for a
        // letter.
        bullet->TextQuality = CQuality(64);
        bullet->PunctuationQuality = CQuality::BestQuality;
        drawn.Content->WordFragments->Add(bullet);
    }
    // A table over the list now loses by 8. The one at 700 shares no place with either column, so
    // the bullets don't count against it.
    EXPECT_EQ(GetVote(comparator, *columns, *table), 8);
    EXPECT_EQ(GetVote(comparator, *columns, *withBlock(new CFoundTableBlock({700, 90, 900, 210}, {}, {}))), 0);
}

TEST(TableOverColumn, AsksWhetherItsBoundariesFitTheText)
{
    // Wider than the text, which runs from 100 to 500, and as high as its three lines, from 100 to
    // 180.
    const CSRect place(50, 100, 550, 180);
    const struct {
        const char* what;
        CSRect table;
        CIntervals rows, columns;
        CSRect rule;
        // 271 leaves 1 pixel between the words, so a boundary from 290 to 310 cuts the second one;
        // 330 leaves 60, three times the height of a line, and the same boundary stands in white.
        int secondWord; // where it begins; the first one ends at 270
        // Fractions are rounded. The row between two lines gets 8 * 5 / 9 = 4.4, so -4. The column
        // in white gets 4 * 40 / 60 = 2.7 for each line, which becomes 3 before the three lines
        // are added up to 9.
        int score;
    } cases[] = {
        {"beside the text", {600, 100, 900, 180}, {}, {}, {}, 271, 0},
        {"no boundaries", place, {}, {}, {}, 271, 0},
        // 6 pixels, where rows are parted by 11 and more: 8 * (11 - 6) / (11 - 2).
        {"a row between two lines", place, {{122, 128}}, {}, {}, 271, -4},
        {"a row below a rule", place, {{122, 128}}, {}, {50, 124, 550, 126}, 271, 6},
        {"a column through words", place, {}, {{290, 310}}, {}, 271, -3},
        {"a column that begins with a word", place, {}, {{330, 340}}, {}, 330, -3},
        // Three lines, each 4 * (60 - 20) / (80 - 20).
        {"a column in white that is three lines wide", place, {}, {{290, 310}}, {}, 330, 9},
    };
    for (const auto& [what, rect, rows, columns, rule, secondWord, score] : cases) {
        ::Test::CPlacedPage drawn({0, 0, 1000, 1000});
        // An empty rectangle means that the case has no rule.
        if (!rule.IsEmpty())
            drawn.AddRule(rule);
        Vtl::CArray<Vtl::CArray<CSRect>> words;
        for (const CSRect& line : placeLines(0, 0)) {
            words.Add({{100, line.top, 270, line.bottom}, {secondWord, line.top, 500, line.bottom}});
            // words.back() is the line just added. The same words go on the page here and into the
            // column below, so that the two agree.
            for (const CSRect& word : words.back())
                drawn.AddWord(word);
        }
        const CPagePtr page = drawn.Create();
        CLineObjects lines;
        for (const auto& line : words)
            lines.Add(::Test::MakeLineOfWords(*page, line));
        const auto column = CTextColumnDocumentModelObject::Create(page);
        column->AddObject(::Test::MakeParagraph(lines));
        column->Fill();
        const auto table = ::Test::PlaceTable(drawn, rect, rows, columns);
        table->SetQuality(CQuality::WorstQuality);
        const Vtl::CPtr<CTableDocumentModelObject> object =
            new CTableDocumentModelObject({table, CQuality::BestQuality}, page);
        EXPECT_EQ(ScoreTableOverColumn(*object, *column), score) << what;
    }
}
