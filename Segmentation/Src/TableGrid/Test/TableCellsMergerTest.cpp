/*
 * Checks four ways of merging table cells: by text that runs across boundaries, by boundaries
 * without a drawn line, by the cells of another structure and by empty cells. Where a drawing says
 * enough, a test hands a list of cases to ExpectCells with a function that runs one merger. The
 * resulting cells are compared with a picture in which equal letters stand for one cell. Where
 * pixels or split point types matter, the test builds the table itself.
 */
#include "TableGrid/Cells/TableCellsMerger.h"

#include "TableGrid/Test/ChangedCells.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

TEST(CommonTextTableCellsMerger, Merge)
{
    // A case has a name, the drawn table and the expected cells, and may add a table model and a
    // number of head rows. In the first one DDDDD covers the place of the first column boundary,
    // so the two cells below become one, while the upper row keeps its three. In the last one the
    // first row holds two lines of text, and the lower one is enough to join its cells.
    const CChangedCells cases[] = {
        {"text over two columns", {"AA:BB:CC", "..:..:..", "DDDDD:FF"}, {"abc", "dde"}},
        {"text over three columns", {"AA:BB:CC", "..:..:..", "DDDDDDDD"}, {"abc", "ddd"}},
        {"a line that stops at the text", {"AA|BB", "--+--", "CCCCC"}, {"ab", "cc"}},
        {"no text across", {"AA:BB", "..:..", "CC:DD"}, {"ab", "cd"}},
        {"a head stays", {"AAAAA", "..:..", "CC:DD"}, {"ab", "cd"}, TM_General, 1},
        {"text that two lines share", {"AA:BB", "CCCCC", "..:..", "DD:EE"}, {"aa", "bc"}},
    };
    ExpectCells(cases, [](CTableStructure& table) { CCommonTextTableCellsMerger(table, false).MergeCells(); });

    // The drawing is that of the case where a head stays; MergeAboveBody alone makes its two cells
    // one.
    const CChangedCells withHeads[] = {
        {"a head, too", {"AAAAA", "..:..", "CC:DD"}, {"aa", "bc"}, TM_General, 1},
    };
    ExpectCells(withHeads, [](CTableStructure& table) {
        CCommonTextTableCellsMerger merger(table, false);
        merger.MergeAboveBody = true;
        merger.MergeCells();
    });
}

// A text 20 pixels high reaches over a row boundary, 7 pixels on one side of it.
TEST(CommonTextTableCellsMerger, RowsOfTheirOwnStay)
{
    for (const bool isNeighbourEmpty : {false, true}) {
        for (const TTableModel model : {TM_General, TM_SingleLine, TM_DigitBody}) {
            const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
            const auto addWord = [&](const CSRect& rect) {
                const Vtl::CPtr<CWordFragment> word = new CWordFragment(rect);
                word->TextQuality = CQuality::BestQuality;
                lines->Add(new CLineFragment(Vtl::CPtr<const CWordFragment>(word)));
            };
            // The boundary has its middle at 20, so 20 pixels of this word lie above it and 7
            // below.
            addWord({0, 0, 100, 27});
            if (!isNeighbourEmpty)
                addWord({0, 30, 100, 40});
            const Vtl::CPtr<CTableStructure> table = new CTableStructure({0, 0, 100, 40}, model, 20, 100, lines);
            table->SetGrid({.Horizontal = {new CSplitPoint(false, {0, 19, 100, 21}, SPT_WhiteGap)}});
            CCommonTextTableCellsMerger(*table, false).MergeCells();
            // Of the six combinations two keep both rows: the models TM_SingleLine and
            // TM_DigitBody when the lower row has a text of its own. With an empty neighbour the
            // word takes both rows under these models, too.
            const bool isMerged = model == TM_General || isNeighbourEmpty;
            EXPECT_EQ(table->GetRowsCount(), isMerged ? 1 : 2) << model << isNeighbourEmpty;
        }
    }
}

TEST(IrregularTableCellsMerger, Merge)
{
    // Two cells without a line between them are joined if their other sides agree. In the first
    // case AA and BB both have a line below and become one cell; in the second only BB has it, and
    // they stay apart. The last two cases share a drawing: what is joined downwards in a general
    // table stays as two rows under TM_SingleLine.
    const CChangedCells cases[] = {
        {"closed alike", {"AA:BB|CC", "--+--+--", "DD|EE|FF"}, {"aab", "cde"}},
        {"closed differently", {"AA:BB|CC", "..+--+--", "DD|EE|FF"}, {"abc", "def"}},
        {"downwards", {"AA|BB", "..+--", "CC|DD"}, {"ab", "ac"}},
        {"rows of a body", {"AA|BB", "..+--", "CC|DD"}, {"ab", "cd"}, TM_SingleLine},
    };
    ExpectCells(cases, [](CTableStructure& table) { CIrregularTableCellsMerger(table).MergeCells(); });

    const CChangedCells unchecked[] = {
        {"closed differently, but nobody asks", {"AA:BB|CC", "..+--+--", "DD|EE|FF"}, {"aab", "cde"}},
    };
    ExpectCells(unchecked, [](CTableStructure& table) {
        CIrregularTableCellsMerger merger(table);
        // This turns off the comparison of the sides, so the drawing that was left alone above now
        // has AA and BB joined.
        merger.SkipPerpendicularSidesCheck = true;
        merger.MergeCells();
    });
}

TEST(IrregularTableCellsMerger, EdgesOfTones)
{
    // The edge runs along a tenth of the side only.
    for (const bool closesOnGradient : {true, false}) {
        const Vtl::CPtr<CTableStructure> table =
            new CTableStructure({0, 0, 100, 100}, TM_General, 40, 100, new CLineFragments);
        // The piece is 10 pixels long beside cells 100 pixels high, so it is the flag that decides
        // whether so short an edge keeps the columns apart.
        table->SetGrid({.Vertical = {new CSplitPoint(true, {50, 0, 52, 10}, SPT_GradientSeparator)}});
        CIrregularTableCellsMerger merger(*table);
        merger.CloseOnGradientSeparator = closesOnGradient;
        merger.MergeCells();
        EXPECT_EQ(table->GetColumnsCount(), closesOnGradient ? 2 : 1);
    }
}

TEST(TableCellsMergerByExistingStructure, Merge)
{
    const CPicture drawing = {"AA:BB:CC:DD", "..:..:..:..", "EE:FF:GG:HH", "..:..:..:..", "II:JJ:KK:LL"};
    const Vtl::CPtr<CTableStructure> table = DrawTable(drawing).Structure;
    table->SetHeader(THM_Explicit, {.TopRows = 2});
    // Boundaries lie at 25, 55, 85 and 15, 35.
    const CTableHeaderStructure header(THM_Explicit, S_Top, 2,
        {{{0, 0, 25, 35}, {0, 1, 0, 0}}, {{25, 0, 110, 15}, {0, 0, 1, 3}}, {{25, 15, 84, 35}, {1, 1, 1, 2}}},
        table->GetGrid().GetSplitPoints().Vertical);
    CTableCellsMergerByExistingStructure(*table, header).MergeCells();
    EXPECT_EQ(GetCellsPicture(*table), (CPicture{"abbb", "acde", "fghi"})); // the last cell of the head is too small

    const Vtl::CPtr<CTableStructure> other = DrawTable(drawing).Structure;
    // The cells of a merged table serve as the pattern here, and an untouched copy of the drawing
    // has to end up with the same cells.
    CTableCellsMergerByExistingStructure(*other, table->GetCells()).MergeCells();
    EXPECT_EQ(GetCellsPicture(*other), GetCellsPicture(*table));

    // The structure describes two head rows and the table now has one. The constructor itself
    // refuses this, before MergeCells is called.
    table->SetHeader(THM_Explicit, {.TopRows = 1});
    EXPECT_EQ(ThrownError([&] { CTableCellsMergerByExistingStructure(*table, header); }), "InternalError");
}

TEST(EmptyTableCellsMerger, Merge)
{
    // An empty cell joins its neighbour inside a frame that holds a single text; a second text or
    // a missing line below prevents it. A column without text disappears, unless the head has it
    // or one of its cells has a text. If its sides are drawn in one row, it survives there and is
    // joined to the left in the others. In a table without text the columns go, but both rows
    // stay.
    const CChangedCells cases[] = {
        {"a framed block with one text",
            {"+--+--+",    //
                "|  :AA|", //
                "+--+--+", //
                "|BB|CC|", //
                "+--+--+"},
            {"aa", "bc"}},
        {"a framed block with two texts", {"+--+--+", "|DD:AA|", "+--+--+", "|BB|CC|", "+--+--+"}, {"ab", "cd"}},
        {"no line below the block", {"+--+--+", "|  :AA|", "+..+--+", "|BB|CC|", "+--+--+"}, {"ab", "cd"}},
        {"a column that is drawn in one row",
            {"AA|  |BB",    //
                "--+--+--", //
                "CC:  :DD", //
                "--+--+--", //
                "EE:  :FF", //
                "--+--+--", //
                "GG:  :HH", //
                "--+--+--", //
                "II:  :JJ"},
            {"abc", "dde", "ffg", "hhi", "jjk"}},
        {"a column without text", {"AA:  :BB", "..:..:..", "CC:  :DD"}, {"ab", "cd"}},
        {"a column with a text", {"AA:  :BB", "..:..:..", "CC:EE:DD"}, {"abc", "def"}},
        {"a column without text that the head has", {"AA:  :BB", "..:..:..", "CC:  :DD"}, {"abc", "def"}, TM_General,
            1},
        {"nothing at all", {"  :  :  ", "..:..:..", "  :  :  "}, {"a", "b"}},
    };
    ExpectCells(cases, [](CTableStructure& table) { CEmptyTableCellsMerger(table).MergeCells(); });
}
