/*
 * Finds the white gaps at which an area can be cut around its pictures. Words, obstacles and the
 * ink inside the region are added to a profile of rows or columns, and the stretches where it
 * stays zero are white. The public methods keep those that are wide enough and next to a picture,
 * trim them clear of the source document's pictures and leave the last choice to chooseGaps.
 * IsInterlineGap recognizes the white between lines of one text, which row gaps must avoid if
 * lines are not to be parted.
 */
#include "ComplexPictures/Sections/PictureGaps.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

CIntervals getExtents(const Vtl::CArray<CSRect>& rects, bool isVertical)
{
    CIntervals extents;
    for (const CSRect& rect : rects)
        extents.Add(GetExtentAlong(rect, isVertical));
    // From here on the extents are sorted and disjoint; the callers rely on this when they take
    // the first, the last and the gaps between them.
    IntervalsSortAndUniteClose(extents, /*maxGap*/ 0);
    return extents;
}

// What nothing was added to; cell 0 of the profile is the start.
CIntervals getWhiteRanges(const CProfileBuilder& profile, int start)
{
    const Vtl::CArray<int> counts = profile.Build();
    CIntervals ranges = HistogramFindZeroRuns(counts, 0, counts.Size());
    for (CSInterval& range : ranges)
        range = {start + range.start, start + range.end};
    return ranges;
}

}

int CPictureGapsFinder::getMinGap() const
{
    constexpr int minPixels = 3;
    // The callers also drop gaps of exactly this length. With a point of 4 pixels, gaps count from
    // 5 pixels on; with a point of 2 pixels, from 4 on.
    return std::max(PointsToPixels(1, area.Content.GetResolution()), minPixels);
}

CIntervals CPictureGapsFinder::FindRowGaps(const Vtl::CArray<CSRect>& pictures, bool canPartLines) const
{
    const CIntervals extents = getExtents(pictures, /*isVertical*/ true);
    if (extents.empty())
        return {};
    Vtl::CArray<CGap> gaps;
    const auto add = [&](CSInterval rows, bool isBetween) {
        const CGap gap = trimByXPictures(rows, /*isVertical*/ false);
        // A blocked gap above or below all pictures is dropped at once if the area has picture
        // fragments. One between two pictures is kept for chooseGaps to judge.
        if (isBetween || !gap.IsBlocked || area.HasNoPictureFragments)
            gaps.Add(gap);
    };
    // Let the pictures have rows 100..200 and 400..500, and the white rows be 50..60, 80..90,
    // 220..230, 300..310 and 380..390. Then 80..90, 220..230 and 380..390 are taken; the other two
    // are not the nearest to any picture.
    const CIntervals above = findRowGaps({area.RegionRect.top, extents.front().start}, canPartLines);
    if (!above.empty())
        add(above.back(), /*isBetween*/ false);
    // Between two pictures, the gaps next to each.
    for (const CSInterval between : GetIntervalsGaps(extents)) {
        const CIntervals inside = findRowGaps({between.start + 1, between.end}, canPartLines);
        if (!inside.empty())
            add(inside.front(), /*isBetween*/ true);
        if (inside.Size() > 1)
            add(inside.back(), /*isBetween*/ true);
    }
    const CIntervals below = findRowGaps({extents.back().end, area.RegionRect.bottom}, canPartLines);
    if (!below.empty())
        add(below.front(), /*isBetween*/ false);
    return chooseGaps(gaps);
}

CIntervals CPictureGapsFinder::FindColumnGaps(const Vtl::CArray<CSRect>& pictures) const
{
    const CIntervals extents = getExtents(pictures, /*isVertical*/ false);
    if (extents.empty())
        return {};
    CIntervals whiteColumns = findWhiteColumns(extents);
    // Narrow gaps have to go before the loop, which judges each gap by its neighbours in the list.
    std::erase_if(whiteColumns, [this](CSInterval gap) { return gap.Length() <= getMinGap(); });

    Vtl::CArray<CGap> gaps;
    for (int i = 0; i < whiteColumns.Size(); ++i) {
        // A gap counts if a picture lies between the gap before it and the one after it. With a
        // picture at columns 150..280 and gaps 50..60, 120..130 and 300..310, the first is
        // dropped, as no picture lies before 120; the other two stay. The 16-bit limits stand for
        // a missing neighbour.
        const int start = i > 0 ? whiteColumns[i - 1].end : INT16_MIN;
        const int end = i + 1 < whiteColumns.Size() ? whiteColumns[i + 1].start : INT16_MAX;
        if (IntersectsSortedIntervals(extents, {start, end}))
            gaps.Add(trimByXPictures(whiteColumns[i], /*isVertical*/ true));
    }
    return chooseGaps(gaps);
}

CIntervals CPictureGapsFinder::findRowGaps(CSInterval rows, bool canPartLines) const
{
    if (rows.IsEmpty())
        return {};
    CIntervals whiteRows = findWhiteRows(rows);
    std::erase_if(whiteRows, [&](CSInterval gap) {
        const CSRect place(area.RegionRect.left, gap.start, area.RegionRect.right, gap.end);
        return gap.Length() <= getMinGap() || (!canPartLines && IsInterlineGap(place, coverage));
    });
    return whiteRows;
}

// The words in the place and all obstacles. Specks don't close a gap.
Vtl::CArray<CSRect> CPictureGapsFinder::collectObstacles(const CSRect& place) const
{
    constexpr int maxSpeckSize = 3; // pixels
    Vtl::CArray<CSRect> rects = obstacles;
    for (const CWordFragment* word : CollectObjectsInRect(*area.Content.WordFragments, place)) {
        const CSRect& rect = word->GetRect();
        if (std::max(rect.Width(), rect.Height()) > maxSpeckSize)
            rects.Add(rect);
    }
    return rects;
}

// Rows of the region without ink, words and obstacles.
CIntervals CPictureGapsFinder::findWhiteRows(CSInterval rows) const
{
    const CSRect place(area.RegionRect.left, rows.start, area.RegionRect.right, rows.end);
    CProfileBuilder profile(rows);
    for (const CSRect& rect : collectObstacles(place)) {
        if (Intersects(rect, place) && area.Region.IntersectsRect(rect))
            profile.Add({rect.top, rect.bottom + 1});
    }
    const auto reader = QueryRleImageReader(*area.Content.ExtendedImage->GetImage());
    for (int y = rows.start; y < rows.end; ++y) {
        const CSInterval* const ink = reader->GetRow(y);
        // Ink counts only within the runs of the region, so what is printed beside an irregular
        // region doesn't close the row.
        for (const CSInterval* run = area.Region.GetRow(y); !Image::IsEndOfRuns(*run); ++run) {
            if (IntervalsCoverage(ink, run->start, run->end) > 0)
                profile.Add({y, y + 1});
        }
    }
    return getWhiteRanges(profile, rows.start);
}

// The same for columns, without those of the pictures.
CIntervals CPictureGapsFinder::findWhiteColumns(const CIntervals& pictures) const
{
    const CSRect& place = area.RegionRect;
    CProfileBuilder profile(GetColumns(place));
    // The columns of the pictures are filled first, so that white inside a picture can't pass for
    // a gap.
    for (const CSInterval picture : pictures)
        profile.Add(picture);
    const auto add = [&](const CSRect& rect) {
        for (int y = std::max(rect.top, place.top); y < std::min(rect.bottom, place.bottom); ++y) {
            for (const CSInterval* run = area.Region.GetRow(y); !Image::IsEndOfRuns(*run); ++run) {
                profile.Add(GetIntersection(*run, GetColumns(rect)));
                if (Contains(*run, GetColumns(rect)))
                    return; // other rows add nothing
            }
        }
    };
    std::ranges::for_each(collectObstacles(place), add);
    const auto reader = QueryRleImageReader(*area.Content.ExtendedImage->GetImage());
    for (int y = place.top; y < place.bottom; ++y) {
        for (const CSInterval* run = area.Region.GetRow(y); !Image::IsEndOfRuns(*run); ++run) {
            for (const CSInterval* ink = reader->GetRow(y); !Image::IsEndOfRuns(*ink) && ink->start < run->end; ++ink)
                profile.Add(GetIntersection(*run, *ink));
        }
    }
    return getWhiteRanges(profile, place.left);
}

// Keeps clear of pictures of the source document that reach into the gap. If one spans it, or too little stays, the gap
// is blocked.
CPictureGapsFinder::CGap CPictureGapsFinder::trimByXPictures(CSInterval gap, bool isVertical) const
{
    const CSRect place = ReplaceAcross(area.RegionRect, isVertical, gap.start, gap.end);
    CSInterval trimmed = gap;
    for (const CWordFragment* xPicture : CollectObjectsInRect(*area.Content.PictureFragments, place)) {
        if (!isMostlyInside(*xPicture))
            continue;
        const CSInterval extent = GetExtentAcross(xPicture->GetRect(), isVertical);
        // The test uses what is left of the gap, so two pictures can block it together: 100..120
        // becomes 111..120 after a picture that ends at 110, and one at 108..150 then spans the
        // rest. A blocked gap is returned untrimmed, because chooseGaps may still take it.
        if (Contains(extent, trimmed))
            return {gap, /*IsBlocked*/ true};
        if (extent.start < trimmed.start)
            trimmed.start = extent.end + 1;
        else if (extent.end > trimmed.end)
            trimmed.end = extent.start - 1;
    }
    return trimmed.IsEmpty() ? CGap{gap, /*IsBlocked*/ true} : CGap{trimmed};
}

bool CPictureGapsFinder::isMostlyInside(const CWordFragment& xPicture) const
{
    const CSRect& rect = xPicture.GetRect();
    // A picture of 200 by 100 pixels needs 10000 pixels in the region, and 50 rows and 100 columns
    // within its rectangle. One that barely reaches into the area thus doesn't narrow a gap.
    return GetAreaInRegion(xPicture, area.Region) >= GetArea(rect) / 2 &&
           GetVertOverlap(rect, area.RegionRect) >= rect.Height() / 2 &&
           GetHorzOverlap(rect, area.RegionRect) >= rect.Width() / 2;
}

// Blocked gaps count only if there are no others, or no pictures that could block them.
CIntervals CPictureGapsFinder::chooseGaps(const Vtl::CArray<CGap>& gaps) const
{
    // A single free gap is enough to drop the blocked ones, unless the area has no picture
    // fragments.
    const bool areAllBlocked = std::ranges::all_of(gaps, &CGap::IsBlocked);
    CIntervals chosen;
    for (const CGap& gap : gaps) {
        if (!gap.IsBlocked || areAllBlocked || area.HasNoPictureFragments)
            chosen.Add(gap.Range);
    }
    return chosen;
}

bool IsInterlineGap(const CSRect& place, const CRxycCoverage& coverage)
{
    return std::ranges::any_of(coverage.GetBlocks(), [&](const CRxycBlock* block) {
        const CSRect text = block->GetContentRect();
        const int lineSpacing = block->GetLineSpacing();
        // With a line spacing of 40, a gap of 12 rows belongs to the text and one of 55 doesn't. A
        // spacing of -1 leaves the height unchecked. The gap must lie strictly inside the text, so
        // white that reaches its top or bottom doesn't count.
        return Intersects(text, place) && text.top < place.top && place.bottom < text.bottom &&
               (lineSpacing == -1 || lineSpacing >= place.Height());
    });
}

}
