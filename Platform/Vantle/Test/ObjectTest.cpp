/*
 * Checks reference counting through CPtr and the functions that copy and compare objects. A CPtr
 * adds a reference when it takes an object and deletes the object with the last one; the count
 * belongs to the object and is never copied with its value. CFastNode counts its living instances
 * to show when deletion happens, while CNumber has the Serialize and CopyFrom that copying and
 * comparing need.
 */
#include "Platform/Vantle/Object.h"

#include "Platform/Vantle/Archive.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <unordered_set>

using namespace Vtl;

namespace {

// IObject is a virtual base, so getting from it back to a CNumber takes a cast at run time.
struct INumber : virtual IObject {
    int value = 0;
};

struct CNumber : INumber {
    explicit CNumber(int number = 0) { value = number; }
    void Serialize(CArchive& archive) override
    {
        if (archive.IsStoring())
            archive << value;
        else
            archive >> value;
    }
    // The cast turns an object of another type into an internal error before anything is assigned.
    void CopyFrom(const IObject& other) override { *this = *CheckedCast<CNumber>(&other); }
};

struct CFastNode : CFastObject {
    static inline int alive = 0;
    CFastNode() { ++alive; }
    ~CFastNode() override { --alive; }
    CPtr<CFastNode> next;
};

}

TEST(Ptr, TheLastReferenceDeletesTheObject)
{
    CPtr<CFastNode> first = new CFastNode;
    first->next = new CFastNode;
    CPtr<CFastNode> second = first->next;
    // One reference is held by first->next, the other by second.
    EXPECT_EQ(second->RefCount(), 2);

    first = first->next; // the only reference to the new value goes with the old one
    // The first node is gone, and the remaining one is held by first and second.
    EXPECT_EQ(CFastNode::alive, 1);
    EXPECT_EQ(first, second);

    CPtr<CFastNode> moved = std::move(first);
    EXPECT_EQ(first, nullptr);
    // Moving hands the reference over, so the count stays at 2 and the source is null.
    EXPECT_EQ(moved->RefCount(), 2);

    moved = nullptr;
    second = nullptr;
    EXPECT_EQ(CFastNode::alive, 0);
}

TEST(Ptr, CopiesOfObjectsCountForThemselves)
{
    const CPtr<CNumber> original = new CNumber(5);
    const CPtr<CNumber> copy = new CNumber(*original);
    // The new object starts its own count. If it took over the original's, it would never be
    // deleted at the right time.
    EXPECT_EQ(copy->RefCount(), 1);
    *copy = *original;
    EXPECT_EQ(copy->RefCount(), 1);
}

TEST(Ptr, NullAndForeignObjectsAreInternalErrors)
{
    const CPtr<CNumber> null;
    const CPtrOwner<CNumber> nullOwner;
    struct COther : virtual IObject {};
    // Shares nothing but IObject with CNumber, so the checked cast must fail though the pointer
    // isn't null.
    const CPtr<IObject> other = new COther;
    const std::function<void()> actions[] = {
        [&] { null->value = 1; },
        [&] { nullOwner->value = 1; },
        [&] { CheckedCast<CNumber>(null); },
        [&] { CheckedCast<CNumber>(other); },
    };
    for (const auto& action : actions)
        EXPECT_EQ(ThrownError(action), "InternalError");
}

TEST(Ptr, HashesByAddress)
{
    const CPtr<CNumber> a = new CNumber(1), b = new CNumber(1);
    // Both numbers hold 1 but are different objects. Only the second a is a duplicate, which
    // leaves two elements.
    const std::unordered_set<CPtr<CNumber>> set = {a, b, a};
    EXPECT_EQ(set.size(), 2u);
}

TEST(Object, AWeakIncrementDoesNotReviveADyingObject)
{
    static bool isRevived;
    struct CDying : IObject {
        // The count has reached zero by the time the destructor runs, so the increment must refuse
        // and return false.
        ~CDying() override { isRevived = CallInterlockedWeakIncrement(*this); }
    };
    CPtr<CDying> object = new CDying;
    EXPECT_TRUE(CallInterlockedWeakIncrement(*object));
    EXPECT_EQ(object->RefCount(), 2);
    // Gives back the reference that the successful increment added, from 2 to 1, so that the next
    // line destroys the object.
    object->Release();
    object = nullptr;
    EXPECT_FALSE(isRevived);
}

TEST(Object, CopyAndCompare)
{
    const CPtr<CNumber> from = new CNumber(5), to = new CNumber(6);
    // Compares what Serialize writes, here the values 5 and 6.
    EXPECT_FALSE(IsEqualBySerialization(*from, *to));
    CopyObject(*from, *to);
    EXPECT_EQ(to->value, 5);
    EXPECT_TRUE(IsEqualBySerialization(*from, *to));

    const CPtr<IObject> plain = new IObject;
    // The source is no CNumber, so the cast in CopyFrom refuses it. In the next line it is the
    // target, a bare IObject, that can't be copied to.
    EXPECT_EQ(ThrownError([&] { CopyObject(*plain, *to); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { CopyObject(*from, *plain); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { IsEqualBySerialization(*plain, *plain); }), "InternalError");
}
