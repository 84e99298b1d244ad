/*
 * Checks the entry object from which a host gets its sessions: refusal of bad arguments, settings,
 * sharing of sessions, use from several threads, and who owns which memory. Memory tests make a
 * CCountingManager current with a switcher for a scope, let the library create objects there, and
 * then ask the manager what it holds and what is left. Other tests release or change the host's
 * objects while a session is alive and compare its layout with one taken beforehand. The test of
 * settings runs in a child process, since it changes the state of the process.
 */
#include "Entry/Test/HostSide.h"

#include "Platform/Tools/SelfRegister.h"
#include "Platform/Vantle/Setup.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>
#include <malloc.h>
#include <thread>

using namespace Velmora;
using namespace Test;

namespace {

// Passes requests on to the standard new and delete resource and remembers the live blocks, so a
// test can ask how many are left and whether an object lies in one of them. The list has no lock,
// so one thread at a time may use a manager.
class CCountingManager : public Vtl::IMemoryManager {
public:
    int GetBlocksCount() const { return static_cast<int>(blocks.size()); }
    // Looks for the address anywhere inside a block, since an object need not begin where its
    // block does. A block of 64 bytes at 1000 holds 1000 to 1063. std::less gives an order even
    // between pointers into different blocks, where the plain operators promise none. A null
    // pointer lies in no block, so a missing object fails the check too.
    bool Holds(const void* object) const
    {
        const auto address = static_cast<const char*>(object);
        return std::ranges::any_of(blocks, [&](std::span<const char> block) {
            return std::less_equal()(block.data(), address) && std::less()(address, block.data() + block.size());
        });
    }

private:
    void* do_allocate(std::size_t size, std::size_t alignment) override
    {
        void* const block = std::pmr::new_delete_resource()->allocate(size, alignment);
        blocks.emplace_back(static_cast<const char*>(block), size);
        return block;
    }
    // The start is enough to find the entry, since no two live blocks share one.
    void do_deallocate(void* block, std::size_t size, std::size_t alignment) override
    {
        std::erase_if(blocks, [&](std::span<const char> other) { return other.data() == block; });
        std::pmr::new_delete_resource()->deallocate(block, size, alignment);
    }
    // Equal means the same object: a block has to go back to the manager whose list it is in.
    bool do_is_equal(const Vtl::IMemoryManager& other) const noexcept override { return this == &other; }

    std::vector<std::span<const char>> blocks;
};

// Goes down the tree and checks each block with its region, and for text also the language and
// orientation objects, which are allocated separately. GetBlocks may give null, and the descent
// ends there.
void expectHeldBy(const CCountingManager& manager, Corvaine::IBlock& block)
{
    EXPECT_TRUE(manager.Holds(&block));
    EXPECT_TRUE(manager.Holds(block.Region));
    if (const auto text = dynamic_cast<Corvaine::ITextBlock*>(&block)) {
        EXPECT_TRUE(manager.Holds(text->LanguageInfo));
        EXPECT_TRUE(manager.Holds(text->TextOrientation));
    }
    if (const auto children = block.GetBlocks()) {
        for (Corvaine::IBlock* child : *children)
            expectHeldBy(manager, *child);
    }
}

// "Interface.Operation(number)" of the bad argument that the call reports.
std::string reportedArgument(const std::function<void()>& call)
{
    try {
        // Reaching the return means that nothing was thrown. "accepted" matches no expected text,
        // so such a call fails the comparison.
        call();
        return "accepted";
    } catch (Vtl::CException* e) {
        // The exception is thrown as a pointer, so whoever catches it has to delete it; the
        // unique_ptr does so even though the function returns from here.
        const std::unique_ptr<Vtl::CException> exception(e);
        EXPECT_EQ(e->Name, u"ERR_VM__SEGMENTATION__BAD_PARAM_CALL");
        return Vtl::ToUtf8(e->Texts[0]) + "." + Vtl::ToUtf8(e->Texts[1]) + "(" + Vtl::ToUtf8(e->Texts[2]) + ")";
    }
}

}

// Numbers count the parameters from 0. A params object with contents that are refused is reported
// under the same number as a null one.
TEST(Segmentation, NamesTheFirstBadArgument)
{
    const struct {
        std::string Number;
        std::function<void(CArguments&)> Spoil;
    } cases[] = {
        {"0",
            [](CArguments& arguments) {
                // Two arguments are bad here, and the expected 0 shows that the check stops at the
                // first.
                arguments.Page = nullptr;
                arguments.Recognizer = nullptr;
            }},
        {"1", [](CArguments& arguments) { arguments.Recognizer = nullptr; }},
        {"2", [](CArguments& arguments) { arguments.PageParams = nullptr; }},
        {"2", [](CArguments& arguments) { arguments.PageParams->SetAnalysisMode(5); }},
        {"3", [](CArguments& arguments) { arguments.TableParams = nullptr; }},
        {"3",
            [](CArguments& arguments) {
                // SingleLine alone is accepted, as ReusesALiveSessionWithEqualArguments shows;
                // together with the option that prohibits its model it is refused.
                arguments.TableParams->Set(TTableOption::SingleLine, true);
                arguments.TableParams->Set(TTableOption::ProhibitSingleLineModel, true);
            }},
    };
    for (const auto& [number, spoil] : cases) {
        CArguments arguments;
        spoil(arguments);
        EXPECT_EQ(reportedArgument([&] { arguments.CreateSession(); }),
            "ISegmentation.CreateSegmentationSession(" + number + ")");
    }
}

TEST(Segmentation, OtherOperationsNameWhatIsMissing)
{
    EXPECT_EQ(reportedArgument([] { GetSegmentation()->ApplySettingsToPageAnalysisParams(nullptr); }),
        "ISegmentation.ApplySettingsToPageAnalysisParams(0)");
    EXPECT_EQ(reportedArgument([] { GetSegmentation()->ApplySettingsToTableAnalysisParams(nullptr); }),
        "ISegmentation.ApplySettingsToTableAnalysisParams(0)");

    const auto session = CArguments().CreateSession();
    // All four are null, yet the reported one is 2, the layout: a null region and a null excluded
    // region are allowed.
    EXPECT_EQ(reportedArgument([&] { session->AnalyzeRegion(nullptr, nullptr, nullptr, nullptr); }),
        "ISegmentationSession.AnalyzeRegion(2)");
    EXPECT_EQ(
        reportedArgument([&] { session->AnalyzeTable(nullptr, nullptr); }), "ISegmentationSession.AnalyzeTable(0)");
    EXPECT_EQ(reportedArgument([&] { session->AnalyzeTable(new Corvaine::ITableBlock, nullptr); }),
        "ISegmentationSession.AnalyzeTable(0)")
        << "It has no region";
    EXPECT_EQ(reportedArgument([&] { session->FindShadows(nullptr); }), "ISegmentationSession.FindShadows(0)");
}

// Settings are read once a process, so this runs in a new one.
TEST(Segmentation, AppliesSettingsToCopies)
{
    // Both sides are checked: the returned objects have the options from the settings, and the
    // given ones are still without them.
    const auto areOnlyCopiesChanged = [] {
        Vtl::CSetup::SetString(u"Velmora.Segmentation\\PageAnalysisParams", u"Final.ProhibitTableDetection", u"True");
        Vtl::CSetup::SetString(u"Velmora.Segmentation\\TableAnalysisParams", u"Final.SingleLine", u"True");
        const CArguments given;
        const auto page = GetSegmentation()->ApplySettingsToPageAnalysisParams(given.PageParams);
        const auto table = GetSegmentation()->ApplySettingsToTableAnalysisParams(given.TableParams);
        return page->Has(TPageOption::ProhibitTableDetection) && table->Has(TTableOption::SingleLine) &&
               !given.PageParams->Has(TPageOption::ProhibitTableDetection) &&
               !given.TableParams->Has(TTableOption::SingleLine);
    };
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // Exit code 1 stands for true here; the child starts from a new program run, so nothing has
    // read the settings before it stores them.
    EXPECT_EXIT(std::_Exit(areOnlyCopiesChanged()), testing::ExitedWithCode(true), "");
}

TEST(Segmentation, IdsStartAnewWithANewEntryObjectButNeverDuringAnAnalysis)
{
    static Quillon::CSelfRegisterListNode ids;
    // Moves the numbering on, so that the 0 expected below can only come from a new start.
    ids.GenerateId();
    auto session = CArguments().CreateSession();
    EXPECT_EQ(ids.GenerateId(), 0);

    const Vtl::CPtr<CCallback> callback = new CCallback;
    // Drops the host's last pointer to the session in the middle of its own analysis and then asks
    // for the entry object. The analysis has to keep alive what it still needs.
    callback->Answer = [&](int) {
        session = nullptr;
        GetSegmentation();
        return true;
    };
    EXPECT_EQ(KindsOf(*Analyze(*session, callback)), "text text box rule");
    // Goes on from the 0 above. Another 0 would mean that GetSegmentation had started the ids anew
    // during the analysis.
    EXPECT_EQ(ids.GenerateId(), 1);
}

TEST(Segmentation, ReusesALiveSessionWithEqualArguments)
{
    const auto segmentation = GetSegmentation();
    EXPECT_EQ(segmentation, GetSegmentation()) << "One object a process";
    const CArguments arguments;
    // Has to stay alive for the whole test, since it is a live session that gets reused.
    const auto session = arguments.CreateSession();

    const std::function<void(CArguments&)> changes[] = {
        [](CArguments& other) { other.Page = CArguments().Page; },
        [](CArguments& other) { other.Recognizer = new Corvaine::IRecognizer; },
        [](CArguments& other) { other.PageParams->SetAnalysisMode(AM_Greedy); },
        [](CArguments& other) { other.TableParams->Set(TTableOption::SingleLine, true); },
    };
    for (const auto& change : changes) {
        // Page and recognizer are the same objects, but the parameter objects are new ones with
        // equal values. So parameters are compared by content, while another page object, even
        // from the same default arguments, leads to another session.
        CArguments other{.Page = arguments.Page, .Recognizer = arguments.Recognizer};
        EXPECT_EQ(other.CreateSession(), session);
        change(other);
        EXPECT_NE(other.CreateSession(), session) << "Change " << &change - changes;
    }
}

TEST(Segmentation, ManyThreadsMayAnalyseAndShareSessions)
{
    const CArguments shared;
    const std::string expected = Describe(*Analyze(*shared.CreateSession()));
    // The threads just add up right results, and the check is made once, after join. Two analyses
    // in each of 25 rounds on 4 threads make 200.
    std::atomic<int> rightCount = 0;
    constexpr int threadsCount = 4, roundsCount = 25;
    std::vector<std::thread> threads;
    for (int i = 0; i < threadsCount; ++i) {
        threads.emplace_back([&] {
            for (int round = 0; round < roundsCount; ++round) {
                const CArguments own;
                // The first analysis uses arguments of this round alone; the second uses arguments
                // common to all threads, which may therefore get the same session at the same
                // time.
                rightCount += Describe(*Analyze(*own.CreateSession())) == expected;
                rightCount += Describe(*Analyze(*shared.CreateSession())) == expected;
            }
        });
    }
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_EQ(rightCount, 2 * threadsCount * roundsCount);
}

// Equal arguments are not enough for reuse: the current memory manager has to be the same as well.
// Otherwise a host would get a session whose memory belongs to another host's manager.
TEST(Segmentation, KeepsASessionFromHostsWithAnotherManager)
{
    const CArguments arguments;
    // Declared before the session, so it is destroyed after it and can still take its blocks back.
    CCountingManager manager;
    const auto createUnderManager = [&] {
        const Vtl::CMemoryManagerSwitcher switcher(&manager);
        return arguments.CreateSession();
    };
    const auto session = createUnderManager();
    EXPECT_EQ(createUnderManager(), session);
    EXPECT_NE(arguments.CreateSession(), session);
}

TEST(Segmentation, ASessionKeepsTheParametersThatItWasMadeWith)
{
    const CArguments arguments;
    const auto session = arguments.CreateSession();
    const std::string expected = Describe(*Analyze(*session));
    // Changes the object that the session was created with. A new request sees the change and gets
    // another session, while the old one goes on with its own copy of the values.
    arguments.PageParams->Set(TPageOption::ProhibitSeparatorDetection, true);
    EXPECT_NE(arguments.CreateSession(), session);
    arguments.PageParams->SetMixedDirectionTextMode(MDTM_Unknown); // invalid
    EXPECT_EQ(Describe(*Analyze(*session)), expected);
}

TEST(Segmentation, TheHostReleasesItsObjectsInAnyOrder)
{
    const std::string expected = Describe(*Analyze(*CArguments().CreateSession()));
    // Has to start sorted: next_permutation then passes through all 24 orders and reports found as
    // false when it is back at the first.
    int order[] = {0, 1, 2, 3};
    do {
        auto segmentation = GetSegmentation();
        std::optional<CArguments> arguments(std::in_place);
        auto session = arguments->CreateSession();
        auto layout = Analyze(*session);
        const std::function<void()> releases[] = {[&] { segmentation = nullptr; }, [&] { arguments.reset(); },
            [&] { session = nullptr; }, [&] { layout = nullptr; }};
        for (const int next : order) {
            releases[next]();
            // After each release, what is left must still work. In the order 1, 0, 2, 3 the
            // session analyses without the arguments and then also without the entry object; the
            // layout outlives them all.
            EXPECT_TRUE(!session || Describe(*Analyze(*session)) == expected);
            EXPECT_TRUE(!layout || Describe(*layout) == expected);
        }
    } while (std::ranges::next_permutation(order).found);
}

TEST(Segmentation, MakesWhatTheHostKeepsUnderItsManagerAndNothingElse)
{
    // Made before the switch, so the page does not belong to the manager under test and lives on
    // after the scope.
    const CArguments arguments;
    CCountingManager manager;
    {
        // First in the scope, so it is destroyed last: the objects below are released while their
        // manager is still the current one.
        const Vtl::CMemoryManagerSwitcher switcher(&manager);
        const auto segmentation = GetSegmentation();
        EXPECT_TRUE(manager.Holds(segmentation->CreatePageAnalysisParams()));
        EXPECT_TRUE(manager.Holds(segmentation->ApplySettingsToTableAnalysisParams(arguments.TableParams)));
        const auto session = arguments.CreateSession();
        EXPECT_TRUE(manager.Holds(session));

        const Vtl::CPtr<Corvaine::IShadowReceiver> receiver = new Corvaine::IShadowReceiver;
        session->FindShadows(receiver);
        EXPECT_TRUE(manager.Holds(receiver->Region));
        expectHeldBy(manager, *Analyze(*session)->GetRoot());
        // The library may switch managers while it works, but has to put the host's one back
        // before it returns.
        EXPECT_EQ(Vtl::CMemoryManagerSwitcher::CurrentManager(), &manager);
    }
    EXPECT_EQ(manager.GetBlocksCount(), 0) << "The page, which lives on, has nothing of this manager";
}

TEST(Segmentation, RepeatedAnalysesLeaveNothingBehind)
{
    const CArguments arguments;
    const auto outside = Image::CreateRegion({1000, 1000, 1100, 1100});
    const Vtl::CPtr<CCallback> canceller = new CCallback;
    canceller->Answer = [](int question) { return question % 2 == 0; };
    CCountingManager manager;
    // Each round has a run that completes, one with a callback that refuses odd questions, and one
    // that ends in an error, so all three ways out are watched for leaks.
    const auto run = [&](int count) {
        const Vtl::CMemoryManagerSwitcher switcher(&manager);
        for (int i = 0; i < count; ++i) {
            const auto session = arguments.CreateSession();
            Analyze(*session);
            Analyze(*session, canceller);
            ThrownError([&] { session->AnalyzeRegion(outside, nullptr, CreateLayout(), nullptr); });
        }
        // Bytes in use in the whole malloc heap, so memory is seen even if it did not come from
        // the counting manager. It is made signed because the difference of two readings may be
        // negative.
        return static_cast<long long>(mallinfo2().uordblks);
    };
    const long long settled = run(100); // pages index their objects at the first questions
    // A leak of one smallest block a round would add 1000 * 32 = 32000 bytes. The limit is half of
    // that, 16000, which leaves room for small changes in the heap but not for such a leak.
    constexpr int count = 1000, smallestBlockSize = 32;
    EXPECT_LT(run(count) - settled, count * smallestBlockSize / 2);
    EXPECT_EQ(manager.GetBlocksCount(), 0);
    // One reference, the one in arguments, means that no session or cache still holds the page;
    // the same goes for the callback.
    EXPECT_EQ(arguments.Page->RefCount(), 1);
    EXPECT_EQ(canceller->RefCount(), 1);
}
