#pragma once

namespace Velmora {

// Where to look for tables.
struct CTableHypothesesFinderParams {
    bool IsSeparatorsOnly = false; // only by drawn lines, and not by loose ones
    bool IsExtendedSearch = false; // more kinds of evidence, in a text column
    bool SkipSeparatorHypotheses = false;
    bool SkipColumnHypotheses = false;
    bool SkipWhiteSeparatorHypotheses = false;
    bool SkipWhiteRectHypotheses = false;
    bool IgnoreGradientSeparators = false;
    bool IgnoreInvertedZoneBorders = false;
    int MinGroupSize = -1; // of separators that cross; -1: any
};

}
