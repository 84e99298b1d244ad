#include "Charts/Bars/BarAreasFinder.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

// The sides of drawn bars are separators that begin or end together on the base line. So each place where many of them
// do is tried as one: what else has an edge there is gathered along it, together with the drawn pieces of the line
// itself, and wide gaps part what is found into areas.

namespace Velmora {

namespace {

constexpr int minEdgesOfBaseLine = 4;

class CBarAreasSearch {
public:
    CBarAreasSearch(const CChartsArea& area, bool isVertical)
        : area(area), isVertical(isVertical), sides(collectInside(area.Rect, isVertical, SK_Black | SK_Gradient))
    {
    }

    void FindBaseLines(bool growsForward, CBarAreas& areas) const;

private:
    CSeparatorVariants collectInside(const CSRect& rect, bool ofVertical, CSeparatorKinds kinds) const;
    CSRect getBand(int baseLine, int distance) const;
    Vtl::CArray<CSRect> findBaseLinePieces(int baseLine) const;
    Vtl::CArray<CSRect> findStandingObjects(const CBarsBase& base) const;
    void findAreas(const CBarsBase& base, CBarAreas& areas) const;

    const CChartsArea& area;
    const bool isVertical;
    const CSeparatorVariants sides; // whatever may be the side of a bar
};

// Those that lie wholly in the area, and at least partly in the rectangle.
CSeparatorVariants CBarAreasSearch::collectInside(const CSRect& rect, bool ofVertical, CSeparatorKinds kinds) const
{
    CSeparatorVariants separators = CollectSeparatorVariantsInRect(area.GetContent(), rect, ofVertical, kinds);
    std::erase_if(separators, [&](CSeparatorVariant each) { return !Contains(area.Rect, each.GetRect()); });
    return separators;
}

void CBarAreasSearch::FindBaseLines(bool growsForward, CBarAreas& areas) const
{
    CBarsBase base{.IsVertical = isVertical, .GrowsForward = growsForward};
    const CSInterval range = GetExtentAlong(area.Rect, isVertical);
    if (range.IsEmpty())
        return;
    Vtl::CArray<int> edges;
    edges.SetSize(range.Length() + 1);
    for (const CSeparatorVariant side : sides)
        ++edges[base.GetBaseEdge(side.GetRect()) - range.start];
    const int point = area.GetPixels(1);
    CalculateWindowSums(edges, area.IsSourceText() ? std::max(1, point / 2) : point + 1);

    const int count = edges.Size();
    for (int i = 0; (i = HistogramFindFirstNotLess(edges, i, count, minEdgesOfBaseLine)) < count;) {
        const int end = HistogramFindFirstNotGreater(edges, i, count, minEdgesOfBaseLine - 1);
        // The sums make a plateau around the edges. Its first cell lies a point before them: an axis drawn along lying
        // bars would be missed.
        const int peak = HistogramFindMaximum(edges, i, end);
        base.BaseLine = range.start + (peak + HistogramFindFirstNotEqual(edges, peak, end, edges[peak]) - 1) / 2;
        findAreas(base, areas);
        i = end;
    }
}

// What lies at most so far from the base line, to both sides.
CSRect CBarAreasSearch::getBand(int baseLine, int distance) const
{
    return area.Rect &
           InflatedAlong(ReplaceAcross(area.Rect, !isVertical, baseLine, baseLine), !isVertical, 0, distance);
}

Vtl::CArray<CSRect> CBarAreasSearch::findBaseLinePieces(int baseLine) const
{
    const int maxShift = std::min(area.GetPixels(2), area.TextHeight / 8) + 1;
    Vtl::CArray<CSRect> pieces;
    for (const CSeparatorVariant piece : collectInside(getBand(baseLine, maxShift), !isVertical, SK_Black))
        pieces.Add(piece.GetRect());
    Vtl::QuickSort(pieces, CCompareByRectStart{!isVertical});
    return pieces;
}

Vtl::CArray<CSRect> CBarAreasSearch::findStandingObjects(const CBarsBase& base) const
{
    const int maxShift = std::min(area.GetPixels(2), area.TextHeight / 4) + 1;
    Vtl::CArray<CSRect> objects;
    const auto addIfStanding = [&](const CSRect& rect) {
        if (base.GetDistanceToBaseLine(rect) < maxShift)
            objects.Add(rect);
    };
    if (isVertical) {
        const int inch = area.GetResolution();
        const int maxWidth = std::max({8 * area.TextHeight, inch, area.Rect.Width() / 3});
        for (const auto& components : {area.GetContent().NonTextComponents, area.GetContent().DrawnComponents}) {
            for (const CRasterComponent* component :
                CollectObjectsInRect(*components, getBand(base.BaseLine, maxShift))) {
                if (component->GetRect().Width() < maxWidth && Contains(area.Rect, component->GetRect()))
                    addIfStanding(component->GetRect());
            }
        }
    }
    for (const CSeparatorVariant side : sides)
        addIfStanding(side.GetRect());
    // A rule that stands alone is also a component.
    std::ranges::sort(objects, {}, [&](const CSRect& rect) {
        const CSInterval across = GetExtentAcross(rect, isVertical), along = GetExtentAlong(rect, isVertical);
        return std::tuple(across.start, across.end, along.start, along.end);
    });
    objects.erase(std::ranges::unique(objects).begin(), objects.end());
    return objects;
}

void CBarAreasSearch::findAreas(const CBarsBase& base, CBarAreas& areas) const
{
    const int maxGap = area.GetResolution() * 3 / 4;
    const auto isNear = [&](const CSRect& a, const CSRect& b) {
        return GetGap(GetExtentAcross(a, isVertical), GetExtentAcross(b, isVertical)) < maxGap;
    };
    const Vtl::CArray<CSRect> pieces = findBaseLinePieces(base.BaseLine);
    auto nextPiece = pieces.begin();
    CSRect rect;
    int count = 0;
    // A piece of the line that is too far away is waited for, even if it lies before all objects.
    const auto addPieces = [&] {
        for (; nextPiece != pieces.end() && isNear(*nextPiece, rect); ++nextPiece)
            rect |= *nextPiece;
    };
    const auto finishArea = [&] {
        if (count < 2 || GetExtentAlong(rect, isVertical).Length() <= 4 * area.TextHeight)
            return;
        addPieces();
        if (area.Contains(rect))
            areas.Add({base, rect});
    };
    for (const CSRect& object : findStandingObjects(base)) {
        if (rect.IsEmpty())
            rect = object;
        addPieces();
        if (!isNear(object, rect)) {
            finishArea();
            rect = {};
            count = 0;
        }
        rect |= object;
        ++count;
    }
    finishArea();
}

}

CBarAreas FindBarAreas(const CChartsArea& area)
{
    CBarAreas areas;
    for (const bool isVertical : {true, false}) {
        const CBarAreasSearch search(area, isVertical);
        for (const bool growsForward : {true, false})
            search.FindBaseLines(growsForward, areas);
    }
    return areas;
}

}
