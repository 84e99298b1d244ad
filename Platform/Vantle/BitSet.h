#pragma once

#include "Platform/Vantle/Errors.h"

#include <algorithm>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <vector>

namespace Vtl {

// A set of numbers from 0 on that grows as numbers are added: one bit each. Walk it upwards with
//     for (int i = set.Next(-1); i != -1; i = set.Next(i))
// For an enumeration's values there is CEnumSet.
class CDynamicBitSet {
public:
    bool Has(int i) const { return isInUse(i) && (words[wordOf(i)] & bitOf(i)) != 0; }
    bool IsEmpty() const { return Next(-1) == -1; }
    int Count() const;
    // The next member above i; none: -1.
    int Next(int i) const;
    // The next member below i; none: -1. Prev(INT_MAX) is the last.
    int Prev(int i) const;
    bool operator==(const CDynamicBitSet& other) const;

    void Set(int i)
    {
        CheckInternal(i >= 0);
        if (!isInUse(i))
            words.resize(wordOf(i) + 1);
        words[wordOf(i)] |= bitOf(i);
    }
    void Clear(int i)
    {
        if (isInUse(i))
            words[wordOf(i)] &= ~bitOf(i);
    }
    void DeleteAll() { words.clear(); }
    // The numbers from to from + count - 1.
    void SetRange(int from, int count);
    void FlipRange(int from, int count);
    CDynamicBitSet CopyWithout(int i) const;

    CDynamicBitSet& operator&=(const CDynamicBitSet& other);
    CDynamicBitSet& operator|=(const CDynamicBitSet& other);
    // Takes out the other's members.
    CDynamicBitSet& operator-=(const CDynamicBitSet& other);
    friend CDynamicBitSet operator&(CDynamicBitSet a, const CDynamicBitSet& b) { return a &= b; }

private:
    using CWord = std::uint64_t;

    static constexpr int bitsInWord = 64;

    static std::size_t wordOf(int i) { return static_cast<unsigned>(i) / bitsInWord; }
    static CWord bitOf(int i) { return CWord{1} << static_cast<unsigned>(i) % bitsInWord; }
    // A negative number lies beyond all words.
    bool isInUse(int i) const { return wordOf(i) < words.size(); }
    template<class TChange>
    void changeRange(int from, int count, const TChange& change);

    std::vector<CWord> words; // the last ones may be 0
};

inline int CDynamicBitSet::Next(int i) const
{
    const unsigned from = static_cast<unsigned>(std::max(i, -1)) + 1;
    std::size_t word = from / bitsInWord;
    if (word >= words.size())
        return -1;
    CWord rest = words[word] & ~CWord{0} << from % bitsInWord;
    while (rest == 0) {
        if (++word == words.size())
            return -1;
        rest = words[word];
    }
    return static_cast<int>(word) * bitsInWord + std::countr_zero(rest);
}

}
