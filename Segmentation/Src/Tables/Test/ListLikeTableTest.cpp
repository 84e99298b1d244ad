#include "Tables/ListLikeTable.h"

#include "Tables/Test/PlacedTable.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPlacedPage;
using Test::PlaceTable;
using Test::PlaceTableRows;

namespace {

using CTexts = std::vector<Vtl::CUnicodeString>; // of the rows, which begin every 30 pixels; empty: can't be read

// Answers by position alone: a rectangle whose top is 65 gets texts[65 / 30], the third entry.
// There must be a text for each row that is asked for, as the index isn't checked. An empty text
// gives a result without lines, not a null pointer.
class CRowReader : public Corvaine::IRecognizer {
public:
    explicit CRowReader(const CTexts& texts) : texts(texts) {}

    bool IsAvailable() const override { return true; }
    Vtl::CPtr<Corvaine::CRecognizedText> RecognizeRect(const Vtl::CRect& rect, bool, bool, int) override
    {
        const Vtl::CPtr<Corvaine::CRecognizedText> result = new Corvaine::CRecognizedText;
        if (const Vtl::CUnicodeString& text = texts[rect.top / 30]; !text.empty())
            result->Lines.emplace_back().Words.emplace_back().Variants.emplace_back().Text = text;
        return result;
    }

private:
    const CTexts texts;
};

// Wraps one character as a word's source text. The run ends at 1, behind the sole character of its
// source.
Vtl::CPtr<const CXObjectInfo> makeSourceText(char16_t character, const CSRect& rect)
{
    const Vtl::CPtr<CXTextSource> source = new CXTextSource;
    source->Characters.Add({character, rect});
    const Vtl::CPtr<CXTextRunObjectInfo> run = new CXTextRunObjectInfo;
    run->Source = source;
    run->To = 1;
    const Vtl::CPtr<CXObjectInfo> info = new CXObjectInfo;
    info->Items.Add(run);
    return info;
}

// The page objects are made anew here, so a changed text type takes effect at the next call. The
// recognizer may be null.
bool isList(const CPlacedPage& page, const Vtl::CPtr<CTableStructure>& table, Corvaine::IRecognizer* recognizer)
{
    return IsListLikeTable(CTableDocumentModelObject({table, CQuality::BestQuality}, page.Create()), recognizer);
}

}

TEST(ListLikeTable, ListsHaveMarkersBesideTheirTexts)
{
    // The marker covers 0 to 10 and the text begins at 40, which leaves the white column that most
    // cases pass.
    const std::string item = "M   TTTTTTTTTT";
    const std::vector<std::string> items(4, item);
    const CTexts numbers{u"1.", u"2.", u"3.", u"4."};
    // Half of the markers may be unreadable, but not half of them words, and four kinds of marker
    // make no list. A rule from 24 to 26 lies in the white between 10 and 40 and so turns that
    // boundary into a drawn one. Texts that begin at 40 in two rows and at 60 in the others lack a
    // common edge.
    const struct {
        const char* what;
        std::vector<std::string> rows;
        CTexts markers;
        bool isList;
        CIntervals columns = {{10, 40}};
        std::vector<CSRect> rules = {};
    } cases[] = {
        {"numbers", items, numbers, true},
        {"half of them words", items, {u"1.", u"2.", u"one", u"two"}, false},
        {"half of them unreadable", items, {u"1.", u"2.", u"", u""}, true},
        {"a marker of each kind", items, {u"1.", u"b)", u"\u2022", u"IV."}, false},
        {"specks behind the markers", items, {u"1.'", u"2.'", u"3.'", u"4.'"}, true},
        {"numbers with units", items, {u"1.kg", u"2.kg", u"3.kg", u"4.kg"}, false},
        {"a rule between", items, numbers, false, {{10, 40}}, {{24, 0, 26, 110}}},
        {"text before", std::vector<std::string>(4, "A   M   TTTTTT"), numbers, false, {{10, 40}, {50, 80}}},
        {"texts that begin anywhere", {item, item, "M     TTTTTTTT", "M     TTTTTTTT"}, numbers, false},
        {"markers as wide as the texts", std::vector<std::string>(4, "MMMMM   TTTTT"), numbers, false, {{50, 80}}},
    };
    for (const auto& [what, rows, markers, expected, columns, rules] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        const auto table = PlaceTableRows(page, rows, columns, rules);
        CRowReader reader(markers);
        EXPECT_EQ(isList(page, table, &reader), expected);
        // The page isn't a source document, so without a recognizer nothing can be read and even
        // the true lists are turned down.
        EXPECT_FALSE(isList(page, table, nullptr));
    }
}

TEST(ListLikeTable, SubItemsHaveAColumnOfTheirOwn)
{
    CPlacedPage page;
    const auto table = PlaceTableRows(
        page, {"M   TTTTTTTTTT", "M   TTTTTTTTTT", "    M   TTTTTT", "    M   TTTTTT"}, {{10, 40}, {50, 80}});
    // The first two rows have no sub-item, so their text runs over the second and third columns.
    // The rectangles start at 25, the middle of the first gap, and end at the middles of the row
    // gaps, 25 and 55, so that each holds the cells of one row.
    for (const CSRect& text : {CSRect(25, 0, 140, 25), CSRect(25, 25, 140, 55)})
        table->GetCellsForChange().MergeCellsInRect(text);
    // Cells were merged behind the grid's back; this brings it into line before the table is
    // judged.
    table->UpdateGridFromCells();

    const auto reads = [&](const CTexts& markers) {
        CRowReader reader(markers);
        return isList(page, table, &reader);
    };
    // Markers in the second column are enough, even when the first holds words. One word among the
    // two sub-items spoils that.
    EXPECT_TRUE(reads({u"1.", u"2.", u"a)", u"b)"}));
    EXPECT_TRUE(reads({u"one", u"two", u"a)", u"b)"}));
    EXPECT_FALSE(reads({u"one", u"two", u"a)", u"word"}));
}

TEST(ListLikeTable, SourceTextNeedsNoRecognizer)
{
    CPlacedPage page;
    for (int row = 0; row < 4; ++row) {
        const int top = 30 * row;
        // The marker is in two parts, out of order.
        const CSRect dot(6, top + 10, 10, top + 20), digit(0, top, 5, top + 20);
        page.AddWord(dot)->XInfo = makeSourceText(u'.', dot);
        page.AddWord(digit)->XInfo = makeSourceText(u'1' + row, digit);
        page.AddWord({40, top, 140, top + 20});
    }
    const auto table = PlaceTable(page, {0, 0, 140, 110}, {{20, 30}, {50, 60}, {80, 90}}, {{10, 40}});
    // The characters are attached already, but they don't count until the page is declared a
    // source document.
    EXPECT_FALSE(isList(page, table, nullptr));
    page.Language->TextType = Corvaine::TT_Source;
    EXPECT_TRUE(isList(page, table, nullptr));
}
