/*
 * Small filled boxes near a chart are paired with the text line that begins at each, and the chart
 * takes in both. Every pass searches around the grown chart again, until nothing new turns up. The
 * first search must yield two pairs, or the chart stays as it was; later a single one is enough.
 */
#include "Charts/Bars/ChartLegend.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

struct CEntry {
    CSRect Key;
    const CLineFragment* Text;
};

bool isKey(const CSRect& rect, int blackPixels, int textHeight)
{
    // For a text height of 30 the longer side may be 10 to 45 pixels. The shorter must be at least
    // half as long, and a box of 20 by 10 needs 150 black pixels.
    const int size = std::max(rect.Width(), rect.Height());
    return 3 * size >= textHeight && 2 * size <= 3 * textHeight && 2 * std::min(rect.Width(), rect.Height()) >= size &&
           4LL * blackPixels >= 3 * GetArea(rect);
}

// Pale ones are only among what is drawn.
Vtl::CArray<CSRect> findKeys(const CSRect& place, const CChartsArea& area)
{
    constexpr CQuality maxTextQuality(512);
    Vtl::CArray<CSRect> keys;
    for (const CWordFragment* word : CollectObjectsInRect(*area.GetContent().WordFragments, place)) {
        if (word->TextQuality < maxTextQuality && word->RasterInfo != nullptr &&
            isKey(word->GetRect(), word->RasterInfo->BlackPixels, area.TextHeight))
            keys.Add(word->GetRect());
    }
    for (const CRasterComponent* component : CollectObjectsInRect(*area.GetContent().DrawnComponents, place)) {
        if (isKey(component->GetRect(), component->BlackPixels, area.TextHeight))
            keys.Add(component->GetRect());
    }
    return keys;
}

// The line that begins beside the key, or with it. Null: there is none.
const CLineFragment* findText(const CSRect& key, const CChartsArea& area)
{
    const CSRect place(key.right, key.top, key.right + area.TextHeight, key.bottom);
    for (const CLineFragment* line : CollectObjectsInRect(*area.Lines, place)) {
        const CSRect& text = line->GetRect();
        if (text.left >= key.left && text.Height() <= 2 * area.TextHeight && area.Contains(text))
            return line;
    }
    return nullptr;
}

Vtl::CArray<CEntry> findEntries(const CChart& chart, const CSRect& place, const CChartsArea& area)
{
    Vtl::CArray<CEntry> entries;
    for (const CSRect& key : findKeys(place, area)) {
        const CLineFragment* const text = findText(key, area);
        // Lines that the chart has already are left out, so a repeated search yields only new
        // ones. Of two boxes before the same line the first counts.
        if (text != nullptr && !chart.ContainsLine(text) &&
            std::ranges::find(entries, text, &CEntry::Text) == entries.end())
            entries.Add({key, text});
    }
    return entries;
}

}

bool AddLegend(CChart& chart, const CChartsArea& area)
{
    if (area.Lines == nullptr)
        return false;
    // Lists with such marks look the same, but go on.
    const CSRect room =
        Inflated(chart.GetRect(), chart.GetRect().Width() / 2, chart.GetRect().Height() / 2) & area.Rect;
    const int reach = 4 * area.TextHeight;
    // The search follows the chart as it grows, but room was fixed before: for a chart 400 wide it
    // ends 200 pixels to either side, so a long list can't lead on and on.
    const auto findNext = [&] { return findEntries(chart, Inflated(chart.GetRect(), reach, reach) & room, area); };
    Vtl::CArray<CEntry> entries = findNext();
    if (entries.Size() < 2)
        return false;
    // A pass that adds no line is the last.
    for (bool hasGrown = true; hasGrown; entries = findNext()) {
        hasGrown = false;
        for (const CEntry& entry : entries) {
            chart.SetRect(chart.GetRect() | entry.Key);
            hasGrown |= chart.AddLine(entry.Text);
        }
    }
    return true;
}

}
