#pragma once

#include "Platform/Image/RunList.h"

#include <memory>
#include <span>
#include <vector>

// The pixels of a region in their only form: bands of equal rows, from top to bottom. A band has at least one run, and
// bands that touch differ. So two sets are equal exactly when their bands are, and a rectangle is one band of one run.
namespace Image {

// What lies outside is cut off silently. So a bounding rectangle always fits 16 bits.
inline constexpr Vtl::CRect PixelLimits{INT16_MIN, INT16_MIN, INT16_MAX, INT16_MAX};

// The rows top to bottom - 1, and where their run list begins among those of all bands.
struct CBand {
    int top = 0, bottom = 0;
    int firstRun = 0, runCount = 0;
    bool operator==(const CBand&) const = default;
};

// Bands that lie elsewhere.
struct CBandsView {
    std::span<const CBand> bands;
    const CSInterval* runs = nullptr;

    const CBand* begin() const { return bands.data(); }
    const CBand* end() const { return bands.data() + bands.size(); }
    const CBand* FindBand(int y) const; // the first one that ends below row y, or end()
    const CSInterval* GetRow(const CBand& band) const { return runs + band.firstRun; }
    std::span<const CSInterval> GetRuns(const CBand& band) const { return {GetRow(band), size_t(band.runCount)}; }
    // Without bands, the top lies below everything and the bottom above.
    int GetTop() const { return bands.empty() ? PixelLimits.bottom : bands.front().top; }
    int GetBottom() const { return bands.empty() ? PixelLimits.top : bands.back().bottom; }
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

// Bands of its own. They are built from top to bottom.
class CBands {
public:
    CBands() = default;
    explicit CBands(const CBandsView& other) { AddRows(other, other.GetTop(), other.GetBottom()); }
    operator CBandsView() const { return {bands, runs.get()}; }

    const Vtl::CRect& GetBounds() const { return bounds; }
    bool IsRectangle() const { return bands.size() == 1 && bands[0].runCount == 1; }
    bool operator==(const CBands& other) const;

    // A row is written to the buffer and then entered with the position after its marker. An empty row adds nothing.
    CSInterval* GetRowBuffer(int runCount);
    void AddBand(int top, int bottom, const CSInterval* rowEnd);
    // Copies the rows from to to - 1.
    void AddRows(const CBandsView& source, int from, int to);

private:
    int getRunsEnd() const { return bands.empty() ? 0 : bands.back().firstRun + bands.back().runCount + 1; }

    struct CDelete {
        void operator()(CSInterval* block) const { ::operator delete(block); }
    };
    using CRunBuffer = std::unique_ptr<CSInterval[], CDelete>; // a vector would clear its room first

    std::vector<CBand> bands;
    CRunBuffer runs; // run lists, one after another
    size_t capacity = 0;
    Vtl::CRect bounds;
};

template<TSetOperation Operation>
CBands Combine(const CBandsView& first, const CBandsView& second);

// These stop at the first rows that decide. An empty set lies in no other and meets none.
bool Contains(const CBandsView& outer, const CBandsView& inner);
bool Intersects(const CBandsView& first, const CBandsView& second);

long long GetArea(const CBandsView& bands);
long long GetCommonArea(const CBandsView& first, const CBandsView& second);

}
