#pragma once

#include "Platform/Image/Image.h"
#include "Platform/Image/RunList.h"
#include "Platform/Vantle/Array.h"

// Measures of run lists. Platform/Image/RunList.h says what they are, and copies, clips and combines them.

namespace Velmora {

// The image must be black-and-white.
inline Vtl::CPtr<Image::IRLEImageReader> QueryRleImageReader(Image::IImage& image)
{
    return Vtl::CheckedCast<Image::IRLEImageReader>(image.GetReader());
}

struct CRunsCoverage {
    int Count = 0;  // of runs
    int Length = 0; // in pixels
    bool operator==(const CRunsCoverage&) const = default;
};

// What the row has inside [from, to).
constexpr CRunsCoverage IntervalsCoverageAndCount(const CSInterval* row, int from, int to)
{
    CRunsCoverage coverage;
    for (; row->start < to && !Image::IsEndOfRuns(*row); ++row) {
        const int length = std::min<int>(row->end, to) - std::max<int>(row->start, from);
        if (length > 0) {
            ++coverage.Count;
            coverage.Length += length;
        }
    }
    return coverage;
}
constexpr int IntervalsCoverage(const CSInterval* row, int from, int to)
{
    return IntervalsCoverageAndCount(row, from, to).Length;
}

// From the first pixel of the row to its last; empty without any.
constexpr CSInterval GetRowHull(const CSInterval* row)
{
    return Image::IsEndOfRuns(*row) ? CSInterval() : CSInterval(row->start, (Image::FindEndOfRuns(row) - 1)->end);
}

struct CRowRunStatistics {
    int LeftMargin = 0, RightMargin = 0; // white pixels at the ends; both are the width in an empty row
    int RunCount = 0;
    int BlackLength = 0;
    bool operator==(const CRowRunStatistics&) const = default;
};

// For rows that stand back to back. From three rows on, each run count is the median of its own and those of the two
// neighbours, which removes spikes and dips of a single row.
Vtl::CArray<CRowRunStatistics> CalculateRowsRunStatistics(const CSInterval* rows, int rowCount, int width);

}
