/*
 * Checks CHashTable and CMap, which find entries by hash but walk them in the order of insertion.
 * The helpers elements and text turn that walk into something comparable. Other tests cover
 * colliding hashes, copies and moves, and the promise that map entries keep their address.
 */
#include "Platform/Vantle/HashTable.h"

#include "Platform/Vantle/Array.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <sstream>

namespace {

using CNumbers = Vtl::CHashTable<int>;
using CNames = Vtl::CMap<int, std::string>;

CNumbers setOf(std::initializer_list<int> numbers)
{
    CNumbers set;
    for (const int number : numbers)
        set.Add(number);
    return set;
}

Vtl::CArray<int> elements(const CNumbers& set)
{
    return {set.begin(), set.end()};
}

std::string text(const CNames& names)
{
    std::ostringstream result;
    for (const auto& [key, name] : names)
        result << key << name;
    return result.str();
}

}

TEST(HashTable, WalksInOrderOfInsertion)
{
    CNumbers set = setOf({900, 5, 77, 1, 5});
    EXPECT_EQ(set.Size(), 4);
    EXPECT_FALSE(set.Add(77));
    EXPECT_TRUE(set.Delete(5));
    EXPECT_FALSE(set.Delete(5));
    // An element that was deleted and comes again goes to the end, not back to its old place.
    EXPECT_TRUE(set.Add(5));
    EXPECT_EQ(elements(set), (Vtl::CArray<int>{900, 77, 1, 5}));
}

TEST(HashTable, EqualInAnyOrder)
{
    EXPECT_EQ(setOf({1, 2, 3}), setOf({3, 1, 2}));
    EXPECT_NE(setOf({1, 2}), setOf({1, 2, 3}));
    // Same size and one different element, so comparing the sizes is not enough.
    EXPECT_NE(setOf({1, 2, 4}), setOf({1, 2, 3}));
}

TEST(HashTable, DifferentKeysOfOneHash)
{
    // 1, 11, 21 and 31 all hash to 1, so only comparing the keys tells them apart.
    struct CLastDigit {
        std::size_t operator()(int number) const { return number % 10; }
    };
    Vtl::CHashTable<int, CLastDigit> set;
    for (const int number : {1, 11, 21, 31})
        EXPECT_TRUE(set.Add(number));
    // Deletes a middle one first, then the oldest, then the newest; 11 must stay within reach each
    // time.
    for (const int number : {21, 1, 31}) {
        EXPECT_TRUE(set.Delete(number));
        EXPECT_FALSE(set.Has(number));
        EXPECT_TRUE(set.Has(11));
    }
    EXPECT_EQ(set.Size(), 1);
}

TEST(HashTable, CopiesStandAlone)
{
    CNumbers original = setOf({3, 1, 2});
    CNumbers copy = original;
    original.DeleteAll();
    EXPECT_TRUE(original.IsEmpty());
    EXPECT_TRUE(copy.Has(1));
    EXPECT_TRUE(copy.Delete(1));
    // The target was emptied before and must be usable again after the move.
    original = std::move(copy);
    EXPECT_EQ(elements(original), (Vtl::CArray<int>{3, 2}));
}

TEST(Map, ReplacedValuesKeepTheirPlace)
{
    CNames names;
    names.Set(9, "a");
    names.Set(1, "b");
    // A key that is new starts with an empty string, to which the "c" is added.
    names.GetOrCreate(5) += "c";
    names.Set(9, "d");
    names.GetOrCreate(1) += "e";
    EXPECT_EQ(text(names), "9d1be5c");
    // The key is the one stored in the entry that goes, so Delete must be done with it before the
    // entry is destroyed.
    EXPECT_TRUE(names.Delete(names.begin()->first));
    EXPECT_FALSE(names.Delete(9));
    names.Set(9, "f");
    EXPECT_EQ(text(names), "1be5c9f");
}

TEST(Map, AbsentKeys)
{
    CNames names;
    names.Set(1, "a");
    EXPECT_EQ(names.Find(2), nullptr);
    // Unlike std::map, the operator doesn't create a missing entry, on a const map or any other;
    // the size stays 1.
    EXPECT_EQ(ThrownError([&] { names[2]; }), "InternalError");
    EXPECT_EQ(ThrownError([&] { std::as_const(names)[2]; }), "InternalError");
    EXPECT_EQ(names.Size(), 1);
}

TEST(Map, EntriesNeverMove)
{
    CNames names;
    // This reference must hold through 999 more entries and the move of the map.
    std::string& first = names.GetOrCreate(0);
    for (int i = 1; i < 1000; ++i)
        names.GetOrCreate(i);
    CNames target = std::move(names);
    EXPECT_EQ(target.Find(0), &first);
    const CNames copy = target;
    // The copy has entries of its own, so the change doesn't reach it.
    first = "changed";
    EXPECT_EQ(copy[0], "");
}
