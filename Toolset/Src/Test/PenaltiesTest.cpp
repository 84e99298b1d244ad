/*
 * Checks how pairwise votes become an order with penalties that add up from the best element on. A
 * positive vote favours the first letter of its pair.
 */
#include "Toolset/Src/StructuresComparatorBase.h"

#include <gtest/gtest.h>

#include <map>
#include <string>

using namespace Velmora;

TEST(Penalties, AddUpAlongTheOrderOfTheVotes)
{
    // In "limited" the votes are cut to 100 either way: B leads, A follows with 100 and C with
    // 200. In the last row C goes between A and B, so B gets 1 + 4 and its vote of -50 is dropped.
    const struct {
        const char* what;
        std::map<std::string, int> votes; // each pair may be asked once, and no other
        Vtl::CArray<int> penalties;       // of A, B and so on
    } cases[] = {
        {"alone", {}, {0}},
        {"they agree", {{"BA", -5}, {"CB", -3}}, {0, 5, 8}},
        {"they disagree", {{"BA", 7}}, {7, 0}},
        {"no opinion", {{"BA", 0}, {"CB", 0}}, {0, 0, 0}},
        {"limited", {{"BA", 250}, {"CA", -300}}, {100, 0, 200}},
        {"past two equal ones", {{"BA", 0}, {"CB", 4}, {"CA", 6}}, {6, 6, 0}},
        {"between two, whose vote counts no more", {{"BA", -50}, {"CB", 4}, {"CA", -1}, {"DB", -2}}, {0, 5, 1, 7}},
    };
    for (const auto& [what, votes, penalties] : cases) {
        SCOPED_TRACE(what);
        auto unasked = votes;
        const auto result = CalculatePenalties(penalties.Size(), [&](int i, int j) {
            const std::string letters{static_cast<char>('A' + i), static_cast<char>('A' + j)};
            const auto vote = unasked.extract(letters);
            EXPECT_TRUE(vote) << letters;
            return vote ? vote.mapped() : 0;
        });
        EXPECT_EQ(result, penalties);
        EXPECT_TRUE(unasked.empty());
    }
}
