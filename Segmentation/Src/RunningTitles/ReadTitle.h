#pragma once

#include "Lines/LineMeasures.h"
#include "RunningTitles/Hypotheses/RunningTitleHypothesis.h"
#include "Text/RunningTitleDocumentModelObject.h"
#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

// A running title whose text has been read and judged.
struct CReadTitle : Vtl::CFastObject {
    Vtl::CPtr<const CRunningTitleHypothesis> Guess; // as it was found; the text may reach further
    Vtl::CPtr<CRunningTitleDocumentModelObject> Title;
    CQuality Quality;         // of the title, seen among the others of its side
    bool IsConfirmed = false; // nothing speaks against it

    const CSRect& GetRect() const { return Title->GetRect(); }
};
using CReadTitles = Vtl::CArray<Vtl::CPtr<CReadTitle>>;

inline CLineObjects CollectTitleLines(const CReadTitles& titles)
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

// Text that is nearer than this to headers or footers may be continued by them. 0: they stand too far from the body for
// that, or too far to the right.
inline int GetNearTextDistance(const CSRect& titlesRect, const CSRect& bodyRect, int lineHeight, bool isHieroglyphic)
{
    const int distance = isHieroglyphic ? 5 * lineHeight / 2 : 2 * lineHeight;
    const bool canGoOn = isHieroglyphic || titlesRect.left <= bodyRect.left + bodyRect.Width() / 3;
    return canGoOn && GetVertGap(titlesRect, bodyRect) < distance ? distance : 0;
}

}
