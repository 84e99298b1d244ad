#include "Context/DocumentModelContext.h"
#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;

TEST(DocumentModelContext, ParametersAndLanguageDecideModelsAndFlags)
{
    using enum TPageOption;
    constexpr unsigned usual = 0x2FF7FE3; // not CJK, right to left, two pages, requisites, text only
    const struct {
        const char* What;
        const char* Language;
        int Mode, Directions;
        std::vector<TPageOption> Options;
        bool OnlyBySeparators;
        unsigned Models, Flags;
    } cases[] = {
        {"no language", nullptr, AM_Default, MDTM_General, {}, false, usual, 0},
        {"Hebrew, greedy", "he", AM_Greedy, MDTM_General, {}, false, usual | 0x8, 0x2000},
        {"text of Chinese", "zh", AM_TextExtraction, MDTM_CJKUniform, {}, false, 0x1000004, 0xC000},
        {"text of English", "en", AM_TextExtraction, MDTM_General, {}, false, 0x1000000, 0x4000},
        {"vertical English", "en", AM_Exhaustive, MDTM_EuropeanBroadcastVerticalTexts, {}, false, usual | 0x4, 0x80000},
        {"horizontal Japanese", "ja", AM_Default, MDTM_CJKHorizontal, {}, false, usual, 0x20000},
        {"no tables", "en", AM_Default, MDTM_General, {ProhibitTableDetection}, false, usual & ~0xE00000, 0xC},
        {"ruled tables only", "en", AM_Default, MDTM_General, {}, true, usual & ~0x600000, 0},
        {"locating, no shadows, no pictures", "en", AM_Default, MDTM_General,
            {CanUseLocatingClassifier, ProhibitShadowModel, ProhibitPictureDetection}, false, (usual | 0x8000) & ~0x20,
            0x100030},
        {"no chart text, more tables", "en", AM_Default, MDTM_General,
            {ProhibitChartTextDetection, AggressiveTableDetection}, false, usual, 0x1040},
        {"no hidden text", "en", AM_Default, MDTM_General, {ProhibitHiddenTextDetection}, false, usual, 0x80},
        {"no handwriting", "en", AM_Default, MDTM_General, {ShouldFilterHandwrittenMarks}, false, usual, 0x100},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.What);
        Corvaine::ILanguageInfo languages;
        if (test.Language != nullptr)
            languages.Languages = {test.Language};
        CPageAnalysisParams params;
        params.SetAnalysisMode(test.Mode);
        params.SetMixedDirectionTextMode(test.Directions);
        for (const TPageOption option : test.Options)
            params.Set(option, true);
        CTableAnalysisParams tableParams;
        tableParams.Set(TTableOption::SplitOnlyBySeparators, true);
        EXPECT_EQ(BuildEnabledModels(languages, params, test.OnlyBySeparators ? &tableParams : nullptr), test.Models);
        EXPECT_EQ(BuildAnalysisFlags(params), test.Flags);
    }
}

static CDocumentModelContext makeContext()
{
    CDocumentModelContext context;
    context.PageObjects = Corvaine::IPageObjects::Create(Test::DrawPage({"AAA BB"}));
    context.TableAnalysisParams = new CTableAnalysisParams;
    context.SetRegion(Image::CreateRegion({0, 0, 60, 10}));
    return context;
}

TEST(DocumentModelContext, IsEqualWhereAModelWouldFindTheSame)
{
    using CContext = CDocumentModelContext;
    const CContext context = makeContext();
    const struct {
        const char* What;
        void (*Change)(CContext&);
        bool IsEqual;
    } cases[] = {
        {"an equal region", [](CContext& c) { c.SetRegion(c.GetRegion()->Clone()); }, true},
        {"a recognizer", [](CContext& c) { c.Recognizer = new Corvaine::IRecognizer; }, true},
        {"other models", [](CContext& c) { c.EnabledModels = 1; }, true},
        {"a flag", [](CContext& c) { c.AnalysisFlags = AF_IsIncut; }, false},
        {"a like page", [](CContext& c) { c.PageObjects = makeContext().PageObjects; }, false},
        {"like table parameters", [](CContext& c) { c.TableAnalysisParams = new CTableAnalysisParams; }, false},
        {"a notch in the region",
            [](CContext& c) {
                c.SetRegion(Image::CreateRegionFromRects({{0, 0, 60, 5}, {0, 5, 30, 10}}));
            },
            false},
    };
    for (const auto& [what, change, isEqual] : cases) {
        CContext other = context;
        change(other);
        EXPECT_EQ(context.IsEqualTo(other), isEqual) << what;
    }
}

TEST(DocumentModelContext, AFlagOrTheTableParametersForbidTablesWithoutRules)
{
    CDocumentModelContext context;
    EXPECT_TRUE(context.IsFullTableDetectionAllowed());
    const Vtl::CPtr<CTableAnalysisParams> params = new CTableAnalysisParams;
    context.TableAnalysisParams = params;
    EXPECT_TRUE(context.IsFullTableDetectionAllowed());
    context.AnalysisFlags = AF_ProhibitWhiteTables;
    EXPECT_FALSE(context.IsFullTableDetectionAllowed());
    context.AnalysisFlags = 0;
    params->Set(TTableOption::SplitOnlyBySeparators, true);
    EXPECT_FALSE(context.IsFullTableDetectionAllowed());
}

TEST(DocumentModelContext, AnAnalysisOfTextOnlyHasNoCut)
{
    CDocumentModelContext context = makeContext();
    const Vtl::CPtr<CRxycPage> page = new CRxycPage(*context.GetRegion(), *context.PageObjects);
    CDocumentModelContext withPage = context;
    withPage.SetOptionalObject(page);
    context.AnalysisFlags = withPage.AnalysisFlags = AF_TextOnlyAnalysis;

    EXPECT_EQ(ThrownError([&] { context.SetOptionalObject(nullptr); }), "");
    EXPECT_EQ(ThrownError([&] { context.SetOptionalObject(page); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { withPage.GetOptionalObject(); }), "InternalError");
}
