#include "Charts/ThinStrokes.h"

#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

CQuality CalculateThinStrokesQuality(const CWordFragment& fragment, int limit)
{
    if (fragment.IsInverted || !fragment.RasterInfo)
        return CQuality::WorstQuality;
    // Of the runs along a stroke and those across it the latter are shorter.
    const CRasterCounts& ink = *fragment.RasterInfo;
    const int halfThickness = std::min(ink.BlackPixels / ink.HorzRuns, ink.BlackPixels / ink.VertRuns) / 2;
    return CalculateDescendingQuality(halfThickness, limit / 2 + 3, limit + 5);
}

}
