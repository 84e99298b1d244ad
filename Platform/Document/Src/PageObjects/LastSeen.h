#pragma once

#include <algorithm>
#include <vector>

namespace Velmora::PageObjects {

// What a sweep from left to right met last in each pixel row, as indices: the left neighbours of whatever comes next,
// in as many steps as that has rows. Rows outside [top, bottom) stay empty.
class CLastSeen {
public:
    CLastSeen(int top, int bottom) : top(top), last(std::max(0, bottom - top), -1) {}

    // -1: nothing yet.
    int At(int y) const { return y >= top && y < top + size() ? last[y - top] : -1; }

    // Calls visit(index) for all that stands in rows from to to - 1, from the top; again when something stood between.
    template<class TVisit>
    void Visit(int from, int to, const TVisit& visit) const
    {
        int previous = -1;
        for (int y = std::max(from - top, 0), end = std::min(to - top, size()); y < end; ++y) {
            if (last[y] != previous && last[y] >= 0)
                visit(last[y]);
            previous = last[y];
        }
    }

    // Puts index into rows from to to - 1, except where mayHide(index there, row) says no.
    template<class TMayHide>
    void Enter(int from, int to, int index, const TMayHide& mayHide)
    {
        for (int y = std::max(from - top, 0), end = std::min(to - top, size()); y < end; ++y)
            if (last[y] < 0 || mayHide(last[y], y + top))
                last[y] = index;
    }

private:
    int size() const { return static_cast<int>(last.size()); }

    const int top;
    std::vector<int> last;
};

}
