/*
 * Runs the whole search for header structures on drawn tables and compares the best candidate with
 * a picture of its cells. In such a picture a letter stands for one cell and is repeated over the
 * columns and rows that the cell spans, so "abb" over "acd" is a cell of two rows beside a title
 * over two columns. The tests also pin down how the model limits what is found, how the static
 * header cache is used, and how many candidates are kept.
 */
#include "TableHeaders/TableHeaderStructuresGenerator.h"

#include "TableHeaders/Test/DrawnHeader.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;
using CPicture = std::vector<std::string>;

namespace {

// The first candidate.
CPicture findHeader(const CTableHeaderAnalysisCommonParams& params, TTableHeaderModel model)
{
    // An empty picture means that nothing was found, which is how the tests below express a
    // refusal.
    const auto found = CTableHeaderStructuresGenerator(params, model).GenerateStructures();
    return found.empty() ? CPicture() : GetCellsPicture(*found[0], params);
}

}

TEST(TableHeaderStructuresGenerator, CellsBranch)
{
    const struct {
        const char* what;
        CPicture table, header;
    } cases[] = {
        {"a row of titles",
            {"AAA|BBB|CCC", //
                "---+---+---", "DDD|EEE|FFF", "...|...|...", "GGG|HHH|III"},
            {"abc"}},
        {"a title of two columns, drawn",
            {"     |  GGGGGG   ", //
                "AAA  |-----------", "     | BBB | CCC ", "-----+-----+-----", "DDD  | EEE | FFF ", ".....|.....|.....",
                "HHH  | III | KKK "},
            {"abb", "acd"}},
        {"a title of two columns, seen by the white between them",
            {"     :  GGGGGG   ", //
                ".....:...........", "AAA  : BBB : CCC ", "-----------------", "DDD  : EEE : FFF ", ".....:.....:.....",
                "HHH  : III : KKK "},
            {"abb", "acd"}},
        {"one column", {"AAA", "---", "BBB", "...", "CCC"}, {"a"}},
        {"one row", {"AAA|BBB|CCC"}, {}},
    };
    for (const auto& [what, table, header] : cases) {
        // The plain and the thorough analysis must agree on these tables; the flag follows the
        // name of the case in a failure message.
        for (const bool isThorough : {false, true})
            EXPECT_EQ(findHeader(DrawHeaderParams(table, isThorough), THM_Dendritic), header) << what << isThorough;
    }
}

TEST(TableHeaderStructuresGenerator, BlankForm)
{
    const CPicture table = {"   |   |   ", "---+---+---", "   |   |   "};
    EXPECT_EQ(findHeader(DrawHeaderParams(table), THM_Dendritic), CPicture{"abc"});
    // With equals at the front their order is no promise, so only the existence of a result is
    // checked.
    EXPECT_FALSE(findHeader(DrawHeaderParams(table, true), THM_Dendritic).empty()); // several are equally good
}

// The upper row holds the short signs that pass for column numbers, and D spans the last two of
// five body columns. The cases after the first spoil one condition at a time, and each must lead
// to no header at all.
TEST(TableHeaderStructuresGenerator, RowOfColumnNumbers)
{
    const CPicture table = {" A | B | C |   D   ", //
        "---+---+---+-------", "FFF|GGG|HHH|IIIIIII", "---+---+---+---+---", "LLL|MMM|NNN|OOO|PPP"};
    // Draws the rows and gives one text quality to the whole table. Lines and words are built anew
    // from copies, so that the drawn ones stay as they are.
    const auto find = [&](const CPicture& rows, int textQuality) {
        CTableHeaderAnalysisCommonParams params = DrawHeaderParams(rows);
        const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
        for (const auto& line : *params.Table.Lines) {
            const Vtl::CPtr<CWordFragment> word = new CWordFragment(*line->GetWordFragments()[0]);
            word->TextQuality = CQuality(textQuality);
            lines->Add(new CLineFragment(word));
        }
        params.Table.Lines = lines;
        return findHeader(params, THM_WithRowOfColumnNumbers);
    };
    EXPECT_EQ(find(table, 1000), (CPicture{"abcdd", "efghh"}));
    EXPECT_EQ(find(table, 1024), CPicture()) << "words";
    CPicture other = table;
    other[0] = "AAA| B | C |   D   ";
    EXPECT_EQ(find(other, 1000), CPicture()) << "too wide";
    other = table;
    // The first seven signs are no longer drawn, so the rule starts only behind the second column.
    other[1] = ".......+---+-------";
    EXPECT_EQ(find(other, 1000), CPicture()) << "not ruled from side to side";
    // The assignment in the loop's head restores the table before the rows are cut. The separator
    // of the fifth column is sign 15, so 15 signs keep exactly four columns.
    for (std::string& row : other = table)
        row.resize(15);
    EXPECT_EQ(find(other, 1000), CPicture()) << "four columns";
}

TEST(TableHeaderStructuresGenerator, EqualQuestionsAreAnsweredOnce)
{
    const CTableHeaderAnalysisCommonParams params = DrawHeaderParams({"AAA|BBB", "---+---", "CCC|DDD"});
    CTableHeaderAnalysisCommonParams equal = params;
    // Only the objects are new, their values are the same. A cache that compared addresses would
    // miss this question.
    for (auto& splitPoint : equal.HorzSplitPoints)
        splitPoint = new CSplitPoint(*splitPoint);
    const auto find = [](const CTableHeaderAnalysisCommonParams& asked, CTableHeaderModels models) {
        const auto found = CTableHeaderStructuresGenerator(asked, models).GenerateStructures();
        return found.empty() ? nullptr : found[0];
    };
    // This result is held until the end of the test, so its address can't be given to a later one
    // and spoil the comparison of identities.
    const auto before = find(params, THM_Dendritic);
    // The cache is static and outlives a single generator. It has to be destroyed again at the
    // end, or later tests would get answers from it.
    CTableHeaderStructuresGenerator::CreateHeaderCache();
    const auto first = find(params, THM_Dendritic);
    EXPECT_NE(first, before);
    EXPECT_EQ(find(equal, THM_Dendritic), first);
    // The table is the same but the model differs, so the model must be part of the key.
    EXPECT_EQ(find(params, THM_WithRowOfColumnNumbers), nullptr) << "another question";
    CTableHeaderStructuresGenerator::DestroyHeaderCache();
    EXPECT_NE(find(params, THM_Dendritic), first);
}

TEST(TableHeaderStructuresGenerator, KeepsAtMostTwentyCandidates)
{
    const CPicture row = {"   :   :   :   :   "}, boundary = {"...:...:...:...:..."};
    CPicture table = row;
    // Makes seven blank rows of five columns with white boundaries only. Nothing favours one
    // division over another, so there are more candidates than the limit lets through.
    for (int i = 0; i < 6; ++i) {
        table.push_back(boundary[0]);
        table.push_back(row[0]);
    }
    const CTableHeaderAnalysisCommonParams params = DrawHeaderParams(table, true, true);
    EXPECT_EQ(CTableHeaderStructuresGenerator(params, THM_Dendritic).GenerateStructures().Size(), 20);
}
