#include "BusinessPages/KeyValue/KeyValuePageInstance.h"
#include "BusinessPages/Requisites/RequisitesDocumentModelInstance.h"
#include "Comparison/DocumentModelInstancesScoringFunctionFeaturesCalculator.h"
#include "Comparison/Test/MadeInstances.h"
#include "Conflicts/Test/Rivals.h"
#include "FoundLayout/FoundTableBlock.h"
#include "PageModels/MarginText/MarginTextDocumentModelInstance.h"
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"
#include "Platform/Classification/ClassifiersManager.h"
#include "TableGrid/Test/DrawnTable.h"
#include "TextColumns/Test/MadeColumn.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/LanguageSettings.h"
#include "Toolset/Test/PlacedPage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::ContextOf;
using Test::CPlacedPage;
using Test::MakeInstance;

namespace {

using CCalculator = CDocumentModelInstancesScoringFunctionFeaturesCalculator;
using CValues = std::map<std::string, double>;

template<class TBlock>
Vtl::CPtr<CFoundBlock> block(const CSRect& rect, const auto&... properties)
{
    return new TBlock(Image::CreateRegion(rect), properties...);
}

CValues describe(const CDocumentModelContext& context, const Test::CInstanceContent& content = {})
{
    const auto instance = MakeInstance(context, 768, content);
    const CObjectFeatures features = CCalculator(context, {}, {instance}).CalculateFeatures(*instance);
    CValues values;
    for (int i = 0; i < features.GetFeaturesSet().Size(); ++i) {
        const std::string name = Vtl::ToUtf8(features.GetFeaturesSet().GetName(i));
        EXPECT_TRUE(values.emplace(name, features.GetValues()->GetAsDouble(i)).second) << "twice: " << name;
    }
    return values;
}

void expectValues(const CValues& values, const CValues& expected)
{
    for (const auto& [name, value] : expected) {
        ASSERT_TRUE(values.contains(name)) << name;
        EXPECT_NEAR(values.at(name), value, 1e-9) << name;
    }
}

}

TEST(LostTextScale, WeighsWordsByQualityAndLength)
{
    const struct {
        const char* what;
        CSRect word;
        int quality, weight;
    } cases[] = {
        {"sure", {200, 10, 259, 20}, 819, 5},
        {"upright", {200, 10, 210, 40}, 1024, 3},
        {"doubtful", {200, 10, 250, 20}, 512, 0},
        {"just below a half", {200, 10, 210, 20}, 665, 0},
        {"just above", {200, 10, 210, 20}, 666, 1},
        {"covered", {50, 10, 100, 20}, 1024, 0},
        {"one column sticks out", {51, 10, 101, 20}, 1024, 5},
        {"in a hole of the region", {500, 500, 550, 510}, 1024, 0},
    };
    for (const auto& [what, word, quality, weight] : cases) {
        CPlacedPage page;
        page.Add(word, quality);
        page.Region->SubtractRect({500, 500, 600, 550});
        auto context = ContextOf(page.Create());
        context.SetRegion(page.Region);
        EXPECT_EQ(CLostTextScale(context).WeighOutside(*Image::CreateRegion({0, 0, 100, 100})), weight) << what;
    }
}

TEST(LostTextScale, TakesShapesAndInHieroglyphsVerticalWords)
{
    for (const auto& [language, weight] : {std::pair{"en", 0}, std::pair{"zh", 4}}) {
        CPlacedPage page;
        page.Language->Languages = {language};
        const CRegionPtr shape = CreateRegionFromSRects({{0, 0, 50, 10}, {50, 5, 100, 15}});
        page.Add({0, 0, 100, 15}, 1024)->OwnRegion = shape;
        page.Content->VertWordFragments->Add(::Test::PlaceWord({300, 0, 310, 40}));
        EXPECT_EQ(CLostTextScale(ContextOf(page.Create())).WeighOutside(*shape), weight) << language;
    }
}

TEST(ScoringFeatures, CostlyOnesAreCalculatedOnlyIfRead)
{
    CFeaturesSet names, wanted;
    wanted.Add(u"Read");
    CScoringFeatures features(names);
    features.AddOnDemand("Unread", [] {
        ADD_FAILURE();
        return 1.;
    });
    features.AddOnDemand("Read", [] { return 2.; });
    EXPECT_EQ(features.Finish().GetSubset(wanted).GetValues()->GetAsDouble(0), 2);
}

TEST(ScoringFeatures, NameEachPenaltyAndOneKind)
{
    const CValues values = describe(ContextOf(), {.Kind = DMK_VendrixPageModel});
    int penalties = 0, kinds = 0;
    for (const auto& [name, value] : values) {
        if (name.find("Penalty") != name.npos) {
            ++penalties;
            EXPECT_EQ(value, 0) << name;
        } else if (name.starts_with("Is") && name.ends_with("Model")) {
            ++kinds;
            EXPECT_EQ(value, name == "IsVendrixPageModel") << name;
        }
    }
    EXPECT_EQ(penalties, 56);
    EXPECT_EQ(kinds, DMK_Count);
    expectValues(values, {{"Quality", 0.75}});
}

TEST(ScoringFeatures, TellTheKindsOfBlocks)
{
    const auto context = ContextOf();
    const CSRect rect(0, 0, 80, 80);
    const auto screenshot = block<CFoundPictureBlock>(rect, CFoundPictureProperties{.IsScreenshot = true});
    const struct {
        CFoundBlocks blocks;
        CValues set;
    } cases[] = {
        {{block<CFoundHandwrittenMarkBlock>(rect)}, {}},
        {{block<CFoundTextBlock>(rect), block<CFoundTextBlock>(rect)}, {{"HasText", 1}, {"TextBlocksCount", 2}}},
        {{screenshot}, {{"HasScreenshot", 1}}},
        {{screenshot, block<CFoundPictureBlock>(rect)}, {{"HasScreenshot", 1}, {"HasPicture", 1}}},
        {{block<CFoundChartBlock>(rect)}, {{"HasChart", 1}}},
        {{new CFoundTableBlock(rect, {}, {})}, {{"HasTable", 1}}},
    };
    for (auto [blocks, expected] : cases) {
        for (const char* name : {"HasText", "TextBlocksCount", "HasPicture", "HasTable", "HasChart", "HasScreenshot"})
            expected.emplace(name, 0);
        expectValues(describe(context, {.Blocks = blocks}), expected);
    }
}

// A line is 16 pixels high.
TEST(ScoringFeatures, CountTheLinesCutOffTables)
{
    const CSRect table(0, 200, 400, 400), above(100, 170, 200, 190), below(100, 402, 200, 415);
    const struct {
        const char* what;
        CSRect text, rule, otherTable;
        double lines;
    } cases[] = {
        {"a caption", above, {0, 196, 400, 198}, {}, 0},
        {"a head", above, {0, 166, 400, 168}, {}, 2},
        {"a title below the rule of a running title", above, {0, 150, 400, 152}, {}, 0},
        {"under a part of a head", above, {0, 166, 200, 168}, {}, 0},
        {"the end of a cell", below, {0, 416, 400, 418}, {}, 1},
        {"a title between tables", below, {0, 416, 400, 418}, {0, 420, 400, 500}, 0},
        {"white", {100, 440, 200, 460}, {0, 416, 400, 418}, {}, 0},
    };
    for (const auto& [what, text, rule, otherTable, lines] : cases) {
        const CPlacedPage page;
        page.AddRule(rule);
        CFoundBlocks blocks{new CFoundTableBlock(table, {}, {}), block<CFoundTextBlock>(text)};
        if (!otherTable.IsEmpty())
            blocks.push_back(new CFoundTableBlock(otherTable, {}, {}));
        SCOPED_TRACE(what);
        expectValues(describe(ContextOf(page.Create()), {.Blocks = blocks}), {{"LinesCutOffTables", lines}});
    }
}

// A line is 16 pixels high.
TEST(ScoringFeatures, TellTheHeadOfATableFromTextAndItsEndFromThatOfThePage)
{
    const struct {
        const char* what;
        std::vector<int> words; // where those of the last line of the text begin; they are 20 wide
        int top;
        double lines;
    } cases[] = {
        {"a head on white", {0, 200, 300, 380}, 186, 1},
        {"a line of text", {0, 30, 62, 95, 130}, 186, 0},
        {"two texts side by side", {0, 30, 350, 380}, 186, 0},
        {"a row further up", {0, 200, 300, 380}, 176, 0},
        {"the last row above a rule", {0, 380}, 418, 2},
        {"a page number above it", {190}, 418, 0},
    };
    for (const auto& [what, words, top, lines] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        page.AddRule({0, 432, 400, 434});
        for (const int left : words)
            page.AddWord({left, top, left + 20, top + 10});
        const CFoundBlocks blocks{
            new CFoundTableBlock({0, 200, 400, 400}, {}, {}), block<CFoundTextBlock>({0, top, 400, top + 10})};
        expectValues(describe(ContextOf(page.Create()), {.Blocks = blocks}), {{"LinesCutOffTables", lines}});
    }
}

// A line is 16 pixels high.
TEST(ScoringFeatures, CountTheRowsTornOutOfTables)
{
    const struct {
        const char* what;
        int shift, step, count; // of the lines in the text; the table's are 20 apart from 100 on
        double rows;
    } cases[] = {
        {"the first column of a table", 0, 20, 10, 10},
        {"one with lines between the rows", 0, 10, 19, 10},
        {"one that ends before", 0, 20, 4, 0},
        {"a text beside a table", 0, 17, 11, 0},
        {"a text that began above", -60, 20, 13, 0},
    };
    for (const auto& [what, shift, step, count, rows] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        const auto place = [&page](int left, int top, int step, int count) {
            for (int i = 0; i < count; ++i)
                page.AddWord({left, top + step * i, left + 80, top + step * i + 8});
            return CSRect(left, top, left + 80, top + step * (count - 1) + 8);
        };
        const CSRect text = place(0, 100 + shift, step, count), table = place(220, 100, 20, 10);
        const CFoundBlocks blocks{new CFoundTableBlock(table, {}, {}), block<CFoundTextBlock>(text)};
        expectValues(describe(ContextOf(page.Create()), {.Blocks = blocks}), {{"TornRows", rows}});
    }
}

// Two columns of rows: as two texts, and as one table.
TEST(ScoringFeatures, CountTheRowsOfFiguresAndEntries)
{
    using CWidths = std::vector<int>; // of the words in a column, row by row in turn
    const CWidths text{60, 90, 75, 45, 30, 105};
    const struct {
        const char* what;
        CWidths left, right;
        bool isTorn; // whether every third word at the right fell apart
        int shift;   // of the lines there
        double rows;
        int lines = 6;                 // in each column
        std::vector<int> steps = {20}; // from line to line, in turn
        int leftTexts = 1;             // that the left column was taken for
    } cases[] = {
        {"names and figures", text, {60}, false, 0, 6},
        {"names parted by a heading", text, {60}, false, 0, 6, 6, {20}, 2},
        {"figures with two units in turn", text, {60, 80}, false, 0, 6},
        {"figures of which some fell apart", text, {60}, true, 0, 6},
        {"figures on other levels", text, {60}, false, 8, 0},
        {"names and entries", text, text, false, 0, 8, 8},
        {"two addresses", text, text, false, 0, 0},
        {"two texts", text, text, false, 0, 0, 10, {12}},
        {"two texts with wide line spacing", {105, 105, 105, 60}, {105, 105, 105, 60}, false, 0, 0, 8},
        {"two poems", text, text, false, 0, 0, 8, {20, 20, 30}},
        {"two texts without spaces", {105}, {105}, false, 0, 0},
        {"a text with line numbers", {20}, text, false, 0, 0},
    };
    for (const auto& [what, left, right, isTorn, shift, rows, lines, steps, leftTexts] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        int bottom = 100;
        for (int i = 0; i < lines; ++i) {
            const int top = bottom;
            bottom += steps[i % steps.size()];
            page.AddWord({0, top, left[i % left.size()], top + 8});
            const int tear = isTorn && i % 3 == 0 ? 20 : 0;
            if (tear > 0)
                page.AddWord({200, top + shift, 195 + tear, top + shift + 8});
            page.AddWord({200 + tear, top + shift, 200 + right[i % right.size()], top + shift + 8});
        }
        const CDocumentModelContext context = ContextOf(page.Create());
        CFoundBlocks texts{block<CFoundTextBlock>({200, 100 + shift, 305, bottom - 12 + shift})};
        for (int top = 100, height = (bottom - 100) / leftTexts; top < bottom; top += height)
            texts.push_back(block<CFoundTextBlock>({0, top, 105, top + height - 12}));
        const CFoundTableGrid grid{.Vertical = {new CSplitPoint(true, {105, 100, 200, bottom}, SPT_WhiteGap)}};
        expectValues(describe(context, {.Blocks = texts}), {{"TornRows", rows}, {"KeptRows", 0}});
        expectValues(describe(context, {.Blocks = {new CFoundTableBlock({0, 100, 305, bottom}, grid, {})}}),
            {{"TornRows", 0}, {"KeptRows", rows}});
    }
}

// Each table has three boundaries between its rows.
TEST(ScoringFeatures, CountTheRowsOfTablesTornInHalves)
{
    const struct {
        const char* what;
        int gap, shift; // of the right one, and of its last boundary
        double rows;
    } cases[] = {{"halves", 10, 0, 3}, {"other rows", 10, 10, 0}, {"tables side by side", 40, 0, 0}};
    for (const auto& [what, gap, shift, rows] : cases) {
        SCOPED_TRACE(what);
        const auto makeTable = [](int left, int shift) {
            CFoundTableGrid grid;
            for (const int top : {120, 140, 160 + shift})
                grid.Horizontal.Add(
                    new CSplitPoint(/*isVertical*/ false, {left, top, left + 100, top + 2}, SPT_WhiteGap));
            return Vtl::CPtr<CFoundBlock>(new CFoundTableBlock({left, 100, left + 100, 200}, grid, {}));
        };
        expectValues(describe(ContextOf(CPlacedPage({0, 0, 300, 300}).Create()),
                         {.Blocks = {makeTable(0, 0), makeTable(100 + gap, shift)}}),
            {{"TornRows", rows}});
    }
}

TEST(ScoringFeatures, HoldBlocksAgainstTheProbabilityImages)
{
    // Text, a picture, a chart, a table, a mark and nothing, side by side. In tenths of 250:
    const int tenths[3][6] = {{9, 1, 3, 0, 4, 0}, {0, 8, 6, 0, 1, 0}, {0, 2, 0, 5, 0, 2}};
    const auto place = [](int i) { return CSRect(80 * i, 0, 80 * (i + 1), 80); };
    const CPlacedPage page(place(0) | place(5));
    for (int kind = 0; kind < 3; ++kind) {
        const Vtl::CPtr<CProbabilityImage> image = new CProbabilityImage(page.Content->GetPageRect(), 0);
        for (int i = 0; i < 6; ++i)
            image->SetValue(place(i), 25 * tenths[kind][i]);
        page.Content->ProbabilityImages[kind] = image;
    }
    const CFoundBlocks blocks{block<CFoundTextBlock>(place(0)), block<CFoundPictureBlock>(place(1)),
        block<CFoundChartBlock>(place(2)), new CFoundTableBlock(place(3), {}, {}),
        block<CFoundHandwrittenMarkBlock>(place(4))};
    const double tenth = 25. / 255;
    expectValues(describe(ContextOf(page.Create()), {.Blocks = blocks}),
        {{"MeanTextProbabilityByVMNet", 9 * tenth}, {"MeanPictureProbabilityByVMNet", 7 * tenth},
            {"MeanTableProbabilityByVMNet", 5 * tenth}, {"MeanBackgroundProbabilityByVMNet", 1 - 3 * tenth},
            {"MeanTextOnPictureProbabilityByVMNet", 2 * tenth}, {"MeanTableOnPictureProbabilityByVMNet", tenth}});
}

TEST(ScoringFeatures, MeasureTheDrawingsInNoBlock)
{
    const CSRect text(0, 0, 250, 100), picture(250, 0, 500, 100);
    const struct {
        const char* what;
        CSRect drawing;
        double share;
    } cases[] = {
        {"lost", {520, 50, 580, 250}, 0.02},
        {"in a picture", {270, 20, 480, 80}, 0},
        {"the ground of a text", {0, 0, 500, 300}, 0},
    };
    for (const auto& [what, drawing, share] : cases) {
        SCOPED_TRACE(what);
        const CPlacedPage page; // 1000 x 600
        page.Content->DrawnComponents->Add(CPlacedPage::SolidInk(drawing)->Components[0]);
        page.Content->DrawnExtendedImage = ::Test::DrawPage(std::vector(60, std::string(100, '#')))->ExtendedImage;
        expectValues(describe(ContextOf(page.Create()),
                         {.Blocks = {block<CFoundTextBlock>(text), block<CFoundPictureBlock>(picture)}}),
            {{"LostDrawingsArea", share}});
    }
}

TEST(ScoringFeatures, TellWhatSpeaksForRequisites)
{
    const auto context = ContextOf();
    const auto makeSeal = [&](const CSRect& rect, TPageObject kind, int confidence) {
        return CSealSignatureDocumentModelObject::Create(
            {rect, CClassificationTarget(Vtl::UnicodeStr(kind)), CQuality(confidence)}, context.PageObjects);
    };
    const Vtl::CPtr<CSplitPoint> middle = new CSplitPoint(/*isVertical*/ true, {50, 0, 60, 100}, SPT_WhiteGap);
    const Vtl::CPtr<CDocumentModelInstance> requisites =
        new CRequisitesDocumentModelInstance(*::Test::CreateIdleGenerator(context), CQuality::BestQuality,
            new CRequisitesDocumentModelObject({0, 0, 110, 100}, middle, {}, {}, context.PageObjects),
            {makeSeal({80, 80, 150, 150}, PO_Seal, 512), makeSeal({110, 0, 150, 40}, PO_Seal, 256),
                makeSeal({0, 0, 90, 40}, PO_Signature, 768)},
            /*above*/ nullptr, /*below*/ nullptr);
    expectValues(describe(context, {.Wrapped = requisites}),
        {{"Requisites.HaveMainModel", 0}, {"Requisites.BestLocatedObject", 0.75}, {"Requisites.HaveSeal", 1},
            {"Requisites.HaveSignature", 1}, {"Requisites.SealOverlapsRequisites", 1}});
    expectValues(describe(context), {{"Requisites.BestLocatedObject", 0}, {"Requisites.HaveSeal", 0}});
}

TEST(ScoringFeatures, DescribePicturesAndCharts)
{
    const auto context = ContextOf();
    const auto& page = context.PageObjects;
    const CSRect framed(0, 0, 30, 10);
    const auto column = ::Test::MakeColumn(page, {{0, 20, 300, 30}});
    column->AddObject(::Test::MakePicture(page, {50, 0, 60, 10}, 512));
    column->Fill();
    const auto bars = Vtl::CPtr(new CBarChart(/*isHorizontal*/ false, /*growsForward*/ false, /*baseLine*/ 200));
    bars->AddBars({{100, 100, 120, 200}, {140, 120, 160, 200}, {180, 120, 200, 200}});
    const Vtl::CPtr<CFlowChart> flow = new CFlowChart;
    const Vtl::CPtr<CInvertedZone> zone = new CInvertedZone(CSRect(300, 100, 400, 150));
    flow->AddElement(*zone);
    flow->AddElement(CSeparatorsBox{{300, 200, 400, 250}, {}});
    expectValues(describe(context,
                     {.Objects = {::Test::MakePicture(page, framed, 1024, framed), column,
                          ::Test::MakeScreenshot(page, {100, 300, 500, 600}, {.HeaderHeight = 20, .IsStrip = true}),
                          ::Test::MakeChart(page, bars, 256), ::Test::MakeChart(page, flow),
                          ::Test::MakeChart(page, {500, 100, 600, 200})}}),
        {{"MeanPicturesQuality", (3 * 1 + 0.5) / 4}, {"TotalPicturesCount", 2}, {"BoxedPicturesRatio", 0.5},
            {"BackgroundPicturesRatio", 0}, {"Screenshots.Count", 1}, {"Screenshots.WithHeaderRatio", 1},
            {"Screenshots.WithApprovedHeaderRatio", 0}, {"Screenshots.BoxMeanQuality", 1},
            {"Charts.GraphicChart.MeanQuality", -1}, {"Charts.GraphicChart.Count", 0}, {"Charts.BarChart.Count", 1},
            {"Charts.BarChart.MeanQuality", 0.25}, {"Charts.BarChart.VertBarsRatio", 1},
            {"Charts.BarChart.HorzBarsRatio", 0}, {"Charts.BarChart.FramedRatio", 0},
            {"Charts.BarChart.MeanBarsCount", 3}, {"Charts.FlowChart.Count", 1},
            {"Charts.FlowChart.BoxedElementsRatio", 0.5}, {"Charts.FlowChart.InversionElementsRatio", 0.5},
            {"Charts.FlowChart.GeneralElementsRatio", 0}, {"Charts.FlowChart.ElementsWithTextRatio", 0}});
}

TEST(ScoringFeatures, MeasureColumnsSideBySide)
{
    const auto context = ContextOf(); // 100 dpi
    const auto& page = context.PageObjects;
    const Vtl::CPtr<CDocumentModelInstance> columns = new CMultyColumnDocumentModelInstance(
        *::Test::CreateIdleGenerator(context), CQuality::BestQuality,
        {::Test::MakeColumn(page, {{0, 0, 400, 20}, {0, 60, 400, 80}}), ::Test::MakeColumn(page, {{450, 0, 800, 20}})},
        {}, nullptr, nullptr);
    expectValues(describe(context, {.Parts = {columns}}),
        {{"MultyColumns.ColumnsCount", 2}, {"MultyColumns.ColumnsWidthDiff", 36}, // points
            {"MultyColumns.MinColumnYFilling", 0.5}, {"Margin.HasLeftMargin", 0},
            {"Margin.LeftMarginIsSeparatedFromMainTextBySeparator", -1}});
    expectValues(describe(context), {{"MultyColumns.ColumnsCount", 0}, {"MultyColumns.ColumnsWidthDiff", -1},
                                        {"MultyColumns.MinColumnYFilling", -1}});
}

TEST(ScoringFeatures, LookForRulesBesideTheMargin)
{
    const CPlacedPage page;
    for (const CSRect& rule : {CSRect(250, 0, 252, 160), CSRect(310, 100, 312, 300), // the second is in the text
             CSRect(150, 200, 350, 202), CSRect(150, 202, 350, 204), CSRect(210, 250, 290, 252)})
        page.AddRule(rule);
    const auto context = ContextOf(page.Create());
    const auto body = MakeInstance(context, 500, {.Blocks = {block<CFoundTextBlock>({300, 120, 900, 340})}});
    const Vtl::CPtr<CDocumentModelInstance> text =
        new CMarginTextDocumentModelInstance(*::Test::CreateIdleGenerator(context), CQuality::BestQuality,
            ::Test::MakeColumn(context.PageObjects, {{100, 100, 200, 300}}), nullptr, body);
    expectValues(describe(context, {.Kind = DMK_ShadowModel, .Wrapped = text}),
        {{"Margin.HasLeftMargin", 1}, {"Margin.LeftMarginIsSeparatedFromMainTextBySeparator", 60. / 240},
            {"Margin.LeftMarginCrossingSeparatorsCount", 1}, {"Margin.HasRightMargin", 0},
            {"Margin.RightMarginIsSeparatedFromMainTextBySeparator", 0},
            {"Margin.RightMarginCrossingSeparatorsCount", 0}});
}

TEST(ScoringFeatures, MeasureKeyValueTables)
{
    const auto context = ContextOf();
    const CTableStructures tables{
        ::Test::DrawTable({"AAAA : BBBB", ".....:.....", "CCCC : DDDD", ".....:.....", "EEEE : FFFF"}).Structure,
        ::Test::DrawTable({"AAAA : BBBB", "     :     ", "CCCC :     ", "-----------", "DDDD :     ", "     :     ",
                              "     :     ", "     : EEEE", "     : EEEE"})
            .Structure};
    const Vtl::CPtr<CDocumentModelInstance> page = new CKeyValuePageInstance(
        *::Test::CreateIdleGenerator(context), CQuality::BestQuality, tables, /*paragraphs*/ {}, /*incuts*/ {});
    constexpr double cell = 7.2; // points
    expectValues(describe(context, {.Parts = {page}}),
        {{"KeyValue.KeyValueTablesCount", 2}, {"KeyValue.EmptyOrSingleLineKeyTablesRatio", 1. / 2},
            {"KeyValue.TablesExplicitHorzSplitsRatio", 1. / 3}, {"KeyValue.MedianTablesHorzSplitsHeight", cell},
            {"KeyValue.CorrelatedKeyAndValueRowsQuality", 819. / 1024}, // 4 of 5: a value is too far below its key
            {"KeyValue.VertSplitExplicitPartRatio", 0}, {"KeyValue.WithIncutsRatio", 0},
            {"KeyValue.MedianVertSplitWidth", cell}, {"KeyValue.MeanValueHeight", cell}, // not of the few taller ones
            {"KeyValue.MostPairsInTable", 3}, {"KeyValue.TablesWithoutPairsCount", 0}});
    const Vtl::CPtr<CDocumentModelInstance> address = new CKeyValuePageInstance(*::Test::CreateIdleGenerator(context),
        CQuality::BestQuality, {::Test::DrawTable({"     : BBBB", ".....:.....", "     : DDDD"}).Structure},
        /*paragraphs*/ {}, /*incuts*/ {});
    expectValues(describe(context, {.Parts = {page, address}}), {{"KeyValue.TablesWithoutPairsCount", 1}});
    expectValues(
        describe(context), {{"KeyValue.KeyValueTablesCount", 0}, {"KeyValue.EmptyOrSingleLineKeyTablesRatio", 0},
                               {"KeyValue.MedianVertSplitWidth", -1}});
}

TEST(ScoringFeatures, DescribeThePage)
{
    const CValues scan = describe(ContextOf());
    expectValues(scan, {{"IsHieroglyphic", 0}, {"IsRtl", 0}, {"IsRichDiacritics", 0}, {"IsRectangularContextRegion", 1},
                           {"ContextRegionAreaRatio", 1}, {"IsSourceImagePhoto", 0}, {"IsBWImage", 1}});

    auto settings = ::Test::InLanguage("ar", Corvaine::TT_Source);
    settings.IsSynthetic = true;
    auto context = ContextOf(::Test::CreateBlankPage(settings));
    context.SetRegion(CreateRegionFromSRects({{0, 0, 1000, 200}, {0, 200, 100, 700}}));
    const CValues document = describe(context);
    expectValues(document, {{"IsRtl", 1}, {"IsRichDiacritics", 1}, {"IsRectangularContextRegion", 0},
                               {"ContextRegionAreaRatio", 0.25}, {"IsSourceImageSynthetic", 1}});
    EXPECT_EQ(document.size(), scan.size() - 7);
    EXPECT_FALSE(document.contains("MeanTextProbabilityByVMNet"));

    settings = ::Test::InLanguage("zh");
    settings.IsPhoto = true;
    expectValues(describe(ContextOf(::Test::CreateBlankPage(settings))),
        {{"IsHieroglyphic", 1}, {"IsRtl", 0}, {"IsSourceImagePhoto", 1}, {"IsSourceImageSynthetic", 0}});
    expectValues(describe(ContextOf(::Test::CreateBlankPage(::Test::InLanguage("he")))),
        {{"IsRtl", 1}, {"IsRichDiacritics", 0}});

    const auto part = ::Test::CreateBlankPage()->Derive(*Image::CreateRegion({0, 0, 500, 200}), 0, true, false, false);
    expectValues(describe(ContextOf(part)), {{"ContextRegionAreaRatio", 0.1}});

    // Its blank corners are no part of the source.
    ::Test::CCanvas canvas(500, 400, 100);
    canvas.DrawColumn(50, 450, 60, 20, 14);
    canvas.Turn(3);
    const auto deskewed = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite), {.ShouldDeskew = true});
    ASSERT_NE(deskewed->GetSkewAngle(), Vtl::rational());
    expectValues(describe(ContextOf(deskewed)), {{"ContextRegionAreaRatio", 1}});
}

TEST(ScoringFeatures, LetTheRegressorPreferWhoKeepsTheText)
{
    CPlacedPage page;
    page.AddLine(100); // weighs 5 + 4
    const auto context = ContextOf(page.Create());
    const auto complete = MakeInstance(context, 960, {.Blocks = {block<CFoundTextBlock>({200, 100, 400, 120})}});
    const auto empty = MakeInstance(context, 1024);
    const CCalculator calculator(context, {}, {complete, empty});
    const auto regressor = CClassifiersManager::GetObject()->GetRegressor(u"DocumentModelInstancesScoring", u"Ranking");
    const auto score = [&](const CDocumentModelInstance& instance) {
        return regressor->Predict(calculator.GetFeaturesSubset(instance, regressor->GetFeaturesSet()));
    };
    EXPECT_EQ(score(*complete), 3.75);
    EXPECT_EQ(score(*empty), 4.5);

    EXPECT_EQ(ThrownError([&] { score(*MakeInstance(context, 960)); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { CCalculator(context, {}, {}); }), "InternalError");
}
