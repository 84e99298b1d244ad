#pragma once

#include "Platform/Document/PageObjects.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/Rivals.h"
#include "Toolset/Src/Numbers/Units.h"

// What the rules share.

namespace Velmora {

// What is known besides the two objects that are in each other's way. All is lent.
struct CConflictContext {
    const Corvaine::IPageObjects& Page;
    Corvaine::IRecognizer* Recognizer; // may be null
    int TextHeight;                    // the usual one of the lines, in pixels

    const CPageContent& GetContent() const { return *Page.GetContent(); }
    int GetPixels(int points) const { return PointsToPixels(points, GetContent().GetResolution()); }
};

inline bool ContainsMuchSmaller(const CSRect& outer, const CSRect& inner)
{
    return Contains(outer, inner) && IsMoreThanTwoAndHalfTimes(GetArea(outer), GetArea(inner));
}

// Large things of low quality and small ones of high quality become comparable. The quality must be known.
inline long long WeightByQuality(long long area, CQuality quality)
{
    Vtl::CheckInternal(!quality.IsUndefined());
    return Vtl::RoundDiv(area * quality.Value(), CQuality::BestQuality.Value());
}

}
