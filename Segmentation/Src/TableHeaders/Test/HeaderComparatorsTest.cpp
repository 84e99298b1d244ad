/*
 * Checks the comparators of head structures one by one, then the pair they work on, then the
 * comparator that the generator uses. Tables and readings of their heads are both written as
 * pictures: drawPage makes parameters with solid ink from the first, and makeHeader makes a
 * structure from the second. A positive vote speaks for the first head of a pair and a negative
 * one for the second. The context is built after the parameters have their final form, since it
 * reads them at once.
 */
#include "TableHeaders/Comparators/ComparatorsByCellText.h"
#include "TableHeaders/Comparators/ComparatorsByCuts.h"
#include "TableHeaders/Comparators/ComparatorsByDepth.h"
#include "TableHeaders/Comparators/ComparatorsBySplitPoints.h"
#include "TableHeaders/Comparators/TableHeaderStructuresComparator.h"
#include "TableHeaders/Test/DrawnHeader.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;
using CPicture = std::vector<std::string>;

namespace {

// A drawn table whose words are made of solid letters. The first of each word is a capital: it is higher than the
// others. "P" is a full stop, 3 pixels wide.
CTableHeaderAnalysisCommonParams drawPage(const CPicture& rows)
{
    CTableHeaderAnalysisCommonParams params = DrawHeaderParams(rows);
    // The lines are built anew with words that have ink and qualities; the drawn ones serve as the
    // pattern.
    const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
    for (const auto& line : *params.Table.Lines) {
        const Vtl::CPtr<CLineFragment> copy = new CLineFragment(false, false);
        for (const auto& drawn : line->GetWordFragments()) {
            CSRect rect = drawn->GetRect();
            // A character of the picture takes 10 by 10 pixels, so a word at left 30 and top 0 is
            // found in row 0 at column 3.
            const bool isStop = rows[rect.top / 10][rect.left / 10] == 'P';
            if (isStop)
                rect = {rect.left + 3, rect.bottom - 3, rect.left + 6, rect.bottom};
            const Vtl::CPtr<CWordFragment> word = new CWordFragment(rect);
            // The two qualities are opposites here: a full stop is poor text and sure punctuation,
            // and the other words are the reverse.
            word->TextQuality = CQuality(isStop ? 64 : 1024);
            word->PunctuationQuality = CQuality(isStop ? 1024 : 0);
            const Vtl::CPtr<CRasterObjectInfo> ink = new CRasterObjectInfo;
            // One letter is made for every 10 pixels. A word 30 wide gets three: the first is 10
            // high and the others start 4 lower, so they are 6 high. The right end is limited for
            // the full stop, which is narrower than a letter.
            for (int left = rect.left; left < rect.right; left += 10) {
                const int top = left == rect.left ? rect.top : rect.top + 4;
                ink->Add(CPlacedPage::SolidInk({left, top, std::min<int>(left + 10, rect.right), rect.bottom})
                             ->Components[0]);
            }
            word->RasterInfo = ink;
            // A full stop gets no kernel; for the other words it is the whole height.
            if (!isStop) {
                word->KernelStart = rect.top;
                word->KernelEnd = rect.bottom;
            }
            copy->AddWordFragment(word);
            // The page's content has to hold the same words as the lines, or comparators that read
            // one would disagree with those that read the other.
            params.Table.GetContent().WordFragments->ReplaceObject(drawn, {word});
        }
        lines->Add(copy);
    }
    params.Table.Lines = lines;
    return params;
}

// Each row of the picture is a level, each letter a cell.
Vtl::CPtr<const CTableHeaderStructure> makeHeader(
    const CTableHeaderContext& context, const CPicture& picture, TTableHeaderModel model = THM_Dendritic)
{
    // The map is sorted, so cells are added in the order of their letters, not of their places.
    std::map<char, CCellRange> ranges;
    for (int row = 0; row < static_cast<int>(picture.size()); ++row) {
        for (int column = 0; column < static_cast<int>(picture[row].size()); ++column) {
            // The first sight of a letter sets its upper left corner, and later ones just extend
            // it. Each letter must therefore fill a rectangle: in "abb" over "acd", a takes rows 0
            // to 1 of column 0, and b takes columns 1 to 2 of row 0.
            CCellRange& range =
                ranges.try_emplace(picture[row][column], CCellRange{row, row, column, column}).first->second;
            range.LastRow = row;
            range.LastColumn = std::max(range.LastColumn, column);
        }
    }
    CTableHeaderCells cells;
    for (const auto& [letter, range] : ranges)
        cells.Add({context.WordsGrid.GetRangeRect(range), range});
    return new CTableHeaderStructure(
        model, S_Top, static_cast<int>(picture.size()), cells, context.Params.VertSplitPoints);
}

// Gives comparators of different types, with their extra constructor arguments, one plain function
// type, so that they fit into a single array of cases.
template<class TComparator, auto... arguments>
int voteOf(const CTableHeadersComparisonContext& context, const CTableHeaderStructuresPair& pair)
{
    return TComparator(context, arguments...).Compare(pair);
}

}

TEST(HeaderComparators, Votes)
{
    // The text of a cell is only seen if it is as high as two usual lines.
    const auto halveTextHeight = [](CTableHeaderAnalysisCommonParams& params) { params.Table.AverageLineHeight = 5; };
    // The title stands over the second and third columns and crosses the boundary between them, so
    // a reading with one wide cell there is right, and one with two cells cuts the text.
    const CPicture title = {"     :  GGGGGG   ", //
        ".....:...........", "AAA  : BBB : CCC ", "-----------------", "DDD  : EEE : FFF "};
    // The title and the line below it keep to the second column, so a cell that also takes the
    // third is too wide. This is why the case that uses it expects a negative vote.
    const CPicture partlyRuled = {"     : GGG :     ", //
        ".....:-----......", "AAA  : BBB : CCC ", "-----------------", "DDD  : EEE : FFF "};
    const CPicture ruled = {"AAA|BBB", "---+---", "CCC|DDD", "---+---", "EEE|FFF"};
    // The first two rows of the picture have no separator between them and make one row of the
    // table. Its first cell holds two lines of text, one at the left and one at the right.
    const CPicture twoLines = {"AAA       :BBB", "       CCC:   ", "--------------", "DDD       :EEE"};
    // Each case has a comparator, a table, two readings of its head and the vote expected for the
    // first. The last two members are given just where the usual parameters or model won't do.
    const struct {
        const char* what;
        int (*vote)(const CTableHeadersComparisonContext&, const CTableHeaderStructuresPair&);
        CPicture table, first, second;
        int expected;
        void (*change)(CTableHeaderAnalysisCommonParams&) = nullptr;
        TTableHeaderModel model = THM_Dendritic;
    } cases[] = {
        {"boldness", voteOf<CTableHeaderComparatorByBoldness>, {"A  |B  ", "---+---", "CCC|DDD", "---+---", "EEE|FFF"},
            {"ab"}, {"ab", "cd"}, 20},
        {"an empty cell", voteOf<CTableHeaderComparatorByEmptyCells>, title, {"abb", "acd"}, {"abc", "ade"}, 100},
        {"the title of the first columns", voteOf<CTableHeaderComparatorByStubCaptionQuality>,
            {"     : AAA : BBB ", ".....:.....:.....", "DDD  : EEE : FFF "}, {"abc"}, {"aab"}, 100},
        {"bad alignment", voteOf<CTableHeaderComparatorByCellsWithBadAlignment>, twoLines, {"ab"}, {"aa"}, 67 - 100},
        {"a title cut in two", voteOf<CTableHeaderComparatorByIntersectedText>, title, {"abb", "acd"}, {"abc", "ade"},
            100},

        {"a wide gap", voteOf<CTableHeaderComparatorByMergedCells, TCutSign::WhiteGap>,
            {"AAA   :   BBB", "-------------", "CCC   :   DDD"}, {"ab"}, {"aa"}, 100},
        {"a full stop", voteOf<CTableHeaderComparatorByMergedCells, TCutSign::Abbreviation>,
            {"AAAPBBB", "-------", "CCC:DDD"}, {"ab"}, {"aa"}, 67, halveTextHeight},
        {"a capital letter", voteOf<CTableHeaderComparatorByMergedCells, TCutSign::Capitalization>,
            {"AAA:BBB", "-------", "CCC:DDD"}, {"ab"}, {"aa"}, 100, halveTextHeight},
        {"a word cut in two", voteOf<CTableHeaderComparatorBySplittedCells>,
            {"   :   ", "AAAAAAA", "-------", "BBB:CCC", "-------", "DDD:EEE"}, {"aa", "bc"}, {"ab", "cd"}, 100,
            halveTextHeight},
        {"an empty part above a drawn line", voteOf<CTableHeaderComparatorBySplittedCells>,
            {"AAA:   ", "-------", "BBB:CCC", "-------", "DDD:EEE"}, {"aa", "bc"}, {"ab", "cd"}, 100},
        {"a title over both parts", voteOf<CTableHeaderComparatorBySplittedCells>,
            {" AAAAA ", ".......", "BBB:CCC", "-------", "DDD:EEE"}, {"aa", "aa"}, {"aa", "bc"}, 50,
            [](CTableHeaderAnalysisCommonParams& params) { params.Table.AverageLineHeight = 20; }},
        {"a wide cell that is not ruled as the text below", voteOf<CTableHeaderComparatorByExpandedCells>, partlyRuled,
            {"abb", "acd"}, {"abc", "abd"}, -100},

        {"a cell with a single one below",
            voteOf<CTableHeaderComparatorByCapturedBodyPart, TBodySign::ParentsHavingSingleChild>, ruled, {"ab"},
            {"ab", "cd"}, 50, halveTextHeight},
        {"a narrow column of text", voteOf<CTableHeaderComparatorByCapturedBodyPart, TBodySign::NarrowText>,
            {"AAA:BBB", ".......", "C  :DDD", ".......", "E  :FFF", ".......", "G  :HHH"}, {"ab"}, {"ab", "cd", "ce"},
            17},
        {"a title over several columns",
            voteOf<CTableHeaderComparatorByMissedHeaderPart, THeaderSign::ParentsHavingManyChildren>,
            {"     :  GGGGGG   ", ".....:-----------", "AAA  : BBB : CCC ", "-----------------", "DDD  : EEE : FFF "},
            {"abb", "acd"}, {"abc"}, 65},
        {"a column number for several columns",
            voteOf<CTableHeaderComparatorByMissedHeaderPart, THeaderSign::ChildrenHavingManyParents>, ruled,
            {"ab", "cc"}, {"ab", "cd"}, 100, nullptr, THM_WithRowOfColumnNumbers},
        {"the place of the end", voteOf<CTableHeaderComparatorByHeaderBodySplits>, ruled, {"ab"}, {"ab", "cd"}, 10},

        {"drawn lines inside cells", voteOf<CTableHeaderComparatorByExplicitSplitPointsIntersection>, ruled,
            {"ab", "cd"}, {"ab", "ab"}, 200},
        {"a doubtful boundary", voteOf<CTableHeaderComparatorBySelectedVertSplits>, ruled, {"ab"}, {"aa"}, -50,
            [](CTableHeaderAnalysisCommonParams& params) { params.VertSplitPoints[0]->SetQuality(CQuality(256)); }},
        {"the wider of two gaps", voteOf<CTableHeaderComparatorByShiftedWhiteSplitPoints>,
            {"AAA:   :  BBB", ".............", "CCC:   :  DDD"}, {"aab"}, {"abb"}, 50,
            [](CTableHeaderAnalysisCommonParams& params) {
                // The second gap becomes 20 pixels wide, over the full height of three rows of 10.
                // The first reading ends its wide cell at this gap and the second at the other
                // one, so the vote goes to the first.
                params.VertSplitPoints[1] = new CSplitPoint(true, {70, 0, 90, 30}, SPT_WhiteGap);
            }},
    };
    for (const auto& [what, vote, table, first, second, expected, change, model] : cases) {
        // The page is drawn afresh for each case, so a change made to one doesn't reach the next.
        CTableHeaderAnalysisCommonParams params = drawPage(table);
        // This must come before the context, which takes over the text height and the positions of
        // the split points when it is built.
        if (change != nullptr)
            change(params);
        const CTableHeaderContext context(params);
        const CTableHeadersComparisonContext comparison(context);
        const CTableHeaderStructuresPair pair(makeHeader(context, first, model), makeHeader(context, second, model));
        EXPECT_EQ(vote(comparison, pair), expected) << what;
        // Swapping the heads must turn the sign and leave the amount, so no comparator may favour
        // a place in the pair.
        EXPECT_EQ(vote(comparison, pair.GetSwapped()), -expected) << what;
    }
}

TEST(TableHeaderStructuresPair, Difference)
{
    // Three rows and three columns leave a row for the body below heads of two levels.
    const CTableHeaderAnalysisCommonParams params =
        drawPage({"AA:BB:CC", "..:..:..", "DD:EE:FF", "..:..:..", "GG:HH:II"});
    const CTableHeaderContext context(params);
    const auto getRanges = [](const CTableHeaderCells& cells) {
        std::vector<CCellRange> ranges;
        for (const CTableHeaderCell& cell : cells)
            ranges.push_back(cell.Range);
        return ranges;
    };
    // The readings differ in the upper right alone, where one wide cell stands against two narrow
    // ones. The letters of the lower cells differ too, but their ranges are equal, so they belong
    // to neither difference.
    const CTableHeaderStructuresPair pair(makeHeader(context, {"abb", "acd"}), makeHeader(context, {"abc", "ade"}));
    // A range is written as first row, last row, first column, last column: this is row 0 with
    // columns 1 to 2.
    EXPECT_EQ(getRanges(pair.GetCellsOnlyInFirst()), (std::vector<CCellRange>{{0, 0, 1, 2}}));
    EXPECT_EQ(getRanges(pair.GetCellsOnlyInSecond()), (std::vector<CCellRange>{{0, 0, 1, 1}, {0, 0, 2, 2}}));
    ASSERT_EQ(pair.GetCellSplits().Size(), 1);
    // Split point 1 lies between columns 1 and 2, where the second head cuts the wide cell of the
    // first.
    EXPECT_EQ(pair.GetCellSplits()[0].SplitPoint, 1);
    // Splits are counted from the first head to the second. After the swap the narrow cells come
    // first and are merged, so there is nothing to list.
    EXPECT_TRUE(pair.GetSwapped().GetCellSplits().empty());
}

TEST(TableHeaderStructuresComparator, OppositeQuestionsGetOppositeAnswers)
{
    const CTableHeaderAnalysisCommonParams params = drawPage({"     :  GGGGGG   ", //
        ".....:...........", "AAA  : BBB : CCC ", "-----------------", "DDD  : EEE : FFF "});
    const CTableHeaderContext context(params);
    const CTableHeaderStructuresComparator comparator(context);
    // The good head keeps the title whole in one cell over two columns; the bad one cuts it at the
    // boundary between them.
    const auto good = makeHeader(context, {"abb", "acd"}), bad = makeHeader(context, {"abc", "ade"});
    // The sign alone is checked, because the amount depends on how all the votes are weighed
    // together.
    EXPECT_GT(comparator.Compare({good, bad}), 0);
    EXPECT_EQ(comparator.Compare({bad, good}), -comparator.Compare({good, bad}));
    // The second head is a separate object, so this also shows that cells are compared and not
    // pointers.
    EXPECT_EQ(comparator.Compare({good, makeHeader(context, {"abb", "acd"})}), 0) << "the same cells";
}
