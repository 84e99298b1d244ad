#pragma once

#include "Lines/LineMeasures.h"
#include "RunningTitles/Hypotheses/RunningTitleHypothesis.h"

// Measures of titles that have been read.

namespace Velmora {

inline CLineObjects CollectTitleLines(const CRunningTitleHypotheses& titles)
{
    CLineObjects lines;
    for (const auto& title : titles)
        lines.AppendArray(title->Title->GetLines());
    return lines;
}

// Of what the lines cover, not only of their small letters. There must be lines.
inline int GetMeanLineHeight(const CLineObjects& lines)
{
    int heights = 0;
    for (const auto& line : lines)
        heights += line->GetRect().Height();
    Vtl::CheckInternal(!lines.empty());
    return heights / lines.Size();
}

}
