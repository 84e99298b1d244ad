/*
 * Checks how page parameters, table parameters and language turn into enabled models and analysis
 * flags, and how a CDocumentModelContext compares, permits tables and guards its cut. The first
 * two tests run tables of cases, where each row starts from fresh parameters or from a copy of one
 * context. The contexts come mostly from makeContext, which draws a small page with one line of
 * text. Errors are compared by name through ThrownError, where an empty string means that nothing
 * was raised.
 */
#include "Context/DocumentModelContext.h"
#include "Rxyc/RxycPage.h"
#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;

TEST(DocumentModelContext, ParametersAndLanguageDecideModelsAndFlags)
{
    using enum TPageOption;
    // The models expected for plain parameters. The rows add to this set or take from it, so that
    // each shows just what its own parameters change; only the text extraction rows name their
    // whole set.
    constexpr CDocumentModelKinds usual =
        AllDocumentModelKinds -
        CDocumentModelKinds{DMK_CjkModel, DMK_RtlModel, DMK_TwoPagesModel, DMK_RequisitesModel, DMK_TextOnlyModel};
    // Each row feeds both builders with the same page parameters. OnlyBySeparators concerns the
    // models alone, as BuildAnalysisFlags takes no table parameters; so the row "ruled tables
    // only" expects no flags.
    const struct {
        const char* What;
        const char* Language;
        int Mode, Directions;
        std::vector<TPageOption> Options;
        bool OnlyBySeparators;
        CDocumentModelKinds Models;
        CAnalysisFlags Flags;
    } cases[] = {
        {"no language", nullptr, AM_Default, MDTM_General, {}, false, usual, {}},
        {"Hebrew, greedy", "he", AM_Greedy, MDTM_General, {}, false, usual | DMK_RtlModel, AF_GreedyModelAnalysis},
        {"text of Chinese", "zh", AM_TextExtraction, MDTM_CJKUniform, {}, false, {DMK_CjkModel, DMK_TextOnlyModel},
            {AF_TextOnlyAnalysis, AF_ProhibitMixedDirection}},
        {"text of English", "en", AM_TextExtraction, MDTM_General, {}, false, DMK_TextOnlyModel, AF_TextOnlyAnalysis},
        {"vertical English", "en", AM_Exhaustive, MDTM_EuropeanBroadcastVerticalTexts, {}, false, usual | DMK_CjkModel,
            AF_ExhaustiveAnalysis},
        {"horizontal Japanese", "ja", AM_Default, MDTM_CJKHorizontal, {}, false, usual, AF_OnlyHorzCJK},
        {"no tables", "en", AM_Default, MDTM_General, {ProhibitTableDetection}, false,
            usual - CDocumentModelKinds{DMK_KeyValueModel, DMK_TwinTablesModel, DMK_VendrixPageModel},
            {AF_ProhibitTables, AF_ProhibitWhiteTables}},
        {"ruled tables only", "en", AM_Default, MDTM_General, {}, true,
            usual - CDocumentModelKinds{DMK_KeyValueModel, DMK_TwinTablesModel}, {}},
        {"locating, no shadows, no pictures", "en", AM_Default, MDTM_General,
            {CanUseLocatingClassifier, ProhibitShadowModel, ProhibitPictureDetection}, false,
            (usual | DMK_RequisitesModel) - DMK_ShadowModel,
            {AF_ProhibitPictures, AF_ProhibitCharts, AF_CanUseLocatingClassifier}},
        {"no chart text, more tables", "en", AM_Default, MDTM_General,
            {ProhibitChartTextDetection, AggressiveTableDetection}, false, usual,
            {AF_ProhibitChartText, AF_AggressiveTableExtraction}},
        {"no hidden text", "en", AM_Default, MDTM_General, {ProhibitHiddenTextDetection}, false, usual,
            AF_ProhibitHiddenText},
        {"no handwriting", "en", AM_Default, MDTM_General, {ShouldFilterHandwrittenMarks}, false, usual,
            AF_ShouldFilterHandwrittenMarks},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.What);
        Corvaine::ILanguageInfo languages;
        if (test.Language != nullptr)
            languages.Languages = {test.Language};
        // New parameters have ProhibitTwoPagesModel set and no row clears it, so DMK_TwoPagesModel
        // is expected nowhere.
        CPageAnalysisParams params;
        params.SetAnalysisMode(test.Mode);
        params.SetMixedDirectionTextMode(test.Directions);
        for (const TPageOption option : test.Options)
            params.Set(option, true);
        CTableAnalysisParams tableParams;
        tableParams.Set(TTableOption::SplitOnlyBySeparators, true);
        // Null table parameters are a valid input and stand for a host that gave none.
        EXPECT_EQ(BuildEnabledModels(languages, params, test.OnlyBySeparators ? &tableParams : nullptr), test.Models);
        EXPECT_EQ(BuildAnalysisFlags(params), test.Flags);
    }
}

static CDocumentModelContext makeContext()
{
    // Each call makes a new page and new table parameters. Two contexts made here are therefore
    // alike in content but don't share these objects, which the case "a like page" relies on.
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
    // Regions are expected to compare by shape, but the page and the table parameters by identity:
    // a like object in their place makes the contexts unequal. The recognizer and the enabled
    // models must not count at all.
    const struct {
        const char* What;
        void (*Change)(CContext&);
        bool IsEqual;
    } cases[] = {
        {"an equal region", [](CContext& c) { c.SetRegion(c.GetRegion()->Clone()); }, true},
        {"a recognizer", [](CContext& c) { c.Recognizer = new Corvaine::IRecognizer; }, true},
        {"other models", [](CContext& c) { c.EnabledModels = DMK_SkewedModel; }, true},
        {"a flag", [](CContext& c) { c.AnalysisFlags = AF_IsIncut; }, false},
        {"a like page", [](CContext& c) { c.PageObjects = makeContext().PageObjects; }, false},
        {"like table parameters", [](CContext& c) { c.TableAnalysisParams = new CTableAnalysisParams; }, false},
        {"a notch in the region",
            [](CContext& c) {
                // The lower right 30 x 5 is missing, yet the bounding box is still 0, 0, 60, 10. A
                // comparison of boxes alone would wrongly find the regions equal.
                c.SetRegion(Image::CreateRegionFromRects({{0, 0, 60, 5}, {0, 5, 30, 10}}));
            },
            false},
    };
    for (const auto& [what, change, isEqual] : cases) {
        // The change is made to a copy, so no row sees what an earlier one did.
        CContext other = context;
        change(other);
        EXPECT_EQ(context.IsEqualTo(other), isEqual) << what;
    }
}

TEST(DocumentModelContext, AFlagOrTheTableParametersForbidTablesWithoutRules)
{
    CDocumentModelContext context;
    // Without table parameters nothing forbids such tables.
    EXPECT_TRUE(context.IsFullTableDetectionAllowed());
    const Vtl::CPtr<CTableAnalysisParams> params = new CTableAnalysisParams;
    // The context shares this object, so the Set further down reaches it without a new assignment.
    context.TableAnalysisParams = params;
    EXPECT_TRUE(context.IsFullTableDetectionAllowed());
    context.AnalysisFlags = AF_ProhibitWhiteTables;
    EXPECT_FALSE(context.IsFullTableDetectionAllowed());
    // Cleared first, so that the last refusal can come only from the table parameters.
    context.AnalysisFlags = {};
    params->Set(TTableOption::SplitOnlyBySeparators, true);
    EXPECT_FALSE(context.IsFullTableDetectionAllowed());
}

TEST(DocumentModelContext, AnAnalysisOfTextOnlyHasNoCut)
{
    CDocumentModelContext context = makeContext();
    const Vtl::CPtr<CRxycPage> page = new CRxycPage(*context.GetRegion(), context.PageObjects);
    CDocumentModelContext withPage = context;
    // The page has to be set before the flag: with AF_TextOnlyAnalysis on, SetRxycPage refuses it,
    // as the second expectation shows.
    withPage.SetRxycPage(page);
    context.AnalysisFlags = withPage.AnalysisFlags = AF_TextOnlyAnalysis;

    // Null is accepted, as it sets no cut. Reading is refused too, even where a page was set
    // earlier.
    EXPECT_EQ(ThrownError([&] { context.SetRxycPage(nullptr); }), "");
    EXPECT_EQ(ThrownError([&] { context.SetRxycPage(page); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { withPage.GetRxycPage(); }), "InternalError");
}
