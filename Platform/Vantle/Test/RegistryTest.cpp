/*
 * Follows classes registered by name through their life: a registrar object makes a name known,
 * CreateObject finds the class by it, and the end of the registrar takes the name back. A
 * shared-instance registrar hands out the same object while somebody holds it. CShared counts its
 * own lives in static atomics, which outlast a single test.
 */
#include "Platform/Vantle/Registry.h"

#include "Platform/Vantle/Module.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

using namespace Vtl;

namespace {

struct CFirst : IObject {};
struct CSecond : IObject {};

// Counts what lives, and how often there was more than one.
struct CShared : IObject {
    static inline std::atomic<int> alive = 0, made = 0, crowded = 0;
    CShared()
    {
        ++made;
        // The result of the increment itself is compared, as a separate read could miss an overlap
        // or see one that another thread has already counted.
        if (++alive > 1)
            ++crowded;
    }
    ~CShared() override
    {
        std::this_thread::yield(); // gives others the time to come too early
        --alive;
    }
};

}

TEST(Registry, NamesLiveAsLongAsTheirRegistrar)
{
    {
        const CClassRegistrar<CFirst> registrar(u"Test.Class");
        EXPECT_TRUE(IsRegisteredClassName(u"Test.Class"));
        // Both objects are held while they are compared, so a reused address can't make them look
        // equal.
        EXPECT_NE(CreateObject<CFirst>(u"Test.Class"), CreateObject<CFirst>(u"Test.Class"));
        EXPECT_EQ(ThrownError([] { CreateObject<CSecond>(u"Test.Class"); }), "InternalError");
    }
    EXPECT_FALSE(IsRegisteredClassName(u"Test.Class"));
    EXPECT_EQ(ThrownError([] { DoCreateObject(u"Test.Class"); }), "ERR_UNKNOWN_CLASS");
}

TEST(Registry, ATakenNameKeepsItsClass)
{
    const CClassRegistrar<CFirst> first(u"Test.Class");
    EXPECT_FALSE(HasStaticPartError());
    {
        const CClassRegistrar<CSecond> second(u"Test.Class");
        EXPECT_TRUE(HasStaticPartError());
    }
    // This would throw, and so fail the test, if the second registrar had replaced the class or
    // taken the name away when it ended.
    CreateObject<CFirst>(u"Test.Class");
}

TEST(Registry, ASharedInstanceLivesWhileItIsHeld)
{
    const CSharedInstanceClassRegistrar<CShared> registrar(u"Test.Shared");
    CPtr<CShared> first = CreateObject<CShared>(u"Test.Shared");
    // The registry holds no counted reference of its own, or the release below couldn't destroy
    // the object.
    EXPECT_EQ(first->RefCount(), 1);
    EXPECT_EQ(first, CreateObject<CShared>(u"Test.Shared"));
    first = nullptr;
    EXPECT_EQ(CShared::alive, 0);
    EXPECT_EQ(CreateObject<CShared>(u"Test.Shared")->RefCount(), 1);
}

TEST(Registry, ThreadsNeverSeeTwoSharedInstances)
{
    const CSharedInstanceClassRegistrar<CShared> registrar(u"Test.Shared");
    // ASharedInstanceLivesWhileItIsHeld makes two instances, enough to satisfy the check for more
    // than one without any thread.
    CShared::made = 0;
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i) {
        threads.emplace_back([] {
            for (int round = 0; round < 20000; ++round)
                CreateObject<CShared>(u"Test.Shared");
        });
    }
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_GT(CShared::made, 1); // else the last release never met a creation
    EXPECT_EQ(CShared::crowded, 0);
    EXPECT_EQ(CShared::alive, 0);
}

TEST(Registry, AFailedSharedInstanceLeavesTheWayFree)
{
    // Static, because a local class can't use the automatic variables of its function.
    static bool shallFail;
    struct CFailing : IObject {
        CFailing() { CheckInternal(!shallFail); }
    };
    const CSharedInstanceClassRegistrar<CFailing> registrar(u"Test.Failing");
    shallFail = true;
    EXPECT_EQ(ThrownError([] { DoCreateObject(u"Test.Failing"); }), "InternalError");
    shallFail = false;
    std::thread([] { EXPECT_NE(DoCreateObject(u"Test.Failing"), nullptr); }).join(); // not if a lock were still held
}
