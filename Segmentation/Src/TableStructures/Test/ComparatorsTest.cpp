#include "TableStructures/Scoring/ComparatorsTable.h"

#include "TableGrid/Test/DrawnTable.h"
#include "Toolset/Test/LanguageSettings.h"
#include "Toolset/Test/PlacedWords.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

using CDrawing = std::vector<std::string>;

// Two structures of a table. The page is that of the first drawing.
struct CScene {
    CDrawnTable First, Second;
    CTableStructuresComparatorCommonParams Table;
    Corvaine::CPageSettings Settings;
};
CScene drawScene(const CDrawing& first, const CDrawing& second)
{
    CScene scene{DrawTable(first, TM_ExplicitSeparators), DrawTable(second, TM_ExplicitSeparators), {}, {}};
    scene.Table.Recognizer = new Corvaine::IRecognizer;
    scene.Table.TableRect = scene.First.Structure->GetRect();
    scene.Table.Lines = scene.First.Structure->GetLines();
    scene.Table.AverageLineHeight = scene.Table.KernelHeight = 10;
    return scene;
}

void merge(const CDrawnTable& table, const CSRect& rect)
{
    CTableCell& cell = table.Structure->GetCellsForChange().MergeCellsInRect(rect);
    cell.SetOccupiedRect(cell.GetContentsRect());
    table.Structure->UpdateGridFromCells();
}
void setHeads(const CDrawnTable& table, const CTableHeaderExtents& extents, TTableHeaderModel model = THM_Explicit)
{
    table.Structure->SetHeader(model, extents);
}

// Takes every character for a dollar, without much doubt.
class CDollarReader final : public Corvaine::IRecognizer {
public:
    bool IsAvailable() const override { return true; }
    void RecognizeCharacter(Vtl::CArray<Corvaine::CCharacterVariant>& variants, bool, bool, const Vtl::CRect&) override
    {
        variants = {{.Strings = {u"S"}, .Confidence = 55}, {.Strings = {u"$"}, .Confidence = 50}};
    }
};

std::unique_ptr<CTableStructuresComparatorBase> createComparator(
    std::string_view feature, const CTableStructuresComparisonContext& context)
{
    const auto rows = GetTableComparatorsTable();
    const auto row = std::ranges::find(rows, feature, &CTableComparatorRow::PairFeature);
    Vtl::CheckInternal(row != rows.end());
    return row->Create(context);
}

// Whatever the table: the order alone never tells, and nothing is better than itself.
void expectFairVotes(const CTableStructuresComparisonContext& context, const CTableStructuresPair& pair)
{
    const Vtl::CPtr<const CTableStructure> first = &pair.GetFirst();
    for (const CTableComparatorRow& row : GetTableComparatorsTable()) {
        const auto comparator = row.Create(context);
        EXPECT_EQ(comparator->Compare(pair.GetSwapped()), -comparator->Compare(pair)) << row.PairFeature;
        EXPECT_EQ(comparator->Compare({first, first}), 0) << row.PairFeature;
    }
}

const CDrawing fourCells = {"AA:BB", "..:..", "CC:DD"};

// Names lack their common start "DiffBy".
const struct {
    const char* what;
    const char* feature;
    int vote;
    CDrawing first, second;
    void (*change)(CScene& scene) = nullptr;
} cases[] = {
    {"a merged row", "TableSimplicity_RegularStructure", 1, fourCells, fourCells,
        [](CScene& scene) {
            merge(scene.Second, {0, 0, 50, 15});
        }},
    {"an empty row", "TableSimplicity_AllCellsHaveText", 1, {"AA:BB", "..:..", "CC:DD", "  :  ", "  :  "},
        {"AA:BB", "..:..", "CC:DD", "..:..", "  :  "}},
    {"a drawn line", "TableSimplicity_PureExplicitTable", 1, {"AA|BB"}, {"AA:BB"}},
    {"a column that takes nearly all of the table", "CellsGeometry", 28, fourCells,
        {"AAAAAAAAA:B", ".........:.", "CCCCCCCCC:D"}},
    {"an empty column", "RareRowsAndColumnsQuality", 64, {"AA:   CC", "..:.....", "DD:   FF"},
        {"AA:  :CC", "..:..:..", "DD:  :FF"}},
    {"a sure table against one that is dropped", "SufficientQuality", 100, fourCells, fourCells,
        [](CScene& scene) {
            scene.First.Structure->SetQuality(CQuality(640));
            scene.Second.Structure->SetQuality(CQuality(511));
        }},
    {"a sure table against one that will do", "SufficientQuality", 0, fourCells, fourCells,
        [](CScene& scene) {
            scene.First.Structure->SetQuality(CQuality(1024));
            scene.Second.Structure->SetQuality(CQuality(512));
        }},
    {"a single ideograph on each side", "SingleHieroglyphInCell", 3, {"A B"}, {"A:B"},
        [](CScene& scene) { scene.Settings = InLanguage("zh"); }},

    // What rows hold, and what lies between them.
    {"a row without contents", "EmptyRow", 5, {"AA:BB", "..:..", "CC:DD", "  :  ", "  :  "},
        {"AA:BB", "..:..", "CC:DD", "..:..", "  :  "}},
    {"contents only at the right", "SingleNonEmptyCellInRow", 3, {"AA:BB", "..:..", "CC:DD", "  :  ", "  :EE"},
        {"AA:BB", "..:..", "CC:DD", "..:..", "  :EE"}},
    {"all cells of a row are empty", "EmptyCellsRatio", 2, {"AA:BB", "..:..", "CC:DD", "  :  ", "  :  "},
        {"AA:BB", "..:..", "CC:DD", "..:..", "  :  "}},
    {"letters below letters", "HorzSplits", 2, fourCells, {"AA:BB", "  :  ", "CC:DD"}},
    {"long lines of one text", "HorzSplits", -1, {"AAAAAAAAA", ".........", "BB CCCCCC"},
        {"AAAAAAAAA", "         ", "BB CCCCCC"}},
    {"a hyphen", "HorzSplits", -1, {"AA   ", ".....", "BB   "}, {"AA   ", "     ", "BB   "},
        [](CScene& scene) {
            const Vtl::CPtr<CWordFragment> hyphen = PlaceLetters({{22, 4, 28, 6}});
            hyphen->TextQuality = CQuality(64);
            hyphen->PunctuationQuality = CQuality::BestQuality;
            scene.First.Content->WordFragments->Add(hyphen);
        }},
    {"texts in different columns", "MissedHorzSplitsTextSeparatedFromEmptyArea", 100,
        {"AA:  ", "..:..", "  :CC", "..:..", "DD:EE"}, {"AA:  ", "  :  ", "  :CC", "..:..", "DD:EE"}},
    {"texts 30 pixels apart", "MissedHorzSplitsTextNonOverlappingHorizontally", 50,
        {"AA     ", ".......", "     BB", ".......", "CCCCCCC"},
        {"AA     ", "       ", "     BB", ".......", "CCCCCCC"}},
    {"a solid title", "MissedHorzSplitsNonSeparatedBoldSubHeaders", 100, {"##:  ", "..:..", "AA:BB", "..:..", "CC:DD"},
        {"##:  ", "  :  ", "AA:BB", "..:..", "CC:DD"}},
    {"the same where no text has a usual height", "MissedHorzSplitsNonSeparatedBoldSubHeaders", 100,
        {"##:  ", "..:..", "AA:BB", "..:..", "CC:DD"}, {"##:  ", "  :  ", "AA:BB", "..:..", "CC:DD"},
        [](CScene& scene) { scene.Table.AverageLineHeight = -1; }},
    {"cut off above a line", "ULikeEmptyCells", 7, {"AA", "  ", "  ", "--", "BB"}, {"AA", "..", "  ", "--", "BB"}},
    {"a speck in the cell", "ULikeAlmostEmptyCells", 7, {"AA", "  ", "  ", "--", "BB"}, {"AA", "..", "  ", "--", "BB"},
        [](CScene& scene) {
            scene.First.Content->RasterComponents->Add(new CRasterComponent({5, 25, 8, 28}));
        }},
    {"text in a cell that meets two boundaries", "ULikeEmptyCells", 0,
        {"AA|BB", "  |  ", "CC|DD", "  |  ", "  |EE", "--+--", "FF|GG"},
        {"AA|BB", "..|..", "CC|DD", "  |..", "  |EE", "--+--", "FF|GG"},
        [](CScene& scene) {
            merge(scene.Second, {0, 15, 25, 55});
        }},
    {"40 pixels between lines", "VertWhiteGapsInFirstColumn", 7, {"AA:BB", "  :  ", "..:..", "  :  ", "  :  ", "CC:DD"},
        {"AA:BB", "  :  ", "  :  ", "  :  ", "  :  ", "CC:DD"}, [](CScene& scene) { scene.Table.IsAggressive = true; }},

    // Columns.
    {"30 pixels between columns", "VertSplits_Votes", 2, {"AA : BB", "...:...", "CC : DD"},
        {"AA   BB", ".......", "CC   DD"}},
    {"texts close to each other below a merged row", "VertSplits_TextDivision", 5, {"CCCCCC", "......", "AA  BB"},
        {"CCCCCC", "......", "AA: BB"},
        [](CScene& scene) {
            merge(scene.Second, {0, 0, 60, 15});
            scene.Table.AverageLineHeight = 40;
        }},
    {"a word cut in two", "VertSplits_TextCut", 10, {"AAAAAA", "......", "BB  CC"}, {"AAAAAA", "......", "BB: CC"}},
    {"a dollar beside an amount", "VertSplits_SeparatedCurrencySymbol", 67, {"A BB"}, {"A:BB"},
        [](CScene& scene) {
            scene.Table.IsSingleTableMode = true;
            scene.Table.Recognizer = new CDollarReader;
        }},
    {"one more among 20 drawn ones", "VertSplits_WhiteSplitsInsideExplicitRegularBody", 50,
        {"A|A|A|A|A|A|A|A|A|A|A|A|A|A|A|A|A|A|A|A|A A"}, {"A|A|A|A|A|A|A|A|A|A|A|A|A|A|A|A|A|A|A|A|A:A"}},
    {"90 pixels without a boundary", "VertSplits_WideVertSplitLoss", 7, {"AA:        BB"}, {"AA         BB"}},
    {"a line with a wide gap", "LostWhiteSplitPoint", 64, {"AA:                   BB"}, {"AA                    BB"}},
    {"a row merged across a drawn line", "PoorlyPrintedExplicitSplitPoints", 25, {"AA|BB", "..|..", "CC|DD"},
        {"AA|BB", "..|..", "CC|DD"},
        [](CScene& scene) {
            merge(scene.Second, {0, 0, 50, 15});
        }},

    // Drawn lines in cells.
    {"a dash in an empty cell", "ExplicitSeparatorInsideCells", 17,
        {"AA :BB ", "...:...", "   :   ", "   :   ", "   :   "},
        {"AA :BB ", "...:...", "   :   ", " - :   ", "   :   "}},
    {"four dashes in an empty cell", "FalseBlackSeparatorAsDash", 17,
        {"AA :BB ", "...:...", "   :   ", "   :   ", "   :   "},
        {"AA :BB ", "...:...", "   :   ", "...:...", "   :   "},
        [](CScene& scene) {
            const Vtl::CPtr<CBlackSeparator> dashed =
                new CBlackSeparator({10, 34, 30, 36}, false, CQuality::BestQuality);
            dashed->RasterInfo =
                PlaceLetters({{10, 34, 13, 36}, {15, 34, 19, 36}, {21, 34, 24, 36}, {26, 34, 30, 36}})->RasterInfo;
            scene.First.Content->BlackSeparators[false]->Add(dashed);
        }},
    {"four lines in an empty cell", "SplittingSeparatorsContainerCell", 50,
        {"AA", "..", "  ", "  ", "  ", "  ", "  ", "  "}, {"AA", "..", "  ", "  ", "..", "  ", "  ", "  "},
        [](CScene& scene) {
            for (const int y : {20, 30, 50, 60})
                scene.First.Content->BlackSeparators[false]->Add(
                    new CBlackSeparator({5, y, 15, y + 2}, false, CQuality::BestQuality));
        }},
    {"a line through two texts", "TextCrossings", 20, {"   :BB", "   :  ", "   :CC"}, {"   :BB", "---:  ", "   :CC"},
        [](CScene& scene) {
            merge(scene.Second, {35, 0, 60, 30});
            const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
            for (const int x : {0, 20})
                lines->Add(new CLineFragment(PlaceWord({x, 10, x + 10, 20})));
            scene.Table.Lines = lines;
        }},
    {"a slice of 10 pixels", "FalseHorzSplitDivisionProportion", 56,
        {"AA", "  ", "  ", "..", "  ", "  ", "  ", "..", "BB", "  ", "  "},
        {"AA", "  ", "  ", "..", "..", "  ", "  ", "..", "BB", "  ", "  "}},

    // Heads.
    {"a title over two columns", "Header_ParentCells", 100, {" AAA ", "..:..", "BB:CC", "..:..", "DD:EE"},
        {" AAA ", "..:..", "BB:CC", "..:..", "DD:EE"},
        [](CScene& scene) {
            merge(scene.First, {0, 0, 50, 15});
            merge(scene.Second, {0, 0, 50, 15});
            setHeads(scene.First, {.TopRows = 2});
        }},
    // Ink by outline: 20/3 against 5.
    {"bolder text above", "Header_Boldness", 55, {"AA:BB", "..:..", "CC:DD", "..:..", "EE:FF"},
        {"AA:BB", "..:..", "CC:DD", "..:..", "EE:FF"},
        [](CScene& scene) {
            setHeads(scene.First, {.TopRows = 2});
            const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
            for (const CSRect& letter : {CSRect(0, 20, 20, 30), CSRect(0, 40, 10, 50)})
                lines->Add(new CLineFragment(PlaceLetters({letter})));
            scene.Table.Lines = lines;
        }},
    {"white cut off below two texts", "Header_SplittedCells", 8, {"AA:BB", "  :  ", "  :  ", "..:..", "CC:DD"},
        {"AA:BB", "..:..", "  :  ", "..:..", "CC:DD"},
        [](CScene& scene) {
            setHeads(scene.First, {.TopRows = 1});
            scene.Table.IsSingleTableMode = true;
        }},
    {"a boundary that only the body has", "ExceededVertSplitsProhibitedByHeader", 100,
        {"AAAAA:BB", ".....:..", "CC   :EE", ".....:..", "DD   :FF"},
        {"AAAAA:BB", ".....:..", "CC:  :EE", "..:..:..", "DD:  :FF"},
        [](CScene& scene) {
            merge(scene.Second, {0, 0, 55, 15});
            setHeads(scene.First, {.TopRows = 1});
        }},
    {"four rows as one", "LargeFalseBottomHeader", 14, {"AA", "..", "BB", "..", "CC", "..", "DD", "..", "EE"},
        {"AA", "..", "BB", "  ", "CC", "  ", "DD", "  ", "EE"},
        [](CScene& scene) { setHeads(scene.Second, {.BottomRows = 1}); }},
    {"an empty corner", "SplittedEmptyStubCaption", 100, {"  :BB", "  :  ", "  :  ", "..:..", "CC:DD"},
        {"  :BB", "..:..", "  :  ", "..:..", "CC:DD"}, [](CScene& scene) { setHeads(scene.First, {.TopRows = 1}); }},
    {"a title cut in two", "SplittedFullWidthUpperCell", 100, {" AAA ", "..:..", "BB:CC"}, {" AAA ", "..:..", "BB:CC"},
        [](CScene& scene) {
            merge(scene.First, {0, 0, 50, 15});
            scene.Table.IsSingleTableMode = true;
        }},

    // The first column.
    {"ideographs at equal distances", "SplittedSparseStubHeader", 100, {"A  B  C:DD"}, {"A :B  C:DD"},
        [](CScene& scene) { scene.Settings = InLanguage("zh"); }},
    {"three lines, 10 pixels apart", "SplittedStripsWithMultilineCell", 6,
        {"AA:BB", "  :  ", "  :CC", "  :  ", "  :DD"}, {"AA:BB", "..:..", "  :CC", "  :  ", "  :DD"},
        [](CScene& scene) { scene.Table.AverageLineHeight = 15; }},
    {"white cut off below a text", "Stub_SplittedParentCells", 3, {"AA:BB", "  :  ", "  :  "},
        {"AA:BB", "..:..", "  :  "}},
    {"the same left of the body", "ExplicitStubSplittedParentCells", 3, {"AA:BB", "  :  ", "  :  "},
        {"AA:BB", "..:..", "  :  "}, [](CScene& scene) { setHeads(scene.First, {.LeftColumns = 1}); }},
    {"a line beside a text", "Stub_HorzTextCutInsideLeftVendrixHeader", 20, {"   :CC", "AA :BB", "   :DD"},
        {"   :CC", "AA-:BB", "   :DD"}, [](CScene& scene) { setHeads(scene.First, {.LeftColumns = 1}, THM_Vendrix); }},
    {"an empty cell below a text", "Stub_EmptyCellsCountInsideFirstColumn", 1, {"AA:BB", "..:..", "  :CC"},
        {"AA:BB", "..:..", "  :CC"},
        [](CScene& scene) {
            merge(scene.First, {0, 0, 25, 30});
        }},

    // Shapes of text.
    {"a narrow text in a wide cell", "StrangeTextFormatting", 152, {"A        ", ".........", "B        "},
        {"A        ", "         ", "B        "}},
    {"a high and narrow text", "TextGeometry", 352, {"A", ".", "B", ".", "C", ".", "D", ".", "E"},
        {"A", " ", "B", " ", "C", " ", "D", " ", "E"}},
    {"a stack of figures", "UnsplittedDigitColumns", 10, {"A:DDDDD", ".:.....", "B:     ", ".:.....", "C:     "},
        {"A:DDDDD", " :     ", "B:     ", " :     ", "C:     "}},
    {"the same between drawn lines", "UnsplittedDigitColumns", 5,
        {"A|DDDDD", "-+-----", "B|     ", "-+-----", "C|     "},
        {"A|DDDDD", " |     ", "B|     ", " |     ", "C|     "}},
    {"a stack of figures in the source", "UnsplittedDigitPDFColumns", 7, {"A", ".", "B", ".", "C"},
        {"A", " ", "B", " ", "C"},
        [](CScene& scene) {
            const Vtl::CPtr<CXTextSource> source = new CXTextSource;
            for (const int y : {0, 20, 40})
                source->Characters.Add({u'7', {0, y, 10, y + 10}});
            const Vtl::CPtr<CXTextRunObjectInfo> run = new CXTextRunObjectInfo;
            run->Source = source;
            run->To = 3;
            const Vtl::CPtr<CXObjectInfo> info = new CXObjectInfo;
            info->Items.Add(run);
            const Vtl::CPtr<CWordFragment> word = PlaceWord({0, 0, 10, 50});
            word->XInfo = info;
            scene.First.Content->WordFragments->Add(word);
            scene.First.Content->TextLayerFragments[0]->Add(word);
        }},
};

}

TEST(TableStructuresComparators, Votes)
{
    for (const auto& [what, feature, vote, first, second, change] : cases) {
        SCOPED_TRACE(std::string(feature) + ": " + what);
        CScene scene = drawScene(first, second);
        if (change != nullptr)
            change(scene);
        scene.Table.Page = Corvaine::IPageObjects::Create(scene.First.Content, scene.Settings);
        const CTableStructuresComparisonContext context(scene.Table);
        const CTableStructuresPair pair(scene.First.Structure, scene.Second.Structure);
        EXPECT_EQ(createComparator(std::string("DiffBy") + feature, context)->Compare(pair), vote);
        expectFairVotes(context, pair);
    }
}

TEST(TableStructuresComparators, BlankForms)
{
    const CDrawing form = {"+--+--+", "|  |  |", "+--+--+", "|  |  |", "+--+--+"},
                   halves = {"   |   ", "   |   ", "   |   ", "   |   ", "   |   "}, nothing(5, "       ");
    for (const auto& [first, second] :
        {std::pair(form, halves), std::pair(form, nothing), std::pair(nothing, nothing)}) {
        CScene scene = drawScene(first, second);
        scene.Table.Page = Corvaine::IPageObjects::Create(scene.First.Content);
        scene.Table.AverageLineHeight = scene.Table.KernelHeight = -1;
        scene.Table.IsAggressive = scene.Table.IsSingleTableMode = true;
        // The text height is unknown to them, too.
        const auto makeBlank = [&](const CDrawnTable& drawn) {
            const Vtl::CPtr<CTableStructure> blank =
                new CTableStructure(scene.Table.TableRect, TM_ExplicitSeparators, -1, 100, scene.Table.Lines);
            blank->SetGrid(drawn.Structure->GetGrid().GetSplitPoints());
            return blank;
        };
        const CTableStructuresComparisonContext context(scene.Table);
        expectFairVotes(context, {makeBlank(scene.First), makeBlank(scene.Second)});
    }
}

TEST(TableStructuresComparators, SplitPointsThickness)
{
    // Three boundaries of 4 pixels in both structures, and one more in the first.
    const auto makeTable = [](int ownThickness, int commonCount = 3) {
        const Vtl::CPtr<CTableStructure> table =
            new CTableStructure({0, 0, 100, 200}, TM_General, 10, 100, Vtl::CPtr<CLineFragments>(new CLineFragments));
        CTableSplitPoints splitPoints;
        const auto add = [&](int y, int thickness) {
            splitPoints.Horizontal.Add(
                new CSplitPoint(false, {0, y - thickness / 2, 100, y + thickness / 2}, SPT_WhiteGap));
        };
        for (int i = 0; i < commonCount; ++i)
            add(20 + 20 * i, 4);
        if (ownThickness > 0)
            add(150, ownThickness);
        table->SetGrid(splitPoints);
        return table;
    };
    CScene scene = drawScene(fourCells, fourCells);
    scene.Table.Page = Corvaine::IPageObjects::Create(scene.First.Content);
    const CTableStructuresComparisonContext context(scene.Table);
    const auto comparator = createComparator("DiffBySplitPointsThickness", context);
    const struct {
        const char* what;
        int thickness, vote;
        int commonCount = 3;
    } thicknesses[] = {
        {"as thick as the others", 4, 0},
        {"half as thick", 2, -2},
        {"five times as thick", 20, 3},
        {"ten times as thick", 40, 8},
        {"too few others", 40, 0, 2},
    };
    for (const auto& [what, thickness, vote, commonCount] : thicknesses)
        EXPECT_EQ(comparator->Compare({makeTable(thickness, commonCount), makeTable(0, commonCount)}), vote) << what;
}

TEST(TableStructuresPair, Differences)
{
    const CDrawnTable first = DrawTable({"AA:BB:CC", "..:..:..", "DD:EE:FF", "  :  :  ", "GG:HH:II"});
    const CDrawnTable second = DrawTable({"AA:BB CC", "..:.....", "DD:EE FF", "..:.....", "GG:HH II"});
    merge(second, {0, 15, 25, 50}); // the second boundary between rows ends there
    const CTableStructuresPair pair(first.Structure, second.Structure);
    EXPECT_FALSE(pair.HaveSameSplitPoints(false));
    EXPECT_FALSE(pair.HaveSameSplitPoints(true));

    const auto rows = pair.GetStrips(false), columns = pair.GetStrips(true);
    ASSERT_EQ(rows.Size(), 2);
    EXPECT_EQ(rows[0].First.Start, nullptr);
    EXPECT_EQ(rows[0].First.End, first.Structure->GetGrid().GetHorizontal()[0]);
    EXPECT_TRUE(rows[1].First.Inner.empty());
    EXPECT_EQ(rows[1].Second.Start, second.Structure->GetGrid().GetHorizontal()[0]);
    EXPECT_EQ(rows[1].Second.Inner.Size(), 1);
    ASSERT_EQ(columns.Size(), 2);
    EXPECT_EQ(columns[1].First.Inner.Size(), 1);

    // The first column is the same in both.
    const auto getCuts = [](const CDifferentCells& cells) {
        std::vector<std::tuple<CSRect, int, int>> cuts;
        for (const auto& [cell, horizontal, vertical] : cells)
            cuts.emplace_back(cell->GetRect(), horizontal.Size(), vertical.Size());
        return cuts;
    };
    const std::vector<std::tuple<CSRect, int, int>> ofFirst = {{{25, 15, 55, 50}, 1, 0}, {{55, 15, 80, 50}, 1, 0}};
    const std::vector<std::tuple<CSRect, int, int>> ofSecond = {
        {{25, 0, 80, 15}, 0, 1}, {{25, 15, 80, 35}, 0, 1}, {{25, 35, 80, 50}, 0, 1}};
    EXPECT_EQ(getCuts(pair.GetSplitCellsOfFirst()), ofFirst);
    EXPECT_EQ(getCuts(pair.GetSplitCellsOfSecond()), ofSecond);
    EXPECT_EQ(getCuts(pair.GetSwapped().GetSplitCellsOfFirst()), ofSecond);
    EXPECT_EQ(getCuts(pair.GetSwapped().GetSwapped().GetSplitCellsOfFirst()), ofFirst);
}
