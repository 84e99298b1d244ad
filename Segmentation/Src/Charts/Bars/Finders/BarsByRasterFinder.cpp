#include "Charts/Bars/Finders/BarsByRasterFinder.h"

#include "Charts/Bars/BarChartTools.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/HistogramExtrema.h"

// Bars stand on an axis, which makes one component of them all. Without its thin lines it falls to pieces. Those that
// are solid and lie side by side tell which way the bars stand and how thick they are. In the others, a bar shows in
// the profile across the bars as a rise and a fall that are so far apart.

namespace Velmora {

namespace {

using CBars = Vtl::CArray<CSRect>;

// The least and the greatest of some numbers.
struct CRange {
    int Min = INT_MAX, Max = INT_MIN;

    void Add(int value)
    {
        Min = std::min(Min, value);
        Max = std::max(Max, value);
    }
    int GetSpread() const { return Max - Min; }
    int GetMiddle() const { return (Max + Min) / 2; }
};

struct CBarsMeasures {
    CBarsMeasures(const CBars& bars, bool isVertical)
    {
        for (const CSRect& bar : bars) {
            const CSInterval length = GetExtentAlong(bar, isVertical);
            Starts.Add(length.start);
            Ends.Add(length.end);
            Thickness.Add(GetBarThickness(bar, isVertical));
        }
    }

    CRange Starts, Ends, Thickness;
};

// Hatching is not, however dense: no row runs through.
bool isSolid(const Image::IRegion& shape)
{
    const CSRect rect = GetRegionRect(shape);
    int longestRun = 0;
    for (int y = rect.top; y < rect.bottom; ++y) {
        for (const CSInterval* run = shape.GetRow(y); !Image::IsEndOfRuns(*run); ++run)
            longestRun = std::max(longestRun, run->Length());
    }
    return 10 * shape.GetArea() >= 8 * GetArea(rect) && 10 * longestRun >= 8 * rect.Width();
}

struct CFilledShapes {
    CBars Solid, Others;
};

// What is left of the ink when all strokes are taken out that are thinner than half the text height, text included.
CFilledShapes findFilledShapes(const CPageContent& content, const CSRect& place, int textHeight)
{
    const int maxStroke = textHeight / 2;
    const CRegionPtr ink = GetLongRuns(*content.ExtendedImage->GetImage(), place, maxStroke + 1);
    ink->Inflate(0, -maxStroke / 2);
    ink->Inflate(0, maxStroke / 2);

    CFilledShapes shapes;
    for (const CRegionPtr& shape : GetRegionParts(*ink)) {
        const CSRect rect = GetRegionRect(*shape);
        if (std::min(rect.Width(), rect.Height()) >= textHeight)
            (isSolid(*shape) ? shapes.Solid : shapes.Others).Add(rect);
    }
    return shapes;
}

bool areSideBySide(CBars bars, bool isVertical)
{
    SortBars(bars, isVertical);
    return std::ranges::adjacent_find(bars,
               [&](const CSRect& a, const CSRect& b) { return GetOverlapAcross(a, b, isVertical) > 0; }) == bars.end();
}

// Of several cells with the greatest value the one in the middle.
int findMiddleMaximum(CHistogramView histogram, int from, int to)
{
    const int maximum = histogram[HistogramFindMaximum(histogram, from, to)];
    Vtl::CArray<int> positions;
    for (int i = from; i < to; ++i) {
        if (histogram[i] == maximum)
            positions.Add(i);
    }
    return positions[positions.Size() / 2];
}

// Cuts bars of a known thickness out of a drawing.
class CBarsCutter {
public:
    CBarsCutter(const CChartsArea& area, bool isVertical, const CRange& thickness)
        : area(area), content(area.GetContent()), isVertical(isVertical), thickness(thickness)
    {
    }

    CBars Cut(const CSRect& drawing) const
    {
        const CSRect place = InflatedAlong(drawing, !isVertical, area.TextHeight / 7, 0) & area.Rect;
        const Vtl::CArray<int> edges = findEdges(place);
        const int start = GetExtentAcross(place, isVertical).start;
        const int tolerance = area.TextHeight / 4 + 1;
        std::optional<int> rise;
        CBars bars;
        for (const auto& [position, kind] :
            HistogramFindMonotoneRuns(edges, 0, edges.Size(), TExtremum::Maximum, TExtremum::Minimum)) {
            if (kind == TExtremum::Maximum) {
                if (!rise || edges[*rise] <= 2 * edges[position])
                    rise = position;
            } else if (rise && std::abs(thickness.GetMiddle() - (position - *rise)) < tolerance) {
                bars.Add(ReplaceAcross(place, isVertical, start + *rise, start + position));
                rise.reset();
            }
        }
        return bars;
    }

private:
    Vtl::CArray<int> findEdges(const CSRect& place) const;
    Vtl::CArray<int> getProfile(const CSRect& place) const;
    void sharpenEdges(const CSRect& place, Vtl::CArray<int>& edges) const;

    const CChartsArea& area;
    const CPageContent& content;
    const bool isVertical;
    const CRange thickness;
};

// By how much more ink each line along the bars has than the one before it.
Vtl::CArray<int> CBarsCutter::findEdges(const CSRect& place) const
{
    Vtl::CArray<int> edges = getProfile(place);
    HistogramSmooth(edges, std::max(thickness.GetSpread() / 3, area.GetPixels(1) / 2));
    edges.Add(0); // the drawing ends here
    HistogramDifferentiate(edges);
    sharpenEdges(place, edges);
    return edges;
}

Vtl::CArray<int> CBarsCutter::getProfile(const CSRect& place) const
{
    const CSInterval across = GetExtentAcross(place, isVertical), length = GetExtentAlong(place, isVertical);
    const auto reader = QueryRleImageReader(isVertical ? *content.ExtendedImage->GetImage() : *content.TransposedImage);
    CProfileBuilder profile(across);
    for (int y = length.start; y < length.end; ++y) {
        const CSInterval* const row = reader->GetRow(y);
        for (const CSInterval* run = row; run->start < across.end && !Image::IsEndOfRuns(*run); ++run)
            profile.Add({run->start, std::min(run->end, across.end) - 1}); // single pixels are noise
        reader->ReleaseRow(y);
    }
    return profile.Build();
}

// Where a separator marks the side of a bar, its rise or fall counts three times, unless both are about equal, as those
// of a thin line are.
void CBarsCutter::sharpenEdges(const CSRect& place, Vtl::CArray<int>& edges) const
{
    const int start = GetExtentAcross(place, isVertical).start;
    for (const CSeparatorVariant side :
        CollectSeparatorVariantsInRect(content, place, isVertical, SK_Black | SK_Gradient)) {
        const CSInterval across = GetExtentAcross(side.GetRect() & place, isVertical);
        const int from = across.start - start, to = across.end - start;
        const int lowest = HistogramFindLastMinimum(edges, from, to);
        const int highest = findMiddleMaximum(edges, from, to);
        const int fall = -edges[lowest], rise = edges[highest];
        if (fall > 0 && (rise < 0 || fall > 3 * rise))
            edges[lowest] *= 3;
        else if (rise > 0 && rise > 3 * fall)
            edges[highest] *= 3;
    }
}

}

CBarGroups FindBarsByRaster(const CChartsArea& area, const CSRect& componentRect)
{
    const int textHeight = area.TextHeight;
    auto [bars, drawings] = findFilledShapes(area.GetContent(), componentRect, textHeight);
    if (bars.Size() < 2)
        return {};
    const bool isVertical = areSideBySide(bars, /*isVertical*/ true);
    if (isVertical == areSideBySide(bars, /*isVertical*/ false))
        return {};
    const CBarsMeasures solid(bars, isVertical);
    if (solid.Thickness.GetSpread() > textHeight / 3 ||
        (solid.Ends.GetSpread() > textHeight && solid.Starts.GetSpread() > textHeight))
        return {};

    const CBarsCutter cutter(area, isVertical, solid.Thickness);
    for (const CSRect& drawing : drawings) {
        if (GetBarThickness(drawing, isVertical) >= solid.Thickness.Min - textHeight / 2)
            bars.AppendArray(cutter.Cut(drawing));
    }
    const CBarsMeasures all(bars, isVertical);
    CBarGroups groups;
    if (all.Thickness.GetSpread() > textHeight / 3)
        return groups;
    for (const bool growsForward : {false, true}) {
        const CRange& baseEdges = growsForward ? all.Starts : all.Ends;
        if (baseEdges.GetSpread() < textHeight)
            groups.Add({{isVertical, growsForward, baseEdges.GetMiddle()}, bars, all.Thickness.GetMiddle()});
    }
    return groups;
}

}
