#pragma once

#include "Toolset/Inc/Geometry.h"

#include <algorithm>

// A run list is one row of black-and-white pixels: the stretches of black, or covered, pixels from left to right, ends
// exclusive, at least one white pixel apart, closed by the marker EndOfRuns. An empty row is the marker alone, and
// several rows stand back to back.
//
// Whoever wants a row written provides the cells. The functions return the position just after the marker, where the
// next row may begin, and never write over their input.
namespace Image {

inline constexpr CSInterval EndOfRuns(INT16_MAX, -1);

// Regions have runs that end at -1, too, but no pixel lies at 32767.
constexpr bool IsEndOfRuns(const CSInterval& run)
{
    return run.start == EndOfRuns.start;
}

constexpr const CSInterval* FindEndOfRuns(const CSInterval* row)
{
    while (!IsEndOfRuns(*row))
        ++row;
    return row;
}

constexpr const CSInterval* NextRow(const CSInterval* row)
{
    return FindEndOfRuns(row) + 1;
}

// The number of black pixels.
constexpr int GetRunsLength(const CSInterval* row)
{
    int length = 0;
    for (; !IsEndOfRuns(*row); ++row)
        length += row->Length();
    return length;
}

inline CSInterval* CopyRuns(const CSInterval* row, CSInterval* output)
{
    return std::copy(row, NextRow(row), output);
}

// The part of the row inside [from, to), moved by shift. No more cells than the row has.
constexpr CSInterval* ClipRuns(const CSInterval* row, int from, int to, int shift, CSInterval* output)
{
    for (; row->start < to && !IsEndOfRuns(*row); ++row) {
        const int start = std::max<int>(row->start, from);
        const int end = std::min<int>(row->end, to);
        if (start < end)
            *output++ = CSInterval(start + shift, end + shift);
    }
    *output++ = EndOfRuns;
    return output;
}

// What becomes of a pixel that lies in neither set, only in the first, only in the second, in both: bits 0 to 3.
enum TSetOperation : unsigned {
    SO_Subtract = 0b0010,
    SO_Xor = 0b0110,
    SO_Intersect = 0b1000,
    SO_Unite = 0b1110,
};

// Combines two rows pixel by pixel. The runs of both and one cell more are room enough.
//
// Read as plain numbers, a run list is a rising list of edges at which black and white take turns. The edges of both
// rows are merged, and those at which the result changes its colour are kept. Written without branches on purpose:
// which row has the next edge can't be foreseen.
template<TSetOperation Operation>
CSInterval* CombineRuns(const CSInterval* first, const CSInterval* second, CSInterval* output)
{
    const int16_t* firstEdge = &first->start;
    const int16_t* secondEdge = &second->start;
    int16_t* outputEdge = &output->start;
    unsigned where = 0, isBlack = 0;
    for (;;) {
        const int16_t edge = std::min(*firstEdge, *secondEdge);
        if (edge == EndOfRuns.start)
            break;
        const unsigned isFirst = *firstEdge == edge, isSecond = *secondEdge == edge;
        firstEdge += isFirst;
        secondEdge += isSecond;
        where ^= isFirst | isSecond << 1;
        const unsigned wasBlack = isBlack;
        isBlack = Operation >> where & 1;
        *outputEdge = edge;
        outputEdge += isBlack ^ wasBlack;
    }
    if (isBlack)
        *outputEdge++ = EndOfRuns.start;
    *outputEdge++ = EndOfRuns.start;
    *outputEdge++ = EndOfRuns.end;
    return output + (outputEdge - &output->start) / 2;
}

}
