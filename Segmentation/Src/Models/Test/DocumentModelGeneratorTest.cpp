/*
 * Checks generators and their cache with scripts, whose steps give a bound, then the quality of
 * the instance, if one comes, and optionally a stop answer. StepCount shows which generator really
 * computed; instance ids and differing qualities tell a replay from a new computation. Sharing
 * needs a living CCacheScope, so the tests that rely on it open one before they start the
 * generators concerned.
 */
#include "Context/EntryGuard.h"
#include "Models/DocumentModelGeneratorCache.h"
#include "Models/Test/ScriptedGenerator.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

constexpr CQuality anyQuality = CQuality::WorstQuality;

// A host that can ask to stop, and that notes which memory manager is current while it is being
// asked.
class CCallback : public Corvaine::IProgressCallback {
public:
    bool IsCancelled = false;
    const Vtl::IMemoryManager* Manager = nullptr; // at the latest question

    bool ShouldContinue(int) override
    {
        Manager = Vtl::CMemoryManagerSwitcher::CurrentManager();
        return !IsCancelled;
    }
    void Notify(int, const Vtl::CUnicodeString&, const Vtl::CPtr<Vtl::IObject>&) override {}
};

// Ties the cache to a block, so that it also ends when an exception leaves the test; a cache left
// over would make the next CreateModuleCache fail.
struct CCacheScope {
    CCacheScope() { CDocumentModelGeneratorCache::CreateModuleCache(); }
    ~CCacheScope() { CDocumentModelGeneratorCache::DestroyModuleCache(); }
};

}

TEST(DocumentModelGenerator, TriesAsLongAsItsBoundReachesTheMinimum)
{
    const auto generator = StartScript({{1024}, {900, 300}, {600, 600}, {599, 500}, {0, 0}});
    // The first step yields nothing and is passed over. The 300 counts although it is worse than
    // asked for, since the bound of 900 allowed the try. After the 600 the bound is 599, which
    // ends the search.
    EXPECT_EQ(Drain(*generator, 600), (std::vector{300, 600}));
    EXPECT_EQ(generator->GetNextInstance(CQuality(600)), nullptr);
    // A quarter of the bound of 599 is 149.75, which comes out as 150.
    EXPECT_EQ(generator->EstimateWork(), 150);
    EXPECT_EQ(Drain(*generator), std::vector{500}); // the worst bound reaches nothing
}

TEST(DocumentModelGenerator, TheFirstInstanceAtLeastIsNeitherWorseNorDemoted)
{
    const CCacheScope cache;
    const CDocumentModelContext context = MakeTestContext();
    const CScript script = {{1000, 900}, {900, 599}, {800}, {700, 600}, {600, 100}, {599, 599}};
    // Demotes the 900 in the cache: the second generator is equal and gets the very same instance,
    // coefficient included.
    StartScript(script, context)->GetNextInstance(anyQuality)->ScaleQualityCoefficient(CQuality(512));

    const auto generator = StartScript(script, context);
    // Passes over the demoted 900, the 599 and the empty step. The next call passes over the 100
    // and then stops at the bound of 599.
    EXPECT_EQ(generator->GetFirstInstanceAtLeast(CQuality(600))->GetQuality(), 600);
    EXPECT_EQ(generator->GetFirstInstanceAtLeast(CQuality(600)), nullptr);
}

TEST(DocumentModelGenerator, IsInitializedOnceAndOnlyIfNotExhausted)
{
    CDocumentModelContext context = MakeTestContext();
    const auto generator = StartScript({{500, 500}}, context);
    context.AnalysisFlags = AF_IsIncut;
    generator->Initialize(context);
    EXPECT_FALSE(generator->GetContext().Has(AF_IsIncut));

    const Vtl::CPtr<CScriptedGenerator> exhausted = new CScriptedGenerator({{500, 500}});
    exhausted->SetExhausted();
    exhausted->Initialize(context);
    // Initialize did nothing here, so the bound is still the one from before it, and CanReach
    // refuses to answer.
    EXPECT_EQ(exhausted->GetQualityUpperBound(), CQuality::BestQuality);
    EXPECT_EQ(ThrownError([&] { exhausted->CanReach(anyQuality); }), "InternalError");
}

TEST(DocumentModelGenerator, BrokenPromisesAreInternalErrors)
{
    // First an instance better than its bound, then a bound that rises from one step to the next.
    EXPECT_EQ(ThrownError([] { Drain(*StartScript({{500, 501}})); }), "InternalError");
    EXPECT_EQ(ThrownError([] { Drain(*StartScript({{500}, {501}})); }), "InternalError");

    CDocumentModelContext context = MakeTestContext();
    context.SetRegion(Image::CreateRegion({0, 0, 61, 10}));
    EXPECT_EQ(ThrownError([&] { StartScript({{500}}, context); }), "InternalError");
}

TEST(DocumentModelGenerator, TheHostCancelsUnderItsOwnMemoryManager)
{
    // Taken before the guard, which switches to the library's manager. The callback has to run
    // under this one.
    const Vtl::IMemoryManager* const hostManager = Vtl::CMemoryManagerSwitcher::CurrentManager();
    const LibraryEntryGuard guard;
    const Vtl::IMemoryManager* const libraryManager = Vtl::CMemoryManagerSwitcher::CurrentManager();
    const Vtl::CPtr<CCallback> callback = new CCallback;
    CDocumentModelContext context = MakeTestContext();
    context.ProgressCallback = callback;
    const auto generator = StartScript({{900, 900}, {800, 800}}, context);

    EXPECT_NE(generator->GetNextInstance(anyQuality), nullptr);
    callback->IsCancelled = true;
    EXPECT_EQ(ThrownError([&] { generator->GetNextInstance(anyQuality); }), "AnalysisCancelException");
    // The stop came before the second step was computed.
    EXPECT_EQ(generator->StepCount, 1u);
    EXPECT_EQ(callback->Manager, hostManager);
    // The switch to the host's manager must be undone even when the exception leaves the call.
    EXPECT_EQ(Vtl::CMemoryManagerSwitcher::CurrentManager(), libraryManager);
}

TEST(GeneratorCache, AnEqualGeneratorReplaysInstancesBoundsAndStopAnswers)
{
    const CCacheScope cache;
    const CDocumentModelContext context = MakeTestContext();
    const CScript script = {{1000, 900}, {800, 700, true}, {600, 500}};
    const auto owner = StartScript(script, context), twin = StartScript(script, context);
    const auto play = [](CDocumentModelGenerator& generator) {
        std::vector<std::tuple<int, int, bool>> states;
        while (const auto instance = generator.GetNextInstance(anyQuality))
            states.emplace_back(
                instance->GetId(), generator.GetQualityUpperBound().Value(), generator.ShouldStopOthers());
        return states;
    };
    const auto states = play(*owner);
    const int id = std::get<0>(states.at(0));
    // Bound and stop answer are those of the step to come: after the 900 they are the second
    // step's 800 and true, after the last instance 0 and false.
    EXPECT_EQ(states, (decltype(states){{id, 800, true}, {id + 1, 600, false}, {id + 2, 0, false}}));
    // The owner is exhausted by now, but the twin's bound follows its own place in the replay,
    // which is still the start.
    EXPECT_EQ(twin->GetQualityUpperBound(), 1000);
    EXPECT_EQ(play(*twin), states);
    EXPECT_EQ(twin->StepCount, 0u);
}

TEST(GeneratorCache, TheOwnerComputesForWhoRunsAheadAndLosesNothingByIt)
{
    const CCacheScope cache;
    const CDocumentModelContext context = MakeTestContext();
    const CScript script = {{1000, 900}, {850}, {800, 700}};
    const auto owner = StartScript(script, context), twin = StartScript(script, context);

    // The twin has the owner make its first step, yet this request yields nothing itself; the 900
    // comes with the next one.
    EXPECT_EQ(twin->GetNextInstance(anyQuality), nullptr);
    EXPECT_EQ(owner->StepCount, 1u);
    EXPECT_EQ(Drain(*twin), (std::vector{900, 700}));
    EXPECT_EQ(Drain(*owner), (std::vector{900, 700})); // though it is exhausted
    EXPECT_EQ(twin->StepCount, 0u);
}

TEST(GeneratorCache, OtherClassesModelsAndContextsShareNothing)
{
    // Behaves just like its base, so only the class can keep it from sharing.
    struct COtherGenerator : CScriptedGenerator {
        using CScriptedGenerator::CScriptedGenerator;
    };
    const CCacheScope cache;
    const CDocumentModelContext context = MakeTestContext();
    CDocumentModelContext otherModels = context, otherRegion = context;
    otherModels.EnabledModels = DMK_CjkModel;
    otherRegion.SetRegion(Image::CreateRegion({0, 0, 30, 10}));
    // Fills a slot with the 900 that the three generators below must not get.
    StartScript({{900, 900}}, context);

    const Vtl::CPtr<COtherGenerator> otherClass = new COtherGenerator({{100, 100}});
    otherClass->Initialize(context);
    EXPECT_EQ(Drain(*otherClass), std::vector{100});
    EXPECT_EQ(Drain(*StartScript({{200, 200}}, otherModels)), std::vector{200});
    EXPECT_EQ(Drain(*StartScript({{300, 300}}, otherRegion)), std::vector{300});
    // Scripts aren't compared: class, context and models are equal, so the 900 is replayed and the
    // 400 doesn't appear.
    EXPECT_EQ(Drain(*StartScript({{400, 400}}, context)), std::vector{900}); // whose creator has let go of it
}

TEST(GeneratorCache, KeepsNothingBeyondItsEndAndSurvivorsGoOnAlone)
{
    const CDocumentModelContext context = MakeTestContext();
    Vtl::CPtr<CScriptedGenerator> survivor;
    Vtl::CPtr<CDocumentModelInstance> instance;
    {
        const CCacheScope cache;
        survivor = StartScript({{900, 900}, {800, 800}}, context);
        instance = survivor->GetNextInstance(anyQuality);
    }
    // The slot had held both the generator and its instance; with the cache gone, only the test's
    // own pointers are left.
    EXPECT_EQ(survivor->RefCount(), 1);
    EXPECT_EQ(instance->RefCount(), 1);

    const CCacheScope nextCache;
    // An equal context, but a new cache: nothing of the old 900 comes back.
    EXPECT_EQ(Drain(*StartScript({{300, 300}, {200, 200}}, context)), (std::vector{300, 200}));
    // Its slot has gone with the first cache, so it computes its second step itself.
    EXPECT_EQ(Drain(*survivor), std::vector{800});
    // The check fails before anything is replaced, so nextCache still finds its cache to destroy.
    EXPECT_EQ(ThrownError(CDocumentModelGeneratorCache::CreateModuleCache), "InternalError");
}
