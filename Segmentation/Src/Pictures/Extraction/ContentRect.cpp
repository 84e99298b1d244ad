// Words, source pictures and drawings in the region are projected on x, then all that lie in the columns found on y.
// Each time the extent starts from the densest place and reaches as far as enough is covered, and a little further.

#include "Pictures/Extraction/ContentRect.h"

#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Where the content begins before the densest place.
int findStart(const Vtl::CArray<int>& profile, int densest, int maxGap)
{
    const long long minMass = std::min(1LL * profile[densest] / 2 + 1, 1LL * maxGap * maxGap / 2) * maxGap;
    int start = 0;
    for (long long mass = 0; start < densest; ++start) {
        mass = profile[start] == 0 ? 0 : mass + profile[start];
        if (mass > minMass)
            break;
    }
    for (int i = start - 1, nearestStop = start - 1 - (maxGap + 1); i >= 0; --i) {
        if (profile[i] > 0)
            start = i;
        else if (i < nearestStop)
            break;
    }
    return start;
}

CSInterval findExtent(CSInterval range, Vtl::CArray<int> profile, int maxGap)
{
    if (profile.empty())
        return {};
    const int densest = HistogramFindMaximum(profile, 0, profile.Size());
    if (profile[densest] == 0)
        return {};
    const int start = findStart(profile, densest, maxGap);
    std::ranges::reverse(profile);
    const int end = profile.Size() - findStart(profile, profile.Size() - 1 - densest, maxGap);
    return {range.start + start, range.start + end};
}

class CContent {
public:
    explicit CContent(const CPictureSearch& search)
        : search(search), maxGap(PointsToPixels(3, search.Content.GetResolution()) + 1)
    {
        const auto add = [&](const CRectangularArea* object) { drawn.Add(object->GetRect()); };
        std::ranges::for_each(CollectObjectsInRect(*search.Content.DrawnComponents, search.Rect), add);
        std::ranges::for_each(CollectObjectsInRect(*search.Content.VectorDrawings, search.Rect), add);
    }

    // The columns (isVertical) or rows of the rectangle that are filled. Only for columns does the shape of the region
    // count.
    CSInterval FindExtent(const CSRect& rect, bool isVertical) const
    {
        const CSInterval range = GetExtentAcross(rect, isVertical);
        CProfileBuilder profile(range);
        for (const CWordFragments* words : {&search.Words, &search.XPictures}) {
            for (const CWordFragment* word : CollectObjectsInRect(*words, rect)) {
                constexpr int sourcePictureWeight = 4;
                const long long area = GetAreaInRect(*word, word->GetRect());
                if ((isVertical ? GetAreaInRegion(*word, search.Region) : GetAreaInRect(*word, rect)) >= 7 * area / 8)
                    profile.Add(GetExtentAcross(word->GetRect(), isVertical),
                        GetExtentAlong(word->GetRect(), isVertical).Length() * (word->XInfo ? sourcePictureWeight : 1));
            }
        }
        for (const CSRect& drawing : drawn) {
            if (Contains(rect, drawing) && (!isVertical || search.Region.ContainsRect(drawing)))
                profile.Add(GetExtentAcross(drawing, isVertical), GetExtentAlong(drawing, isVertical).Length());
        }
        return findExtent(range, profile.Build(), maxGap);
    }

private:
    const CPictureSearch& search;
    const int maxGap;
    Vtl::CArray<CSRect> drawn;
};

}

CSRect FindContentRect(const CPictureSearch& search)
{
    const CContent content(search);
    const CSInterval columns = content.FindExtent(search.Rect, /*isVertical*/ true);
    if (columns.IsEmpty())
        return {};
    const CSRect strip = ReplaceAcross(search.Rect, /*isVertical*/ true, columns.start, columns.end);
    const CSInterval rows = content.FindExtent(strip, /*isVertical*/ false);
    const CSRect rect = ReplaceAcross(strip, /*isVertical*/ false, rows.start, rows.end);
    return !rect.IsEmpty() && search.Region.IntersectsRect(rect) ? rect : CSRect();
}

}
