/*
 * Checks text comparators by building two readings of one small page and comparing the vote with a
 * number worked out beforehand. Rectangles are laid out by hand, wrapped in model instances and
 * passed to expectVote. A positive vote speaks for the first instance, a negative one for the
 * second. Each test is a table of cases in which a coordinate, a quality or a kind changes, so
 * that a failing row points to the rule that moved. Where words or gaps are drawn, that happens
 * before the page and its context are created from them.
 */
#include "Comparison/Test/MadeInstances.h"
#include "Comparison/Text/EmptyPageComparators.h"
#include "Comparison/Text/LineNumbersComparators.h"
#include "Comparison/Text/MarginTextComparator.h"
#include "Comparison/Text/TableOfContentsComparator.h"
#include "Comparison/Text/TextBlocksComparators.h"
#include "FoundLayout/FoundTableBlock.h"
#include "PageModels/MarginText/MarginTextDocumentModelInstance.h"
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"
#include "Text/Lists/NumberingColumnDocumentModelObject.h"
#include "TextColumns/Test/MadeColumn.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::ContextOf;
using Test::GetVote;
using Test::MakeInstance;

namespace {

using CInstancePtr = Vtl::CPtr<CDocumentModelInstance>;
using CColumnPtr = Vtl::CPtr<const CTextColumnDocumentModelObject>;

// The incuts are left empty because PenalizeLostLine passes over a column page that has any.
CInstancePtr single(const CDocumentModelContext& context, const CColumnPtr& column)
{
    return new CSingleColumnDocumentModelInstance(
        *::Test::CreateIdleGenerator(context), CQuality(500), column, CAnalyzedIncuts());
}

Vtl::CPtr<CFoundBlock> textAt(const CSRect& rect)
{
    return new CFoundTextBlock(Image::CreateRegion(rect));
}

// The comparator is made anew for each vote, so nothing carries over from one case to the next.
template<class TComparator>
void expectVote(const CDocumentModelContext& context, const CInstancePtr& first, const CInstancePtr& second, int vote,
    const char* what)
{
    EXPECT_EQ(GetVote(TComparator(context), *first, *second), vote) << what;
}

}

// The notes lie at x 600 to 700 and y 100 to 150. A rival with text at the same height that leaves
// them out loses by 20, while one whose text ends at y 60 loses nothing.
TEST(ByMarginText, AsksHowTheOtherReadingHasTheNotes)
{
    const auto context = ContextOf();
    const CPagePtr& page = context.PageObjects;
    const CSRect notes[] = {{600, 100, 700, 120}, {600, 130, 700, 150}};
    const CInstancePtr withNotes = new CMarginTextDocumentModelInstance(*::Test::CreateIdleGenerator(context),
        CQuality(500), nullptr, ::Test::MakeColumn(page, {notes[0], notes[1]}), MakeInstance(context, 500));
    // Lines that take the notes in, with the other words ending at x.
    const auto joined = [&](int x) {
        // Each line has two words: one from 100 to x and the note from 600. An x of 500 leaves a
        // gap of 100 pixels and 595 leaves one of 5, and this alone turns the vote from 20 for the
        // notes to 22 against them.
        CLineObjects lines;
        for (const CSRect& note : notes)
            lines.Add(::Test::MakeLineOfWords(*page, {{100, note.top, x, note.bottom}, note}));
        const auto column = CTextColumnDocumentModelObject::Create(page);
        column->AddObject(::Test::MakeParagraph(lines));
        column->Fill();
        return single(context, column);
    };
    // The first column stays the same. If the second has just the two notes, the vote goes to the
    // rival; with a third line at y 160 it is no longer the same column as the notes, and neither
    // side gains.
    const auto columns = [&](const Vtl::CArray<CSRect>& second) -> CInstancePtr {
        return new CMultyColumnDocumentModelInstance(*::Test::CreateIdleGenerator(context), CQuality(500),
            {::Test::MakeColumn(page, {{100, 100, 500, 120}}), ::Test::MakeColumn(page, second)}, {}, nullptr, nullptr);
    };
    const struct {
        const char* what;
        CInstancePtr rival;
        int vote;
    } cases[] = {
        {"an empty page", MakeInstance(context, 500, {.Kind = DMK_EmptyPageModel}), 0},
        {"a text beside them", single(context, ::Test::MakeColumn(page, {{100, 100, 500, 120}, {100, 130, 500, 150}})),
            20},
        {"a text above them", single(context, ::Test::MakeColumn(page, {{100, 10, 500, 30}, {100, 40, 500, 60}})), 0},
        {"lines with a gap before them", joined(500), 20},
        {"lines without a gap", joined(595), -2 * 6 - 10},
        {"a column of the page", columns({notes[0], notes[1]}), -10},
        {"a longer column", columns({notes[0], notes[1], {600, 160, 700, 180}}), 0},
    };
    for (const auto& [what, rival, vote] : cases)
        expectVote<CInstancesComparatorByPenalty<PenalizeLostNotes>>(context, withNotes, rival, vote, what);
}

// A word counts its length over its thickness: 20 by 20 gives 1 and 80 by 20 gives 4. The score
// climbs from 0 at a count of 1 to 90 at 5, so three square words give half of it, 45, the long
// one three quarters, 67.5 rounded to 68, and all four, with a count of 7, stop at 90.
TEST(EmptyPageComparators, CountClearText)
{
    const CSRect word(100, 100, 120, 120), second(200, 100, 220, 120), third(300, 100, 320, 120),
        elongated(400, 100, 480, 120);
    const struct {
        const char* what;
        Vtl::CArray<CSRect> words;
        // On this page 905 is the foot of the quality ramp, where a word counts nothing, so the
        // same four words fall from 90 to 0.
        int quality, vote;
    } cases[] = {
        {"no words", {}, 1024, 0},
        {"one as wide as high", {word}, 1024, 0},
        {"three of them", {word, second, third}, 1024, 45},
        {"one as long as four", {elongated}, 1024, 68},
        {"more than enough", {word, second, third, elongated}, 1024, 90},
        {"doubtful ones", {word, second, third, elongated}, 905, 0},
    };
    for (const auto& [what, words, quality, vote] : cases) {
        ::Test::CPlacedPage drawn;
        for (const CSRect& rect : words)
            drawn.Add(rect, quality);
        // The block of the reading ends at y 200, so this word is outside the lost region. At 200
        // by 20 it would count 10 and lift the cases to 90 if the whole page were searched.
        drawn.Add({100, 300, 300, 320}, 1024); // that the other reading hasn't found, either
        const auto context = ContextOf(drawn.Create());
        const auto reading = MakeInstance(context, 500, {.Blocks = {textAt({0, 0, 600, 200})}});
        const auto emptyPage = MakeInstance(context, 500, {.Kind = DMK_EmptyPageModel});
        expectVote<CInstancesComparatorByPenalty<PenalizeLostText>>(context, reading, emptyPage, vote, what);
        // The reading has a block, so its layout isn't empty and this penalty stays at 0 whatever
        // words are drawn.
        expectVote<CInstancesComparatorByPenalty<PenalizeEmptyLayout>>(context, emptyPage, reading, 0, what);
    }
    const auto context = ContextOf();
    // Without blocks the root of the layout has no children, and the empty page gets the full 100.
    expectVote<CInstancesComparatorByPenalty<PenalizeEmptyLayout>>(context,
        MakeInstance(context, 500, {.Kind = DMK_EmptyPageModel}), MakeInstance(context, 500), 100, "nothing found");
}

// The lines are 20 pixels high, and one has to be more than 60 wide, less its spaces, to count as
// clear. The line of 300 pixels is, and gets 16 although the reader would answer -1. The line of
// 50 pixels is read, and confidences from -1 to 1 become votes from -32 to 32.
TEST(EmptyPageComparators, ReadADoubtfulLine)
{
    // Answers any rectangle with one word of one variant, which is enough because the comparator
    // takes the confidence of a word's first variant. The letter itself has no part in the vote.
    class CReader final : public Corvaine::IRecognizer {
    public:
        Vtl::rational Confidence;

        bool IsAvailable() const override { return true; }
        Vtl::CPtr<Corvaine::CRecognizedText> RecognizeRect(const Vtl::CRect&, bool, bool, int) override
        {
            const Vtl::CPtr<Corvaine::CRecognizedText> text = new Corvaine::CRecognizedText;
            text->Lines.emplace_back().Words.emplace_back().Variants.Add({.Text = u"I", .Confidence = Confidence});
            return text;
        }
    };
    const Vtl::CPtr<CReader> reader = new CReader;
    auto context = ContextOf();
    context.Recognizer = reader;
    const CSRect longLine(100, 100, 400, 120), shortLine(100, 100, 150, 120);
    // Two lines give 0 even at full confidence, as the comparator judges a column of exactly one
    // line.
    const struct {
        const char* what;
        Vtl::CArray<CSRect> lines;
        Vtl::rational confidence;
        int vote;
    } cases[] = {
        {"a long line needn't be read", {longLine}, -1, 16},
        {"a short one that is surely text", {shortLine}, 1, 32},
        {"one that may be text", {shortLine}, 0, 0},
        {"one that isn't", {shortLine}, -1, -32},
        {"two lines", {longLine, {100, 130, 400, 150}}, 1, 0},
    };
    for (const auto& [what, lines, confidence, vote] : cases) {
        // The context holds this same reader, so the confidence must be set before the vote is
        // asked for.
        reader->Confidence = confidence;
        expectVote<CInstancesComparatorByPenalty<PenalizeLostLine>>(context,
            single(context, ::Test::MakeColumn(context.PageObjects, lines)),
            MakeInstance(context, 500, {.Kind = DMK_EmptyPageModel}), vote, what);
    }
}

// The six numbers start at y 0, 30 and so on up to 150. A cut between 80 and 90 parts them three
// and three and costs 60; one between 20 and 30 parts one from five and costs 20. Both fit 20 for
// each number on the smaller side.
TEST(LineNumbersComparators, ProtectTheColumn)
{
    const auto context = ContextOf();
    Vtl::CArray<CSRect> lines;
    for (int top = 0; top < 180; top += 30)
        lines.Add({10, top, 30, top + 20});
    const auto numbers = CNumberingColumnDocumentModelObject::Create(Image::CreateRegion({10, 0, 30, 170}),
        ::Test::MakeLines(*context.PageObjects, lines), {}, CQuality::BestQuality, context.PageObjects);
    // The text spans x 40 to 500. A rival block that ends at 200 holds 160 of these 460 pixels,
    // about a third, and isn't charged with a merge; one that reaches 500 holds all of them and
    // costs 100.
    const auto numbered = MakeInstance(
        context, 500, {.Kind = DMK_LegalPreprintedModel, .Blocks = {textAt({40, 0, 500, 170})}, .Objects = {numbers}});
    const struct {
        const char* what;
        CFoundBlocks blocks;
        int splitVote, mergedVote;
    } cases[] = {
        {"the column is a block of its own", {textAt({10, 0, 30, 170}), textAt({40, 0, 500, 170})}, 0, 0},
        {"three lines on either side of a cut", {textAt({10, 0, 30, 80}), textAt({10, 90, 30, 170})}, 60, 0},
        {"one line is cut off", {textAt({10, 0, 30, 20}), textAt({10, 30, 30, 170})}, 20, 0},
        {"it is in one block with the text", {textAt({0, 0, 500, 170})}, 0, 100},
        // The text of the numbered page lies mostly outside.
        {"it is in a block with a part of the text", {textAt({0, 0, 200, 170})}, 0, 0},
    };
    for (const auto& [what, blocks, splitVote, mergedVote] : cases) {
        const auto rival = MakeInstance(context, 500, {.Blocks = blocks});
        expectVote<CInstancesComparatorByPenalty<PenalizeSplitLineNumbers>>(context, numbered, rival, splitVote, what);
        expectVote<CInstancesComparatorByPenalty<PenalizeMergedLineNumbers>>(
            context, numbered, rival, mergedVote, what);
    }
}

// The words stand at x 100 to 200 and 300 to 400. A boundary at 250 runs between them, while one
// at 450 leaves both in the left column, so the table doesn't part the colours and gains nothing
// over plain text.
TEST(TextBlocksComparators, TellColumnsByTheirColors)
{
    const struct {
        const char* what;
        unsigned left, right; // colours
        int boundary;         // between the table's columns
        int vote;
    } cases[] = {
        {"a red and a blue column", 0xFF0000, 0x0000FF, 250, 30},
        {"one colour", 0xFF0000, 0xFF0000, 250, 0},
        {"both colours in one column", 0xFF0000, 0x0000FF, 450, 0},
    };
    for (const auto& [what, left, right, boundary, vote] : cases) {
        ::Test::CPlacedPage drawn;
        for (const auto& [rect, color] : {std::pair(CSRect(100, 100, 200, 120), left), {{300, 100, 400, 120}, right}}) {
            const auto word = drawn.AddWord(rect);
            // The colour sits in a text source, within a run, within the info of the word. Each
            // word gets its own chain, since a shared source would give both words one colour.
            const Vtl::CPtr<CXTextSource> source = new CXTextSource;
            source->Color = color;
            const Vtl::CPtr<CXTextRunObjectInfo> run = new CXTextRunObjectInfo;
            run->Source = source;
            run->To = 8;
            const Vtl::CPtr<CXObjectInfo> info = new CXObjectInfo;
            info->Items = {run};
            word->XInfo = info;
            drawn.Content->TextLayerFragments[0]->Add(word);
        }
        const auto context = ContextOf(drawn.Create());
        const CSRect gap(boundary, 90, boundary + 1, 200);
        const auto table = MakeInstance(context, 500,
            {.Blocks = {new CFoundTableBlock(
                 {90, 90, 500, 200}, {.Vertical = {new CSplitPoint(true, gap, SPT_WhiteGap)}}, {})}});
        const auto text = MakeInstance(context, 500, {.Blocks = {textAt({90, 90, 500, 200})}});
        expectVote<CInstancesComparatorByPenalty<PenalizeMixedColors>>(context, table, text, vote, what);
    }
}

// The text is 200 pixels high. A gap that ends at 295 leaves 5 pixels, one line, and still earns
// 40; one that ends at 294 leaves 6 and earns nothing. The last gap starts at 99, a pixel short of
// the 100 it needs from the side.
TEST(TextBlocksComparators, SeeWhiteGapsInText)
{
    // Lines are taken to be 5 pixels high, which is 4 points: a gap counts 100 pixels inside.
    const struct {
        const char* what;
        CSRect gap;
        int vote;
    } cases[] = {
        {"from top to bottom", {490, 100, 510, 300}, 40},
        {"but for a line", {490, 100, 510, 295}, 40},
        {"but for more", {490, 100, 510, 294}, 0},
        {"near the side", {99, 100, 119, 300}, 0},
    };
    for (const auto& [what, gap, vote] : cases) {
        // The const covers the holder but not the content it points to, so the separator can still
        // be added.
        const ::Test::CPlacedPage drawn;
        drawn.Content->WhiteSeparators[true]->Add(new CWhiteSeparator(gap, true, CQuality::BestQuality));
        const auto context = ContextOf(drawn.Create());
        const auto one = MakeInstance(context, 500, {.Blocks = {textAt({0, 100, 1000, 300})}});
        const auto two = MakeInstance(
            context, 500, {.Blocks = {textAt({0, 100, gap.left, 300}), textAt({gap.right, 100, 1000, 300})}});
        expectVote<CInstancesComparatorByPenalty<PenalizeCrossedTexts>>(context, two, one, vote, what);
    }
}

// The entries reach from y 100 to 200, and a rival is charged by the share of these 100 rows that
// it takes: 25 rows give a quarter of 24, which is 6. A single row would give 0.24 but still costs
// 1. The bottom edge is outside a rectangle, so a column that ends at 100 takes nothing.
TEST(ColumnVsTOC, PrefersTheTableOfContentsToText)
{
    const auto context = ContextOf();
    const auto contents = CTableOfContentsDocumentModelObject::Create(context.PageObjects);
    for (const int top : {100, 180}) {
        // Two pieces on one row make an entry, and together they span x 100 to 500, the width of
        // the rival columns, so that height alone decides the share.
        const auto lines =
            ::Test::MakeLines(*context.PageObjects, {{100, top, 300, top + 20}, {480, top, 500, top + 20}});
        contents->AddEntry({lines[0], lines[1]});
    }
    contents->Update(*context.GetRegion());
    const auto page = MakeInstance(context, 500, {.Kind = DMK_TableOfContentsModel, .Objects = {contents}});
    const auto column = [&](const CSRect& line) {
        return single(context, ::Test::MakeColumn(context.PageObjects, {line}));
    };
    // In the last case the parts take 25 and 50 of the 100 rows, and their penalties of 6 and 12
    // add up.
    const auto areas = [&](const CDocumentModelInstances& parts) {
        return MakeInstance(context, 500, {.Kind = DMK_CompoundPageModel, .Parts = parts});
    };
    const struct {
        const char* what;
        CInstancePtr rival;
        int vote;
    } cases[] = {
        {"text in all of its place", column({100, 100, 500, 200}), 24},
        {"in a quarter", column({100, 100, 500, 125}), 6},
        {"in a row of pixels", column({100, 80, 500, 101}), 1},
        {"above it", column({100, 80, 500, 100}), 0},
        {"in two areas", areas({column({100, 100, 500, 125}), column({100, 150, 500, 200})}), 6 + 12},
    };
    for (const auto& [what, rival, vote] : cases) {
        // The vote has to be the same whether the table of contents is the page itself or a part
        // of a compound page.
        expectVote<CInstancesComparatorByPenalty<PenalizeLostTableOfContents>>(context, page, rival, vote, what);
        expectVote<CInstancesComparatorByPenalty<PenalizeLostTableOfContents>>(
            context, areas({page}), rival, vote, what);
    }
}
