#include "Platform/Image/Src/Shapes.h"

#include "Platform/Image/Src/FloorDiv.h"

#include <numeric>
#include <tuple>

namespace Image {

namespace {

// Runs widen and join, or shorten and vanish.
CBands inflateRuns(const CBandsView& bands, int dx)
{
    CBands result;
    for (const CBand& band : bands) {
        CSInterval* const firstRun = result.GetRowBuffer(band.runCount);
        CSInterval* next = firstRun;
        for (const CSInterval& run : bands.GetRuns(band)) {
            const int start = std::max(run.start - dx, PixelLimits.left);
            const int end = std::min(run.end + dx, PixelLimits.right);
            if (next != firstRun && start <= next[-1].end)
                next[-1] = CSInterval(next[-1].start, end);
            else if (start < end)
                *next++ = CSInterval(start, end);
        }
        *next++ = EndOfRuns;
        result.AddBand(band.top, band.bottom, next);
    }
    return result;
}

// Combines the set with itself moved by 1 to |dy| rows, all in one direction. What is moved has been combined before,
// so the steps are 1, 2, 4 ... rows.
template<TSetOperation Operation>
CBands combineWithMoved(CBands set, int dy)
{
    for (int done = 0; done < std::abs(dy);) {
        const int step = std::min(done + 1, std::abs(dy) - done);
        const CBandsView view = set;
        std::vector<CBand> moved(view.begin(), view.end());
        for (CBand& band : moved) {
            band.top += dy > 0 ? step : -step;
            band.bottom += dy > 0 ? step : -step;
        }
        set = Combine<Operation>(view, {moved, view.runs});
        done += step;
    }
    return set;
}

// The part that each run belongs to, by the run's position among the runs of all bands.
struct CLabels {
    std::vector<int> parts;
    int partCount = 0;
};

// Union-find: a run points to an earlier one of its part, the first one to itself.
CLabels labelRuns(const CBandsView& bands, TConnection connection)
{
    const int reach = connection == CN_SidesAndCorners ? 1 : 0;
    CLabels labels;
    std::vector<int>& parents = labels.parts;
    parents.resize(bands.bands.empty() ? 0 : bands.bands.back().firstRun + bands.bands.back().runCount);
    std::iota(parents.begin(), parents.end(), 0);
    const auto findFirst = [&](int run) {
        while (parents[run] != run)
            run = parents[run] = parents[parents[run]];
        return run;
    };

    for (size_t i = 1; i < bands.bands.size(); ++i) {
        const CBand &above = bands.bands[i - 1], &below = bands.bands[i];
        if (above.bottom != below.top)
            continue;
        for (int a = above.firstRun, b = below.firstRun;
             a < above.firstRun + above.runCount && b < below.firstRun + below.runCount;) {
            const CSInterval &runAbove = bands.runs[a], &runBelow = bands.runs[b];
            if (runAbove.start < runBelow.end + reach && runBelow.start < runAbove.end + reach) {
                const auto [first, second] = std::minmax({findFirst(a), findFirst(b)});
                parents[second] = first;
            }
            // The next run begins behind a white pixel, out of reach of the one that ends here.
            if (runAbove.end < runBelow.end)
                ++a;
            else
                ++b;
        }
    }

    // What a run points to comes before it and has its number by now.
    for (const CBand& band : bands)
        for (int run = band.firstRun; run < band.firstRun + band.runCount; ++run)
            parents[run] = parents[run] == run ? labels.partCount++ : parents[parents[run]];
    return labels;
}

}

// A sweep from top to bottom. open holds the rectangles that cross row y, from left to right; it changes only where one
// begins or ends, and the rows between make a band.
CBands UniteRects(std::vector<Vtl::CRect> rects)
{
    const auto liesBefore = [](const Vtl::CRect& a, const Vtl::CRect& b) {
        return std::tie(a.top, a.left) < std::tie(b.top, b.left);
    };
    for (Vtl::CRect& rect : rects)
        rect = rect & PixelLimits;
    std::erase_if(rects, [](const Vtl::CRect& rect) { return rect.IsEmpty(); });
    if (!std::ranges::is_sorted(rects, liesBefore))
        std::ranges::sort(rects, liesBefore);

    CBands result;
    std::vector<Vtl::CRect> open;
    int y = 0;
    for (auto next = rects.begin(); next != rects.end() || !open.empty();) {
        if (open.empty())
            y = next->top;
        const size_t openBefore = open.size();
        for (; next != rects.end() && next->top == y; ++next)
            open.push_back(*next);
        std::ranges::inplace_merge(open, open.begin() + openBefore, {}, &Vtl::CRect::left);

        int bottom = next != rects.end() ? next->top : PixelLimits.bottom;
        CSInterval* const firstRun = result.GetRowBuffer(static_cast<int>(open.size()));
        CSInterval* run = firstRun;
        for (const Vtl::CRect& rect : open) {
            bottom = std::min(bottom, rect.bottom);
            if (run != firstRun && rect.left <= run[-1].end)
                run[-1] = CSInterval(run[-1].start, std::max<int>(run[-1].end, rect.right));
            else
                *run++ = CSInterval(rect.left, rect.right);
        }
        *run++ = EndOfRuns;
        result.AddBand(y, bottom, run);
        std::erase_if(open, [bottom](const Vtl::CRect& rect) { return rect.bottom == bottom; });
        y = bottom;
    }
    return result;
}

CBands FillPolygon(std::span<const Vtl::CPoint> corners)
{
    // Where a side cuts the middle of row y. A cut stands at the first pixel whose centre doesn't lie before it.
    std::vector<Vtl::CPoint> cuts;
    for (size_t i = 0; i < corners.size(); ++i) {
        Vtl::CPoint upper = corners[i], lower = corners[(i + 1) % corners.size()];
        if (upper.y > lower.y)
            std::swap(upper, lower);
        const long long width = static_cast<long long>(lower.x) - upper.x;
        const long long height = static_cast<long long>(lower.y) - upper.y;
        for (int y = std::max(upper.y, PixelLimits.top); y < std::min(lower.y, PixelLimits.bottom); ++y) {
            const long long halfRows = 2 * (static_cast<long long>(y) - upper.y) + 1;
            const long long x = upper.x + CeilDiv(halfRows * width - height, 2 * height);
            cuts.push_back({static_cast<int>(std::clamp<long long>(x, PixelLimits.left, PixelLimits.right)), y});
        }
    }
    std::ranges::sort(
        cuts, [](const Vtl::CPoint& a, const Vtl::CPoint& b) { return std::tie(a.y, a.x) < std::tie(b.y, b.x); });

    // A closed line cuts every row an even number of times.
    std::vector<Vtl::CRect> stretches;
    for (size_t i = 0; i < cuts.size(); i += 2)
        stretches.push_back({cuts[i].x, cuts[i].y, cuts[i + 1].x, cuts[i].y + 1});
    return UniteRects(std::move(stretches));
}

CBands Inflate(const CBands& bands, int dx, int dy)
{
    const int farthest = PixelLimits.Width();
    dx = std::clamp(dx, -farthest, farthest);
    dy = std::clamp(dy, -farthest, farthest);
    if (bands.IsRectangle()) {
        Vtl::CRect rect = bands.GetBounds();
        rect.InflateRect(dx, dy);
        return CBands(CRectBands(rect));
    }
    CBands wide = inflateRuns(bands, dx);
    return dy > 0 ? combineWithMoved<SO_Unite>(combineWithMoved<SO_Unite>(std::move(wide), dy), -dy)
                  : combineWithMoved<SO_Intersect>(combineWithMoved<SO_Intersect>(std::move(wide), dy), -dy);
}

// Walks through the columns from left to right. A column differs from the one before it where runs begin or end: there
// the rows of their bands change colour.
CBands Transpose(const CBands& bands)
{
    const CBandsView view = bands;
    const int left = bands.GetBounds().left, width = bands.GetBounds().Width();
    const auto forEachEdge = [&](const auto& visit) {
        for (const CBand& band : view)
            for (const CSInterval& run : view.GetRuns(band)) {
                visit(run.start - left, band);
                visit(run.end - left, band);
            }
    };
    // Sorted by columns: those of column x end at changeEnds[x], where the next column's begin.
    std::vector<int> changeEnds(width + 2);
    forEachEdge([&](int x, const CBand&) { ++changeEnds[x + 1]; });
    std::partial_sum(changeEnds.begin(), changeEnds.end(), changeEnds.begin());
    std::vector<CSInterval> changes(changeEnds.back());
    forEachEdge([&](int x, const CBand& band) { changes[changeEnds[x]++] = CSInterval(band.top, band.bottom); });

    CBands result;
    std::vector<CSInterval> column{EndOfRuns}, changed;
    int change = 0;
    for (int x = 0, nextX; x < width; x = nextX) {
        changed.clear();
        for (; change < changeEnds[x]; ++change) {
            if (!changed.empty() && changed.back().end == changes[change].start)
                changed.back().end = changes[change].end;
            else
                changed.push_back(changes[change]);
        }
        changed.push_back(EndOfRuns);
        CSInterval* const row = result.GetRowBuffer(static_cast<int>(column.size() + changed.size()));
        CSInterval* const rowEnd = CombineRuns<SO_Xor>(column.data(), changed.data(), row);
        column.assign(row, rowEnd);
        nextX = x + 1;
        while (changeEnds[nextX] == change)
            ++nextX;
        result.AddBand(left + x, left + nextX, rowEnd);
    }
    return result;
}

int CountParts(const CBandsView& bands, TConnection connection)
{
    return labelRuns(bands, connection).partCount;
}

std::vector<CBands> SplitIntoParts(const CBandsView& bands, TConnection connection)
{
    const CLabels labels = labelRuns(bands, connection);
    std::vector<std::vector<Vtl::CRect>> rects(labels.partCount);
    for (const CBand& band : bands)
        for (int i = band.firstRun; i < band.firstRun + band.runCount; ++i)
            rects[labels.parts[i]].push_back({bands.runs[i].start, band.top, bands.runs[i].end, band.bottom});
    std::vector<CBands> parts(labels.partCount);
    std::ranges::transform(rects, parts.begin(), [](auto& partRects) { return UniteRects(std::move(partRects)); });
    return parts;
}

}
