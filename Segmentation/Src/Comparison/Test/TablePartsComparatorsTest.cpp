/*
 * Checks four penalties for readings that disagree about a table: numbers taken out of one of its
 * columns, text laid over its gaps, a header cell that spans a wide gap, and a ruled header split
 * into separate texts. Each test makes two readings of one page and hands the suspect to GetVote
 * second, so a positive vote counts against it. The third test suspects the table, the others the
 * reading that goes without it. MakeTable takes the positions of boundaries, not of cells, so four
 * column boundaries make five columns.
 */
#include "Comparison/Tables/TablePartsComparators.h"

#include "Comparison/Test/MadeInstances.h"
#include "Comparison/Test/MadeTable.h"
#include "PageModels/SingleColumn/SingleColumnDocumentModelInstance.h"
#include "TableGrid/Test/DrawnTable.h"
#include "Tables/TableDocumentModelObject.h"
#include "Text/Lists/NumberingColumnDocumentModelObject.h"
#include "TextColumns/Test/MadeColumn.h"
#include "Toolset/Test/LanguageSettings.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::ContextOf;
using Test::CTableBoundaries;
using Test::GetVote;
using Test::MakeInstance;
using Test::MakeTable;

namespace {

Vtl::CPtr<CFoundBlock> text(const CSRect& rect, TFoundTextKind kind = FTK_Text)
{
    return new CFoundTextBlock(Image::CreateRegion(rect), {.Kind = kind});
}

}

TEST(TableParts, NumbersInOneColumnOfATableCountNoLines)
{
    const auto context = ContextOf();
    // The numbers are 400 pixels high. A table down to 450 holds 350 of them, 7/8, and gets half
    // of the full vote; one down to 400 holds 3/4 and gets none. Sideways they have to fit into
    // one column: a boundary at 120 runs through them and leaves 0.
    const CSRect numbers(110, 100, 130, 500);
    const auto numbered = MakeInstance(context, 500,
        {.Kind = DMK_LegalPreprintedModel,
            .Objects = {CNumberingColumnDocumentModelObject::Create(Image::CreateRegion(numbers),
                ::Test::MakeLines(*context.PageObjects, {{110, 100, 130, 110}, {110, 490, 130, 500}}), {}, {},
                context.PageObjects)}});
    const CTableBoundaries five{.Columns = {200, 300, 400, 500}};
    // Of two tables the one 350 pixels high counts and not the one of 50, so the vote equals that
    // for seven eighths.
    const struct {
        const char* what;
        CFoundBlocks tables;
        int vote;
    } cases[] = {
        {"the first of five columns", {MakeTable({100, 100, 900, 500}, five)}, 100},
        {"of three", {MakeTable({100, 100, 900, 500}, {.Columns = {200, 300}})}, 50},
        {"a table without columns", {MakeTable({100, 100, 900, 500})}, 0},
        {"between two columns", {MakeTable({100, 100, 900, 500}, {.Columns = {120, 300, 400, 500}})}, 0},
        {"seven eighths of the numbers", {MakeTable({100, 100, 900, 450}, five)}, 50},
        {"three quarters", {MakeTable({100, 100, 900, 400}, five)}, 0},
        {"the tallest decides", {MakeTable({100, 450, 900, 500}, five), MakeTable({100, 100, 900, 450}, five)}, 50},
        {"text", {text({100, 100, 900, 500})}, 0},
    };
    for (const auto& [what, tables, vote] : cases) {
        const auto other = MakeInstance(context, 500, {.Blocks = tables});
        using CComparator = CInstancesComparatorByPenalty<PenalizeNumbersInTables>;
        EXPECT_EQ(GetVote(CComparator(context), *other, *numbered), vote) << what;
    }
}

TEST(TableParts, TextWithTheGapsOfATableIsAPartOfIt)
{
    // The unit of 8 points is 11 pixels.
    const CSRect rect(100, 100, 900, 500);
    const CTableBoundaries columns{.Rows = {300}, .Columns = {500}};
    const struct {
        const char* what;
        CFoundBlocks blocks;
        // Has a boundary between rows by default; the case that leaves it out is a table of one
        // row and gets no vote.
        CTableBoundaries table = {.Rows = {300}, .Columns = {500}};
        // 110 pixels wide, which is ten units, with the column boundary at 500 in the middle, and
        // along 200 of the table's 400 pixels of height. The gap from 510 to 620 is as wide but
        // misses the boundary and counts nothing.
        Vtl::CArray<CSRect> gaps = {{445, 200, 555, 400}};
        int vote;
    } cases[] = {
        // Halfway it would be 137 pixels wide.
        {.what = "a gap of ten units", .blocks = {text(rect)}, .vote = 17},
        {.what = "another table there", .blocks = {text(rect), MakeTable(rect)}, .vote = 50},
        {.what = "a gap beside the boundary",
            .blocks = {text(rect), MakeTable(rect)},
            .gaps = {{510, 200, 620, 400}},
            .vote = 0},
        {.what = "many gaps",
            .blocks = {text(rect), MakeTable(rect)},
            .gaps = {{445, 110, 555, 230}, {445, 240, 555, 360}},
            .vote = 75},
        {.what = "a table of contents", .blocks = {text(rect, FTK_TableOfContents)}, .vote = 0},
        {.what = "a table of one row", .blocks = {text(rect)}, .table = {.Columns = {500}}, .vote = 0},
    };
    for (const auto& [what, blocks, table, gaps, vote] : cases) {
        const ::Test::CPlacedPage page;
        for (const CSRect& gap : gaps)
            page.Content->WhiteSeparators[true]->Add(
                new CWhiteSeparator(gap, /*isVertical*/ true, CQuality::BestQuality));
        const auto context = ContextOf(page.Create());
        const auto withTable = MakeInstance(context, 500, {.Blocks = {MakeTable(rect, table)}});
        const auto withText = MakeInstance(context, 500, {.Blocks = blocks});
        using CComparator = CInstancesComparatorByPenalty<PenalizeTextsInTables>;
        EXPECT_EQ(GetVote(CComparator(context), *withTable, *withText), vote) << what;
    }
}

TEST(TableParts, AHeaderCellSpansNoWideGap)
{
    // 20 and 100 points are 27 and 138 pixels.
    const CSRect rect(100, 100, 900, 500);
    const auto vote = [&](const CTableBoundaries& table, const Vtl::CArray<CSRect>& texts, const char* language = "") {
        const auto context = ContextOf(::Test::CreateBlankPage(::Test::InLanguage(language)));
        CFoundBlocks blocks;
        for (const CSRect& place : texts)
            blocks.Add(text(place));
        using CComparator = CInstancesComparatorByPenalty<PenalizeGapsInHeaderCells>;
        return GetVote(CComparator(context), *MakeInstance(context, 500, {.Blocks = blocks}),
            *MakeInstance(context, 500, {.Blocks = {MakeTable(rect, table)}}));
    };
    // Between left and far are 200 pixels, more than 138, so the vote is full. Once near is added,
    // the gaps are 27 and 10 pixels, and neither is more than the 27 from which the vote starts.
    const CSRect left(110, 110, 300, 140), far(500, 110, 600, 140), near(327, 110, 490, 140), low(110, 410, 700, 440);
    EXPECT_EQ(vote({.Rows = {200}}, {left, far}), 50);
    EXPECT_EQ(vote({.Rows = {200}}, {left, near, far}), 0);
    // low spans the gap from 110 to 700. Below the row boundary at 200 it is no part of the
    // header; without that boundary the table is a single cell, and low fills the gap.
    EXPECT_EQ(vote({.Rows = {200}}, {left, far, low}), 50) << "below the header";
    EXPECT_EQ(vote({}, {left, far, low}), 0) << "the gap is closed further down";
    EXPECT_EQ(vote({.Rows = {200}, .Columns = {400}}, {left, far}), 0) << "in cells of their own";
    EXPECT_EQ(vote({.Rows = {200}, .IsFramed = true}, {left, far}), 0) << "under a rule";
    EXPECT_EQ(vote({.Rows = {200}}, {left, far}, "zh"), 0);
    // The gap from 300 to 383 gives (83 - 27) / (138 - 27), about a half, and so 25 of 50. The
    // thin tall text stands left of it and changes nothing.
    EXPECT_EQ(vote({.Rows = {200}}, {left, {100, 110, 101, 600}, {383, 110, 600, 140}}), 25)
        << "83 of 27 to 138 pixels";
}

TEST(TableParts, ARuledHeadIsNotDividedIntoTexts)
{
    const auto context = ContextOf();
    const auto withHeader = [&](const std::vector<std::string>& rows, int headerRows) {
        const auto structure = ::Test::DrawTable(rows).Structure;
        structure->SetHeader(THM_Unmodeled, {.TopRows = headerRows});
        const auto column = CTextColumnDocumentModelObject::Create(context.PageObjects);
        column->AddObject(new CTableDocumentModelObject({structure, CQuality::BestQuality}, context.PageObjects));
        column->Fill();
        column->SetRegion(Image::CreateRegion(column->GetRect()));
        return Vtl::CPtr<CDocumentModelInstance>(new CSingleColumnDocumentModelInstance(
            *::Test::CreateIdleGenerator(context), CQuality(500), column, CAnalyzedIncuts()));
    };
    // Text of 10 pixels: gaps of up to 20 don't part the texts.
    const auto divided = [&](const Vtl::CArray<int>& lefts) {
        CFoundBlocks blocks;
        for (const int left : lefts)
            blocks.Add(text({left, 0, left + 10, 10}));
        return MakeInstance(
            context, 500, {.Blocks = blocks, .Objects = {::Test::MakeColumn(context.PageObjects, {{0, 0, 200, 10}})}});
    };
    // The two differ just in the middle row, so a difference between their votes comes from the
    // rule and not from the cells.
    const std::vector<std::string> ruled{"AA   BB   CC   DD", "-----------------", "EE   FF   GG   HH"},
        white{"AA   BB   CC   DD", ".................", "EE   FF   GG   HH"};
    using CComparator = CInstancesComparatorByPenalty<PenalizeTextsInHeaders>;
    const auto vote = [&](const auto& table, const auto& texts) {
        return GetVote(CComparator(context), *table, *texts);
    };
    // Gaps of 40 part three texts here and four in the next check, which doubles the vote. 0, 50,
    // 80, 110 has one gap of 40 and two of 20, so two texts are left, and they count nothing.
    EXPECT_EQ(vote(withHeader(ruled, 1), divided({0, 50, 100})), 6);
    EXPECT_EQ(vote(withHeader(ruled, 1), divided({0, 50, 100, 150})), 13); // 12.5
    EXPECT_EQ(vote(withHeader(ruled, 1), divided({0, 50, 80, 110})), 0) << "20 pixels apart";
    EXPECT_EQ(vote(withHeader(ruled, 0), divided({0, 50, 100})), 0) << "without a head";
    EXPECT_EQ(vote(withHeader(white, 1), divided({0, 50, 100})), 0) << "without a rule";
}
