#include "Tables/TableVsListConflictResolver.h"

#include "TableStructures/Test/DrawnTable.h"
#include "Toolset/Test/LanguageSettings.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

using CTexts = std::vector<Vtl::CUnicodeString>;

// Reads the same in the whole of a row, and rows are 20 pixels high. Nothing is there in a row with an empty text.
class CRowReader : public Corvaine::IRecognizer {
public:
    // Copies the texts, so the reader does not depend on the caller's list.
    explicit CRowReader(const CTexts& texts) : texts(texts) {}

    bool IsAvailable() const override { return true; }
    Vtl::CPtr<Corvaine::CRecognizedText> RecognizeRect(const Vtl::CRect& rect, bool, bool, int) override
    {
        const Vtl::CPtr<Corvaine::CRecognizedText> result = new Corvaine::CRecognizedText;
        // A rectangle that begins at 40 gets the third text. There is no check of the range, so
        // the list needs an entry for each row that may be read. For an empty text the result has
        // no lines, but it is not null.
        if (const Vtl::CUnicodeString& text = texts[rect.top / 20]; !text.empty())
            result->Lines.emplace_back().Words.emplace_back().Variants.emplace_back().Text = text;
        return result;
    }

private:
    const CTexts texts;
};

// Each character gets the rectangle of the whole word. The run ends at the number of characters,
// so an empty text gives a run that ends at 0.
Vtl::CPtr<const CXObjectInfo> makeSourceText(const Vtl::CUnicodeString& text, const CSRect& rect)
{
    const Vtl::CPtr<CXTextSource> source = new CXTextSource;
    for (const char16_t character : text)
        source->Characters.Add({character, rect});
    const Vtl::CPtr<CXTextRunObjectInfo> run = new CXTextRunObjectInfo;
    run->Source = source;
    run->To = source->Characters.Size();
    const Vtl::CPtr<CXObjectInfo> info = new CXObjectInfo;
    info->Items.Add(run);
    return info;
}

// Makes new page objects on each call, so changes to the words between two calls take effect. The
// recognizer may be null.
bool isList(const Test::CDrawnTable& table, int textType, Corvaine::IRecognizer* recognizer)
{
    const CPagePtr page = Corvaine::IPageObjects::Create(table.Content, Test::InLanguage("en", textType));
    return IsListLikeTable(CTableDocumentModelObject({table.Structure}, page), recognizer);
}

}

TEST(TableVsListConflictResolver, ListsHaveMarkersBesideTheirTexts)
{
    const std::string item = " M : TTTTTTTTTT", white = "...............";
    const std::vector<std::string> items{item, white, item, white, item, white, item};
    const auto replaceRows = [&](const std::string& row, int first) {
        std::vector<std::string> changed = items;
        for (int i = first; i < 4; ++i)
            changed[2 * i] = row;
        return changed;
    };
    // One for each item, whose lines begin at 0, 20, 40 and 60.
    const CTexts numbers{u"1.", u"2.", u"3.", u"4."};
    const struct {
        const char* what;
        std::vector<std::string> rows;
        CTexts texts; // of the markers
        bool isList;
    } cases[] = {
        {"numbers", items, numbers, true},
        {"half of them words", items, {u"1.", u"2.", u"one", u"two"}, false},
        {"half of them unreadable", items, {u"1.", u"2.", u"", u""}, true},
        {"a marker of each kind", items, {u"1.", u"b)", u"\u2022", u"IV."}, false},
        {"specks behind the markers", items, {u"1.'", u"2.'", u"3.'", u"4.'"}, true},
        {"numbers with units", items, {u"1.kg", u"2.kg", u"3.kg", u"4.kg"}, false},
        {"a rule between", replaceRows(" M | TTTTTTTTTT", 0), numbers, false},
        {"text before", replaceRows(" A : M : TTTTTT", 0), numbers, false},
        {"texts that begin anywhere", replaceRows(" M :   TTTTTTTT", 2), numbers, false},
        {"markers as wide as the texts", replaceRows(" MMMMM : TTTTT ", 0), numbers, false},
    };
    // Two words among four markers spoil the list, while two unreadable ones do not count against
    // it. In the case of texts that begin anywhere, the upper two begin at 50 and the lower two at
    // 70.
    for (const auto& [what, rows, texts, expected] : cases) {
        SCOPED_TRACE(what);
        const Test::CDrawnTable table = Test::DrawTable(rows);
        CRowReader reader(texts);
        EXPECT_EQ(isList(table, Corvaine::TT_Image, &reader), expected);
        // Without a recognizer the markers of an image cannot be read, and even a good list is
        // then no list.
        EXPECT_FALSE(isList(table, Corvaine::TT_Image, nullptr));

        // Gives the same text to the marker and to the words beside it, just as the reader does.
        // This comes after the image checks because it changes the table they use.
        for (const auto& word : *table.Content->WordFragments)
            word->XInfo = makeSourceText(texts[word->GetRect().top / 20], word->GetRect());
        EXPECT_EQ(isList(table, Corvaine::TT_Source, nullptr), expected);
    }
}

TEST(TableVsListConflictResolver, SubItemsHaveAColumnOfTheirOwn)
{
    const Test::CDrawnTable table = Test::DrawTable({
        " M : TTTTTTTTTT",
        "...............",
        " M : TTTTTTTTTT",
        "...............",
        "   : M : TTTTTT",
        "...............",
        "   : M : TTTTTT",
    });
    // The boundary at 75 belongs to the sub-items only. The texts of the upper two items run
    // across it, so their cells right of 35 are merged in the rows 0 to 15 and 15 to 35.
    for (const CSRect& text : {CSRect(35, 0, 150, 15), CSRect(35, 15, 150, 35)})
        table.Structure->GetCellsForChange().MergeCellsInRect(text);
    // Follows the merging, since the grid is derived from the cells, and the occupied rectangles
    // are then set for the cells as they are now.
    table.Structure->UpdateGridFromCells();
    for (const CTableCell& cell : table.Structure->GetCells())
        cell.SetOccupiedRect(cell.GetContentsRect());

    const auto reads = [&](const CTexts& texts) {
        CRowReader reader(texts);
        return isList(table, Corvaine::TT_Image, &reader);
    };
    EXPECT_TRUE(reads({u"1.", u"2.", u"a)", u"b)"}));
    // Words in the first column do no harm as long as the column of the sub-items holds markers.
    EXPECT_TRUE(reads({u"one", u"two", u"a)", u"b)"}));
    // Now neither column will do: the first has words, and in the second only one of two is a
    // marker.
    EXPECT_FALSE(reads({u"one", u"two", u"a)", u"word"}));
}
