#pragma once

#include "Platform/Image/RunList.h"

#include <span>
#include <vector>

// The pixels of a region in their only form: bands of equal rows, from top to bottom. A band has at least one run, and
// bands that touch differ. So two sets are equal exactly when their bands are, and a rectangle is one band of one run.
namespace Image {

// Whatever lies outside is cut off silently. A bounding rectangle always fits 16 bits.
inline constexpr Vtl::CRect PixelLimits{INT16_MIN, INT16_MIN, INT16_MAX, INT16_MAX};

// The rows top to bottom - 1. Their run list lies among those of all bands.
struct CBand {
    int top = 0, bottom = 0;
    int firstRun = 0, runCount = 0;
};

// Bands that lie elsewhere.
struct CBandsView {
    std::span<const CBand> bands;
    const CSInterval* runs = nullptr;

    bool IsEmpty() const { return bands.empty(); }
    int GetTop() const { return IsEmpty() ? PixelLimits.bottom : bands.front().top; }
    int GetBottom() const { return IsEmpty() ? PixelLimits.top : bands.back().bottom; }
    const CSInterval* GetRow(const CBand& band) const { return runs + band.firstRun; }
    std::span<const CSInterval> GetRuns(const CBand& band) const { return {GetRow(band), size_t(band.runCount)}; }
    // The first band that ends below row y; none: the end of the bands.
    const CBand* FindBand(int y) const;
};

// A rectangle as an operand.
class CRectBands {
public:
    explicit CRectBands(const Vtl::CRect& rect);
    operator CBandsView() const { return {{&band, static_cast<size_t>(band.runCount)}, runs}; }

private:
    CBand band;
    CSInterval runs[2];
};

// Bands of its own, built from top to bottom.
class CBands {
public:
    CBands() = default;
    explicit CBands(const CBandsView& other) { AddRows(other, other.GetTop(), other.GetBottom()); }
    operator CBandsView() const { return {bands, runs.data()}; }

    const Vtl::CRect& GetBounds() const { return bounds; }
    bool IsRectangle() const { return bands.size() == 1 && bands[0].runCount == 1; }
    bool operator==(const CBands& other) const;

    // A row is written to the buffer and then entered with the position after its marker. An empty row adds nothing.
    CSInterval* GetRowBuffer(int runCount);
    void AddBand(int top, int bottom, const CSInterval* rowEnd);
    // Copies the rows from to to - 1, moved down by shift.
    void AddRows(const CBandsView& source, int from, int to, int shift = 0);

private:
    std::vector<CBand> bands;
    std::vector<CSInterval> runs; // run lists, one after another
    Vtl::CRect bounds;
};

template<TSetOperation Operation>
CBands Combine(const CBandsView& first, const CBandsView& second);

// These stop at the first pixel that decides. Nothing contains or meets an empty set.
bool Contains(const CBandsView& outer, const CBandsView& inner);
bool Intersects(const CBandsView& first, const CBandsView& second);

long long GetArea(const CBandsView& bands);
long long GetCommonArea(const CBandsView& first, const CBandsView& second);

}
