#pragma once

#include "Platform/Image/RunList.h"

#include <bit>
#include <cstdint>
#include <cstring>

namespace Image {

// Writes the run list of a row of pixels given as bits, 32 to a word, the left one highest, 1 for black. getWord(i)
// returns word i; what it holds beyond the width doesn't count. Returns the position just after the end marker.
//
// A word that differs from itself moved by one pixel does so exactly where black and white take turns. The zeros before
// the next such place are counted in one instruction, so a word without any costs next to nothing.
template<class TGetWord>
CSInterval* PackBits(int width, const TGetWord& getWord, CSInterval* output)
{
    int16_t* edge = &output->start;
    std::uint32_t last = 0; // the last pixel of the word before
    for (int x = 0; x < width; x += 32) {
        std::uint32_t word = getWord(x / 32);
        if (width - x < 32)
            word &= ~(~0u >> (width - x));
        for (std::uint32_t edges = word ^ (word >> 1 | last << 31); edges != 0;) {
            const int offset = std::countl_zero(edges);
            *edge++ = static_cast<int16_t>(x + offset);
            edges ^= 1u << 31 >> offset;
        }
        last = word & 1;
    }
    if (last)
        *edge++ = static_cast<int16_t>(width);
    *edge++ = EndOfRuns.start;
    *edge++ = EndOfRuns.end;
    return output + (edge - &output->start) / 2;
}

// The same for pixels given as bytes, 1 for black and 0 for white. They are read in groups of 32, so some bytes must
// follow the last pixel.
constexpr int PackBytesPadding = 31;
inline CSInterval* PackBytes(int width, const unsigned char* pixels, CSInterval* output)
{
    const auto getWord = [pixels](int i) {
        std::uint32_t word = 0;
        for (int group = 0; group < 4; ++group) {
            std::uint64_t eight;
            std::memcpy(&eight, pixels + 32 * i + 8 * group, 8);
            // Moves pixel k (bit 8 k) to bit 63 - k; no two products meet, so nothing is carried.
            word = word << 8 | static_cast<std::uint32_t>(eight * 0x8040201008040201 >> 56);
        }
        return word;
    };
    return PackBits(width, getWord, output);
}

}
