#pragma once

#include <cstdint>
#include <vector>

namespace Vtl {

class CDynamicBitSet { // numbers >= 0
public:
    bool Has(int i) const; // beyond the words in use: false
    void Set(int i) { SetRange(i, 1); }
    void Clear(int i);
    void SetRange(int from, int count);
    void FlipRange(int from, int count);
    void DeleteAll() { words.clear(); }
    bool IsEmpty() const { return Next(-1) == -1; }
    int Count() const;
    int Next(int i) const; // the next member above i, -1: none; first: Next(-1)
    int Prev(int i) const; // the next member below i, -1: none; last: Prev(INT_MAX)
    CDynamicBitSet CopyWithout(int i) const;
    CDynamicBitSet& operator&=(const CDynamicBitSet& other);
    CDynamicBitSet& operator|=(const CDynamicBitSet& other);
    CDynamicBitSet& operator-=(const CDynamicBitSet& other); // without the other's members
    friend CDynamicBitSet operator&(CDynamicBitSet a, const CDynamicBitSet& b) { return a &= b; }
    bool operator==(const CDynamicBitSet& other) const; // as sets: missing words count as 0
private:
    std::vector<std::uint32_t> words;
};

}
