/*
 * Checks the list of counters, the ids they give and the map of keyed values. Both list and map
 * belong to the whole process, so the tests look at what their own objects add and take away
 * again.
 */
#include "Platform/Tools/SelfRegister.h"

#include <gtest/gtest.h>

#include <climits>
#include <optional>
#include <string>

using Quillon::CSelfRegisterListNode;
using CEntry = Quillon::CSelfRegisterMapItem<int, std::string>;

template<>
std::map<int, const std::string*>& CEntry::GetMap()
{
    static std::map<int, const std::string*> map;
    return map;
}

TEST(SelfRegister, CountersLeaveTheListInAnyOrder)
{
    // Other counters may already be in the list, so its old head marks the end of this test's
    // part.
    CSelfRegisterListNode* const before = CSelfRegisterListNode::First();
    std::optional<CSelfRegisterListNode> a(std::in_place), b(std::in_place), c(std::in_place);
    EXPECT_EQ(CSelfRegisterListNode::First(), &*c);
    b.reset();
    EXPECT_EQ(c->Next, &*a);
    c.reset();
    EXPECT_EQ(CSelfRegisterListNode::First(), &*a);
    a.reset();
    EXPECT_EQ(CSelfRegisterListNode::First(), before);
}

TEST(SelfRegister, IdsStartAgainAfterTheGreatest)
{
    CSelfRegisterListNode counter;
    EXPECT_EQ(counter.GenerateId(), 0);
    EXPECT_EQ(counter.GenerateId(), 1);
    counter.Value = INT_MAX;
    EXPECT_EQ(counter.GenerateId(), INT_MAX);
    EXPECT_EQ(counter.GenerateId(), 0);
}

TEST(SelfRegister, FirstValueOfAKeyStays)
{
    {
        const CEntry first(1, "first");
        EXPECT_FALSE(Vtl::HasStaticPartError());
        {
            const CEntry second(1, "second");
            EXPECT_TRUE(Vtl::HasStaticPartError());
        }
        // The end of the second entry leaves the key alone, because the map points to the first
        // one's value. Asserted, since the index operator below would insert a null for a lost
        // key.
        ASSERT_TRUE(CEntry::GetMap().contains(1));
        EXPECT_EQ(*CEntry::GetMap()[1], "first");
    }
    EXPECT_TRUE(CEntry::GetMap().empty());
}
