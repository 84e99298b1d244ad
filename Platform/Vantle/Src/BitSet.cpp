#include "Platform/Vantle/BitSet.h"

#include <algorithm>
#include <climits>
#include <functional>
#include <numeric>

namespace Vtl {

int CDynamicBitSet::Count() const
{
    return std::accumulate(
        words.begin(), words.end(), 0, [](int sum, CWord word) { return sum + std::popcount(word); });
}

int CDynamicBitSet::Prev(int i) const
{
    if (i <= 0)
        return -1;
    std::size_t word = wordOf(i);
    CWord rest = 0;
    if (word < words.size())
        rest = words[word] & (bitOf(i) - 1);
    else
        word = words.size();
    while (rest == 0) {
        if (word == 0)
            return -1;
        rest = words[--word];
    }
    return static_cast<int>(word) * bitsInWord + std::bit_width(rest) - 1;
}

bool CDynamicBitSet::operator==(const CDynamicBitSet& other) const
{
    const auto& [shorter, longer] =
        std::minmax(words, other.words, [](const auto& a, const auto& b) { return a.size() < b.size(); });
    const auto rest = std::mismatch(shorter.begin(), shorter.end(), longer.begin());
    return rest.first == shorter.end() && std::all_of(rest.second, longer.end(), [](CWord word) { return word == 0; });
}

template<class TChange>
void CDynamicBitSet::changeRange(int from, int count, const TChange& change)
{
    CheckInternal(from >= 0 && count >= 0 && count <= INT_MAX - from);
    if (count == 0)
        return;
    const int last = from + count - 1;
    if (!isInUse(last))
        words.resize(wordOf(last) + 1);
    for (std::size_t word = wordOf(from); word <= wordOf(last); ++word) {
        CWord mask = ~CWord{0};
        if (word == wordOf(from))
            mask &= ~(bitOf(from) - 1);
        if (word == wordOf(last))
            mask &= bitOf(last) | (bitOf(last) - 1);
        change(words[word], mask);
    }
}

void CDynamicBitSet::SetRange(int from, int count)
{
    changeRange(from, count, [](CWord& word, CWord mask) { word |= mask; });
}

void CDynamicBitSet::FlipRange(int from, int count)
{
    changeRange(from, count, [](CWord& word, CWord mask) { word ^= mask; });
}

CDynamicBitSet CDynamicBitSet::CopyWithout(int i) const
{
    CDynamicBitSet result = *this;
    result.Clear(i);
    return result;
}

CDynamicBitSet& CDynamicBitSet::operator&=(const CDynamicBitSet& other)
{
    words.resize(std::min(words.size(), other.words.size()));
    std::transform(words.begin(), words.end(), other.words.begin(), words.begin(), std::bit_and());
    return *this;
}

CDynamicBitSet& CDynamicBitSet::operator|=(const CDynamicBitSet& other)
{
    words.resize(std::max(words.size(), other.words.size()));
    std::transform(other.words.begin(), other.words.end(), words.begin(), words.begin(), std::bit_or());
    return *this;
}

CDynamicBitSet& CDynamicBitSet::operator-=(const CDynamicBitSet& other)
{
    const std::size_t common = std::min(words.size(), other.words.size());
    for (std::size_t i = 0; i < common; ++i)
        words[i] &= ~other.words[i];
    return *this;
}

}
