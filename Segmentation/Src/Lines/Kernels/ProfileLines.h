#pragma once

#include "Lines/Kernels/ProfiledArea.h"
#include "Lines/LineKernelsExtractor.h"

// The lines that the row profile of an area shows: one for each peak of its black runs.

namespace Velmora::Kernels {

struct CProfileLine : CLineKernel {
    int MaxPixels = 0, PeakRuns = 0; // in one of its rows
    int PixelSum = 0;

    int GetHeight() const { return Bottom - Top; }
};
// From top to bottom, at least one row apart.
using CProfileLines = Vtl::CArray<CProfileLine>;

inline int GetGapBetween(const CProfileLine& upper, const CProfileLine& lower)
{
    return lower.Top - upper.Bottom;
}

// Cuts the profile at every dip that is deep against the peak before it.
CProfileLines CutProfileLines(const CProfiledArea& area);
// The line around the first of the highest peaks; none without ink.
std::optional<CProfileLine> FindStrongestLine(const CProfiledArea& area);

// The rows as a line, with the ink that they hold. There is at least one.
CProfileLine MeasureRows(const CProfiledArea& area, int top, int bottom);

// How clearly two neighbours are apart: the rows between them are light, and many for the heights of the lines.
CQuality CalculateInterlineQuality(const CProfiledArea& area, const CProfileLine& upper, const CProfileLine& lower);
// Below this, they may be one line.
CQuality GetMergeLimit(const CProfiledArea& area);

}
