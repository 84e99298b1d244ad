/*
 * Tests how the features of a pair of columns vote between two ways to read the same page column.
 * A case names one feature, the vote expected of it and the objects of both columns, while the
 * fixture supplies a drawn page and the context with its rules and lines. A positive vote speaks
 * for the first column, a negative one against it, and the pair is also swapped to see that the
 * votes change sign. The last test leaves the features aside and checks which objects a pair takes
 * to stand beside each other.
 */
#include "TableGrid/Structure/TableModels.h"
#include "Tables/Test/DrawnTableParts.h"
#include "TextColumnAnalysis/Comparators/ColumnsPairFeaturesCalculator.h"
#include "TextColumnAnalysis/Test/ComparedColumns.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;
using CPicture = std::vector<std::string>;

namespace {

// Names lack their common start "DiffBy".
struct CCase {
    // Goes into the trace, so that a failure tells which case it belongs to.
    const char* what;
    const char* feature;
    // Holds for the order first, second. With the columns swapped the same number is expected with
    // the other sign.
    int vote;
    CObjects first, second;
};

// The page has a frame of rules. Its lines are 10 pixels high: one looks like the numbers at the x axis of a chart, one
// like the title below these, and five make a paragraph.
class ColumnComparators : public testing::Test {
protected:
    // GoogleTest makes a new fixture for each test, so page and context are built anew. The chart
    // cases count on these places: the numbers at rows 235 to 245 and the title at 250 to 260
    // inside the frame, the paragraph at 400 to 470 outside it.
    ColumnComparators()
    {
        CPlacedPage drawing;
        for (const CSRect& rule :
            {CSRect(100, 100, 360, 102), {100, 268, 360, 270}, {100, 100, 102, 270}, {358, 100, 360, 270}})
            drawing.AddRule(rule);
        const auto newPage = drawing.Create();
        CLineObjects lines = {
            MakeLineOfWords(*newPage, {{110, 235, 130, 245}, {210, 235, 230, 245}, {310, 235, 330, 245}})};
        lines.AppendArray(MakeLines(*newPage, {{200, 250, 260, 260}, {500, 400, 800, 410}, {500, 415, 800, 425},
                                                  {500, 430, 800, 440}, {500, 445, 800, 455}, {500, 460, 800, 470}}));
        column = MakeColumnContext(newPage, lines);
        page = newPage;
    }

    // The part is counted in characters of the picture, with right and bottom exclusive: {0, 9, 5,
    // 12} takes rows 9 to 11. A character is 10 pixels high, as six blank rows make a distance of
    // 60 pixels.
    CObjectPtr makeTable(const CPicture& picture, const CTablePart& part) const
    {
        return MakeTable(page, CDrawnTables(picture).Cut(part));
    }

    // A failed ASSERT leaves this method, and the cases after it aren't run; a failed EXPECT goes
    // on with the next check.
    void check(const std::vector<CCase>& cases) const
    {
        const Vtl::CUnicodeString group = u"TextColumnsPair";
        const CFeaturesSet features = CFeaturesSet::GetGroup(group);
        // A feature added to the group or dropped from it changes this number and stops the test
        // before the first case.
        ASSERT_EQ(features.Size(), 78);
        const CColumnsComparisonContext context(*column);
        // The votes are computed as char and have to fit into it. The expected ones lie between
        // -40 and 100.
        const auto getVotes = [&](const CColumnsPair& pair) {
            return CalculateFeaturesOfSet<char>(CColumnsPairFeaturesCalculator{context, pair}, features).GetValues();
        };
        for (const auto& [what, feature, vote, first, second] : cases) {
            SCOPED_TRACE(what);
            const CColumnsPair pair(MakeColumn(page, first), MakeColumn(page, second));
            const auto votes = getVotes(pair), opposite = getVotes(pair.GetSwapped());
            // Find gives -1 for a name that the group doesn't have. Without the check below, a
            // misspelt feature would be used as an index.
            const int tested = features.Find(CFeatureInfo::GetFullName(group, u"DiffBy" + Vtl::FromUtf8(feature)));
            ASSERT_NE(tested, -1);
            EXPECT_EQ(votes->GetAsDouble(tested), vote);
            // Whatever the columns: the order alone never tells.
            for (int i = 0; i < features.Size(); ++i)
                EXPECT_EQ(opposite->GetAsDouble(i), -votes->GetAsDouble(i)) << Vtl::ToUtf8(features.GetName(i));
        }
    }

    CPagePtr page;
    std::unique_ptr<const CColumnContext> column;
};

}

// The columns are 200 pixels high.
TEST_F(ColumnComparators, ByObjects)
{
    // One line of a single pixel at row 0 and another at row 199 stretch both columns to the same
    // 200 rows. Votes that are a percentage of the height can then be worked out: 100 rows make
    // 50.
    const CObjectPtr top = MakeParagraph(MakeLines(*page, {{0, 0, 100, 1}})),
                     bottom = MakeParagraph(MakeLines(*page, {{0, 199, 100, 200}}));
    // With an empty list the column still has its two lines, so it keeps its full height.
    const auto with = [&](const CObjects& objects) {
        CObjects all = {top, bottom};
        all.insert(all.end(), objects.begin(), objects.end());
        return all;
    };
    const CSRect place(0, 0, 100, 100);
    // The three captions are 10 rows high each, but the case expects 10 percent, which is 2 * 10
    // of 200 rows. The one on the left doesn't count, or the vote would be 15.
    const auto tableWithCaptions = MakeTable(page, place);
    for (const TCaptionSide side : {CS_Above, CS_Below, CS_Left})
        tableWithCaptions->SetCaption(CCaption(MakeParagraph(MakeLines(*page, {{0, 100, 100, 110}}))), side);
    // The picture has 40 of 200 rows, 20 percent, and its quality of 768 lies halfway between 512,
    // which gives nothing, and 1024: 20 / 2 = 10. The agglomerate loses 100 - 30 = 70 rows and
    // gets the full 35 percent, while a table with the same loss gets 14. Rows of several objects
    // are taken together: tables at 0 to 80 and 20 to 100 cover all 100 rows, so nothing is lost.
    check({
        {"a picture of medium quality", "LostPictures_Quality", 10, with({MakePicture(page, {0, 0, 100, 40}, 768)}),
            with({})},
        {"a doubtful one", "LostPictures_Quality", 0, with({MakePicture(page, place, 512)}), with({})},
        {"70 of 100 rows of a table", "LostTables_Quality", 14, with({MakeTable(page, place)}),
            with({MakeTable(page, {0, 0, 100, 30})})},
        {"an agglomerate, which forgives nothing", "LostIndependentCellsAgglomerates_Quality", 35,
            with({MakeAgglomerate(page, place)}), with({MakeTable(page, {0, 0, 100, 30})})},
        {"rows that two tables have", "LostTables_Quality", 0, with({MakeTable(page, place)}),
            with({MakeTable(page, {0, 0, 50, 80}), MakeTable(page, {50, 20, 100, 100})})},
        {"captions above and below", "LostCaptions_Quality", 10, with({tableWithCaptions}), with({})},
        {"half of a chart", "LostCharts_Quality", 0, with({MakeChart(page, place)}),
            with({MakePicture(page, {0, 0, 100, 50})})},
        {"a picture instead of an agglomerate", "ConflictsResolver_Picture", 50, with({MakePicture(page, place)}),
            with({MakeAgglomerate(page, {0, 0, 50, 100})})},
        {"an object above a lower one, but beside a tall one", "ConflictsResolver_Picture", 50,
            with({MakePicture(page, {0, 100, 100, 200})}),
            with({MakeAgglomerate(page, {0, 0, 50, 200}), MakeAgglomerate(page, {60, 50, 100, 60})})},
        {"a table instead of an agglomerate", "ConflictsResolver_Table", 0, with({MakeTable(page, place)}),
            with({MakeAgglomerate(page, place)})},
    });
}

TEST_F(ColumnComparators, ByCharts)
{
    // The same box as that of the rules drawn by the fixture, so a chart here fills the frame
    // exactly.
    const CSRect frame(100, 100, 360, 270);
    // A picture that ends at row 230 stops short of the numbers, which begin at 235, and of the
    // title at 250. It must otherwise match the chart: a top at 94 instead of 100 is enough to
    // make the vote 0. Of the charts that begin at row 300, the one that ends at 500 swallows the
    // paragraph from 400 on, the one that ends at 390 doesn't.
    check({
        {"a chart that grows out of its frame", "OverbuiltCharts_SeparatorsBox", 100, {MakeChart(page, frame)},
            {MakeChart(page, {50, 50, 400, 300})}},
        {"the same chart", "OverbuiltCharts_SeparatorsBox", 0, {MakeChart(page, frame)}, {MakeChart(page, frame)}},
        {"a paragraph below", "OverbuiltCharts_MergedParagraph", 100, {MakeChart(page, {500, 300, 800, 390})},
            {MakeChart(page, {500, 300, 800, 500})}},
        // Three of the five that would be sure.
        {"the numbers at the axis", "UnderbuiltCharts_LostXTicks", 33, {MakeChart(page, frame)},
            {MakePicture(page, {100, 100, 360, 230})}},
        {"the title of the axis", "UnderbuiltCharts_LostXLabel", 33, {MakeChart(page, frame)},
            {MakePicture(page, {100, 100, 360, 230})}},
        {"a picture elsewhere", "UnderbuiltCharts_LostXTicks", 0, {MakeChart(page, frame)},
            {MakePicture(page, {100, 94, 360, 230})}},
    });
}

TEST_F(ColumnComparators, ByTables)
{
    // A colon stands between columns, a row of dots between rows. The upper table is parted after
    // two characters and the lower one after three, so a joined table can't suit the columns of
    // both.
    const CPicture twoTables = {
        "AA:BB", "..:..", "CC:DD", "     ", "     ", "     ", "     ", "     ", "     ", "EEE:F", "...:.", "GGG:H"};
    const CTablePart upper{{0, 0, 5, 3}}, lower{{0, 9, 5, 12}}, both{{0, 0, 5, 12}};
    const CTablePart unsplit{.Cells = both.Cells, .HasColumns = false};
    // The head is row 0. A blank row below it is left to neither part, so the body begins at row
    // 2; a rule there belongs to the second part, which begins at row 1.
    const CPicture headAndBody = {"AA:BB", "     ", "CC:DD", "..:..", "EE:FF"},
                   ruledHead = {"AA:BB", "-----", "CC:DD", "..:..", "EE:FF"};
    // The frame ends with row 2. BB and CC are plain text below, which a table of 8 rows takes in
    // wrongly.
    const CPicture framed = {"+--+", "|AA|", "+--+", "    ", " BB ", "    ", "    ", " CC "};
    // The middle row has no text, yet the gap between the columns runs on through it. The cases
    // use this both ways: one feature speaks against a table that stops there, another against one
    // that goes on.
    const CPicture emptyRow = {"AA:BB", "..:..", "  :  ", "..:..", "CC:DD"};
    // The first gap is one character wide, the second three, at characters 7 to 9. A table of
    // width 7 ends just before the wide one.
    const CPicture wideGap = {"AA:BBBB : CC", "..:.... : ..", "DD:EEEE : FF"};
    // The cells {1, 1, 3, 2} are AA alone, cut out of a frame that holds three rows of text.
    const CPicture ruled = {"+--+", "|AA|", "|..|", "|BB|", "|..|", "|CC|", "+--+"};
    const CPicture boldHeads = {"##:##", "..:..", "AA:BB", "     ", "##:##", "..:..", "CC:DD"};
    // The header is set on the structure before the table is made of it. Both parts get a head of
    // their own this way, while the joined table in the same case is made without one.
    const auto makeTableWithHead = [&](const CSRect& cells) {
        const auto structure = CDrawnTables(boldHeads).Cut({cells});
        structure->SetHeader(THM_Explicit, {.TopRows = 1});
        return MakeTable(page, structure);
    };
    CPicture manyRows;
    for (int i = 0; i < 8; ++i) {
        manyRows.push_back("AA");
        manyRows.push_back("..");
    }
    // Eight rows of text have seven separators between them. The last one would lie below the
    // text, and the cases count on a height of 15.
    manyRows.pop_back();
    // A table counts as merged from the two others if it covers them both. With 11 rows instead of
    // 12 it leaves out the last row of the lower table, and the vote is 0.
    check({
        {"60 pixels apart", "MergedTables_VertDistance", 50, {makeTable(twoTables, upper), makeTable(twoTables, lower)},
            {makeTable(twoTables, both)}},
        {"a table that reaches further", "MergedTables_VertDistance", 0,
            {makeTable(twoTables, upper), makeTable(twoTables, lower)}, {makeTable(twoTables, {{0, 0, 5, 11}})}},
        {"other columns", "MergedTables_VertSplitsInconsistency", 100,
            {makeTable(twoTables, upper), makeTable(twoTables, lower)}, {makeTable(twoTables, both)}},
        {"lost columns", "MergedTables_MissedVertSplitPoints", 14,
            {makeTable(twoTables, {upper.Cells, 3}), makeTable(twoTables, {lower.Cells, 3})},
            {makeTable(twoTables, unsplit)}},
        {"new columns", "MergedTables_CrossedCells", 6,
            {makeTable(twoTables, {.Cells = upper.Cells, .HasColumns = false}),
                makeTable(twoTables, {.Cells = lower.Cells, .HasColumns = false})},
            {makeTable(twoTables, both)}},
        {"two bold heads", "MergedTables_HeaderBoldness", 1,
            {makeTableWithHead({0, 0, 5, 3}), makeTableWithHead({0, 4, 5, 7})}, {makeTable(boldHeads, {{0, 0, 5, 7}})}},
        {"a head as a table", "TableHeaderFromBodySplit", 2, {makeTable(headAndBody, {{0, 0, 5, 5}})},
            {makeTable(headAndBody, {{0, 0, 5, 1}}), makeTable(headAndBody, {{0, 2, 5, 5}})}},
        {"below a rule", "TableHeaderFromBodySplit", 0, {makeTable(ruledHead, {{0, 0, 5, 5}})},
            {makeTable(ruledHead, {{0, 0, 5, 1}}), makeTable(ruledHead, {{0, 1, 5, 5}})}},
        {"7 rows through a cell", "TallAgglomerateCells", -3,
            {new CIndependentCellsAgglomerate(
                CDrawnTables(manyRows).Cut({.Cells = {0, 0, 2, 15}, .HasRows = false}), CQuality::BestQuality, page)},
            {makeTable(manyRows, {{0, 0, 2, 15}})}},
        {"a ruled table and text below", "OverbuiltTables_ExplicitBorders", 100, {makeTable(framed, {{0, 0, 4, 3}})},
            {makeTable(framed, {{0, 0, 4, 8}})}},
        {"a gap three times as wide", "OverbuiltTables_BlackToWhiteContinuation", 12,
            {makeTable(wideGap, {{0, 0, 7, 3}})}, {makeTable(wideGap, {{0, 0, 12, 3}})}},
        {"a column that goes on", "UnderbuiltTables_ContinuationBonus", 8, {makeTable(emptyRow, {{0, 0, 5, 5}})},
            {makeTable(emptyRow, {{0, 0, 5, 3}})}},
        {"a row of a ruled table", "UnderbuiltTables_ExplicitBorders", 100, {makeTable(ruled, {{0, 0, 4, 7}})},
            {makeTable(ruled, {{1, 1, 3, 2}})}},
        {"an empty row", "OverbuiltTables_EmptyRow", 50, {makeTable(emptyRow, {{0, 0, 5, 1}})},
            {makeTable(emptyRow, {{0, 0, 5, 5}})}},
    });
}

// Lines are 10 pixels high.
TEST_F(ColumnComparators, ByFaults)
{
    // Makes a paragraph of a single line, whose words are given one by one so that the gaps
    // between them are exact to the pixel.
    const auto makeText = [&](const Vtl::CArray<CSRect>& words, TTextAlignment alignment = TA_Left) -> CObjectPtr {
        return CParagraphDocumentModelObject::FromLine(MakeLineOfWords(*page, words), alignment);
    };
    const auto body = MakeParagraph(MakeLines(*page, {{300, 0, 600, 10}, {300, 15, 600, 25}}), TA_LeftAndRight);
    body->SetOrigin(TParagraphOrigin::Body);

    const auto contents = CTableOfContentsDocumentModelObject::Create(page);
    contents->AddEntry({MakeLines(*page, {{0, 0, 200, 10}})[0], MakeLines(*page, {{280, 0, 300, 10}})[0]});
    contents->Update(*page->GetIntermediateRegion());

    const auto chart = MakeChart(page, {0, 100, 100, 200});
    chart->SetCaption(CCaption(MakeParagraph(MakeLines(*page, {{0, 70, 100, 80}, {0, 85, 100, 95}}))), CS_Above);
    chart->Update();

    // The columns are parted at 95 to 105, 195 to 205 and 295 to 305. A caption from 120 to 180
    // lies within the second column and may well be a cell of it; one from 50 to 180 runs across
    // the first gap.
    const auto makeCaptionedTable = [&](const CSRect& caption) {
        const auto table =
            MakeTable(page, PlaceTable(CPlacedPage(), {0, 50, 400, 100}, {}, {{95, 105}, {195, 205}, {295, 305}}));
        table->SetCaption(CCaption(MakeParagraph(MakeLines(*page, {caption}))), CS_Above);
        return table;
    };
    // The columns of a case often differ by a pixel around a limit. At a height of 10, a width of
    // 49 is below 5 heights and 50 isn't; a gap of 81 - 50 = 31 is above 3 heights and 30 isn't.
    // The rules that run through lines are the left and upper ones of the frame, at 100 to 102: a
    // line that begins at column 110 or at row 105 is clear of them.
    check({
        {"a line narrower than 5 heights", "IntegralFeatures_NarrowLines", -1, {makeText({{0, 0, 49, 10}})},
            {makeText({{0, 0, 50, 10}})}},
        {"a gap wider than 3 heights", "IntegralFeatures_LinesWithBigWordSpace", -1,
            {makeText({{0, 0, 50, 10}, {81, 0, 130, 10}})}, {makeText({{0, 0, 50, 10}, {80, 0, 130, 10}})}},
        {"a line far to the left", "IntegralFeatures_LinesWithBadAlignment", -1, {body, makeText({{200, 30, 400, 40}})},
            {body, makeText({{500, 30, 700, 40}})}},
        {"no alignment", "IntegralFeatures_ParagraphsWithBadAlignment", -1, {makeText({{0, 0, 100, 10}}, TA_Undefined)},
            {makeText({{0, 0, 100, 10}})}},
        {"a rule through a line", "IntegralFeatures_ParagraphsIntersectedByVertSeparators", -1,
            {makeText({{50, 150, 200, 160}})}, {makeText({{110, 150, 200, 160}})}},
        {"a rule along a line", "IntegralFeatures_ParagraphsIntersectedByHorzSeparators", -1,
            {makeText({{110, 95, 200, 105}})}, {makeText({{110, 105, 200, 115}})}},
        {"justified text", "IntegralFeatures_LeftAndRightAlignment", -1, {body}, {makeText({{0, 0, 100, 10}})}},
        {"gaps of 7 heights below a table of contents", "IntegralFeatures_HasParagraphWithWideGapNextToTOC", -40,
            {contents, makeText({{0, 20, 50, 30}, {120, 20, 200, 30}})}, {contents, makeText({{0, 20, 200, 30}})}},
        {"a title in one column", "IntegralFeatures_CaptionAsTrueTablePart", -1,
            {makeCaptionedTable({120, 0, 180, 10})}, {makeCaptionedTable({50, 0, 180, 10})}},
        {"two lines above a chart", "IntegralFeatures_ChartsCaptionsTotalLinesCount", -2, {chart}, {body}},
        {"a wide gap between paragraphs", "IntegralFeatures_RareParagraphs", -25,
            {body, makeText({{300, 200, 600, 210}})}, {body, makeText({{300, 30, 600, 40}})}},
        {"a picture that keeps clear of the text", "IntegralFeatures_TooCloseObjects", -6,
            {body, MakePicture(page, {300, 30, 600, 100})}, {body}},
        {"a line that is mostly a gap", "IntegralFeatures_SpacedLines", -4,
            {makeText({{0, 0, 10, 10}, {190, 0, 200, 10}})}, {makeText({{0, 0, 200, 10}})}},
        {"a picture of medium quality", "IntegralFeatures_PicturesQuality", 50,
            {MakePicture(page, {0, 0, 100, 100}, 512)}, {body}},
    });
}

// The pictures have the same columns throughout, so their rows alone decide what is beside what.
TEST(ColumnsPair, ObjectsBesideEachOther)
{
    const CPagePtr page = CreateBlankPage();
    const auto makeColumn = [&](const Vtl::CArray<CSInterval>& rows) {
        CObjects objects;
        for (const CSInterval interval : rows)
            objects.push_back(MakePicture(page, {0, interval.start, 100, interval.end}));
        return MakeColumn(page, objects);
    };
    // What only touches isn't beside.
    const CColumnsPair pair(
        makeColumn({{0, 30}, {30, 40}, {60, 70}}), makeColumn({{0, 10}, {10, 20}, {20, 30}, {35, 50}}));
    // Names the objects by their tops, which differ within a column. An object without neighbours
    // keeps an empty list, so the places in the result match those in the column.
    const auto describe = [](const Vtl::CArray<CColumnsPair::CNeighbours>& objects) {
        std::vector<std::vector<int>> tops;
        for (const auto& [object, others] : objects) {
            tops.emplace_back();
            for (const auto& other : others)
                tops.back().push_back(other->GetRect().top);
        }
        return tops;
    };
    // The picture at 30 to 40 shares rows with the one at 35 to 50, but merely touches the one at
    // 20 to 30. The one at 60 to 70 has nothing beside it.
    EXPECT_EQ(describe(pair.GetObjectsOfFirst()), (std::vector<std::vector<int>>{{0, 10, 20}, {35}, {}}));
    EXPECT_EQ(describe(pair.GetObjectsOfSecond()), (std::vector<std::vector<int>>{{0}, {0}, {0}, {30}}));
}
