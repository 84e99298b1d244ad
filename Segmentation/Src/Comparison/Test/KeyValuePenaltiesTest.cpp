/*
 * Checks the penalties by which key-value forms and rival readings are judged against each other.
 * A test first puts words, rules, gaps and tables on a CForms page, then makes a CReader, which
 * turns the finished page into a context and builds readings from the tables or from plain blocks.
 * check() finally calls each penalty directly with the judged reading first and the other second,
 * and compares the number. Several tables share a page, stacked from top to bottom, so a rule or
 * gap drawn for one may also pass another.
 */
#include "Comparison/KeyValue/KeyValuePenalties.h"

#include "BusinessPages/KeyValue/KeyValuePageInstance.h"
#include "Comparison/Test/MadeInstances.h"
#include "FoundLayout/FoundTableBlock.h"
#include "PageModels/MarginText/MarginTextDocumentModelInstance.h"
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"
#include "Tables/Test/PlacedTable.h"
#include "TextColumns/Test/MadeColumn.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

using CReading = Vtl::CPtr<CDocumentModelInstance>;
using CTable = Vtl::CPtr<CTableStructure>;

// A page of 100 dpi with forms, whose text is 20 pixels high: keys at the left, values from x = 400 on.
class CForms : public ::Test::CPlacedPage {
public:
    // Each row has its words. The white between the rows, and that from x = 300 to 400, are the boundaries.
    CTable AddTable(const Vtl::CArray<Vtl::CArray<CSRect>>& rows, CSInterval gap = {300, 400})
    {
        // Rows must come from top to bottom, as each boundary runs from the bottom of what is
        // there so far to the top of the next row. Rows at y = 100 and 140 give the boundary 120
        // to 140 and a table from 100 to 160; the first row adds none.
        CIntervals boundaries;
        CSRect rect;
        for (const auto& words : rows) {
            const CSRect row = GetBoundingRect(words);
            if (!rect.IsEmpty())
                boundaries.Add({rect.bottom, row.top});
            // The width is fixed, whatever words the row has, so a row without a key still has a
            // key cell, an empty one.
            rect |= CSRect(100, row.top, 700, row.bottom);
            for (const CSRect& word : words)
                AddWord(word);
        }
        const CTable table = ::Test::PlaceTable(*this, rect, boundaries, {gap});
        table->SetQuality(CQuality::BestQuality);
        return table;
    }
    // A key of 100 and a value of 300 pixels in each row. A row begins 40 pixels below the last one.
    CTable AddPairs(int top, int count, int pitch = 40)
    {
        Vtl::CArray<Vtl::CArray<CSRect>> rows;
        // With the usual pitch 20 pixels of white lie between rows, as much as the text is high; a
        // pitch of 65 leaves 45.
        for (int y = top; rows.Size() < count; y += pitch)
            rows.Add({{100, y, 200, y + 20}, {400, y, 700, y + 20}});
        return AddTable(rows);
    }
    void AddGap(const CSRect& rect) const
    {
        Content->WhiteSeparators[true]->Add(new CWhiteSeparator(rect, true, CQuality::BestQuality));
    }
    // Characters of equal width, in the place of the word.
    void SetText(CWordFragment& word, std::u16string_view text) const
    {
        const Vtl::CPtr<CXTextSource> source = new CXTextSource;
        const CSRect& rect = word.GetRect();
        for (const char16_t character : text) {
            // The index is taken before the character is added. Multiplying before dividing keeps
            // rounding from adding up, and the last character ends exactly at the right edge: in a
            // word of 100 pixels, 7 characters end at 14, 28, 42, 57, 71, 85 and 100. An empty
            // text never gets to the division.
            const int from = source->Characters.Size(), count = static_cast<int>(text.size());
            source->Characters.Add({character, {rect.left + from * rect.Width() / count, rect.top,
                                                   rect.left + (from + 1) * rect.Width() / count, rect.bottom}});
        }
        const Vtl::CPtr<CXTextRunObjectInfo> run = new CXTextRunObjectInfo;
        run->Source = source;
        run->To = source->Characters.Size();
        const Vtl::CPtr<CXObjectInfo> info = new CXObjectInfo;
        info->Items.Add(run);
        word.XInfo = info;
    }
};

// Readings of a finished page.
struct CReader {
    // The context is made here, once, so the page must have all its words, rules and tables before
    // the reader is constructed.
    explicit CReader(const CForms& page) : Context(::Test::ContextOf(page.Create())) {}

    CReading AsForm(const CTableStructures& tables, const Vtl::CArray<CSRect>& headings = {}) const
    {
        CParagraphs paragraphs;
        for (const CSRect& heading : headings)
            paragraphs.Add(::Test::MakeParagraph(::Test::MakeLines(*Context.PageObjects, {heading})));
        return new CKeyValuePageInstance(
            *::Test::CreateIdleGenerator(Context), CQuality::BestQuality, tables, paragraphs, {});
    }
    CReading AsBlocks(const CFoundBlocks& blocks) const
    {
        return ::Test::MakeInstance(Context, 500, {.Kind = DMK_EmergencyModel, .Blocks = blocks});
    }
    // One block for each rectangle. An empty list gives a reading without blocks, which the tests
    // use as a rival that sees nothing.
    CReading AsTexts(const Vtl::CArray<CSRect>& texts) const
    {
        CFoundBlocks blocks;
        for (const CSRect& text : texts)
            blocks.Add(new CFoundTextBlock(Image::CreateRegion(text)));
        return AsBlocks(blocks);
    }

    const CDocumentModelContext Context;
};

// The penalty falls on Judged, and Other is what it is measured against. Some penalties look at
// the form in Judged and others at the form in Other, so swapping the two changes what a case
// checks.
struct CCase {
    const char* What;
    CInstancePenalty* Penalty;
    CReading Judged, Other;
    int Value;
};

void check(const CReader& reader, const std::vector<CCase>& cases)
{
    for (const auto& [what, penalty, judged, other, value] : cases)
        EXPECT_EQ(penalty(reader.Context, *judged, *other), value) << what;
}

const CSRect wholePage(0, 0, 1000, 600);

}

TEST(KeyValuePenalties, CountTheLinesOfMissedTables)
{
    using namespace KeyValuePenalties;
    CForms page;
    const CTable upper = page.AddPairs(100, 2), lower = page.AddPairs(300, 3);
    // Covers only the first of the upper table's two rows, whose words are on the page already. It
    // does not go through AddTable(), so its quality has to be set here.
    const CTable upperHalf = ::Test::PlaceTable(page, {100, 100, 700, 120}, {}, {{300, 400}});
    upperHalf->SetQuality(CQuality::BestQuality);
    page.AddGap({250, 90, 350, 170});
    const CReader reader(page);

    const CReading both = reader.AsForm({upper, lower}), one = reader.AsForm({upper}),
                   half = reader.AsForm({upperHalf});
    // Adds a text to the half table, in the place of the second row. Over the value, x = 400 to
    // 700, it gives 7; over the key, x = 100 to 200, it gives 0.
    const auto withText = [&](const CSRect& text) {
        CFoundBlocks blocks = half->GetFoundLayout()->GetBlocks();
        blocks.Add(new CFoundTextBlock(Image::CreateRegion(text)));
        return reader.AsBlocks(blocks);
    };
    // Two columns and three rows, where the cell {0, 1, 2, 2} spans both columns of the middle
    // row. The upper table falls into the first row and the lower one into the last, so the
    // heading at y = 220 to 240 lies in the spanning cell.
    const CFoundTableGrid grid{.Horizontal = {new CSplitPoint(false, {100, 180, 700, 200}, SPT_WhiteGap),
                                   new CSplitPoint(false, {100, 260, 700, 280}, SPT_WhiteGap)},
        .Vertical = {new CSplitPoint(true, {300, 100, 400, 400}, SPT_WhiteGap)}};
    const CReading merged = reader.AsBlocks({new CFoundTableBlock({98, 98, 702, 402}, grid,
        {{{}, {0, 0, 1, 1}}, {{}, {1, 0, 2, 1}}, {{}, {0, 1, 2, 2}}, {{}, {0, 2, 1, 3}}, {{}, {1, 2, 2, 3}}})});
    const CReading withHeading = reader.AsForm({upper, lower}, {{100, 220, 400, 240}});

    check(reader,
        {
            {"a table of three rows", LostKeyValueTables, one, both, 6},
            {"nothing in common", LostKeyValueTables, reader.AsTexts({wholePage}), both, 0},
            {"half of a table", PartiallyFoundKeyValueTable, half, one, 2},
            {"another table", PartiallyFoundKeyValueTable, half, reader.AsForm({lower}), 0},
            {"the last value as text", LostValueParts, withText({398, 138, 702, 162}), one, 7},
            {"a key as text", LostValueParts, withText({98, 138, 202, 162}), one, 0},
            {"a text that the only row cuts", RTSplittedByKeyValue, half, reader.AsTexts({{50, 90, 250, 130}}), 2},
            {"it takes in the value, too", RTSplittedByKeyValue, half, reader.AsTexts({{50, 90, 450, 130}}), 0},
            {"a heading in a cell", TwoKeyValuesAndHeaderBetweenInsideSingleTable, merged, withHeading, 4},
            {"no heading", TwoKeyValuesAndHeaderBetweenInsideSingleTable, merged, both, 0},
        });
}

TEST(KeyValuePenalties, JudgeTheShapesOfColumns)
{
    using namespace KeyValuePenalties;
    CForms page;
    const CTable pair = page.AddPairs(0, 1), pairs = page.AddPairs(40, 2);
    // Key and value are both 200 pixels wide here and give 100. In the next table they are 200 and
    // 290, 1.45 times as wide, which gives 50; pairs of 100 and 300 give 0.
    const CTable equal = page.AddTable({{{100, 140, 300, 160}, {400, 140, 600, 160}}});
    const CTable unlike = page.AddTable({{{100, 180, 300, 200}, {400, 180, 690, 200}}});
    Vtl::CArray<CSRect> paragraph{{100, 220, 200, 230}};
    // The lines are 10 pixels high at a pitch of 15, so the last ends at y = 220 + 14 * 15 + 10 =
    // 440, above the next table at 460. They are all words of one row, whose key is a single line.
    for (int i = 0; i < 15; ++i)
        paragraph.Add({400, 220 + 15 * i, 700, 230 + 15 * i});
    const CTable withParagraph = page.AddTable({paragraph});
    // Lines of a value lie 5 pixels apart and the rows 20, from 505 to 525, so the white tells
    // rows from lines. That gives 27, while rows of a single line each give 0.
    const CTable longValues = page.AddTable({{{100, 460, 200, 480}, {400, 460, 700, 480}, {400, 485, 700, 505}},
        {{100, 525, 200, 545}, {400, 525, 700, 545}, {400, 550, 700, 570}}});
    const CReader reader(page);
    const CReading nothing = reader.AsTexts({});
    const auto read = [&](const CTable& table) { return reader.AsForm({table}); };
    const CReading picture = reader.AsBlocks({new CFoundPictureBlock(Image::CreateRegion(wholePage))});

    check(reader, {
                      {"equal widths", KeyValueColumnsWidth, read(equal), nothing, 100},
                      {"1.45 times as wide", KeyValueColumnsWidth, read(unlike), nothing, 50},
                      {"thrice as wide", KeyValueColumnsWidth, read(pairs), nothing, 0},
                      {"the other sees a picture", KeyValueColumnsWidth, read(equal), picture, 0},
                      {"fifteen filled lines", ValueTextAlignment, read(withParagraph), nothing, 20},
                      {"a line each", ValueTextAlignment, read(pairs), nothing, 0},
                      {"texts two lines apart", WhiteGapsInKeyValue, read(pair),
                          reader.AsTexts({{400, 0, 500, 20}, {540, 0, 700, 20}}), 25},
                      {"a single text", WhiteGapsInKeyValue, read(pair), reader.AsTexts({{400, 0, 700, 20}}), 0},
                      {"rows that stand apart", FalseMarginOnKeyValue, nothing, read(longValues), 27},
                      {"nothing tells rows from lines", FalseMarginOnKeyValue, nothing, read(pairs), 0},
                  });
}

TEST(KeyValuePenalties, FindSeparatorsThatDontBelongThere)
{
    using namespace KeyValuePenalties;
    CForms page;
    const CTable framed = page.AddPairs(20, 1), beside = page.AddPairs(100, 2), crossed = page.AddPairs(200, 1);
    page.AddFrame({402, 22, 500, 38});
    // Runs in the white between keys and values and goes on to y = 400, far below the table that
    // ends at 160. It costs 100 only if the other reading has a text beside that lower part.
    page.AddRule({350, 100, 352, 400});
    // Goes through the value at x = 400 to 700 and leaves the table on the right, up to 900.
    page.AddRule({400, 208, 900, 210});
    // Each key is two words with white from x = 140 to 160 between them. The gap added next passes
    // through the first key only, the two short rules through one key each.
    const CTable cutKeys = page.AddTable({{{100, 300, 140, 320}, {160, 300, 200, 320}, {400, 300, 700, 320}},
        {{100, 340, 140, 360}, {160, 340, 200, 360}, {400, 340, 700, 360}}});
    page.AddGap({141, 295, 159, 325});
    page.AddRule({149, 300, 151, 320});
    page.AddRule({149, 340, 151, 360});
    Vtl::CArray<Vtl::CArray<CSRect>> labels;
    // Three rows, at y = 420, 460 and 500. The rule starts right of the label and ends at x = 290,
    // before the values' gap, so it lies in the key cell as a line to write on.
    for (int y = 420; y < 540; y += 40) {
        labels.Add({{100, y, 150, y + 20}, {400, y, 700, y + 20}});
        page.AddRule({160, y + 18, 290, y + 20});
    }
    const CTable toFillIn = page.AddTable(labels);
    const CReader reader(page);
    const CReading nothing = reader.AsTexts({}), textBelow = reader.AsTexts({{400, 300, 600, 320}});
    const auto read = [&](const CTable& table) { return reader.AsForm({table}); };

    check(reader,
        {
            {"a frame", BoxesInsideKeyValue, read(framed), nothing, 33},
            {"none", BoxesInsideKeyValue, read(beside), nothing, 0},
            {"a rule that runs on beside a text", OutstandingExplicitSeparatorsFromKeyValue, read(beside), textBelow,
                100},
            {"no text there", OutstandingExplicitSeparatorsFromKeyValue, read(beside), nothing, 0},
            {"a rule that leaves at a side", OutstandingExplicitSeparatorsFromKeyValue, read(crossed), nothing, 20},
            {"a gap through a key", WhiteSeparatorsInKey, read(cutKeys), nothing, 50},
            {"none", WhiteSeparatorsInKey, read(beside), nothing, 0},
            {"rules through two keys", VertSeparatorsInKey, read(cutKeys), nothing, 50},
            {"a rule beside keys", VertSeparatorsInKey, read(beside), nothing, 0},
            {"three labels with room to write", ExtensionsInKeyValueTable, read(toFillIn), nothing, 13},
            {"a rule under a value", ExtensionsInKeyValueTable, read(crossed), nothing, 0},
        });
}

TEST(KeyValuePenalties, ReadTheKeysOfASourceDocument)
{
    using namespace KeyValuePenalties;
    CForms page;
    page.Language->TextType = Corvaine::TT_Source;
    const CTable colons = page.AddPairs(100, 2), mixed = page.AddPairs(200, 2);
    const char16_t* const texts[] = {u"Born:", u"c", u"School:", u"c", u"Trade:", u"c", u"Parish", u"c:"};
    // The tables put their words on the page row by row, so even indices are keys and odd ones
    // values. These two tables must therefore come first. In the second one key ends in a colon
    // and the other does not; the colon of the last value does not make up for it, and the penalty
    // is 0.
    for (int i = 0; i < 8; ++i)
        page.SetText(const_cast<CWordFragment&>(*(*page.Content->WordFragments)[i]), texts[i]);
    Vtl::CArray<Vtl::CArray<CSRect>> rows;
    for (int y = 400; y < 520; y += 40) {
        rows.Add({{100, y, 200, y + 20}, {400, y, 700, y + 20}});
        const auto typed = [&](const CSRect& rect, const char16_t* text) {
            const Vtl::CPtr<CWordFragment> word = new CWordFragment(rect);
            page.SetText(*word, text);
            page.Content->TextLayerFragments[false]->Add(word);
        };
        typed({100, y, 150, y + 20}, u"Name");
        // The third key gets only four underscores. Runs of five are then found in two keys and
        // three values, the five that the case below speaks of.
        typed({155, y, 200, y + 20}, y < 480 ? u"_____" : u"____");
        typed({400, y, 700, y + 20}, u"Sum _____");
    }
    const CTable toFillIn = page.AddTable(rows);
    const CReader reader(page);
    const CReading nothing = reader.AsTexts({});
    check(reader, {
                      {"all keys end in colons", ColonsInKey, nothing, reader.AsForm({colons}), 50},
                      {"half of them", ColonsInKey, nothing, reader.AsForm({mixed}), 0},
                      {"five rows of underscores", ExtensionsInKeyValueTable, reader.AsForm({toFillIn}), nothing, 38},
                  });
}

TEST(KeyValuePenalties, FindMissingKeys)
{
    using namespace KeyValuePenalties;
    CForms page;
    const auto addWithoutFirstKey = [&](int top) {
        return page.AddTable(
            {{{400, top, 700, top + 20}}, {{100, top + 40, 200, top + 60}, {400, top + 40, 700, top + 60}}});
    };
    const CTable first = addWithoutFirstKey(300), second = addWithoutFirstKey(400), whole = page.AddPairs(500, 2);
    const CReader reader(page);
    // The tables without a first key begin at y = 300 and 400. The distance to the upper one is
    // 210 pixels, in text of 20 pixels.
    const CReading textAbove = reader.AsTexts({{100, 68, 600, 90}}); // 10.5 lines above
    check(reader, {
                      {"a text far above", EmptyFirstKeyInKeyValueTable, reader.AsForm({first}), textAbove, 40},
                      {"no text above", EmptyFirstKeyInKeyValueTable, reader.AsForm({first}), reader.AsTexts({}), 0},
                      {"no key missing", EmptyFirstKeyInKeyValueTable, reader.AsForm({whole}), textAbove, 0},
                      {"two tables", MoreThanOneEmptyKey, reader.AsForm({first, second}), textAbove, 100},
                      {"one", MoreThanOneEmptyKey, reader.AsForm({first, whole}), textAbove, 0},
                  });
}

TEST(KeyValuePenalties, FindTextsThatMixKeysAndValues)
{
    using namespace KeyValuePenalties;
    CForms page;
    // The gap is given explicitly, since these keys end at x = 260 and the values begin only at
    // 460. A text across both counts 2, as there are two rows; one that ends at 262 holds only
    // keys and gives 0.
    const CTable wideKeys =
        page.AddTable({{{100, 20, 260, 40}, {460, 20, 700, 40}}, {{100, 60, 260, 80}, {460, 60, 700, 80}}}, {270, 450});
    Vtl::CArray<Vtl::CArray<CSRect>> rows;
    // Three rows, at y = 120, 195 and 270, with keys of two lines each. The last key ends at 315,
    // so a text down to 317 holds all three keys and gives 50, while one down to 242 holds two and
    // gives 0.
    for (int y = 120; y < 330; y += 75)
        rows.Add({{100, y, 200, y + 20}, {100, y + 25, 200, y + 45}, {400, y, 700, y + 20}});
    const CTable longKeys = page.AddTable(rows);
    const CTable upper = page.AddPairs(360, 1), lower = page.AddPairs(460, 1);
    // Lies left of the heading at x = 420 and level with its middle, between the two tables. A
    // text from y = 360 to 480 swallows the heading together with the values above and below it,
    // which gives 23; a text around the heading alone gives 0.
    page.AddRule({100, 419, 380, 421});
    const CReader reader(page);
    const CReading resume = reader.AsForm({upper, lower}, {{420, 410, 600, 430}});
    const auto texts = [&](const CSRect& text) { return reader.AsTexts({text}); };
    check(
        reader, {
                    {"two rows in one text", MergedKeyAndValue, texts({98, 18, 702, 82}), reader.AsForm({wideKeys}), 2},
                    {"only the keys", MergedKeyAndValue, texts({98, 18, 262, 82}), reader.AsForm({wideKeys}), 0},
                    {"keys in one text", MergedKeys, texts({98, 118, 202, 317}), reader.AsForm({longKeys}), 50},
                    {"but for the last", MergedKeys, texts({98, 118, 202, 242}), reader.AsForm({longKeys}), 0},
                    {"a heading in a text", CVHeaders, texts({400, 360, 700, 480}), resume, 23},
                    {"a heading for itself", CVHeaders, texts({400, 408, 700, 432}), resume, 0},
                });
}

TEST(KeyValuePenalties, LetAKeyValuePageCompeteWithOtherModels)
{
    CForms page;
    // The rows of the first table are 20 pixels apart and those of the second 45. Against a rival
    // without blocks that turns the penalty from -1 to 2.
    const CTable near = page.AddPairs(100, 2), far = page.AddPairs(200, 2, 65);
    page.AddRule({800, 0, 804, 300});
    const CReader reader(page);
    const auto column = [&](const Vtl::CArray<CSRect>& lines) {
        return ::Test::MakeColumn(reader.Context.PageObjects, lines);
    };
    const auto generator = ::Test::CreateIdleGenerator(reader.Context);
    // Both columns are 300 pixels wide, and their lines stand level with each other like keys and
    // values.
    const Vtl::CArray<CSRect> keys{{100, 100, 400, 120}, {100, 140, 400, 160}},
        values{{450, 100, 750, 120}, {450, 140, 750, 160}};
    const CReading columns = new CMultyColumnDocumentModelInstance(
        *generator, CQuality::BestQuality, {column(keys), column(values)}, {}, nullptr, nullptr);
    const CReading marginText = new CMarginTextDocumentModelInstance(*generator, CQuality::BestQuality, nullptr,
        column({{850, 100, 950, 120}}), reader.AsTexts({{100, 100, 700, 160}}));
    const CReading form = reader.AsForm({near});
    // A table without boundaries or cells. Over the whole page it also covers the form with rows
    // far apart, and the penalty is -1 in place of 2.
    const auto tableAt = [&](const CSRect& rect) { return reader.AsBlocks({new CFoundTableBlock(rect, {}, {})}); };
    using KeyValuePenalties::KeyValue;
    check(reader, {
                      {"rows close together", KeyValue, reader.AsTexts({}), form, -1},
                      {"rows far apart", KeyValue, reader.AsTexts({}), reader.AsForm({far}), 2},
                      {"the other has a table there", KeyValue, tableAt(wholePage), reader.AsForm({far}), -1},
                      {"columns of one width", KeyValue, columns, form, -11},
                      // Both rows begin well, but a rule of 4 pixels parts the notes from the text.
                      {"a text with notes", KeyValue, marginText, form, -1},
                      {"another form", KeyValue, reader.AsForm({far}), form, 0},
                      {"no form", KeyValue, form, columns, 0},
                  });
}
