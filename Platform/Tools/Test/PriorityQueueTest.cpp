/*
 * Fixes the order in which the queue hands out its elements, equal ones included, and checks that
 * an element can be deleted wherever the heap has put it. Helpers turn a line of words into owned
 * strings and pop the queue empty into a line to compare. Pointers kept for Delete are taken
 * before PushAll, which empties the array.
 */
#include "Platform/Tools/PriorityQueue.h"

#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <sstream>

namespace {

// Words that start with a number; the letters behind it tell equal ones apart.
struct CLeastNumber {
    bool operator()(const std::string* a, const std::string* b) const { return std::stoi(*a) < std::stoi(*b); }
};
using CQueue = Quillon::CDeletionPriorityQueue<std::string, CLeastNumber>;

Vtl::CPointerArray<std::string> wordsOf(const std::string& text)
{
    std::istringstream stream(text);
    Vtl::CPointerArray<std::string> words;
    for (std::string word; stream >> word;)
        words.emplace_back(new std::string(word));
    return words;
}

void pushEach(CQueue& queue, const std::string& text)
{
    for (auto& word : wordsOf(text))
        queue.Push(std::move(word));
}

std::string popAll(CQueue& queue)
{
    std::string result;
    while (!queue.IsEmpty()) {
        const std::string* const top = queue.Top();
        const auto word = queue.Pop();
        EXPECT_EQ(word.get(), top);
        result += *word + ' ';
    }
    return result;
}

}

TEST(PriorityQueue, OrderOfEqualElements)
{
    const struct {
        const char *words, *pushedEach, *pushedAll;
    } cases[] = {
        {"", "", ""},
        {"3a 1b 1c", "1b 1c 3a ", "1c 1b 3a "},
        {"2a 2b 1c 2d 1e", "1c 1e 2d 2a 2b ", "1c 1e 2d 2a 2b "},
    };
    // With 3a 1b 1c, pushing each lets 1b rise over 3a, and 1c stays below its equal. PushAll
    // sifts 3a down instead, and of two equal children the right one, 1c, goes up.
    for (const auto& [words, pushedEach, pushedAll] : cases) {
        CQueue queue;
        pushEach(queue, words);
        EXPECT_EQ(popAll(queue), pushedEach);
        auto array = wordsOf(words);
        queue.PushAll(array);
        EXPECT_TRUE(array.empty());
        EXPECT_EQ(popAll(queue), pushedAll);
    }
}

// The last element, 8, takes the place of 60 below 50: it has to rise.
TEST(PriorityQueue, DeletesFromTheMiddle)
{
    CQueue queue;
    auto words = wordsOf("1 50 2 60 70 3 4 80 81 82 83 5 6 7 8");
    std::string* const deleted = words[3].get();
    queue.PushAll(words);
    EXPECT_EQ(*queue.Delete(deleted), "60");
    // The first deletion erased the entry, so the lookup fails before anything is read through the
    // pointer.
    EXPECT_EQ(ThrownError([&] { queue.Delete(deleted); }), "InternalError");
    EXPECT_EQ(popAll(queue), "1 2 3 4 5 6 7 8 50 70 80 81 82 83 ");
}

// 5 takes the place of 4 and stays there: it must be found there, too.
TEST(PriorityQueue, DeletesWhatHasMoved)
{
    CQueue queue;
    auto words = wordsOf("1 2 3 4 5");
    std::string *const four = words[3].get(), *const five = words[4].get();
    queue.PushAll(words);
    queue.Delete(four);
    // Had the position not been updated, it would still be 4, outside the four elements left.
    EXPECT_EQ(*queue.Delete(five), "5");
    EXPECT_EQ(popAll(queue), "1 2 3 ");
}

TEST(PriorityQueue, Empty)
{
    CQueue queue;
    EXPECT_EQ(queue.Top(), nullptr);
    EXPECT_EQ(ThrownError([&] { queue.Pop(); }), "InternalError");
}
