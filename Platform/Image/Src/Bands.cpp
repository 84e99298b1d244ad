/*
 * Combines, compares and measures sets of pixels kept as bands, stretches of like rows that share
 * one run list. Contains, Intersects and GetCommonArea pass pairs of rows to a visitor. Combine
 * builds a new set from top to bottom: GetRowBuffer gives room behind the rows kept so far, the
 * row is written there with its marker, and AddBand decides whether it stays.
 */
#include "Platform/Image/Src/Bands.h"

namespace Image {

// Every operation on two sets is one walk down their bands. It stops wherever a band of either side begins or ends, so
// that between two stops all rows are alike on both sides and a single pair of run lists stands for them.

namespace {

using CRow = std::span<const CSInterval>; // without its marker, which follows

// Calls visit(top, bottom, row of first, row of second) for the rows from to to - 1 until it answers false.
template<class TVisit>
bool walkRows(const CBandsView& first, const CBandsView& second, int from, int to, const TVisit& visit)
{
    struct CSide {
        const CBandsView& view;
        const CBand* band;

        // The row at y. bottom becomes the end of the rows like it, if that comes earlier.
        CRow getRow(int y, int& bottom)
        {
            // One step is enough: bottom never passes the end of the current band, so the walk
            // can't skip it.
            if (band != view.end() && band->bottom == y)
                ++band;
            const bool isInside = band != view.end() && band->top <= y;
            // In a gap the stretch lasts until the next band's top. A band 0 to 10 against one 4
            // to 6 gives the visits 0 to 4, 4 to 6 and 6 to 10.
            if (band != view.end())
                bottom = std::min(bottom, isInside ? band->bottom : band->top);
            // The empty row has size 0, but its data still points to a marker, which CombineRuns
            // needs to stop.
            return isInside ? view.GetRuns(*band) : CRow(&EndOfRuns, 0);
        }
    };
    CSide firstSide{first, first.FindBand(from)}, secondSide{second, second.FindBand(from)};
    for (int top = from, bottom; top < to; top = bottom) {
        bottom = to;
        const CRow firstRow = firstSide.getRow(top, bottom);
        const CRow secondRow = secondSide.getRow(top, bottom);
        if (!visit(top, bottom, firstRow, secondRow))
            return false;
    }
    return true;
}

// The same for the rows that both sets span.
template<class TVisit>
bool walkCommonRows(const CBandsView& first, const CBandsView& second, const TVisit& visit)
{
    return walkRows(first, second, std::max(first.GetTop(), second.GetTop()),
        std::min(first.GetBottom(), second.GetBottom()), visit);
}

// Runs of a row never touch, so an inner run must fit into a single outer one. With outer runs 0
// to 5 and 7 to 12, the inner run 4 to 8 skips the first, as 5 < 8, and fails at the second, as 7
// > 4.
bool containsRuns(CRow outer, CRow inner)
{
    auto run = outer.begin();
    return std::ranges::all_of(inner, [&](const CSInterval& innerRun) {
        while (run != outer.end() && run->end < innerRun.end)
            ++run;
        return run != outer.end() && run->start <= innerRun.start;
    });
}

int getCommonLength(CRow first, CRow second)
{
    int length = 0;
    for (auto a = first.begin(), b = second.begin(); a != first.end() && b != second.end();) {
        length += std::max(std::min(a->end, b->end) - std::max(a->start, b->start), 0);
        // The run that ends first can meet nothing more, the other one may: 0 to 10 against 2 to 4
        // and 8 to 12 gives 2 + 2 = 4.
        if (a->end < b->end)
            ++a;
        else
            ++b;
    }
    return length;
}

}

const CBand* CBandsView::FindBand(int y) const
{
    // The first band that ends below y: it holds y or follows the gap around it. Needs bands
    // sorted from top to bottom.
    return std::ranges::upper_bound(begin(), end(), y, {}, &CBand::bottom);
}

CRectBands::CRectBands(const Vtl::CRect& rect)
{
    const Vtl::CRect inside = rect & PixelLimits;
    band = {inside.top, inside.bottom, 0, inside.IsEmpty() ? 0 : 1};
    runs[0] = CSInterval(inside.left, inside.right);
    runs[1] = EndOfRuns;
}

bool CBands::operator==(const CBands& other) const
{
    return bands == other.bands && std::equal(runs.get(), runs.get() + getRunsEnd(), other.runs.get());
}

// Reserves nothing: until AddBand keeps the row, the next call gives the same cells. Growing
// copies only the kept rows and makes earlier pointers into the buffer invalid.
CSInterval* CBands::GetRowBuffer(int runCount)
{
    const size_t rowStart = getRunsEnd(), needed = rowStart + runCount + 1;
    if (needed > capacity) {
        capacity = std::max(needed, 2 * capacity);
        CRunBuffer larger(static_cast<CSInterval*>(::operator new(capacity * sizeof(CSInterval))));
        std::copy_n(runs.get(), rowStart, larger.get());
        runs = std::move(larger);
    }
    return runs.get() + rowStart;
}

void CBands::AddBand(int top, int bottom, const CSInterval* rowEnd)
{
    const int firstRun = getRunsEnd();
    const CSInterval* const row = runs.get() + firstRun;
    const int runCount = static_cast<int>(rowEnd - row) - 1;
    // Rows 0 to 4 and then 4 to 6 with the same runs become one band 0 to 6; the next row
    // overwrites the spare cells. An empty row gets no band and stays a gap.
    if (!bands.empty() && bands.back().bottom == top && bands.back().runCount == runCount &&
        std::equal(row, rowEnd, runs.get() + bands.back().firstRun)) {
        bands.back().bottom = bounds.bottom = bottom;
    } else if (runCount > 0) {
        bands.push_back({top, bottom, firstRun, runCount});
        bounds = bounds | Vtl::CRect{row->start, top, row[runCount - 1].end, bottom};
    }
}

void CBands::AddRows(const CBandsView& source, int from, int to)
{
    // Without this, from = to = 5 inside a band 0 to 10 would add a band 5 to 5.
    if (from >= to)
        return;
    for (const CBand* band = source.FindBand(from); band != source.end() && band->top < to; ++band) {
        CSInterval* const rowEnd = std::copy_n(source.GetRow(*band), band->runCount + 1, GetRowBuffer(band->runCount));
        AddBand(std::max(band->top, from), std::min(band->bottom, to), rowEnd);
    }
}

template<TSetOperation Operation>
CBands Combine(const CBandsView& first, const CBandsView& second)
{
    CBands result;
    // Rows that only one side spans are kept or dropped as they are.
    const auto addRowsOfOneSide = [&](int from, int to) {
        // Bit 1 stands for pixels only in the first set, bit 2 for those only in the second:
        // SO_Subtract keeps just the former, SO_Intersect neither.
        if constexpr ((Operation & 0b0010) != 0)
            result.AddRows(first, from, to);
        if constexpr ((Operation & 0b0100) != 0)
            result.AddRows(second, from, to);
    };
    const int commonTop = std::max(first.GetTop(), second.GetTop());
    const int commonBottom = std::min(first.GetBottom(), second.GetBottom());
    addRowsOfOneSide(PixelLimits.top, commonTop);
    walkRows(first, second, commonTop, commonBottom, [&](int top, int bottom, CRow firstRow, CRow secondRow) {
        CSInterval* const row = result.GetRowBuffer(static_cast<int>(firstRow.size() + secondRow.size()));
        result.AddBand(top, bottom, CombineRuns<Operation>(firstRow.data(), secondRow.data(), row));
        return true;
    });
    // For sets without common rows, such as 0 to 10 and 20 to 30, the first call took everything
    // above 20, so the rest starts there.
    addRowsOfOneSide(std::max(commonTop, commonBottom), PixelLimits.bottom);
    return result;
}

template CBands Combine<SO_Subtract>(const CBandsView&, const CBandsView&);
template CBands Combine<SO_Xor>(const CBandsView&, const CBandsView&);
template CBands Combine<SO_Intersect>(const CBandsView&, const CBandsView&);
template CBands Combine<SO_Unite>(const CBandsView&, const CBandsView&);

bool Contains(const CBandsView& outer, const CBandsView& inner)
{
    // An empty set is contained in nothing, yet a walk without visits would answer true.
    return !inner.bands.empty() &&
           walkRows(outer, inner, inner.GetTop(), inner.GetBottom(),
               [](int, int, CRow outerRow, CRow innerRow) { return containsRuns(outerRow, innerRow); });
}

bool Intersects(const CBandsView& first, const CBandsView& second)
{
    // The visitor stops the walk at the first common pixel, hence the negation.
    return !walkCommonRows(first, second,
        [](int, int, CRow firstRow, CRow secondRow) { return getCommonLength(firstRow, secondRow) == 0; });
}

long long GetCommonArea(const CBandsView& first, const CBandsView& second)
{
    long long area = 0;
    walkCommonRows(first, second, [&](int top, int bottom, CRow firstRow, CRow secondRow) {
        // Widened before multiplying: 65535 rows of 65535 pixels exceed 32 bits.
        area += static_cast<long long>(bottom - top) * getCommonLength(firstRow, secondRow);
        return true;
    });
    return area;
}

long long GetArea(const CBandsView& bands)
{
    long long area = 0;
    for (const CBand& band : bands)
        area += static_cast<long long>(band.bottom - band.top) * GetRunsLength(bands.GetRow(band));
    return area;
}

}
