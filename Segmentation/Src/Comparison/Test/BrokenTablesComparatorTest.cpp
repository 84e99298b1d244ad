/*
 * Checks how the comparator votes when one reading of a page has a table and a rival cuts the same
 * place into columns, letters, notes, pictures, areas or running titles. Each case goes through
 * compare(), which wraps the found blocks in a reading and sets it against the rival. Tables,
 * words and lines have fixed pixel coordinates, and the expected vote follows from how the table's
 * boundaries lie to the words, lines and regions of the other side.
 */
#include "Comparison/Tables/BrokenTablesComparator.h"

#include "BusinessPages/BusinessLetter/BusinessLetterDocumentModelInstance.h"
#include "BusinessPages/KeyValue/KeyValuePageInstance.h"
#include "Comparison/Test/MadeInstances.h"
#include "Comparison/Test/MadeTable.h"
#include "ComplexPictures/ComplexPicturesDocumentModelInstance.h"
#include "PageModels/MarginText/MarginTextDocumentModelInstance.h"
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"
#include "RunningTitles/RunningTitlesDocumentModelInstance.h"
#include "TableGrid/Test/DrawnTable.h"
#include "Tables/TableDocumentModelObject.h"
#include "Tables/Test/PlacedTable.h"
#include "TextColumns/Test/MadeColumn.h"
#include "Toolset/Test/LanguageSettings.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::ContextOf;
using Test::CTableBoundaries;
using Test::GetVote;
using Test::MakeInstance;
using Test::MakeTable;

namespace {

using CInstancePtr = Vtl::CPtr<CDocumentModelInstance>;

// The vote for a reading that has these blocks.
int compare(const CDocumentModelContext& context, const CFoundBlocks& blocks, const CInstancePtr& other,
    TDocumentModelKind kind = DMK_SingleColumnModel)
{
    // The reading with the table comes first and the rival second. Its quality of 500 is the one
    // make() gives to the rivals.
    const auto instance = MakeInstance(context, 500, {.Kind = kind, .Blocks = blocks});
    return GetVote(CDocumentModelInstancesComparatorByBrokenTables(context), *instance, *other);
}

template<class TInstance>
CInstancePtr make(const CDocumentModelContext& context, const auto&... parts)
{
    return new TInstance(*Test::CreateIdleGenerator(context), CQuality(500), parts...);
}

Vtl::CPtr<const CTextColumnDocumentModelObject> makeText(const CPagePtr& page, int left, int right)
{
    Vtl::CArray<CSRect> lines;
    // Five lines of 10 pixels with white at y = 110 to 150, 160 to 200, 210 to 250 and 260 to 290.
    // Boundaries at 130, 180 and 230 thus run through white, those at 105, 155 and 205 through
    // lines.
    for (const int top : {100, 150, 200, 250, 290})
        lines.Add({left, top, right, top + 10});
    return ::Test::MakeColumn(page, lines);
}

// A column that is nothing but a table, with boundaries between rows in the middle of these.
Vtl::CPtr<const CTextColumnDocumentModelObject> makeTable(
    const CPagePtr& page, const CSRect& rect, const CIntervals& rows)
{
    const auto column = CTextColumnDocumentModelObject::Create(page);
    const CTableRecord table{::Test::PlaceTable(::Test::CPlacedPage(), rect, rows), CQuality::BestQuality};
    column->AddObject(new CTableDocumentModelObject(table, page));
    column->Fill();
    column->SetRegion(Image::CreateRegion(rect));
    return column;
}

}

TEST(BrokenTables, ColumnsOfTextTearATableOrItWasNone)
{
    const auto context = ContextOf();
    const auto& page = context.PageObjects;
    const auto left = makeText(page, 100, 290), right = makeText(page, 310, 500), narrow = makeText(page, 310, 405);
    // The second rectangle ends within the white from x = 290 to 310, so a table there lies over
    // the left column alone and gets 0.
    const CSRect both(90, 90, 510, 310), leftOnly(90, 90, 300, 310);
    // The intervals have their middles at y = 130, 180 and 230. Found rows at these places get 3 -
    // 5 = -2, and rows at 105, 155 and 205 get -6.
    const auto leftTable = makeTable(page, {100, 100, 290, 300}, {{129, 131}, {179, 181}, {229, 231}}),
               rightTable = makeTable(page, {310, 100, 500, 300}, {{129, 131}, {179, 181}, {229, 231}});

    // Wide columns alone count -5.
    const struct {
        const char* what;
        CSRect rect;
        CTableBoundaries table;
        Vtl::CPtr<const CTextColumnDocumentModelObject> first, second;
        // The sums keep the shares apart: 22 for the black rule, 65 for the frame, -5 for the wide
        // columns, hence 65 + 22 - 5 = 82 for the framed table. In 3 / 2 - 5 the division is one
        // of integers and gives 1, hence -4.
        int vote;
    } cases[] = {
        {"a rule across both", both, {.Rows = {130}, .RowsType = SPT_BlackSeparator}, left, right, 22 - 5},
        {"a frame around both and the rule", both, {.Rows = {130}, .RowsType = SPT_BlackSeparator, .IsFramed = true},
            left, right, 65 + 22 - 5},
        {"white between the lines", both, {.Rows = {130, 180, 230}}, left, right, 3 / 2 - 5},
        {"white through the lines", both, {.Rows = {105, 155, 205}}, left, right, -2 - 1 - 5},
        {"the same with a column of half the width", both, {.Rows = {105, 155, 205}}, left, narrow, -4},
        {"an empty column between them", both, {.Columns = {290, 310}}, left, right, -80 - 5},
        {"rows of tables in the columns", both, {.Rows = {130, 180, 230}}, leftTable, rightTable, 3 - 5},
        {"other rows", both, {.Rows = {105, 155, 205}}, leftTable, rightTable, -1 - 5},
        {"a table in one of them", leftOnly, {.Rows = {130}, .RowsType = SPT_BlackSeparator}, left, right, 0},
    };
    for (const auto& [what, rect, table, first, second, vote] : cases) {
        const auto columns = make<CMultyColumnDocumentModelInstance>(context,
            Vtl::CArray<Vtl::CPtr<const CTextColumnDocumentModelObject>>{first, second}, CAnalyzedIncuts(), nullptr,
            nullptr);
        EXPECT_EQ(compare(context, {MakeTable(rect, table)}, columns), vote) << what;
        // The same table in a reading of the key-value kind gets no vote in these cases, so the
        // kind counts as well as the blocks.
        EXPECT_EQ(compare(context, {MakeTable(rect, table)}, columns, DMK_KeyValueModel), 0) << what;
    }
}

TEST(BrokenTables, VerticalTextIsSeldomATable)
{
    auto context = ContextOf(::Test::CreateBlankPage(::Test::InLanguage("zh")));
    const auto columns = make<CMultyColumnDocumentModelInstance>(context,
        Vtl::CArray<Vtl::CPtr<const CTextColumnDocumentModelObject>>{
            makeText(context.PageObjects, 100, 290), makeText(context.PageObjects, 310, 500)},
        CAnalyzedIncuts(), nullptr, nullptr);
    const CFoundBlocks table{MakeTable({90, 90, 510, 310}, {.Rows = {130}, .RowsType = SPT_BlackSeparator})};
    EXPECT_EQ(compare(context, table, columns), 17);
    // compare() passes this very context to the comparator, so the flag may be added only after
    // the first expectation. Without it the vote is 22 - 5 = 17, as for the rule across both
    // columns in the test before; with it, 5.
    context.AnalysisFlags |= CAnalysisFlags{AF_RotatedImage};
    EXPECT_EQ(compare(context, table, columns), 5);
}

TEST(BrokenTables, OtherReadingsCutThemInTheirOwnWays)
{
    const auto context = ContextOf();
    const auto& page = context.PageObjects;
    const auto column = makeText(page, 100, 290);
    // The first four cases move just this rectangle against the same table. Inside the table it
    // gives 68, sticking out at the left 9, and 0 if it equals the table's rectangle or lies
    // beside it.
    const auto withIncut = [&](const CSRect& incut) {
        return make<CSingleColumnDocumentModelInstance>(
            context, column, CAnalyzedIncuts{{{.Rect = incut}, MakeInstance(context, 500)}});
    };
    const auto letter = [&](const CTextColumns& columns, const CParagraphs& paragraphs) {
        return make<CBusinessLetterDocumentModelInstance>(context, columns, paragraphs, CPictureObjects());
    };
    // This line crosses the boundary at x = 200 and ends before 300 in both tables it is tried
    // against. What differs is the count of columns: four give 6, three give 0.
    const auto paragraph = ::Test::MakeParagraph(::Test::MakeLines(*page, {{100, 100, 290, 110}}));
    const auto notes = make<CMarginTextDocumentModelInstance>(
        context, column, Vtl::CPtr<const CTextColumnDocumentModelObject>(), MakeInstance(context, 500));
    // The drawing has 11 by 3 characters and the found tables 110 by 30 pixels, ten to one.
    // Boundaries at 30 and 60 make three columns against the two drawn and give 2; the one at 60
    // makes two and gives 0.
    const auto keyValues = make<CKeyValuePageInstance>(context,
        CTableStructures{::Test::DrawTable({"AAAA : BBBB", ".....:.....", "CCCC : DDDD"}).Structure}, CParagraphs(),
        CAnalyzedIncuts());
    // The picture reaches into the large table only from x = 50 to 200, but it holds the small
    // one, 50 to 150, entirely, which gives 0.
    const auto picture = CPictureDocumentModelObject::Create(Image::CreateRegion({0, 0, 200, 1000}), page);
    picture->SetBaseQuality(CQuality(512));
    picture->Update();
    const auto pictures =
        make<CComplexPicturesDocumentModelInstance>(context, CPicturesReading{.Pictures = {picture}, .Blocks = {}});

    const CSRect around(50, 50, 600, 400);
    // These boundaries make 8 x 5 = 40 cells. The table of 2 x 2 cells gets 2 * 4 = 8, but this
    // one gets 72 and not 80, so the vote does not simply double the count.
    const CTableBoundaries manyCells{.Rows = {60, 70, 80, 90, 100, 110, 120}, .Columns = {200, 300, 400, 500}};
    const struct {
        const char* what;
        Vtl::CPtr<CFoundTableBlock> table;
        CInstancePtr other;
        int vote;
    } cases[] = {
        {"an incut inside", MakeTable(around), withIncut({100, 100, 200, 200}), 68},
        {"an incut across", MakeTable(around), withIncut({0, 100, 200, 200}), 9},
        {"an incut around", MakeTable(around), withIncut(around), 0},
        {"an incut elsewhere", MakeTable(around), withIncut({700, 100, 800, 200}), 0},
        {"the table in the column's text", MakeTable({110, 110, 200, 200}), withIncut({110, 110, 150, 150}), 0},
        {"the body of a letter", MakeTable(around), letter({::Test::MakeColumn(page, {{100, 100, 290, 110}})}, {}), 16},
        {"a paragraph of a letter", MakeTable(around, {.Columns = {200, 300, 400}}), letter({}, {paragraph}), 6},
        {"the same in a list", MakeTable(around, {.Columns = {200, 300}}), letter({}, {paragraph}), 0},
        {"notes in the margin", MakeTable(around, {.Rows = {100}, .Columns = {300}}), notes, 2 * 4},
        {"notes and many cells", MakeTable(around, manyCells), notes, 72},
        {"keys and values", MakeTable({0, 0, 110, 30}, {.Columns = {30, 60}}), keyValues, 2},
        {"keys and values of two columns", MakeTable({0, 0, 110, 30}, {.Columns = {60}}), keyValues, 0},
        {"a picture", MakeTable(around, {.Rows = {100, 200}, .RowsType = SPT_DottedSeparator}), pictures,
            15 + (2 + 3 * 2) - 15},
        {"a picture that covers all", MakeTable({50, 50, 150, 150}), pictures, 0},
    };
    for (const auto& [what, table, other, vote] : cases)
        EXPECT_EQ(compare(context, {table}, other), vote) << what;
}

TEST(BrokenTables, AreasMayPartShortTablesBetweenTheirCells)
{
    const ::Test::CPlacedPage page;
    page.Content->WordFragments->Add(::Test::PlaceWord({110, 110, 290, 120}));
    page.Content->WordFragments->Add(::Test::PlaceWord({110, 210, 290, 220}));
    const auto context = ContextOf(page.Create());
    const auto divide = [&](int x) {
        CDocumentModelInstances areas;
        for (const CSRect& rect : {CSRect(0, 0, x, 600), CSRect(x, 0, 1000, 600)}) {
            // Each area takes a copy, because the region is set on the context itself. The outer
            // one must stay as it is for the compound page and for the next area.
            auto area = context;
            area.SetRegion(Image::CreateRegion(rect));
            areas.Add(MakeInstance(area, 500));
        }
        return ::Test::MakeCompoundPage(context, areas);
    };
    const CSRect rect(100, 100, 500, 300);
    // The cut at x = 300 falls on the boundary between columns for both. With three rows the table
    // gets -96, with eight it gets 0.
    const std::vector<int> rows{150, 200}, eightRows{120, 140, 160, 180, 200, 220, 240};
    const struct {
        const char* what;
        CTableBoundaries table;
        // Both words run from x = 110 to 290. With a boundary at y = 200 the cut at x = 200 goes
        // through a word in each row, which gives 9. A boundary at y = 115 goes through the upper
        // word itself, which then lies in no cell, so one cut word is left: -96. A cut at 102 is 2
        // pixels from the table's edge and gives 0.
        int x, vote;
    } cases[] = {
        {"between columns", {.Rows = rows, .Columns = {300}}, 300, -96},
        {"of a long table", {.Rows = eightRows, .Columns = {300}}, 300, 0},
        {"across a rule", {.Rows = rows, .Columns = {300}, .RowsType = SPT_BlackSeparator}, 300, 9},
        {"through two words", {.Rows = {200}}, 200, 9},
        {"through one, and one that lies in no cell", {.Rows = {115}}, 200, -96},
        {"at its edge", {.Rows = rows, .RowsType = SPT_BlackSeparator}, 102, 0},
        {"elsewhere", {.Rows = rows, .RowsType = SPT_BlackSeparator}, 600, 0},
    };
    for (const auto& [what, table, x, vote] : cases)
        EXPECT_EQ(compare(context, {MakeTable(rect, table)}, divide(x)), vote) << what;
}

TEST(BrokenTables, RunningTitlesMayBeRowsOfATable)
{
    const auto context = ContextOf();
    const auto makeTitles = [&](const Vtl::CArray<CSRect>& rects, TSide side, bool isVertical = false) {
        CRunningTitlesDocumentModelInstance::CTitles titles;
        for (const CSRect& rect : rects) {
            const auto title = CRunningTitleDocumentModelObject::Create(context.PageObjects);
            title->SetVertical(isVertical);
            for (const auto& line : ::Test::MakeLines(*context.PageObjects, {rect}, {.IsVertical = isVertical}))
                title->AddLine(line);
            title->Finish();
            titles[side].Add(title);
        }
        return make<CRunningTitlesDocumentModelInstance>(context, titles, MakeInstance(context, 500));
    };
    // Both titles lie above the boundary at y = 150, one on each side of x = 300. With the left
    // one alone a cell of the row has no title and the vote is 6; with both it is -1.
    const CSRect rect(100, 100, 500, 200), left(110, 110, 190, 120), right(310, 110, 390, 120);
    const CTableBoundaries white{.Rows = {150}, .Columns = {300}};
    const CTableBoundaries ruled{.Rows = {150}, .Columns = {300}, .ColumnsType = SPT_BlackSeparator, .IsFramed = true};
    const struct {
        const char* what;
        CTableBoundaries table;
        CInstancePtr other;
        // Between rules the two titles get 2 * 3 - 1 = 5. The title up the side runs from y = 110
        // to 190 and so crosses the boundary at 150, which gives -7.
        int vote;
    } cases[] = {
        {"text beside the title", white, makeTitles({left}, S_Top), 6},
        {"titles in all columns", white, makeTitles({left, right}, S_Top), -1},
        {"between rules", ruled, makeTitles({left, right}, S_Top), 2 * 3 - 1},
        {"in the last row", white, makeTitles({{110, 160, 190, 170}, {310, 160, 390, 170}}, S_Bottom), -1},
        {"up the side", white, makeTitles({{110, 110, 120, 190}}, S_Left, true), -7},
        {"outside", white, makeTitles({{110, 10, 190, 20}}, S_Top), 0},
    };
    for (const auto& [what, table, other, vote] : cases)
        EXPECT_EQ(compare(context, {MakeTable(rect, table)}, other), vote) << what;
}

TEST(BrokenTables, GridsOfFilledCellsMustNotGetLost)
{
    // Cells of 40 x 20 pixels with a word in each, but for one that may be left empty or overfilled.
    const auto score = [](int rowsCount, int columnsCount, const CFoundBlocks& otherBlocks, const CSRect& oddWord) {
        const ::Test::CPlacedPage page;
        CTableBoundaries boundaries;
        for (int row = 0; row < rowsCount; ++row) {
            for (int column = 0; column < columnsCount; ++column) {
                const CSRect word(40 * column + 5, 20 * row + 5, 40 * column + 35, 20 * row + 15);
                // The sum is 0 only in the first cell, so the odd word takes the upper left
                // corner.
                page.Content->WordFragments->Add(::Test::PlaceWord(row + column == 0 ? oddWord : word));
            }
        }
        // Counting from 1 leaves out the table's outer edges: 4 rows have boundaries at 20, 40 and
        // 60.
        for (int row = 1; row < rowsCount; ++row)
            boundaries.Rows.push_back(20 * row);
        for (int column = 1; column < columnsCount; ++column)
            boundaries.Columns.push_back(40 * column);
        const auto context = ContextOf(page.Create());
        return compare(context, {MakeTable({0, 0, 40 * columnsCount, 20 * rowsCount}, boundaries)},
            MakeInstance(context, 500, {.Blocks = otherBlocks}));
    };
    // The low word has half the usual height, and its cell passes for empty. The torn one reaches
    // 15 pixels beyond the boundary at x = 40 and brings 16 down to 0; the hanging one reaches 5
    // pixels beyond and costs nothing.
    const CSRect usual(5, 5, 35, 15), low(5, 5, 35, 10), torn(5, 5, 55, 15), hanging(5, 5, 45, 15);
    const auto text = [](const CSRect& rect, TFoundTextKind kind) -> CFoundBlocks {
        return {new CFoundTextBlock(Image::CreateRegion(rect), {.Kind = kind})};
    };
    const struct {
        const char* what;
        // Grids of 3 x 3 and 2 x 7 get nothing. Those of 4 x 4 and 3 x 7 get one per cell, 16 and
        // 21, but 5 x 5 gets two per cell, 50.
        int rows, columns, vote;
        // What the rival has in the same place. Text leaves the full 16, a table of contents
        // leaves 0, and a table on the upper two of the four rows leaves half, 8.
        CFoundBlocks other = {};
        CSRect oddWord = {5, 5, 35, 15};
    } cases[] = {
        {"3 x 3", 3, 3, 0},
        {"4 x 4", 4, 4, 16},
        {"5 x 5", 5, 5, 50},
        {"3 x 7", 3, 7, 21},
        {"2 x 7", 2, 7, 0},
        // Seven cells lose a neighbour and the corner goes.
        {"an empty corner", 4, 4, 9, {}, low},
        {"a word in two cells", 4, 4, 0, {}, torn},
        {"a word that hangs over", 4, 4, 16, {}, hanging},
        {"text instead", 4, 4, 16, text({0, 0, 160, 80}, FTK_Text)},
        {"a table of contents instead", 4, 4, 0, text({0, 0, 160, 80}, FTK_TableOfContents)},
        {"another table on two rows", 4, 4, 8, {MakeTable({0, 0, 160, 40})}},
    };
    for (const auto& [what, rows, columns, vote, other, oddWord] : cases)
        EXPECT_EQ(score(rows, columns, other, oddWord), vote) << what;
}
