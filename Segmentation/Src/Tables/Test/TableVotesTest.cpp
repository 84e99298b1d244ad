/*
 * Draws tables as text pictures, cuts two overlapping parts out of each and checks how many points
 * a comparison gives for one against the other. A character stands for 10 by 10 pixels; colons and
 * dots draw white boundaries, bars and dashes rules. The first test asks the continuation
 * calculator directly, the others call single vote functions on rated tables. Points above zero
 * speak for the first table, points below for the second. Every case of the second test also runs
 * through the whole list of votes and the comparator, to check symmetry and ties.
 */
#include "Tables/Extraction/Comparison/TableVotes.h"

#include "Tables/Extraction/Comparison/ContinuationBonusCalculator.h"
#include "Tables/Extraction/Comparison/TableHypothesesComparator.h"
#include "Tables/Test/DrawnTableParts.h"
#include "Tables/Test/PlacedTable.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;
using CPicture = std::vector<std::string>;

// The rows bonus tells how well the row boundaries of the small table go on through the extra
// columns of the large one, the columns bonus how its column boundaries go on through the extra
// rows. A white boundary that goes on through a further column gives 5, a rule 20, and one that
// hits text there -5.
TEST(ContinuationBonus, ExtraColumnsAndRows)
{
    const CPicture columns{"AAA:BBB:CCC", "...:...:...", "DDD:EEE:FFF"};
    const CPicture rows{"AAA:BBB", "...:...", "CCC:DDD", "...:...", "EEE:FFF"};
    const struct {
        const char* What;
        CPicture Picture;
        // Measured in characters of the picture: left, top, right and bottom, the last two
        // exclusive. The large part contains the small one in each case.
        CTablePart Large, Small;
        int Rows, Columns;
    } cases[] = {
        {"the same table", columns, {{0, 0, 11, 3}}, {{0, 0, 11, 3}}, 0, 0},
        {"the same table, its text of unknown height", {"AAA:BBB"}, {{0, 0, 6, 1}, -1}, {{0, 0, 6, 1}, -1}, 0, 0},

        {"a column more", columns, {{0, 0, 11, 3}}, {{0, 0, 7, 3}}, 5, 0},
        {"its row boundary runs through text", {"AAA:BBB|   ", "...:...|CCC", "DDD:EEE|   "}, {{0, 0, 11, 3}},
            {{0, 0, 7, 3}}, -5, 0},
        {"a rule goes on at the left", {"AAA:BBB:CCC", "-----------", "DDD:EEE:FFF"}, {{0, 0, 11, 3}}, {{4, 0, 11, 3}},
            20, 0},
        {"only the large table has a row boundary", {"AAA:BBB:CCC", "       :...", "DDD:EEE:FFF"}, {{0, 0, 11, 3}},
            {{0, 0, 7, 3}}, 10, 0},
        {"only the small table has it", columns, {.Cells = {0, 0, 11, 3}, .HasRows = false}, {{0, 0, 7, 3}}, -3, 0},
        {"the nearer boundary is the same", {"AAA:BBB:CCC", "   :   :...", "DDD:EEE:FFF", "...:...:...", "GGG:HHH:   "},
            {{0, 0, 11, 5}, 40}, {{0, 0, 7, 5}, 40}, 10, 0},
        {"no column more, but a text cut", {"AAAAAAAAA", ".........", "BBB   CCC"}, {{0, 0, 9, 3}}, {{0, 0, 5, 3}}, 3,
            0},

        {"a row more", rows, {{0, 0, 7, 5}}, {{0, 0, 7, 3}}, 0, 8},
        {"text across its columns", {"AAA:BBB", "...:...", "CCC:DDD", ".......", "EEEEEEE"},
            {.Cells = {0, 0, 7, 5}, .Merged = {0, 35, 70, 50}}, {{0, 0, 7, 3}}, 0, -7},
        {"only the large table has a column boundary", rows, {{0, 0, 7, 5}},
            {.Cells = {0, 0, 7, 3}, .HasColumns = false}, 0, 2},
        {"only the small table has it", rows, {.Cells = {0, 0, 7, 5}, .HasColumns = false}, {{0, 0, 7, 3}}, 0, -2},
    };
    for (const auto& [what, picture, large, small, rowsBonus, columnsBonus] : cases) {
        SCOPED_TRACE(what);
        const CDrawnTables page(picture);
        // Both parts come from one picture, so what they share has the same coordinates in both.
        const auto largeTable = page.Cut(large), smallTable = page.Cut(small);
        // The order matters: the larger table goes first.
        const CContinuationBonusCalculator calculator(*largeTable, *smallTable);
        EXPECT_EQ(calculator.CalculateRowsContinuation(), rowsBonus);
        EXPECT_EQ(calculator.CalculateColumnsContinuation(), columnsBonus);
    }
}

TEST(TableVotes, ByPlaceAndText)
{
    // The last column of the picture is blank and lies outside the frame, which leaves room for a
    // rule that sticks out of it.
    const CPicture framed{
        "+-------+ ", "|AAA:BBB| ", "|...:...| ", "|CCC:DDD| ", "|.......| ", "|EEEEEEE| ", "+-------+ "};
    // Merged is in pixels, unlike Cells. It runs from the middle of the left border, 5, to that of
    // the right one, 85, and from 45 to 65, so the last row is a single cell across both columns.
    // The upper rows stop before the boundary above it.
    const CTablePart frame{.Cells = {0, 0, 9, 7}, .Merged = {5, 45, 85, 65}}, upperRows{{0, 0, 9, 4}};
    // The same two parts with a text height of -1, which stands for an unknown one.
    const CTablePart unknownFrame{.Cells = frame.Cells, .TextHeight = -1, .Merged = frame.Merged};
    const CTablePart unknownRows{.Cells = upperRows.Cells, .TextHeight = -1};
    // The parts overlap crosswise: one has the three columns without the top row, the other the
    // middle column with it. The rules below the first text line run across the full width of the
    // page, 110 pixels.
    const CPicture ruled{
        "    BBB    ", "    ---    ", "AAA:BBB:CCC", "-----------", "DDD:EEE:FFF", "-----------", "GGG:HHH:III"};
    const struct {
        const char* What;
        // The single vote that has to give the expected points; the other votes are checked for
        // symmetry only.
        CTableVote* Vote;
        CPicture Picture;
        CTablePart First, Second;
        // For example, an empty column at the end gives -4, which speaks for the second table
        // without it, while a filled one gives 0.
        int Expected;
        CSRect Rule = {}; // on the page, but in neither table's grid
        bool IsInTextColumn = false;
    } cases[] = {
        {"four columns for one", VoteByGridDensity, {"A:B:C:D"}, {{0, 0, 7, 1}}, {{0, 0, 1, 1}}, 3},

        {"an empty column at the end", VoteByEdgesOnSplitPoints, {"AAA:BBB:   "}, {{0, 0, 11, 1}}, {{0, 0, 7, 1}}, -4},
        {"a filled one", VoteByEdgesOnSplitPoints, {"AAA:BBB:CCC"}, {{0, 0, 11, 1}}, {{0, 0, 7, 1}}, 0},
        {"an empty row at the top", VoteByEdgesOnSplitPoints, {"   ", "...", "AAA"}, {{0, 0, 3, 3}}, {{0, 2, 3, 3}},
            -4},
        {"the other ends just inside the border", VoteByEdgesOnSplitPoints, {"AAA:BBB|"}, {{0, 0, 8, 1}, 20},
            {{0, 0, 7, 1}, 20}, 2},

        {"text across the columns of a frame", VoteByContinuation, framed, frame, upperRows, -2},
        {"a rule leaves the frame", VoteByContinuation, framed, frame, upperRows, -7, {50, 52, 120, 54}},
        {"a frame whose text has no known height", VoteByContinuation, framed, unknownFrame, unknownRows, -2,
            {5, 52, 85, 54}},
        {"rules as wide as the region", VoteByContinuation, ruled, {{0, 2, 11, 7}}, {{4, 0, 7, 5}}, 40},
        {"the same in a text column", VoteByContinuation, ruled, {{0, 2, 11, 7}}, {{4, 0, 7, 5}}, 0, {}, true},

        {"a gap three times as wide", VoteByGapsAroundInnerTable, {"AA:BBBB : CC", "..:.... : ..", "DD:EEEE : FF"},
            {{0, 0, 12, 3}}, {{0, 0, 7, 3}}, -12},
        {"a rule goes on beyond it", VoteByGapsAroundInnerTable, {"AA:BBBB : CC", "------------", "DD:EEEE : FF"},
            {{0, 0, 12, 3}}, {{0, 0, 7, 3}}, 0},

        {"a ruled row more", VoteByOuterRowsRuling, {"AAA:BBB", "...:...", "CCC:DDD", "-------", "EEE:FFF", "-------"},
            {{0, 0, 7, 6}}, {{0, 0, 7, 3}}, 5},
        {"a white row more", VoteByOuterRowsRuling, {"AAA:BBB", "...:...", "CCC:DDD", "-------", "EEE:FFF", "......."},
            {{0, 0, 7, 6}}, {{0, 0, 7, 3}}, -5},

        {"a bold row above", VoteByExtraTopRow, {"###    ", ".......", "AAA:BBB", "...:...", "CCC:DDD"}, {{0, 0, 7, 5}},
            {{0, 2, 7, 5}}, -3},
        {"a plain row above", VoteByExtraTopRow, {"HHH    ", ".......", "AAA:BBB", "...:...", "CCC:DDD"},
            {{0, 0, 7, 5}}, {{0, 2, 7, 5}}, 0},
        {"a bold line in the first row", VoteByExtraTopRow, {"###    ", "AAA:BBB", "...:...", "CCC:DDD"},
            {{0, 0, 7, 4}}, {{0, 1, 7, 4}}, -5},

        {"a word cut by a letter", VoteByCutWords, {"AAA:BBB"}, {{0, 0, 7, 1}}, {{0, 0, 6, 1}}, 68},
        {"a word cut in the middle", VoteByCutWords, {"AAA:BBBBBB"}, {{0, 0, 10, 1}}, {{0, 0, 7, 1}}, 100},

        {"text beside", VoteBySideStrips, {"AAA:BBB"}, {{0, 0, 7, 1}}, {{0, 0, 3, 1}}, 50, {}, true},
        {"text beside, on a page", VoteBySideStrips, {"AAA:BBB"}, {{0, 0, 7, 1}}, {{0, 0, 3, 1}}, 0},
    };
    // The cases for cut words show the scale. BBB lies at 40 to 70, and a table that ends at 60
    // cuts off one letter of three, which gives 68 to the other. BBBBBB lies at 40 to 100, and an
    // end at 70 halves it, which gives 100.
    for (const auto& [what, vote, picture, firstPart, secondPart, expected, rule, isInTextColumn] : cases) {
        SCOPED_TRACE(what);
        const CDrawnTables page(picture);
        if (!rule.IsEmpty())
            page.GetContent()->BlackSeparators[false]->Add(new CBlackSeparator(rule, false, CQuality::BestQuality));
        // Has to come after the extra rule is added, so that the page objects are made from
        // content that includes it.
        const auto objects = Corvaine::IPageObjects::Create(page.GetContent());
        const CTableVotesContext context{*objects, page.GetContent()->GetPageRect(), isInTextColumn};
        // The second table gets ratings of its own, so the symmetry below is checked on tables
        // that may differ in more than their place.
        const CAnalysedTable first = RateTable(page.Cut(firstPart)),
                             second = RateTable(page.Cut(secondPart), 700, 600, 500);
        EXPECT_EQ(vote(context, first, second), expected);

        // A vote must give nothing to a table against itself, and the opposite points when the
        // tables change places. Otherwise the outcome would depend on the order in which
        // hypotheses are compared.
        for (int i = 0; i < std::ssize(TableVotes); ++i) {
            SCOPED_TRACE("vote " + std::to_string(i));
            EXPECT_EQ(TableVotes[i](context, first, first), 0);
            EXPECT_EQ(TableVotes[i](context, second, first), -TableVotes[i](context, first, second));
        }
        const CTableHypothesesComparator comparator(objects, context.RegionRect, isInTextColumn);
        // A tie goes to the first table. The comparison is therefore not a strict order and does
        // not fit as a predicate for std::sort.
        EXPECT_TRUE(comparator.IsFirstBetter(first, first));
    }
}

TEST(TableVotes, StripsThatDiffer)
{
    const CDrawnTables page({"AAA BBB", "CCC DDD"});
    const auto objects = Corvaine::IPageObjects::Create(page.GetContent());
    const CTableVotesContext context{*objects, page.GetContent()->GetPageRect(), false};
    const auto vote = [&](const CSRect& other) {
        // The first rating is 1024 on both sides, so the ratings differ only in the other two, 512
        // and 256 against 0 and 0.
        return VoteByStripsQualities(
            context, RateTable(page.Cut({{0, 0, 7, 2}}), 1024, 512, 256), RateTable(page.Cut({other}), 1024, 0, 0));
    };
    // The left part has both rows but lacks the right column.
    EXPECT_EQ(vote({0, 0, 3, 2}), 16); // the same rows, so the columns count
    // The upper row at full width: now the columns are the same and the rows count, for twice as
    // much.
    EXPECT_EQ(vote({0, 0, 7, 1}), 32);
    // Differs in both directions, and gets the fewest points of the three.
    EXPECT_EQ(vote({0, 0, 3, 1}), 8);
}
