#include "BusinessPages/KeyValue/ColonKeys.h"

#include "Text/Lists/KeyValueTools.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

namespace {

// More than a third of the rows of keys end in a colon.
bool hasColonKeys(const CKeyValuePage& page, const Vtl::CArray<CSRect>& zones)
{
    int rowsCount = 0, colonsCount = 0;
    for (const CSRect& zone : zones) {
        const auto rows = KeyValueTools::FindKeyRows(
            page.CollectLines({zone.left, zone.top, (3 * page.Gap.Rect.left + page.Gap.Rect.right) / 4, zone.bottom}));
        rowsCount += rows.Size();
        colonsCount += static_cast<int>(std::ranges::count_if(rows, &KeyValueTools::CKeyRow::EndsInColon));
    }
    return colonsCount > rowsCount / 3;
}

// All lines that end a key at the right side of the gap have a colon there. Then they are cut behind it.
bool takeColonKeys(const CKeyValuePage& page, const CSRect& band)
{
    const int lineHeight = page.LineHeight, end = page.Gap.Rect.right;
    long long area = 0;
    CLines keys;
    for (const CLineFragment* line : page.CollectLines(page.Gap.Rect & band)) {
        area += GetArea(line->GetRect());
        if (line->GetRect().left > end - lineHeight || line->GetRect().right < end - 2 * lineHeight)
            continue;
        if (!KeyValueTools::HasColonInRange(*line, end - 2 * lineHeight, end))
            return false;
        keys.Add(line);
    }
    if (area < 4LL * lineHeight * lineHeight)
        return false;
    for (const CLineFragment* line : keys) {
        Vtl::CPtr<CLineFragment> key, value;
        line->SplitAtPosition(end, key, value);
        if (key && value)
            page.Lines->ReplaceObject(line, {key, value});
    }
    return true;
}

// A zone joins the nearest other one above or below it, or unites both, unless a band of other text stands between or
// they are too far away.
bool joinNeighbours(const CSRect& zone, int maxDistance, CKeyValueDivision& division)
{
    constexpr int none = INT_MAX;
    Vtl::CArray<CSRect>& zones = division.Zones;
    const auto findNext = [&](const Vtl::CArray<CSRect>& rects) {
        return static_cast<int>(std::ranges::upper_bound(rects, zone, ByTop) - rects.begin());
    };
    const int next = findNext(zones), nextBand = findNext(division.Bands);
    const auto getDistances = [&](const Vtl::CArray<CSRect>& rects, int index) {
        return std::pair(index > 0 ? zone.top - rects[index - 1].bottom : none,
            index < rects.Size() ? rects[index].top - zone.bottom : none);
    };
    auto [above, below] = getDistances(zones, next);
    const auto [bandAbove, bandBelow] = getDistances(division.Bands, nextBand);
    if (bandAbove < above)
        above = none;
    if (bandBelow < below)
        below = none;

    if (std::min(above, below) > maxDistance)
        return false;
    const bool unitesBoth = std::max(above, below) < maxDistance;
    const int joined = unitesBoth || above <= below ? next - 1 : next;
    zones[joined] |= zone;
    if (unitesBoth) {
        zones[joined] |= zones[next];
        zones.erase(zones.begin() + next);
    }
    return true;
}

}

bool TakeBackColonKeys(const CKeyValuePage& page, CKeyValueDivision& division)
{
    if (!hasColonKeys(page, division.Zones))
        return false;
    Vtl::CArray<CSRect> taken; // from the last one
    for (int i = division.Bands.Size() - 1; i >= 0; --i) {
        if (takeColonKeys(page, division.Bands[i])) {
            taken.Add(division.Bands[i]);
            division.Bands.erase(division.Bands.begin() + i);
        }
    }
    Vtl::CArray<CSRect> others;
    for (const CSRect& zone : taken) {
        if (!joinNeighbours(zone, /*maxDistance*/ 7 * page.LineHeight - 1, division))
            others.Add(zone);
    }
    std::ranges::reverse(others);
    MergeByTop(others, division.Zones);
    return true;
}

}
