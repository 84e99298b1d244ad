/*
 * Picks out the lines good enough to build blocks from and measures their layout. Each step feeds
 * the next: the kept lines give the line height, the height sets how far the search areas reach,
 * these yield the pairs, and the pairs yield the interline gap. The indices in the pairs count
 * within the kept lines, not within the list passed in.
 */
#include "Text/Blocks/NearLines.h"

#include "Toolset/Src/Merging/MapMergeableObjectsContainer.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora::TextBlockBuilder {

namespace {

constexpr CQuality minLineQuality{102};
constexpr CQuality goodLineQuality{512};

// The median over good lines wider than four times their height, so that short fragments don't
// skew it: 100 by 25 pixels is left out, 101 by 25 counts. Without such a line, 8 points stand in.
int calculateLineHeight(const CLines& lines, int resolution)
{
    constexpr int defaultHeightInPoints = 8;
    constexpr int shortLineInHeights = 4;
    Vtl::CArray<int> heights;
    for (const CLineFragment* line : lines) {
        const CSRect& rect = line->GetRect();
        if (line->GetTextQuality() >= goodLineQuality && rect.Width() > shortLineInHeights * rect.Height())
            heights.Add(rect.Height());
    }
    return heights.empty() ? PointsToPixels(defaultHeightInPoints, resolution) : GetMedian(std::move(heights));
}

CNeighbourhoodParams getNeighbourhood(int lineHeight, const Vtl::rational& verticalReach)
{
    constexpr int horizontalReachInLineHeights = 3;
    constexpr int reachInOwnSizes = 100; // holds back only hairlines
    return {.Horizontal = {.Ratio = reachInOwnSizes, .Max = horizontalReachInLineHeights * lineHeight},
        .Vertical = {.Ratio = reachInOwnSizes, .Max = RoundRational(verticalReach * lineHeight)}};
}

Vtl::CArray<CNearPair> findPairs(const CLines& lines, const CNeighbourhoodParams& neighbourhood)
{
    CRectangularAreasMapBody map;
    Vtl::CArray<CSRect> searchAreas;
    for (const CLineFragment* line : lines) {
        map.AddObject(line);
        searchAreas.Add(neighbourhood.GetSearchArea(line->GetRect()));
    }
    Vtl::CArray<CNearPair> pairs;
    for (int line = 0; line < lines.Size(); ++line)
        for (const int neighbour : map.FindOverlapping(searchAreas[line])) {
            // A mutual pair turns up from both ends and is kept from the lower index, which also
            // drops a line's match with itself. A one-sided pair turns up once and is kept
            // whatever its order: if just 5 reaches 2, the pair is {5, 2, false}.
            const bool isMutual = Intersects(searchAreas[neighbour], lines[line]->GetRect());
            if (line < neighbour || !isMutual)
                pairs.Add({line, neighbour, isMutual});
        }
    return pairs;
}

// Only of lines that look like successive ones of a paragraph.
std::optional<int> measureKernelsGap(const CLineFragment& a, const CLineFragment& b)
{
    constexpr int minWidthInKernelHeights = 3;
    constexpr int maxHeightsRatioInPercent = 130;
    if (GetHorzOverlap(a.GetRect(), b.GetRect()) == 0 || GetVertOverlap(a.GetRect(), b.GetRect()) > 0 ||
        std::max(a.GetTextQuality(), b.GetTextQuality()) < goodLineQuality)
        return std::nullopt;
    // Kernel heights of 20 and 26 still pass as alike, since 2600 is not above 130 * 20; 20 and 27
    // don't.
    const CSRect kernelOfA = a.CalculateRoughKernelRect(), kernelOfB = b.CalculateRoughKernelRect();
    const auto [lower, higher] = std::minmax({kernelOfA.Height(), kernelOfB.Height()});
    if (a.GetRect().Width() < minWidthInKernelHeights * kernelOfA.Height() ||
        b.GetRect().Width() < minWidthInKernelHeights * kernelOfB.Height() ||
        100 * higher > maxHeightsRatioInPercent * lower)
        return std::nullopt;
    return GetVertGap(kernelOfA, kernelOfB);
}

// The median, if most gaps are less than a point away from it.
int calculateInterlineGap(const CLines& lines, const Vtl::CArray<CNearPair>& pairs, int resolution)
{
    Vtl::CArray<int> gaps;
    for (const CNearPair& pair : pairs)
        if (const auto gap = measureKernelsGap(*lines[pair.Line], *lines[pair.Neighbour]))
            gaps.Add(*gap);
    if (gaps.empty())
        return -1;
    const int median = GetMedian(gaps), tolerance = PointsToPixels(1, resolution);
    const auto usualCount = std::ranges::count_if(gaps, [&](int gap) { return std::abs(gap - median) < tolerance; });
    // Exactly half is not enough. Gaps of 10, 11 and 30 with a tolerance of 4 give 11, as two of
    // the three lie close to it.
    return usualCount > gaps.Size() / 2 ? median : -1;
}

}

CNearLines FindNearLines(const CLines& lines, const Vtl::rational& verticalReach, int resolution)
{
    CNearLines near;
    for (const CLineFragment* line : lines)
        if (line->GetTextQuality() >= minLineQuality && !line->GetRect().IsEmpty())
            near.Lines.Add(line);
    near.LineHeight = calculateLineHeight(near.Lines, resolution);
    near.Pairs = findPairs(near.Lines, getNeighbourhood(near.LineHeight, verticalReach));
    near.InterlineGap = calculateInterlineGap(near.Lines, near.Pairs, resolution);
    return near;
}

}
