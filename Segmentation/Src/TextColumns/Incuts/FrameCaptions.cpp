#include "TextColumns/Incuts/FrameCaptions.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"

#include <optional>

namespace Velmora {

namespace {

// The search looks upwards. To look below a frame, it sees the page upside down: y becomes -y.
class CCaptionSearch {
public:
    CCaptionSearch(const CIncutSearch& search, const CSRect& frame, bool isBelow)
        : search(search), isBelow(isBelow), area(flip(search.Rect)), frame(flip(frame))
    {
    }

    CSRect AddCaption() const;

private:
    using CRows = Vtl::CArray<CSRect>; // from the frame on

    // Its own inverse.
    CSRect flip(const CSRect& rect) const
    {
        return isBelow ? CSRect(rect.left, -rect.bottom, rect.right, -rect.top) : rect;
    }
    CRows collectRows() const;
    int findBestLastRow(const CRows& rows) const;
    bool areRowsClose(const CRows& rows, int last) const;
    std::optional<int> findTextEdge(const CSRect& strip, bool isLeft) const;
    bool hasRule(const CSRect& band) const;

    const CIncutSearch& search;
    const bool isBelow;
    const CSRect area, frame;
};

CSRect CCaptionSearch::AddCaption() const
{
    const CRows rows = collectRows();
    const int last = findBestLastRow(rows);
    return flip(last != -1 && areRowsClose(rows, last) ? frame | rows[last] : frame);
}

// All but the last one are no wider than the frame. The last one may stand for the white beyond the others.
auto CCaptionSearch::collectRows() const -> CRows
{
    const CSRect strip = CSRect(frame.left, frame.top - 2 * frame.Height(), frame.right, frame.top) & area;
    if (strip.Height() < 2)
        return {};
    CRows words;
    for (const CWordFragment* word : CollectObjectsInRect(*search.Content.WordFragments, flip(strip))) {
        const CSRect rect = flip(word->GetRect());
        if (rect.bottom < frame.top && search.Area.IntersectsRect(word->GetRect()))
            words.Add(rect);
    }
    if (words.empty())
        return {};
    Vtl::QuickSort(words, ByTop);
    std::ranges::reverse(words);

    const auto isInside = [&](const CSRect& row) { return Contains(GetColumns(frame), GetColumns(row)); };
    CRows rows = {words[0]};
    for (const CSRect& word : words) {
        if (!isInside(rows.back()))
            break;
        if (GetVertOverlap(rows.back(), word) > 0)
            rows.back() |= word;
        else
            rows.Add(word);
    }
    if (!isInside(rows[0]))
        return {};
    if (isInside(rows.back()))
        rows.Add({strip.left, strip.top, strip.right, rows.back().top});
    return rows;
}

// The row up to which the text at the sides leaves the most room, compared with what frame and rows fill. -1: that is
// the frame alone, or the difference is too small for so many rows.
int CCaptionSearch::findBestLastRow(const CRows& rows) const
{
    if (rows.empty())
        return -1;
    int left = frame.left, right = frame.right;
    const auto narrow = [&](int outerLeft, int top, int bottom, int outerRight) {
        left = findTextEdge({outerLeft, top, frame.left, bottom}, true).value_or(left);
        right = findTextEdge({frame.right, top, outerRight, bottom}, false).value_or(right);
    };
    long long filled = GetArea(frame);
    const auto getFreeShare = [&](int top) {
        const long long room = 1LL * (right - left) * (frame.bottom - top);
        return Vtl::rational(std::max(room - filled, 0LL), filled);
    };

    narrow(std::max(frame.left - 2 * frame.Width(), +area.left), rows[0].bottom, frame.bottom,
        std::min(frame.right + 2 * frame.Width(), +area.right));
    Vtl::rational best = getFreeShare(rows[0].bottom), second = best;
    int last = -1, edge = frame.top;
    for (int i = 0; i < rows.Size() - 1; ++i) {
        narrow(left, rows[i + 1].bottom, rows[i].bottom, right);
        filled += 1LL * (edge - rows[i].top) * rows[i].Width();
        edge = rows[i].top;
        const Vtl::rational share = getFreeShare(rows[i + 1].bottom);
        if (share > best) {
            second = std::exchange(best, share);
            last = i;
        } else {
            second = std::max(second, share);
        }
    }

    constexpr int minGainsInPercent[] = {-1, 10, 20, 40, 50, 80}; // by the last row; -1: a tie will do
    return last != -1 && last < std::ssize(minGainsInPercent) &&
                   100 * (best - second) > minGainsInPercent[last] * second
               ? last
               : -1;
}

// No gap before the last row is wider than the one behind it, where a rule counts like two more lines.
bool CCaptionSearch::areRowsClose(const CRows& rows, int last) const
{
    const auto getGap = [](const CSRect& lower, const CSRect& upper) { return std::max(lower.top - upper.bottom, 0); };
    const auto getBand = [&](int top, int bottom) { return CSRect(frame.left, top, frame.right, bottom); };
    if (hasRule(getBand(rows[0].bottom, frame.top)))
        return false;
    int gapBehind = getGap(rows[last], rows[last + 1]);
    if (gapBehind == 0 && last + 2 == rows.Size())
        return true;
    if (hasRule(getBand(rows[last + 1].bottom, rows[last].top)))
        gapBehind += 2 * search.LineHeight;
    int widestGap = getGap(frame, rows[0]);
    for (int i = 0; i < last; ++i)
        widestGap = std::max(widestGap, getGap(rows[i], rows[i + 1]));
    return widestGap <= gapBehind;
}

// Where the text on this side of the frame ends.
std::optional<int> CCaptionSearch::findTextEdge(const CSRect& strip, bool isLeft) const
{
    constexpr int maxSpeckArea = 25;
    std::optional<int> edge;
    for (const CWordFragment* word : CollectObjectsInRect(search.Words, flip(strip))) {
        const CSRect& rect = word->GetRect();
        if (GetArea(rect) <= maxSpeckArea)
            continue;
        if (isLeft && rect.right < strip.right)
            edge = std::max(edge.value_or(rect.right), +rect.right);
        else if (!isLeft && rect.left > strip.left)
            edge = std::min(edge.value_or(rect.left), +rect.left);
    }
    return edge;
}

bool CCaptionSearch::hasRule(const CSRect& band) const
{
    constexpr int tolerance = 2;
    const CSRect place = flip(band);
    const auto rules = CollectObjectsInRect(*search.Content.BlackSeparators[false], place);
    return std::ranges::any_of(rules, [&](const CBlackSeparator* rule) {
        return Contains(GetRows(Inflated(place, 0, tolerance)), GetRows(rule->GetRect())) &&
               GetHorzOverlap(place, rule->GetRect()) > place.Width() / 2;
    });
}

}

CSRect AddFrameCaptions(const CIncutSearch& search, const CSRect& frame)
{
    return CCaptionSearch(search, frame, false).AddCaption() | CCaptionSearch(search, frame, true).AddCaption();
}

}
