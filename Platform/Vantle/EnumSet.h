#pragma once

#include <concepts>

namespace Vtl {

// A set of an enumeration's values, which are 0 to 31: bit k stands for value k. Sets of different enumerations don't
// mix, nor do sets and numbers.
//
//     constexpr CSeparatorKinds drawn{SVK_Black, SVK_Dotted};
//     if (drawn.Has(separator.GetKind()))
template<class TEnum>
class CEnumSet {
public:
    constexpr CEnumSet() = default;
    constexpr CEnumSet(std::same_as<TEnum> auto... values) : bits(((1u << static_cast<unsigned>(values)) | ...)) {}
    // For archives and the like.
    static constexpr CEnumSet FromBits(unsigned bits)
    {
        CEnumSet set;
        set.bits = bits;
        return set;
    }
    constexpr unsigned GetBits() const { return bits; }

    constexpr bool IsEmpty() const { return bits == 0; }
    constexpr bool Has(TEnum value) const { return HasAny(value); }
    constexpr bool HasAny(CEnumSet others) const { return (bits & others.bits) != 0; }
    constexpr bool operator==(const CEnumSet&) const = default;

    friend constexpr CEnumSet operator|(CEnumSet a, CEnumSet b) { return FromBits(a.bits | b.bits); }
    friend constexpr CEnumSet operator&(CEnumSet a, CEnumSet b) { return FromBits(a.bits & b.bits); }
    friend constexpr CEnumSet operator-(CEnumSet a, CEnumSet b) { return FromBits(a.bits & ~b.bits); }
    constexpr CEnumSet& operator|=(CEnumSet others) { return *this = *this | others; }
    constexpr CEnumSet& operator&=(CEnumSet others) { return *this = *this & others; }
    constexpr CEnumSet& operator-=(CEnumSet others) { return *this = *this - others; }

private:
    unsigned bits = 0;
};

}
