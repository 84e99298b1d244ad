// A sweep from top to bottom. A rectangle that starts opens gaps to its nearest neighbours on both sides and spoils the
// open gaps that it reaches into; a gap that is still open when the first of its two rectangles ends is a result.

#include "Toolset/Src/Geometry/WhiteRects.h"

#include "Toolset/Src/Geometry/Rects.h"

#include <map>
#include <span>

namespace Velmora {

namespace {

using CGap = CWhiteRect<CSRect>;

struct CEvent {
    int Y;
    bool IsStart; // ends come first: rectangles that only touch don't face each other
    const CSRect* Rect;

    bool operator<(const CEvent& other) const
    {
        return std::tie(Y, IsStart, Rect->left) < std::tie(other.Y, other.IsStart, other.Rect->left);
    }
};

class CSweep {
public:
    explicit CSweep(CSInterval columns) : firstColumn(columns.start), coverage(columns.Length()) {}

    void Start(const CSRect& rect);
    void End(const CSRect& rect, Vtl::CArray<CGap>& result);

private:
    using CRects = std::multimap<int, const CSRect*>;

    void spoilGaps(const CSRect& rect);
    void openGap(const CSRect& left, const CSRect& right);
    void cover(const CSRect& rect, int change);
    bool isFree(int x) const { return coverage[x - firstColumn] == 0; }
    static void remove(CRects& rects, int side, const CSRect& rect);

    // The rectangles in the current row, and how many of them cover each column.
    CRects byLeft, byRight;
    const int firstColumn;
    Vtl::CArray<int> coverage;
    std::multimap<int, CGap> gaps; // the open ones, by left
};

// Whatever lies between a rectangle and the nearest side facing it covers the column next to the rectangle.
void CSweep::Start(const CSRect& rect)
{
    spoilGaps(rect);
    auto before = std::make_reverse_iterator(byRight.lower_bound(rect.left));
    if (before != byRight.rend() && isFree(rect.left - 1)) {
        for (const int side = before->first; before != byRight.rend() && before->first == side; ++before)
            openGap(*before->second, rect);
    }
    auto after = byLeft.upper_bound(rect.right);
    if (after != byLeft.end() && isFree(rect.right)) {
        for (const int side = after->first; after != byLeft.end() && after->first == side; ++after)
            openGap(rect, *after->second);
    }
    byLeft.emplace(rect.left, &rect);
    byRight.emplace(rect.right, &rect);
    cover(rect, 1);
}

void CSweep::End(const CSRect& rect, Vtl::CArray<CGap>& result)
{
    remove(byLeft, rect.left, rect);
    remove(byRight, rect.right, rect);
    cover(rect, -1);

    const auto close = [&](int left) {
        for (auto [gap, end] = gaps.equal_range(left); gap != end;) {
            if (gap->second.Rect.bottom == rect.bottom) {
                result.Add(gap->second);
                gap = gaps.erase(gap);
            } else {
                ++gap;
            }
        }
    };
    const auto before = std::make_reverse_iterator(gaps.lower_bound(rect.left));
    if (before != gaps.rend() && before->second.Rect.right == rect.left) {
        const int count = result.Size();
        close(before->first);
        std::reverse(result.begin() + count, result.end()); // on both sides from the rectangle outwards
    }
    close(rect.right);
}

void CSweep::spoilGaps(const CSRect& rect)
{
    const auto end = gaps.lower_bound(rect.right);
    auto first = end;
    while (first != gaps.begin() && GetHorzOverlap(std::prev(first)->second.Rect, rect) > 0)
        --first;
    gaps.erase(first, end);
}

void CSweep::openGap(const CSRect& left, const CSRect& right)
{
    const CSRect gap = MakeRect({left.right, right.left}, GetIntersection(GetRows(left), GetRows(right)), false);
    gaps.emplace(gap.left, CGap{gap, &left, &right});
}

void CSweep::cover(const CSRect& rect, int change)
{
    for (int& count : std::span(coverage).subspan(rect.left - firstColumn, std::max(rect.Width(), 0)))
        count += change;
}

void CSweep::remove(CRects& rects, int side, const CSRect& rect)
{
    auto place = rects.lower_bound(side);
    while (place->second != &rect)
        ++place;
    rects.erase(place);
}

}

Vtl::CArray<CWhiteRect<CSRect>> FindMaximalWhiteRects(const Vtl::CArray<CSRect>& rects)
{
    if (rects.empty())
        return {};
    Vtl::CArray<CEvent> events;
    events.Reserve(2 * rects.Size());
    CSInterval columns(rects[0].left, rects[0].left);
    for (const CSRect& rect : rects) {
        Vtl::CheckInternal(rect.top < rect.bottom);
        events.Add({rect.top, true, &rect});
        events.Add({rect.bottom, false, &rect});
        columns = {std::min({columns.start, rect.left, rect.right}), std::max({columns.end, rect.left, rect.right})};
    }
    Vtl::QuickSort(events);

    Vtl::CArray<CGap> result;
    CSweep sweep(columns);
    for (const CEvent& event : events) {
        if (event.IsStart)
            sweep.Start(*event.Rect);
        else
            sweep.End(*event.Rect, result);
    }
    return result;
}

}
