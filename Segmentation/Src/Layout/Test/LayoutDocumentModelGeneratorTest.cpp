/*
 * Tests the contest of page models, the ranking of its instances and the nested layouts. Most
 * tests replace the generators in the real table by actors: a stage keeps the rows that have a
 * role, and its actors write their names into a common log whenever they are asked, so the order
 * of requests can be compared as one string. Other helpers draw the tree of contests as text, or
 * swap the ranking regressor for one with a predictable answer. One test runs the real models
 * instead.
 */
#include "Layout/LayoutDocumentModelGenerator.h"
#include "CompoundPage/CompoundPageDocumentModelGenerator.h"
#include "Layout/InstancesRanking.h"
#include "Models/DocumentModelGeneratorCache.h"
#include "Models/NestedLayouts.h"
#include "PageModels/Turned/RtlDocumentModelGenerator.h"
#include "Platform/Classification/ClassifiersManager.h"
#include "Platform/Vantle/Setup.h"
#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <map>

using namespace Velmora;

namespace {

constexpr Vtl::CSize a4{595, 842};

CDocumentModelContext makeContext(
    CDocumentModelKinds models, CAnalysisFlags flags = {}, const Corvaine::CPageSettings& settings = {})
{
    CDocumentModelContext context;
    context.EnabledModels = models;
    context.AnalysisFlags = flags;
    context.PageObjects = Corvaine::IPageObjects::Create(::Test::DrawPage({"AAA BBBB", "CC DDDDD"}), settings);
    // The region comes from the page objects, so these have to be in the context first.
    context.SetRegion(context.PageObjects->GetIntermediateRegion());
    return context;
}

// Finds nothing on the page, so that only its quality tells it from others.
class CBlankInstance : public CDocumentModelInstance {
public:
    CBlankInstance(const CDocumentModelGenerator& generator, int quality)
        : CDocumentModelInstance(generator, CQuality(quality))
    {
    }

private:
    TDocumentModelKind GetKind() const override { return DMK_BusinessLetterModel; }
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override { return GetRegion(); }
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override { return new CFoundLayout; }
    void CollectObjects(CDocumentModelObjects&) const override {}
};

// How a model behaves in a test. It yields its one instance at the last of its requests.
struct CRole {
    int Quality = 100;
    // With 2, the first request returns null without exhausting the actor, so the contest has to
    // come back for the instance.
    int Requests = 1;
    int Priority = 256, LaterPriority = 256; // before and after its first request
    bool IsExclusive = false;
    // If false, the actor drops out once another model has produced an instance.
    bool AcceptsOthers = true;
    ICompoundPageSearch::TPageSplit PageSplit = ICompoundPageSearch::TPageSplit::None; // once it was asked
    // If false, the last request exhausts the actor and still returns null, like a model that
    // searched in vain.
    bool HasInstance = true;
};
using CRoles = std::map<TDocumentModelKind, CRole>;

std::string nameOf(TDocumentModelKind kind)
{
    // Cuts at the last "Model", so a kind named OnePictureModel is logged as OnePicture. A name
    // without that word stays whole.
    const std::string name = Vtl::ToUtf8(documentModelKindNames[kind].Name);
    return name.substr(0, name.rfind("Model"));
}

void addWord(std::string& text, const std::string& word)
{
    if (!text.empty())
        text += ' ';
    text += word;
}

// A generator that plays its role and logs each request. It refers to the log of its stage, so the
// stage has to outlive it.
class CActor : public CDocumentModelGenerator {
public:
    CActor(TDocumentModelKind kind, const CRole& role, bool isOnlyModel, std::string& log)
        : Kind(kind), IsOnlyModel(isOnlyModel), role(role), log(log)
    {
    }
    const TDocumentModelKind Kind;
    const bool IsOnlyModel;

protected:
    const CRole role;
    int requests = 0;

private:
    // The larger value is asked earlier, whatever the name suggests: 257 goes before 256. The
    // switch to the later value comes with the first request, even if that one returned null.
    int EstimateWork() const override { return requests == 0 ? role.Priority : role.LaterPriority; }
    bool AcceptsInstance(const CDocumentModelInstance&) const override { return role.AcceptsOthers; }
    bool IsExclusive() const override { return role.IsExclusive; }
    // All actors promise the same, so the order of requests comes from their priority, the
    // precedence rules of the contest and their place in the table.
    CQuality CalculateQualityUpperBound() const override { return CQuality::BestQuality; }
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override
    {
        addWord(log, nameOf(Kind));
        // Counted before the comparison: with 2 requests, the first call makes 1 and returns null,
        // the second makes 2 and goes on to the instance.
        if (++requests < role.Requests)
            return nullptr;
        // Set whether or not there is an instance, so that the contest does not ask again.
        SetExhausted();
        return role.HasInstance ? new CBlankInstance(*this, role.Quality) : nullptr;
    }

    std::string& log;
};

// The contest watches how the search of the compound page is getting on through this second
// interface, which a plain actor lacks.
class CCompoundPageActor : public CActor, public ICompoundPageSearch {
public:
    using CActor::CActor;
    TPageSplit GetPageSplit() const override { return role.PageSplit; }
    // True from the last request on, and never for a role without an instance.
    bool IsInstanceEmitted() const override { return role.HasInstance && requests == role.Requests; }
};

// The real table of models, played by actors. Those without a role stand aside.
class CStage {
public:
    // Works on a copy of the table, so the groups, the order and EndsGroup are the real ones and
    // only the creators change.
    explicit CStage(const CRoles& roles) : models(GetPageModels().begin(), GetPageModels().end())
    {
        std::erase_if(models, [&](const CPageModel& model) { return !roles.contains(model.Kind); });
        for (CPageModel& model : models) {
            // The role is captured by value, since the map may be gone when the contest calls
            // this. The stage itself is captured by address for its log, so a copied stage would
            // still write into the log of the first.
            model.Create = [this, kind = model.Kind, role = roles.at(model.Kind)](
                               bool isOnlyModel) -> Vtl::CPtr<CDocumentModelGenerator> {
                if (kind == DMK_CompoundPageModel)
                    return new CCompoundPageActor(kind, role, isOnlyModel, Log);
                return new CActor(kind, role, isOnlyModel, Log);
            };
        }
    }
    Vtl::CPtr<CLayoutDocumentModelGenerator> Start(const CDocumentModelContext& context) const
    {
        // The contest borrows the models of this stage, which must therefore live longer than the
        // contest does.
        const Vtl::CPtr<CLayoutDocumentModelGenerator> contest = new CLayoutDocumentModelGenerator(nullptr, a4, models);
        // This already creates the children and the nested contests, so a test can draw the tree
        // without asking for an instance.
        contest->Initialize(context);
        return contest;
    }

    std::string Log; // who was asked

private:
    std::vector<CPageModel> models;
};

CRoles allRoles()
{
    CRoles roles;
    for (const CPageModel& model : GetPageModels())
        roles[model.Kind] = {};
    return roles;
}

// Contests stand in brackets.
std::string drawTree(const CDocumentModelGenerator& generator)
{
    // An actor is a leaf. Anything else has to be a contest, or the cast to a reference below
    // throws. A contest without children gives "()".
    if (const auto* actor = dynamic_cast<const CActor*>(&generator))
        return nameOf(actor->Kind);
    std::string text;
    for (const auto* child : dynamic_cast<const COrDocumentModelGenerator&>(generator).GetChildren())
        addWord(text, drawTree(*child));
    return '(' + text + ')';
}

// Puts a model into the place of the ranking regressor for a while. It likes the worst quality best.
class CContraryRanking {
public:
    // The usual regressor is fetched before the body registers the other one, and the destructor
    // puts it back, even when a failed assertion leaves the test early. Both names are kept as
    // pointers, so they should be literals.
    CContraryRanking(const char16_t* family, const char16_t* name)
        : family(family), name(name), usual(CClassifiersManager::GetObject()->GetRegressor(family, name))
    {
        CClassifiersManager::GetObject()->Register(family, name, new CRegressor);
    }
    ~CContraryRanking() { CClassifiersManager::GetObject()->Register(family, name, usual); }

private:
    struct CRegressor : IRegressor {
        CFeaturesSet Set;
        CRegressor() { Set.Add(u"Quality"); }
        const CFeaturesSet& GetFeaturesSet() const override { return Set; }
        // The only feature in the set is the quality, and it is returned as the score. Since the
        // lower score wins, the worst quality comes out best.
        double Predict(const CObjectFeatures& features) const override { return features.GetValues()->GetAsDouble(0); }
    };
    const char16_t *const family, *const name;
    const Vtl::CPtr<const IRegressor> usual;
};

CDocumentModelInstances makeInstances(const CDocumentModelContext& context, const std::vector<int>& qualities)
{
    // A contest without models is enough here: it just serves as the generator that the instances
    // refer to.
    const auto generator = CStage({}).Start(context);
    CDocumentModelInstances instances;
    for (const int quality : qualities)
        instances.Add(new CBlankInstance(*generator, quality));
    return instances;
}

}

TEST(LayoutGenerator, EachGroupLeavesTheOtherModelsToANestedContest)
{
    constexpr CDocumentModelKinds all = AllDocumentModelKinds, rtl = DMK_RtlModel, cjk = DMK_CjkModel;
    // How to read the trees: the outermost brackets in the first three cases hold no model,
    // because the two-page model makes no claim and is dropped. A group without enabled models
    // adds no brackets at all. After a model that ends its group no nested contest follows,
    // whereas "(TextOnly ())" shows one that is made although no model is left for it.
    const struct {
        const char* What;
        CDocumentModelKinds Models;
        const char* Tree;
    } cases[] = {
        {"left to right", all - rtl - cjk,
            "((Shadow LegalPreprinted VendrixPage (RunningTitles CompoundPage SingleColumn ExhaustiveSingleColumn "
            "MultyColumn TwoColumnsWithLineNumbersColumnBetween TableOfContents MarginText ComplexPictures "
            "BusinessLetter Requisites KeyValue TwinTables OnePicture EmptyPage TextOnly (Emergency))))"},
        {"right to left", all, "((Shadow LegalPreprinted VendrixPage (Rtl)))"},
        {"CJK", all - rtl, "((Shadow LegalPreprinted VendrixPage (RunningTitles Cjk)))"},
        {"groups without models are skipped", {DMK_ShadowModel, DMK_EmergencyModel}, "(Shadow (Emergency))"},
        {"no last resort", DMK_TextOnlyModel, "(TextOnly ())"},
        {"kinds that never compete here", {DMK_SkewedModel, DMK_InvertedModel, DMK_PriceListModel}, "()"},
    };
    for (const auto& [what, models, tree] : cases)
        EXPECT_EQ(drawTree(*CStage(allRoles()).Start(makeContext(models))), tree) << what;
}

TEST(LayoutGenerator, TwoPagesThatClaimThePageHaveNoRivals)
{
    CRoles roles = allRoles();
    // The claim already counts while the contest is being set up, before any request, so neither
    // the frame models nor a nested contest are created.
    roles[DMK_TwoPagesModel].IsExclusive = true;
    EXPECT_EQ(drawTree(*CStage(roles).Start(makeContext(AllDocumentModelKinds))), "(TwoPages)");
}

TEST(LayoutGenerator, AModelGetsTheLaterKindsOnlyAndTheOneCutPage)
{
    const CStage stage(allRoles());
    const CDocumentModelKinds later{DMK_OnePictureModel, DMK_EmergencyModel};
    // Two levels arise here: the shadow model with a nested contest, and in that one the single
    // column, the picture and a contest for the emergency model.
    const auto contest = stage.Start(makeContext(CDocumentModelKinds{DMK_ShadowModel, DMK_SingleColumnModel} | later));
    const CDocumentModelContext& shadow = contest->GetChildren()[0]->GetContext();
    const auto inner = dynamic_cast<const COrDocumentModelGenerator&>(*contest->GetChildren()[1]).GetChildren();
    const CActor& column = dynamic_cast<const CActor&>(*inner[0]);

    // Both the kind of the shadow model, which came earlier, and the column's own are gone.
    EXPECT_EQ(column.GetContext().EnabledModels, later);
    EXPECT_NE(shadow.GetRxycPage(), nullptr);
    // Compares pointers: the page is cut once and then handed down to the nested contest, not cut
    // again.
    EXPECT_EQ(column.GetContext().GetRxycPage(), shadow.GetRxycPage());
    EXPECT_FALSE(dynamic_cast<const CActor&>(*inner[1]).IsOnlyModel);

    // With no other kind enabled the picture model is told so, and the text-only flag keeps the
    // contest from cutting a page.
    const auto lone = stage.Start(makeContext(DMK_OnePictureModel, AF_TextOnlyAnalysis));
    const CActor& picture = dynamic_cast<const CActor&>(*lone->GetChildren()[0]);
    EXPECT_TRUE(picture.IsOnlyModel);
    EXPECT_EQ(picture.GetContext().GetRxycPage(), nullptr);
}

TEST(LayoutGenerator, ModelsYieldToStopAndWaitForEachOther)
{
    // In the third case, running titles return null at first and fall to priority 1, yet the
    // others at 256 are not asked, because the model is exclusive. In the fourth, the instance of
    // the single column makes the multi-column model give up before its turn. In the fifth,
    // quality 100 does not end the greedy analysis but 600 does, so the empty page is never asked.
    const struct {
        const char* What;
        CRoles Roles;
        CAnalysisFlags Flags;
        const char* Asked;
    } cases[] = {
        {"a preprinted form before shadows, these before the rest",
            {{DMK_ShadowModel, {}}, {DMK_LegalPreprintedModel, {}}, {DMK_SingleColumnModel, {}}}, {},
            "LegalPreprinted Shadow SingleColumn"},
        {"but not against their priority", {{DMK_ShadowModel, {.Priority = 257}}, {DMK_LegalPreprintedModel, {}}}, {},
            "Shadow LegalPreprinted"},
        {"an exclusive model stops all others, even before its instance",
            {{DMK_RunningTitlesModel, {.Requests = 2, .LaterPriority = 1, .IsExclusive = true}},
                {DMK_SingleColumnModel, {}}, {DMK_EmergencyModel, {}}},
            {}, "RunningTitles RunningTitles"},
        {"a model gives up at the instance of another",
            {{DMK_SingleColumnModel, {}}, {DMK_MultyColumnModel, {.AcceptsOthers = false}}, {DMK_EmptyPageModel, {}}},
            {}, "SingleColumn EmptyPage"},
        {"a greedy analysis takes the first good one",
            {{DMK_SingleColumnModel, {}}, {DMK_MultyColumnModel, {.Quality = 600}}, {DMK_EmptyPageModel, {}}},
            AF_GreedyModelAnalysis, "SingleColumn MultyColumn"},
    };
    for (const auto& [what, roles, flags, asked] : cases) {
        CStage stage(roles);
        // One call is enough to fill the log: except in a greedy analysis or with an exclusive
        // model, the contest goes on asking after the first instance, because it has to rank them
        // all.
        stage.Start(makeContext(AllDocumentModelKinds, flags))->GetNextInstanceAtLeast(CQuality::WorstQuality);
        EXPECT_EQ(stage.Log, asked) << what;
    }
}

TEST(LayoutGenerator, RivalsOfTheCompoundPageWaitOrGiveUp)
{
    using enum ICompoundPageSearch::TPageSplit;
    // Priority 129 puts the second request of the compound page behind the business letter at 256,
    // but still ahead of rivals that are held back. In the first case the columns wait until the
    // compound page is done. A tentative split releases them at once, a sure one makes them give
    // up. Complex pictures get a turn only in the last case, where no compound page comes about.
    const struct {
        const char* What;
        CRole CompoundPage;
        const char* Asked;
    } cases[] = {
        {"as long as it may split the page", {.Requests = 2, .LaterPriority = 129},
            "CompoundPage BusinessLetter CompoundPage MultyColumn"},
        {"columns compete with a split that may be given up",
            {.Requests = 2, .LaterPriority = 129, .PageSplit = Tentative},
            "CompoundPage MultyColumn BusinessLetter CompoundPage"},
        {"but not with a sure one", {.Requests = 2, .LaterPriority = 129, .PageSplit = Sure},
            "CompoundPage BusinessLetter CompoundPage"},
        {"the page stays whole", {.Requests = 2, .LaterPriority = 129, .HasInstance = false},
            "CompoundPage BusinessLetter CompoundPage MultyColumn ComplexPictures"},
    };
    for (const auto& [what, compoundPage, asked] : cases) {
        CStage stage({{DMK_CompoundPageModel, compoundPage}, {DMK_MultyColumnModel, {}}, {DMK_ComplexPicturesModel, {}},
            {DMK_BusinessLetterModel, {}}});
        stage.Start(makeContext(AllDocumentModelKinds))->GetNextInstanceAtLeast(CQuality::WorstQuality);
        EXPECT_EQ(stage.Log, asked) << what;
    }
}

TEST(LayoutGenerator, TheRegressorDecidesAndNotTheQuality)
{
    // Has to stay alive during the requests below, since it is the regressor that orders the
    // instances.
    const CContraryRanking ranking(u"DocumentModelInstancesScoring", u"Ranking");
    CStage stage({{DMK_ShadowModel, {.Quality = 900}}, {DMK_SingleColumnModel, {.Quality = 600}}});
    const auto contest = stage.Start(makeContext(AllDocumentModelKinds));
    EXPECT_EQ(contest->GetNextInstanceAtLeast(CQuality::WorstQuality)->GetCombinedQuality(), 600);
    // This is the instance of quality 900. It lost to the one of 600, so its combined quality is
    // lowered below that, and the results still come in falling order.
    EXPECT_EQ(contest->GetNextInstanceAtLeast(CQuality::WorstQuality)->GetCombinedQuality(), 522); // demoted
    EXPECT_EQ(contest->GetNextInstanceAtLeast(CQuality::WorstQuality), nullptr);
}

// In a fresh process, since a setting is read only once.
TEST(LayoutGenerator, ASettingHasVotesDecideInPlaceOfTheRegressor)
{
    // Each wrong answer adds 1 and the sum becomes the exit code, so 0 means that all is well. If
    // the regressor decided after all, the winner would have quality 600 and the first two
    // comparisons would turn round, which makes 3.
    const auto countWrongAnswers = [] {
        // Must come before anything that reads the setting, as a later change would have no
        // effect.
        Vtl::CSetup::SetString(u"Velmora.Segmentation\\InstancesSorting", u"Final.ShouldSortInstancesViaScoring", u"0");
        const CContraryRanking ranking(u"DocumentModelInstancesScoring", u"Ranking");
        const CDocumentModelContext context = makeContext(AllDocumentModelKinds);
        CStage stage({{DMK_ShadowModel, {.Quality = 900}}, {DMK_SingleColumnModel, {.Quality = 600}}});
        const auto winner = stage.Start(context)->GetNextInstanceAtLeast(CQuality::WorstQuality);
        const CDocumentModelInstances pair = makeInstances(context, {900, 600});
        return (winner->GetQuality() != 900) + !INestedLayouts::Get().IsBetter(context, pair[0], pair[1]) +
               INestedLayouts::Get().IsBetter(context, pair[1], pair[0]) +
               INestedLayouts::Get().IsBetter(context, pair[0], pair[0]);
    };
    // In this style the child process starts the test program anew and runs just this test, so no
    // earlier test can have caused the setting to be read there.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // Leaves the child at once with the count as its code, without destructors of static objects
    // or exit handlers.
    EXPECT_EXIT(std::_Exit(countWrongAnswers()), testing::ExitedWithCode(0), "");
}

TEST(LayoutGenerator, EveryPageGetsALayoutFromTheRealModels)
{
    const struct {
        const char* Language;
        int Mode;
    } cases[] = {{"en", AM_Default}, {"ar", AM_Default}, {"zh", AM_Default}, {"en", AM_TextExtraction},
        {"zh", AM_TextExtraction}};
    // Needed by the right-to-left model. Each contest lives within one pass of the loop, so it has
    // been released when the cache is destroyed.
    CRtlDocumentModelGenerator::CreateModuleCache();
    for (const auto& [language, mode] : cases) {
        const Vtl::CPtr<Corvaine::ILanguageInfo> languages = new Corvaine::ILanguageInfo;
        languages->Languages = {language};
        CPageAnalysisParams params;
        params.SetAnalysisMode(mode);
        // Without a page the contest cuts its own, as it does for the layout of a whole page.
        const auto contest = INestedLayouts::Get().CreateGenerator(nullptr);
        contest->Initialize(
            makeContext(BuildEnabledModels(*languages, params, nullptr), BuildAnalysisFlags(params), {languages}));
        // Which model wins is left open. It only matters that there is some proposal for each
        // language and mode.
        EXPECT_NE(contest->GetNextInstanceAtLeast(CQuality::WorstQuality), nullptr) << language << ' ' << mode;
    }
    CRtlDocumentModelGenerator::DestroyModuleCache();
}

TEST(LayoutGenerator, CancellingAtAnyQuestionLeavesNothingHoldingThePage)
{
    struct CCountdown : Corvaine::IProgressCallback {
        int Left = 0;
        // With 2 left, two questions are answered with yes and the third with no, which leaves -1.
        // A negative rest therefore means that the analysis was cancelled.
        bool ShouldContinue(int) override { return Left-- > 0; }
        void Notify(int, const Vtl::CUnicodeString&, const Vtl::CPtr<Vtl::IObject>&) override {}
    };
    const Vtl::CPtr<CCountdown> countdown = new CCountdown;
    CDocumentModelContext context = makeContext(AllDocumentModelKinds);
    context.ProgressCallback = countdown;
    CStage stage({{DMK_ShadowModel, {}}, {DMK_SingleColumnModel, {}}, {DMK_EmergencyModel, {}}});

    // Cancels at the first question, then at the second and so on. If a full run asks 5 questions,
    // the rounds from 0 to 4 are cancelled, and round 5 ends with 0 left and leaves the loop.
    for (int questions = 0;; questions++) {
        countdown->Left = questions;
        // A new cache for each round, so that nothing from a cancelled analysis is carried over
        // into the next.
        CDocumentModelGeneratorCache::CreateModuleCache();
        const std::string error = ThrownError([&] { stage.Start(context)->GetNextInstanceAtLeast(CQuality(0)); });
        CDocumentModelGeneratorCache::DestroyModuleCache();
        // Just the context of this test may still hold the page objects. The count is taken after
        // the cache is gone, since generators kept there would hold them as well.
        EXPECT_EQ(context.PageObjects->RefCount(), 1);
        if (countdown->Left >= 0)
            break;
        EXPECT_EQ(error, "AnalysisCancelException");
    }
}

TEST(InstancesRanking, OfEqualScoresTheLaterWinsAContestButReplacesNothing)
{
    const CDocumentModelContext context = makeContext({});
    const CDocumentModelInstances all = makeInstances(context, {500, 700, 500, 300});
    // Instances 0 and 2 both have quality 500, so neither is better, whichever comes first.
    EXPECT_FALSE(INestedLayouts::Get().IsBetter(context, all[0], all[2]));
    EXPECT_FALSE(INestedLayouts::Get().IsBetter(context, all[2], all[0]));
    EXPECT_FALSE(INestedLayouts::Get().IsBetter(context, all[0], all[0])); // the cache may hand it out twice
    EXPECT_TRUE(INestedLayouts::Get().IsBetter(context, all[1], all[0]));

    const CContraryRanking ranking(u"DocumentModelInstancesScoring", u"Ranking");
    // The best stands last: 300 here, because this ranking favours low quality. The two of 500
    // keep their order, so without the 300 the later one, number 2, would win.
    EXPECT_EQ(OrderInstancesByRegressor(context, a4, all), (CDocumentModelInstances{all[1], all[0], all[2], all[3]}));
}

TEST(InstancesRanking, TextTypeAndFlagChooseTheRegressor)
{
    // In the second case source text overrules the flag: the family changes, and the plain ranking
    // is used although the locating classifier is allowed.
    const struct {
        bool IsSourceText;
        CAnalysisFlags Flags;
        const char16_t *Family, *Name;
    } cases[] = {
        {false, AF_CanUseLocatingClassifier, u"DocumentModelInstancesScoring", u"RankingWithLocatingClassifier"},
        {true, AF_CanUseLocatingClassifier, u"DocumentModelInstancesScoring_X", u"Ranking"},
    };
    for (const auto& [isSourceText, flags, family, name] : cases) {
        const Vtl::CPtr<Corvaine::ILanguageInfo> languages = new Corvaine::ILanguageInfo;
        if (isSourceText)
            languages->TextType = Corvaine::TT_Source;
        const CDocumentModelContext context = makeContext({}, flags, {languages});
        const CContraryRanking ranking(family, name);
        // The quality reaches the regressor as a share of 1024, so 512 gives 0.5 and 256 gives
        // 0.25. Exact values show that the regressor registered under this family and name was the
        // one asked.
        EXPECT_EQ(ScoreInstances(context, a4, makeInstances(context, {512, 256})), (Vtl::CArray<double>{0.5, 0.25}));
    }
}

TEST(InstancesRanking, VotesPutTheBestLast)
{
    const CDocumentModelContext context = makeContext({});
    const CDocumentModelInstances all = makeInstances(context, {500, 900, 200});
    // From the worst to the best: 200, 500, 900.
    EXPECT_EQ(OrderInstancesByVotes(context, a4, all), (CDocumentModelInstances{all[2], all[0], all[1]}));
}
