/*
 * Checks in which order a contest of generators asks its children, whom it passes over, and how
 * the collected instances come out. CContest names scripted children by letters and lets them
 * share one log, so a run leaves both a string of who was asked and a list of qualities. Stops and
 * waits are set up before Run, which initializes the contest and drains it.
 */
#include "Models/OrDocumentModelGenerator.h"
#include "Models/Test/ScriptedGenerator.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// The cast is unchecked: it holds because Add puts nothing but scripted generators into the
// contest.
char nameOf(const CDocumentModelGenerator& child)
{
    return static_cast<const CScriptedGenerator&>(child).Name;
}

// Its children are called a, b, c ...
class CContest : public COrDocumentModelGenerator {
public:
    using COrDocumentModelGenerator::AddWaits;
    using COrDocumentModelGenerator::RemoveWaits;
    using COrDocumentModelGenerator::StopChild;
    using COrDocumentModelGenerator::StopChildren;

    explicit CContest(const std::vector<CScript>& scripts)
    {
        for (const CScript& script : scripts)
            Add(script);
    }
    void Add(const CScript& script)
    {
        // The letter is the child's index counted from 'a', and Child turns it back into the
        // index. The children write through the address of Log, so the contest must stay where it
        // is.
        AddChild(new CScriptedGenerator(script, char('a' + GetChildren().Size()), &Log));
    }
    const CDocumentModelGenerator& Child(char name) const { return *GetChildren()[name - 'a']; }

    std::vector<int> Run(CAnalysisFlags flags = {})
    {
        CDocumentModelContext testContext = MakeTestContext();
        testContext.AnalysisFlags = flags;
        Initialize(testContext);
        return Drain(*this);
    }

    std::string Log;   // who was asked
    char Yielding = 0; // this child lets its equals go first

private:
    bool HasPrecedence(const CDocumentModelGenerator& first, const CDocumentModelGenerator&) const override
    {
        return nameOf(first) != Yielding;
    }
};

}

TEST(OrDocumentModelGenerator, AsksTheMostPromisingChildUntilNoneCanCompete)
{
    // In the 7/8 case 800 sets the level at 700: c, bound by 700, is asked, but b with 699 is not,
    // even while the 100 is handed out. In the late case 900 sets it at 787, so the step bound by
    // 700 stays unplayed.
    const struct {
        const char* What;
        std::vector<CScript> Children;
        CAnalysisFlags Flags;
        const char* Asked;
        std::vector<int> Qualities;
    } cases[] = {
        {"no children", {}, {}, "", {}},
        {"no proposals", {{{900}}, {{1000}}}, {}, "ba", {}},
        {"the order follows the bounds", {{{1000}, {400, 400}}, {{800}, {600, 200}}}, {}, "abba", {400, 200}},
        {"7/8 of the best must be reached", {{{800, 800}}, {{699, 699}}, {{700, 100}}}, {}, "ac", {800, 100}},
        {"the best may come late", {{{1024, 300}, {900, 900}, {700, 700}}}, {}, "aa", {900, 300}},
        {"bounds that round alike are equal", {{{998, 10}}, {{1001, 20}}}, {}, "ab", {20, 10}},
        {"greedy at 513", {{{1000, 513}, {1000, 1000}}, {{900, 900}}}, AF_GreedyModelAnalysis, "a", {513}},
        {"not greedy at 512", {{{1000, 512}}, {{900, 900}}}, AF_GreedyModelAnalysis, "ab", {900, 512}},
    };
    for (const auto& [what, children, flags, asked, qualities] : cases) {
        SCOPED_TRACE(what);
        CContest contest(children);
        EXPECT_EQ(contest.Run(flags), qualities);
        EXPECT_EQ(contest.Log, asked);
    }
}

TEST(OrDocumentModelGenerator, OfEqualInstancesTheLaterComesWithTheRequestThatEndsTheCollecting)
{
    // The first request gets 500 from a, but b with its bound of 800 could still reach 437, so
    // nothing is handed out yet. The second asks b and leaves the 500 of a waiting.
    CContest contest({{{900, 500}}, {{800, 500}}});
    contest.Initialize(MakeTestContext());
    EXPECT_EQ(contest.GetNextInstance(CQuality::WorstQuality), nullptr);
    EXPECT_EQ(contest.GetBestCollectedQuality(), 437); // 7/8 of 500
    EXPECT_EQ(contest.GetNextInstance(CQuality::WorstQuality)->GetGeneratorId(), contest.Child('b').GetId());
    EXPECT_EQ(contest.GetQualityUpperBound(), 500);
}

TEST(OrDocumentModelGenerator, PrecedenceCountsOnlyAmongEquals)
{
    CContest contest({{{900}}, {{900}}, {{900}}, {{800}}});
    contest.Yielding = 'a';
    contest.Run();
    EXPECT_EQ(contest.Log, "bcad");
}

TEST(OrDocumentModelGenerator, StoppedChildrenAreNotAskedAndWaitingOnesLater)
{
    // Static, so that the steering lambdas can use it without a capture and still convert to plain
    // function pointers.
    static const auto isB = [](const CDocumentModelGenerator& child) { return nameOf(child) == 'b'; };
    const struct {
        const char* What;
        void (*Steer)(CContest&);
        const char* Asked;
    } cases[] = {
        {"left alone", [](CContest&) {}, "abcc"},
        {"one stopped", [](CContest& c) { c.StopChild(c.Child('a')); }, "bcc"},
        {"all others stopped", [](CContest& c) { c.StopChildren(c.Child('b')); }, "b"},
        {"stopped by a rule, and who comes later",
            [](CContest& c) {
                c.StopChildren(c.Child('c'), isB);
                c.Add({{1024, 1024}});
            },
            "acc"},
        {"all wait until it falls below the level", [](CContest& c) { c.AddWaits(c.Child('c')); }, "ccab"},
        {"one waits no longer",
            [](CContest& c) {
                c.AddWaits(c.Child('c'));
                c.RemoveWaits(c.Child('c'), isB);
            },
            "bcca"},
        {"nobody waits for a stopped child",
            [](CContest& c) {
                c.AddWaits(c.Child('c'));
                c.StopChild(c.Child('c'));
            },
            "ab"},
    };
    for (const auto& [what, steer, asked] : cases) {
        // Left alone, c yields 400 in its second step, which sets the level at 350 and leaves its
        // last step, bound by 300, unplayed. Those that wait for c get their turn at that same
        // point.
        CContest contest({{{1000, 100}}, {{900, 100}}, {{800}, {700, 400}, {300, 300}}});
        steer(contest);
        contest.Run();
        EXPECT_EQ(contest.Log, asked) << what;
    }
}

TEST(OrDocumentModelGenerator, InsertingDemotesAllThatLookBetterThanTheirSuccessors)
{
    const auto generator = StartScript({{1024}});
    CDocumentModelInstances ordered;
    // 600 comes last, so 900 is pushed below it to 522, and 800 below that to 403; 200 already
    // lies lower and keeps its quality.
    for (const int quality : {200, 800, 900, 600})
        InsertInstance(ordered, new CScriptedInstance(*generator, quality), ordered.Size());

    std::vector<int> combined;
    for (const auto& instance : ordered)
        combined.push_back(instance->GetCombinedQuality().Value());
    EXPECT_EQ(combined, (std::vector{200, 403, 522, 600})); // 800 * 517 / 1024, 900 * 595 / 1024
}
