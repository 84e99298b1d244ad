#pragma once

#include "Platform/Objects/LineFragment.h"

namespace Velmora::LineTools {

// How bold the lines are: the width of the strokes of their characters, as pixels of ink for each run in either
// direction. Truncated, at least 1; -1 without ink. Takes any range of pointers to line fragments.
template<class TLines>
int CalculateMeanCharWidth(const TLines& lines)
{
    long long blackPixels = 0, runs = 0;
    for (const auto& line : lines) {
        for (const auto& word : line->GetWordFragments()) {
            if (word->RasterInfo != nullptr) {
                blackPixels += word->RasterInfo->BlackPixels;
                runs += word->RasterInfo->HorzRuns + word->RasterInfo->VertRuns;
            }
        }
    }
    if (blackPixels == 0)
        return -1;
    Vtl::CheckInternal(runs > 0);
    return std::max(static_cast<int>(blackPixels / runs), 1);
}

}
