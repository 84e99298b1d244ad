#include "Tables/Hypotheses/HypothesesFamilies.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

namespace {

// Around white separators that overlap one another, cut to the region.
Vtl::CArray<CSRect> findGaps(const CTableSearch& search)
{
    Vtl::CArray<CSRect> gaps;
    CSeparatorVariants rest = search.WhiteSeparators;
    while (!rest.empty()) {
        CSRect gap = rest[0].GetRect() & search.Rect;
        rest.DeleteAt(0);
        while (std::erase_if(rest, [&](CSeparatorVariant separator) {
            const bool overlaps = Intersects(separator.GetRect(), gap);
            if (overlaps)
                gap |= separator.GetRect() & search.Rect;
            return overlaps;
        }) != 0) {
        }
        if (!gap.IsEmpty())
            gaps.Add(gap);
    }
    return gaps;
}

// Takes the last gap and all that reach as far up and down as the group; box becomes as high as it. By left.
Vtl::CArray<CSRect> takeGroup(Vtl::CArray<CSRect>& gaps, CSRect& box, int maxShift)
{
    Vtl::CArray<CSRect> group{gaps.back()};
    gaps.pop_back();
    box.top = group[0].top;
    box.bottom = group[0].bottom;
    while (std::erase_if(gaps, [&](const CSRect& gap) {
        const bool belongs = std::abs(gap.top - box.top) < maxShift && std::abs(gap.bottom - box.bottom) < maxShift;
        if (belongs) {
            group.Add(gap);
            box |= gap;
        }
        return belongs;
    }) != 0) {
    }
    Vtl::QuickSort(group, ByLeft);
    return group;
}

// Around the good text in the box. Words must keep to the columns of the box, or else to its rows; lines only to
// columns.
CSRect getTextRect(const CTableSearch& search, const CSRect& box, bool keepsColumns, CQuality poorLineQuality)
{
    constexpr CQuality evenOdds(512);
    const int minHeight = search.LineHeight / 2, maxHeight = 2 * search.LineHeight;
    const auto keepsToBox = [&](const CSRect& place) {
        return keepsColumns ? Contains(GetColumns(box), GetColumns(place)) : Contains(GetRows(box), GetRows(place));
    };
    CSRect text;
    for (const CLineFragment* line : CollectObjectsInRect(*search.Lines, box)) {
        const CSRect& place = line->GetRect();
        if (line->GetTextQuality() > poorLineQuality && place.Height() > minHeight &&
            (!keepsColumns || keepsToBox(place)))
            text |= place;
    }
    for (const CWordFragment* word : CollectObjectsInRect(*search.Content.WordFragments, box)) {
        const CSRect& place = word->GetRect();
        if (word->TextQuality >= evenOdds && minHeight < place.Height() && place.Height() < maxHeight &&
            keepsToBox(place))
            text |= place;
    }
    return text;
}

// The rows of the gaps, as wide as the text in them; then as high as the text in these columns. Without text: empty.
CSRect fitToText(const CTableSearch& search, CSRect box)
{
    const CSRect inRows = getTextRect(search, box, false, CQuality(384));
    if (inRows.IsEmpty())
        return {};
    box = box & CSRect(inRows.left - 1, box.top, inRows.right + 1, box.bottom);
    const CSRect inColumns = getTextRect(search, box, true, CQuality(409));
    return inColumns.IsEmpty() ? box : box | ReplaceAcross(box, false, inColumns.top - 1, inColumns.bottom + 1);
}

// Running text fills more of its column, stray marks less.
bool isSparseColumn(const CTableSearch& search, const CSRect& strip)
{
    const int height = search.LineHeight;
    if (strip.Width() <= height)
        return false;
    long long textArea = 0;
    for (const CLineFragment* line : CollectObjectsInRect(*search.Lines, strip))
        textArea += GetArea(Inflated(line->GetRect(), 0, height / 4) & strip);
    return 3LL * height * height < textArea && textArea < GetArea(strip) / 3;
}

bool hasSparseColumn(const CTableSearch& search, const CSRect& box, const Vtl::CArray<CSRect>& gaps)
{
    int left = box.left;
    for (const CSRect& gap : gaps) {
        if (isSparseColumn(search, {left, box.top, gap.left, box.bottom}))
            return true;
        left = gap.right;
    }
    return isSparseColumn(search, {left, box.top, box.right, box.bottom});
}

}

void FindByWhiteSeparators(CTableSearch& search)
{
    Vtl::CArray<CSRect> gaps = findGaps(search);
    while (gaps.Size() > 1 && !search.IsFull()) {
        CSRect box = search.Rect;
        Vtl::CArray<CSRect> group = takeGroup(gaps, box, 5 * search.LineHeight / 2);
        if (group.Size() < 2)
            continue;
        box = fitToText(search, box);
        std::erase_if(group, [&](const CSRect& gap) { return !Contains(box, gap); });
        if (!group.empty() && hasSparseColumn(search, box, group))
            search.Add(box, HS_WhiteSeparators);
    }
}

}
