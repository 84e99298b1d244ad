// With headers and footers, if a long rule parts them from the text, all on their side of it goes. Else it is the strip
// that they stand in, or, where there is other text beside them, just their own columns and the empty gaps between
// these.

#include "RunningTitles/RegionWithoutTitles.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"

#include <unordered_set>

namespace Velmora {

namespace {

using CLinesSet = std::unordered_set<const CLineFragment*>;

// At one end of the region, which is its top or its bottom.
class CTitlesRemover {
public:
    CTitlesRemover(const CRunningTitlesArea& area, const CLinesSet& titleLines, const CReadTitles& titles, TSide end)
        : area(area),
          titleLines(titleLines),
          titles(titles),
          end(end),
          titlesRect(GetBoundingRect(titles)),
          lineHeight(GetMedianLineHeight(CollectTitleLines(titles)))
    {
    }

    Vtl::CArray<CSRect> FindRectsToRemove() const;

private:
    CSeparatorVariant findDividingRule() const;
    bool crossesTableOrBox(const CSRect& rule) const;
    Vtl::CArray<CSRect> findColumnsToRemove() const;
    bool isFree(const CSRect& rect) const;
    bool isCutDrawing(const CSRect& place, const CSRect& rect) const;
    bool isSourcePicture(const CWordFragment& word, const CSRect& rect) const;

    // Rows are given by the side that lies towards the text.
    int getInnerRow(const CSRect& rect) const { return GetSideCoordinate(rect, GetOppositeSide(end)); }
    int getOuterRow(int a, int b) const { return end == S_Top ? std::min(a, b) : std::max(a, b); }
    // From the end of the region to this row.
    CSRect getStrip(int left, int right, int innerRow) const
    {
        return end == S_Top ? CSRect(left, area.Rect.top, right, innerRow)
                            : CSRect(left, innerRow, right, area.Rect.bottom);
    }

    const CRunningTitlesArea& area;
    const CLinesSet& titleLines;
    const CReadTitles& titles;
    const TSide end;
    const CSRect titlesRect;
    const int lineHeight;
};

Vtl::CArray<CSRect> CTitlesRemover::FindRectsToRemove() const
{
    const CSeparatorVariant rule = findDividingRule();
    const int innerRow = getInnerRow(rule.IsEmpty() ? titlesRect : rule.GetRect());
    const CSRect strip = getStrip(area.Rect.left, area.Rect.right, innerRow);
    if (!rule.IsEmpty() || isFree(strip))
        return {strip};
    return findColumnsToRemove();
}

// The outermost one between the titles and the quarter of the region that they stand in.
CSeparatorVariant CTitlesRemover::findDividingRule() const
{
    const int quarter = area.Rect.Height() / 4;
    const CSRect strip = end == S_Top
                             ? CSRect(area.Rect.left, titlesRect.bottom, area.Rect.right, area.Rect.top + quarter)
                             : CSRect(area.Rect.left, area.Rect.bottom - quarter, area.Rect.right, titlesRect.top);
    CSeparatorVariant outermost;
    for (const CSeparatorVariant rule : CollectSeparatorVariantsInRect(area.GetContent(), strip, false, SK_Visible)) {
        const bool isBetter = outermost.IsEmpty() || (end == S_Top ? rule.GetTop() < outermost.GetTop()
                                                                   : rule.GetBottom() > outermost.GetBottom());
        if (3 * rule.GetWidth() > 2 * area.Rect.Width() && isBetter)
            outermost = rule;
    }
    const bool divides = !outermost.IsEmpty() && !crossesTableOrBox(outermost.GetRect()) &&
                         isFree(getStrip(area.Rect.left, area.Rect.right, getInnerRow(outermost.GetRect())));
    return divides ? outermost : CSeparatorVariant();
}

bool CTitlesRemover::crossesTableOrBox(const CSRect& rule) const
{
    const auto isCrossed = [&](const auto& record) { return Intersects(record.Rect, rule); };
    return std::ranges::any_of(area.TableHypotheses, isCrossed) || std::ranges::any_of(area.SeparatorsBoxes, isCrossed);
}

Vtl::CArray<CSRect> CTitlesRemover::findColumnsToRemove() const
{
    Vtl::CArray<CSRect> sorted;
    for (const auto& title : titles)
        sorted.Add(title->GetRect());
    Vtl::QuickSort(sorted, ByLeft);

    Vtl::CArray<CSRect> rects;
    const auto addIfFree = [&](const CSRect& gap) {
        if (isFree(gap))
            rects.Add(gap);
    };
    addIfFree(getStrip(area.Rect.left, sorted.front().left, getInnerRow(sorted.front())));
    for (int i = 0; i < sorted.Size(); ++i) {
        const CSRect& title = sorted[i];
        rects.Add(getStrip(title.left, title.right, getInnerRow(title)));
        if (i + 1 == sorted.Size())
            addIfFree(getStrip(title.right, area.Rect.right, getInnerRow(title)));
        else if (const CSRect& next = sorted[i + 1]; !Intersects(GetColumns(title), GetColumns(next)))
            addIfFree(getStrip(title.right, next.left, getOuterRow(getInnerRow(title), getInnerRow(next))));
    }
    return rects;
}

// Of text besides the titles. Specks smaller than their lines may lie there.
bool CTitlesRemover::isFree(const CSRect& rect) const
{
    for (const CLineFragment* line : CollectObjectsInRect(*area.Lines, rect)) {
        const CSRect& place = line->GetRect();
        if (!titleLines.contains(line) &&
            (line->GetTextQuality() > 512 || std::max(place.Width(), place.Height()) >= lineHeight))
            return false;
    }
    const CWords pictures = CollectObjectsInRect(*area.GetContent().PictureFragments, rect);
    const auto drawings = CollectObjectsInRect(*area.GetContent().DrawnComponents, rect);
    return std::ranges::none_of(pictures, [&](const CWordFragment* word) { return isSourcePicture(*word, rect); }) &&
           std::ranges::none_of(drawings, [&](const auto* drawing) { return isCutDrawing(drawing->GetRect(), rect); });
}

// Rules, frames around the page and dark edges of scans may be cut, and so may the bar that the titles are printed on.
bool CTitlesRemover::isCutDrawing(const CSRect& place, const CSRect& rect) const
{
    const bool isBarOfTitles = Intersects(place, titlesRect) && Contains(Inflated(rect, 0, lineHeight), place);
    return std::min(place.Width(), place.Height()) >= lineHeight && !isBarOfTitles && !Contains(rect, place) &&
           !Contains(place, rect) && Contains(Inflated(area.Rect, -lineHeight, -lineHeight), place);
}

// Backgrounds don't count, and neither do small pictures in the strip, unless the document itself is the page.
bool CTitlesRemover::isSourcePicture(const CWordFragment& word, const CSRect& rect) const
{
    const CSRect& place = word.GetRect();
    return !Contains(place, rect) && 8 * GetArea(place) < 7 * GetArea(area.Rect) &&
           (area.IsSourceText || !Contains(rect, place)) && Contains(area.Rect, place) &&
           RegionContains(*area.Region, word);
}

// The title, or the dark zone around it unless that reaches far into the page.
CSRect getTitlePlace(const CReadTitle& title, const CInvertedZones& zones)
{
    const CSRect& rect = title.GetRect();
    auto around = CollectObjectsInRect(zones, rect);
    std::erase_if(around, [&](const CInvertedZone* zone) {
        const CSRect& place = zone->GetRect();
        const int excess = title.Guess->Side == S_Left ? place.right - rect.right : rect.left - place.left;
        return !Contains(place, rect) || excess > rect.Width() ||
               (zone->HasShape() && !zone->OwnRegion->ContainsRect(rect));
    });
    return around.Size() == 1 ? around[0]->GetRect() : rect;
}

CSRect getTitlesPlace(const CReadTitles& titles, const CInvertedZones& zones)
{
    CSRect place;
    for (const auto& title : titles)
        place |= getTitlePlace(*title, zones);
    return place;
}

}

CRegionPtr BuildRegionWithoutHeadersAndFooters(
    const CRunningTitlesArea& area, const CReadTitles& headers, const CReadTitles& footers)
{
    CLinesSet titleLines;
    for (const auto* titles : {&headers, &footers})
        for (const auto& title : *titles)
            titleLines.insert(title->Guess->Lines.begin(), title->Guess->Lines.end());

    const CRegionPtr region = area.Region->Clone();
    for (const auto& [titles, end] : {std::pair(&headers, S_Top), std::pair(&footers, S_Bottom)}) {
        if (titles->empty())
            continue;
        for (const CSRect& rect : CTitlesRemover(area, titleLines, *titles, end).FindRectsToRemove())
            region->SubtractRect(rect);
    }
    return region;
}

CRegionPtr BuildRegionWithoutSideTitles(
    const CRunningTitlesArea& area, const CReadTitles& left, const CReadTitles& right)
{
    const CRegionPtr region = area.Region->Clone();
    const CInvertedZones& zones = *area.GetContent().InvertedZones;
    const CSRect &rect = area.Rect, leftPlace = getTitlesPlace(left, zones), rightPlace = getTitlesPlace(right, zones);
    if (!leftPlace.IsEmpty())
        region->SubtractRect({rect.left, leftPlace.top - 1, leftPlace.right + 1, leftPlace.bottom + 1});
    if (!rightPlace.IsEmpty())
        region->SubtractRect({rightPlace.left - 1, rightPlace.top - 1, rect.right, rightPlace.bottom + 1});
    return region;
}

}
