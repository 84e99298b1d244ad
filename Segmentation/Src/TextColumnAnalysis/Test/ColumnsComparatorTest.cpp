/*
 * Checks which of two readings of one column CColumnsComparator prefers. Pages are drawn with
 * characters, and CDrawnColumn turns a list of typed cell rectangles into a text column on such a
 * page; the better and the worse reading of a case are then compared both ways round. Both columns
 * get the same quality there, so the decision has to come from their objects. The second test
 * turns this about: the objects are the same, and a quality two points higher decides.
 */
#include "TextColumnAnalysis/Comparators/ColumnsComparator.h"

#include "Tables/Test/DrawnTableParts.h"
#include "TextColumnAnalysis/Test/ComparedColumns.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;
using CPicture = std::vector<std::string>;

namespace {

// What a part of a drawn page is taken for.
struct CReadPart {
    TDocumentModelObjectType Type;
    // Counted in characters of the drawing, right and bottom exclusive: {0, 0, 14, 7} is the whole
    // of a picture with 7 strings of 14 characters.
    CSRect Cells;
    int Quality = 900;
};
using CReading = std::vector<CReadPart>;

class CDrawnColumn {
public:
    explicit CDrawnColumn(const CPicture& picture)
        : tables(picture),
          page(Corvaine::IPageObjects::Create(tables.GetContent())),
          Context(MakeColumnContext(page, LinesOfDrawnPage(*page)))
    {
    }

    Vtl::CPtr<CTextColumnDocumentModelObject> Read(const CReading& reading) const
    {
        CObjects objects;
        for (const auto& [type, cells, quality] : reading) {
            // A character stands for 10 by 10 pixels, so cells {0, 6, 13, 11} become {0, 60, 130,
            // 110}. Tables don't use this rectangle, since Cut takes the cells themselves.
            const CSRect rect(10 * cells.left, 10 * cells.top, 10 * cells.right, 10 * cells.bottom);
            if (type == DMOT_Table)
                objects.push_back(MakeTable(page, tables.Cut({cells}), quality));
            else if (type == DMOT_Picture)
                objects.push_back(MakePicture(page, rect, quality));
            else
                objects.push_back(MakeParagraph(LinesOfDrawnPage(*page, rect), TA_LeftAndRight));
        }
        // The same 900 for both readings of a case, even where an object in one of them has 600.
        return MakeColumn(page, objects, 900);
    }

private:
    // Members are initialised in the order of declaration: page is made from tables, and Context
    // from page, so Context has to stay below both.
    const CDrawnTables tables;
    const Vtl::CPtr<Corvaine::IPageObjects> page;

public:
    const std::unique_ptr<const CColumnContext> Context;
};

}

TEST(ColumnsComparator, TheBetterReadingWins)
{
    const CPicture ruled = {"+---+----+---+", "|AAA|BBBB|CCC|", "+---+----+---+", "|DD |EE  |FFF|", "+---+----+---+",
        "|GGG|HHHH|II |", "+---+----+---+"};
    const CPicture text = {"AAA:BBBB CC DDDD", "...:............", "EE :FFFFFF GGG H", "...:............",
        "III:JJ KKKKK LLL", "...:............", "MM :NNNN OO PPPP"};
    // Nine blank rows lie between the two tables, and the gap between the columns is at character
    // 3 above but 5 below.
    const CPicture tables = {"AAA:BBB", "...:...", "CCC:DDD", "       ", "       ", "       ", "       ", "       ",
        "       ", "       ", "       ", "       ", "EEEEE:F", ".....:.", "GGGGG:H"};
    const CPicture framed = {"+-----+-----+", "|AAAAA|BBBBB|", "+-----+-----+", "|CCCCC|DDDDD|", "+-----+-----+",
        "             ", "EEEEEEE FFFFF", "             ", "GGGG HHHHHHHH", "             ", "IIIIII JJJJJJ"};
    const struct {
        const char* what;
        CPicture picture;
        CReading better, worse;
    } cases[] = {
        {"a ruled table, not lines across its rules", ruled, {{DMOT_Table, {0, 0, 14, 7}}},
            {{DMOT_Paragraph, {0, 0, 14, 7}}}},
        {"text, not a doubtful table", text, {{DMOT_Paragraph, {0, 0, 16, 7}}}, {{DMOT_Table, {0, 0, 16, 7}, 600}}},
        {"two tables of different columns", tables, {{DMOT_Table, {0, 0, 7, 3}}, {DMOT_Table, {0, 12, 7, 15}}},
            {{DMOT_Table, {0, 0, 7, 15}}}},
        {"a ruled table without the text below", framed,
            {{DMOT_Table, {0, 0, 13, 5}}, {DMOT_Paragraph, {0, 6, 13, 11}}}, {{DMOT_Table, {0, 0, 13, 11}}}},
        {"a whole ruled table, not its first rows", ruled, {{DMOT_Table, {0, 0, 14, 7}}},
            {{DMOT_Table, {1, 1, 13, 2}}, {DMOT_Paragraph, {0, 3, 14, 7}}}},
        {"text, not a picture", text, {{DMOT_Paragraph, {0, 0, 16, 7}}}, {{DMOT_Picture, {0, 0, 16, 7}, 600}}},
    };
    for (const auto& [what, picture, better, worse] : cases) {
        SCOPED_TRACE(what);
        const CDrawnColumn column(picture);
        const CColumnsComparator comparator(*column.Context);
        const CColumnsPair pair(column.Read(better), column.Read(worse));
        EXPECT_TRUE(comparator.IsFirstBetter(pair));
        // A comparator that just favoured its first argument would pass the line above and fail
        // here.
        EXPECT_FALSE(comparator.IsFirstBetter(pair.GetSwapped()));
    }
}

// Such small differences don't make votes.
TEST(ColumnsComparator, TheHigherQualityDecidesBetweenEquals)
{
    const CPagePtr page = CreateBlankPage();
    const auto context = MakeColumnContext(CreateBlankPage());
    const CObjects objects = {MakePicture(page, {0, 0, 100, 100})};
    const auto good = MakeColumn(page, objects, 702), slightlyWorse = MakeColumn(page, objects, 700);
    const CColumnsComparator comparator(*context);
    EXPECT_TRUE(comparator.IsFirstBetter({good, slightlyWorse}));
    EXPECT_FALSE(comparator.IsFirstBetter({slightlyWorse, good}));
    // The comparison is strict: a column doesn't beat itself.
    EXPECT_FALSE(comparator.IsFirstBetter({good, good}));
}
