#include "Charts/Bars/ChartLegend.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

struct CEntry {
    const CWordFragment* Key;
    const CLineFragment* Text;
};

bool isKey(const CWordFragment& word, int textHeight)
{
    constexpr CQuality maxTextQuality(512);
    const int width = word.GetRect().Width(), height = word.GetRect().Height();
    const int size = std::max(width, height);
    return word.TextQuality < maxTextQuality && 3 * size >= textHeight && 2 * size <= 3 * textHeight &&
           2 * std::min(width, height) >= size && word.RasterInfo != nullptr &&
           4 * word.RasterInfo->BlackPixels >= 3 * width * height;
}

// The line that begins beside the key, or with it. Null: there is none.
const CLineFragment* findText(const CSRect& key, const CChartsArea& area)
{
    const CSRect place = ClampedRect(key.right, key.top, key.right + area.TextHeight, key.bottom);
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
    for (const CWordFragment* word : CollectObjectsInRect(*area.GetContent().WordFragments, place)) {
        if (!isKey(*word, area.TextHeight) || chart.HasObject(word))
            continue;
        const CLineFragment* const text = findText(word->GetRect(), area);
        if (text != nullptr && !chart.ContainsLine(text))
            entries.Add({word, text});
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
    const auto findNext = [&] { return findEntries(chart, Inflated(chart.GetRect(), reach, reach) & room, area); };
    Vtl::CArray<CEntry> entries = findNext();
    if (entries.Size() < 2)
        return false;
    for (; !entries.empty(); entries = findNext()) {
        for (const CEntry& entry : entries) {
            chart.AddObject(entry.Key);
            chart.AddLine(entry.Text);
        }
    }
    return true;
}

}
